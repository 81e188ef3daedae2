/*
 * Shows the alliance's strongholds grouped by level in a virtual list and lets the player travel
 * to them. The constructor describes the cells and requests the data; the answer's message calls
 * initData, which flattens the levels into rows_ and refreshes the list. The list then reads rows_
 * by index and calls fill, which writes headings and strongholds. Cells may be filled more than
 * once, so the helpers set both sides of each state and take the usual looks from the layout's
 * patterns.
 */
#include "screens/alliance/strongholds/allianceStrongPointView.h"

#include <algorithm>

#include "base/constants/mapDef.h"
#include "base/records/serverTime.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/strongholds/allianceStrontholdCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/shaderSprites.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceStrongPointView)

namespace {
// Indexed by a row's place in the Row variant: 0 for a level, 1 for a stronghold, 2 for an empty
// level. This array, the patterns below and the variant must keep the same order, or cells get the
// wrong shape or height.
constexpr float rowHeights[] = {62, 330, 100};  // of a level's heading, a stronghold, the line of an empty level
constexpr const char* patterns[] = {"Node_title", "Node_single", "Text_none"};
constexpr engine::Colour litText{255, 250, 211}, greyText{178, 178, 178}, protectedTone{30, 200, 220};

void goToTile(Tile tile) {
    // The panels close only if the map could go to the place; otherwise the player stays here.
    if (VeskDGotoPlaceAtHome(tile)) VeskDRemoveAllPanelFromManager();
}

void setGrey(engine::Node& picture, bool isGrey) {
    if (isGrey) VeskDCreateGraySprite(picture);
    else VeskDNormalSprite(picture);
}

/// One below the other, the first in the place that the layout gives it.
void listBonuses(engine::Node& lines, const Stronghold& stronghold) {
    constexpr float lineHeight = 40;
    engine::Node& first = engine::part(lines, "Node_bonus");
    // Removes the lines left by an earlier filling. The loop runs over a copy of the children,
    // because removing nodes changes the list that it would walk through.
    for (const engine::Ref<engine::Node>& line : std::vector(lines.children()))
        if (line.get() != &first) line->remove();
    // The first line is kept as the source of the clones, so without bonuses it is hidden and not
    // removed.
    first.setVisible(!stronghold.bonus.empty());
    for (size_t i = 0; i < stronghold.bonus.size(); ++i) {
        engine::Node& line = i ? lines.add(first.clone()) : first;
        // Counted from the first line, which therefore keeps its place: the third one stands 80
        // below it.
        line.setPosition(first.position() - engine::Vec2(0, lineHeight * float(i)));
        for (const auto& [name, text] : {std::pair("Text_bonusStr", stronghold.bonus[i].des), {"Text_bonusVal", stronghold.bonus[i].val}}) {
            auto& shown = engine::part<engine::Text>(line, name);
            shown.setText(text);
            shown.setColour(stronghold.isActive ? litText : greyText);
        }
    }
}

/// `usual` is the time's text in the layout.
void showState(engine::Node& cell, const Stronghold& stronghold, const engine::Text& usual) {
    const bool isProtected = stronghold.status == gKingdomWarStatusType::rule;
    engine::part<engine::Image>(cell, "icon_status").setFrame(isProtected ? "icon_ldjd_baohuzhong_02.png" : "icon_ldjd_kegongji_02.png");
    engine::part(cell, "Image_color").setColour(isProtected ? protectedTone : engine::Colour(255, 255, 255));
    timerLabel& time = VeskDCreateTimerLabel(engine::part<engine::Text>(cell, "Text_time"));
    // Colour and text go back to the layout's values first, since the cell may still carry those
    // of another stronghold.
    time.setColor(isProtected ? protectedTone : usual.colour());
    time.setString(usual.text());
    time.setTimeLast([isProtected](const std::string& left, double) {
        return isProtected ? i18n("alliance_stronghold_text_040", {{"var", left}})
                           : i18n("alliance_stronghold_text_open", {{"time", left}});
    });
    const int64_t left = stronghold.statusEndTime - serverTime();
    // A state whose end has passed starts no countdown and keeps the layout's text.
    if (left <= 0) return;
    time.beginTime(double(left));
    // Centred once the countdown has begun, as its text replaces the layout's.
    VeskDToCenter(engine::part(cell, "Node_status"), 10, VeskDFIsRA());
}
}  // namespace

allianceStrongPointView::allianceStrongPointView()
    : basePanel("allianceStrongPointView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_list")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("alliance_stronghold_text_100"));
    child<engine::Text>("Text_bonus").setText(i18n("alliance_stronghold_text_031"));
    child<engine::Button>("Button_bonus").onClick([this] { onBtnBonusClick(); });
    // Written into the pattern, so the clones for empty levels bring the text along and fill has
    // nothing to do for them.
    child<engine::Text>("Text_none").setText(i18n("common_text_480"));
    for (const char* name : patterns) child(name).setVisible(false);
    // The functions read rows_ through the panel at each call, so a change of rows_ needs a
    // refresh but no new source.
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(rows_[size_t(index)].index()); },
                     .measure =
                         [this](int index) {
                             return engine::Size{640, rowHeights[rows_[size_t(index)].index()]};
                         },
                     .make =
                         [this](int kind) {
                             // The clone sits in a plain node of the same size that measure
                             // reports, and is made visible because its pattern is hidden.
                             auto cell = engine::create<engine::Node>();
                             cell->setSize({640, rowHeights[kind]});
                             engine::Node& shown = cell->add(child(patterns[kind]).clone());
                             shown.setVisible(true);
                             return engine::Ref<engine::Node>(cell);
                         },
                     .fill = [this](engine::Node& cell, int index) { fill(cell, rows_[size_t(index)]); }});
    // Asked for once the source is in place, so an answer finds the list ready.
    VeskDAskForPage(list_, [] { VeskDGetCtrl<allianceStrontholdCtrl>().reqAllianceStrontholdList(); });
}

void allianceStrongPointView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_STRONTHOLD_BACK>(this, [this](auto&) { initData(); });
}

void allianceStrongPointView::initData() {
    rows_.clear();
    int level = 0;
    for (const std::vector<Stronghold>& held : VeskDGetCtrl<allianceStrontholdCtrl>().getHoldListByLv()) {
        // The level is the place in the controller's list, counted from 1. Two strongholds at
        // level 1 and none at level 2 make five rows: heading, two strongholds, heading, the line
        // for an empty level.
        rows_.push_back(Level{++level});
        rows_.insert(rows_.end(), held.begin(), held.end());
        if (held.empty()) rows_.push_back(Nothing{});
    }
    // If no level holds a stronghold, the headings go as well and the list stays empty.
    if (std::ranges::none_of(rows_, [](const Row& row) { return std::holds_alternative<Stronghold>(row); })) rows_.clear();
    list_.refresh();
}

void allianceStrongPointView::fill(engine::Node& cell, const Row& row) {
    if (const auto* level = std::get_if<Level>(&row))
        engine::part<engine::Text>(cell, "Text_title").setText(i18n("alliance_stronghold_text_032", {{"var", level->level}}));
    if (const auto* stronghold = std::get_if<Stronghold>(&row)) setSingleInfo(cell, *stronghold);
}

void allianceStrongPointView::setSingleInfo(engine::Node& cell, const Stronghold& stronghold) {
    const bool isActive = stronghold.isActive;
    for (const char* name : {"Panel_cut", "Panel_cutBuild"}) engine::setTouch(engine::part(cell, name), engine::Touch::Pass);
    engine::part<engine::Image>(cell, "Image_build").setFrame(stronghold.png);
    auto& state = engine::part<engine::Text>(cell, "Text_unActive");
    state.setText(i18n(isActive ? "alliance_stronghold_text_101" : "alliance_stronghold_text_102"));
    // The active colour comes from the pattern, because this cell's own text may have been turned
    // grey by an earlier filling.
    state.setColour(isActive ? engine::part<engine::Text>(single_, "Text_unActive").colour() : greyText);
    for (const char* name : {"Image_stbg1", "Image_stbg2"}) setGrey(engine::part(cell, name), !isActive);
    engine::part<engine::Text>(cell, "Text_name").setText(stronghold.name);

    // The tile is one less than the stronghold's position on both axes: 120, 85 becomes 119, 84.
    // The text and the jump use the same tile, so they agree.
    const Tile tile{stronghold.pos.x - 1, stronghold.pos.y - 1};
    auto& place = engine::part<engine::Text>(cell, "Text_pos");
    place.setText(coordinatesText(tile));
    VeskDDrawTextUnderLine(place);
    onPress(engine::part<engine::Button>(cell, "Button_pos"), [tile] { goToTile(tile); });

    listBonuses(engine::part(cell, "Node_attr"), stronghold);
    showState(cell, stronghold, engine::part<engine::Text>(single_, "Text_time"));
}

void allianceStrongPointView::onBtnBonusClick() {
    VeskDPlaySound();
    // Opened by name, which must match the one given to REGISTER_VIEW in the bonus view.
    VeskDOpenPanel("allianceStrongPointBonusView");
}
