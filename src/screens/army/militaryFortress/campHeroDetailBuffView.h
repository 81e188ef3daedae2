#pragma once
#include "ui/touchBaseView.h"

/// What each hero of a camp gives.
class campHeroDetailBuffView : public touchBaseView {
public:
    campHeroDetailBuffView();
    void initData(int fortessType, int campType);
    void open(const engine::Value& record) override;
};
