#pragma once
#include "engine/list/scrollView.h"
#include "screens/seasonalWar/roundKingdoms.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class atlantisTimeNode;
class commonRedPoint;

/// The hub of the seasonal war: where the season stands, the kingdoms of the round, the way into the battle and to all that belongs to it.
class atlantisWarActivity : public basePanel {
public:
    atlantisWarActivity();
    void onMessageListener() override;
    void onEnterPanel() override;

protected:
    void fitToScreen() override;

private:
    void makeButtons();
    engine::Button& addSideButton(std::string_view name, std::string_view frame, std::string_view title);
    void openManager();

    void updateStateData();
    void refreshView();
    void showWaiting();
    void nameEntry();
    void placeMovies();
    void placeTime();
    float spread() const;
    float lineScale() const;
    void showRank();
    void showWinner(const SeasonRanking& ranking);
    void updateRedPoints();
    void updateManagerMark();
    void refreshTime();
    void answered(const MESSAGE_ATLANTISWAR_REFRESH& answer);
    void pressEnter();
    void setOut();
    void enter();
    void leave();

    int state_ = 0, round_ = 0, season_ = 0;
    Asking leave_;
    engine::Ref<engine::Node> waiting_;
    engine::Ref<engine::Button> points_;
    atlantisTimeNode& time_ = widget<atlantisTimeNode>("CCS_atlantisTimeNode");
    roundKingdoms& kingdoms_ = node().attach<roundKingdoms>();
    engine::Node &ground_ = child("Node_Ground"), &stateParts_ = child("Node_State"), &fighting_ = child("Node_Fighting"),
                 &fightPanel_ = child("Node_FightUI"), &side_ = child("Top_Node_side"), &winnerFlag_ = child("Node_WinnerFlag");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView");
    engine::Button &skill_ = child<engine::Button>("Button_skill"), &manager_ = child<engine::Button>("Button_manager"),
                   &enter_ = child<engine::Button>("Button_enter");
    commonRedPoint& shopMark_ = widget<commonRedPoint>("CCS_commonRedPoint_shop");
};
