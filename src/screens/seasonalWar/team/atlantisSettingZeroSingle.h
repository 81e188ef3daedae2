#pragma once
#include "base/records/seasonalWar.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

class atlantisMemberSingle;

/// A player who may not fight, with a button that lets him again.
class atlantisSettingZeroSingle : public baseView {
public:
    static constexpr engine::Size size{320, 260};
    explicit atlantisSettingZeroSingle(engine::Body body = "atlantisManagerSingle");
    void initData(const CampPlayer& player);

private:
    Uid player_ = 0;
    Asking release_;
    atlantisMemberSingle& member_ = widget<atlantisMemberSingle>("CCS_atlantisMemberSingle");
};
