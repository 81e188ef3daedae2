#pragma once
#include "engine/object/value.h"
#include "ui/touchBaseView.h"

/// What one of the battle's titles is won for.
class atlantisTitleRuleView : public touchBaseView {
public:
    atlantisTitleRuleView();
    void initData(int index);  // its place among the titles, from 1
    void open(const engine::Value& record) override { initData(record.value("index", 1)); }
};
