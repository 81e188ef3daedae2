#include "app/game/chatView/chatMainUIViewBox.h"

#include <ranges>

#include "app/common/core/settings.h"
#include "app/common/helpers/openers.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/labels.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/i18n.h"
#include "app/common/text/util_utf8.h"
#include "app/game/viewClass.h"
#include "app/records/alliance.h"
#include "app/records/chat.h"
#include "state/chat/chatCtrl.h"
#include "state/player/lordInfoCtrl.h"

REGISTER_VIEW(chatMainUIViewBox)

using engine::Value;

static constexpr float limitWidth = 480, gapAfterName = 10;

/// The player hears neither whom he blocked nor whose castle is lower than he asked for.
static bool isShieldData(const Value& message) {
    const Uid from = message.value("from", Uid{0});
    if (from == VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid) return false;
    if (std::ranges::count(VeskDGetCtrl<chatCtrl>().getShieldList(), from)) return true;
    const int64_t lowest = VeskDConfigGet(Config::chat_castleLv).value_or(0);
    return message.value("castleLv", lowest) < lowest;
}

/// In one line; empty for cards and other kinds that have no words.
static std::string shortForm(const Value& message) {
    const int64_t kind = message.value("contentType", int64_t{0});
    if (kind == gChatTypeDef::chat_content_expression) return i18n("common_text_2869");
    if (kind == gChatTypeDef::chat_content_audio) return i18n("common_text_2054");
    const std::string* words = message["content"].text();
    if (kind != gChatTypeDef::chat_content_text || !words) return {};
    constexpr const char* white = " \t\r\n";
    const size_t begin = words->find_first_not_of(white);
    if (begin == std::string::npos) return {};
    std::string line = RemoveStringSpecial(words->substr(begin, words->find_last_not_of(white) + 1 - begin));
    std::ranges::replace(line, '\n', ',');
    return line;
}

chatMainUIViewBox::chatMainUIViewBox(engine::Body body) : baseView(furnished(std::move(body), "chatMainUIViewBox")) { showDefaultTip(); }

void chatMainUIViewBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(this, [this](auto& news) {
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
    for (const Value& message : VeskDGetCtrl<chatCtrl>().getMessages(chatChannel_) | std::views::reverse)
        if (const std::string content = shortForm(message); !content.empty() && !isShieldData(message)) return show(message, content);
    showDefaultTip();
}

void chatMainUIViewBox::show(const Value& message, const std::string& content) {
    const std::string nickName = message.value("nickName", "");
    const std::string name =
        chatChannel_ == gChatChannel::ALLIANCE ? nickName : formatPlayerName(message.value("allianceName", ""), nickName);
    name_.setText((VeskDFIsRA() ? "\u061c" : "\u200e") + name + ":");  // the colon ends it also in the other script
    name_.setVisible(true);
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
    if (name_.visible()) shown.insert(shown.begin(), &name_);
    VeskDAlignNodeArrayOnBeginX(VeskDFIsRA() ? area_.size().w : 0, shown, VeskDFIsRA(), gapAfterName);
}
