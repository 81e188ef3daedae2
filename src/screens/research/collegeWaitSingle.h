#pragma once
#include "ui/baseView.h"

class collegeScrollSingle;

/// The strip under the running research: the technology that waits for its turn, or the free slot.
class collegeWaitSingle : public baseView {
public:
    collegeWaitSingle();
    void initData(int64_t technologyID);
    void setStateFree();

private:
    int64_t tid_ = 0;
    engine::Node& free_ = child("Node_state1");
    engine::Node& waiting_ = child("Node_state2");
    collegeScrollSingle& badge_;
};
