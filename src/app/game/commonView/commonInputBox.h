#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "engine/widget/widgets.h"

struct InputBoxData {
    std::string title, text, detail;
    int maxLength = 0;                       // letters, 0 = any number
    engine::Fn<const std::string&> handler;  // gets what was typed, only when the player confirms it
    bool noUseDefault = false;               // the text is only a hint
};

/// Asks for a line of text.
class commonInputBox : public touchBaseView {
public:
    commonInputBox();
    void initData(InputBoxData data);
    void open(const engine::Value& record) override;

private:
    void confirm();
    engine::Fn<const std::string&> handler_;
    engine::EditBox& field_ = child<engine::EditBox>("TextField_text");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
    engine::Button& cancel_ = child<engine::Button>("Button_cancel");
};
