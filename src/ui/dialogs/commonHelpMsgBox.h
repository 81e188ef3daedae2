#pragma once
#include "ui/dialogs/dialogOptions.h"
#include "ui/dialogs/textBoxView.h"

/// Explains something: a text, or a list with numbers.
class commonHelpMsgBox : public textBoxView {
public:
    commonHelpMsgBox();
    void open(const engine::Value& record) override;
    void setMsg(const engine::Markup& message, const HelpOptions& other = {});
    void initData(const std::vector<std::string>& listText, const std::vector<std::string>& listNum = {},
                  std::optional<engine::Colour> colorNum = {});
    void setFloat(engine::Align align) { alignText(align); }
    void addLineImage();  // below the title
    void addCloseBtn();   // a button that closes it, besides the usual ways
    void onMessageListener() override;

private:
    void judgeClose();
    void fitToScreen() override;
    std::optional<int64_t> activity_;
    bool hasTitle_ = false, isList_ = false;
};
