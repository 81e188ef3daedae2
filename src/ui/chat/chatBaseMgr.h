#pragma once
#include "base/gameMessageManager.h"
#include "engine/object/object.h"

/// Base of the chat's managers. They live for the whole run and are emptied in place, so whoever has one may keep it.
class chatBaseMgr {
public:
    virtual ~chatBaseMgr() = default;
    chatBaseMgr(const chatBaseMgr&) = delete;
    chatBaseMgr& operator=(const chatBaseMgr&) = delete;

    /// Another login: what belonged to the last one goes.
    virtual void reset() {}
    /// Hears messages from here on, each once.
    virtual void registerMessageListener() { removeMessageListener(); }
    virtual void removeMessageListener() { VeskDRemoveMessageByTarget(owner_); }

protected:
    explicit chatBaseMgr(std::string_view name) : owner_(engine::ownerKey(name)) {}
    /// Whose its subscriptions and timers are.
    engine::OwnerId owner() const { return owner_; }
    template <class M, class F>
    void hear(F handler) {
        VeskDAddMessage<M>(owner_, std::move(handler));
    }

private:
    engine::OwnerId owner_;
};
