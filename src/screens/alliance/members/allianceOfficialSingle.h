#pragma once
#include "ui/baseView.h"

/// A post as a row of its own, with room for its holder and for its vacancy. The lists show posts on members' cards instead.
class allianceOfficialSingle : public baseView {
public:
    explicit allianceOfficialSingle(engine::Body body = "allianceOfficialSingle");
    void initData();

private:
    engine::Node& have_ = child("Node_have");
    engine::Node& none_ = child("Node_none");
};
