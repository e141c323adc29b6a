// A search tree that stays shallow: after each change, rotations bring the depths of any node's two sides back to
// within one of each other. A rotation may take an equal value to the right.
#pragma once

#include "game/foundation/containers/binary_search_tree.h"

namespace game {

template <class T>
class AVLTree : public BinarySearchTree<T> {
public:
    using Node = typename BinaryTree<T>::Node;
    using BinarySearchTree<T>::BinarySearchTree;

    void Add(T item) override {
        std::vector<Node> path = this->SearchPath(item, /*stopAtEqual*/ false);
        BinarySearchTree<T>::Add(std::move(item));
        Rebalance(path, /*untilSteady*/ false);
    }
    bool Remove(const T& item) override {
        const std::vector<Node> path = this->SearchPath(item, /*stopAtEqual*/ true);
        if (path.empty() || !(path.back()->Value() == item)) return false;
        RemoveLast(path);
        return true;
    }
    bool RemoveNode(const Node& node) override {
        if (!node) throw engine::ArgumentNullError("node");
        // Not along the values: an equal one may be on either side.
        const std::vector<Node> path = this->PathTo(node);
        if (path.empty()) return false;
        RemoveLast(path);
        return true;
    }
    void Validate() override { this->template Rebuild<AVLTree>(); }

protected:
    void RemoveNode(const Node& node, const Node& /*parent*/) override { RemoveNode(node); }

    bool CheckValidity() const override { return !this->Root() || std::abs(GetBalance(this->Root())) <= 1; }

    virtual int GetBalance(const Node& node) const {  // above 0: the right side is deeper
        return this->CalculateDepth(node->RightChild()) - this->CalculateDepth(node->LeftChild());
    }

    virtual void Balance(const Node& node, const Node& parent, int balance) {
        if (balance == -2) {
            const Node left = node->LeftChild();
            const int below = GetBalance(left);
            if (std::abs(below) > 1) return;
            if (below == 1) RotateLeft(left, node);
            RotateRight(node, parent);
        } else if (balance == 2) {
            const Node right = node->RightChild();
            const int below = GetBalance(right);
            if (std::abs(below) > 1) return;
            if (below == -1) RotateRight(right, node);
            RotateLeft(node, parent);
        }
    }

    virtual void RotateLeft(const Node& node, const Node& parent) {
        if (!node || !node->HasRightChild()) return;
        const Node right = node->RightChild();
        node->SetRightChild(right->LeftChild());
        right->SetLeftChild(node);
        Replace(node, right, parent);
    }
    virtual void RotateRight(const Node& node, const Node& parent) {
        if (!node || !node->HasLeftChild()) return;
        const Node left = node->LeftChild();
        node->SetLeftChild(left->RightChild());
        left->SetRightChild(node);
        Replace(node, left, parent);
    }

private:
    void Replace(const Node& node, const Node& by, const Node& parent) {
        if (!parent)
            this->SetRoot(by);
        else if (parent->LeftChild() == node)
            parent->SetLeftChild(by);
        else
            parent->SetRightChild(by);
    }

    void RemoveLast(std::vector<Node> path) {
        const Node found = path.back(), parent = path.size() > 1 ? path[path.size() - 2] : nullptr;
        for (const Node& below : this->PathToReplacement(found)) path.push_back(below);
        BinaryTree<T>::RemoveNode(found, parent);
        path.pop_back();  // the one that left the tree
        Rebalance(path, /*untilSteady*/ true);
    }

    // From the path's end up to the root. After a removal, a node with sides that differ by one is as deep as before,
    // and nothing above it has changed.
    void Rebalance(const std::vector<Node>& path, bool untilSteady) {
        for (size_t i = path.size(); i-- > 0;) {
            const int balance = GetBalance(path[i]);
            if (untilSteady && std::abs(balance) == 1) return;
            Balance(path[i], i > 0 ? path[i - 1] : nullptr, balance);
        }
    }
};

}  // namespace game
