/*
 * Checks the linked list and the keyed queue: the order of insertion and sorting, which list a
 * node belongs to, and what becomes of removed nodes. Contents are compared as text written from
 * front to back.
 */
#include "base/linkList.h"

#include <gtest/gtest.h>

#include "base/scrQueue.h"

namespace {
using List = linkList<int>;
std::string written(const List& list) {
    std::string text;
    for (auto node = list.front(); node; node = list.next(*node)) text += std::to_string(node->data) + " ";
    return text;
}
}  // namespace

TEST(LinkedLists, KeepTheirOrder) {
    List list;
    // Compares only the tens, so 11 and 12 count as equal and 12 goes behind 11.
    list.setCompare([](int added, int there) { return added / 10 > there / 10; });
    for (const int value : {11, 32, 12, 21}) EXPECT_TRUE(list.insert(List::createNode(value)));
    EXPECT_EQ(written(list), "32 21 11 12 ");  // equal ones in the order of their coming
    list.setCompare([](int added, int there) { return added < there; });
    list.sort();
    EXPECT_EQ(written(list), "11 12 21 32 ");
    // Positions count from one; 0 and 5 lie outside the four nodes and give null.
    EXPECT_EQ(list.getPos(list.getNode(3)), 3u);
    EXPECT_FALSE(list.getNode(0) || list.getNode(5));
    EXPECT_EQ(list.removePos(2)->data, 12);
    EXPECT_EQ(list.pop()->data, 11);
    EXPECT_EQ(written(list), "21 32 ");
}

TEST(LinkedLists, RefuseNodesOfOthers) {
    List mine, other;
    const auto node = List::createNode(1);
    EXPECT_FALSE(mine.remove(node));
    other.insert(List::createNode(0));
    other.insert(node);
    mine.insert(List::createNode(2));
    // A node belongs to one list at a time. The refused calls must leave both lists as they were,
    // which the written text confirms.
    EXPECT_FALSE(mine.insert(node));
    EXPECT_FALSE(mine.remove(node));
    EXPECT_FALSE(mine.getPos(node));
    EXPECT_EQ(written(mine) + written(other), "2 0 1 ");
    other.clean();
    EXPECT_TRUE(mine.insert(node)) << "free again";
}

TEST(KeyedQueues, MoveWhatIsPushedAgainToTheHead) {
    scrQueue<char, int> queue;
    for (const char key : {'P', 'Q', 'R'}) queue.pushFront(key, key);
    EXPECT_EQ(queue.head()->key, 'R');
    queue.pushFront('P', 1);
    // A known key is not added twice: P moves to the head with its new value and the size stays 3.
    EXPECT_EQ(queue.head()->key, 'P');
    EXPECT_EQ(*queue.get('P'), 1);
    EXPECT_EQ(queue.tail()->key, 'Q');
    EXPECT_EQ(queue.size(), 3u);

    // Holding the node keeps it alive after its removal, and its link still leads to R.
    const auto standing = queue.tail();
    EXPECT_EQ(queue.popBack(), 'Q');
    EXPECT_FALSE(queue.remove('Q'));
    EXPECT_EQ(standing->preNode->key, 'R') << "whoever stands there finds the way on";
    queue.remove('R');
    queue.remove('P');
    EXPECT_TRUE(!queue.head() && !queue.tail() && !queue.popBack());
}
