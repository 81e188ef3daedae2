#pragma once
#include "base/records/platform.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// All friends of the network, page by page: those who are chosen are asked for help.
class faceTreasureInviteView : public basePanel {
public:
    faceTreasureInviteView();
    void onMessageListener() override;

private:
    struct Entry {
        SocialFriend person;
        bool isChosen = true, isFiltered = false;
    };
    void addPage(const SocialFriends& page);
    void nextPage();
    void search();
    void filter(std::string_view text);
    void showGrid();
    void showTip(std::string_view key);
    void toggleAll();
    void selectionChanged();
    void callForHelp();

    std::vector<Entry> friends_;  // as they came
    bool isAnyChosen_ = true;
    commonAutoScrollList& grid_;
    engine::EditBox& entry_ = child<engine::EditBox>("TextField_search");
    engine::Text& tip_ = child<engine::Text>("Text_pull");
    engine::Button& toggle_ = child<engine::Button>("Button_toggle");
};

/// A friend there: his picture, his name, and whether he is chosen.
class faceTreasureInviteHead : public baseView {
public:
    explicit faceTreasureInviteHead(engine::Body body = "faceTreasureInviteHead");
    void initData(const SocialFriend& person);
    void setFatherClickHandl(engine::Fn<bool> changed) { changed_ = std::move(changed); }
    void setMeCheck(bool isChosen) { check_.setChecked(isChosen); }
    bool returnIsCheck() const { return check_.checked(); }

private:
    std::string shown_;  // whose picture
    engine::Fn<bool> changed_;
    engine::CheckBox& check_ = child<engine::CheckBox>("CheckBox_choose");
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_head");
};

/// For the statistics: 1 who was led to his account, 2 who called for help.
void recordFriendTreasure(int type);
