#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/earlier/leagueFigures.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/basePanel.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

using engine::part;
using engine::Text;

/// The four best alliances of the last playoffs.
class pyramidBattleHonourBoard : public basePanel {
public:
    pyramidBattleHonourBoard();
    void onMessageListener() override { playoffScreens::showCards(*this); }

protected:
    void fitToScreen() override;

private:
    void fill(engine::Node& place, const LeagueAlliance& alliance, std::string_view button) const;
    void addRow(const LeagueAlliance& alliance, int place);

    std::vector<engine::Ref<engine::Node>> rows_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_main");
    engine::Node &template_ = child("Panel_single"), &first_ = child("Top_Node_first");
};
REGISTER_VIEW(pyramidBattleHonourBoard)

pyramidBattleHonourBoard::pyramidBattleHonourBoard() : basePanel("pyramidBattleHonourBoard") {
    constexpr float aboveGround = 100;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSearch").setTitle(i18n("common_text_4010"));
    for (const char* side : {"Node_fire_L", "Node_fire_R"}) {
        const auto fire = VeskDGetCommonJetFireNode(true);
        fire->setPosition({0, aboveGround});
        fire->fadeIn(0);
        child(side).add(fire);
    }
    auto& history = child<engine::Button>("Button_history");
    history.setTitle(i18n("pyramid_btn_01"));
    VeskDAutoSizeButtonText(history);
    history.onClick([] { VeskDOpenPanel("pyramidBattleHistoryHonour"); });

    const auto best = VeskDGetCtrl<pyramidWarCtrl>().top4Alliance();
    const auto champion = best.find(1);
    for (const char* ofChampion : {"Image_people", "Image_power", "Sprite_rank"})
        part(first_, ofChampion).setVisible(champion != best.end());
    template_.setVisible(false);
    for (const auto& [place, alliance] : best) {
        if (place == 1) fill(first_, alliance, "Button_oneAlliance");
        else addRow(alliance, place);
    }
    auto& tip = child<Text>("Center_Text_tip");
    tip.setText(i18n("common_text_4058"));
    tip.setVisible(rows_.empty());
}

void pyramidBattleHonourBoard::fitToScreen() {
    constexpr float rowHeight = 200;
    const float height = std::max(list_.size().h, float(rows_.size()) * rowHeight);
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < rows_.size(); ++i) rows_[i]->setPosition({list_.size().w / 2, height - float(i) * rowHeight});
}

/// Each with its own limit of members, which its science may have raised: 50 for all would show some as more than full.
void pyramidBattleHonourBoard::fill(engine::Node& place, const LeagueAlliance& alliance, std::string_view button) const {
    part<Text>(place, "Text_people").setText(i18n("common_text_155", {{"member", alliance.curmem}, {"total", alliance.limitCount}}));
    part<Text>(place, "Text_power").setText(formatnumberthousands(alliance.apower));
    part<Text>(place, "Text_name").setText(i18n("common_text_925", {{"conten", leagueFigures::nameOf(alliance)}}));
    part<Text>(place, "Text_king").setText(i18n("common_text_971", {{"name", alliance.kname}}));
    allianceDesRead::getFlagWithParticle(alliance.flag, part(place, "Node_flag"));
    engine::onTap(part(place, button), [kid = alliance.kid, aid = alliance.aid](engine::Touch&) {
        playoffScreens::askForCard("pyramidBattleHonourBoard", kid, aid);
    });
}

void pyramidBattleHonourBoard::addRow(const LeagueAlliance& alliance, int place) {
    const auto& row = rows_.emplace_back(template_.clone());
    row->setVisible(true);
    fill(*row, alliance, "Button_alliance");
    auto& medal = part<engine::Image>(*row, "Sprite_rank");
    auto& number = part<Text>(*row, "Text_rank");
    medal.setVisible(place <= 3);
    medal.setFrame(place == 2 ? "icon_battlefield_playoff_silver.png" : "icon_battlefield_playoff_cuprum.png");
    number.setVisible(place > 3);
    number.setText(std::to_string(place));
    list_.content().add(row);
}
