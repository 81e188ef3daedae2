/*
 * Lists conditions with a mark for met or unmet and, where the caller offers one, a button that
 * leads to where the condition can be met. faultsOf() is the single judge: judgeData() uses it to
 * report unmet places without a box, and initData() to choose each row's look. Title and picture
 * taps must be settled before initData(), which reads them while it sizes the box and builds the
 * rows.
 */
#include "ui/dialogs/commonConditionalLimitBox.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(commonConditionalLimitBox)

bool commonConditionalLimitBox::valueCmp(double val1, double val2, std::string_view cType) {
    // The operator comes as text, and an unknown one makes the comparison fail, so a mistyped
    // condition shows as unmet. Equality is exact, without tolerance for fractions.
    if (cType == ">") return val1 > val2;
    if (cType == "<") return val1 < val2;
    if (cType == "==") return val1 == val2;
    if (cType == ">=") return val1 >= val2;
    if (cType == "<=") return val1 <= val2;
    return cType == "~=" && val1 != val2;
}

/// In how many ways it isn't met.
static ptrdiff_t faultsOf(const commonConditionalLimitBox::Condition& condition) {
    const auto holds = [](const commonConditionalLimitBox::Condition::Comparison& each) {
        return commonConditionalLimitBox::valueCmp(each.val1, each.val2, each.cType);
    };
    // The first source that is filled decides and the others are ignored. Here each failed
    // comparison counts: of 5 >= 3, 2 >= 4 and 1 == 2 two fail, which gives 2. The two cases below
    // yield only 0 or 1.
    if (!condition.andCmpTbl.empty()) return std::ranges::count_if(condition.andCmpTbl, std::not_fn(holds));
    if (!condition.orCmpTbl.empty()) return std::ranges::none_of(condition.orCmpTbl, holds);
    return !condition.isReach.value_or(true);
}

std::vector<size_t> commonConditionalLimitBox::judgeData(const std::vector<Condition>& infoList) {
    std::vector<size_t> unmet;
    // A place is entered once per fault: counts of 0, 2 and 1 give {1, 1, 2}. An empty result
    // means that everything is met.
    for (size_t i = 0; i < infoList.size(); ++i) unmet.insert(unmet.end(), size_t(faultsOf(infoList[i])), i);
    return unmet;
}

commonConditionalLimitBox::commonConditionalLimitBox() : touchBaseView("commonConditionalLimitBox") {
    // The row in the layout is only a pattern; makeRow() clones it and shows the clone.
    template_.setVisible(false);
    setTitle(i18n("common_text_conditions"));
}

void commonConditionalLimitBox::open(const engine::Value& record) {
    const std::string castle = i18n("common_text_castleLevel", {{"level", record.value("level", 12)}});
    initData({{.icon = "icon_castle", .content = castle, .isReach = true},
              {.icon = "icon_food",
               .content = i18n("res_name_1002") + " 50,000",
               .isReach = false,
               .btnTitle = i18n("common_text_477"),
               .btnFun = [] {}},
              {.icon = "icon_power", .content = i18n("common_text_128", {{"power", "250,000"}}), .isReach = false}});
}

void commonConditionalLimitBox::setTitle(std::string_view text) { box_.setTitleName(text); }
void commonConditionalLimitBox::hideTitle() {
    box_.hideTitle();
    // initData() reads this to leave less room around the list.
    hasTitle_ = false;
}

engine::Ref<engine::Node> commonConditionalLimitBox::makeRow(const Condition& condition, bool isMet) const {
    const auto row = template_.clone();
    row->setVisible(true);
    engine::part<engine::Image>(*row, "Image_icon").setFrame(condition.icon);
    engine::part<engine::Image>(*row, "Image_ok").setFrame(isMet ? "icon_yes.png" : "icon_no.png");
    auto& text = engine::part<engine::Text>(*row, "Text_content");
    text.setText(condition.content);
    if (!isMet) text.setColour(COLOR3::RED);
    auto& button = engine::part<engine::Button>(*row, "Button_goto");
    // All three are needed: a met condition, a missing function or an empty title hides the
    // button.
    button.setVisible(!isMet && condition.btnFun && !condition.btnTitle.empty());
    button.setTitle(condition.btnTitle);
    // The function is copied, because the list of conditions belongs to the caller and may be gone
    // by the time of the tap.
    const auto tapped = [lead = condition.btnFun] {
        VeskDPlaySound();
        lead();
    };
    button.onClick(tapped);
    // The picture leads on only where the button does, so a met row doesn't react.
    if (pictureLeads_ && button.visible()) engine::onTap(engine::part(*row, "Image_icon"), [tapped](engine::Touch&) { tapped(); });
    return row;
}

/// The rows slide in one after the other.
void commonConditionalLimitBox::initData(const std::vector<Condition>& infoList) {
    constexpr float gap = 8, apart = 0.1f, tallest = 520;
    const float around = hasTitle_ ? 90 : 64, lower = hasTitle_ ? 6 : 0;
    // With rows of 92 a line takes 100: three lines give a list of 300 and, with a title, a box of
    // 390. Seven lines would need 700, so the list stops at 520 and scrolls.
    const float height = template_.size().h + gap, all = height * float(infoList.size()), shown = std::min(all, tallest);
    const engine::Size size{box_.getSize().w, shown + around};
    box_.setSize(size);
    layoutRoot()->setSize(size);
    if (closeButton) closeButton->setPosition({closeButton->position().x, size.h - 8});
    // Earlier rows are removed, so the box can be filled again.
    list_.content().removeChildren();
    list_.setSize({list_.size().w, shown});
    list_.setPosition({size.w / 2, size.h / 2 - lower});
    list_.setContentSize({list_.size().w, all}, engine::ScrollView::Hold::Start);
    // Rows are placed from the top of the content downwards. The first one starts after 0.2
    // seconds and each next one 0.1 later, which is just when the one before it arrives.
    float delay = 0.2f, y = list_.contentSize().h;
    for (const Condition& condition : infoList) {
        const auto row = makeRow(condition, faultsOf(condition) == 0);
        const engine::Vec2 place{list_.size().w / 2, y - height / 2};
        // The row waits a full list width beside its place, and the move below brings it in.
        row->setPosition({place.x + VeskDFSign(list_.size().w), place.y});
        row->run(engine::sequence({engine::delay(delay), engine::moveTo(0.1f, place)}));
        list_.content().add(row);
        delay += apart, y -= height;
    }
}
