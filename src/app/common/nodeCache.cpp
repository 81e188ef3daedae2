#include "app/common/nodeCache.h"

#include "engine/dev/log.h"

using engine::Node;
using engine::Ref;

static void tell(const Node& node, void (Pooled::*what)()) {
    for (engine::Behaviour* behaviour : node.behaviours())
        if (auto* pooled = dynamic_cast<Pooled*>(behaviour)) (pooled->*what)();
}

void nodeCache::addInstance(Ref<Node> node) {
    if (!node) return;
    if (std::ranges::find(nodes_, node.get(), &Ref<Node>::get) != nodes_.end())
        return engine::log(engine::LogLevel::Warning, "nodeCache", node->name + " was put away twice");
    tell(*node, &Pooled::addCacheInstanceBefore);
    node->detach();
    node->setVisible(false);
    nodes_.push_back(std::move(node));
}

Ref<Node> nodeCache::getInstance() {
    if (nodes_.empty()) return nullptr;
    const Ref<Node> node = std::move(nodes_.back());
    nodes_.pop_back();
    tell(*node, &Pooled::removeCacheBefore);
    node->setVisible(true);
    return node;
}

void nodeCache::clean() {
    for (const Ref<Node>& node : std::exchange(nodes_, {})) {
        tell(*node, &Pooled::clean);
        node->stopActions();
    }
}

static std::map<std::string, nodeCache>& pools() {
    static auto& pools = *new std::map<std::string, nodeCache>;  // its nodes end with the process
    return pools;
}
void instanceCacheMgr::addInstance(const std::string& type, Ref<Node> node) { pools()[type].addInstance(std::move(node)); }
Ref<Node> instanceCacheMgr::getInstance(const std::string& type) {
    const auto pool = pools().find(type);
    return pool == pools().end() ? nullptr : pool->second.getInstance();
}
void instanceCacheMgr::clearCache() { pools().clear(); }
