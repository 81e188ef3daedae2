#include "state/daily/loginRewardCtrl.h"

#include "state/city/grownHarvest.h"
#include "state/developer/cheats.h"
#include "state/guide/guideCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/periods.h"

namespace gDeed {
constexpr Deed FLIP_CARD{"flipCard"};  // the day of the cycle
}

namespace {
constexpr int deck[loginRewardCtrl::cardCount] = {1, 1, 2, 3, 5};

/// A card gets its multiplier only when it is turned: nobody can learn a hidden one.
struct LoginCycle {
    static constexpr std::string_view name = "loginCycle";
    int cycles = 0;                        // that are over
    std::vector<int> won;                  // the multiplier of each day so far
    std::map<int, int> turned;             // by location
    Renewed<int, Period::Day> todaysCard;  // its location; 0: still to flip
    KEPT(cycles, won, turned, todaysCard)
};

/// As it is today: a used-up deck and a finished cycle stay in sight until the day ends.
LoginCycle cycleOfToday(const Realm& realm, Uid lord) {
    LoginCycle cycle = realm.read<LoginCycle>(lord);
    if (cycle.todaysCard.at(realm.now())) return cycle;
    if (cycle.turned.size() >= std::size(deck)) cycle.turned.clear();
    if (std::ssize(cycle.won) >= dailyLoginRead::getMaxDay()) {
        cycle.won.clear();
        ++cycle.cycles;
    }
    return cycle;
}

int drawMultiplier(Realm& realm, const LoginCycle& cycle) {
    std::multiset<int> hidden(std::begin(deck), std::end(deck));
    for (const auto& [location, multiplier] : cycle.turned) hidden.extract(multiplier);
    return realm.dice().pick(hidden);
}

ItemStack rewardOf(const Realm& realm, Uid lord, const dailyLoginRead::Day& day) {
    return grownReward(realm, lord, {day.reward.front()}, smallCastle).front();
}

ErrCode flipCard(Realm& realm, Uid lord, int location) {
    LoginCycle cycle = cycleOfToday(realm, lord);
    if (cycle.todaysCard.at(realm.now())) return gErrDef::ERR_AWARD_HAVE_GET;
    const auto* day = dailyLoginRead::getLoginAwardByDay(int(cycle.won.size()) + 1);
    if (!day || location < 1 || location > loginRewardCtrl::cardCount || cycle.turned.contains(location))
        return gErrDef::Err_ILLEGAL_PARAMS;

    const int multiplier = drawMultiplier(realm, cycle);
    cycle.turned[location] = multiplier;
    cycle.won.push_back(multiplier);
    cycle.todaysCard.change(realm.now()) = location;
    realm.of<LoginCycle>(lord) = cycle;
    gainShown(realm, lord, {rewardOf(realm, lord, *day)}, multiplier);
    countDeed(realm, lord, gDeed::FLIP_CARD, day->day);
    realm.postTo(lord, MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS{location, multiplier});
    realm.postTo(lord, MESSAGE_UPDATE_LOGIN_REWARD{});
    return gErrDef::Err_None;
}

void announceCard(Realm& realm) {
    realm.post(MESSAGE_DAILYLOGIN_NOTIFY_DAILYREWARD{});
    realm.post(MESSAGE_UPDATE_LOGIN_REWARD{});
}
const Turn dealCard(Period::Day, announceCard);

const Cheat loginDayCheat("loginDay", "DAY", "makes it that day of the login cycle, with its card still to flip",
                          [](Realm& realm, int day) -> ErrCode {
                              if (!dailyLoginRead::getLoginAwardByDay(day)) return Cheat::misused;
                              LoginCycle cycle;
                              for (int past = 0; past < day - 1; ++past) cycle.won.push_back(deck[size_t(past) % std::size(deck)]);
                              for (size_t card = 0; card < cycle.won.size() % std::size(deck); ++card)
                                  cycle.turned[int(card) + 1] = deck[card];
                              realm.player<LoginCycle>() = cycle;
                              announceCard(realm);
                              return Cheat::done;
                          });
}  // namespace

bool loginRewardCtrl::getCanReceive() const { return realm().uid() && !getTodayIndex(); }
int loginRewardCtrl::getCurDay() const { return int(cycleOfToday(realm(), realm().uid()).won.size()) + (getTodayIndex() ? 0 : 1); }
int loginRewardCtrl::getRewardType() const { return cycleOfToday(realm(), realm().uid()).cycles > 0; }

std::vector<LoginCard> loginRewardCtrl::getCardList() const {
    const auto turned = cycleOfToday(realm(), realm().uid()).turned;
    std::vector<LoginCard> cards;
    for (int location = 1; location <= cardCount; ++location)
        cards.push_back(turned.contains(location) ? LoginCard{location, true, turned.at(location)} : LoginCard{location});
    return cards;
}

std::optional<int> loginRewardCtrl::getTodayIndex() const {
    const int location = player<LoginCycle>().todaysCard.at(realm().now());
    return location ? std::optional(location) : std::nullopt;
}

std::optional<int> loginRewardCtrl::getRecord(int day) const {
    const auto won = cycleOfToday(realm(), realm().uid()).won;
    return day >= 1 && day <= std::ssize(won) ? std::optional(won[size_t(day - 1)]) : std::nullopt;
}

ItemStack loginRewardCtrl::getReward(const dailyLoginRead::Day& day) const { return rewardOf(realm(), realm().uid(), day); }

void loginRewardCtrl::receiveReward(int location) {
    request("receiveLoginReward", {location}, [=](Realm& realm) { return flipCard(realm, realm.uid(), location); });
}

bool loginRewardCtrl::isFinishGuide() const { return !VeskDGetCtrl<guideCtrl>().isStepDue(guideStep); }
void loginRewardCtrl::finishiGuide() { VeskDGetCtrl<guideCtrl>().stepDone(guideStep); }
