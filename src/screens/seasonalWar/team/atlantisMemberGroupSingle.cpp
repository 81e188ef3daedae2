/*
 * Draws the head of a foldable group, with a title such as R3(12) for twelve players and an arrow
 * for its state. A tap only calls the given callback, so whoever set it must change isOpen and
 * draw again.
 */
#include "screens/seasonalWar/team/atlantisMemberGroupSingle.h"

#include <fmt/format.h>

#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(atlantisMemberGroupSingle)

atlantisMemberGroupSingle::atlantisMemberGroupSingle(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisMemberGroupSingle")) {}

void atlantisMemberGroupSingle::initData(const CampGroup& group) {
    title_.setText(fmt::format("{}({})", group.title, group.playerList.size()));
    showFoldArrow(arrow_, group.isOpen);
}

void atlantisMemberGroupSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }
