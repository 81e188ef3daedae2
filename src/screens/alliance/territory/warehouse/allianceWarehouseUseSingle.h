#pragma once
#include "base/records/territory.h"
#include "ui/baseView.h"

/// What a member spent of the alliance's stocks on a building.
class allianceWarehouseUseSingle : public baseView {
public:
    explicit allianceWarehouseUseSingle(engine::Body body = "allianceWarehouseUseSingle");
    /// `date` is empty for a day that stands above it already.
    void initData(const CostRecord& record, const std::string& date);
    float getSingleH() const;

private:
    engine::Node& time_ = child("Node_time");
    engine::Node& costs_ = child("Node_cost");
};
