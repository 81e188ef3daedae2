#pragma once
#include <map>
#include <memory>
#include <tuple>

#include "engine/time/clock.h"

// Functions that remember their results, by their arguments: VeskDCacheFun<int(int)>(slow).

template <class Signature>
class CachedCall;
template <class R, class... A>
class CachedCall<R(A...)> {
public:
    CachedCall(std::function<R(A...)> call, bool ofOneStep) : call_(std::move(call)), ofOneStep_(ofOneStep) {}
    const R& operator()(std::decay_t<A>... arguments) {
        if (ofOneStep_ && std::exchange(step_, engine::stepCount()) != engine::stepCount()) results_.clear();
        const auto key = std::make_tuple(arguments...);
        const auto known = results_.find(key);
        return known != results_.end() ? known->second : results_.emplace(key, call_(std::move(arguments)...)).first->second;
    }

private:
    std::function<R(A...)> call_;
    bool ofOneStep_;
    uint64_t step_ = 0;
    std::map<std::tuple<std::decay_t<A>...>, R> results_;
};

/// Remembers what it gave for the same arguments.
template <class Signature>
CachedCall<Signature> VeskDCacheFun(std::function<Signature> call) {
    return {std::move(call), false};
}
/// Forgets everything with each step of the client.
template <class Signature>
CachedCall<Signature> VeskDCacheByFrame(std::function<Signature> call) {
    return {std::move(call), true};
}

/// Remembers what a search has found, by its key. What it didn't find is looked for again.
template <class Key, class T>
class memorize {
public:
    explicit memorize(std::function<std::optional<T>(const Key&)> search) : search_(std::move(search)) {}
    const T* operator()(const Key& key) {
        if (const auto known = found_.find(key); known != found_.end()) return &known->second;
        std::optional<T> found = search_(key);
        return found ? &found_.emplace(key, std::move(*found)).first->second : nullptr;
    }

private:
    std::function<std::optional<T>(const Key&)> search_;
    std::map<Key, T> found_;
};
