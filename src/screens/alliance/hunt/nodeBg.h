#pragma once
#include "ui/baseView.h"

/// The ground under a full screen of the alliance's hunt.
class nodeBg : public baseView {
public:
    explicit nodeBg(engine::Body body = "nodeBg");
};
