#include "screens/seasonalWar/atlantisRewardView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/seasonalWar/atlantisRewardSingle.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(atlantisRewardView)

using engine::Node;
using engine::part;
using engine::Text;

atlantisRewardView::atlantisRewardView() : touchBaseView("atlantisRewardView") {
    widget<commonPopBox>("CCS_commonPopBox").setTitleName(i18n("common_text_2194"));
    single_.setTitle(i18n("atlantiswar_text_0044"));
    season_.setTitle(i18n("atlantiswar_text_0045"));
    single_.onClick([this] { chooseWar(Single); });
    season_.onClick([this] { chooseWar(Season); });
    tabs_.setContentSize({547, 56});
    tabs_.setNewStyle();
    for (Node* model : {&headingModel_, &kingdomModel_, &rewardModel_}) model->setVisible(false);
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(kindAt(index)); },
                     .measure =
                         [this](int index) {
                             return engine::Size{list_.size().w, float(rows_[size_t(index)].singleH)};
                         },
                     .make = [this](int kind) { return make(kind); },
                     .fill = [this](Node& cell, int index) { fill(cell, index); }});
    chooseWar(Single);
}

void atlantisRewardView::chooseWar(War war) {
    VeskDPlaySound();
    constexpr engine::Colour gold = colours::value, white{255, 255, 255}, grey{120, 120, 120};
    for (engine::Button* button : {&single_, &season_}) {
        const bool isChosen = button == (war == Single ? &single_ : &season_);
        button->setColour(isChosen ? white : grey);
        button->title().setInherit(false);
        button->title().setColour(isChosen ? gold : colours::quiet);
    }
    constexpr const char* ofBattle[] = {"atlantiswar_text_0046", "atlantiswar_text_0047", "lord_title_01"};
    constexpr const char* ofSeason[] = {"atlantiswar_text_0046", "atlantiswar_text_0048", "atlantiswar_text_0047", "lord_title_01"};
    const auto titles = war == Single ? std::span<const char* const>(ofBattle) : std::span<const char* const>(ofSeason);
    const int first = war == Single ? gAtlantisRewardType::Kingdon_Single : gAtlantisRewardType::Kingdon_Season;
    commonTabBtnEX::Tabs tabs;
    for (const char* title : titles)
        tabs.tabsetArray.push_back({.title = i18n(title),
                                    .tag = first + int(tabs.tabsetArray.size()),
                                    .handle = [this](int type, const std::string&) { chooseType(type); },
                                    .fontSize = 20});
    tabs_.initView(tabs);
}

void atlantisRewardView::chooseType(int type) {
    child<Text>("Text_tip").setText(i18n("atlantiswar_text_005" + std::to_string(type)));
    rows_ = atlantisActivityRead::getRewardList(type);
    list_.refresh(engine::ScrollView::Hold::Start);
}

atlantisRewardView::Row atlantisRewardView::kindAt(int index) const {
    const auto& row = rows_[size_t(index)];
    return row.isTitle ? Heading : row.isKingdomNO1 ? FirstKingdom : Reward;
}

engine::Ref<Node> atlantisRewardView::make(int kind) {
    if (kind == FirstKingdom) return makeFirstKingdom();
    auto cell = (kind == Heading ? headingModel_ : rewardModel_).clone();
    cell->setVisible(true);
    return cell;
}

void atlantisRewardView::fill(Node& cell, int index) {
    const auto& row = rows_[size_t(index)];
    const Row kind = kindAt(index);
    if (kind == Heading) fillHeading(cell, row);
    if (kind != Reward) return;
    auto& reward = cell.attach<atlantisRewardSingle>();
    reward.initData(row, {.view = &node()});
    const bool isLast = index + 1 == std::ssize(rows_) || rows_[size_t(index) + 1].isTitle;
    reward.showLine(!isLast && !row.isKNO1);
}

void atlantisRewardView::fillHeading(Node& cell, const atlantisActivityRead::RewardRow& row) {
    constexpr float gap = 5;
    Node& line = part(cell, "Node_AutoCenter");
    part<Text>(line, "Text_Title").setText(i18n(row.titleStr));
    auto& icon = part<engine::Image>(line, "Image_Icon");
    icon.setVisible(!row.titleIcon.empty());
    if (icon.visible()) icon.setFrame(row.titleIcon);
    VeskDToCenter(line, gap, VeskDFIsRA());
}

/// The first kingdom also wins a palace and a plate, which can be looked at.
engine::Ref<Node> atlantisRewardView::makeFirstKingdom() {
    auto cell = kingdomModel_.clone();
    cell->setVisible(true);
    const auto previews = [&](const char* button, const char* title, const char* about, int kind) {
        onPress(part<engine::Button>(*cell, button), [=] {
            VeskDOpenPanel("commonDressPreview", {{"title", i18n(title)}, {"des", i18n(about)}, {"skinType", kind}});
        });
    };
    previews("Button_palace", "atlantiswar_text_0271", "atlantiswar_text_0394", DRESS_PREVIEW_TYPE::PALACE);
    previews("Button_sign", "atlantiswar_text_0392", "atlantiswar_text_0396", DRESS_PREVIEW_TYPE::SIGN);
    part<Text>(*cell, "Text_dressName").setText(i18n("atlantiswar_text_0271"));
    part<Text>(*cell, "Text_signName").setText(i18n("atlantiswar_text_0392"));
    for (const int line : {1, 2, 3})
        part<Text>(part(*cell, "Node_attr" + std::to_string(line)), "Text_dressAttr")
            .setText(i18n("atlantiswar_text_027" + std::to_string(line + 2)));
    return cell;
}
