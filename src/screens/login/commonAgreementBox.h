#pragma once
#include "base/settings.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

namespace Config {
inline constexpr Setting<engine::Value> GetCrashlytics_track{"Game:GetCrashlytics:track~table", engine::Scope::Player};
}  // namespace Config

/// Asks a new player to accept the terms, and shows what the first chapter brings. Who doesn't accept leaves the game.
class commonAgreementBox : public basePanel {
public:
    commonAgreementBox();
    /// Above all panels, whatever stands on top.
    void show(engine::Node* parent = nullptr);
    void open(const engine::Value& record) override;

private:
    void showPrizes();
    void showTerms();
    void confirmQuit();
    void goOn();
    void beginGame();
    void playOpening();

    bool ticked_ = true;
    std::string title_;
    Asking consent_;
    engine::Text& link_ = child<engine::Text>("Text_look");
    engine::Text& tip_ = child<engine::Text>("Text_tip");
    engine::Node& prizes_ = child("Node_item_parent");
    engine::Button& select_ = child<engine::Button>("Button_select");
    engine::Node& tick_ = child("icon_select");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
    engine::Button& closeBox_ = child<engine::Button>("Button_closeBox");
};
void VeskDAgreementBox();  // opens it
