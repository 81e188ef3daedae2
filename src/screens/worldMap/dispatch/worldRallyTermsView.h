#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/marches.h"

namespace engine {
class CheckBox;
}

/// Before the player chooses his own troops for a rally: how long it gathers, and which troops may join.
class worldRallyTermsView : public touchBaseView {
public:
    static void ask(const DispatchOrder& order);
    worldRallyTermsView();

private:
    void chooseMinutes(int minutes);
    void allowClass(int armyClass, engine::CheckBox& box);
    void chooseLevel(int64_t level);

    DispatchOrder order_;
};
