/*
 * Turns the player's digs, helps and offers into the rows and button states that the screens show,
 * and sends his wishes on as requests. The getters reckon from the saved digs and the present time
 * and change nothing. The requests that change something pass through ask, which marks the latest
 * one as awaited, and through answeredBy, which posts the list's message after a refusal too. The
 * rules themselves are in the functions that the requests call.
 */
#include "state/alliance/treasure/allianceTreasureCtrl.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "state/alliance/rules/answer.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "state/alliance/treasure/digs.h"
#include "state/kingdom/lords.h"

using allianceTreasureltCtrl::chest;

namespace {
// The opening time is the full one of the table in seconds, not what is left: 4 hours give 14400.
TreasureChest describeChest(int index, int64_t treasure) {
    const auto& row = chest(treasure);
    return {.index = index, .teasureID = treasure, .quality = row.quality, .award = row.award, .openTime = row.hours * span::hour};
}

// Starts from the digger's view of the chest, then puts the helper's share in place of the award
// and adds whose chest it is.
TreasureChest describeHelp(const Realm& realm, Uid owner, int index, int64_t treasure) {
    const PlayerCard card = cardOf(realm, owner);
    TreasureChest shown = describeChest(index, treasure);
    shown.award = chest(treasure).share;
    shown.ownUid = owner;
    shown.nickName = card.nickName, shown.avatar = card.avatar, shown.iconID = card.iconID;
    return shown;
}

/// Its work, and then, if it was refused, the message all the same: the screens end their waiting on it.
template <class Message>
Realm::Work answeredBy(Realm::Work work) {
    // The message is posted here only after an error. A work that succeeds has to post its own, or
    // the screen would go on waiting.
    return [work = std::move(work)](Realm& realm) {
        const ErrCode err = work(realm);
        if (err) realm.post(Message{});
        return err;
    };
}
}  // namespace

int64_t allianceTreasureCtrl::getJoin1hourTime() const { return newcomersWait(realm(), realm().uid()); }

std::vector<TreasureChest> allianceTreasureCtrl::getTreasureList() const {
    std::vector<TreasureChest> list;
    for (const TreasureDigs::Offer& offer : treasureOfferedTo(realm(), realm().uid()))
        list.push_back(describeChest(offer.index, offer.treasure));
    return list;
}
int allianceTreasureCtrl::getLeftChance() const { return treasureDigsLeft(realm(), realm().uid()); }
int64_t allianceTreasureCtrl::getNextFreeTime() const { return nextFreeDig(realm(), realm().uid()); }
int64_t allianceTreasureCtrl::getNextAutoRefreshTime() const { return nextTreasureOffer(realm(), realm().uid()); }
int64_t allianceTreasureCtrl::getRefreshCostGold() const { return treasureRefreshPrice(realm(), realm().uid()); }

allianceTreasureCtrl::DigButton allianceTreasureCtrl::getDigBtnStatus() const {
    // The order matters: with no digs left today the button is closed, even if a free dig would be
    // due.
    if (!getLeftChance()) return {gTreasureBtnStatus::UNDIG};
    if (getNextFreeTime() <= 0) return {gTreasureBtnStatus::FREE};
    return {gTreasureBtnStatus::COST_GOLD, priceOfFurtherDig};
}

/// The open ones first.
std::vector<TreasureChest> allianceTreasureCtrl::getDigList() const {
    // A copy is sorted, so the saved order stays as it was. Ends that have passed are the
    // smallest, which puts open chests first; those with equal ends keep their order.
    std::vector<TreasureDigs::Chest> chests = player<TreasureDigs>().chests;
    std::ranges::stable_sort(chests, {}, &TreasureDigs::Chest::ends);
    std::vector<TreasureChest> list;
    for (const TreasureDigs::Chest& each : chests) {
        list.push_back(describeChest(each.index, each.treasure));
        if (each.helper) list.back().assistNickName = cardOf(realm(), each.helper).nickName;
    }
    return list;
}

allianceTreasureCtrl::DigState allianceTreasureCtrl::getDigedBtnStatus(int index) const {
    using namespace gTreasureDigStatus;
    const auto& chests = player<TreasureDigs>().chests;
    const auto* found = findIn(chests, index, &TreasureDigs::Chest::index);
    // A chest that is no longer there, such as one just emptied, shows as already called for, with
    // no time left.
    if (!found) return {CALLED_HELP};
    const int64_t left = found->ends - realm().now();
    // Being open outranks everything, then having a helper, then having called. A chest with a
    // helper and 60 seconds left is BE_HELPED; once its end has passed it is REWARD with time 0.
    return {left <= 0 ? REWARD : found->helper ? BE_HELPED : found->isCalled ? CALLED_HELP : CALL_HELP, std::max<int64_t>(0, left)};
}

// True while at least one chest is still closed: 2 open of 3 gives true, while 3 of 3 or no chests
// at all gives false.
bool allianceTreasureCtrl::isDigging() const { return getDigRewardCount() < std::ssize(player<TreasureDigs>().chests); }
int allianceTreasureCtrl::getDigRewardCount() const { return unclaimedChests(realm(), realm().uid()); }

std::vector<TreasureChest> allianceTreasureCtrl::getHelpList() const {
    std::vector<TreasureDigs::Help> helps = player<TreasureDigs>().helps;
    std::ranges::stable_sort(helps, {}, &TreasureDigs::Help::ends);
    std::vector<TreasureChest> list;
    // Helps that he has already given come first, by their ends, and after them the calls that he
    // can still answer.
    for (const TreasureDigs::Help& each : helps) list.push_back(describeHelp(realm(), each.owner, each.index, each.treasure));
    for (const TreasureCall& call : treasureCallsTo(realm(), realm().uid()))
        list.push_back(describeHelp(realm(), call.owner, call.index, call.treasure));
    return list;
}
int allianceTreasureCtrl::getHelpCount() const { return treasureHelpsLeft(realm(), realm().uid()); }

allianceTreasureCtrl::HelpState allianceTreasureCtrl::getHelpDigStatus(Uid ownUid, int index) const {
    using namespace gTreasureHelpStatus;
    for (const TreasureDigs::Help& each : player<TreasureDigs>().helps) {
        // Both must match, since chests of different allies can have the same index.
        if (each.owner != ownUid || each.index != index) continue;
        const auto& row = chest(each.treasure);
        const int64_t left = each.ends - realm().now();
        // The gold and the total time are the table's full values. A help runs for half of that
        // time, so the time left starts at half of the total.
        return {left > 0 ? HELPED : REWARD, row.gold, std::max<int64_t>(0, left), row.hours * span::hour};
    }
    // He has not helped with this one, so only today's remaining helps decide. Whether the ally's
    // call is still open is checked when he makes the request.
    return {getHelpCount() > 0 ? CAN_HELP : CANNOT_HELP};
}
bool allianceTreasureCtrl::isHelping() const { return getHelpRewardCount() < std::ssize(player<TreasureDigs>().helps); }
int allianceTreasureCtrl::getHelpRewardCount() const { return unclaimedShares(realm(), realm().uid()); }

// Each request gets a number, and only the latest is awaited. If 4 and 5 are both under way, the
// end of 4 leaves awaited_ at 5, and only the end of 5 sets it to 0. The callback is set up before
// the work runs, so it does not depend on what the work returns.
void allianceTreasureCtrl::ask(std::string_view name, std::vector<int64_t> args, Realm::Work work) {
    awaited_ = ++asked_;
    request(name, std::move(args), [number = awaited_, work = std::move(work)](Realm& realm) {
        realm.afterSaving([number] {
            // The controller is fetched anew here rather than captured, so the callback holds no
            // pointer to the one that asked.
            auto& treasure = VeskDGetCtrl<allianceTreasureCtrl>();
            if (treasure.awaited_ == number) treasure.awaited_ = 0;
        });
        return work(realm);
    });
}

void allianceTreasureCtrl::reqInitData() {
    using Answer = MESSAGE_ALLIANCE_TREASURE_INIT_BACK;
    ask("reqInitData", {}, answeredBy<Answer>(answerMember<Answer>));
}
void allianceTreasureCtrl::reqReFresh() {
    ask("reqReFresh", {},
        answeredBy<MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH>([](Realm& realm) { return refreshTreasure(realm, realm.uid()); }));
}
void allianceTreasureCtrl::reqDig(int index) {
    ask("reqDig", {index},
        answeredBy<MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH>([=](Realm& realm) { return digTreasure(realm, realm.uid(), index); }));
}
void allianceTreasureCtrl::reqCallHelp(int index) {
    ask("reqCallHelp", {index}, answeredBy<MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH>([=](Realm& realm) {
            return callForTreasureHelp(realm, realm.uid(), index);
        }));
}
void allianceTreasureCtrl::reqHelpAlies(Uid ownUid, int index) {
    ask("reqHelpAlies", {ownUid, index}, answeredBy<MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH>([=](Realm& realm) {
            return helpWithTreasure(realm, realm.uid(), ownUid, index);
        }));
}
void allianceTreasureCtrl::reqHelpAliesByGold(Uid ownUid, int index) {
    ask("reqHelpAliesByGold", {ownUid, index}, answeredBy<MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH>([=](Realm& realm) {
            return hurryTreasure(realm, realm.uid(), ownUid, index);
        }));
}
void allianceTreasureCtrl::reqReceive(int kind, Uid ownUid, int index) {
    const Realm::Work work = [=](Realm& realm) {
        // Only Help leads to a share; any other kind empties his own chest, and ownUid is then not
        // used.
        return kind == TreasureRecord::Help ? takeShare(realm, realm.uid(), ownUid, index) : emptyChest(realm, realm.uid(), index);
    };
    // After a refusal only the list that this kind concerns is told, so the message has to be
    // chosen along with the work.
    ask("reqReceive", {kind, ownUid, index},
        kind == TreasureRecord::Help ? answeredBy<MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH>(work)
                                     : answeredBy<MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH>(work));
}

void allianceTreasureCtrl::reqRecord(int kind) {
    // Goes to request directly and not through ask, so isAwaitingAnswer takes no notice of it.
    request("reqRecord", {kind}, [=](Realm& realm) -> ErrCode {
        MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK answer{kind};
        const auto& records = realm.read<TreasureDigs>(realm.uid()).records;
        // Without records of this kind the answer is still posted, with an empty list.
        if (const auto found = records.find(kind); found != records.end())
            for (const TreasureDigs::Record& record : found->second)
                answer.nData.push_back({.time = record.time,
                                        .event = record.event,
                                        .treasure = TreasureLog::Chest{record.treasure, chest(record.treasure).quality},
                                        .name = record.other ? cardOf(realm, record.other).nickName : ""});
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}
