/*
 * Builds a table of privileges against the classes of the war team, once, in the constructor. Each
 * privilege becomes a row copied from a template, with a tick under every class that has it. The
 * rows add up to height_, from which the backgrounds and column lines get their length and
 * fitToScreen() the scroll range.
 */
#include "screens/seasonalWar/team/atlantisMemberRankInfoView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/nodes.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(atlantisMemberRankInfoView)

using namespace gAtlantisRankType;
static constexpr float headHeight = 64;

atlantisMemberRankInfoView::atlantisMemberRankInfoView() : basePanel("atlantisMemberRankInfoView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_rank").setTitle(i18n("common_text_206"));
    // The class number is part of the node's name, so the layout needs a Text_rank_ node for each
    // value from R0 to Manager.
    for (int memberClass = R0; memberClass <= Manager; ++memberClass)
        child<engine::Text>("Text_rank_" + std::to_string(memberClass))
            .setText(memberClass == Manager ? i18n("atlantiswar_text_0141") : i18n("common_text_277", {{"lv", memberClass}}));

    auto privileges = atlantisActivityRead::getPrivileges();
    std::ranges::stable_sort(privileges, {}, &atlantisActivityRead::Privilege::sort);
    height_ = headHeight;
    // Each row starts where the one before it ended, the first just below the head.
    for (const auto& privilege : privileges) height_ += addRow(i18n(privilege.des), privilege.rank, height_);

    const auto setHeight = [this](std::string_view name, float height) {
        engine::Node& part = child(name);
        part.setSize({part.size().w, height});
    };
    setHeight("Image_bg1", height_ + 5);
    setHeight("Image_bg2", height_ + 2);
    for (int line = R0; line <= Manager; ++line) setHeight("Image_line_" + std::to_string(line), height_ - 5);
}

/// Gives its height.
float atlantisMemberRankInfoView::addRow(const std::string& words, const std::vector<int64_t>& classes, float top) {
    engine::Node& row = values_.add(shownCopy(single_));
    row.setPosition({row.position().x, -top});
    auto& text = engine::part<engine::Text>(row, "Text_des");
    auto& tick = engine::part(row, "Sprite_yes");
    text.setText(words);
    // The words must be set before this, as their wrapped height is measured here. With the text
    // at y -12 and 30 high, the row is 54 high and the ticks sit at -27, its middle.
    const float margin = -text.position().y, height = VeskDGetAutoHeightLabelNew(text, text.size().w);
    for (const int64_t memberClass : classes) {
        engine::Node& mark = row.add(shownCopy(tick));
        mark.setPosition({child("Text_rank_" + std::to_string(memberClass)).position().x, -margin - height / 2});
    }
    return height + 2 * margin;
}

void atlantisMemberRankInfoView::fitToScreen() {
    // At least as high as the visible part. The table hangs down from its origin, so it is placed
    // at the top edge of the content; a short table thus starts at the top and not at the bottom.
    const float content = std::max(height_ + 5, scroll_.size().h);
    scroll_.setContentSize({scroll_.size().w, content}, engine::ScrollView::Hold::Start);
    table_.setPosition({table_.position().x, content});
}
