#pragma once
#include "ui/baseView.h"

class heroTile;

/// The hero who leads a hunt, with what he adds to its points.
class heroHuntingItem : public baseView {
public:
    explicit heroHuntingItem(engine::Body body = "heroHuntingItem");
    void initData(int64_t heroID);
    static std::string rateText(int64_t heroID);

private:
    heroTile& tile_;
};
