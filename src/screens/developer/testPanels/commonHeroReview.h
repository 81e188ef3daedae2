/*
 * Declares a panel that holds a list of looks, a place in it and the widgets that show the current
 * one.
 */
#pragma once
#include "screens/developer/testPanels/developerPanel.h"
#include "state/heroes/heroltCtrl.h"

class commonFramTitle;
namespace engine {
class Button;
class Text;
}  // namespace engine

/// Steps through every look of every hero.
class commonHeroReview : public developerPanel {
public:
    explicit commonHeroReview(engine::Body body = "commonHeroReview");
    void initView();
    void btnLHeroClick() { step(-1); }
    void btnRHeroClick() { step(1); }

private:
    void step(int by);
    void showLook(int64_t dressID);

    // Filled before the constructor's body runs, which already shows the first look.
    std::vector<heroltCtrl::Dress> looks_ = heroltCtrl::getAllHeroAndDressID();
    // Stays below the size of looks_; unused when that is empty.
    size_t index_ = 0;
    engine::Node& hero_ = child("Node_hero");
    engine::Text& id_ = child<engine::Text>("Text_ID");
    engine::Text& name_ = child<engine::Text>("Text_name");
};
