#pragma once
#include "screens/research/collegeScrollView.h"

/// The tree of one type of war technology: nodes of its own, lines with elbows, and sparks around it.
class warTechnologyScrollView : public collegeScrollView {
public:
    explicit warTechnologyScrollView(const std::string& layout);

private:
    engine::Ref<technologyNode> makeNode() const override;
    bool hasStraightLines() const override { return false; }
};
