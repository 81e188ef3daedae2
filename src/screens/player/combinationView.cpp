/*
 * Lets the player pick a war gem set and a defence set for one combination, rename it and save the
 * pair. The constructor builds a cell for each kind, with a list of the unlocked sets; initData
 * then fills in what is saved, so it relies on the finished cells. A pick changes just setID in
 * cells_, through refreshItemSetID, and nothing is requested until onClickSave sends both kinds
 * together. allUnlocked also serves combinationCostView before a combination is put on.
 */
#include "screens/player/combinationView.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/player/combinationCtrl.h"
#include "ui/nodes/closers.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(combinationView)

bool allUnlocked(const Combination& sets) {
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    // The first closed set ends the check, so the player reads the hint once even if several are
    // closed.
    for (const int kind : combinationCtrl::kinds) {
        if (combinations.checkSetUnLock(kind, combinationCtrl::setOf(sets, kind))) continue;
        VeskDShowMsgTip(i18n("privilege_text_128"));
        return false;
    }
    return true;
}

combinationView::combinationView() : touchBaseView("combinationView") {
    constexpr float apart = 264;
    save_.setTitle(i18n("common_text_204"));
    save_.onClick([this] { onClickSave(); });
    rename_.onClick([this] { onClickRename(); });
    engine::Node& gems = child("Node_cell");
    // The copy is taken while the cell is still bare. After initItem it would already hold the
    // rows and pictures of the war gems.
    engine::Node& defence = gems.parent()->add(gems.clone());
    // The cells stand 132 to either side of the middle, and VeskDFSign settles which of them gets
    // which side.
    gems.setPosition({VeskDFSign(apart / 2), gems.position().y});
    defence.setPosition({-VeskDFSign(apart / 2), gems.position().y});
    initItem(gems, combinationCtrl::WAR_GEM);
    initItem(defence, combinationCtrl::DEFEND);
}

void combinationView::initItem(engine::Node& cell, int kind) {
    const bool isGems = kind == combinationCtrl::WAR_GEM;
    engine::part<engine::Image>(cell, "Image_bg").setFrame(isGems ? "frame_zxtq_bg_zi_01" : "frame_zxtq_bg_r_01");
    engine::part<engine::Image>(cell, "Image_icon").setFrame(isGems ? "icon_zxtq_01" : "icon_zxtq_04");
    engine::part<engine::Text>(cell, "Text_kind").setText(i18n(isGems ? "combination_text_kindGems" : "combination_text_kindDefence"));
    // This replaces the whole entry, so it has to come before the closer and the row marks are put
    // into it.
    cells_[kind] = {.name = &engine::part<engine::Text>(cell, "Text_name"),
                    .list = &engine::part(cell, "Panel_select"),
                    .select = &engine::part<engine::Button>(cell, "Button_select")};
    const auto opens = [this, kind](bool open) {
        return [this, kind, open] {
            VeskDPlaySound();
            showList(kind, open);
        };
    };
    cells_[kind].select->onClick(opens(true));
    engine::part<engine::Button>(cell, "Button_close").onClick(opens(false));
    cells_[kind].closer = &addCloser(*cells_[kind].list, opens(false));
    cells_[kind].list->setVisible(false);
    engine::setTouch(*cells_[kind].list, engine::Touch::Swallow);
    fillList(engine::part<engine::ScrollView>(cell, "ScrollView_select"), kind);
}

/// The open sets of that kind, and none.
void combinationView::fillList(engine::ScrollView& list, int kind) {
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    std::vector<int64_t> sets;
    // Locked sets get no row. With 1, 2 and 4 open the rows are 1, 2, 4 and 0, and 0 takes this
    // kind out of the combination.
    for (int set = 1; set <= combinationCtrl::mostSets; ++set)
        if (combinations.checkSetUnLock(kind, set)) sets.push_back(set);
    sets.push_back(0);
    engine::Node& single = engine::part(*list.parent(), "Panel_item");
    single.setVisible(false);
    const float height = single.size().h;
    list.setContentSize({list.size().w, height * float(sets.size())}, engine::ScrollView::Hold::Start);
    float top = list.contentSize().h;
    for (const int64_t set : sets) {
        engine::Node& row = list.content().add(shownCopy(single));
        row.tag = set;
        // Heights count upwards, so the first row starts from the full height. Four rows of 50
        // make a content of 200 and stand at 150, 100, 50 and 0.
        row.setPosition({list.size().w / 2, top -= height});
        engine::part(row, "Image_line").setVisible(set > 0);
        auto& button = engine::part<engine::Button>(row, "Button_item");
        button.setTitle(set > 0 ? combinations.getSetName(kind, set) : i18n("common_text_185"));
        button.onClick([this, kind, set] {
            VeskDPlaySound();
            showList(kind, false);
            refreshItemSetID(kind, set);
        });
        // refreshItemSetID later finds the mark of the chosen row here by its set number.
        cells_[kind].sSingleList[set] = &engine::part(row, "Image_select");
    }
}

/// It unfolds from its upper edge.
void combinationView::showList(int kind, bool open) {
    constexpr float seconds = 0.2f;
    constexpr int aboveOthers = 1;  // a touch at another kind closes the list, too
    engine::Node& list = *cells_[kind].list;
    engine::Button& select = *cells_[kind].select;
    // A list closed within 0.2 seconds of its opening would otherwise have two scale actions
    // pulling it in opposite directions.
    list.stopActions();
    cells_[kind].closer->setVisible(open);
    list.parent()->setGlobalZ(open ? aboveOthers : 0);
    if (open) {
        list.setVisible(true);
        list.setScale({1, 0});
        list.run(engine::scaleTo(seconds, engine::Vec2(1, 1)));
        // The button stays off until the list has folded up again, so it can't be opened a second
        // time in the middle of closing.
        select.setEnabled(false);
    } else {
        // Hiding waits for the end of the sequence, since a list hidden at once would show no
        // folding.
        list.run(engine::sequence({engine::scaleTo(seconds, engine::Vec2(1, 0)), engine::call([&list, &select] {
                                       list.setVisible(false);
                                       select.setEnabled(true);
                                   })}));
    }
}

void combinationView::open(const engine::Value& record) { initData(record.value("index", int64_t{1})); }

void combinationView::onMessageListener() {
    VeskDAddMessage<MESSAGE_REFRESH_COMBINATION>(this, [this](auto&) { updateConbination(); });
}

void combinationView::initData(int64_t index) {
    // updateConbination reads index_ for the title, so the number is set first.
    index_ = index;
    updateConbination();
    // A combination that was never saved starts from an empty one.
    const Combination sets = VeskDGetCtrl<combinationCtrl>().getCombinationData(index).value_or(Combination{});
    for (const int kind : combinationCtrl::kinds) refreshItemSetID(kind, combinationCtrl::setOf(sets, kind));
}

/// What the player has chosen meanwhile stays.
void combinationView::updateConbination() {
    constexpr float besidePlate = 44;
    frame_.setTitleName(VeskDGetCtrl<combinationCtrl>().getSetName(combinationCtrl::COMBINATION, index_));
    // Away from the button that closes, which a long name would reach.
    const float reach = engine::part(frame_.node(), "Image_titleBg").size().w / 2 + besidePlate;
    // With a box 600 wide and a title plate of 300, reach is 194, and the button stands at 494 or,
    // mirrored, at 106.
    rename_.setPosition({frame_.getSize().w / 2 + VeskDFSign(reach), rename_.position().y});
}

void combinationView::refreshItemSetID(int kind, int64_t set) {
    Cell& cell = cells_[kind];
    cell.setID = set;
    cell.name->setText(set > 0 ? VeskDGetCtrl<combinationCtrl>().getSetName(kind, set) : i18n("common_text_480"));
    // A saved set that is locked has no row: its name is shown, but no mark lights up.
    for (const auto& [each, mark] : cell.sSingleList) mark->setVisible(each == set);
    // One chosen set is enough to save. With both kinds at none the button is unusable.
    setUsable(save_, std::ranges::any_of(cells_, [](const auto& each) { return each.second.setID > 0; }));
}

void combinationView::onClickSave() {
    VeskDPlaySound();
    const Combination sets{.warGemSetId = cells_[combinationCtrl::WAR_GEM].setID, .defendSetId = cells_[combinationCtrl::DEFEND].setID};
    // The lists offer open sets alone, but initData can bring in a saved one that is closed, so
    // the check is needed here too.
    if (!allUnlocked(sets)) return;
    VeskDGetCtrl<combinationCtrl>().reqCombinationSet(index_, sets);
    closePanel();
}

void combinationView::onClickRename() {
    VeskDPlaySound();
    VeskDOpenPanel("lordEquipRename", {{"setID", index_}, {"renameType", 4}});
}
