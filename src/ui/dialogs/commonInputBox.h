#pragma once
#include "engine/widget/widgets.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

/// Asks for a line of text.
class commonInputBox : public touchBaseView {
public:
    commonInputBox();
    void initData(InputBoxData data);
    void open(const engine::Value& record) override;

private:
    void confirm();
    engine::Fn<const std::string&> handler_;
    Asking sent_;  // refused, the text stays for him to mend
    engine::EditBox& field_ = child<engine::EditBox>("TextField_text");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
    engine::Button& cancel_ = child<engine::Button>("Button_cancel");
};
