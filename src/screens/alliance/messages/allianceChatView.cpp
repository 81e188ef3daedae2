#include "screens/alliance/messages/allianceChatView.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "screens/chat/chatScrollView.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/input/chatBottomView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/chat/kingdomSettingAPI.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/realm/mishaps.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceChatView)

static constexpr const char* viewType = "allianceChatView";
static chatDataMgr& store() { return gChatMgrs().getMgr<chatDataMgr>(); }
static ChatChannelInfo boardOf(int64_t allianceId) {
    ChatChannelInfo info{chatDataMgr::placeOfBoard(allianceId)};
    info.allianceId = allianceId;
    return info;
}

allianceChatView::allianceChatView() : basePanel(viewType), listHeight_(list_.node().size().h) {
    constexpr float aboveAll = 10;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_chat").setTitle(i18n("common_text_181"));
    widget<commonChatBg>("CCS_commonChatBg_node").updateTheme();
    bar_.setViewType(viewType);
    bar_.setMaxCharCount(gChatMaxLength::allianceChatLength);
    bar_.setChatInputType(chatConst::ChatInputType::Input_Text);
    bar_.setChatDelegate(*this);
    mask_.setZ(aboveAll);
    mask_.setVisible(false);
    engine::onTouch(mask_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) onMaskArea();
        return true;
    });
    engine::setTouch(mask_, engine::platform() == engine::Platform::Desktop ? engine::Touch::Pass : engine::Touch::Swallow);
}

void allianceChatView::fitToScreen() {
    constexpr float taller = 80, designed = 960;
    list_.resizeContentSize({list_.node().size().w, listHeight_ + taller + engine::screenSize().h - designed});
}

void allianceChatView::onMessageListener() {
    openAllianceCardsAskedFor(*this, "allianceChat");
    VeskDAddMessage<MESSAGE_ALLIANCE_NEW_ALLIANCE_MSG>(this, [this](auto& news) {
        if (chatFunctions::getIsPlayerSelf(news.allianceMsg.value("uid", Uid{0}))) sent_.clear();
    });
}

void allianceChatView::open(const engine::Value& record) {
    constexpr int64_t example = 700001;
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    const int64_t allianceId = record.value("allianceId", own ? own : example);
    if (!VeskDGetCtrl<allianceMgr>().getAlliance(allianceId)) return refuseRecord("there is no such alliance");
    initWithData(allianceId);
}

/// One that stands open below shares its rows.
void allianceChatView::initWithData(int64_t allianceId) {
    allianceId_ = allianceId;
    const ChatChannelInfo board = boardOf(allianceId);
    const bool isKnown = store().isBoardOpen(allianceId);
    store().pushChatChannelInfo();
    store().setChatChannelInfo(board);
    store().openBoard(allianceId);
    list_.initWithChatChannel(board);
    bar_.turnToConversation(board.key);
    if (!isKnown) gChatMgrs().getMgr<chatSendMgr>().requestHistory({board});
}

void allianceChatView::endShow() {
    if (allianceDesRead::isPlayerMigrated()) closePanel();
}

void allianceChatView::onIntoPanel() {
    if (allianceId_) store().setChatChannelInfo(boardOf(allianceId_));
}

void allianceChatView::onExitPanel() {
    basePanel::onExitPanel();
    if (const int64_t allianceId = std::exchange(allianceId_, 0)) {
        store().setChatChannelInfo(store().popChatChannelInfo());
        store().closeBoard(allianceId);
    }
    VeskDDelayCallOnce(engine::ownerKey(viewType), "closeLoading", [] { VeskDCloseLoading(nullptr, gShowLoadingMark::chat); });
}

// --- Writing

/// It stands there once the server has it.
bool allianceChatView::chatSendOneMessage(ChatWords words) {
    constexpr float patience = 5;
    if (const auto gate = kingdomSettingAPI::canLeaveMsgInAlliance(); !gate.isAllowed) {
        VeskDShowMsgTip(i18n("common_text_3671", {{"lv", gate.level}}));
        return false;
    }
    words.text = shieldedWordsltCtrl::replaceShieldedWords(std::string(withoutLeadingBlanks(words.text)));
    if (words.text.empty()) return true;
    sent_ = words.text;
    VeskDDelayCallOnce(
        id(), "unanswered",
        [this] {
            if (sent_.empty()) return;
            VeskDShowMsgTip(i18n("Anchor_text_notSent"));
            giveBack();
        },
        patience);
    const auto send = [&] { VeskDGetCtrl<allianceMsg>().reqSendAllianceMsg(allianceId_, words); };
    askOr([&] { requestPatiently(send); }, [this] { giveBack(); });
    return true;
}

void allianceChatView::giveBack() { bar_.giveBack(std::exchange(sent_, {})); }

void allianceChatView::showKeyboardMask() {
    isOpenKeyBoard_ = true;
    mask_.setVisible(true);
}
void allianceChatView::hideKeyboardMask() {
    isOpenKeyBoard_ = false;
    mask_.setVisible(false);
}
void allianceChatView::onMaskArea() {
    if (!isOpenKeyBoard_) return;
    hideKeyboardMask();
    VeskDSendMessage(MESSAGE_CHAT_CLOSE_IME{viewType});
}
