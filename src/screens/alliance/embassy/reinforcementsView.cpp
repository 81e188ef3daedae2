#include "screens/alliance/embassy/reinforcementsView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/list/virtualList.h"
#include "screens/alliance/embassy/reinforcementsSingle.h"
#include "state/city/buildLogic.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(reinforcementsView)

reinforcementsView::reinforcementsView() : basePanel("reinforcementsView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_army")) {
    constexpr float gap = 5;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_army").setTitle(i18n("common_text_010"));
    list_.setSource({.count = [this] { return int(parties_.size()); },
                     .id = [this](int index) { return uint64_t(parties_[size_t(index)].march.id); },
                     .measure =
                         [this](int index) {
                             const Party& party = parties_[size_t(index)];
                             return engine::Size{640, reinforcementsSingle::heightOf(party.march, party.isFold) + gap};
                         },
                     .make = makeCell<reinforcementsSingle>,
                     .fill =
                         [this](engine::Node& row, int index) {
                             auto& single = row.attach<reinforcementsSingle>();
                             single.setRepatriateCallBack([this, &row] { folded(row); });
                             single.initData(parties_[size_t(index)].march, parties_[size_t(index)].isFold);
                         }});
    VeskDAskForPage(list_, [] { mapCtrl().reqArmyHelpList(); });
    updateView();
}

void reinforcementsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_REINFORCEMENTS_ADD>(this, [this](auto& message) { add(message.data); });
    VeskDAddMessage<MESSAGE_REINFORCEMENTS_SUB>(this, [this](auto& message) { remove(message.data); });
}

/// One that is listed already may have lost soldiers. With a new one all fold.
void reinforcementsView::add(const std::vector<March>& standing) {
    const size_t before = parties_.size();
    for (const March& march : standing) {
        const auto listed = std::ranges::find(parties_, march.id, [](const Party& party) { return party.march.id; });
        if (listed == parties_.end()) parties_.push_back({march});
        else listed->march = march;
    }
    if (parties_.size() > before)
        for (Party& party : parties_) party.isFold = true;
    updateView();
}

void reinforcementsView::remove(const std::vector<int64_t>& left) {
    std::erase_if(parties_, [&](const Party& party) { return std::ranges::count(left, party.march.id) > 0; });
    updateView();
}

void reinforcementsView::updateView() {
    const bool isUnknown = VeskDIsUnknown(list_);
    int64_t troops = 0;
    for (const Party& party : parties_) troops += reinforcementsSingle::countOf(party.march);
    child<engine::Text>("Text_armyCount")
        .setText("\u200E" + (isUnknown ? "–" : formatnumberthousands(troops)) + "/" +
                 formatnumberthousands(buildLogic::getEmbassyReinforcements().total));
    engine::setEmptyNotice(list_, isUnknown ? "" : i18n("common_text_553"));
    list_.refresh();
}

void reinforcementsView::folded(engine::Node& row) {
    const auto& single = row.attach<reinforcementsSingle>();
    const auto party = std::ranges::find(parties_, single.getQid(), [](const Party& each) { return each.march.id; });
    if (party == parties_.end()) return;
    party->isFold = single.isFold();
    list_.changed(int(party - parties_.begin()));
}
