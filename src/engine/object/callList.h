#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
/// The untyped part of CallList.
class CallListBase {
public:
    void remove(OwnerId owner);
    bool empty() const;

protected:
    CallListBase() = default;
    ~CallListBase();
    CallListBase(const CallListBase&) = delete;
    CallListBase& operator=(const CallListBase&) = delete;
    struct Entry {
        OwnerId owner;
        void* call;  // null: removed
    };
    struct Dispatch;
    using Drop = void (*)(void* call);
    void add(OwnerId owner, void* call, Drop drop);
    void dispatch(void (*run)(void* call, void* arguments), void* arguments);

private:
    void end(size_t index);
    void sweep();
    std::vector<Entry> entries_;
    Dispatch* running_ = nullptr;
    Drop drop_ = nullptr;
};

/// Calls its entries, oldest first. Nested calls finish first, removed entries are skipped, a newcomer is called last in the
/// running dispatch. Each owner has one entry: adding again replaces it and makes it the newest, yet no owner hears one dispatch twice.
template <class... A>
class CallList : public CallListBase {
public:
    void add(OwnerId owner, Fn<A...> call) {
        CallListBase::add(owner, new Fn<A...>(std::move(call)), [](void* fn) { delete static_cast<Fn<A...>*>(fn); });
    }
    void operator()(A... args) {
        auto run = [&](const Fn<A...>& fn) { fn(args...); };
        dispatch([](void* fn, void* body) { (*static_cast<decltype(run)*>(body))(Fn<A...>(*static_cast<Fn<A...>*>(fn))); }, &run);
    }
};
}  // namespace engine
