#include "screens/worldMap/watchTower/marchKind.h"

#include "base/constants/mapDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/widget/widgets.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/nodes/heads.h"

static const engine::Table<MarchKind> marchKinds("marchKinds");

void MarchKind::read(const engine::Cells& cells) {
    cells(NAMED(type, aim, bar, army));
    cells("own", isOwn), cells("friendly", isFriendly), cells("back", canSendBack);
}

const MarchKind* MarchKind::of(const WatchView& march) {
    const int64_t ownAid = mapCtrl().getQueueRootByWar().getOwnTeamID();
    const bool isOurs = ownAid && march.from.aid == ownAid;
    for (const MarchKind& kind : marchKinds.rows())
        if (kind.type == march.queueType && (isOurs || !kind.isOwn)) return &kind;
    return nullptr;
}

void MarchKind::showAim(engine::Text& text, const std::string& words) const {
    text.setText(words);
    text.setColour(isFriendly ? colours::good : colours::missing);
}

MarchSender senderOf(const WatchView& march) {
    switch (march.armyFromType) {
        case gArmyFromType::rome:
            return {i18n("common_text_1222"), "roman_full.png"};
        case gArmyFromType::allianceWar:
            return {i18n("common_text_3387"), "ygzh_full.png"};
        case gArmyFromType::ruinsWar:
            return {i18n("remains_text_157"), "myzh_full.png"};
        case gArmyFromType::devilValley:
            return {i18n("devilvalley_text_20"), "qlzjt_full.png"};
        default:
            break;
    }
    return {formatPlayerName(march.from.allianceAbb, march.from.name), {}};
}

void showSender(const WatchView& march, engine::Text& name, engine::Sprite& head) {
    const MarchSender sender = senderOf(march);
    name.setText(sender.name);
    if (sender.isLord()) VeskDGetHeadFromManager(head, march.from.headid, march.from.avatar);
    else head.setFrame(sender.emblem);
}
