#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One of the four arms of the gem press: a copy that goes into a merge, a missing one, or none. Arms stand turned; what is read stays
/// upright.
class wargemCompositeSingle : public baseView {
public:
    explicit wargemCompositeSingle(engine::Body body = "materialsCompoundSingle");
    enum class Look { Locked, Missing, Filled };
    void initData(ItemId gem, Look look, std::optional<int64_t> held = {});  // `held`: how many there are, in a hole's merge
    void enterAction(float delay);
    float getSingleW() const { return bar_.size().w + disc; }
    void setSingleW(float width);
    void setFreeEffectVisible(bool visible);
    void addMEffect_1();   // a flash
    void toggleTipsPos();  // its tip opens to the other side

private:
    static constexpr float disc = 119;
    void placeDisc();
    void touch(engine::Phase phase);

    ItemId mid = 0;
    float reach_ = 217;  // from the middle of the press to the disc's
    Look look_ = Look::Locked;
    engine::Image& bar_ = child<engine::Image>("Image_bg");
    engine::Node &disc_ = child("Node_disc"), &tip_ = child("Node_tip"), &idle_ = child("Node_idle");
    engine::Node &empty_ = child("node_empty"), &add_ = child("Sprite_add"), &lock_ = child("Node_lock"), &gem_ = child("Node_gem");
    engine::Text &level_ = child<engine::Text>("Text_lv"), &number_ = child<engine::Text>("Text_num");
    engine::Ref<engine::Node> flash_;
};
