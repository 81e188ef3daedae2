#include "screens/city/construction/buildCreateSingle.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/publicRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildCreateSingle)

bool BuildNeed::isMet() const {
    return std::visit(
        [](const auto& entry) {
            if constexpr (requires { entry.isreach; }) return entry.isreach;
            else return false;
        },
        singleData);
}

buildCreateSingle::buildCreateSingle(engine::Body body) : baseView(furnished(std::move(body), "buildCreateSingle")) {
    btnJump.onClick([this] {
        VeskDPlaySound();
        const BuildNeed need = need_;  // the row may go while its owner answers
        handler_(need);
    });
}

void buildCreateSingle::initData(BuildNeed need) {
    need_ = std::move(need);
    VeskDManagerRemoveTimer(id(), timer_);
    before_.setVisible(false);
    btnJump.setFrames("btn_blue");
    isConditionMet(need_.isMet());
    switch (need_.singleType) {
        case BUILD_CONDITION_TYPE_BUILD:
            return showLevel(need_.as<Requirement::Building>());
        case BUILD_CONDITION_TYPE_STAR:
            return showStar(need_.as<Requirement::Star>());
        case BUILD_CONDITION_TYPE_TIME:
            return showQueue(need_.as<Queue>());
        case BUILD_CONDITION_TYPE_RES: {
            const auto& resource = need_.as<Requirement::Resource>();
            btnJump.setTitle(i18n("common_text_337"));
            setIcon(publicRead::getIcon(resource.resid));
            return showAmount(formatnumberthousands(resource.rescount), resource.original, resource.rescount);
        }
        case BUILD_CONDITION_TYPE_NEBULATOWER:
            btnJump.setTitle(i18n("common_text_477"));
            setIcon("icon_xyqy_xyt.png");
            return text_.setText(
                i18n("common_text_334", {{"name", i18n("nebula_war_text_0152")}, {"lv", need_.as<Requirement::NebulaTower>().needlv}}));
        default:
            return showTool(need_.as<Requirement::Tool>());
    }
}

void buildCreateSingle::isConditionMet(bool met) {
    isMet_ = met;
    state_.setFrame(met ? "icon_yes.png" : "icon_no.png");
    text_.setColour(met ? COLOR3::WHITE : COLOR3::RED);
    btnJump.setVisible(!met);
}

void buildCreateSingle::setIcon(std::string_view frame) { icon_.setFrame(frame); }

/// Where an offer lowers the amount, the old one stands struck through behind it.
void buildCreateSingle::showAmount(std::string text, int64_t original, int64_t now) {
    text_.setText(text);
    before_.setVisible(original > now);
    if (!before_.visible()) return;
    if (isMet_) text_.setColour(COLOR3::GREEN);
    before_.setText(formatnumberthousands(original));
    text_.setFit(engine::Fit::Natural, {});
    VeskDAlignNodeArray(std::array<engine::Node*, 2>{&text_, &before_}, VeskDFIsRA(), 14);
}

void buildCreateSingle::showTool(const Requirement::Tool& tool) {
    btnJump.setTitle(i18n("common_text_337"));
    setIcon(publicRead::getIcon(tool.toolid));
    showAmount(
        publicRead::getName(tool.toolid) + "   " + formatnumberthousands(tool.curcount) + "/" + formatnumberthousands(tool.toolcount),
        tool.original, tool.toolcount);
}

void buildCreateSingle::showLevel(const Requirement::Building& building) {
    btnJump.setTitle(i18n("common_text_382"));
    setIcon(buildDescribeRead::getIcon(building.bid));
    if (building.bid == BUILDID::MIRACLE && building.blv == CASTLE_MAXLV_NOWAR) text_.setText(i18n("common_text_2007"));
    else text_.setText(buildDescribeRead::getNameAndLevel(building.bid, building.blv));
}

void buildCreateSingle::showStar(const Requirement::Star& star) {
    btnJump.setTitle(i18n("common_text_382"));
    setIcon(buildDescribeRead::getIcon(star.bid));
    if (star.bid == BUILDID::STAR_BRAVE_STATUE) text_.setText(buildDescribeRead::getStatueNeed(star.starLv));
    else text_.setText(buildDescribeRead::getName(star.bid) + " " + i18n("Glory_text_24", {{"lv", star.starLv}}));
}

static std::string workOf(const Queue& queue) {
    const std::string name = buildDescribeRead::getName(queue.data.bid);
    if (queue.qtype == gQueueTypeDef::build_star_queue || queue.qtype == gQueueTypeDef::build_star_queue_privilege)
        return i18n("Glory_text_13", {{"bulid", name}});
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(queue.data.bid, queue.data.iid);
    const int state = cell && queue.qtype != gQueueTypeDef::build_mastery ? cell->state : BUILD_STATE::NORMAL;
    const bool builds = state == BUILD_STATE::BUILDING, demolishes = state == BUILD_STATE::DEMOLISHING;
    return i18n(builds ? "common_text_753" : demolishes ? "common_text_754" : "common_text_755", {{"name", name}});
}

/// In one line where there is room for it.
void buildCreateSingle::showCountdown(const std::string& work, const std::string& time) {
    constexpr float room = 230, usual = 20, small = 16;
    engine::TextStyle style = text_.style();
    style.size = usual;
    const bool fits = engine::layoutText(work + " " + time, style)->size().w <= room;
    style.size = fits ? usual : small;
    text_.setStyle(style);
    text_.setText(work + (fits ? " " : "\n") + time);
}

void buildCreateSingle::showQueue(const Queue& queue) {
    setIcon(queue.qtype == gQueueTypeDef::build_mastery ? "icon_tiny_paper.png" : "icon_hourglass.png");
    const auto tick = [this, queue] {
        const bool free = queueCtrl::isFree(queue);
        btnJump.setTitle(i18n(free ? "common_text_049" : "common_text_018"));
        btnJump.setFrames(free ? "btn_green" : "btn_red");
        showCountdown(workOf(queue), VeskDConvertSecondToString(double(std::max<int64_t>(0, queue.remaining()))));
    };
    tick();
    timer_ = VeskdCreateTimer(id(), [this, queue, tick](float) {
        tick();
        if (queue.remaining() > 0) return;
        VeskDManagerRemoveTimer(id(), timer_);
        handler_(BuildNeed(need_));
    });
}

std::vector<engine::Ref<buildCreateSingle>> listNeeds(engine::ScrollView& list, const BuildNeeds& needs,
                                                      const buildCreateSingle::Handler& handler) {
    for (const auto& child : std::vector(list.content().children()))
        if (child->attached<buildCreateSingle>()) child->remove();  // a hand that points there stays
    std::vector<engine::Ref<buildCreateSingle>> rows;
    for (const BuildNeed& need : needs) {
        auto row = engine::create<buildCreateSingle>();
        row->initData(need);
        row->setBtnCallBcak(handler);
        rows.push_back(row);
    }
    constexpr size_t fits = 5;
    constexpr float closer = 0.94f;  // the edge of a sixth one tells that there are more
    const float height = buildCreateSingle::height * (rows.size() > fits ? closer : 1);
    list.setContentSize({list.size().w, height * float(rows.size())}, engine::ScrollView::Hold::Top);
    list.setBounce(list.contentSize().h > list.size().h);
    float top = list.contentSize().h;
    for (const auto& row : rows) {
        list.content().add(row);
        row->node().setPosition({(list.size().w - row->node().size().w) / 2, top -= height});
    }
    return rows;
}
