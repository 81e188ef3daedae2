#pragma once
#include "base/records/playerCard.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonCastleLvStarLv;
class commonHead;

/// A player's profile: the own one with the way to the settings, another's with what one may do with him.
class lordView : public basePanel {
public:
    lordView();
    void initData(const PlayerCard& lord);
    void open(const engine::Value& record) override;  // "uid", else the own one
    void onMessageListener() override;

    /// Asks for a player and shows his profile when the answer has come.
    static void ask(Uid uid, std::optional<int64_t> kid = {});

private:
    void fitToScreen() override { showCity(); }
    bool isOwn() const;
    void refresh();
    void showFacts();
    void showCity();
    void showActions();
    void openOutfit();

    PlayerCard lord_;
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    commonCastleLvStarLv& castle_ = widget<commonCastleLvStarLv>("CCS_commonCastleLvStarLv_castle");
    commonAutoScrollList& facts_ = widget<commonAutoScrollList>("Size_VirtualList_facts");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& alliance_ = child<engine::Text>("Text_alliance");
    engine::Button& outfit_ = child<engine::Button>("Button_outfit");
    engine::Button& settings_ = child<engine::Button>("Button_setting");
    std::array<engine::Button*, 3> buttons_{&child<engine::Button>("Button_1"), &child<engine::Button>("Button_2"),
                                            &child<engine::Button>("Button_3")};
};
