#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// A large sheet that scrolls whatever a caller has prepared.
class commonBigContextView : public touchBaseView {
public:
    commonBigContextView();
    void open(const engine::Value& record) override;
    /// `node` stands by the middle of its upper edge.
    void initView(engine::Ref<engine::Node> node, float height);

private:
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_container");
};
