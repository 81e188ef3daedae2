#pragma once
#include <memory>
#include <optional>
#include <unordered_map>

/// Values by key. The head is the one that was pushed last; a key that is pushed again gets its new value and moves there.
///
/// Whoever walks from the tail to the head may change it on the way: an entry that is removed keeps its link to the next newer one.
template <class Key, class Value>
class scrQueue {
public:
    struct Entry {
        Key key;
        Value value;
        std::shared_ptr<Entry> preNode;  // towards the head
        Entry* nextNode = nullptr;       // towards the tail
    };

    const Entry* head() const { return head_; }
    const std::shared_ptr<Entry>& tail() const { return tail_; }
    bool contains(const Key& key) const { return key2Node_.contains(key); }
    const Value* get(const Key& key) const {
        const auto found = key2Node_.find(key);
        return found == key2Node_.end() ? nullptr : &found->second->value;
    }
    size_t size() const { return key2Node_.size(); }

    void pushFront(const Key& key, Value value) {
        std::shared_ptr<Entry>& entry = key2Node_[key];
        if (!entry) {
            entry = std::make_shared<Entry>(key, std::move(value));
            return lead(entry);
        }
        entry->value = std::move(value);
        if (entry.get() == head_) return;
        unlink(*entry);
        lead(entry);
    }
    /// Gives what was there.
    std::optional<Value> remove(const Key& key) {
        const auto found = key2Node_.find(key);
        if (found == key2Node_.end()) return {};
        const std::shared_ptr<Entry> entry = std::move(found->second);
        key2Node_.erase(found);
        unlink(*entry);
        return entry->value;
    }
    std::optional<Value> popBack() { return tail_ ? remove(Key(tail_->key)) : std::nullopt; }

private:
    void unlink(const Entry& entry) {
        (entry.preNode ? entry.preNode->nextNode : head_) = entry.nextNode;
        const std::shared_ptr<Entry> newer = entry.preNode;
        (entry.nextNode ? entry.nextNode->preNode : tail_) = newer;
    }
    void lead(const std::shared_ptr<Entry>& entry) {
        entry->preNode = nullptr;
        entry->nextNode = head_;
        (head_ ? head_->preNode : tail_) = entry;
        head_ = entry.get();
    }

    std::unordered_map<Key, std::shared_ptr<Entry>> key2Node_;
    std::shared_ptr<Entry> tail_;
    Entry* head_ = nullptr;
};
