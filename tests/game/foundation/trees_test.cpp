/*
 * Checks three kinds of binary tree through the order in which they return their values:
 * breadth-first lists pin down the shape, in-order lists the sorting. Trees are grown by adding
 * values, or built by hand with Make to get shapes that adding would not give, such as one side
 * far deeper than the other. A seeded random run then compares the balancing tree with a
 * std::multiset.
 */
#include <gtest/gtest.h>

#include <random>

#include "game/foundation/containers/avl_tree.h"

namespace game {

using Ints = std::vector<int>;
using Node = BinaryTree<int>::Node;

// Children are made before their parent, so nested calls build a tree from the leaves up.
static Node Make(int value, Node left = nullptr, Node right = nullptr) {
    const Node node = std::make_shared<BinaryTreeNode<int>>(value);
    node->SetLeftChild(std::move(left));
    node->SetRightChild(std::move(right));
    return node;
}
template <class Tree>
static void Grow(Tree& tree, const Ints& values) {
    tree.AddRange(values);
}

TEST(BinaryTree, FillsLevelByLevel) {
    BinaryTree<int> tree;
    EXPECT_EQ(tree.ToString(), "Tree: (0)");
    EXPECT_FALSE(tree.Remove(1));
    EXPECT_EQ(tree.begin(), tree.end());
    Grow(tree, {1, 2, 3, 4});
    EXPECT_EQ(tree.ToString(), "Tree: (4)\nNode: 1 - L: 2 - R: 3\nNode: 2 - L: 4\nNode: 3\nNode: 4");
    Grow(tree, {5, 6, 7});
    EXPECT_EQ(tree.Depth(), 3);
    EXPECT_EQ(tree.GetValuesBreadthFirst(), (Ints{1, 2, 3, 4, 5, 6, 7}));
    EXPECT_EQ(tree.GetValuesDepthFirst(), (Ints{1, 2, 4, 5, 3, 6, 7}));
    EXPECT_EQ(tree.GetValuesInOrder(), (Ints{4, 2, 5, 1, 6, 3, 7}));
    Ints walked;
    for (const int value : tree) walked.push_back(value);
    EXPECT_EQ(walked, tree.GetValuesInOrder());
    EXPECT_EQ(tree.GetLeafValues(), (Ints{4, 5, 6, 7}));
}

TEST(BinaryTree, RemovesByValueAndByNode) {
    // A node with two children is replaced by its in-order predecessor. The values 1 to 7 read 4 2
    // 5 1 6 3 7 in order, so 5 takes the place of 1, and 4 that of 2. In the third case 2 has one
    // child, which moves up.
    const struct {
        Ints values;
        int removed;
        Ints left;
    } cases[] = {
        {{1, 2, 3, 4, 5, 6, 7}, 1, {5, 2, 3, 4, 6, 7}},
        {{1, 2, 3, 4, 5, 6, 7}, 2, {1, 4, 3, 5, 6, 7}},
        {{1, 2, 3, 4}, 2, {1, 4, 3}},
        {{1}, 1, {}},
        {{1, 2}, 7, {1, 2}},
    };
    for (const auto& c : cases) {
        BinaryTree<int> byValue, byNode;
        Grow(byValue, c.values);
        Grow(byNode, c.values);
        EXPECT_EQ(byValue.Remove(c.removed), c.left.size() < c.values.size());
        EXPECT_EQ(byValue.GetValuesBreadthFirst(), c.left);
        if (const Node node = byNode.FindInOrder(c.removed)) byNode.RemoveNode(node);
        EXPECT_EQ(byNode.GetValuesBreadthFirst(), c.left);
    }
    BinaryTree<int> tree;
    Grow(tree, {5, 5, 5});
    EXPECT_EQ(tree.CountItems(5), 3);
    // An equal value is not enough: the node itself must belong to the tree.
    EXPECT_FALSE(tree.ContainsNode(Make(5)));
    EXPECT_THROW(tree.RemoveNode(nullptr), engine::ArgumentNullError);
    tree.Add(6);
    // The argument may refer to a value inside a node that is being removed, so the search must
    // not rely on that node afterwards.
    EXPECT_TRUE(tree.RemoveAll(tree.Root()->Value())) << "named by a node that goes";
    EXPECT_EQ(tree.GetValuesInOrder(), Ints{6});
}

TEST(BinaryTree, ALongChainEndsWithoutACrash) {
    Node node = Make(0);
    // The old chain becomes the left child of a new node, which gives one node per level.
    for (int i = 1; i < 200000; ++i) node = Make(i, node);
    // The exchange empties the local pointer, so the tree alone holds the chain and Clear really
    // frees it. If each node simply released its child, the destructors would nest 200000 deep and
    // could exhaust the stack.
    BinaryTree<int> tree(std::exchange(node, nullptr));
    EXPECT_EQ(tree.Depth(), 200000);
    tree.Clear();
}

TEST(BinarySearchTree, KeepsOrder) {
    BinarySearchTree<int> tree;
    Grow(tree, {5, 3, 8, 1, 4, 7, 9});
    EXPECT_EQ(tree.GetValuesInOrder(), (Ints{1, 3, 4, 5, 7, 8, 9}));
    EXPECT_TRUE(tree.Remove(5));
    EXPECT_FALSE(tree.Remove(6));
    // 4, the largest value on the left, takes the root's place.
    EXPECT_EQ(tree.GetValuesBreadthFirst(), (Ints{4, 3, 8, 1, 7, 9}));
    EXPECT_FALSE(tree.Contains(5));
    EXPECT_EQ(tree.Find(8)->Value(), 8);
    EXPECT_TRUE(tree.IsValidTree());
    BinarySearchTree<int> chain;
    Grow(chain, {2, 2, 2});
    // Equal values go to the left, so three of them form a chain.
    EXPECT_EQ(chain.Depth(), 3);
    EXPECT_FALSE(chain.Root()->HasRightChild());
}

TEST(BinarySearchTree, ChecksParentsWithTheirChildren) {
    EXPECT_FALSE(BinarySearchTree<int>(Make(5, nullptr, Make(5))).IsValidTree());
    EXPECT_TRUE(BinarySearchTree<int>(Make(5, Make(5))).IsValidTree());
    EXPECT_FALSE(BinarySearchTree<int>(Make(5, Make(7))).IsValidTree());
    BinarySearchTree<int> tree(Make(5, Make(3, nullptr, Make(9))));
    EXPECT_TRUE(tree.IsValidTree()) << "9 is wrong only for its grandparent";
    // Validate leaves a tree alone if IsValidTree accepts it.
    tree.Validate();
    EXPECT_EQ(tree.GetValuesBreadthFirst(), (Ints{5, 3, 9}));
    EXPECT_EQ(tree.Root()->RightChild()->Value(), 9);
}

TEST(AVLTree, Rotates) {
    // Adding 1, 2, 3 needs one rotation and 3, 1, 2 a double one; both end with 2 on top. In the
    // fourth case, removing 1, 3 and 2 empties the left side of 4 while 6 still has two levels, so
    // 6 moves up and 5 passes to the right of 4. Rotation can also put equal values on the right,
    // as with 5, 5, 5.
    const struct {
        Ints added, removed, left;
    } cases[] = {
        {{1, 2, 3}, {}, {2, 1, 3}},
        {{3, 1, 2}, {}, {2, 1, 3}},
        {{1, 2, 3, 4, 5, 6, 7}, {}, {4, 2, 6, 1, 3, 5, 7}},
        {{1, 2, 3, 4, 5, 6, 7}, {1, 3, 2}, {6, 4, 7, 5}},
        {{5, 5, 5}, {}, {5, 5, 5}},
        {{1, 2, 3}, {9}, {2, 1, 3}},
    };
    for (const auto& c : cases) {
        AVLTree<int> tree;
        Grow(tree, c.added);
        for (const int value : c.removed) tree.Remove(value);
        EXPECT_EQ(tree.GetValuesBreadthFirst(), c.left);
    }
    AVLTree<int> chains(Make(4, Make(3, Make(2, Make(1))), Make(5, nullptr, Make(6, nullptr, Make(7)))));
    EXPECT_TRUE(chains.IsValidTree()) << "only the root is looked at";
    AVLTree<int> chain(Make(4, Make(3, Make(2, Make(1)))));
    EXPECT_FALSE(chain.IsValidTree());
    chain.Validate();
    // Four values cannot fit in fewer than three levels.
    EXPECT_EQ(chain.Depth(), 3);
}

// Works from the leaves up, so the balance is checked at every node and not just at the root.
static int CheckedDepth(const Node& node) {
    if (!node) return 0;
    const int left = CheckedDepth(node->LeftChild()), right = CheckedDepth(node->RightChild());
    EXPECT_LE(std::abs(left - right), 1);
    return 1 + std::max(left, right);
}

TEST(AVLTree, StaysInBalanceAndFindsEqualValuesByNode) {
    // The fixed seed makes each run repeat the same steps.
    std::mt19937 chance(1);
    AVLTree<int> tree;
    std::multiset<int> expected;
    for (int i = 0; i < 600; ++i) {
        // With 20 possible values in 600 steps, equal ones are frequent. After rotations they may
        // lie on both sides of a node, which is the hard case for finding and removing.
        const int value = static_cast<int>(chance() % 20);
        if (chance() % 5 < 3) {
            tree.Add(value);
            expected.insert(value);
        } else if (const std::vector<Node> nodes = tree.FindAllInOrder(value); !nodes.empty()) {
            EXPECT_TRUE(chance() % 2 ? tree.Remove(value) : tree.RemoveNode(nodes[chance() % nodes.size()]));
            // Erasing by iterator takes out one copy; erasing by value would take all equal ones.
            expected.erase(expected.find(value));
        } else {
            EXPECT_FALSE(tree.Remove(value));
        }
        CheckedDepth(tree.Root());
        // Stops at the first difference, because later steps build on this state.
        ASSERT_EQ(tree.GetValuesInOrder(), Ints(expected.begin(), expected.end()));
    }
}

}  // namespace game
