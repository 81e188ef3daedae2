#pragma once
#include "base/records/ids.h"
#include "ui/basePanel.h"

/// What the city produces in an hour, and what its troops eat.
class cityInfoView : public basePanel {
public:
    cityInfoView();
    void onMessageListener() override;

private:
    void initTitle();
    void initData();
};

/// One resource: its output, or when the city will have it. A tap opens where it comes from.
class cityInfoSingle : public baseView {
public:
    struct Resource {
        ItemId resid = 0;
        double resper = 0;  // an hour
        bool islock = false;
        std::optional<double> ricecost;  // that the troops eat in an hour
    };
    explicit cityInfoSingle(engine::Body body = "cityInfoSingle");
    void initData(const Resource& resource);

private:
    void setSelfRice(std::optional<double> cost);
    void setSelfLock(const Resource& resource);
};
