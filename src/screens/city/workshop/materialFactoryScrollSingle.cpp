#include "screens/city/workshop/materialFactoryScrollSingle.h"

#include "base/constants/queueTypeDef.h"
#include "base/records/research.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/render/render.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(materialFactoryScrollSingle)

static std::optional<Queue> refineryQueue() { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::stuff_workshop); }

void offerWorkshopSpeedUp(int64_t speedCount) {
    const auto queue = refineryQueue();
    if (!queue) return;
    if (speedCount > 0) VeskDShowSpeedUpBox(*queue, {}, i18n("common_text_2045", {{"count", speedCount}}), {.isMaterialFactory = true});
    else VeskDShowMsgTip(i18n("common_text_2046"));
}

materialFactoryScrollSingle::materialFactoryScrollSingle(engine::Body body)
    : baseView(furnished(std::move(body), "materialFactoryScrollSingle")) {
    VeskDClipCircleImg(ground_, 39);
    frame_.onClick([this] {
        VeskDPlaySound();
        tap_();
    });
    reset();
}

void materialFactoryScrollSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_MATERIAL_FACTORY_TOUCH_MOVE>(this, [this](auto& preview) {
        if (preview.pos == position_) showMaterial(preview.mid, preview.show);
    });
}

void materialFactoryScrollSingle::reset() {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&shade_, &label_, &lock_, &minus_, &ground_, &icon_})
        part->setVisible(false);
    frame_.setFrames("frame_gfyh_tbk2.png");
    icon_.stopActions();
    icon_.setOpacity(255);
    VeskDManagerRemoveTimerByTarget(id());
    tap_ = {};
}

void materialFactoryScrollSingle::initData(const WorkshopSlot& entry, int position, int64_t speedCount) {
    reset();
    position_ = position;
    if (entry.type == MATERIAL_FACTORY_SCROLL_TYPE_LOCK) {
        showShade(100);
        lock_.setVisible(true);
        tap_ = unlock_;
        return;
    }
    if (!entry.mid) return showLabel("herotrain_text_01");
    showMaterial(*entry.mid, true);
    if (entry.type == MATERIAL_FACTORY_SCROLL_TYPE_GRAY) return;
    if (position == 1 && refineryQueue()) {
        tap_ = [speedCount] { offerWorkshopSpeedUp(speedCount); };
        return showWorking();
    }
    minus_.setVisible(true);
    tap_ = [position] { VeskDGetCtrl<stuffWorkshopCtrl>().sendCancelRefinery(position); };
    if (position == 1) return;
    showShade(100);
    showLabel("suit_text_11");
}

void materialFactoryScrollSingle::showMaterial(ItemId mid, bool shown) {
    ground_.setFrame(itemDesRead::getBg(mid));
    icon_.setFrame(itemDesRead::getIcon(mid));
    ground_.setVisible(shown);
    icon_.setVisible(shown);
}

void materialFactoryScrollSingle::showLabel(std::string_view key) {
    label_.setText(i18n(key));
    label_.setVisible(true);
}

void materialFactoryScrollSingle::showShade(float percent) {
    shade_.setPercent(percent);
    shade_.setVisible(true);
}

void materialFactoryScrollSingle::showWorking() {
    frame_.setFrames("frame_gfyh_tbk1.png");
    showLabel("activity_text_05");
    icon_.run(engine::forever(engine::sequence({engine::fadeTo(1, 128), engine::fadeTo(1, 255)})));
    VeskdCreateTimer(id(), [this](float) { showTimeLeft(); });
    showTimeLeft();
}

void materialFactoryScrollSingle::showTimeLeft() {
    const auto queue = refineryQueue();
    const int64_t left = queue ? queue->remaining() : 0;
    showShade(left > 0 ? 100 * float(left) / float(queue->ottime.value_or(queue->totaltime)) : 0);
    if (left <= 0) VeskDManagerRemoveTimerByTarget(id());
}
