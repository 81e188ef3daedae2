#pragma once
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "ui/basePanel.h"

/// Two matches side by side: the semi-finals, then the final and the match for the third place.
class pyramidPlayoffsFinalMatchView : public basePanel {
public:
    pyramidPlayoffsFinalMatchView();
    void open(const engine::Value& record) override;  // {effectFlow}: for the console
    void onMessageListener() override;
    void addEffectFlow();  // flowing sand in place of the matches

protected:
    void fitToScreen() override;

private:
    struct Match {
        std::string group;
        std::array<int64_t, 2> aids{};  // 0: nobody yet
    };
    void initView();
    void updateView();
    void updateBtn();
    void placeRows();
    void showOwnMatch();
    void fillRow(engine::Node& row, const Match& match) const;
    void fillSide(engine::Node& row, char side, int64_t aid) const;
    void updateWin(engine::Node& row, const Match& match) const;
    void refreshBtnLook(const std::vector<WatchEntry>& battles);
    static void upateLookBtn(engine::Node& row, const WatchedAlliance& battle);
    static void btnLookClick(int64_t kid);
    bool isOwn(const Match& match) const;

    int curMatchType_;  // as pyramidClientModule::getPostSeasonShowState says: 4 to 6
    std::vector<Match> curData_;
    std::vector<engine::Ref<engine::Node>> tableSingle_;
    engine::Node* effectFlow_ = nullptr;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_main");
    engine::Node &template_ = child("Panel_copy"), &buttons_ = child("Node_btns"), &clock_ = child("Sprite_time");
    engine::Button &selectTime_ = child<engine::Button>("Button_selectTime"), &enter_ = child<engine::Button>("Button_enter"),
                   &manager_ = child<engine::Button>("Button_manager");
    engine::Text& time_ = child<engine::Text>("Text_time");
    ownPlayoffMatch own_{{selectTime_, enter_, manager_, time_, time_}, "pyramidPlayoffsFinalMatchView"};
};
