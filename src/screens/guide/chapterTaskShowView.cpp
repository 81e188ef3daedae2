#include "screens/guide/chapterTaskShowView.h"

#include "base/constants/wholeDefineTask.h"
#include "base/gameMessageManager.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "state/guide/newPlayerTaskRead.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/animations.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chapterTaskShowView)
REGISTER_VIEW(animationCTitle)

using newPlayerTaskRead::firstChapter, newPlayerTaskRead::secondChapter;

chapterTaskShowView::chapterTaskShowView() : basePanel("chapterTaskShowView") {
    isAddToPopManager = true;
    isCantCloseByReturn = true;  // its end begins the chapter
    if (const auto light = VeskDCreatAnimationEx("animationCTaskShow", {.loop = false, .speed = 0.95f})) child("Node_effect").add(light);
    VeskDPlaySound("uicontrol", 53);
}

/// The picture stands on the lower edge: a low screen cuts off its sky, a high one enlarges it.
void chapterTaskShowView::fitToScreen() {
    constexpr engine::Size authored{640, 1136};
    constexpr float titleShare = 0.14f;
    const float h = engine::screenSize().h, larger = std::max(1.f, h / authored.h);
    picture_.setSize({authored.w * larger, authored.h * larger});
    picture_.setPosition({picture_.position().x, picture_.size().h});
    title_.setPosition({title_.position().x, h * titleShare});
}

void chapterTaskShowView::open(const engine::Value& record) { initData(record.value("id", firstChapter)); }

void chapterTaskShowView::initData(int64_t chapterID) {
    id_ = chapterID;
    picture_.setFrame(newPlayerTaskRead::getPngByCID(chapterID));
    auto& title = title_.add(engine::create<animationCTitle>());
    title.initAni(newPlayerTaskRead::getChapterTitlePng(chapterID), 0.2f);
    picture_.setScale(1.1f);
    picture_.run(engine::sequence({
        engine::delay(0.2f),
        engine::scaleTo(1, 1),
        engine::delay(1.65f),
        engine::call([this] {
            for (engine::Node* part : std::initializer_list<engine::Node*>{&picture_, &shadow_, &title_})
                part->run(engine::fadeTo(0.5f, 0));
        }),
        engine::delay(0.5f),
        engine::call([this] { ended(); }),
    }));
}

void chapterTaskShowView::ended() {
    constexpr int firstStep = 1009, seen = 2;
    VeskDSendMessage(MESSAGE_CHAPTERTASK_CLOSE{id_});
    if (id_ == firstChapter) VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{firstStep});
    if (id_ == secondChapter) mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TO_BUILD_CASTLE_LV2);
    engine::Value chapters = VeskDConfigGet(Config::newPlayerTask_chapterID).value_or(engine::Value{});
    chapters.set(std::to_string(id_), seen);
    VeskDConfigSet(Config::newPlayerTask_chapterID, chapters);
    closePanel();
    VeskDOpenPanel("newPlayerQuestView");
}

animationCTitle::animationCTitle(engine::Body body) : baseView(furnished(std::move(body), "animationCTitle")) {}

void animationCTitle::initAni(std::string_view frame, float wait) {
    text_.setText(frame.empty() ? i18n("common_text_newChapter") : i18n(frame));
    target_.setScale(0.4f);
    target_.setOpacity(0);
    target_.run(engine::sequence(
        {engine::delay(wait), engine::together({engine::scaleTo(0.5f, 1).ease(engine::Ease::BackOut), engine::fadeTo(0.3f, 255)})}));
}
