#pragma once
#include "base/records/wardrobe.h"
#include "ui/basePanel.h"

class castleChangeFloor;
namespace engine {
class ScrollView;
}

/// Floors of dresses for each kind, of the shop or of the player's own, and the way to the cart.
class castleChangeFloorHost : public basePanel {
public:
    castleChangeFloorHost();
    void onMessageListener() override;
    void onExitPanel() override;

protected:
    void fitToScreen() override;

private:
    struct Floor {
        engine::Ref<engine::Node> heading;
        engine::Ref<castleChangeFloor> view;
        int kind;
    };
    DressesByKind dresses() const;
    void showTab(bool isShop);
    void refresh();
    void chosen(castleChangeFloor& floor);
    void arrange();

    bool isShop_ = true;
    std::vector<Floor> floors_;
    engine::ScrollView& list_;
};
