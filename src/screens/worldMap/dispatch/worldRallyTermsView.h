#pragma once
#include "base/records/marches.h"
#include "ui/touchBaseView.h"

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
