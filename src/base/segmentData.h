#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "base/constants/errDef.h"
#include "base/linkList.h"

// Long collections that change while they are read page by page.

template <class T>
struct Segment {
    ErrCode err = gErrDef::Err_No_More_Data;
    std::vector<T> values;
    bool more = false;
};

/// Values by key, in the order of their coming or of a comparison.
template <class Key, class T>
class segmentDataLinkList {
public:
    /// True: the first goes before the second. What is there already keeps its place.
    void setCompare(std::function<bool(const T&, const T&)> before) {
        list_.setCompare([before = std::move(before)](const Entry& added, const Entry& there) { return before(added.value, there.value); });
    }
    /// False, and nothing changes, when the key is taken.
    bool insert(const Key& key, T value) {
        if (nodes_.contains(key)) return false;
        return list_.insert(nodes_[key] = List::createNode({key, std::move(value)}));
    }
    /// Gives the key of the value before it, if there was one.
    std::optional<Key> remove(const Key& key) {
        const auto node = nodes_.extract(key);
        if (node.empty()) return {};
        const auto before = list_.pre(*node.mapped());
        list_.remove(node.mapped());
        return before ? std::optional(before->data.key) : std::nullopt;
    }
    bool valueExist(const Key& key) const { return nodes_.contains(key); }
    bool empty() const { return list_.empty(); }
    void clean() { nodes_.clear(), list_.clean(); }

    /// So many values after that key; from the first on when it is not there. `last` becomes the key of the last one.
    Segment<T> getDataForward(const std::optional<Key>& key, size_t count, std::optional<Key>* last = nullptr) const {
        Segment<T> page;
        const auto found = key ? nodes_.find(*key) : nodes_.end();
        auto node = found == nodes_.end() ? list_.front() : list_.next(*found->second);
        for (; node && page.values.size() < count; node = list_.next(*node)) {
            page.values.push_back(node->data.value);
            if (last) *last = node->data.key;
        }
        if (page.values.empty()) return page;
        page.err = gErrDef::Err_None;
        page.more = node != nullptr;
        return page;
    }

private:
    struct Entry {
        Key key;
        T value;
    };
    using List = linkList<Entry>;
    List list_;
    std::map<Key, typename List::NodeRef> nodes_;
};

/// Reads a source page by page and knows how far it is.
template <class Key, class T>
class segmentRequireAgent {
public:
    virtual ~segmentRequireAgent() = default;
    Segment<T> getMoreData(size_t count) {
        if (!moreData_) return {};
        std::optional<Key> last = flag_;
        Segment<T> page = getSegmentData(flag_, count, last);
        if (page.err != gErrDef::Err_None) return page;
        flag_ = last;
        moreData_ = page.more;
        return page;
    }
    /// A value went: when it was the last one read, reading goes on after the one before it.
    void updateFlag(const Key& removed, const std::optional<Key>& before) {
        if (flag_ == removed && before) flag_ = before;
    }
    void initialize() { flag_.reset(), moreData_ = true; }
    void completeRequire() { moreData_ = false; }
    bool moreData() const { return moreData_; }
    const std::optional<Key>& getFlag() const { return flag_; }
    void setFlag(std::optional<Key> flag) { flag_ = std::move(flag); }

protected:
    /// The page after that key; `last` is to become the key of its last value.
    virtual Segment<T> getSegmentData(const std::optional<Key>& after, size_t count, std::optional<Key>& last) = 0;

private:
    std::optional<Key> flag_;
    bool moreData_ = true;
};
