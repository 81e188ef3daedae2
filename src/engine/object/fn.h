/*
 * Holds any callable behind one counted holder. Copying raises the count, moving hands the holder
 * over, and the last user deletes it; an empty Fn does nothing when called. The count is a plain
 * int, so copies that share a holder must not be made or dropped on several threads at once.
 */
#pragma once
#include <concepts>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace engine {
/// A call-back. Copies share it, and it lives on while it runs, so a handler may replace or drop itself.
template <class... A>
class Fn {
public:
    Fn(std::nullptr_t = nullptr) {}
    template <class F>
    requires(std::invocable<F&, A...> && !std::same_as<std::remove_cvref_t<F>, Fn>) Fn(F call) : held_(new Held<F>(std::move(call))) {}
    Fn(const Fn& other) : held_(other.held_) {
        if (held_) ++held_->users;
    }
    Fn(Fn&& other) noexcept : held_(std::exchange(other.held_, nullptr)) {}
    // Taken by value: after the swap the parameter has the old holder and lets go of it on return.
    Fn& operator=(Fn other) noexcept {
        std::swap(held_, other.held_);
        return *this;
    }
    ~Fn() {
        if (held_ && --held_->users == 0) delete held_;
    }

    void operator()(A... args) const {
        if (!held_) return;
        const Fn running = *this;
        running.held_->call(std::forward<A>(args)...);
    }
    explicit operator bool() const { return held_; }

private:
    struct Callable {
        int users = 1;
        virtual ~Callable() = default;
        virtual void call(A... args) = 0;
    };
    template <class F>
    struct Held final : Callable {
        explicit Held(F call) : fn(std::move(call)) {}
        void call(A... args) override { fn(std::forward<A>(args)...); }
        F fn;
    };
    Callable* held_ = nullptr;
};
}  // namespace engine
