#include "screens/arena/arenaSelectView.h"

#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaMainView.h"
#include "screens/arena/arenaParts.h"
#include "screens/arena/arenaPriceShowView.h"
#include "screens/arena/arenaRankView.h"
#include "state/arena/arenaCtrl.h"
#include "state/city/buildFacts.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(arenaSelectView)

using engine::part;
using engine::Text;

namespace {
const char* const ownCardName = "correct_select_block";

std::string levelText(int level) {
    const ShownLevel shown = VeskDGetBuildWarLv(level);
    return i18n(shown.isShowWarLv ? "common_text_1948" : "common_text_100", {{"lv", shown.textLv}});
}
}  // namespace

arenaSelectView::arenaSelectView() : basePanel("arenaSelectView") {
    isHideCurrentSceneView = true;
    child<engine::Button>("Button_help").onClick([this] {
        VeskDPlaySound();
        const bool isLocal = battleType_ == gArenaBattleType::ARENA_LOCAL;
        userSDKManager::showSingleFAQ(isLocal ? gSDKDef::FAQSingleType::LOCAL_ARENA : gSDKDef::FAQSingleType::GLOBAL_ARENA);
    });
}

void arenaSelectView::open(const engine::Value& record) { req4info(record.value("battleType", gArenaBattleType::ARENA_LOCAL)); }

void arenaSelectView::req4info(int battleType) {
    battleType_ = battleType;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_arenaSelect")
        .setTitle(i18n(battleType == gArenaBattleType::ARENA_LOCAL ? "arena_text_01" : "arena_text_03"));
    ask();
}

void arenaSelectView::ask() {
    battleInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType_);
    VeskDAskForPage(node(), [type = battleType_] { VeskDGetCtrl<arenaCtrl>().req4battleGrounds(type); });
}

void arenaSelectView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_BATTLEGROUNDS>(this, [this](auto& answer) { initData(answer); });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GROUPCHANGE>(this, [this](auto&) {
        VeskDShowMsgBox(i18n("arena_text_07"), i18n("common_text_204"));
        ask();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GLOBALCHANGE>(this, [this](auto&) { judgeGlobalChange(); });
}

void arenaSelectView::judgeGlobalChange() {
    if (battleType_ != gArenaBattleType::AREAN_GLOBAL) return;
    ask();  // each opening has leaders of its own
    if (battleInfo_.arenaStatus != gActivityState::CLOSE) return;
    VeskDShowMsgTip(i18n("arena_text_35"));
    closePanel();
}

void arenaSelectView::initData(const MESSAGE_SERVER_ARENA_BATTLEGROUNDS& answer) {
    if (answer.battleType != battleType_) return;
    blockInfo_ = answer.rankList;
    isKnown_ = true;
    initView();
}

void arenaSelectView::fitToScreen() {
    if (isKnown_) initView();
}

// --- The grid

void arenaSelectView::initView() {
    constexpr float rowHeight = 300, edge = 60, top = 4;
    const auto& sections = arenaltCtrl::getSubSectionList();
    const float width = grid_.size().w, view = grid_.size().h, quarter = (width - edge) / 4;
    const float height = std::max(view, rowHeight * float((sections.size() + 1) / 2));
    grid_.content().removeChildren();
    grid_.setContentSize({width, height});
    float ownY = 0;
    for (size_t i = 0; i < sections.size(); ++i) {
        engine::Node& card = grid_.content().add(shownCopy(template_));
        const float x = i % 2 == 0 ? 3 * quarter + edge / 2 : quarter + edge / 2, y = height - rowHeight * float(i / 2);
        card.setPosition({VeskDFPosX(x, width), y - top});
        fill(card, sections[i]);
        if (sections[i].grading != battleInfo_.arenaGroup) continue;
        ownY = y;
        card.name = ownCardName;
        child<Text>("Top_Text_tip").setText(i18n("arena_text_06", {{"block", i18n(sections[i].name)}}));
    }
    // His own section comes into view.
    constexpr float middle = 450;
    if (height > view) grid_.scrollToPercent(std::clamp(100 * (1 - (ownY - middle) / (height - view)), 0.f, 100.f));
}

void arenaSelectView::fill(engine::Node& card, const arenaltCtrl::Section& section) {
    constexpr engine::Colour bright{255, 255, 255}, dim{123, 123, 123};
    const bool isOwn = section.grading == battleInfo_.arenaGroup;
    card.setColour(isOwn ? bright : dim);
    card.setCascade(true);
    part(card, "Sprite_grain").setCascade(false);
    part<Text>(card, "Text_title").setText(i18n(section.name) + "\n" + levelText(section.level[0]) + " - " + levelText(section.level[1]));
    part<engine::Image>(card, "Image_type").setFrame(section.image);
    part<engine::Image>(card, "Image_cardBg").setFrame(isOwn ? "arena_section_own" : "arena_section");
    const auto lord = blockInfo_.find(section.grading);
    const bool isUnled = lord == blockInfo_.end();
    part(card, "Text_unled").setVisible(isUnled && isOwn);
    part(card, "Image_unled").setVisible(isUnled && !isOwn);
    if (!isUnled) showLord(card, lord->second);
    engine::setTouch(card, engine::Touch::Pass);
    engine::onTap(card, [this, section](engine::Touch&) { tapped(section); });

    auto& award = part<engine::Button>(card, "Button_award");
    award.setVisible(!isOwn);
    award.tag = section.index * 10 + section.grading;
    award.onClick([this, &award] {
        VeskDPlaySound();
        const auto prizes = engine::create<arenaPriceShowView>();
        prizes->initData(battleType_, int(award.tag % 10), int(award.tag / 10));
        prizes->show();
    });
}

void arenaSelectView::showLord(engine::Node& card, const ArenaPlayer& lord) {
    part<Text>(card, "Text_lord").setText(arenaltCtrl::specialCreateName(lord, true));
    showArenaHead(part(card, "Image_head"), lord);
}

void arenaSelectView::tapped(const arenaltCtrl::Section& section) {
    VeskDPlaySound();
    if (section.grading != battleInfo_.arenaGroup) {
        const auto ranking = engine::create<arenaRankView>();
        ranking->req4info(battleType_, section.grading);
        ranking->show();
        return;
    }
    const auto arena = engine::create<arenaMainView>();
    arena->req4init(battleType_);
    arena->initBeforeView(section.index);
    arena->show();
    closePanel();
}

engine::Node* arenaSelectView::gameGuide_getTarget(std::string_view) { return node().find(ownCardName); }
