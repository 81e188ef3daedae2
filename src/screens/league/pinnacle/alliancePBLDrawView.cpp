#include "screens/league/pinnacle/alliancePBLDrawView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/pinnacle/alliancePBLBigIconNode.h"
#include "screens/league/pinnacle/pinnacleScreens.h"
#include "screens/league/pyramidEye.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(alliancePBLDrawView)

using engine::Node;
using engine::part;
using engine::Text;
using namespace gPinnacleSeasonAllianceState;

namespace {
constexpr auto usualBlock = "frame_jztdfs_sqk.png", ownBlock = "frame_jztdfs_sqk2.png";

/// The light's way over the areas.
struct Sweep {
    float at;  // seconds from the beginning
    int area;
    bool isLit;
};
constexpr Sweep sweep[] = {{0, 1, true},     {0.4f, 3, true}, {0.6f, 1, false}, {0.8f, 5, true}, {1, 3, false}, {1.2f, 7, true},
                           {1.4f, 5, false}, {1.4f, 8, true}, {1.6f, 7, false}, {1.8f, 2, true}, {2, 8, false}, {2.2f, 4, true},
                           {2.4f, 2, false}, {2.6f, 6, true}, {2.8f, 4, false}, {3.2f, 6, false}};
constexpr float revealed = 3.2f, over = 4.7f;

void keepDrawing(Node& screen) {
    for (Node* each : screen.findSeries("Particle_out_", 1, 4)) each->setCull(false);
}
}  // namespace

alliancePBLDrawView::alliancePBLDrawView()
    : basePanel("alliancePBLDrawView"), chooser_(widget<commonDropDownBox>("CCS_commonDropDownBox_sel")) {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramid").setTitle(i18n("pyramid_text_47", {{"num", league.peakSeasonNo()}}));
    widget<alliancePBLBigIconNode>("CCS_alliancePBLBigIconNode_pbl");
    child<Text>("Text_resultTitle").setText(i18n("pyramid_text_39"));
    child<Text>("Text_selTitle").setText(i18n("pyramid_text_52", {{"time", ""}}));
    child<Text>("Text_des").setText(i18n("pyramid_text_54"));
    child<Text>("Text_out").setText(i18n("common_text_3333"));
    child<Text>("Text_lit").setText(i18n("pyramid_text_lit"));
    child("Node_out").setVisible(false);
    own_.setVisible(false);
    pyramidEye::open(child("Node_eye"), child("Sprite_lid_1"), child("Sprite_lid_2"));
    pinnacleScreens::prepareChooser(chooser_, [this](int tag) { onSelDropDownBox(tag); });

    onPress(child<engine::Button>("Button_help"), leagueEntry::showRules);
    onPress(child<engine::Button>("Button_out"), [] { VeskDOpenPanel("alliancePBLMarkView"); });
    onPress(draw_, [this] { btnClickCallBack(); });
    for (int area = 1; area <= areas; ++area) {
        part<Text>(block(area), "Text_area").setText(std::to_string(area));
        onPress(part<engine::Button>(block(area), "Button_group"), [area] { VeskDOpenPanel("alliancePBLDrawListView", {{"area", area}}); });
    }

    initView();
    VeskdCreateTimer(id(), [this](float) { pinnacleScreens::showTimeLeft(child<Text>("Text_time")); });
    if (auto* motion = layoutRoot()->timeline()) motion->play(true);
    keepDrawing(node());
}

void alliancePBLDrawView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this,
                                                                                                             [this](auto&) { initView(); });
}

void alliancePBLDrawView::fitToScreen() {
    constexpr float fullHeight = 1145, besides = 145, content = 1000;
    const float height = getPanelOffsetHeight(), scale = std::min(1.0f, (height - besides) / content);
    Node &centre = child("Node_center"), &ground = child("Node_centerBg");
    const float y = height < fullHeight ? 460 * scale + 25 : 485 + (height - fullHeight) / 2;
    scaleToScreen(centre, scale);
    centre.setPosition({centre.position().x, y});
    ground.setPosition({ground.position().x, y + besides * scale});
    pinnacleScreens::layDesert(node());
}

// --- What it shows

/// Once the season goes on to the finals, their screen takes this one's place.
void alliancePBLDrawView::initView() {
    if (node().inScene() && pyramidClientModule::leagueScreen() != className()) {
        closePanel();
        return pyramidClientModule::popPBLView();
    }
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    seasonState_ = league.pinnacleSeasonState();
    legionList_ = league.getLegionInfoList();
    curlegion_ = ownlegion_ = league.getOwnPBLLegion();
    publicView(true);
    pinnacleScreens::showTimeLeft(child<Text>("Text_time"));
    VeskDCloseLoading(&node());
    pinnacleScreens::showScheduleLink(child<Text>("Text_schedule"),
                                      league.curMatchType() == gPinnacleMatchType::GROUP_MATCH ? "pyramid_text_56" : "pyramid_btn_27");
    updateView();
}

/// The areas and the choice of a legion. They rest while the light runs.
void alliancePBLDrawView::publicView(bool skipUpdateView) {
    if (isRunDraw_) return;
    cleanAllAnimationNode();
    const auto [legions, chosen] = pinnacleScreens::choiceOf(
        legionList_, [](const Legion&) { return true; }, [](const Legion& legion) { return legion.pinnacleArea == 0; });
    chooser_.node().setVisible(!legions.empty());
    draw_.setVisible(!legions.empty());
    if (!legions.empty()) {
        chooser_.setChooseTag(chosen);
        chooser_.refreshData(legions);
        curlegion_ = pinnacleScreens::legionAt(legionList_, chosen);
    }

    const auto own = VeskDGetCtrl<pyramidWarCtrl>().getOwnLegion();
    own_.setVisible(false);
    for (int area = 1; area <= areas; ++area) {
        const bool isOwn = own && own->pinnacleArea == area;
        part<engine::Button>(block(area), "Button_group").setFrames(isOwn ? ownBlock : usualBlock);
        part(block(area), "Image_torch").setVisible(isOwn);
        part(block(area), "Text_area").setColour(isOwn ? engine::Colour::hex(0xfff3d6) : engine::Colour::hex(0x5a2410));
        if (isOwn) own_.setPosition(block(area).position() + engine::Vec2(VeskDFSign(30.0f), 30)), own_.setVisible(true);
    }
    for (const Legion& legion : legionList_)
        if (legion.battleSeasonType == gSeasonType::PINNACLE_SEASON && legion.pinnacleArea > 0) getAnimationNode(legion.pinnacleArea);
    child("Image_lit").setVisible(!shown_.empty());
    child("Node_out").setVisible(ownlegion_.has_value());
    if (!legions.empty() && !skipUpdateView) updateView();
}

void alliancePBLDrawView::updateView() {
    choice_.setVisible(false);
    result_.setVisible(false);
    if (!curlegion_) return;
    switch (curlegion_->pinnacleSeasonAllianceState) {
        case PINNACLE_WAIT_GROUP_AREA:
            return showChosen(true, true);
        case PINNACLE_GROUP_AREA_OK:
            return showChosen(seasonState_ != gPinnacleSeasonState::WAIT_APPLY_NEXT);
        case FINISH:
        case PREPARE:
        case NOT_MATCH:
        case RUNNING:
        case NOT_APPLY:
        case APPLY_ED:
            return showResult();
        default:
            return;
    }
}

void alliancePBLDrawView::showChosen(bool isChoice, bool mayDraw) {
    if (!isChoice) return showResult();
    choice_.setVisible(true);
    setUsable(draw_, mayDraw);
    draw_.setTitle(i18n(mayDraw ? "pyramid_btn_31" : "pyramid_text_53"));
}

void alliancePBLDrawView::showResult() {
    if (!ownlegion_ || ownlegion_->pinnacleArea <= 0) return;
    result_.setVisible(true);
    child<Text>("Text_result")
        .setText(std::to_string(ownlegion_->pinnacleArea) + "--" + pyramidWarltCtrl::getGroupName(ownlegion_->pinnacleBreakoutGroup));
}

void alliancePBLDrawView::onSelDropDownBox(int tag) {
    curlegion_ = pinnacleScreens::legionAt(legionList_, tag);
    updateView();
}

// --- The draw

void alliancePBLDrawView::btnClickCallBack() {
    auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    if (isRunDraw_ || !curlegion_) return;
    if (league.getGroupManagerRank(curlegion_->legionIndex) < 1) return VeskDShowMsgTip(i18n("pyramid_tips_11"));
    league.newDrawGroupPinnacleReq(curlegion_->legionId);
    VeskDShowLoading(&node(), {.isTransparent = true});
    runDrawAction();
}

void alliancePBLDrawView::runDrawAction() {
    isRunDraw_ = true;
    own_.setVisible(false);
    std::vector<engine::Ref<Node>> lights;
    for (int area = 1; area <= areas; ++area) {
        lights.emplace_back(&getAnimationNode(area))->setVisible(false);
        part(block(area), "Image_torch").setVisible(true);
        part(block(area), "Text_area").setColour({});
        part<engine::Button>(block(area), "Button_group").setFrames(usualBlock);
    }
    std::vector<engine::Action> steps;
    float now = 0;
    const auto at = [&](float time, engine::Fn<> fn) {
        steps.push_back(engine::delay(time - std::exchange(now, time)));
        steps.push_back(engine::call(std::move(fn)));
    };
    for (const Sweep& step : sweep) at(step.at, [light = lights[size_t(step.area) - 1], isLit = step.isLit] { light->setVisible(isLit); });
    at(revealed, [this, lights, index = curlegion_->legionIndex] {
        const auto legion = pinnacleScreens::legionAt(legionList_, index);
        if (!legion || legion->pinnacleArea < 1 || legion->pinnacleArea > areas) return;
        Node& light = *lights[size_t(legion->pinnacleArea) - 1];
        light.setVisible(true);
        part(light, "Sprite_light").setVisible(true);
    });
    at(over, [this] {
        isRunDraw_ = false;
        publicView();
    });
    blocks_.run(engine::sequence(std::move(steps)));
}

Node& alliancePBLDrawView::getAnimationNode(int area) {
    if (spare_.empty()) {
        const auto made = engine::loadLayout("animationPBLDrawNode");
        if (auto* motion = made->timeline()) motion->play(true);
        blocks_.add(made, 1);
        spare_.push_back(made);
    }
    shown_.push_back(spare_.back());
    spare_.pop_back();
    Node& mark = *shown_.back();
    mark.setPosition(block(area).position() + engine::Vec2(-1, 2));
    mark.setVisible(true);
    part(mark, "Sprite_light").setVisible(false);
    return mark;
}

void alliancePBLDrawView::cleanAllAnimationNode() {
    for (auto& mark : shown_) {
        mark->setVisible(false);
        spare_.push_back(std::move(mark));
    }
    shown_.clear();
}
