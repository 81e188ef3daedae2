#pragma once
#include "ui/touchBaseView.h"

/// The four places for an alliance's legions: who stands there, or what opens the place.
class allianceGroupManagerView : public touchBaseView {
public:
    allianceGroupManagerView();
    /// Each legion can be signed up for the pinnacle season.
    void initApply();
    void open(const engine::Value& record) override;  // {"apply": true}
    void onMessageListener() override;

private:
    void redraw();
    bool signsUp_ = false;
    std::vector<engine::Ref<engine::Node>> places_;
};
