/*
 * Keeps detached nodes in pools by number and hands them out again, the one put away last first. A
 * node goes in through the manager, which picks or makes the pool; the pool tells the node's
 * Pooled behaviour where its kind asks for that, then hides and detaches the node. Taking one out
 * runs the other way. View types and node tags share one map, so equal numbers meet in the same
 * pool.
 */
#include "ui/nodes/nodeCache.h"

#include "engine/dev/log.h"
#include "engine/time/clock.h"

using engine::Node;
using engine::Ref;

static Pooled* pooled(const Node& node) {
    for (engine::Behaviour* behaviour : node.behaviours())
        if (auto* view = dynamic_cast<Pooled*>(behaviour)) return view;
    return nullptr;
}

void nodeCache::addNode(Ref<Node> node) {
    if (!node) return;
    // A node held twice could be handed to two users at once.
    if (std::ranges::find(cache_, node) != cache_.end())
        return engine::log(engine::LogLevel::Warning, "nodeCache", "addNode repeat " + node->name);
    node->detach();
    cache_.push_back(std::move(node));
}
Ref<Node> nodeCache::getNode() {
    if (cache_.empty()) return nullptr;
    const Ref<Node> node = std::move(cache_.back());
    cache_.pop_back();
    return node;
}

void nodeCache::addInstance(Ref<Node> node) {
    if (node) node->setVisible(false);
    addNode(std::move(node));
}
Ref<Node> nodeCache::getInstance() {
    const Ref<Node> node = getNode();
    if (node) node->setVisible(true);
    return node;
}
// The pool is emptied before the loop, which then holds the last references of the pool while
// actions and timers are stopped.
void nodeCache::clean() {
    for (const Ref<Node>& node : std::exchange(cache_, {})) {
        node->stopActions();
        engine::endTimersOf(node->id());
    }
}

void instanceCache::addInstance(Ref<Node> node) {
    if (Pooled* view = node ? pooled(*node) : nullptr) view->addCacheInstanceBefore();
    nodeCache::addInstance(std::move(node));
}
Ref<Node> instanceCache::getInstance() {
    // Looks at the last node, the same one that getNode() will take, so the view is told while its
    // node is still hidden.
    if (Pooled* view = cache_.empty() ? nullptr : pooled(*cache_.back())) view->removeCacheBefore();
    return nodeCache::getInstance();
}

void waterCache::clean() {
    // The views come first, because the base call empties the list.
    for (const Ref<Node>& node : cache_)
        if (Pooled* view = pooled(*node)) view->clean();
    nodeCache::clean();
}

namespace {
using Pools = std::map<int64_t, std::unique_ptr<nodeCache>>;
Pools& pools() {
    static Pools& pools = *new Pools;  // its nodes end with the process
    return pools;
}

template <class Pool>
void putAway(int64_t type, Ref<Node> node) {
    // Pool matters just for the first node of a number; later ones join whatever pool is there.
    auto& pool = pools()[type];
    if (!pool) pool = std::make_unique<Pool>();
    pool->addInstance(std::move(node));
}
}  // namespace

void instanceCacheMgr::addInstance(Ref<Node> node) {
    if (const Pooled* view = node ? pooled(*node) : nullptr) putAway<instanceCache>(view->getClassType(), node);
}
void instanceCacheMgr::addNormalNode(Ref<Node> node) {
    if (node) putAway<nodeCache>(node->tag, node);
}
void instanceCacheMgr::addAnimateNode(Ref<Node> node) { addNormalNode(std::move(node)); }
void instanceCacheMgr::addWater(Ref<Node> node) {
    if (node) putAway<waterCache>(node->tag, node);
}
Ref<Node> instanceCacheMgr::getInstance(int64_t type) {
    // Looks up without operator[], which would leave an empty pointer behind for an unknown type.
    const auto pool = pools().find(type);
    return pool == pools().end() ? nullptr : pool->second->getInstance();
}
void instanceCacheMgr::clearCache() {
    // The map is swapped out first, so a node put away during the cleaning lands in a new pool and
    // not in the map being walked.
    for (const auto& [type, pool] : std::exchange(pools(), {})) pool->clean();
}
