#pragma once
#include <optional>
#include <string>

#include "base/records/ids.h"
#include "base/text/format.h"
#include "ui/baseView.h"

class chatPopupMenu;
class commonItemAward;
struct OperatedPlayer;

// Screens that many features open in the same way.

/// The private chat with a player, in place of a chat window that is open.
engine::Ref<baseView> VeskDCreateChatView(Uid target, const std::string& nickName, const std::string& allianceAbbr = {});
/// A room of several players; the same.
engine::Ref<baseView> VeskDCreateChatRoom(int64_t crid, const std::string& crname);
/// What one may do about a player, chosen from these ids (chatConst::OpId). `handle` hears of the choice.
engine::Ref<chatPopupMenu> VeskDShowPlayerOperatePanel(const std::string& name, const std::vector<int>& data, const OperatedPlayer& other,
                                                       engine::Fn<int> handle = {});
/// An alliance's message board.
void VeskDCreateAllianceChatView(int64_t allianceId);
/// Shows a forged piece of equipment, if one is ready: at once, or after `delay` seconds while its owner is there.
void VeskDGetEquip(float delay = 0, const engine::Object* owner = nullptr);
/// A notice from the server.
void VeskDShowServerTip(const std::string& title, const std::string& content);
/// Dots under a pager, not shown yet.
engine::Ref<baseView> VeskDGreateScrollIndicator(int count, float intervalWidth, int begin = 1);
void VeskDShowHeroDetailView(int64_t heroID, int heroClass);  // all about one hero

/// Buttons of gifts and presents, set into another screen.
struct OfferNodeOptions {
    engine::Vec2 pos{0};
    float scale = 1, offsetX = 0;
    int viewType = 0;
};
/// The button of these gifts, set into `parent`.
engine::Ref<baseView> VeskDCreateRechargeGiftNode(const std::vector<int64_t>& rechargeIDList, engine::Node& parent,
                                                  const OfferNodeOptions& options = {});
/// The same for presents that come with a purchase.
engine::Ref<baseView> VeskDCreateRechargePresentNode(const std::vector<int64_t>& rechargeIDList, engine::Node& parent,
                                                     const OfferNodeOptions& options = {});

/// Reports another player's picture, after a question: every ten minutes at most, and each player once a day.
void VeskDReportHeadImg(Uid playerId, const std::string& avatarUrl);

/// Cells with a reward's picture and number, kept for the next list when they are given back.
engine::Ref<commonItemAward> VeskDPopItemAward();
void VeskDPushItemAward(engine::Ref<commonItemAward> cell);  // the cell is emptied
void VeskDClearItemwAwards();                                // when the scene that used them goes

/// Leaves the running scene for an empty one.
void VeskDCheckAndClean();
