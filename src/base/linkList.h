#pragma once
#include <functional>
#include <list>
#include <memory>
#include <optional>

#include "engine/dev/log.h"

/// Nodes in the order of their coming or of a comparison. Whoever holds a node takes it out in no time.
template <class T>
class linkList {
public:
    struct Node;
    using NodeRef = std::shared_ptr<Node>;
    struct Node {
        explicit Node(T data) : data(std::move(data)) {}
        T data;

    private:
        friend linkList;
        const linkList* list_ = nullptr;
        typename std::list<NodeRef>::iterator place_;
    };

    linkList() = default;
    linkList(const linkList&) = delete;
    ~linkList() { clean(); }

    static NodeRef createNode(T data) { return std::make_shared<Node>(std::move(data)); }
    /// True: the new one goes before the one that is there. What is there already keeps its place until sort().
    void setCompare(std::function<bool(const T& added, const T& there)> before) { before_ = std::move(before); }

    /// False, and nothing changes, for a node that stands in a list already.
    bool insert(const NodeRef& node) {
        if (!node || node->list_) return refuse("insert");
        const auto goesBefore = [&](const NodeRef& there) { return before_ && before_(node->data, there->data); };
        node->place_ = nodes_.insert(before_ ? std::find_if(nodes_.begin(), nodes_.end(), goesBefore) : nodes_.end(), node);
        node->list_ = this;
        return true;
    }
    /// False, and nothing changes, for a node that stands elsewhere.
    bool remove(const NodeRef& node) {
        if (!node || node->list_ != this) return refuse("remove");
        const NodeRef kept = node;
        nodes_.erase(kept->place_);
        kept->list_ = nullptr;
        return true;
    }
    void clean() {
        for (const NodeRef& node : nodes_) node->list_ = nullptr;
        nodes_.clear();
    }
    void sort() {
        if (before_) nodes_.sort([this](const NodeRef& a, const NodeRef& b) { return before_(a->data, b->data); });
    }

    bool empty() const { return nodes_.empty(); }
    size_t size() const { return nodes_.size(); }
    NodeRef front() const { return empty() ? nullptr : nodes_.front(); }
    NodeRef last() const { return empty() ? nullptr : nodes_.back(); }
    NodeRef pre(const Node& node) const { return node.place_ == nodes_.begin() ? nullptr : *std::prev(node.place_); }
    NodeRef next(const Node& node) const { return std::next(node.place_) == nodes_.end() ? nullptr : *std::next(node.place_); }
    NodeRef pop() { return taken(front()); }

    // Places count from 1.
    NodeRef getNode(size_t place) const { return place < 1 || place > size() ? nullptr : *std::next(nodes_.begin(), long(place) - 1); }
    std::optional<size_t> getPos(const NodeRef& node) const {
        if (!node || node->list_ != this) return {};
        return size_t(std::distance(nodes_.begin(), typename std::list<NodeRef>::const_iterator(node->place_))) + 1;
    }
    NodeRef removePos(size_t place) { return taken(getNode(place)); }

private:
    NodeRef taken(const NodeRef& node) {
        if (node) remove(node);
        return node;
    }
    static bool refuse(const char* what) {
        engine::log(engine::LogLevel::Error, "linklist", std::string(what) + ": invalid node!");
        return false;
    }
    std::list<NodeRef> nodes_;
    std::function<bool(const T&, const T&)> before_;
};
