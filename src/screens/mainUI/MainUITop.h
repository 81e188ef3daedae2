#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonGoldTop;
class commonHead;
class commonResourcesMenu;

/// Who the player is and what he has.
class MainUITop : public baseView {
public:
    explicit MainUITop(engine::Body body = "MainUITop");
    void onMessageListener() override;

    engine::Node* getTarget(std::string_view name) const { return node().find(name); }
    /// Where flying goods of that kind end, on the screen.
    std::optional<engine::Vec2> getResWorldPos(int64_t resid) const;

private:
    void refresh();
    void showConsoleButtons();  // for developers
    void showPower(int64_t power);

    int64_t power_ = 0;  // shown last
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    commonResourcesMenu& resources_ = widget<commonResourcesMenu>("CCS_commonResourcesMenu_resources");
    commonGoldTop& gold_ = widget<commonGoldTop>("CCS_commonGoldTop_gold");
    engine::Text& level_ = child<engine::Text>("Text_level");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& powerText_ = child<engine::Text>("Text_power");
    engine::Button& vip_ = child<engine::Button>("Button_vip");
};
