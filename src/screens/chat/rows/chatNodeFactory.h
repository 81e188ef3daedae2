#pragma once
#include "screens/chat/rows/chatBaseNode.h"

/// Spare nodes of one kind. They keep what they drew until they draw something else.
class chatNodeCache {
public:
    void add(engine::Ref<chatBaseNode> node);  // hides it
    engine::Ref<chatBaseNode> get();           // null when there is none
    void clean();

private:
    std::vector<engine::Ref<chatBaseNode>> cache_;  // each once
};

/// The spare nodes of one list, by kind. Some kinds are told apart by a tag too: a badge of one level never stands in for another.
class chatNodeCacheMgr {
public:
    void add(engine::Ref<chatBaseNode> node, int nodeType, int tag = 0);
    engine::Ref<chatBaseNode> get(int nodeType, int tag = 0);
    void clearCache();

private:
    std::map<std::pair<int, int>, chatNodeCache> caches_;
};

/// A kind of row or part (gChatNodeType). Its class says so where it is written:
///     const chatNodeClass dateRow = chatNodeClass::of<chatDateNode>({gChatNodeType::date});
struct chatNodeClass {
    using Make = engine::Ref<chatBaseNode> (*)();
    using Measure = engine::Size (*)(const ChatRecordRef&);
    chatNodeClass(std::initializer_list<int> nodeTypes, Make make, Measure measureSize);
    template <class Node>
    static chatNodeClass of(std::initializer_list<int> nodeTypes) {
        return {nodeTypes, [] { return engine::Ref<chatBaseNode>(engine::create<Node>()); }, Node::measureSize};
    }
    Make make;
    Measure measureSize;  // how large its node will be for that record
};

/// Makes rows and their parts.
namespace chatNodeFactory {
const chatNodeClass& getClass(int nodeType);
inline engine::Ref<chatBaseNode> createNode(int nodeType) { return getClass(nodeType).make(); }
struct Node {
    engine::Ref<chatBaseNode> node;
    bool isNew = false;  // it stands nowhere yet
};
/// A spare one if there is any.
Node getNode(int nodeType, chatNodeCacheMgr* caches, int tag = 0);
}  // namespace chatNodeFactory
