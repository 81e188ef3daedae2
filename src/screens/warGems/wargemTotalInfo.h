#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// All that the gems and enchantments of a panel give.
class wargemTotalInfo : public touchBaseView {
public:
    wargemTotalInfo();
    void open(const engine::Value& record) override;
    void initData(int64_t index);

private:
    struct Row {
        int64_t id = 0;  // they stand in its order
        std::string attr, value;
    };
    std::vector<Row> gemRows(int64_t index) const;
    std::vector<Row> enchantedRows(int64_t index) const;
    void refreshScroll(engine::ScrollView& list, const std::vector<Row>& rows);

    engine::ScrollView &gems_ = child<engine::ScrollView>("ScrollView_gem"), &buffs_ = child<engine::ScrollView>("ScrollView_buff");
    engine::Node& template_ = child("template");
};
