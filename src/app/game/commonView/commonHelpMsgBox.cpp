#include "app/game/commonView/commonHelpMsgBox.h"

#include "app/common/helpers/activities/clientEventMgr.h"
#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/records/activities.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"

REGISTER_VIEW(commonHelpMsgBox)

commonHelpMsgBox::commonHelpMsgBox() {
    ok_.onClick([this] { close(&ok_); });
}

void commonHelpMsgBox::open(const engine::Value& record) {
    setMsg(i18n(record.value("msg", "res_des_1001")),
           {.closeBtn = record.value("closeBtn", false), .title = i18n(record.value("title", ""))});
}

void commonHelpMsgBox::setMsg(const engine::Markup& message, const HelpOptions& other) {
    write({{message}}, {.align = other.align.value_or(engine::Align::Start)});
    if (!other.title.empty()) box_.showTitle(other.title);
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
    fitToScreen();
}

void commonHelpMsgBox::fitToScreen() { fit(103, engine::screenSize().h / 2 - 40); }

void commonHelpMsgBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { judgeClose(); });
}
void commonHelpMsgBox::judgeClose() {
    if (activity_ && !clientEventMgr::judgeIsOpen(*activity_)) node().remove();
}
