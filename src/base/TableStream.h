#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// A list on its way through several steps, each of which makes a new one:
///   stream(heroes).filter(isFree).map(powerOf).sort().value()
/// Functions get an element and, if they want it, its place, counted from 1.
template <class T>
class TableStream {
public:
    explicit TableStream(std::vector<T> list) : list_(std::move(list)) {}
    const std::vector<T>& value() const& { return list_; }
    std::vector<T> value() && { return std::move(list_); }

    template <class F>
    TableStream filter(F fn) const {
        std::vector<T> kept;
        for (size_t i = 0; i < list_.size(); ++i)
            if (ask(fn, i)) kept.push_back(list_[i]);
        return TableStream(std::move(kept));
    }
    /// Answers that are nothing are left out.
    template <class F>
    auto map(F fn) const {
        using Answer = decltype(ask(fn, 0));
        if constexpr (requires(Answer answer) { answer.has_value(); }) {
            std::vector<typename Answer::value_type> answers;
            for (size_t i = 0; i < list_.size(); ++i)
                if (auto answer = ask(fn, i)) answers.push_back(std::move(*answer));
            return TableStream<typename Answer::value_type>(std::move(answers));
        } else {
            std::vector<std::decay_t<Answer>> answers;
            for (size_t i = 0; i < list_.size(); ++i) answers.push_back(ask(fn, i));
            return TableStream<std::decay_t<Answer>>(std::move(answers));
        }
    }
    /// Each answer is a list; they follow each other in one.
    template <class F>
    auto flatMap(F fn) const {
        std::decay_t<decltype(ask(fn, 0))> all;
        for (size_t i = 0; i < list_.size(); ++i) {
            const auto answer = ask(fn, i);
            all.insert(all.end(), answer.begin(), answer.end());
        }
        return TableStream<typename decltype(all)::value_type>(std::move(all));
    }
    template <class F>
    const TableStream& each(F fn) const {
        for (size_t i = 0; i < list_.size(); ++i) ask(fn, i);
        return *this;
    }
    /// `before`: whether the first goes before the second.
    template <class F = std::less<>>
    TableStream sort(F before = {}) const {
        std::vector<T> sorted = list_;
        std::ranges::stable_sort(sorted, before);
        return TableStream(std::move(sorted));
    }

    /// fn(result so far, element) or with its place: begins with the first one. Nothing for an empty list.
    template <class F>
    std::optional<T> reduce(F fn) const {
        if (list_.empty()) return {};
        T result = list_[0];
        for (size_t i = 1; i < list_.size(); ++i) {
            if constexpr (std::is_invocable_v<F&, const T&, const T&, int>) result = fn(result, list_[i], int(i) + 1);
            else result = fn(result, list_[i]);
        }
        return result;
    }
    template <class F>
    bool any(F fn) const {
        return std::ranges::any_of(list_, fn);
    }
    template <class F>
    bool all(F fn) const {
        return std::ranges::all_of(list_, fn);
    }

private:
    template <class F>
    decltype(auto) ask(F& fn, size_t i) const {
        if constexpr (std::is_invocable_v<F&, const T&, int>) return std::invoke(fn, list_[i], int(i) + 1);
        else return std::invoke(fn, list_[i]);
    }
    std::vector<T> list_;
};
template <class T>
TableStream<T> stream(std::vector<T> list) {
    return TableStream<T>(std::move(list));
}

namespace util {
/// Passes a value through functions, one after the other.
template <class T>
T pipeline(T data) {
    return data;
}
template <class T, class F, class... Rest>
auto pipeline(T data, F first, Rest... rest) {
    return pipeline(std::invoke(first, std::move(data)), std::move(rest)...);
}

/// From `from` to `to`, both included; a step below 0 counts down.
inline std::vector<int> range(int from, int to, int step = 1) {
    std::vector<int> numbers;
    for (int i = from; step && (step > 0 ? i <= to : i >= to); i += step) numbers.push_back(i);
    return numbers;
}
/// At most so many elements from a place on, counted from 1.
template <class T>
std::vector<T> slice(const std::vector<T>& list, size_t start, size_t count = SIZE_MAX) {
    const size_t from = std::min(std::max<size_t>(start, 1) - 1, list.size());
    return {list.begin() + long(from), list.begin() + long(from + std::min(count, list.size() - from))};
}
}  // namespace util
