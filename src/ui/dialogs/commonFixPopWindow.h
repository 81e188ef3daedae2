#pragma once
#include "ui/dialogs/dialogOptions.h"
#include "ui/dialogs/textBoxView.h"

/// Rules and notices: a title, paragraphs, and a button that closes it.
class commonFixPopWindow : public textBoxView {
public:
    commonFixPopWindow();
    void open(const engine::Value& record) override;
    void initData(std::string_view title, const std::vector<engine::Markup>& listText, std::optional<engine::Colour> colour = {},
                  const FixWindowOptions& other = {});
    /// With a handler the button does what that does, and the window stays.
    void setBtnInfo(engine::Fn<> handler, std::string_view title = {});

private:
    void fitToScreen() override;
    void checkToBottom();
    FixWindowOptions options_;
    engine::Fn<> handler_;
    engine::Node& arrows_ = child("Node_arrow");
    engine::Node& up_ = child("Sprite_upArrow");
    engine::Node& down_ = child("Sprite_downArrow");
};
