#include "screens/chat/chatReportView.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/realm/answers.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(chatReportView)

/// As the complaint service counts channels; none for those that it doesn't know.
static std::optional<int> complaintTypeOf(int64_t chatChannel) {
    using namespace gChatChannel;
    switch (chatChannel) {
        case KINGDOM:
            return 1;
        case ALLIANCE:
            return 2;
        case MAIL:
        case ALLIANCEMSG:
        case CHATROOM:
            return 3;
        case TEAM:
            return 4;
        case TEAMMSG:
            return 5;
        default:
            return {};
    }
}

chatReportView::chatReportView() : touchBaseView("chatReportView") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_3665"));
    frame.showCard();
    send_.setTitle(i18n("common_text_3666"));
    setUsable(send_, false);
    send_.onClick([this] { send(); });
    makeRows();
}

void chatReportView::open(const engine::Value& record) {
    init({.complainid = record.value("complainid", chatFunctions::getSelfId()),
          .bycomplainid = record.value("bycomplainid", Uid{200003}),
          .message = record.value("message", ""),
          .serverid = record.value("serverid", int64_t{1}),
          .targetName = record.value("targetName", ""),
          .complaintype = complaintTypeOf(record.value("chatChannel", int64_t{0}))},
         record.value("chatId", ""));
}

void chatReportView::init(chatFunctions::Complaint complaint, std::string chatId) {
    itemsData_ = std::move(complaint);
    chatId_ = std::move(chatId);
}

void chatReportView::makeRows() {
    using namespace gChatReportType;
    static constexpr std::pair<int, const char*> reasons[] = {{ABUSE, "common_text_3660"},
                                                              {ATTACK_FAMILY, "common_text_3661"},
                                                              {RELIGIOUS_VIOLATION, "common_text_3662"},
                                                              {DISCLOSE_ONES_PRIVACY, "common_text_3663"},
                                                              {ATTACK_STATE_LEADERS, "common_text_3664"},
                                                              {RESOURCE_QUOTIENT, "report_type_res_name"},
                                                              {OTHER, "common_text_312"}};
    for (const auto& [reason, text] : reasons) {
        const engine::Ref<engine::Node> row = tbSelPanels_.empty() ? engine::Ref(&row_) : row_.clone();
        if (!tbSelPanels_.empty()) rows_.add(row);
        row->tag = reason;
        row->setPosition({row_.position().x, 170 - 60 * float(tbSelPanels_.size())});
        engine::part<engine::Text>(*row, "text_desc").setText(i18n(text));
        engine::part(*row, "img_selected").setVisible(false);
        engine::onTap(*row, [this, it = row.get()](engine::Touch&) { select(*it); });
        tbSelPanels_.push_back(row);
    }
}

void chatReportView::select(engine::Node& row) {
    VeskDPlaySound();
    if (curSel_) engine::part(*curSel_, "img_selected").setVisible(false);
    curSel_ = &row;
    engine::part(row, "img_selected").setVisible(true);
    setUsable(send_, true);
}

void chatReportView::send() {
    VeskDPlaySound();
    if (gChatMgrs().getMgr<chatSendMgr>().checkReportMsg(chatId_)) {  // else it has said why not
        itemsData_.reportReason = int(curSel_->tag);
        requestAndHear([this] { chatFunctions::sendComplain(itemsData_); },
                       [chatId = chatId_](bool accepted) {
                           if (accepted) VeskDShowMsgTip(i18n("common_text_1452"));
                           else gChatMgrs().getMgr<chatSendMgr>().forgetReport(chatId);
                       });
    }
    closePanel();
}
