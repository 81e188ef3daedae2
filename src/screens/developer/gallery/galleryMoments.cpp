/*
 * Supplies three sections: things that move or count by themselves, item cells that react to a
 * touch, and a button for each dialog. The helpers at the top each wrap one widget in a node of
 * known size, because these widgets need a parent, a clip or a certain position before they can be
 * shown. Timers and moving text start while the section is built, whereas a dialog is opened only
 * by a tap on its button.
 */
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/developer/gallery/galleryExhibits.h"
#include "ui/animations/animationNPC.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/scrollLabel.h"
#include "ui/widgets/timerLabelActivity.h"

using engine::create, engine::Node, engine::Ref, engine::Size;
using namespace exhibits;

/// Longer than its place, so that it moves.
static Exhibit runningLine(Size room) {
    const auto place = create<engine::Panel>();
    place->setSize(room);
    // Clipping hides the part of the line that has moved past the edge; without it the words would
    // run over the neighbouring exhibits.
    place->setClip(true);
    Node& words = place->add(exhibits::text(i18n("res_des_1002"), {.size = 19}).node);
    words.setPosition({room.w / 2, room.h / 2});
    // The cast holds because exhibits::text() supplies a text node. The width of the place is
    // passed on, as the label cannot tell it from the text alone.
    VeskDCreateScrollLabel(static_cast<engine::Text&>(words), room.w, 40);
    return {"scrollLabel", place, room};
}

static Exhibit waiting(bool isShadow) {
    const auto place = create<engine::Panel>();
    place->setSize({180, 120});
    place->setBackground(engine::Colour::hex(0x0a0d30), 120);
    // The loading sign is shown on this small panel instead of a whole screen. moments() calls
    // this twice, so that both values of isShadow can be compared.
    create<commonLoading>()->showLoading(*place, 0, false, 600, isShadow);
    return {"commonLoading", place, place->size()};
}

/// It stands by its upper corner.
static Exhibit itemTip() {
    const auto shown = create<commonItemTips>();
    // The data goes in first, because the background is measured two lines below and its size
    // depends on the content.
    shown->initData(510103, 8);
    const auto place = create<Node>();
    place->setSize(shown->getBgSize());
    // The y is the full height, so the tip hangs down from the upper edge of its place. The x goes
    // through VeskDFPosX, which allows for the mirrored layout.
    shown->node().setPosition({VeskDFPosX(place->size().w, place->size().w), place->size().h});
    place->add(shown);
    return {"commonItemTips", place, place->size()};
}

static Exhibit figure() {
    constexpr Size room{120, 180};
    const auto place = create<Node>();
    place->setSize(room);
    const auto shown = create<animationNPC>();
    shown->setNPCScale(0.4f);
    // Puts the figure at the middle of the lower edge, here (60, 0), so that it stands on the
    // floor of its room.
    shown->setNPCPosition(engine::Vec2{room.w / 2, 0});
    place->add(shown);
    return {"animationNPC", place, room};
}

/// What counts, runs or waits.
Exhibits exhibits::moments() {
    const auto counting = exhibits::text("", {.size = 20, .bold = true, .outline = 1.4f}).node;
    auto& counter = VeskDCreateTimerLabel(static_cast<engine::Text&>(*counting));
    // The wording is set before the count begins, so that the first time shown already has its
    // sentence around it.
    counter.setTimeLast([](const std::string& time, double) { return i18n("common_text_saves", {{"time", time}}); });
    counter.beginTime(5025);
    return {
        {"timerLabel", counting, {180, 30}},
        widget<timerLabelActivity>([](timerLabelActivity& timer) { timer.beginTime(200000); }),
        runningLine({190, 30}),
        waiting(false),
        waiting(true),
        itemTip(),
        figure(),
    };
}

static Exhibit tappable(std::string_view name, ItemId item, const std::function<void(commonBtnInstance&)>& set) {
    const auto cell = create<commonItems>();
    cell->initData({item, 3});
    // Adds the press behaviour to the node of an ordinary item cell, so one node carries both. The
    // callback then sets the one behaviour that the exhibit is named after, and runs before this
    // function returns.
    auto& button = cell->node().attach<commonBtnInstance>();
    set(button);
    return {std::string(name), &cell->node(), cell->node().size()};
}

/// Touch them: what a press may do.
Exhibits exhibits::touches() {
    // One handler serves both the short and the long press, so the same message proves that either
    // has arrived.
    const auto tip = [](Node&, engine::Phase, ItemId) { VeskDShowMsgTip(i18n("common_text_inTheBag")); };
    return {
        tappable("setItemInfo", 510104, [](commonBtnInstance& button) { button.setItemInfo(510104, 3); }),
        tappable("setHandle", 300103, [&](commonBtnInstance& button) { button.setHandle(tip), button.openClickActSwitch(); }),
        tappable("setLongHandle", 500301, [&](commonBtnInstance& button) { button.setLongHandle(tip); }),
    };
}

static std::vector<std::string_view> namesOfDialogs() {
    // These two come first and are listed by hand; the rest are the registered screens that are
    // marked as dialogs. findView must know every registered name, as its result is used without a
    // check.
    std::vector<std::string_view> names = {"animationGainItem", "animationMailGainItems"};
    for (const std::string_view name : registeredScreens())
        if (findView(name)->isDialog) names.push_back(name);
    return names;
}

/// Each is one tap away.
Exhibits exhibits::dialogs() {
    Exhibits all;
    for (const std::string_view name : namesOfDialogs()) {
        const auto opens = create<engine::Button>();
        opens->setFrames("btn_blue");
        opens->setSize({290, 46});
        opens->title().setStyle({.size = 17, .align = engine::Align::Centre, .font = "heading", .bold = true, .outline = 1.4f});
        opens->setTitle(name);
        // The handler keeps a view of the name and not a copy, so the characters must live as long
        // as the button. The two literals do, and the registered names have to as well.
        opens->onClick([name] { VeskDOpenPanel(name); });
        all.push_back({"", opens, opens->size()});
    }
    return all;
}
