#include "screens/chat/chatView.h"

#include "base/constants/chatConst.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "base/records/alliance.h"
#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/render/fading.h"
#include "engine/scene/overlaps.h"
#include "screens/chat/chatContentView.h"
#include "screens/chat/chatPersonalList.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/input/chatEmotionPageView.h"
#include "screens/chat/input/chatSelectBottomView.h"
#include "screens/chat/liveRoom/djContentView.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/djCtrl.h"
#include "state/commonCheck.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(chatView)

using namespace gChatChannel;

namespace {
struct PageKind {
    int channel;
    const char *child, *title;
    int input;  // 0: the page brings its own bar
};
constexpr PageKind pageKinds[] = {
    {KINGDOM, "CCS_chatContentView_kingdom", "common_text_070", chatConst::ChatInputType::Input_Text_Emo_Horn},
    {CAMP, "CCS_chatContentView_camp", "nebula_war_text_0296", chatConst::ChatInputType::Input_Text_Emo},
    {ALLIANCE, "CCS_chatContentView_alliance", "common_text_946", chatConst::ChatInputType::Input_Text_Emo_Audio},
    {DJ, "CCS_djContentView_dj", "Anchor_text_20", 0},
    {TEAM, "CCS_chatContentView_team", "remains_text_310", chatConst::ChatInputType::Input_Text_Emo},
    {MAIL, "CCS_chatContentView_Personal", "chat_text_69", chatConst::ChatInputType::Input_Text_Emo_Audio},
};
bool isPersonal(int channel) { return channel == MAIL || channel == CHATROOM; }
const PageKind& kindOf(int channel) { return *std::ranges::find(pageKinds, isPersonal(channel) ? MAIL : channel, &PageKind::channel); }

chatDataMgr& chatStore() { return gChatMgrs().getMgr<chatDataMgr>(); }
}  // namespace

chatView::chatView() : basePanel("chatView"), emoticonsHome_(emoticons_.node().position()), touchHome_(touchArea_.position()) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_chat").setTitle(i18n("common_text_071"));
    tabs_.setChooseColor({255, 245, 175});
    tabs_.setUnChooseColor({144, 132, 97});
    tabs_.setChoosePng("btn_alliance_special.png");
    tabs_.setUnChoosePng("btn_alliance_click.png");
    tabs_.onTappedAgain([this](int tag) {
        if (isPersonal(tag) && !isShowList()) showPersonalList();
    });
    personalList_.setChatDelegate([this](const ChatChannelInfo& info) {
        hidePersonalList(true);
        resetContentInit(MAIL);
        init(info);
    });
    personalList_.node().setVisible(false);

    engine::onTouch(touchArea_, [this](engine::Touch& finger, engine::Phase phase) {
        onTouchPanel(finger, phase);
        return true;
    });
    engine::setTouch(touchArea_, engine::Touch::Pass);
    engine::onTouch(mask_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) OnMaskArea();
        return true;
    });
    mask_.setVisible(false);

    engine::observeTouch(voiceRoom_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Began) onVoiceRoom();
    });
    setting_.onClick([this] { onSetting(); });
    voiceRoom_.setVisible(commonCheck::isOn("VOICE_CHATE_ROOM"));
    if (!voiceRoom_.visible()) setting_.setPosition(voiceRoom_.position());

    emoticons_.node().setVisible(false);
    quickMessages_.init(*this);
    quickMessages_.node().setVisible(false);
}

void chatView::open(const engine::Value& record) {
    const basePanel* asker = VeskDCurrentTopPanelFromManager();
    const bool isVisit = !record["key"].isNothing() && (!asker || asker->className() != className());
    for (const auto& panel : VeskDPanelManager())
        if (!isVisit && panel.get() != this && panel->className() == className()) panel->node().remove();
    const int channel = record.value("chatChannel", 0);
    if (!channel) return init();
    ChatChannelInfo info{{channel, record.value("chatSet", gChatSet::TOTAL), record.value("key", "")}};
    info.target = record.value("target", int64_t{0});
    info.titleName = record.value("titleName", "");
    info.tab = record.value("tab", 0);
    init(info);
    isVisit_ = isVisit;
}

void chatView::onIntoPanel() {
    chatStore().setGChatChannel(curChannel_);
    chatStore().setChatChannelInfo(curChatInfo_);
}

void chatView::onMessageListener() {
    const auto refreshAllianceChat = [this](auto&) {
        resetContentInit(ALLIANCE);
        if (curChannel_ == ALLIANCE) tabs_.clickByTag(ALLIANCE);
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS, MESSAGE_ALLIACNE_BE_KICKED_UI>(this, refreshAllianceChat);
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [=, this](auto& news) {
        if (joinAlliance_ && joinAlliance_->visible() && VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) refreshAllianceChat(news);
    });
    VeskDAddMessage<MESSAGE_IME_EVENT>(this, [this](auto&) { toogleSelectBottomUI(false); });
    VeskDAddMessage<MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE>(this, [this](auto&) { updateAncientTreasure(); });
    VeskDAddMessage<MESSAGE_CHAT_UI_DELETE_PERSONAL>(this, [this](auto& gone) { resetPersonalChat(gone.key); });
    VeskDAddMessage<MESSAGE_MAIL_UI_GET_COVER_BACK, MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS>(this,
                                                                                           [this](auto&) { updatePersonalRedIcon(); });
    VeskDAddMessage<MESSAGE_CHAT_ROOM_SEL_PLAYERS_CONFIRM>(this, [this](auto& picked) {
        if (!picked.selItems.empty()) openPersonalChatView(picked.selItems.front());
    });
}

void chatView::onExitPanel() {
    basePanel::onExitPanel();
    VeskDCloseLoading(nullptr, gShowLoadingMark::chat);
    auto& audio = gChatMgrs().getMgr<chatAudioMgr>();
    audio.stopCurPlayAudio();
    audio.resumeMusic();
    worldMapDefine::isInDJChatView = false;
}

// --- Which channels there are

void chatView::init(const std::optional<ChatChannelInfo>& info) {
    if (info && info->chatChannel) curChatInfo_ = info, curChannel_ = info->chatChannel;
    else curChatInfo_ = chatStore().getChatChannelInfo();
    if (!curChannel_) curChannel_ = chatStore().getGChatChannel();
    updateTab();
    updatePersonalRedIcon();
}

std::vector<int> chatView::openChannels() const {
    std::vector<int> channels{KINGDOM};
    if (worldMapDefine::isInNebula()) channels.push_back(CAMP);
    if (!worldMapDefine::isInWar() || VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) channels.push_back(ALLIANCE);
    if (VeskDGetCtrl<djCtrl>().isChatDJChannelOpen()) channels.push_back(DJ);
    else if (worldMapDefine::isInTeamChannel()) channels.push_back(TEAM);
    channels.push_back(personalTag());
    return channels;
}

int chatView::personalTag() const { return curChatInfo_ && isPersonal(curChatInfo_->tab) ? curChatInfo_->tab : MAIL; }
int chatView::tagOf(int chatChannel) const { return isPersonal(chatChannel) ? personalTag() : chatChannel; }

void chatView::updateTab() {
    pages_.clear();
    commonTabBtn::Tabs tabs{.defaultClick = tagOf(curChannel_)};
    for (const PageKind& kind : pageKinds) pageNode(kind.channel).setVisible(false);
    for (const int channel : openChannels()) {
        pages_.push_back({channel, pageWidth * float(pages_.size())});
        pageNode(channel).setPosition({VeskDFPosX(-pages_.back().x, 0), 0});
        tabs.tabsetArray.push_back({i18n(kindOf(channel).title), channel, [this](int tag, const std::string&) { OnBtnChangeClick(tag); }});
    }
    tabs_.initView(tabs);
}

void chatView::updatePersonalRedIcon() {
    tabs_.setBigRedPointCount(personalTag(), gChatMgrs().getMgr<chatCoverMgr>().getTotalNewNum());
    if (const auto personal = contents_.find(MAIL); personal != contents_.end()) personal->second->updatePersonalRedIcon();
}

// --- Their pages

const chatView::Page* chatView::pageOf(int chatChannel) const { return findIn(pages_, tagOf(chatChannel), &Page::channel); }

engine::Node& chatView::pageNode(int chatChannel) { return child(kindOf(chatChannel).child); }

/// Null for the live room, whose page is another.
chatContentView* chatView::contentOf(int chatChannel) {
    const PageKind& kind = kindOf(chatChannel);
    if (!kind.input) return nullptr;
    chatContentView*& content = contents_[kind.channel];
    if (content) return content;
    content = &widget<chatContentView>(kind.child);
    const bool hasQuickMessages = kind.channel == TEAM && worldMapDefine::isInNewTrial();
    content->initInputView(hasQuickMessages ? chatConst::ChatInputType::Input_Text_Emo_Quick : kind.input);
    content->initTop(kind.channel);
    return content;
}

djContentView& chatView::liveRoom() {
    if (!liveRoom_) liveRoom_ = &widget<djContentView>(kindOf(DJ).child);
    return *liveRoom_;
}

void chatView::makePage(int chatChannel) {
    if (chatChannel == DJ) liveRoom();
    else contentOf(chatChannel);
}

void chatView::resetContentInit(int chatChannel) {
    if (chatContentView* content = contentOf(chatChannel)) content->resetInit();
}

/// The current one; its neighbours only while pages move. Without an alliance something else stands in its place.
void chatView::showPages(bool neighbours) {
    engine::setOverlaps(container_, neighbours);  // they stand beyond the screen's edge then
    for (const Page& page : pages_) {
        const bool isShown = neighbours || page.channel == tagOf(curChannel_);
        if (isShown) makePage(page.channel);
        pageNode(page.channel).setVisible(isShown);
    }
    engine::Node& page = pageNode(ALLIANCE);
    const bool isMissing = page.visible() && !VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    if (isMissing) {
        page.setVisible(false);
        if (!joinAlliance_) joinAlliance_ = &container_.add(engine::Ref<engine::Node>(&VeskDCreatePanel("chatJoinAlliance")->node()));
        joinAlliance_->setPosition(page.position());
    }
    if (joinAlliance_) joinAlliance_->setVisible(isMissing);
}

// --- One of them becomes the current one

void chatView::OnBtnChangeClick(int tag) {
    isVisit_ = false;
    if (isRaised() && !(cover_ == Cover::Gifts && tag == DJ)) OnMaskArea();
    if (tag != DJ) hideGifts();
    changeToChannel(tag);
    removeAncientTreasure();
    const bool hasAlliance = VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    if (tag == ALLIANCE && hasAlliance && VeskDGetCastleLv() >= CASTLE_LV6_LIMITED) updateAncientTreasure();
    worldMapDefine::isInDJChatView = tag == DJ;
    if (tag == DJ) liveRoom().enterRoom();
    if (node().inScene()) engine::fadeOver(container_);  // its rows come a moment later
}

void chatView::changeToChannel(int chatChannel) {
    curChannel_ = chatChannel;
    if (!curChatInfo_) curChatInfo_.emplace();
    curChatInfo_->chatChannel = chatChannel;
    chatStore().setGChatChannel(chatChannel);
    chatStore().saveGChatChannel();
    chatStore().setChatChannelInfo(curChatInfo_);
    if (chatContentView* content = contentOf(chatChannel); content && !content->isInit()) content->init(chatChannel, *this);
    if (chatChannel == DJ && !liveRoom().isInit()) liveRoom().init(chatChannel, *this);
    showChatChannel(chatChannel);
    toogleSelectBottomUI(false);
    VeskDSendMessage(MESSAGE_CHAT_GO_TO_CHANNEL{chatChannel});
}

void chatView::showChatChannel(int chatChannel) {
    container_.stopActions();
    turnsTo_ = 0;
    if (isShowList() && !isPersonal(chatChannel)) {
        background_.node().setPosition({0, background_.node().position().y});
        hidePersonalList(true);
    }
    showPages(false);
    if (isPersonal(chatChannel) && curChatInfo_->key.empty()) return showPersonalList(true);
    const Page* page = pageOf(chatChannel);
    if (page) container_.setPosition({VeskDFSign(page->x), container_.position().y});
}

// --- A swipe turns to the next page

void chatView::onTouchPanel(engine::Touch& finger, engine::Phase phase) {
    if (phase == engine::Phase::Began) {
        drag_ = isShowList() ? Drag::Upwards : Drag::None;  // the list moves the pages itself
        if (isShowList()) return;
        container_.stopActions();
        dragFrom_ = container_.position();
    } else if (phase == engine::Phase::Moved) {
        if (!isShowList()) dragPages(finger);
    } else {
        const bool isTurned = std::exchange(drag_, Drag::None) == Drag::Across;
        if (!isShowList())
            onAfterDrag(isTurned ? container_.position().x - dragFrom_.x : 0);  // also when the press caught a page on its way
    }
}

void chatView::dragPages(engine::Touch& finger) {
    constexpr float threshold = 3 * TOUCH_MOVED_ERROR_VALUE;
    const engine::Vec2 way = finger.point - finger.start;
    if (drag_ == Drag::None) {
        const bool isAcross = std::abs(way.x) >= threshold, isUpwards = std::abs(way.y) >= threshold;
        if (isAcross != isUpwards) drag_ = isAcross ? Drag::Across : Drag::Upwards;
        if (drag_ == Drag::Across) finger.capture(touchArea_), showPages(true);
    }
    if (drag_ != Drag::Across) return;
    const float end = VeskDFSign(furthest());
    container_.setPosition({std::clamp(dragFrom_.x + way.x, std::min(end, 0.f), std::max(end, 0.f)), dragFrom_.y});
}

/// Never further than one page.
void chatView::onAfterDrag(float moved) {
    constexpr float enough = 150, speed = 2000, tabFollows = 0.05f;
    const Page* current = pageOf(turnsTo_ ? turnsTo_ : curChannel_);
    size_t target = current ? size_t(current - pages_.data()) : 0;
    if (std::abs(moved) > enough) {
        if (VeskDFSign(moved) > 0) target = std::min(target + 1, pages_.size() - 1);
        else if (target > 0) --target;
    }
    const engine::Vec2 to{VeskDFSign(pages_[target].x), container_.position().y};
    const float seconds = std::abs(container_.position().x - to.x) / speed;
    const int channel = pages_[target].channel;
    turnsTo_ = channel;
    if (channel == tagOf(curChannel_)) {
        container_.run(engine::sequence({engine::moveTo(seconds, to), engine::call([this] { showPages(false); })}));
        return;
    }
    container_.run(engine::sequence(
        {engine::moveTo(seconds, to), engine::delay(tabFollows), engine::call([this, channel] { tabs_.clickByTag(channel); })}));
}
