#pragma once
#include "base/records/research.h"
#include "engine/text/text.h"
#include "ui/baseView.h"

class collegeScrollSingle;

/// The head of a pop-up about one technology: its badge, what it does now and with its next level, and the power that this adds.
class technologyCard : public baseView {
public:
    explicit technologyCard(engine::Body body = "technologyCard");
    void show(const Technology& record, const TechnologyDetails& details);
    /// In place of the figures, for a technology whose levels are told in words.
    void showSpecialEffects(const Technology& record);
    void hidePower() { power_.setText(""); }

private:
    engine::Text& description_ = child<engine::Text>("Text_name");
    engine::Text& power_ = child<engine::Text>("Text_addPower");
    engine::Text& current_ = child<engine::Text>("Text_curLv");
    engine::Text& next_ = child<engine::Text>("Text_nextLv");
    collegeScrollSingle& badge_;
};
