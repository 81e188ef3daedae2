/*
 * Sends cheats through cheatCtrl, or opens the window from which items and troops are handled.
 * Cheats with typed numbers first open a form on the console and are sent from there; those built
 * by send() go out at once with fixed fields. The table typedCheats describes most of the forms,
 * and areTypedCheatsKnown turns its rows into actions during static initialisation.
 */
#include "base/constants/cheatTypeDef.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "state/developer/cheatCtrl.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

// Buttons of the console that grant something or send a cheat.

namespace {
/// A cheat whose numbers are typed in the form of one line. Without a second field it takes one number.
struct TypedCheat {
    // The button's handle, then what the form shows: a caption for each field and the title.
    std::string_view handle, first, second, title;
    // What is sent: the cheat and the names its numbers go under. A row that leaves out
    // secondField has it empty, and that, not the caption, marks a cheat with one number.
    std::string_view cheat, firstField, secondField;
};
// The caption of a second field that isn't used; the form has two in any case.
constexpr std::string_view none = "无";
constexpr TypedCheat typedCheats[] = {
    {"btnSetArenaTime", "时间", none, "竞技场时间", gCheatTypeDef::SET_ARENA_GLOBAL_TIME, "time"},
    {"btnChangeMobilizationMember", "成员数量", none, "修改成员数量需求", gCheatTypeDef::CHANGE_MOBILIZATION_MEMBER, "minMember"},
    {"btnChangeMobilizationRegenerateTime", "刷新时间", none, "任务刷新时间", gCheatTypeDef::CHANGE_MOBILIZATION_REGENERATE, "time"},
    {"btnChangeVipTime", "时间（支持正负）", none, "修改VIP时间", gCheatTypeDef::CHANGE_LORD_VIP_TIME, "time"},
    {"btnChangeLordLevel_Exp", "等级", "经验", "修改经验等级", gCheatTypeDef::CHANGE_LORD_LEVEL_EXP, "level", "exp"},
    {"btnEquipClick", "装备ID", "装备品质", "添加装备", gCheatTypeDef::ADD_EQUIPMENT, "eid", "quality"},
};

void sendTyped(const TypedCheat& typed, const std::string& firstText, const std::string& secondText) {
    const auto first = typedNumber(firstText), second = typedNumber(secondText);
    // If a needed number can't be read, nothing is sent and nothing is said. What stands in an
    // unused second field doesn't matter.
    if (!first || (!typed.secondField.empty() && !second)) return;
    // For btnChangeLordLevel_Exp, 30 and 500 become {level: 30, exp: 500}; a cheat with one number
    // sends only its first field.
    std::map<std::string, int64_t> fields{{std::string(typed.firstField), *first}};
    if (!typed.secondField.empty()) fields[std::string(typed.secondField)] = *second;
    VeskDGetCtrl<cheatCtrl>().reqCheat(typed.cheat, fields);
}

// The value is of no use; it exists so that the loop runs once at start. Each CheatAction in it is
// a temporary, so all it achieves must come from its constructor. The lambdas hold references to
// the rows, which is sound because the table lives as long as the program.
const bool areTypedCheatsKnown = [] {
    for (const TypedCheat& typed : typedCheats)
        CheatAction(typed.handle, [&typed](cheatView& console, std::string_view) {
            VeskDPlaySound();
            const auto send = [&typed](const std::string& first, const std::string& second) { sendTyped(typed, first, second); };
            // All forms of the table share the flag isShowEquip, while the form for items has
            // isShowTQ.
            console.toggleLineForm(console.isShowEquip, {typed.first, typed.second, typed.title, send});
        });
    return true;
}();

const CheatAction addItem("btnTQClick", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto send = [](const std::string& id, const std::string& count) {
        // Both the id and the count must be numbers, or no request is made.
        if (const auto item = typedNumber(id), times = typedNumber(count); item && times)
            VeskDGetCtrl<cheatCtrl>().reqAddGameItem({{*item, *times}});
    };
    console.toggleLineForm(console.isShowTQ, {"道具ID", "数量", "添加道具", send});
});

/// Sent at once, always the same.
CheatAction::Run send(std::string_view cheat, std::map<std::string, int64_t> fields = {}) {
    // The fields are copied, but cheat remains a view, so the text behind it must outlive the
    // action: pass a constant, not a string built for the call. These actions make no sound, which
    // is why clearing the bag below is written out by itself.
    return [cheat, fields](cheatView&, std::string_view) { VeskDGetCtrl<cheatCtrl>().reqCheat(cheat, fields); };
}
// 50 seconds short of the 604800 in seven days.
constexpr int64_t almostAWeek = 604750;  // s
const CheatAction clearFeeding("btnSetPetMaxExp", send(gCheatTypeDef::CLEAN_PET_DAILY_FEED_EXP)),
    strongestLord("btnLordActivityState", send(gCheatTypeDef::CHANGE_LORD_ACTIVITY_STATE)),
    eliteTime("btnChangeMonsterpalaceEliteTime", send(gCheatTypeDef::CHANGE_MONSTERPALACE_ELITE_TIME, {{"time", almostAWeek}})),
    mobilizationPhase("btnChangeMobilizationState", send(gCheatTypeDef::CHANGE_MOBILIZATION_STATE)),
    newMobilization("btnStartMobilizationActivity", send(gCheatTypeDef::CREATE_MOBILIZATION_ACTIVITY));
const CheatAction clearBag("btnClearBagClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    VeskDGetCtrl<cheatCtrl>().reqCheat(gCheatTypeDef::CLEAR_BACKPACK);
});

void openItems(int style) {
    VeskDPlaySound();
    // The same window serves both buttons below; only the style it receives differs.
    VeskDOpenPanel("cheatItemWindow", {{"style", style}});
}
const CheatAction useItems("btnUseToolClick", [](cheatView&, std::string_view) { openItems(2); });
const CheatAction addTroops("btnAddArmyClick", [](cheatView&, std::string_view) { openItems(3); });
}  // namespace
