#include "screens/mainUI/MainUIQueues.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/city.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/mainUI/MainUIMarches.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(MainUIQueues)

namespace {
struct Work {
    int64_t type;  // gQueueTypeDef
    const char* icon;
    const char* filling;
    int64_t bid;          // where it is done, or begun: all buildings wait for the castle
    bool always = false;  // also shown while folded
};
constexpr Work works[] = {
    {gQueueTypeDef::free_build_queue, "icon_hammer", "bar_green", BUILDID::CASTLE, true},
    {gQueueTypeDef::charge_build_queue, "icon_hammer", "bar_green", BUILDID::CASTLE, true},
    {gQueueTypeDef::technology_upgrade_queue, "icon_speed_research", "bar_blue", BUILDID::COLLEGE},
    {gQueueTypeDef::chariot_plant_queue, "icon_infantry", "bar_red", BUILDID::CHARIOT_PLANT},
    {gQueueTypeDef::stables_queue, "icon_cavalry", "bar_red", BUILDID::STABLES},
    {gQueueTypeDef::range_queue, "icon_archer", "bar_red", BUILDID::RANGE},
    {gQueueTypeDef::barracks_queue, "icon_chariot", "bar_red", BUILDID::BARRACKS},
    {gQueueTypeDef::hostpital_queue, "icon_speed_healing", "bar_purple", BUILDID::HOSTPITAL},
    {gQueueTypeDef::construction_drawing, "icon_speed_drawing", "bar_blue", cityBuildConstDef::fixedBuildDef::Mastery},
};
const Work& workOf(int64_t type) { return *std::ranges::find(works, type, &Work::type); }

/// A war's hospital may have a queue of its own.
std::optional<Queue> queueFor(int64_t type) {
    const bool heals = type == gQueueTypeDef::hostpital_queue;
    return VeskDGetCtrl<queueCtrl>().queryQueue(heals ? buildDescribeRead::getQueueType(BUILDID::HOSTPITAL).value_or(type) : type);
}

bool runs(const std::optional<Queue>& queue) { return queue && queue->remaining() > 0; }

bool stands(int64_t bid) {
    if (bid == cityBuildConstDef::fixedBuildDef::Mastery) return VeskDGetCastleLv() >= CASTLE_LV15_LIMITED;
    return VeskDGetCtrl<cityCtrl>().getBuildCount(bid) > 0;
}

/// A camp trains nobody while it is being raised, and the college studies nothing.
bool isBeingRaised(const Work& work) {
    if (work.always || work.bid == BUILDID::HOSTPITAL) return false;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(work.bid);
    return cell && cell->state == BUILD_STATE::UPGRADEING;
}

bool isRentable(int64_t type) { return type == gQueueTypeDef::charge_build_queue && !VeskDGetCtrl<queueCtrl>().getBuilderStay(); }

void goTo(int64_t type) {
    const auto queue = queueFor(type);
    if (!queue && isRentable(type)) return void(VeskDOpenPanel("buildBuyBuilderPanel"));
    if (!queue && workOf(type).bid == BUILDID::CASTLE) return mildGuideManager::starToWork();
    const int64_t bid = queue && queue->data.bid ? queue->data.bid : workOf(type).bid;
    VeskDGotoCityBuild({.bid = bid, .iid = queue && queue->data.iid ? std::optional(queue->data.iid) : std::nullopt});
}
}  // namespace

MainUIQueues::MainUIQueues(engine::Body body) : baseView(furnished(std::move(body), "MainUIQueues")) {
    auto& pattern = child<engine::Button>("Button_queue");
    for (const Work& work : works) {
        auto& button = static_cast<engine::Button&>(node().add(pattern.clone()));
        button.name += "_" + std::to_string(work.type);
        engine::part<engine::Image>(button, "Image_icon").setFrame(work.icon);
        rows_.push_back({work.type, &button, &engine::part<engine::ProgressBar>(button, "ProgressBar_time"),
                         &engine::part<engine::Text>(button, "Text_time")});
        rows_.back().bar->setFrame(work.filling);
        button.onClick([type = work.type] {
            VeskDPlaySound();
            goTo(type);
        });
    }
    pattern.remove();
    fold_.onClick([this] {
        VeskDPlaySound();
        unfold(!unfolded_);
    });
    refresh();
}

void MainUIQueues::onMessageListener() {
    VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED, MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto&) { refresh(); });
}

void MainUIQueues::onEnterOther() {
    VeskDCreateTimerEx(
        id(), [this](float) { refresh(); }, marchWords::tickSeconds);
    refresh();
}

void MainUIQueues::unfold(bool all) {
    unfolded_ = all;
    fold_.setFrames(all ? "arrow_up" : "arrow_down");
    refresh();
}

/// Marches that find no room under the unfolded work stand in a second column beside the city. On the map plates open there: of the work
/// only as much is shown as leaves them room, first what runs.
void MainUIQueues::refresh() {
    constexpr float pitch = 40, column = 144;
    const bool isOnMap = VeskDCurrentSceneShowView("worldMapView"), hasSkills = isOnMap && worldMapDefine::isInAtlantis();
    std::vector<const Row*> shown;
    bool more = false;
    for (const Row& row : rows_) {
        const Work& work = workOf(row.type);
        const bool built = !work.always && !hasSkills && stands(work.bid);
        more |= built;
        if (work.always || (unfolded_ && built)) shown.push_back(&row);
    }
    const auto below = [&] { return -pitch * (float(shown.size()) + (more ? 1.4f : 0.6f)); };
    const auto leavesRoom = [&, foot = footBelow(node())] { return node().toWorld({0, below()}).y - marches_.height() >= foot; };
    if (isOnMap) {
        std::ranges::stable_partition(shown, [](const Row* row) { return workOf(row->type).always || runs(queueFor(row->type)); });
        while (!shown.empty() && !leavesRoom()) shown.pop_back();
    }

    float y = 0;
    for (const Row& row : rows_) {
        row.button->setVisible(std::ranges::count(shown, &row) > 0);
        if (!row.button->visible()) continue;
        row.button->setPosition({row.button->position().x, y -= pitch});
        show(row);
    }
    fold_.setVisible(more);
    fold_.setPosition({fold_.position().x, y - pitch + 4});
    marches_.node().setPosition(marchesAt_ + (leavesRoom() ? engine::Vec2(0, below()) : engine::Vec2(-VeskDFSign(column), 0)));
}

void MainUIQueues::show(const Row& row) {
    const auto queue = queueFor(row.type);
    const bool works = runs(queue);
    const double total = queue ? double(queue->ottime.value_or(queue->totaltime)) : 0;
    row.bar->setPercent(works && total > 0 ? float(100 * (1 - double(queue->remaining()) / total)) : 0);
    const bool isDrawn =
        row.type == gQueueTypeDef::construction_drawing && VeskDGetCtrl<cityCtrl>().getDrawingData().value_or(DrawingRun{}).canReceive;
    const bool isForRent = !queue && isRentable(row.type);
    row.text->setText(works ? VeskDConvertSecondToString(double(queue->remaining()))
                            : i18n(isDrawn                           ? "mainui_text_ready"
                                   : isForRent                       ? "mainui_text_rent"
                                   : isBeingRaised(workOf(row.type)) ? "common_text_056"
                                                                     : "mainui_text_idle"));
}
