#pragma once
#include "base/settings.h"
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

namespace Config {
inline constexpr Setting<bool> castleChangeSetting_PrisonHeroIcon{"Game:castleChangeSetting:PrisonHeroIcon~bool", engine::Scope::Player};
inline constexpr Setting<bool> castleChangeSetting_ShowCastle{"Game:castleChangeSetting:ShowCastle~bool", engine::Scope::Player};
inline constexpr Setting<bool> castleChangeSetting_ShowLight{"Game:castleChangeSetting:ShowLight~bool", engine::Scope::Player};
inline constexpr Setting<bool> worldMapOfficeIcon_OfficeIcon{"Game:worldMapOfficeIcon:OfficeIcon~bool", engine::Scope::Player};
}  // namespace Config

class commonAutoScrollList;

/// How castles are drawn on the map: what stands on them, and whether their looks are shown.
class castleChangeSettingView : public touchBaseView {
public:
    castleChangeSettingView();
};

/// One of its switches.
class castleChangeSettingSingle : public baseView {
public:
    struct Switch {
        std::string title, describe;
        std::function<bool()> isOn;
        engine::Fn<bool> change;
    };
    explicit castleChangeSettingSingle(engine::Body body = "castleChangeSettingSingle");
    void initData(const Switch& data);
    /// Draws the eye to a switch that is new to the player.
    void shine();

private:
    void showState();

    Switch switch_;
    Asking change_;
    engine::Text& title_ = child<engine::Text>("Text_Title");
    engine::Text& describe_ = child<engine::Text>("Text_Des");
    engine::CheckBox& box_ = child<engine::CheckBox>("CheckBox_Box");
    engine::Node& light_ = child("Image_Light");
};
