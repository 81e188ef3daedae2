#pragma once
#include "engine/list/scrollView.h"

/// The battle's titles side by side, one of which is chosen.
class TitleTabs {
public:
    /// Copies of `model` in the strip, so far apart. `chosen` gets a gAtlantisTitleType at each tap.
    TitleTabs(engine::ScrollView& strip, engine::Node& model, float step, engine::Fn<int> chosen);
    TitleTabs(const TitleTabs&) = delete;

private:
    void mark(int titleType);
    std::vector<engine::Node*> tabs_;
    engine::Fn<int> chosen_;
};
