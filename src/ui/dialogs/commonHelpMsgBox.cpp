#include "ui/dialogs/commonHelpMsgBox.h"

#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonHelpMsgBox)

commonHelpMsgBox::commonHelpMsgBox() {
    box_.hideTitle();
    ok_.onClick([this] { close(&ok_); });
}

void commonHelpMsgBox::open(const engine::Value& record) {
    setMsg(i18n(record.value("msg", "res_des_1001")),
           {.closeBtn = record.value("closeBtn", false), .title = i18n(record.value("title", ""))});
}

void commonHelpMsgBox::setMsg(const engine::Markup& message, const HelpOptions& other) {
    write({{message}}, {.align = other.align.value_or(engine::Align::Start)});
    hasTitle_ = !other.title.empty();
    if (hasTitle_) box_.showTitle(other.title);
    if (other.addLine) addLineImage();
    if (other.closeBtn) addCloseBtn();
    activity_ = other.activityID;
    fitToScreen();
}

void commonHelpMsgBox::addLineImage() { line_.setVisible(true); }
void commonHelpMsgBox::addCloseBtn() {
    ok_.setVisible(true);
    fitToScreen();
}

void commonHelpMsgBox::initData(const std::vector<std::string>& listText, const std::vector<std::string>& listNum,
                                std::optional<engine::Colour> colorNum) {
    std::vector<Paragraph> rows;
    for (size_t i = 0; i < listText.size(); ++i) rows.push_back({listText[i], i < listNum.size() ? listNum[i] : ""});
    write(rows, {.numberColour = colorNum, .gap = 20});
    isList_ = true;
    fitToScreen();
}

/// A list is shown whole while the screen has room for it, a text on half of it.
void commonHelpMsgBox::fitToScreen() {
    static constexpr Margins margins[2][2] = {{{22.5f, 22.5f}, {22, 78}}, {{60, 30}, {60, 130}}};  // by title and button
    const float screen = engine::screenSize().h;
    fit(isList_ ? 120 : 103, isList_ ? screen - 160 : screen / 2 - 40, margins[hasTitle_][ok_.visible()]);
}

void commonHelpMsgBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { judgeClose(); });
}
void commonHelpMsgBox::judgeClose() {
    if (activity_ && !clientEventMgr::judgeIsOpen(*activity_)) closePanel();
}
