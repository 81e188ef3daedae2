#include "screens/masteries/masteryDrawView.h"

#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "base/records/effects.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/mesh/mesh.h"
#include "engine/scene/part.h"
#include "screens/items/bagView.h"
#include "screens/masteries/materialsListView.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/periods.h"
#include "state/masteries/masteries.h"
#include "state/queues/queueCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(masteryDrawView)

using engine::part;
using engine::Text;

namespace {
std::string extraDrawings(int64_t count) { return "(+" + std::to_string(count) + ")"; }

/// Lets a label count from what it last showed.
void countOn(Text& label, int64_t& shown, int64_t to, float seconds, engine::Fn<int64_t> write) {
    commonScoreLabel& counter = VeskDCreateScoreLabel(label);
    counter.setUpdateHandler(std::move(write));
    counter.runScoreAnimation(std::exchange(shown, to), to, seconds);
}

void showDrawingBonus(Text& label, int64_t& shownPercent, int64_t perMille) {
    label.setColour(perMille > 0 ? colours::good : colours::cream);
    countOn(label, shownPercent, perMille / 10, 0.5f, [&label](int64_t percent) { label.setText("+" + std::to_string(percent) + "%"); });
}

void refreshWidgetCount(engine::Node& page, const DrawingRun& run) {
    const int64_t base = drawingRead::getDuration(run.index).base;
    const auto* drawings = findIn(run.reward, DRAWING_ITEM_ID, &ItemStack::id);
    const int64_t extra = (drawings ? drawings->count : 0) - base;
    part<Text>(page, "Text_base").setText(std::to_string(base));
    part<Text>(page, "Text_extra").setText(extraDrawings(extra));
    part(page, "Text_extra").setVisible(extra > 0);
    VeskDToCenter(part(page, "Node_count"), 10, VeskDFIsRA());
}

void offerToolShop(const engine::WeakRef<masteryDrawView>& asker, ItemId tool) {
    VeskDShowMsgBox(i18n("common_text_2086"), i18n("common_text_204"), {}, [asker, tool](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        if (asker.get()) VeskDRemoveAllAfterPanelFromManager(asker.get(), true);  // a list of tools would keep its old counts
        const auto shop = engine::create<bagView>();
        shop->initShowBtn(false);
        shop->shopViewJump(tool);
        shop->show();
    });
}
}  // namespace

masteryDrawView::masteryDrawView() : basePanel("masteryDrawView") {
    auto& title = widget<commonFramTitle>("CCS_commonFramTitle_build");
    title.setTitle(i18n("drawing_text_01"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        userSDKManager::showFAQSection(gSDKDef::FAQSectionType::MASTERY_DRAW.forChannel(userSDKManager::getChannel()));
    });
    child<Text>("Text_top").setText(i18n("drawing_text_14") + " " + i18n("drawing_text_15"));
    child<engine::Button>("Button_draw").onClick([this] { start(); });
    child<engine::Button>("Button_cancel").onClick([this] { cancel(); });
    child<engine::Button>("Button_receive").onClick([this] { receive(); });
    initChoices();
    refreshState();
    isHideCurrentSceneView = state != DRAWING_STATE::READY;
    if (state == DRAWING_STATE::READY) showEnterAction();
}

/// The desk takes what a higher screen has more, and what lies on it grows; the choices stay near the thumb. Under the tools a plan shows
/// where it has room.
void masteryDrawView::fitToScreen() {
    constexpr float lowest = 960, largest = 1.4f, down = 0.4f, middle = 130, margin = 70, smallestPlan = 80, planRatio = 1.21f;
    constexpr engine::Size desk{600, 380}, sheet{380, 310};
    const float height = engine::screenSize().h, more = std::max(0.f, height - lowest), scale = std::min(largest, 1 + more / sheet.h);
    part(node(), "Text_top").setVisible(height >= lowest);
    const float deskHeight = desk.h + (0.5f + down) * more, place = middle + (0.5f - down) / 2 * more;
    child("Image_desk").setSize({desk.w, deskHeight});
    child("Image_sheet").setSize({sheet.w * scale, deskHeight - margin});
    for (const char* board : {"Image_desk", "Image_sheet"}) child(board).setPosition({0, place});

    for (engine::Node* page : {&ready_, &drawing_, &finish_}) page->setPosition({0, -down * more});
    const float onPage = place + down * more, room = deskHeight - margin - sheet.h * scale, plan = room < smallestPlan ? 0 : room;
    for (const char* onBoard : {"Node_tools", "Node_sketching", "Node_finished"}) {
        child(onBoard).setPosition({0, onPage});
        child(onBoard).setScale(scale);
    }
    child("Node_tools").setPosition({0, onPage + plan / 2});
    child("icon_pen").setPosition({child("icon_pen").position().x, onPage + plan / 2});
    engine::Node& palace = child("Image_plan");
    palace.setVisible(plan > 0);
    palace.setSize({plan * planRatio, plan});
    palace.setPosition({0, onPage - sheet.h * scale / 2});
}

void masteryDrawView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_MASTERY_DRAWING_VIEW>(this, [this](auto&) { msgUpdateView(); });
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) {
        if (state == DRAWING_STATE::READY) refreshFinalCount();
    });
}

void masteryDrawView::endShow() {
    if (!VeskDGetCtrl<cityCtrl>().hasEverDrawn()) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::MASTERY_DRAW);
}

engine::Node* masteryDrawView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "checkBox" && itemName != "Button_draw" && itemName != "Button_receive") return nullptr;
    engine::Node* target = node().find(itemName == "checkBox" ? "CheckBox_4" : itemName);
    return target && target->visibleInScene() ? target : nullptr;
}

masteryDrawView::DRAWING_STATE masteryDrawView::getDrawState() {
    const auto run = VeskDGetCtrl<cityCtrl>().getDrawingData();
    if (!run) return DRAWING_STATE::READY;
    return run->canReceive ? DRAWING_STATE::FINISH : DRAWING_STATE::DRAWING;
}

void masteryDrawView::msgUpdateView() {
    VeskDCloseLoading(&node());
    VeskDRemoveAllAfterPanelFromManager(this, true);
    const DRAWING_STATE before = state;
    refreshState();
    if (before == DRAWING_STATE::DRAWING && state == DRAWING_STATE::READY) VeskDShowMsgTip(i18n("drawing_text_12"));
}

void masteryDrawView::refreshState() {
    using enum DRAWING_STATE;
    state = getDrawState();
    ready_.setVisible(state == READY);
    drawing_.setVisible(state == DRAWING);
    finish_.setVisible(state == FINISH);
    if (state != DRAWING) removePenAction();
    if (state == READY) return chooseDuration(1);
    for (size_t slot = 0; slot < tools_.size(); ++slot) putTool(slot, 0);
    const DrawingRun run = *VeskDGetCtrl<cityCtrl>().getDrawingData();
    if (state == DRAWING) showRun(run);
    else showResult(run);
}

/// The hall closes in over the city, the desk comes down, and the title bar drops in last.
void masteryDrawView::showEnterAction() {
    using namespace engine;
    constexpr float frame = 1.f / 90;
    const auto settle = [](Node& thing, float from, float wait, float shrinking, float fading) {
        thing.setScale(from);
        thing.setOpacity(0);
        thing.run(sequence({delay(wait * frame), together({scaleTo(shrinking * frame, 1.f), fadeTo(fading * frame, 255)})}));
    };
    const auto comeFrom = [](Node& thing, Vec2 away, Action motion) {
        thing.setPosition(thing.position() + away);
        thing.run(std::move(motion));
    };
    settle(child("Center_Size_Image_1"), 1.5f, 0, 42, 15);
    settle(child("Center_Node"), 1.8f, 13, 32, 14);
    settle(child("Text_top"), 1, 32, 0, 14);
    for (const char* name : {"Sprite_left", "Sprite_right"}) {
        Node& ornament = child(name);
        const Vec2 away{ornament.position().x < screenSize().w / 2 ? -80 : 80, -130};
        comeFrom(ornament, away, sequence({delay(20 * frame), moveBy(32 * frame, -away)}));
    }
    comeFrom(child("CCS_commonFramTitle_build"), {0, 94},
             sequence({delay(32 * frame), moveBy(15 * frame, {0, -98}), moveBy(18 * frame, {0, 4})}));
    node().run(sequence({delay(15 * frame), call([this] {
                             isHideCurrentSceneView = true;
                             VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = true, .isHideMainUI = true}, &node());
                         })}));
}

// --- Before a run

void masteryDrawView::initChoices() {
    for (int index = 1; index <= drawingRead::durations; ++index) {
        auto& box = child<engine::Button>("CheckBox_" + std::to_string(index));
        box.setTitle(i18n("drawing_text_04", {{"num", (drawingRead::getDuration(index).time + span::hour - 1) / span::hour}}));
        box.onClick([this, index] {
            VeskDPlaySound();
            chooseDuration(index);
        });
    }
    for (size_t slot = 0; slot < tools_.size(); ++slot) {
        engine::Node& place = child("Node_add_" + std::to_string(slot + 1));
        part<engine::Button>(place, "Button_add").onClick([this, slot] { onClick_add(slot); });
        part<engine::Button>(place, "Button_remove").onClick([this, slot] { putTool(slot, 0); });
    }
}

void masteryDrawView::chooseDuration(int index) {
    curCheckIndex = index;
    part(ready_, "Image_select").setPosition(part(ready_, "CheckBox_" + std::to_string(index)).position());
    refreshFinalCount();
}

std::map<ItemId, int64_t> masteryDrawView::costItems() const {
    std::map<ItemId, int64_t> slotsHolding;
    for (const ItemId tool : tools_)
        if (tool) ++slotsHolding[tool];
    return slotsHolding;
}

void masteryDrawView::onClick_add(size_t slot) {
    VeskDPlaySound();
    VeskDRemoveAllAfterPanelFromManager(this, true);
    std::vector<ItemStack> available;
    for (const ItemId tool : SPEED_ITEM_ID_LIST)
        available.push_back({tool, VeskDGetCtrl<backpackCtrl>().getItemCount(tool) - std::ranges::count(tools_, tool)});
    if (std::ranges::none_of(available, [](const ItemStack& tool) { return tool.count > 0; }))
        return offerToolShop(this, SPEED_ITEM_ID_LIST[0]);

    const auto list = engine::create<materialsListView>();
    list->initData(available, part(ready_, "Node_add_" + std::to_string(slot + 1)));
    list->setTitle(i18n("drawing_text_18"));
    const engine::WeakRef<masteryDrawView> weak = this;
    list->setJumpHandle([weak](ItemId tool) { offerToolShop(weak, tool); });
    list->setHandle([weak, slot](ItemId tool, materialsListView& chooser) {
        chooser.closePanel();
        if (auto* self = weak.get()) self->putTool(slot, tool);
    });
    list->show();
}

void masteryDrawView::putTool(size_t slot, ItemId tool) {
    tools_[slot] = tool;
    engine::Node& place = part(ready_, "Node_add_" + std::to_string(slot + 1));
    auto& cell = part(place, "materialsListSingle").attach<materialsListSingle>();
    if (tool) cell.initMaterialSingle({tool, 1});
    cell.node().setVisible(tool != 0);
    part(place, "Button_remove").setVisible(tool != 0);
    refreshFinalCount();
}

void masteryDrawView::refreshFinalCount() {
    const int64_t masteryAddBuff = ownEffect(drawingOutputEffect()), itemAddBuff = drawingRead::getToolBonus(costItems());
    showDrawingBonus(part<Text>(ready_, "Text_toolBonus"), shown_.toolPercent, itemAddBuff);
    showDrawingBonus(part<Text>(ready_, "Text_masteryBonus"), shown_.masteryPercent, masteryAddBuff);

    const int64_t base = drawingRead::getDuration(curCheckIndex).base;
    const int64_t extra = drawingRead::getOutput(base, masteryAddBuff, itemAddBuff) - base;
    engine::Node& row = part(ready_, "Node_count");
    Text &baseLabel = part<Text>(row, "Text_base"), &extraLabel = part<Text>(row, "Text_extra");
    const auto write = [&row](Text& label, const std::string& text) {
        label.setText(text);
        VeskDToCenter(row, 10, VeskDFIsRA());
    };
    extraLabel.setVisible(extra > 0);
    countOn(baseLabel, shown_.base, base, 0.5f, [write, &baseLabel](int64_t count) { write(baseLabel, std::to_string(count)); });
    countOn(extraLabel, shown_.extra, extra, 0.2f, [write, &extraLabel](int64_t count) { write(extraLabel, extraDrawings(count)); });
}

void masteryDrawView::start() {
    VeskDPlaySound();
    VeskDGetCtrl<cityCtrl>().sendReqMasteryDrawStart(drawingRead::getDuration(curCheckIndex).time, costItems());
    VeskDShowLoading(&node());
}

// --- During and after it

void masteryDrawView::showRun(const DrawingRun& run) {
    part(drawing_, "Text_des").setVisible(run.isCostItem);
    refreshWidgetCount(drawing_, run);
    showPenAction();
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::construction_drawing);
    if (!queue) return;
    const double total = double(queue->ottime.value_or(queue->totaltime));
    auto& bar = part(drawing_, "CCS_commonProgressBar_time").attach<commonProgressBar>();
    bar.setProgressDate({total, total - double(queue->remaining())});
    timerLabel& countdown = VeskDCreateTimerLabel(part<Text>(bar.node(), "Text_time"));
    countdown.setTimeUpdateListener([&bar, &countdown, total](double left) {
        bar.updateData(total - left);
        countdown.setString(VeskDConvertSecondToString(left));  // the bar has written its numbers there
    });
    countdown.beginTime(double(queue->remaining()));
}

static constexpr float sketchFaintest = 0.3f, sketchStrongest = 0.8f;

void masteryDrawView::showPenAction() {
    if (sketch_) return;
    sketch_ = engine::MeshNode::load("huizhijzpic_meshData", "huizhijzpic_shader", "huizhijzpic_param");
    sketch_->setScale({0.12911649f, -0.2171967f});
    sketch_->setBlend(engine::Blend::Straight);
    part(drawing_, "Node_sketch").add(sketch_);
    const auto pen = engine::Figure::load("huizhi");
    pen->play("animation", true);
    part(drawing_, "Node_pen").add(pen_ = pen);
    appear_ = 0.9f;
    alpha_ = sketchFaintest;
    sketchTimer_ = VeskdCreateTimer(
        id(), [this](float seconds) { updateTime(seconds); }, true);
}

/// The picture draws itself in and grows stronger, each in a cycle of its own.
void masteryDrawView::updateTime(float seconds) {
    constexpr float cycle = 12;
    if ((appear_ -= seconds / cycle) < 0) appear_ = 1;
    if ((alpha_ += (sketchStrongest - sketchFaintest) * seconds / cycle) > sketchStrongest) alpha_ = sketchFaintest;
    auto& sketch = static_cast<engine::MeshNode&>(*sketch_);
    sketch.set("_appear", appear_);
    sketch.set("_alpha", alpha_);
}

void masteryDrawView::removePenAction() {
    if (!sketch_) return;
    VeskDManagerRemoveTimer(id(), sketchTimer_);
    std::exchange(sketch_, nullptr)->remove();
    std::exchange(pen_, nullptr)->remove();
}

/// The longer the run was, the more layers of light lie behind its picture.
void masteryDrawView::showResult(const DrawingRun& run) {
    refreshWidgetCount(finish_, run);
    part<engine::Sprite>(finish_, "Sprite_item").setFrame("frame_hzjzt_0" + std::to_string(run.index + 1) + ".png");
    for (int layer = 1; layer <= drawingRead::durations; ++layer) {
        const std::string number = std::to_string(layer);
        part(finish_, "dh_hzjianzao_0" + number + "_" + number).setVisible(layer > drawingRead::durations - run.index);
    }
}

void masteryDrawView::cancel() {
    VeskDPlaySound();
    VeskDShowMsgBox(i18n("drawing_text_11"), i18n("common_text_054"), {},
                    [weak = engine::WeakRef<masteryDrawView>(this)](int answer, commonPromptBox&) {
                        auto* self = weak.get();
                        if (answer != MSGBOX_CALLBACK_YES || !self) return;
                        VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::construction_drawing);
                        VeskDShowLoading(&self->node());
                    })
        .onlyWhile([] { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::construction_drawing).has_value(); },
                   "common_text_nothingToStop");
}

void masteryDrawView::receive() {
    VeskDPlaySound();
    VeskDGetCtrl<cityCtrl>().sendReqMasteryDrawReceive();
    VeskDShowLoading(&node());
}
