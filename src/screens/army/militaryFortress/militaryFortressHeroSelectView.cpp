/*
 * Lets the player choose a hero for one place in a camp and compares him with the one who holds
 * it. initData takes the holder and the candidates from the controller, preselects a hero and
 * fills the list; a tapped card calls pick, which moves the choice and redraws through
 * showSelection. place_ keeps the holder and selectedHero_ the choice, and whyNot judges the two
 * for both the button's look and confirm. confirm sends the request, after a question if the hero
 * already serves somewhere.
 */
#include "screens/army/militaryFortress/militaryFortressHeroSelectView.h"

#include "base/constants/heroDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/buffScrollView.h"
#include "screens/army/militaryFortress/militaryHeroItem.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(militaryFortressHeroSelectView)

using engine::part;

static constexpr engine::Size heroCell{90, 100};
static militaryFortressCtrl& fortress() { return VeskDGetCtrl<militaryFortressCtrl>(); }
static militaryHeroItem& cardIn(engine::Node& cell) { return part(cell, "card").attach<militaryHeroItem>(); }

militaryFortressHeroSelectView::militaryFortressHeroSelectView()
    : touchBaseView("militaryFortressHeroSelectView"),
      now_(bindSide("Node_NowHero")),
      selected_(bindSide("Node_SelectedHero")),
      heroes_(child("ScrollView_Hero").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("fortress_text_06"));
    child<engine::Text>("Text_Now").setText(i18n("common_text_4345"));
    child<engine::Text>("Text_AttrTitle").setText(i18n("common_btn_07"));
    child<engine::Text>("Text_ScrollTitle").setText(i18n("hero_title_07"));
    child<engine::Text>("Text_Tips").setText(i18n("fortress_text_34"));
    // The pattern that showFactors clones for its rows; it stays hidden itself.
    child("Node_Single").setVisible(false);
    sure_.setTitle(i18n("common_text_204"));
    sure_.onClick([this] { confirm(); });
    // The card sits inside a plain cell of fixed size, so it can be scaled and shifted without
    // changing the grid. Its name is what cardIn looks for.
    heroes_.setSingleCreate([] {
        auto cell = engine::create<engine::Node>();
        cell->setSize(heroCell);
        engine::Node& card = cell->add(engine::create<militaryHeroItem>()).node();
        card.name = "card";
        card.setAnchor({0.5f, 0.5f});
        card.setPosition({heroCell.w / 2 - VeskDFSign(4), heroCell.h / 2});  // its badge stands out where reading starts
        return cell;
    });
}

// Runs in the constructor's initialiser list, before heroes_ and sure_ are bound, so it must not
// touch them. The result holds references: a side is bound once for the view's life.
militaryFortressHeroSelectView::SideOfChoice militaryFortressHeroSelectView::bindSide(std::string_view name) {
    engine::Node& side = child(name);
    auto& buffs = part(side, "ScrollView_Buff").attach<buffScrollView>();
    buffs.setProportion(0.7f);
    buffs.setBuffFontSize(16);
    return {side, part(side, "CCS_militaryHeroItem").attach<militaryHeroItem>(), buffs};
}

void militaryFortressHeroSelectView::initData(int campType, int fortessType, int pos) {
    // The place and the controller take the fortress first, while this method's first parameter is
    // the camp; both are ints, so a swap would compile. A free place gets hero 0.
    place_ = {fortessType, campType, pos, fortress().getHeroID(fortessType, campType, pos).value_or(0)};
    const auto candidates = fortress().getChooseHeroList(fortessType, campType, pos);
    const auto first = candidates.empty() ? std::nullopt : VeskDGetCtrl<heroCtrl>().getHeroInfoByID(candidates.front());
    // Just the first candidate is considered: if he is busy, nobody is preselected, even when a
    // later one is free. This has to be settled before the list is filled, because the cells read
    // it.
    selectedHero_ = first && first->state == gHeroState::HERO_STATE_NORMAL ? first->id : 0;

    constexpr float cardScale = 0.75f;
    heroes_.updateScrollView(heroCell, candidates,
                             [this](engine::Node& cell, int64_t heroID) {
                                 auto& card = cardIn(cell);
                                 card.initData(heroID, {cardScale, [this](int64_t picked) { pick(picked); }, true});
                                 // After initData, which clears the mark.
                                 if (heroID == selectedHero_) card.setChoosed(true);
                             },
                             {.widthNum = 5});

    const bool isTaken = place_.heroID != 0;
    constexpr float aside = 130;
    child("frame_tdcq_xjt").setVisible(isTaken);
    selected_.node.setVisible(isTaken);
    // A free place needs one side, so now_ stands at x 0; at a taken one it moves aside by 130 to
    // make room for selected_.
    now_.node.setPosition({isTaken ? VeskDFPosX(aside, 0) : 0, now_.node.position().y});
    if (isTaken) showSide(now_, place_.heroID);
    showSelection();
}

// With a holder, his side stays as initData drew it and selected_ shows the choice against him.
// Without one, now_ itself shows the choice, compared with nobody.
void militaryFortressHeroSelectView::showSelection() {
    if (place_.heroID) showSide(selected_, selectedHero_, place_.heroID);
    else showSide(now_, selectedHero_);
    sure_.setBright(whyNot().empty());
}

// The test for no choice comes first: at a free place both IDs can be 0, and the second test would
// then say that the hero serves here already.
std::string_view militaryFortressHeroSelectView::whyNot() const {
    return !selectedHero_ ? "fortress_text_noneChosen" : selectedHero_ == place_.heroID ? "fortress_text_servesHere" : "";
}

// comparedWith 0 means no comparison. The hero goes into a copy, so that place_ keeps the real
// holder for whyNot.
void militaryFortressHeroSelectView::showSide(SideOfChoice& side, int64_t heroID, int64_t comparedWith) {
    FortressPlace place = place_;
    place.heroID = heroID;
    side.card.initData(heroID);
    side.buffs.updateScrollView({224, 35}, fortress().getBuffByHeroPos(place, comparedWith));
    engine::Node& rows = part(side.node, "Node_Proportion");
    // An empty side in a comparison hides its rows; an empty side on its own keeps them and shows
    // question marks.
    const bool isEmptyNewSide = comparedWith && !heroID;
    rows.setVisible(!isEmptyNewSide);
    if (!isEmptyNewSide) showFactors(rows, heroID);
}

void militaryFortressHeroSelectView::showFactors(engine::Node& rows, int64_t heroID) {
    using namespace militaryFortressRead;
    const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(heroID).value_or(Hero{});
    const int rarity = heroltCtrl::getRarity(heroID), camp = place_.campType;
    const std::pair<const char*, int> factors[] = {{"fortress_text_07", getRarityModulus(camp, rarity)},
                                                   {"fortress_text_08", getLvModulus(camp, rarity, hero.level)},
                                                   {"fortress_text_09", getPowerModulus(camp, rarity, hero.power)}};
    constexpr size_t striped = 1;
    for (size_t i = 0; i < std::size(factors); ++i) {
        // Rows are cloned when they are first needed and reused by later calls, so redrawing does
        // not pile them up.
        if (rows.children().size() <= i) rows.add(child("Node_Single").clone());
        engine::Node& row = *rows.children()[i];
        row.setVisible(true);
        part<engine::Text>(row, "Text_Title").setText(i18n(factors[i].first));
        // The factors come in tenths of a percent: 125 is shown as 12.5. The divisor is a double
        // because an integer division would drop the fraction.
        part<engine::Text>(row, "Text_Value").setText(heroID ? numberText(factors[i].second / 10.) + "%" : "?");
        part(row, "Image_Sheer").setVisible(i == striped);
    }
    VeskDautoSortPos(rows, 1, GridAlign::FromRight, engine::Size{100, 30});
}

// The tapped card calls this before it marks itself, so here just the previous card has to lose
// its mark.
void militaryFortressHeroSelectView::pick(int64_t heroID) {
    for (engine::Node* cell : heroes_.getAllChildren())
        if (auto& card = cardIn(*cell); selectedHero_ && card.getHeroID() == selectedHero_) card.setChoosed(false);
    selectedHero_ = heroID;
    showSelection();
}

void militaryFortressHeroSelectView::confirm() {
    VeskDPlaySound();
    if (const std::string_view reason = whyNot(); !reason.empty()) return VeskDShowMsgTip(i18n(reason));
    FortressPlace place = place_;
    place.heroID = selectedHero_;
    const auto serves = fortress().getChoosedHeroInfo(selectedHero_);
    if (!serves) {
        fortress().reqMilitaryFortessSetHero(place);
        return closePanel();
    }
    const std::string camp = i18n(militaryFortressRead::getCampTitle(serves->campType));
    const std::string name = i18n(militaryFortressRead::getFortessTitle(serves->fortessType));
    // The box can outlive this view, so the answer works on a copy of the place and a weak
    // reference: a yes still sends the request when the view is gone, and only the closing is
    // skipped.
    VeskDShowMsgBox(i18n("fortress_text_11", {{"name", camp}, {"num", name}}), i18n("common_text_204"), i18n("common_text_185"),
                    [place, self = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        fortress().reqMilitaryFortessSetHero(place);
                        if (auto* view = self.get()) view->closePanel();
                    });
}

// Fields that the record lacks fall back to the order camp, fortress 1, place 1.
void militaryFortressHeroSelectView::open(const engine::Value& record) {
    initData(record.value("campType", gMilitaryCampType::ORDER_CAMP), record.value("fortessType", 1), record.value("pos", 1));
}
