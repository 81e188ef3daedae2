#pragma once
#include "engine/widget/widgets.h"
#include "state/city/buildLogic.h"
#include "ui/baseView.h"

/// A building that may stand on a free site, on the wheel of the chooser.
class buildCreateScrollSingle : public baseView {
public:
    explicit buildCreateScrollSingle(engine::Body body = "buildCreateScrollSingle");
    void initData(const buildLogic::Buildable& entry);
    const buildLogic::Buildable& entry() const { return tableSingleData; }

private:
    buildLogic::Buildable tableSingleData;
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Node& lock_ = child("Image_lock");
};
