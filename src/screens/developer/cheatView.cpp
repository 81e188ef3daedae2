/*
 * Builds the developer console: input rows and a grid of buttons in a scroll view, and forms that
 * slide in from below. The constructor adds the rows from top to bottom, and their order matters,
 * since each places itself by totalHeight_, which endRow and the grid move on. Buttons of the rows
 * pass the typed text to the console's commands, while those of the grid look up their action by
 * name. A form is shown or hidden through toggleForm, which flips the flag it is given and moves
 * the form to match.
 */
#include "screens/developer/cheatView.h"

#include <fmt/format.h>

#include <charconv>

#include "base/records/player.h"
#include "base/text/colours.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "engine/time/clock.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatTables.h"
#include "screens/developer/dropBoxes.h"
#include "state/alliance/allianceMgr.h"
#include "state/developer/cheatCtrl.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(cheatView)

using engine::Vec2;

namespace {
constexpr int columns = 3;
constexpr float left = 100, columnWidth = 220;  // the middle of the first column, and from one to the next
// Columns 0, 1 and 2 have their middles at 100, 320 and 540.
constexpr float columnX(int column) { return left + columnWidth * float(column); }

// Without a legion of one's own the gid reads 0.
std::string whoAmI() {
    const auto legion = VeskDGetCtrl<pyramidWarCtrl>().getOwnLegion();
    const auto& alliances = VeskDGetCtrl<allianceMgr>();
    return fmt::format("真实UID:{},aid:{},tid{},kid:{},gid:{}", gametop::getPlayerID(), alliances.getOwnAid(), alliances.getOwnTeamID(),
                       gametop::getMapID(), legion ? legion->legionId : 0);
}

void hideInterface() { VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = false, .isHideMainUI = true}); }
}  // namespace

// Accepts the text only as a whole: "-5" gives -5, while "", " 5", "+5", "12a" and a number too
// large for 64 bits give nothing. That keeps a typed 0 apart from no number.
std::optional<int64_t> typedNumber(std::string_view text) {
    int64_t number = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (fault != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

cheatView::cheatView(engine::Body body) : basePanel(std::move(body)) {
    isHideCurrentSceneView = true;
    title_.setTitle(whoAmI());
    // Rounds up to full lines: 10 buttons take 12 / 3 = 4 lines, which makes the content 4 * 75 +
    // 70 = 370 high.
    const auto lines = float((cheatButtons().size() + columns - 1) / columns);
    scroll_.setContentSize({scroll_.size().w, lines * 75 + 70});
    engine::part<engine::Text>(panel_TQ, "Text_X").setText("X");
    addFirstPanel();
    addPyramidPanel();
    addThirdPanel();
    addBtnPanle();
    scroll_.scrollTo(engine::ScrollView::Edge::Top);
}

bool cheatView::judgeShowPanelPower() const { return cheatCtrl::mayCheat() && basePanel::judgeShowPanelPower(); }

void cheatView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHEAT_ADDITEM_SUCCESS>(this, [](auto&) { VeskDShowMsgTip("搞定咯~~"); });
}
void cheatView::onExitPanel() {
    VeskDCloseLoading();
    // hideInterface uses nothing of this panel, so it can run after the panel is gone.
    if (hidesMainUI_) engine::scheduler().later(engine::ownerKey("console"), "hideMainUI", hideInterface);  // the panel stack shows it now
}

void cheatView::hideMainUI() {
    // Remembered for onExitPanel, which has to hide the interface once more.
    hidesMainUI_ = true;
    hideInterface();
}

// --- Its parts

void cheatView::Input::setTextField(std::string_view placeholder) {
    // Starts from the field's own style, so that size and colour alone differ in the placeholder.
    engine::TextStyle style = textField.style();
    style.size = 18;
    style.colour = COLOR3::BLACK;
    textField.setPlaceholder(placeholder, style);
}

cheatView::Input cheatView::getCommonInput(Vec2 at) {
    engine::Node& node = scroll_.content().add(shownCopy(inputTemplate_));
    node.setPosition(at);
    return {node, engine::part<engine::Image>(node, "Image_item"), engine::part<engine::EditBox>(node, "TextField_text")};
}

engine::Button& cheatView::getCommonBtn(std::string_view name, Vec2 at, engine::Fn<> handle) {
    // The cast is not checked at run time: buttonTemplate_ has to be a Button.
    auto& button = static_cast<engine::Button&>(scroll_.content().add(buttonTemplate_.clone()));
    button.setVisible(true);
    button.setPosition(at);
    button.setTitle(name);
    // Leaves 6 units of the width free, and comes after the title, whose length it has to fit.
    VeskDAutoSizeButtonText(button, engine::Size{button.size().w - 6, button.size().h});
    button.onClick(std::move(handle));
    return button;
}

// Closes a row with a line, then leaves a gap. From a total of 0, a height of 85 puts the line at
// 85 and starts the next row at 90; a height of 65 then puts the line at 155 and the next start at
// 160.
void cheatView::endRow(float height) {
    constexpr float gap = 5;
    totalHeight_ += height;
    engine::Node& line = scroll_.content().add(shownCopy(lineTemplate_));
    line.setPosition({scroll_.size().w / 2, heightAt(0)});
    totalHeight_ += gap;
}

// --- The rows

void cheatView::addFirstPanel() {
    // Taken once for the whole row, before endRow moves the total on.
    const float y = heightAt(30);
    std::vector<commonDropBox::Entry> entries;
    for (const auto& [id, name, image] : cheatCurrencies())
        entries.push_back({std::string(name), {{"itemId", id}, {"itemImg", std::string(image)}}});
    Input count = getCommonInput({columnX(1), y});
    count.setString("1000");

    const auto currencies = addDropBox(scroll_.content(),
                                       {.name = "DropBox_currency",
                                        .at = {columnX(0), y},
                                        .sizes = {.width = 180, .singleWidth = 130, .sliderHeight = 250, .showPanelHeight = 350}},
                                       std::move(entries));
    currencies->setHandleChoose([count](commonDropBox&, int, const commonDropBox::Entry& entry) mutable {
        count.setItemID(entry.data.value("itemId", ItemId{0}));
        count.setImg(entry.data.value("itemImg", std::string()));
    });
    // Follows the handler, so that the default choice can reach it and fill in the item and its
    // image.
    currencies->setDefaultItem();
    getCommonBtn("我要增加", {columnX(2), y}, [this, count] { grant(count); });
    endRow(85);
}

void cheatView::addPyramidPanel() {
    const float y = heightAt(30);
    Input kingdom = getCommonInput({columnX(1), y});
    kingdom.setImg("quest_building_101.png");
    kingdom.setTextField("战场kid或者房间id");
    getCommonBtn("进战场", {columnX(0), y}, [this, kingdom] { btnInPyramidClick(kingdom); });
    getCommonBtn("我要作弊", {columnX(2), y}, [] {
        VeskDPlaySound();
        // Style 1 is cheatItemWindow::All.
        VeskDOpenPanel("cheatItemWindow", {{"style", 1}});
    });
    endRow(65);
}

void cheatView::addThirdPanel() {
    const float y = heightAt(30);
    Input command = getCommonInput({columnX(0), y}), param = getCommonInput({columnX(1), y});
    command.setImg("build_brief.png");
    command.setTextField("指令(qkbb) ");
    param.setImg("build_brief.png");
    param.setTextField("参数(10,20,)");
    // The fields are read at the tap, so the command goes out as typed by then.
    getCommonBtn("发送指令", {columnX(2), y}, [this, command, param] {
        VeskDPlaySound();
        sendCommand(command.textField.text(), param.textField.text());
    });
    endRow(65);
}

void cheatView::addBtnPanle() {
    int column = 0;
    for (const CheatButton& row : cheatButtons()) {
        getCommonBtn(row.btnName, {columnX(column), heightAt(35)}, [this, row] {
            // The action is looked up at the tap, not while the grid is built. row is captured by
            // copy, as the loop's reference ends before that.
            if (const auto* run = CheatAction::named(row.handle)) (*run)(*this, row.panel);
            else VeskDShowMsgTip(fmt::format("“{}”还没有实现", row.btnName));  // nobody has written it yet
        });
        // After the third button the column returns to 0 and the total grows by 65, so the fourth
        // stands under the first. A last line that is not full leaves the total as it was.
        if (++column == columns) column = 0, totalHeight_ += 65;
    }
}

// --- The forms

void cheatView::fitToScreen() {
    // Below means centred half a screen under the lower edge: with a height of 1280 a shown form
    // is at 640 and a hidden one at -640.
    const Vec2 middle{node().size().w / 2, node().size().h / 2}, below{middle.x, -middle.y};
    const std::pair<engine::Node*, bool> forms[] = {
        {&panel_TQ, isShowTQ || isShowEquip}, {&panel_changeUser, isShowChangeUser}, {&panel_update, isShowUpdate}};
    for (const auto& [form, isShow] : forms) {
        // A slide that still runs would carry the form away from the position set next.
        form->stopActions();
        form->setPosition(isShow ? middle : below);
    }
}

// Flips the flag first and derives the rest from it. The scroll view's children take no touches
// while the form is up. The old slide is stopped, so a quick second call turns the form round from
// where it is.
void cheatView::toggleForm(engine::Node& form, bool& isShow) {
    isShow = !isShow;
    setScrollChildrenTouchEnable(!isShow);
    const float y = node().size().h / 2;
    form.stopActions();
    form.run(engine::moveTo(0.5f, {node().size().w / 2, isShow ? y : -y}).ease(engine::Ease::ExpoOut));
}

void cheatView::toggleForm(engine::Node& form, bool& isShow, const Form& wanted) {
    toggleForm(form, isShow);
    // When the form is going away its controls are left in place, so that it does not slide out
    // empty.
    if (!isShow) return;
    // The two forms name their buttons differently; apart from that they are filled in the same
    // way.
    const bool isUpdate = &form == &panel_update;
    auto& close = engine::part<engine::Button>(form, isUpdate ? "Button_closeUpdate" : "Button_closeChangeUser");
    engine::Node& place = engine::part(form, "Node_controls");
    // The close button and the controls hang from the new top edge: a height of 300 puts them at
    // 288 and 240.
    form.setSize({form.size().w, wanted.height});
    close.setPosition({close.position().x, wanted.height - 12});
    place.setPosition({place.position().x, wanted.height - 60});
    // Clears the controls of the last showing, which would otherwise remain under the new ones.
    place.removeChildren();
    wanted.furnish(place);
    auto& act = engine::part<engine::Button>(form, isUpdate ? "Button_update" : "Button_changeUser");
    act.setTitle(wanted.title);
    // The action is copied, because wanted may be gone by the time of the tap; place is a node of
    // the form and is held by reference.
    act.onClick([&place, run = wanted.act] {
        VeskDPlaySound();
        run(place);
    });
    // Holds the caller's flag by reference until the button is tapped, so it must be a flag that
    // lives as long as the panel, not a local one.
    close.onClick([this, &form, &isShow] {
        VeskDPlaySound();
        toggleForm(form, isShow);
    });
}

void cheatView::toggleLineForm(bool& isShow, const LineForm& form) {
    toggleForm(panel_TQ, isShow);
    if (!isShow) return;
    auto &first = engine::part<engine::EditBox>(panel_TQ, "TextField_text_id"),
         &second = engine::part<engine::EditBox>(panel_TQ, "TextField_text_count");
    // The temporary Input just lends its setTextField to a field of the form, so that the hints
    // look like those of the rows.
    Input{panel_TQ, engine::part<engine::Image>(panel_TQ, "Image_first"), first}.setTextField(form.first);
    Input{panel_TQ, engine::part<engine::Image>(panel_TQ, "Image_second"), second}.setTextField(form.second);
    auto& act = engine::part<engine::Button>(panel_TQ, "Button_TQ");
    act.setTitle(form.title);
    // Set again at each showing, since different callers share this form. The texts are read at
    // the tap.
    act.onClick([&first, &second, run = form.act] { run(first.text(), second.text()); });
    // Clears the same flag that opened the form, which matters because panel_TQ answers to more
    // than one.
    engine::part<engine::Button>(panel_TQ, "Button_closeTQ").onClick([this, &isShow] { toggleForm(panel_TQ, isShow); });
}
