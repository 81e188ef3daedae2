/*
 * Picks one message of a channel and fits it with its speaker into a single line. refresh walks
 * the channel's rows, and shortForm and isShieldData decide which may be shown; the first that
 * passes goes to show, and without one the default tip appears. It runs again on news for the
 * channel, and for the alliance also when its members change. Both ways of filling the line end in
 * reArrangeNodes.
 */
#include "app/game/chatView/chatMainUIViewBox.h"

#include "app/common/core/settings.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/labels.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/i18n.h"
#include "app/common/text/util_utf8.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/viewClass.h"
#include "app/records/alliance.h"
#include "app/records/chatRecord.h"

REGISTER_VIEW(chatMainUIViewBox)

static constexpr float limitWidth = 480, gapAfterName = 10;

/// The player doesn't hear whose castle is lower than he asked for.
static bool isShieldData(const ChatRecord& row) {
    // A message without a castleLv takes the lowest value itself and so passes; without the
    // setting the bound is 0. The player's own rows are exempt.
    const int64_t lowest = VeskDConfigGet(Config::chat_castleLv).value_or(0);
    return !row.isSelf && row.serverMsg.value("castleLv", lowest) < lowest;
}

/// In one line; empty for dates.
static std::string shortForm(const ChatRecord& row) {
    if (row.dataType == gChatDataType::dataType_emotion) return i18n("common_text_2869");
    if (row.dataType == gChatDataType::dataType_audio) return i18n("common_text_2054");
    constexpr const char* white = " \t\r\n";
    const size_t begin = row.content.find_first_not_of(white);
    if (gFakeDataTypeMap(row.dataType) || begin == std::string::npos) return {};
    // Trims both ends: in "  hi " the text begins at 2 and ends at 3, so 3 + 1 - 2 = 2 characters
    // stay.
    std::string line = RemoveStringSpecial(row.content.substr(begin, row.content.find_last_not_of(white) + 1 - begin));
    std::ranges::replace(line, '\n', ',');
    return line;
}

chatMainUIViewBox::chatMainUIViewBox(engine::Body body) : baseView(furnished(std::move(body), "chatMainUIViewBox")) { showDefaultTip(); }

void chatMainUIViewBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_UPDATE_CHAT_BOX>(this, [this](auto& news) {
        if (news.chatChannel == chatChannel_) refresh();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        if (chatChannel_ == gChatChannel::ALLIANCE) refresh();
    });
}

void chatMainUIViewBox::initWithData(int chatChannel) {
    chatChannel_ = chatChannel;
    refresh();
}

void chatMainUIViewBox::refresh() {
    for (const ChatRecordRef& row : gChatMgrs().getMgr<chatDataMgr>().getData({chatChannel_}))
        if (const std::string content = shortForm(*row); !content.empty() && !isShieldData(*row)) return show(row->name, content);
    showDefaultTip();
}

void chatMainUIViewBox::show(const std::string& name, const std::string& content) {
    name_.setText((VeskDFIsRA() ? "\u061c" : "\u200e") + name + ":");  // the colon ends it also in the other script
    name_.setVisible(true);
    // The name is measured after its text is set: one 150 wide leaves the message 480 - 150 - 10 =
    // 320 before it is cut.
    content_.setText(VeskDConvertOmissionText(limitWidth - name_.size().w - gapAfterName, content, content_.style()));
    reArrangeNodes();
}

void chatMainUIViewBox::showDefaultTip() {
    name_.setVisible(false);
    content_.setText(i18n("common_text_543"));
    reArrangeNodes();
}

void chatMainUIViewBox::reArrangeNodes() {
    std::vector<engine::Node*> shown{&content_};
    // A hidden name is left out, so that the tip begins at the edge.
    if (name_.visible()) shown.insert(shown.begin(), &name_);
    VeskDAlignNodeArrayOnBeginX(VeskDFIsRA() ? area_.size().w : 0, shown, VeskDFIsRA(), gapAfterName);
}
