#include "screens/items/treasures/pandoraBoxChooseView.h"

#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/items/backpackCtrl.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"

REGISTER_VIEW(pandoraBoxChooseView)

using engine::Node;
using namespace gPandoraBoxUseEffect;

pandoraBoxChooseView::pandoraBoxChooseView() : touchBaseView("pandoraBoxChooseView") {
    scaleActTarget = &child("Center_Pop");  // what stands in it has a scale of its own
    const std::pair<std::string_view, std::string_view> texts[] = {
        {"Text_Title", "treasure_crystal_title_03"},   {"Text_BoxInfo", "treasure_crystal_text_14"},
        {"Text_CryStal", "treasure_crystal_title_04"}, {"Top_LeftText_Explain", "treasure_crystal_text_16"},
        {"Text_Mine", "treasure_crystal_title_05"},    {"Top_RightText_Explain", "treasure_crystal_text_18"}};
    for (const auto& [name, key] : texts) child<engine::Text>(name).setText(i18n(key));
    choose_.setTitle(i18n("treasure_crystal_btn_02"));
    choose_.setBright(false);
    choose_.onClick([this] { btnClickChoose(); });
    child<engine::Button>("Button_Close").onClick([this] { close(); });
    for (const auto& [option, effect] : {std::pair{&crystal_, GET_TREASURE_CRYSTAL}, std::pair{&rewards_, GET_REWARD}}) {
        engine::Button& go = engine::part<engine::Button>(*option, "Button_go");
        go.tag = effect;
        go.onClick([this, &go] { btnClickChooseAward(int(go.tag)); });
        VeskDMixtureGLONEByParent(*option);
        changeAnimation(*option, false);
    }
    child("single_Award").setVisible(false);
    initAnimation();
}

/// The box opens once, and then shimmers.
void pandoraBoxChooseView::initAnimation() {
    constexpr float fadeIn = 0.7f;
    constexpr int idleEnds = 112;
    idle_ = VeskDCreatAnimation("pandoraBoxNEffect", false);
    opening_ = VeskDCreatAnimation("pandoraBoxEffect", false);
    mark_ = VeskDCreatAnimation("pandoraSelectEffect");
    for (const auto& effect : {idle_, opening_, mark_}) VeskDMixtureGLONEByParent(*effect);
    for (const auto& effect : {opening_, idle_}) {
        effect->setPosition({0, -150});
        top_.add(effect);
    }
    idle_->setVisible(false);
    if (auto* timeline = idle_->timeline()) timeline->holdAt(0);
    if (auto* timeline = opening_->timeline())
        timeline->onEvent([this](const std::string& event) {
            if (event != "BEGIN_END") return;
            idle_->setOpacity(0);
            idle_->setVisible(true);
            idle_->run(engine::fadeTo(fadeIn, 255));
            if (auto* shimmer = idle_->timeline()) shimmer->play(true, 0, idleEnds);
        });
    mark_->setPosition({160, -623});
    mark_->setVisible(false);
    down_.add(mark_, 999);
}

void pandoraBoxChooseView::fitToScreen() {
    constexpr float low = 960, high = 1136;
    const float height = getPanelOffsetHeight(), scale = std::min(1.f, height / high);
    const float boxY = height <= low ? -150 - (1 - scale) * 135 : height >= high ? -150 - 88 : -150;
    for (const auto& effect : {idle_, opening_}) {
        effect->setScale(scale);
        effect->setPosition({0, boxY});
    }
    child("Center_Node").setScale(std::min(1.f, height / low));
    top_.setPosition({top_.position().x, height >= high ? 44.f : 0});
    child("Button_Close").setPosition({child("Button_Close").position().x, 904 + top_.position().y});  // beside the title
    down_.setPosition({down_.position().x, height >= high ? -88.f : 0});
}

void pandoraBoxChooseView::open(const engine::Value& record) {
    const ItemId box = record.value("id", ItemId{810201});
    const auto copies = VeskDGetCtrl<backpackCtrl>().getItemsByEffect(gItemEffectDef::PANDORABOX);
    BagItem copy = copies.empty() ? BagItem{} : copies.front();
    if (const int64_t ends = record.value("isLimitedItem", int64_t{0}))
        copy.isLimitedItem = ends, copy.pandoraIndex = record.value("pandoraIndex", int64_t{0});
    setItemData(box, copy);
}

std::optional<std::vector<ItemStack>> pandoraBoxChooseView::pandoraBoxData() const {
    return VeskDGetCtrl<timeLimitedItemCtrl>().getPandoraBoxData(itemID_, limitedTime_, index_);
}

void pandoraBoxChooseView::setItemData(ItemId itemID, const BagItem& copy) {
    itemID_ = itemID;
    limitedTime_ = copy.isLimitedItem.value_or(0);
    index_ = copy.pandoraIndex.value_or(0);
    onlyWhile([this] { return pandoraBoxData().has_value(); }, "treasure_crystal_text_boxOver");
    closesAsEnded();
    initAwards(pandoraBoxData().value_or(std::vector<ItemStack>{}));
}

/// Three in a row, the first row in the middle.
void pandoraBoxChooseView::initAwards(const std::vector<ItemStack>& rewards) {
    constexpr int perRow = 3;
    constexpr float apart = 90, first = -240;
    const float along = VeskDFIsRA() ? -1 : 1;
    Node& single = child("single_Award");
    const float begin = -along * apart / 2 * float(std::min<int>(int(rewards.size()), perRow) - 1);
    for (int i = 0; i < int(rewards.size()); ++i) {
        const auto cell = engine::create<commonItemAward>(single.clone());
        cell->setScale(0.8f);
        cell->setOwnView(node());
        cell->node().setVisible(true);
        cell->node().setPosition({begin + along * apart * float(i % perRow), first + apart * float(i / perRow)});
        rewards_.add(cell);
        cell->initData(rewards[size_t(i)].id, rewards[size_t(i)].count);
    }
}

// --- Choosing

void pandoraBoxChooseView::btnClickChooseAward(int effect) {
    VeskDPlaySound();
    const bool isCrystal = effect == GET_TREASURE_CRYSTAL;
    chooseType_ = effect;
    choose_.setBright(true);
    mark_->setVisible(true);
    mark_->setPosition({isCrystal ? -160.f : 160.f, mark_->position().y});
    changeAnimation(isCrystal ? crystal_ : rewards_, true);
    changeAnimation(isCrystal ? rewards_ : crystal_, false);
}

/// The light over an option: a flash, and then a slow play of three pictures.
void pandoraBoxChooseView::changeAnimation(Node& option, bool isChosen) {
    const auto picture = [&](int number) -> Node& { return engine::part(option, "G_dh_Tex_pdlmh_00" + std::to_string(number)); };
    const auto fade = [](float seconds, float share) { return engine::fadeTo(seconds, 255 * share); };
    Node &pulse = picture(6), &rising = picture(7), &falling = picture(8), &flash = picture(9);
    for (Node* each : {&pulse, &rising, &falling, &flash}) {
        each->stopActions();
        each->setOpacity(0);
    }
    if (!isChosen) return;
    constexpr float step = 22.f / 60, turn = 0.75f;
    falling.setOpacity(255);
    flash.run(engine::sequence({fade(10.f / 60, 0.2f), fade(25.f / 60, 0)}));
    pulse.run(engine::forever(engine::sequence({fade(step, 0.3f), fade(step, 0.15f), fade(step, 0.3f), fade(step, 0)})));
    falling.run(engine::forever(engine::sequence({fade(turn, 0), fade(turn, 1)})));
    rising.run(engine::forever(engine::sequence({fade(turn, 1), fade(turn, 0)})));
}

void pandoraBoxChooseView::btnClickChoose() {
    VeskDPlaySound();
    if (!chooseType_) return VeskDShowMsgTip(i18n("treasure_crystal_text_20"));
    VeskDGetCtrl<backpackCtrl>().reqUseItem(itemID_, 1, {.time = limitedTime_, .effect = chooseType_, .idx = index_});
    closePanel();
}
