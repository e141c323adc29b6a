// A tree in order: what compares at or below a node is on its left, what compares above on its right. It does not
// balance itself; AVLTree does.
#pragma once

#include "game/foundation/containers/binary_tree.h"
#include "game/foundation/containers/comparison.h"

namespace game {

template <class T>
class BinarySearchTree : public BinaryTree<T> {
public:
    using Node = typename BinaryTree<T>::Node;
    using BinaryTree<T>::BinaryTree;
    using BinaryTree<T>::RemoveNode;

    bool IsValidTree() const { return CheckValidity(); }
    void Insert(T item) { Add(std::move(item)); }

    void Add(T item) override {
        const std::vector<Node> path = SearchPath(item, /*stopAtEqual*/ false);
        const Node added = std::make_shared<BinaryTreeNode<T>>(std::move(item));
        if (path.empty())
            this->SetRoot(added);
        else if (CompareTo(added->Value(), path.back()->Value()) <= 0)
            path.back()->SetLeftChild(added);
        else
            path.back()->SetRightChild(added);
    }

    bool Contains(const T& item) const override { return Find(item) != nullptr; }
    virtual Node Find(const T& item) const {  // none when there is none
        const std::vector<Node> path = SearchPath(item, /*stopAtEqual*/ true);
        return !path.empty() && path.back()->Value() == item ? path.back() : nullptr;
    }

    bool Remove(const T& item) override {
        const std::vector<Node> path = SearchPath(item, /*stopAtEqual*/ true);
        if (path.empty() || !(path.back()->Value() == item)) return false;
        RemoveNode(path.back(), path.size() > 1 ? path[path.size() - 2] : nullptr);
        return true;
    }

    // Builds the tree anew from its values, in case nodes were changed by hand.
    virtual void Validate() { Rebuild<BinarySearchTree>(); }

protected:
    // Looks at each node and its own children only.
    virtual bool CheckValidity() const {
        for (const Node& node : this->BreadthFirst(this->Root())) {
            const Node &left = node->LeftChild(), &right = node->RightChild();
            if (left && CompareTo(left->Value(), node->Value()) > 0) return false;
            if (right && CompareTo(right->Value(), node->Value()) <= 0) return false;
        }
        return true;
    }

    // From the root to where the item belongs, or to the first node that equals it.
    std::vector<Node> SearchPath(const T& item, bool stopAtEqual) const {
        std::vector<Node> path;
        for (Node node = this->Root(); node;) {
            path.push_back(node);
            if (stopAtEqual && node->Value() == item) break;
            node = CompareTo(item, node->Value()) <= 0 ? node->LeftChild() : node->RightChild();
        }
        return path;
    }

    template <class Tree>
    void Rebuild() {
        Tree fresh;
        for (const T& value : this->GetValuesBreadthFirst()) fresh.Add(value);
        this->SetRoot(fresh.Root());
    }
};

}  // namespace game
