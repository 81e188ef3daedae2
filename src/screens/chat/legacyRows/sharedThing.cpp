/*
 * Turns a chat record into what its bubble offers, a label or an icon and whether it leads
 * anywhere, and opens it on a tap. SharedThing::in tries the kinds one after another and returns
 * an empty share when none fits or its data is lacking. SharedThing::open hands a copy of the
 * record, under the kind that linkOf chooses, to the chat menu handler.
 */
#include "screens/chat/legacyRows/sharedThing.h"

#include "base/constants/chatLineDef.h"
#include "base/text/i18n.h"
#include "state/descriptions/equipDesRead.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroltCtrl.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMgrs.h"

using engine::Value;
using namespace gChatDataType;

namespace {
/// Shares that only say where one goes.
const char* linkKey(int64_t dataType) {
    static const std::vector<std::pair<const char*, std::vector<int64_t>>> links{
        {"common_text_1484",
         {dataType_pyramid_share, dataType_king_of_glory, dataType_groupbuy_good, dataType_ancient_treasure, dataType_devil_valley_team,
          dataType_eliminateGame_share}},
        {"common_text_477",
         {dataType_rally, dataType_lengendWar, dataType_hegemonWar, dataType_starking, dataType_allianceTreasure,
          dataType_open_escort_buff_alliance, dataType_alliance_beast_rally, dataType_alliance_beast_call, dataType_alliance_beast_trial,
          dataType_ancient_treasure_rally, dataType_alliance_counter_sys, dataType_alliance_own_counter_sys}},
        {"remains_btn_05", {dataType_remains_war_team_invite}},
        {"common_text_829", {dataType_remains_war_share_settle_info, dataType_remains_war_share_season_info}}};
    for (const auto& [key, kinds] : links)
        if (std::ranges::count(kinds, dataType)) return key;
    // Null sends the caller on to the shares that need data from the record.
    return nullptr;
}

SharedThing named(std::string name, std::optional<engine::Colour> colour = {}, const char* icon = nullptr) {
    // An empty name gives an empty share, so a link made here does not lead anywhere without a
    // label.
    const bool isKnown = !name.empty();
    return isKnown ? SharedThing{std::move(name), colour, icon, true} : SharedThing();
}
bool isEquipment(const ChatRecord& record) { return record.dataType == dataType_equip_create || record.dataType == dataType_equip_share; }
}  // namespace

SharedThing SharedThing::in(const ChatRecord& record) {
    constexpr engine::Colour gold{255, 190, 60};
    const Value &data = record.customData, &inRoom = data["data"]["content"];
    // The values may lie directly in the custom data or deeper, in its data and content; the
    // direct ones win if both are there.
    const Value& values = data["values"].isNothing() ? inRoom["values"] : data["values"];
    const auto id = [](const Value& in, const char* field) { return in.value(field, int64_t{0}); };
    if (const char* key = linkKey(record.dataType)) return named(i18n(key));
    // A report gets an icon without a label, the case that placeShare treats apart. Without a mid
    // it shows nothing and leads nowhere.
    if (record.dataType == dataType_fightReport)
        return data["mid"].isNothing() ? SharedThing() : SharedThing{.icon = "icon_mail_report.png", .leads = true};
    // An eid that is absent or 0 ends in the empty share at the bottom; a missing qly counts as 1.
    if (isEquipment(record) && id(data, "eid"))
        return named(publicRead::getName(id(data, "eid")), equipDesRead::getAttrColor(data.value("qly", 1)), "icon_chat_equip.png");
    if (record.dataType == dataType_pet) return named(petDesRead::getName(id(values, "petid")));
    if (record.dataType == dataType_arms_share && id(values, "armsID")) return named(publicRead::getName(id(values, "armsID")), gold);
    if (dataType_hero_share == record.dataType || record.dataType == dataType_hero_prison_share)
        if (const auto* hero = heroltCtrl::getHeroInfo(id(values, "heroID"))) return named(i18n(hero->herName));
    return {};
}

/// The kind whose link leads where these rows lead.
static int64_t linkOf(const ChatRecord& record) {
    const Value &data = record.customData, &inRoom = data["data"]["content"];
    const bool namesRally = !data["queueId"].isNothing() || !inRoom["queueId"].isNothing();
    if (isEquipment(record)) return dataType_equip_create;  // shared or just made, it is shown alike
    // A treasure rally opens as a plain rally only if a queueId is found in one of the two places;
    // otherwise it keeps its own kind.
    if (record.dataType == dataType_ancient_treasure_rally && namesRally) return dataType_rally;
    // Both tests look at the record's own type and return at once, so the second cannot undo the
    // first.
    if (record.dataType == dataType_lengendWar) return dataType_hegemonWar;  // here it is this war that names a building,
    if (record.dataType == dataType_hegemonWar) return dataType_lengendWar;  // and that one is fought at the throne
    return record.dataType;
}

void SharedThing::open(const ChatRecord& record) {
    // The kind and itemNode are changed on a copy, so the row's own record keeps the type that its
    // look depends on.
    ChatRecord link = record;
    link.itemNode = nullptr;
    link.dataType = linkOf(record);
    gChatMgrs().getMgr<chatMenuHandlerMgr>().onMenuCommonView(link);
}
