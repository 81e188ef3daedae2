#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/lists.h"
#include "engine/scene/node.h"

/// What a view does when its node waits in a pool and when it is used again.
class Pooled {
public:
    virtual ~Pooled() = default;
    virtual int64_t getClassType() const { return 0; }  // nodes of one type replace each other
    virtual void addCacheInstanceBefore() {}            // it is put away
    virtual void removeCacheBefore() {}                 // it is taken out
    virtual void clean() {}                             // it will not be used again
};

/// Keeps nodes that are costly to make, hidden, until they are needed again: animations, plain nodes.
class nodeCache {
public:
    virtual ~nodeCache() = default;
    /// It leaves the scene; its actions rest.
    virtual void addInstance(engine::Ref<engine::Node> node);
    virtual engine::Ref<engine::Node> getInstance();  // null when there is none
    virtual void clean();

protected:
    void addNode(engine::Ref<engine::Node> node);
    engine::Ref<engine::Node> getNode();
    std::vector<engine::Ref<engine::Node>> cache_;
};
/// Its nodes are told when they are put away and taken out.
class instanceCache : public nodeCache {
public:
    void addInstance(engine::Ref<engine::Node> node) override;
    engine::Ref<engine::Node> getInstance() override;
};
/// Its nodes hold more than themselves and are told when they end.
class waterCache : public nodeCache {
public:
    void clean() override;
};

/// A pool for each type: that of the node's view, or its tag. The first node of a type decides what kind of pool that is.
namespace instanceCacheMgr {
void addInstance(engine::Ref<engine::Node> node);  // by its view's type
void addNormalNode(engine::Ref<engine::Node> node);
void addAnimateNode(engine::Ref<engine::Node> node);
void addWater(engine::Ref<engine::Node> node);
engine::Ref<engine::Node> getInstance(int64_t type);
void clearCache();
}  // namespace instanceCacheMgr

/// Prototypes by name, of which copies are used.
class cloneCache {
public:
    void addNode(std::string name, engine::Ref<engine::Node> node) {
        if (node) nodes_.insert_or_assign(std::move(name), std::move(node));
    }
    engine::Ref<engine::Node> getNode(std::string_view name) const { return valueIn(nodes_, name); }
    engine::Ref<engine::Node> getClone(std::string_view name) const {
        const auto prototype = getNode(name);
        return prototype ? prototype->clone() : nullptr;
    }
    void removeNode(const std::string& name) { nodes_.erase(name); }
    void clean() { nodes_.clear(); }

private:
    std::map<std::string, engine::Ref<engine::Node>, std::less<>> nodes_;
};
