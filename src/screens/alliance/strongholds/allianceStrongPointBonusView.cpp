/*
 * Lists the summed bonuses of the alliance's strongholds, one line for each effect. The
 * constructor sets the frame's texts and calls initData, which takes the effects once from the
 * controller and hands them to a virtual list, so later changes do not show in an open panel.
 */
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/strongholds/allianceStrontholdCtrl.h"
#include "state/descriptions/buffDesRead.h"
#include "ui/nodes/copies.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

/// What all strongholds of the alliance give together.
class allianceStrongPointBonusView : public touchBaseView {
public:
    allianceStrongPointBonusView();

private:
    void initData();
};
REGISTER_VIEW(allianceStrongPointBonusView)

allianceStrongPointBonusView::allianceStrongPointBonusView() : touchBaseView("allianceStrongPointBonusView") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("alliance_stronghold_text_031"));
    frame.showCard(24);
    child<engine::Text>("Text_tip").setText(i18n("alliance_stronghold_text_104"));
    initData();
}

void allianceStrongPointBonusView::initData() {
    constexpr engine::Size line{480, 48};
    const Effects effects = VeskDGetCtrl<allianceStrontholdCtrl>().getStrongholdBuff();
    // Copied into a vector because the list asks for its lines by index.
    const std::vector<std::pair<int64_t, int64_t>> bonuses(effects.begin(), effects.end());
    engine::Node& pattern = child("Node_data");
    // The layout's own line serves only as a pattern; the visible lines are copies of it.
    pattern.setVisible(false);
    auto& list = child<engine::VirtualList>("ScrollView_list");
    // Passes the height of all lines together, for example 240 for 5 bonuses.
    fitList(list, line.h * float(bonuses.size()));
    // The functions outlive this call, so they own the count and the bonuses. The pattern may be
    // held by reference, because it is a node of this panel.
    list.setSource({.count = [count = int(bonuses.size())] { return count; },
                    .measure = [line](int) { return line; },
                    .make = [&pattern](int) { return shownCopy(pattern); },
                    .fill =
                        [bonuses](engine::Node& row, int index) {
                            const auto& [effect, value] = bonuses[size_t(index)];
                            // Gives every second line a background, starting with the first. It is
                            // set both ways, so a line filled again for another index comes out
                            // right.
                            engine::part(row, "Image_pbg").setVisible(index % 2 == 0);
                            engine::part<engine::Image>(row, "Image_buff").setFrame(buffDesRead::getIcon(effect));
                            // An effect without a title leaves the text blank.
                            engine::part<engine::Text>(row, "Text_des").setText(buffDesRead::getTitleBase(effect).value_or(""));
                            engine::part<engine::Text>(row, "Text_val").setText(buffDesRead::getTitleValueWithValue(effect, value));
                        }});
    list.refresh();
}
