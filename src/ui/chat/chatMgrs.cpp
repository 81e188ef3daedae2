/*
 * Makes the single hub and fills it with the chat's managers, each stored beside its type. Lookups
 * by type search that list, while reset and the listener calls pass through it in the order in
 * which the constructor filled it.
 */
#include "ui/chat/chatMgrs.h"

#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMenuMgr.h"
#include "ui/chat/chatMsgMgr.h"
#include "ui/chat/chatRedPacketMgr.h"
#include "ui/chat/chatResMgr.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/chat/chatUnReadMgr.h"

chatMgrs& gChatMgrs() {
    // The hub is made on the first call and never deleted, so it stays usable while other statics
    // are destroyed at exit. A manager's constructor must not call gChatMgrs(), since the hub
    // would still be in the making.
    static chatMgrs& hub = *new chatMgrs();
    return hub;
}

template <class Manager>
static std::pair<std::type_index, std::unique_ptr<chatBaseMgr>> made() {
    // The key is taken from the same type that is constructed, and the cast in getMgr relies on
    // that.
    return {typeid(Manager), std::make_unique<Manager>()};
}

chatMgrs::chatMgrs() : chatBaseMgr("chatMgrs") {
    mgrComponents_.push_back(made<chatResMgr>());
    mgrComponents_.push_back(made<chatDataMgr>());
    mgrComponents_.push_back(made<chatTranslateMgr>());
    mgrComponents_.push_back(made<chatSendMgr>());
    mgrComponents_.push_back(made<chatMsgMgr>());
    mgrComponents_.push_back(made<chatAudioMgr>());
    mgrComponents_.push_back(made<chatRedPacketMgr>());
    mgrComponents_.push_back(made<chatThemeMgr>());
    mgrComponents_.push_back(made<chatUnReadMgr>());
    mgrComponents_.push_back(made<chatCoverMgr>());
    mgrComponents_.push_back(made<chatMenuMgr>());
    mgrComponents_.push_back(made<chatMenuHandlerMgr>());
}

chatBaseMgr& chatMgrs::find(std::type_index manager) const {
    // Precondition: the constructor has listed this type.
    return *std::ranges::find(mgrComponents_, manager, [](const auto& each) { return each.first; })->second;
}

void chatMgrs::reset() {
    for (const auto& [type, manager] : mgrComponents_) manager->reset();
}
void chatMgrs::registerMessageListener() {
    for (const auto& [type, manager] : mgrComponents_) manager->registerMessageListener();
}
void chatMgrs::removeMessageListener() {
    for (const auto& [type, manager] : mgrComponents_) manager->removeMessageListener();
}
