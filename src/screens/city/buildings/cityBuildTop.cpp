/*
 * Builds a bubble from the pieces listed for its type and lets its owner change text, icon and
 * background afterwards. initWithTopType() must come first, as those three setters look their
 * piece up by name and do nothing when the bubble has none. Timed removal runs as actions on the
 * node, while startTimer() drives updateTime() separately.
 */
#include "screens/city/buildings/cityBuildTop.h"

#include "base/records/mainCity.h"
#include "engine/dev/log.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"
#include "ui/timers.h"

using engine::Node;
using engine::Vec2;

void cityBuildTop::initWithTopType(int type, const ViewNodes& groups, Vec2 at, bool autoDelete) {
    topType = type, viewNodes = groups, basePos = at;
    loadViewByTopType();
    if (autoDelete) setAutoDelete();
}

void cityBuildTop::loadViewByTopType() {
    tblNodeRelyOn.clear();
    const ViewCfg* view = cityBuildViewDef::getBuildTopCfg(topType);
    if (!view || view->baseView.empty())
        return engine::log(engine::LogLevel::Warning, "city", "nothing says how bubble " + std::to_string(topType) + " looks");
    if (viewNodes.empty()) return;
    for (const ViewItem& item : view->baseView) cityBuildFunction::loadNodeForParent(*this, cityBuildNodeCreator::createNode(item), item);
}

void cityBuildTop::setBasePos(Vec2 at) {
    basePos = at;
    udpateViewWithBasePos();
}

void cityBuildTop::setTipText(std::string_view text) {
    if (auto* label = getNode<engine::Text>("textTip")) label->setText(text);
}

void cityBuildTop::setIcon(std::string_view frame, std::optional<engine::Size> size, std::optional<Vec2> at) {
    auto* icon = getNode<engine::Sprite>("imgIcon");
    if (!icon) return;
    // The frame comes first because the scale is worked out from the icon's size: a 50 by 100
    // frame asked to fill 100 by 100 gets scales 2 and 1.
    icon->setFrame(frame);
    if (size) icon->setScale({size->w / icon->size().w, size->h / icon->size().h});
    if (at) icon->setPosition(*at);
}

void cityBuildTop::setImgBg(std::string_view frame) {
    if (auto* background = getNode<engine::Sprite>("imgBg")) background->setFrame(frame);
}

void cityBuildTop::setAutoDelete() {
    // Dropping earlier actions restarts the nine seconds on a repeated call, and also cancels a
    // pending setAutoNpcRemove().
    node().stopActions();
    node().run(engine::sequence({engine::delay(9), engine::removeSelf()}));
}

void cityBuildTop::setAutoNpcRemove(float delay, engine::Fn<> callback) {
    node().run(engine::sequence({engine::delay(delay), engine::call([this, callback] {
                                     stopTimer();
                                     // buildInfo is read when the delay ends, so setBuildInfo()
                                     // may still follow the call that started it.
                                     VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP{buildInfo.bid, buildInfo.bIndex});
                                     callback();
                                 })}));
}

void cityBuildTop::startTimer() {
    // Only one key is kept, so an earlier timer left running would be out of stopTimer()'s reach.
    stopTimer();
    timerKey = VeskDCreateTimerEx(
        id(), [this](float) { updateTime(); }, 0.02f);
}
void cityBuildTop::stopTimer() { VeskDManagerRemoveTimer(id(), std::exchange(timerKey, 0)); }
