#pragma once
#include <optional>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"
#include "ui/panels/asking.h"

/// Does what the player chose to do with a row, and opens what a message shares.
class chatMenuHandlerMgr : public chatBaseMgr {
public:
    chatMenuHandlerMgr() : chatBaseMgr("chatMenuHandlerMgr") {}
    void registerMessageListener() override;
    void onMenuClick(int operation, const ChatRecordRef& record);  // chatConst::OpId
    /// A link in the row was tapped, or its strip's button (chatShareLinks.cpp).
    void onMenuCommonView(const ChatRecord& record);
    void goToCoordinate(const ChatRecord& record, const std::string& link);  // shows a place that was written

    // --- The same for menus about a player

    void onMenuTranslate(const ChatRecordRef& record);
    void onMenuOrigin(const ChatRecordRef& record);
    void join(int64_t allianceId);           // shows an alliance to whom has none
    void viewAlliance(int64_t allianceId);   // on the message board, which opens its card
    void invite(Uid playerId, int64_t kid);  // into the player's alliance, after a question
    /// The wardrobe's shop with that bubble, over the castle.
    void buyBubble(int64_t dress);

private:
    void onMenuReport(const ChatRecord& record);
    void operateShieldList(gAShieldListOperate operation, const ShieldTarget& target, const ChatRecord& record);

    std::optional<PlaceOfAsking> allianceAskedFrom_;
};
