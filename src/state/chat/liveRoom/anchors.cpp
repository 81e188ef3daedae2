#include "state/chat/liveRoom/anchors.h"

#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
struct AnchorRow {
    int anchor = 0, begins = 0, ends = 0;  // hours
    std::vector<int64_t> kingdoms;         // the first one is his own
    int castle = 1;
    std::string ar, en;  // his slogan
    void read(const engine::Cells& cells) {
        cells(NAMED(anchor, begins, ends, kingdoms, castle));
        cells("sign_ar", ar), cells("sign_en", en);
    }
};
const engine::Table<AnchorRow> programme("anchors");

const AnchorRow* rowOf(const Realm& realm, Uid anchor) {
    const int number = realm.read<Anchor>(anchor).row;
    return findIn(programme.rows(), number, &AnchorRow::anchor);
}
}  // namespace

bool isAnchor(const Realm& realm, Uid lord) { return realm.read<Anchor>(lord).isAnchor; }

std::vector<Uid> anchorsOf(const Realm& realm) {
    std::vector<Uid> anchors = realm.owners<Anchor>();
    std::erase_if(anchors, [&](Uid lord) { return !isAnchor(realm, lord); });
    std::ranges::stable_sort(anchors, {}, [&](Uid lord) { return realm.read<Anchor>(lord).begins; });
    return anchors;
}

std::string sloganOf(const Realm& realm, Uid anchor) {
    const AnchorRow* row = rowOf(realm, anchor);
    if (!row) return i18n("Anchor_text_newAnchor");
    return languageOf(realm, anchor) == "ar" ? row->ar : row->en;
}

std::vector<int64_t> kingdomsOf(const Realm& realm, Uid anchor) {
    if (const AnchorRow* row = rowOf(realm, anchor)) return row->kingdoms;
    const int64_t own = kingdomOf(realm, anchor);
    return {own, own % kingdomCount + 1};
}

std::vector<Uid> audienceOf(const Realm& realm, Uid anchor) {
    std::vector<Uid> audience;
    for (const int64_t kid : kingdomsOf(realm, anchor))
        std::ranges::copy_if(lordsOf(realm, kid), std::back_inserter(audience),
                             [&](Uid lord) { return isSimulated(lord) && lord != anchor; });
    return audience;
}

Uid anchorDueAt(const Realm& realm, int64_t time) {
    const int64_t second = time % span::day;
    for (const Uid lord : anchorsOf(realm))
        if (const Anchor& anchor = realm.read<Anchor>(lord); anchor.row && anchor.begins <= second && second < anchor.ends) return lord;
    return 0;
}

int64_t nextChangeOfHours(const Realm& realm, int64_t time) {
    const int64_t midnight = time - time % span::day;
    int64_t next = midnight + span::day;
    for (const Uid lord : anchorsOf(realm)) {
        const Anchor& anchor = realm.read<Anchor>(lord);
        for (const int64_t change : {midnight + anchor.begins, midnight + anchor.ends})
            if (change > time) next = std::min(next, change);
    }
    return next;
}

void engageAnchors(Realm& realm) {
    if (std::ranges::any_of(anchorsOf(realm), isSimulated)) return;
    for (const AnchorRow& row : programme.rows()) {
        std::vector<Uid> lords = lordsOfSize(realm, row.castle, 8, row.kingdoms.front());
        std::erase_if(lords, [&](Uid lord) { return !isSimulated(lord) || isAnchor(realm, lord); });
        if (lords.empty()) continue;
        const Uid anchor = realm.dice().pick(lords);
        realm.of<Anchor>(anchor) = {.isAnchor = true,
                                    .row = row.anchor,
                                    .begins = row.begins * span::hour,
                                    .ends = row.ends * span::hour,
                                    .points = realm.roll(180'000, 900'000),
                                    .followers = realm.roll(300, 4'000)};
    }
}
