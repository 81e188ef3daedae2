#include "app/game/seasonalWar/team/atlantisMemberGroupSingle.h"

#include <fmt/format.h>

#include "app/common/helpers/press.h"
#include "app/game/commonUIWidget/lists/FoldingList.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(atlantisMemberGroupSingle)

atlantisMemberGroupSingle::atlantisMemberGroupSingle(engine::Body body)
    : baseView(furnished(std::move(body), "atlantisMemberGroupSingle")) {}

void atlantisMemberGroupSingle::initData(const CampGroup& group) {
    title_.setText(fmt::format("{}({})", group.title, group.playerList.size()));
    showFoldArrow(arrow_, group.isOpen);
}

void atlantisMemberGroupSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }
