#include "screens/alliance/settings/allianceSettingsView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/permissionCtrl.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceSettingsView)
REGISTER_VIEW(allianceSettingsListSingle)

namespace {
struct SettingKind {
    std::string_view editor, icon;
};
const std::map<int, SettingKind> settingKinds{{gaSettings::SLOGAN, {"changeSloganNode", "frame_alliance_message_06.png"}},
                                              {gaSettings::RECRUITMENT, {"changeOpenRecruitmentNode", "frame_alliance_message_01.png"}},
                                              {gaSettings::NAME, {"changeAllianceNicknameNode", "frame_alliance_message_05.png"}},
                                              {gaSettings::NICKNAME, {"changeAllianceNicknameNode", "frame_alliance_message_02.png"}},
                                              {gaSettings::LANGUAGE, {"changeAllianceLanguageNode", "frame_alliance_message_03.png"}},
                                              {gaSettings::RANK, {"changeAllianceRankTitleNode", "frame_alliance_message_04.png"}},
                                              {gaSettings::COLOR, {"changeTerritoryColorNode", "img_lianmengguanli_ditu.png"}}};
}  // namespace

allianceSettingsListSingle::allianceSettingsListSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceSettingsListSingle")) {
    onPress(child<engine::Button>("Button_single"), [this] { btnClickCallBack(); });
    showFoldArrow(arrow_, false);
}

void allianceSettingsListSingle::initData(int kind) {
    node().tag = kind_ = kind;
    child<engine::Text>("Text_title").setText(allianceDesRead::getSettingsName(kind));
    if (settingKinds.contains(kind)) child<engine::Image>("Image_sp").setFrame(settingKinds.at(kind).icon);
}

void allianceSettingsListSingle::setState(bool open) {
    if (open == std::exchange(isLaunched_, open)) return;
    if (open) initNode();
    else if (const auto editor = std::exchange(editor_, nullptr)) editor->remove();
    ground_.setVisible(open);
    ground_.setSize({ground_.size().w, getSingleH() - (node().size().h - ground_.position().y)});
    showFoldArrow(arrow_, open);
}

float allianceSettingsListSingle::getSingleH() const { return node().size().h + (editor_ ? editor_->size().h : 0); }

void allianceSettingsListSingle::btnClickCallBack() {
    if (kind_ == gaSettings::COLOR && !allianceDesRead::checkRank(gAllianceRank::R5, true, i18n("alliance_landSet_002"))) return;
    setState(!isLaunched_);
    toggled_(*this);
}

/// An editor is as high as its node.
void allianceSettingsListSingle::initNode() {
    const auto editor = settingKinds.contains(kind_) ? VeskDCreatePanel(settingKinds.at(kind_).editor) : nullptr;
    if (!editor) return;
    editor->open({{"kind", kind_}});
    editor_ = &editor->node();
    editor_->setAnchor({0.5f, 1});
    editor_->setPosition({node().size().w / 2, 0});
    node().add(editor_, 1);
}

allianceSettingsView::allianceSettingsView() : basePanel("allianceSettingsView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_259"));
    const std::vector<int> menu = VeskDGetCtrl<permissionCtrl>().getSettingsMenu();
    if (!menu.empty()) onlyWhile([] { return !VeskDGetCtrl<permissionCtrl>().getSettingsMenu().empty(); }, "common_text_203");
    for (const int kind : menu) {
        auto& entry = scroll_.content().add(engine::create<allianceSettingsListSingle>());
        entry.node().setAnchor({0, 1});
        entry.initData(kind);
        entry.setClickCallBack([this](allianceSettingsListSingle& toggled) { updateScrollView(toggled); });
        entries_.push_back(&entry);
    }
}

/// Two editors fill the view and have things to drag and type in: the list stands still for them.
void allianceSettingsView::updateScrollView(allianceSettingsListSingle& toggled) {
    constexpr float aboveLanguages = 95;
    for (allianceSettingsListSingle* entry : entries_)
        if (entry != &toggled) entry->setState(false);
    stack();
    const int opened = toggled.isLaunched() ? toggled.getTag() : 0;
    scroll_.setScrollable(opened != gaSettings::LANGUAGE && opened != gaSettings::RANK);
    if (opened == gaSettings::LANGUAGE) bringToTop(toggled, aboveLanguages);
    const bool isAbove = toggled.node().position().y + scroll_.offset().y > scroll_.size().h;  // another one that closed was higher up
    if (opened == gaSettings::RANK || isAbove) bringToTop(toggled, 0);
    if (opened == gaSettings::COLOR) scroll_.scrollTo(engine::ScrollView::Edge::Bottom);
}

void allianceSettingsView::stack() {
    float height = 0;
    for (const allianceSettingsListSingle* entry : entries_) height += entry->getSingleH();
    scroll_.setContentSize({scroll_.size().w, height}, engine::ScrollView::Hold::Top);
    float top = scroll_.contentSize().h;
    for (const allianceSettingsListSingle* entry : entries_) {
        entry->node().setPosition({0, top});
        top -= entry->getSingleH();
    }
}

void allianceSettingsView::bringToTop(const allianceSettingsListSingle& entry, float below) {
    scroll_.setOffset({0, scroll_.size().h - entry.node().position().y - below});
}
