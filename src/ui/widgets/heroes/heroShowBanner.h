#pragma once
#include "base/records/troops.h"
#include "ui/baseView.h"

/// The heroes of a march, to look at. Further rows hang below its box.
class heroShowBanner : public baseView {
public:
    static constexpr float pitch = 112;  // from one to the next
    static constexpr size_t tilesInRow = 5;
    explicit heroShowBanner(engine::Body body = "heroShowBanner");
    void initData(const HeroList& heroes);
    /// What it needs beyond one row of 140.
    float getExtendHeight() const { return extendHeight_; }
    static float extendHeightFor(size_t heroes);

private:
    float extendHeight_ = 0;
};

/// Its artifacts.
class artifactShowBanner : public baseView {
public:
    explicit artifactShowBanner(engine::Body body = "artifactShowBanner");
    void initData(const ArmsInfo& arms);
};
