#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/scene/node.h"

/// What a view does when it waits in a pool and when it is used again; the pool asks the views of its nodes.
class Pooled {
public:
    virtual ~Pooled() = default;
    virtual void addCacheInstanceBefore() {}  // it is put away
    virtual void removeCacheBefore() {}       // it is taken out
    virtual void clean() {}                   // it will not be used again
};

/// Keeps nodes that are costly to make, hidden, until they are needed again.
class nodeCache {
public:
    ~nodeCache() { clean(); }
    /// It leaves the scene; its actions rest.
    void addInstance(engine::Ref<engine::Node> node);
    engine::Ref<engine::Node> getInstance();  // null when there is none
    void clean();

private:
    std::vector<engine::Ref<engine::Node>> nodes_;
};

/// Pools by the kind of their nodes.
namespace instanceCacheMgr {
void addInstance(const std::string& type, engine::Ref<engine::Node> node);
engine::Ref<engine::Node> getInstance(const std::string& type);
void clearCache();
}  // namespace instanceCacheMgr

/// Prototypes by name, of which copies are used.
class cloneCache {
public:
    void addNode(std::string name, engine::Ref<engine::Node> node) {
        if (node) nodes_.insert_or_assign(std::move(name), std::move(node));
    }
    engine::Ref<engine::Node> getNode(std::string_view name) const {
        const auto found = nodes_.find(name);
        return found == nodes_.end() ? nullptr : found->second;
    }
    engine::Ref<engine::Node> getClone(std::string_view name) const {
        const auto prototype = getNode(name);
        return prototype ? prototype->clone() : nullptr;
    }
    void removeNode(const std::string& name) { nodes_.erase(name); }
    void clean() { nodes_.clear(); }

private:
    std::map<std::string, engine::Ref<engine::Node>, std::less<>> nodes_;
};
