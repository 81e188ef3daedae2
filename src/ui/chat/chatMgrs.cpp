#include "app/game/chatView/chatMgr/chatMgrs.h"

#include "app/game/chatView/chatMgr/chatAudioMgr.h"
#include "app/game/chatView/chatMgr/chatCoverMgr.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMenuHandlerMgr.h"
#include "app/game/chatView/chatMgr/chatMenuMgr.h"
#include "app/game/chatView/chatMgr/chatMsgMgr.h"
#include "app/game/chatView/chatMgr/chatRedPacketMgr.h"
#include "app/game/chatView/chatMgr/chatResMgr.h"
#include "app/game/chatView/chatMgr/chatSendMgr.h"
#include "app/game/chatView/chatMgr/chatThemeMgr.h"
#include "app/game/chatView/chatMgr/chatTranslateMgr.h"
#include "app/game/chatView/chatMgr/chatUnReadMgr.h"

chatMgrs& gChatMgrs() {
    static chatMgrs& hub = *new chatMgrs();
    return hub;
}

template <class Manager>
static std::pair<std::type_index, std::unique_ptr<chatBaseMgr>> made() {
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
