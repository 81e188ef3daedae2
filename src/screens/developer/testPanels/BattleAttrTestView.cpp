/*
 * Lets a tester type battle bonuses and send them to the realm. editParam_ holds the value of each
 * key and editCell_ the box that shows it; typing changes the first, and the send button hands
 * over the whole map. Bonuses that arrive by message go through updateBuff into both. The
 * constructor builds buttons and rows before it asks for the last bonuses.
 */
#include "screens/developer/testPanels/BattleAttrTestView.h"

#include <fmt/format.h>

#include "base/records/player.h"
#include "engine/dev/log.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "state/city/buffCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(BattleAttrTestView)

/// The realm knows them by these keys, spelt as they are.
struct BattleAttrTestView::Attribute {
    const char *label, *key;
};

BattleAttrTestView::BattleAttrTestView(engine::Body body) : commonTestView(std::move(body)) {
    title_.setTitle("战斗属性测试界面");
    // Must come before init: it sets every listed value to 0, and updateBuff can only fill boxes
    // that exist.
    createAttrEdit();
    init();
}

void BattleAttrTestView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_VIRTUAL_BUFF>(this, [this](auto& answer) { updateBuff(answer.buff); });
}

void BattleAttrTestView::init() { VeskDGetCtrl<buffCtrl>().reqLastVirtualBuff(); }

void BattleAttrTestView::createAttrEdit() {
    // A new attribute needs no more than a line here. The keys are literals, so the pointers to
    // them stay valid in the callbacks.
    static constexpr Attribute attr2Edit[] = {
        {"步兵攻击", "infantryAtk"},
        {"步兵防御", "infantryDef"},
        {"步兵生命", "infantryHp"},
        {"步兵伤害", "infantryDmp"},
        {"骑兵攻击", "cavalryAtk"},
        {"骑兵防御", "cavalryDef"},
        {"骑兵生命", "cavalryHp"},
        {"骑兵伤害", "cavalryDmp"},
        {"弓兵攻击", "archerAtk"},
        {"弓兵防御", "archerDef"},
        {"弓兵生命", "archerHp"},
        {"弓兵伤害", "archerDmp"},
        {"车兵攻击", "charistsAtk"},
        {"车兵防御", "charistsDef"},
        {"车兵生命", "charistsHp"},
        {"车兵伤害", "charistsDmp"},
        {"骑兵对弓兵伤害", "CavalryToArcherDmp"},
        {"弓兵对步兵伤害", "ArcherToInfantryDmp"},
        {"步兵对骑兵伤害", "infantryToCavalryDmp"},
        {"弓兵暴击率", "ArcherCrit"},
        {"弓兵对步兵伤害减少", "ArcherToInfantryReduceDmp"},
        {"步兵闪避", "dodgePlus"},
        {"命中", "hitRatePlus"},
        {"忽视目标防御", "ignoreDef"},
        {"抵消步兵受到伤害", "reduceDmg"},
        {"出征上限", "marchMaxCount"},
        {"集结上限", "massMaxCount"},
    };
    constexpr float rowHeight = 56, contentWidth = 588;

    // Reads editParam_ at the click, so it sends what is typed by then. The clear button passes no
    // map and leaves the typed values as they are.
    addButton("send", "设置", 160, [this] { VeskDGetCtrl<buffCtrl>().reqUseVirtualBuff(editParam_); });
    addButton("clear", "清除", 480, [] { VeskDGetCtrl<buffCtrl>().reqUseVirtualBuff(); });

    // The node tree owns the list; this pointer is kept so that fitToScreen can size it later.
    list_ = &node().add(engine::create<engine::ScrollView>(), 1);
    list_->setAnchor({0, 0});
    float height = 0;  // the first one lies at the bottom
    for (const Attribute& attribute : attr2Edit) {
        // Set before the row is made, so an attribute whose row is missing is still sent, as 0.
        editParam_[attribute.key] = 0;
        const auto row = createSubNode(attribute);
        if (!row) continue;
        // Rows are anchored at the middle of their lower edge, so x is half the width. The first
        // lies at 0, the second at 56.
        row->setPosition({contentWidth / 2, height});
        list_->content().add(row);
        height += rowHeight;
    }
    // After the loop height is the sum of all rows: 27 of them make 1512.
    list_->setContentSize({contentWidth, height});
}

engine::Ref<engine::Node> BattleAttrTestView::createSubNode(const Attribute& attribute) {
    const auto row = VeskDCreateCSBNode("battleAttrNode");
    if (!row) {
        // A missing layout costs this one row; the caller skips it and leaves no gap.
        engine::log(engine::LogLevel::Debug, "battleAttr", fmt::format("no row for {}", attribute.key));
        return {};
    }
    row->name = attribute.key;
    row->setAnchor({0.5f, 0});
    engine::part<engine::Text>(*row, "name").setText(attribute.label);
    auto& value = engine::part<engine::EditBox>(*row, "vecX");
    const auto typed = [this, &value, key = attribute.key](engine::EditBox::Event) {
        // Text that isn't a number counts as 0, though the box goes on showing it.
        editParam_[key] = typedDecimal(value.text()).value_or(0);
    };
    VeskDChangeToEditBox(value, {.func = typed, .text = "0"});
    // Only attributes with a row get an entry, hence the search in updateBuff.
    editCell_[attribute.key] = &value;
    return row;
}

void BattleAttrTestView::addButton(const char* name, const char* title, float x, engine::Fn<> clicked) {
    auto& button = top_.add(engine::create<engine::Button>(), 1);
    button.name = name;
    button.setFrames("btn_green_small_01.png");
    button.setSize({200, 64});
    button.setTitle(title);
    // The style is read, changed in size alone and put back, so the rest of the button's look is
    // kept.
    engine::TextStyle style = button.title().style();
    style.size = 20;
    button.title().setStyle(style);
    button.setPosition({x, -150});
    // Wraps the callback so that each button clicks audibly before it acts.
    button.onClick([clicked = std::move(clicked)] {
        VeskDPlaySound();
        clicked();
    });
}

void BattleAttrTestView::fitToScreen() {
    constexpr float above = 200;
    // Keeps 200 free at the top for the title and buttons: a screen 1136 high gives a list of 936.
    // The list must exist by now, which the constructor sees to.
    list_->setSize({640, engine::screenSize().h - above});
    // The first attribute lies at the bottom, so that is where the list starts.
    list_->scrollTo(engine::ScrollView::Edge::Bottom);
}

/// Also keeps what has no row, and sends it back with the next change.
void BattleAttrTestView::updateBuff(const std::map<std::string, double>& buff) {
    // Values whose keys aren't in the answer stay as they were, in the map and in the boxes.
    for (const auto& [key, value] : buff) {
        editParam_[key] = value;
        if (const auto cell = editCell_.find(key); cell != editCell_.end()) cell->second->setText(fmt::format("{}", value));
    }
}
