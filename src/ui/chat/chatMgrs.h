#pragma once
#include <memory>
#include <typeindex>
#include <vector>

#include "ui/chat/chatBaseMgr.h"

/// The hub of the chat's managers: gChatMgrs().getMgr<chatDataMgr>(). They reach each other through it, when they need each other.
class chatMgrs final : public chatBaseMgr {
public:
    void reset() override;
    void registerMessageListener() override;
    void removeMessageListener() override;
    template <class Manager>
    Manager& getMgr() const {
        return static_cast<Manager&>(find(typeid(Manager)));
    }

private:
    friend chatMgrs& gChatMgrs();
    chatMgrs();
    chatBaseMgr& find(std::type_index manager) const;
    std::vector<std::pair<std::type_index, std::unique_ptr<chatBaseMgr>>> mgrComponents_;
};
/// There is one, made when it is first asked for.
chatMgrs& gChatMgrs();
