#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A speech bubble over something in the city, with a picture or a text. It stands above its place, whatever its size.
class cityBuildTipBox : public baseView {
public:
    struct Settings {
        int boxType = 1;                       // TipBoxType
        std::string content;                   // frame or text
        engine::Fn<> handler;                  // of a tap
        float maxWidth = 125;                  // at which a text wraps
        bool needCenter = false;               // else it begins where reading does
        std::optional<engine::Size> imgSize;   // room for the picture; default: its own size
        bool needFade = false;                 // pulses
        bool autoDelete = false;               // hides by itself
        std::optional<float> delayTime;        // after so many seconds; default 3 to 6
        engine::WeakRef<engine::Node> follow;  // a guard who walks, above whom it stays
    };
    explicit cityBuildTipBox(engine::Body body = "cityBuildTipBox");
    void open(const engine::Value& record) override;
    void initWithData(Settings settings);

private:
    void showFadeAct();
    void hideLater();
    void startTimer();
    void updateTime();
    Settings settings_;
    uint64_t timer_ = 0;
    engine::Button& frame_ = child<engine::Button>("Button_frame");
    engine::Node& arrow_ = child("Image_arrow");
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_content");
    engine::Text& text_ = child<engine::Text>("Text_content");
};
