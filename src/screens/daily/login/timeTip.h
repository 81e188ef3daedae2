#pragma once
#include "ui/baseView.h"

/// The countdown at the ship. At its end it posts MESSAGE_MAINCITYVIEW_DELETE_MATOU_TIP, for its owner to remove it.
class timeTip : public baseView {
public:
    explicit timeTip(engine::Body layout = "timeTip");
};
