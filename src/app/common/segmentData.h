#pragma once
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <vector>

#include "app/constdef/errDef.h"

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
    void setCompare(std::function<bool(const T&, const T&)> before) { before_ = std::move(before); }
    /// False, and nothing changes, when the key is taken.
    bool insert(const Key& key, T value) {
        if (places_.contains(key)) return false;
        auto place = before_ ? std::find_if(values_.begin(), values_.end(), [&](const Entry& there) { return before_(value, there.value); }) : values_.end();
        places_[key] = values_.insert(place, {key, std::move(value)});
        return true;
    }
    /// Gives the key of the value before it, if there was one.
    std::optional<Key> remove(const Key& key) {
        const auto found = places_.find(key);
        if (found == places_.end()) return {};
        const auto place = found->second;
        const auto before = place == values_.begin() ? std::nullopt : std::optional(std::prev(place)->key);
        values_.erase(place);
        places_.erase(found);
        return before;
    }
    bool valueExist(const Key& key) const { return places_.contains(key); }
    bool empty() const { return values_.empty(); }
    void clean() { places_.clear(), values_.clear(); }

    /// So many values after that key; from the first on when it is not there. `last` becomes the key of the last one.
    Segment<T> getDataForward(const std::optional<Key>& key, size_t count, std::optional<Key>* last = nullptr) const {
        Segment<T> page;
        const auto found = key ? places_.find(*key) : places_.end();
        typename std::list<Entry>::const_iterator at = found == places_.end() ? values_.begin() : std::next(found->second);
        for (; at != values_.end() && page.values.size() < count; ++at) {
            page.values.push_back(at->value);
            if (last) *last = at->key;
        }
        if (page.values.empty()) return page;
        page.err = gErrDef::Err_None;
        page.more = at != values_.end();
        return page;
    }

private:
    struct Entry { Key key; T value; };
    std::list<Entry> values_;
    std::map<Key, typename std::list<Entry>::iterator> places_;
    std::function<bool(const T&, const T&)> before_;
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
