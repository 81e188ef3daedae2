#pragma once
#include <map>

#include "base/records/arena.h"
#include "engine/list/scrollView.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/basePanel.h"

/// The sections of one arena, with who leads each. The player enters his own; of the others he sees the ranking and the prizes.
class arenaSelectView : public basePanel {
public:
    arenaSelectView();
    void req4info(int battleType);
    void open(const engine::Value& record) override;  // {battleType}
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    void initData(const MESSAGE_SERVER_ARENA_BATTLEGROUNDS& answer);
    void initView();
    void ask();
    void fill(engine::Node& card, const arenaltCtrl::Section& section);
    void showLord(engine::Node& card, const ArenaPlayer& lord);
    void tapped(const arenaltCtrl::Section& section);
    void judgeGlobalChange();

    int battleType_ = 0;
    ArenaInfo battleInfo_;
    std::map<int, ArenaPlayer> blockInfo_;  // by grading
    bool isKnown_ = false;
    engine::ScrollView& grid_ = child<engine::ScrollView>("Top_Size_ScrollView_list");
    engine::Node& template_ = child("Image_block");
};
