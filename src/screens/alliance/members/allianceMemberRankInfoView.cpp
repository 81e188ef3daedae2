#include "screens/alliance/members/allianceMemberRankInfoView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceMemberRankInfoView)

allianceMemberRankInfoView::allianceMemberRankInfoView() : basePanel("allianceMemberRankInfoView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_rank").setTitle(i18n("common_text_206"));
    for (int rank = gAllianceRank::R1; rank <= gAllianceRank::OFFICIAL; ++rank)
        child<engine::Image>("Image_rank_" + std::to_string(rank)).setFrame(allianceDesRead::getIcon(rank));
    change_.setVisible(VeskDGetCtrl<allianceMgr>().isLeader());
    onPress(change_, [this] { btnClickCallBack(); });
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .measure = [this](int index) { return measure(rows_[size_t(index)]); },
                     .make = [this](int) { return pattern_.clone(); },
                     .fill = [this](engine::Node& line, int index) { fill(line, index); }});
    list_.onMoved([this] { showMore(); });
    initData();
}

void allianceMemberRankInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS>(this, [this](auto& saved) {
        if (saved.setting == AllianceSetting::Permissions) VeskDShowMsgTip(i18n("common_text_2370"), std::string_view(), &change_);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {  // another one may lead now
        showOwnRank();
        if (change_.visible() == VeskDGetCtrl<allianceMgr>().isLeader()) return;
        change_.setVisible(!change_.visible());
        fitToScreen();
        edit(false);
    });
}

void allianceMemberRankInfoView::fitToScreen() {
    constexpr float buttonBand = 84;
    const float footY = change_.visible() ? buttonBand : 0;
    foot_.setPosition({foot_.position().x, footY});
    list_.setSize({list_.size().w, list_.position().y - footY - foot_.size().h});
    showOwnRank();
    showMore();
}

/// By an arrow in the foot: over the list it would hide a tick.
void allianceMemberRankInfoView::showMore() {
    constexpr float nearEnd = 4;
    more_.setVisible(list_.offset().y < -nearEnd);
}

/// Its column stands out, as long as he is a member.
void allianceMemberRankInfoView::showOwnRank() {
    const int rank = allianceDesRead::getOwnRank();
    own_.setVisible(rank >= gAllianceRank::R1);
    if (!own_.visible()) return;
    own_.setPosition({child("Image_rank_" + std::to_string(rank)).position().x, own_.position().y});
    own_.setSize({own_.size().w, own_.position().y - list_.position().y + list_.size().h});
}

void allianceMemberRankInfoView::initData() {
    rows_ = VeskDGetCtrl<permissionCtrl>().getShowList();
    std::ranges::reverse(rows_);  // the first stands lowest
    changes_.clear();
    list_.refresh();
    showMore();
}

engine::Size allianceMemberRankInfoView::measure(const PermissionRow& row) const {
    constexpr float margin = 14, lowest = 52;
    const auto& label = engine::part<engine::Text>(pattern_, "Text_permission");
    const auto text = engine::layoutText(allianceDesRead::getPermissionDes(row.key), label.style(), {label.size().w, 0}, engine::Fit::Wrap);
    return {list_.size().w, std::max(lowest, text->size().h + margin)};
}

void allianceMemberRankInfoView::fill(engine::Node& line, int index) {
    const PermissionRow& row = rows_[size_t(index)];
    const float height = measure(row).h;
    line.setSize({line.size().w, height});
    for (const auto& part : line.children()) part->setPosition({part->position().x, height / 2});

    engine::Node& stripe = engine::part(line, "Image_stripe");
    stripe.setVisible(index % 2 == 0);
    stripe.setSize({stripe.size().w, height});
    engine::part<engine::Text>(line, "Text_permission").setText(allianceDesRead::getPermissionDes(row.key));
    for (int rank = gAllianceRank::R1; rank <= gAllianceRank::OFFICIAL; ++rank)
        fillCell(engine::part(line, "Node_cell_" + std::to_string(rank)), index, rank);
}

void allianceMemberRankInfoView::fillCell(engine::Node& cell, int index, int rank) {
    constexpr engine::Colour shaded{75, 75, 75};
    const auto& cells = rows_[size_t(index)].data;
    const PermissionRow::Cell state = cells.contains(rank) ? cells.at(rank) : PermissionRow::Cell();
    const bool isOpen = isEditing_ && state.set;
    engine::part(cell, "Image_open").setVisible(isOpen);
    engine::Node& tick = engine::part(cell, "Image_tick");
    tick.setVisible(state.status);
    tick.setColour(isEditing_ && !state.set ? shaded : COLOR3::WHITE);
    onRowTap(cell, [this, index, rank] { changeDateInsert(index, rank); });
    engine::setTouch(cell, isOpen ? engine::Touch::Swallow : engine::Touch::Off);
}

void allianceMemberRankInfoView::changeDateInsert(int index, int rank) {
    PermissionRow& row = rows_[size_t(index)];
    bool& granted = row.data[rank].status;
    granted = !granted;
    auto& changes = changes_[row.key];
    if (!changes.erase(rank)) changes[rank] = granted;  // tapped again it is as before
    if (changes.empty()) changes_.erase(row.key);
    list_.changed(index);
}

void allianceMemberRankInfoView::btnClickCallBack() {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) return;
    if (!isEditing_ || changes_.empty()) return edit(!isEditing_);
    setUsable(change_, false);
    saving_.ask([changes = changes_] { VeskDGetCtrl<permissionCtrl>().reqModifyPermission(changes); },
                [this](bool accepted) {
                    setUsable(change_, true);
                    if (accepted) edit(false);
                });
}

void allianceMemberRankInfoView::edit(bool isEditing) {
    isEditing_ = isEditing;
    change_.setTitle(i18n(isEditing_ ? "common_text_195" : "common_text_244"));
    change_.setFrames(isEditing_ ? buttonFrames::doIt : buttonFrames::step);
    initData();
}

void allianceMemberRankInfoView::close(engine::Node* sender, engine::Phase phase) {
    if (!isEditing_ || changes_.empty() || phase != engine::Phase::Ended) return basePanel::close(sender, phase);
    VeskDShowMsgBox(i18n("common_text_2472"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<basePanel>(this)](int result, commonPromptBox&) {
                        if (result == MSGBOX_CALLBACK_YES && self.get()) self.get()->closePanel();
                    });
}
