// A tree of values in no order: a new one takes the first free place, level by level. Who holds a node may change it.
#pragma once

#include <deque>
#include <memory>
#include <unordered_map>
#include <vector>

#include "game/foundation/containers/enumerator.h"
#include "game/foundation/containers/indices.h"
#include "game/foundation/extensions/text_of.h"

namespace game {

// A value that shares ownership of its two children. It has no link to its parent, so whoever
// wants to unhook a node must find the parent from the root.
template <class T>
class BinaryTreeNode {
public:
    using Pointer = std::shared_ptr<BinaryTreeNode>;

    explicit BinaryTreeNode(T value) : _value(std::move(value)) {}
    ~BinaryTreeNode() {  // one after the other: a long chain would not fit on the call stack
        // Children are moved out of each node before it ends, so its own destructor finds two
        // empty pointers and goes no deeper.
        std::vector<Pointer> ending = {std::move(_left), std::move(_right)};
        while (!ending.empty()) {
            const Pointer node = std::move(ending.back());
            ending.pop_back();
            // The local pointer is one owner. A second one means that the node lives on elsewhere,
            // and then it must keep its children.
            if (!node || node.use_count() > 1) continue;
            ending.push_back(std::move(node->_left));
            ending.push_back(std::move(node->_right));
        }
    }
    // A copy would share its children with the original, and a change below one would show below
    // the other.
    BinaryTreeNode(const BinaryTreeNode&) = delete;
    BinaryTreeNode& operator=(const BinaryTreeNode&) = delete;

    const T& Value() const { return _value; }
    void SetValue(T value) { _value = std::move(value); }
    // A reference to the link itself, not a copy: it shows another node once SetLeftChild is
    // called. Copy the pointer to keep the old child while relinking.
    const Pointer& LeftChild() const { return _left; }
    // Nothing is checked here. A node placed below itself would keep the walks from ending.
    void SetLeftChild(Pointer node) { _left = std::move(node); }
    const Pointer& RightChild() const { return _right; }
    void SetRightChild(Pointer node) { _right = std::move(node); }
    bool HasLeftChild() const { return _left != nullptr; }
    bool HasRightChild() const { return _right != nullptr; }
    bool IsLeaf() const { return !_left && !_right; }

    int CountNodesBelow() const {
        // Starts at -1 because the loop counts this node too: a leaf takes one round and gives 0.
        int count = -1;
        std::vector<const BinaryTreeNode*> open = {this};
        for (; !open.empty(); ++count) {
            const BinaryTreeNode& node = *open.back();
            open.pop_back();
            if (node._left) open.push_back(node._left.get());
            if (node._right) open.push_back(node._right.get());
        }
        return count;
    }
    std::string ToString() const {
        return "Node: " + TextOf(_value) + (_left ? " - L: " + TextOf(_left->_value) : "") +
               (_right ? " - R: " + TextOf(_right->_value) : "");
    }

private:
    T _value;
    Pointer _left, _right;
};

// Holds nothing but the root. Count, depth and the way to a node are worked out by a new walk each
// time, so they cannot go stale, but they cost time in proportion to the nodes.
template <class T>
class BinaryTree {
public:
    using Node = typename BinaryTreeNode<T>::Pointer;

    BinaryTree() = default;
    explicit BinaryTree(T root) : _root(std::make_shared<BinaryTreeNode<T>>(std::move(root))) {}
    explicit BinaryTree(Node root) : _root(std::move(root)) {}  // with all that is below it, unchecked
    virtual ~BinaryTree() = default;
    BinaryTree(const BinaryTree&) = delete;  // two trees would share their nodes
    BinaryTree& operator=(const BinaryTree&) = delete;

    const Node& Root() const { return _root; }
    // The former nodes end here unless somebody else holds them.
    void SetRoot(Node root) { _root = std::move(root); }
    int Count() const { return _root ? _root->CountNodesBelow() + 1 : 0; }
    int Depth() const { return CalculateDepth(_root); }
    bool IsReadOnly() const { return false; }

    virtual void Add(T item) {
        const Node added = std::make_shared<BinaryTreeNode<T>>(std::move(item));
        // Breadth-first order finds the highest free place, and the leftmost on its level. Adding
        // 1, 2, 3 and 4 gives 1 the children 2 and 3, and puts 4 to the left of 2.
        for (const Node& node : BreadthFirst(_root)) {
            if (!node->HasLeftChild()) return node->SetLeftChild(added);
            if (!node->HasRightChild()) return node->SetRightChild(added);
        }
        // Reached only when the tree is empty, since a leaf already has a free place.
        _root = added;
    }
    template <class Values>
    void AddRange(const Values& values) {
        // Add is virtual, so a derived tree places each value by its own rule.
        for (const auto& value : values) Add(value);
    }
    void Clear() { _root = nullptr; }

    // ---- removal; false when there is nothing to remove

    virtual bool Remove(const T& item) {  // the first one, breadth-first
        const Node found = FindBreathFirst(item);
        // The qualified name picks this class's search for the parent, but the removal itself
        // still goes through the virtual overload that takes the parent.
        return found && BinaryTree::RemoveNode(found);
    }
    bool RemoveAll(T item) {  // a copy: the caller may name a node's own value
        // Each round searches anew, because a removal moves values between nodes and a list of
        // nodes found earlier would no longer fit.
        bool removed = false;
        while (Remove(item)) removed = true;
        return removed;
    }
    // Looks for this very node, so one from another tree gives false even if its value is equal. A
    // node with children remains in the tree afterwards, with another value; a pointer kept to it
    // is no sign that the removal failed.
    virtual bool RemoveNode(const Node& node) {
        if (!node) throw engine::ArgumentNullError("node");
        const std::vector<Node> path = PathTo(node);
        if (path.empty()) return false;
        // The path ends with the node itself, so the entry before it is the parent; the root has
        // none.
        RemoveNode(node, path.size() > 1 ? path[path.size() - 2] : nullptr);
        return true;
    }

    // ---- all nodes or values in one of the three orders, or only those equal to an item

    std::vector<Node> GetNodesBreadthFirst() const { return Nodes(BreadthFirst(_root)); }
    std::vector<Node> GetNodesDepthFirst() const { return Nodes(DepthFirst(_root)); }
    std::vector<Node> GetNodesInOrder() const { return Nodes(InOrder(_root)); }
    std::vector<T> GetValuesBreadthFirst() const { return Values(GetNodesBreadthFirst()); }
    std::vector<T> GetValuesDepthFirst() const { return Values(GetNodesDepthFirst()); }
    std::vector<T> GetValuesInOrder() const { return Values(GetNodesInOrder()); }
    std::vector<Node> GetLeafNodes() const {
        return Nodes(BreadthFirst(_root), [](const Node& node) { return node->IsLeaf(); });
    }
    std::vector<T> GetLeafValues() const { return Values(GetLeafNodes()); }
    std::vector<Node> FindAllBreathFirst(const T& item) const { return Nodes(BreadthFirst(_root), Equals(item)); }
    std::vector<Node> FindAllDepthFirst(const T& item) const { return Nodes(DepthFirst(_root), Equals(item)); }
    std::vector<Node> FindAllInOrder(const T& item) const { return Nodes(InOrder(_root), Equals(item)); }

    // The first one, or none.
    Node FindBreathFirst(const T& item) const { return First(BreadthFirst(_root), item); }
    Node FindDepthFirst(const T& item) const { return First(DepthFirst(_root), item); }
    Node FindInOrder(const T& item) const { return First(InOrder(_root), item); }

    virtual bool Contains(const T& item) const { return FindBreathFirst(item) != nullptr; }
    int CountItems(const T& item) const { return static_cast<int>(FindAllBreathFirst(item).size()); }
    bool ContainsNode(const Node& node) const {
        if (!node) throw engine::ArgumentNullError("node");
        return !PathTo(node).empty();
    }
    // Level by level, unlike a walk with begin(): a root 2 with 1 on its left is copied as 2, 1
    // but walked as 1, 2.
    void CopyTo(std::span<T> array, int arrayIndex) const { CopyElements(GetValuesBreadthFirst(), array, arrayIndex); }

    // In order, step by step.
    Enumerator<Node> GetNodeEnumerator() const { return InOrder(_root); }
    Enumerator<T> GetEnumerator() const {
        for (const Node& node : InOrder(_root)) co_yield node->Value();
    }
    auto begin() const { return GetEnumerator().begin(); }
    auto end() const { return std::default_sentinel; }

    std::string ToString() const {
        std::string text = "Tree: (" + std::to_string(Count()) + ")";
        for (const Node& node : BreadthFirst(_root)) text += "\n" + node->ToString();
        return text;
    }

protected:
    // A node with children stays and takes the value of one below it, which leaves in its place.
    virtual void RemoveNode(const Node& node, const Node& parent) {
        // A leaf only loses the link that leads to it. The parent must be the true one: if the
        // node is not its left child, the right link is cleared without another look.
        if (node->IsLeaf()) {
            if (!parent)
                _root = nullptr;
            else if (parent->LeftChild() == node)
                parent->SetLeftChild(nullptr);
            else
                parent->SetRightChild(nullptr);
            return;
        }
        const std::vector<Node> path = PathToReplacement(node);
        const Node leaving = path.back();
        // From here on the leaving node carries the removed value, and the steps below only have
        // to unhook it without losing its children.
        SwapValues(node, leaving);
        // An only child leaves and the node adopts both its sides: 5 with just 8 below it, which
        // has 7 and 9, becomes 8 with 7 and 9.
        if (!node->HasLeftChild() || !node->HasRightChild()) {
            const Node left = leaving->LeftChild(), right = leaving->RightChild();
            node->SetLeftChild(left);
            node->SetRightChild(right);
        } else if (path.size() == 1) {
            // The left child had no right side, so it is itself the greatest there, and its left
            // side moves up: 8 with 3 and 10, where 3 has 1 on its left, becomes 3 with 1 and 10.
            node->SetLeftChild(leaving->LeftChild());
        } else {
            // The leaving node is the right child of the one before it on the path, and has at
            // most a left side to leave there. If 8 has 3 and 10, 3 has 6 on its right and 6 has 4
            // on its left, 8 becomes 6 and 4 goes to the right of 3.
            path[path.size() - 2]->SetRightChild(leaving->LeftChild());
        }
    }

    // From below the node down to the one that gives it its value: the only child, or of two the greatest of the left.
    static std::vector<Node> PathToReplacement(const Node& node) {
        // Empty for a leaf. The greatest value of the left side keeps a search tree in order, as
        // the rest of that side is at or below it and the right side above. AVLTree asks for this
        // path before a removal to know what to rebalance, so it must match what RemoveNode does.
        std::vector<Node> path;
        if (node->HasLeftChild() && node->HasRightChild())
            for (Node next = node->LeftChild(); next; next = next->RightChild()) path.push_back(next);
        else if (!node->IsLeaf())
            path.push_back(node->HasLeftChild() ? node->LeftChild() : node->RightChild());
        return path;
    }

    // The nodes keep their places and links; only the values change sides.
    static void SwapValues(const Node& nodeA, const Node& nodeB) {
        T value = nodeA->Value();
        nodeA->SetValue(nodeB->Value());
        nodeB->SetValue(std::move(value));
    }

    static int CalculateDepth(const Node& node) {
        int depth = 0;
        // One round for each level, so a root with one child gives 2. For an empty pointer the
        // test of node ends the loop before the null in the first level is read, and the depth is
        // 0.
        for (std::vector<Node> level = {node}, next; node && !level.empty(); level.swap(next), ++depth) {
            // After the swap this still holds the level just finished.
            next.clear();
            for (const Node& each : level) {
                if (each->HasLeftChild()) next.push_back(each->LeftChild());
                if (each->HasRightChild()) next.push_back(each->RightChild());
            }
        }
        return depth;
    }

    // From the root to that very node, whatever the values; empty when it is not in the tree.
    std::vector<Node> PathTo(const Node& node) const {
        std::vector<Node> path;
        // Filled during the walk, since nodes do not know their parents. Keys are compared by
        // address, so equal values do not get mixed up.
        std::unordered_map<Node, Node> parents;
        for (const Node& each : BreadthFirst(_root)) {
            if (each == node) {
                // Climbs from the node and inserts at the front, so the root ends up first. The
                // root has no entry; the lookup makes an empty one, which ends the climb.
                for (Node step = node; step; step = parents[step]) path.insert(path.begin(), step);
                break;
            }
            for (const Node& child : {each->LeftChild(), each->RightChild()})
                if (child) parents[child] = each;
        }
        return path;
    }

    // ---- the three orders

    static Enumerator<Node> BreadthFirst(Node root) {
        // The root is taken by value because the walk goes on after the call has returned, when an
        // argument taken by reference might be gone.
        std::deque<Node> open;
        if (root) open.push_back(root);
        while (!open.empty()) {
            const Node node = open.front();
            open.pop_front();
            co_yield node;
            // Read only after the pause at co_yield, so links that the caller changes in the
            // meantime are followed as they are then.
            if (node->HasLeftChild()) open.push_back(node->LeftChild());
            if (node->HasRightChild()) open.push_back(node->RightChild());
        }
    }
    static Enumerator<Node> DepthFirst(Node root) {
        std::vector<Node> open;
        if (root) open.push_back(root);
        while (!open.empty()) {
            const Node node = open.back();
            open.pop_back();
            co_yield node;
            // The right child goes on the stack first, so that the left one comes off first: 1
            // with 2 and 3, where 2 has 4 below it, gives 1, 2, 4, 3.
            if (node->HasRightChild()) open.push_back(node->RightChild());
            if (node->HasLeftChild()) open.push_back(node->LeftChild());
        }
    }
    static Enumerator<Node> InOrder(Node root) {
        std::vector<Node> open;
        // Both tests are needed: for 2 with 1 and 3, the stack is empty after 2 is handed out, but
        // its right child 3 is still to come.
        for (Node node = root; node || !open.empty();) {
            if (node) {
                // The stack holds the nodes whose left side is under way; each is handed out when
                // that side is finished.
                open.push_back(node);
                node = node->LeftChild();
            } else {
                node = open.back();
                open.pop_back();
                co_yield node;
                node = node->RightChild();
            }
        }
    }

private:
    // Refers to the item without copying it, so the filter must be used up while the item lives,
    // as the FindAll methods do.
    static auto Equals(const T& item) {
        return [&item](const Node& node) { return node->Value() == item; };
    }
    template <class Filter>
    static std::vector<Node> Nodes(Enumerator<Node> walk, Filter&& filter) {
        // The finished list is separate from the walk, so the tree may be changed while the caller
        // goes through it.
        std::vector<Node> nodes;
        for (const Node& node : walk)
            if (filter(node)) nodes.push_back(node);
        return nodes;
    }
    static std::vector<Node> Nodes(Enumerator<Node> walk) {
        return Nodes(walk, [](const Node&) { return true; });
    }
    static std::vector<T> Values(const std::vector<Node>& nodes) {
        std::vector<T> values;
        for (const Node& node : nodes) values.push_back(node->Value());
        return values;
    }
    // Stops at the first match, so the order of the walk decides which of several equal values is
    // found.
    static Node First(Enumerator<Node> walk, const T& item) {
        for (const Node& node : walk)
            if (node->Value() == item) return node;
        return nullptr;
    }

    // Null means an empty tree.
    Node _root;
};

}  // namespace game
