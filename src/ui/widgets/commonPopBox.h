#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The frame of a pop-up: a plate that stretches, a heading across its top edge, and on request a card for its words.
class commonPopBox : public baseView {
public:
    explicit commonPopBox(engine::Body body = "commonPopBox");
    void setTitleName(std::string_view text, std::optional<engine::Colour> colour = {});
    void showTitle(std::string_view text) { setTitleName(text); }
    void hideTitle() { heading_.setVisible(false); }
    void setTitleBg(std::string_view frame) { headingPlate_.setFrame(frame); }
    engine::Size getSize() const { return node().size(); }
    engine::Size getContentSize() const { return getSize(); }
    void setSize(engine::Size size);
    /// Parchment from under the heading down to `foot` above the lower edge, whatever size the frame gets.
    void showCard(float foot = buttonsFoot);

    static constexpr float cardSide = 22, cardTop = 42;       // between the frame's edges and the card's
    static constexpr float buttonsFoot = 112, buttonsY = 60;  // under a card: room for one row of buttons, and their middle

private:
    engine::Image& plate_ = child<engine::Image>("Image_plate");
    engine::Image& card_ = child<engine::Image>("Image_card");
    engine::Node& heading_ = child("Node_title");
    engine::Image& headingPlate_ = child<engine::Image>("Image_titleBg");
    engine::Text& title_ = child<engine::Text>("Text_title");
};
