#pragma once
#include "engine/list/scrollView.h"
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// Base of the dialogs that only tell something: a frame as high as its text, which scrolls beyond a point.
class textBoxView : public touchBaseView {
public:
    struct Paragraph {
        engine::Markup text;
        std::string number = {};  // on the other side
    };
    struct Look {
        engine::Align align = engine::Align::Start;
        std::optional<engine::Colour> colour, numberColour;
        float gap = 0;
    };

protected:
    textBoxView();
    void write(const std::vector<Paragraph>& paragraphs, const Look& look);
    void alignText(engine::Align align);
    float textHeight() const { return textHeight_; }
    /// How far the frame reaches beyond the text.
    struct Margins {
        float above, below;
    };
    /// As high as the text, within these bounds. Without margins there is room for a heading, and for the button while it shows.
    void fit(float least, float most, std::optional<Margins> margins = {});

    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_msg");
    engine::Node& line_ = child("Image_line");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
    engine::Button& closeButton_ = child<engine::Button>("Button_close");

private:
    float textHeight_ = 0;
    engine::Ref<engine::Text> makeText(const engine::Markup& text, float width, engine::Align align,
                                       std::optional<engine::Colour> colour) const;
};
