#include "screens/worldMap/warHall/allianceWarHistory.h"

#include "base/constants/allianceDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/worldMap/warHall/allianceWarHistorySingle.h"
#include "state/alliance/allianceLog.h"
#include "state/alliance/allianceMgr.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceWarHistory)

allianceWarHistory::allianceWarHistory()
    : basePanel("allianceWarHistory"),
      boxes_{&child<engine::CheckBox>("CheckBox_all"), &child<engine::CheckBox>("CheckBox_nowhite"),
             &child<engine::CheckBox>("CheckBox_black")},
      more_(list_, child<engine::Text>("Text_notice"), {}, [this] { askForPage(*nextPage_); }) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_history").setTitle(i18n("common_text_285"));
    const std::pair<const char*, const char*> texts[] = {
        {"Text_all", "common_text_635"},  {"Text_nowhite", "alliance_war_text_01"}, {"Text_black", "alliance_war_text_02"},
        {"Text_type", "common_text_286"}, {"Text_attack", "common_text_3033"},      {"Text_defense", "common_text_3034"},
        {"Text_time", "common_text_289"}, {"Center_no_tip", "god_beast_text_16"},
    };
    for (const auto& [name, key] : texts) child<engine::Text>(name).setText(i18n(key));
    nothing_.setVisible(false);
    for (int filter = All; filter <= Black; ++filter)
        boxes_[filter]->onChange([this, filter](bool) {
            VeskDPlaySound();
            choose(Filter(filter));
        });
    list_.setSource({.count = [this] { return int(shown_.size()); },
                     .id = [this](int index) { return uint64_t(shown_[size_t(index)]); },
                     .measure = [](int) { return allianceWarHistorySingle::size; },
                     .make = makeCell<allianceWarHistorySingle>,
                     .fill = [this](engine::Node& row,
                                    int index) { row.attach<allianceWarHistorySingle>().initData(battles_[shown_[size_t(index)]]); }});
    choose(All);
}

void allianceWarHistory::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_GET_WAR_HISTORY_SUCCESS>(this, [this](auto& answer) {
        const WarHistoryPage& page = answer.historyList;
        battles_.insert(battles_.end(), page.msglist.begin(), page.msglist.end());
        nextPage_ = page.nextindex;
        more_.setMore(nextPage_.has_value());
        rebuild();
        nothing_.setVisible(battles_.empty());
    });
    openAllianceCardsAskedFor(*this, allianceWarHistorySingle::asker);
}

void allianceWarHistory::onEnterPanel() { askForPage(1); }

void allianceWarHistory::askForPage(int64_t index) {
    VeskDAskForPage(
        node(), [index] { VeskDGetCtrl<allianceLog>().reqBattleRecord(VeskDGetCtrl<allianceMgr>().getOwnAid(), index); }, battles_.empty());
}

/// The chosen box can't be switched off.
void allianceWarHistory::choose(Filter filter) {
    filter_ = filter;
    for (int each = All; each <= Black; ++each) {
        boxes_[each]->setChecked(each == filter);
        engine::setTouch(*boxes_[each], each == filter ? engine::Touch::Off : engine::Touch::Swallow);
    }
    rebuild();
}

void allianceWarHistory::rebuild() {
    shown_.clear();
    for (size_t i = 0; i < battles_.size(); ++i)
        if (passes(battles_[i])) shown_.push_back(i);
    list_.refresh();
}

bool allianceWarHistory::passes(const WarRecord& battle) const {
    const auto isListed = [&](int listType) { return listOfSide(battle.atk) == listType || listOfSide(battle.def) == listType; };
    return filter_ == All || (filter_ == NoWhite ? !isListed(gAllianceBWListType::WHITE) : isListed(gAllianceBWListType::BLACK));
}
