/*
 * Keeps a table from node type to the functions that make and measure such a node, and pools of
 * spare nodes by type and tag. Node classes enter the table through static objects in their own
 * files. getNode takes a spare from the pool if there is one and otherwise makes a new node,
 * telling the caller which it was.
 */
#include "screens/chat/rows/chatNodeFactory.h"

#include <cassert>

void chatNodeCache::add(engine::Ref<chatBaseNode> node) {
    // A node held twice would later be handed to two owners.
    if (!node || std::ranges::count(cache_, node)) return;
    node->setVisible(false);
    cache_.push_back(std::move(node));
}

engine::Ref<chatBaseNode> chatNodeCache::get() {
    if (cache_.empty()) return {};
    const engine::Ref<chatBaseNode> node = std::move(cache_.back());
    cache_.pop_back();
    node->setVisible(true);
    return node;
}

void chatNodeCache::clean() {
    for (const auto& node : cache_) node->stopActions();
    cache_.clear();
}

void chatNodeCacheMgr::add(engine::Ref<chatBaseNode> node, int nodeType, int tag) { caches_[{nodeType, tag}].add(std::move(node)); }
engine::Ref<chatBaseNode> chatNodeCacheMgr::get(int nodeType, int tag) {
    const auto found = caches_.find({nodeType, tag});
    return found == caches_.end() ? engine::Ref<chatBaseNode>{} : found->second.get();
}
void chatNodeCacheMgr::clearCache() {
    for (auto& [kind, cache] : caches_) cache.clean();
}

// Made on first use, so it is there for static registrations in whatever order the files are
// initialised.
static std::map<int, chatNodeClass>& classes() {
    static auto& all = *new std::map<int, chatNodeClass>;
    return all;
}

chatNodeClass::chatNodeClass(std::initializer_list<int> nodeTypes, Make make, Measure measureSize) : make(make), measureSize(measureSize) {
    // emplace keeps the first class registered for a type; a later one for the same type changes
    // nothing.
    for (const int nodeType : nodeTypes) classes().emplace(nodeType, *this);
}

const chatNodeClass& chatNodeFactory::getClass(int nodeType) {
    const auto found = classes().find(nodeType);
    assert(found != classes().end());
    return found->second;
}

chatNodeFactory::Node chatNodeFactory::getNode(int nodeType, chatNodeCacheMgr* caches, int tag) {
    if (const auto spare = caches ? caches->get(nodeType, tag) : engine::Ref<chatBaseNode>{}) return {spare, false};
    return {createNode(nodeType), true};
}
