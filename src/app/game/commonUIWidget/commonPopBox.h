/*
 * Gives pop-ups a frame whose parts are looked up by name in the layout. They are bound before the
 * constructor's body runs, so it can already size them.
 */
#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

/// The frame of a pop-up: a plate that stretches, and a heading across its top edge.
class commonPopBox : public baseView {
public:
    explicit commonPopBox(engine::Body body = "commonPopBox");
    // Without a colour the heading keeps the one it has.
    void setTitleName(std::string_view text, std::optional<engine::Colour> colour = {});
    void showTitle(std::string_view text) { setTitleName(text); }
    void hideTitle() { heading_.setVisible(false); }
    void setTitleBg(std::string_view frame) { headingPlate_.setFrame(frame); }
    engine::Size getSize() const { return node().size(); }
    // The same as getSize(); no border is taken off for the content.
    engine::Size getContentSize() const { return getSize(); }
    void setSize(engine::Size size);

private:
    engine::Image& plate_ = child<engine::Image>("Image_plate");
    engine::Node& heading_ = child("Node_title");
    engine::Image& headingPlate_ = child<engine::Image>("Image_titleBg");
    engine::Text& title_ = child<engine::Text>("Text_title");
};
