#pragma once
#include "engine/input/phase.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Chooses a range of whole numbers with two arrows on one track. Values run as the language reads.
class commonDoubleArrSlider : public baseView {
public:
    using Chosen = engine::Fn<int, int>;  // the lowest, the highest
    explicit commonDoubleArrSlider(engine::Body body = "commonDoubleArrSlider");
    /// All at once. Beyond `highest` nothing can be chosen.
    void init(float length, int min, int max, Chosen chosen = {}, std::optional<int> highest = {});
    void setMeSize(float length);  // of the track
    void setRange(int min, int max);
    void setEndHandler(Chosen chosen) { chosen_ = std::move(chosen); }  // hears every movement, and whole steps at the end

    std::pair<int, int> getResult() const;
    void setValueQuarter(int low, int high);
    /// Steps count from 1 at the left end, in every language.
    void setQuarter(int left, int right);
    std::pair<int, int> autoQuarter();  // brings both arrows to their nearest steps

private:
    bool touched(engine::Touch& touch, engine::Phase phase);
    void moveTo(float x);
    void place(float left, float right);
    void initDisRange(std::optional<int> highest);
    float stepWidth() const { return length_ / float(max_ - min_); }
    int stepAt(float x) const;
    float placeOf(int value) const;

    enum class Held { None, Left, Right, Either };  // Either: they lie on each other, the first movement decides
    Held held_ = Held::None;
    float length_ = 248, left_ = 0, right_ = 0;  // where the arrows stand, from the track's middle
    float leftEnd_ = 0, rightEnd_ = 0;           // how far they may go
    int min_ = 1, max_ = 2;
    Chosen chosen_;
    engine::Node& panel_ = child("Panel_touch");
    engine::Image& frame_ = child<engine::Image>("Image_frm");
    engine::Image& filled_ = child<engine::Image>("Image_load");
    engine::Image& closed_ = child<engine::Image>("Image_disLoad");
    engine::Node& mask_ = child("Panel_mask");
    engine::Text& lowest_ = child<engine::Text>("Text_min");
    engine::Text& highest_ = child<engine::Text>("Text_max");
    engine::Text& limit_ = child<engine::Text>("Text_limit");
    engine::Node& leftArrow_ = child("Button_lFlat");
    engine::Node& rightArrow_ = child("Button_rFlat");
};
