/*
 * Keeps what each lord has given to his alliance by day, by week and in all, and answers for the
 * three rankings. Real donations enter a stored book through creditDonation(). For simulated lords
 * donationOf() adds gifts worked out from the clock at each reading and stored nowhere. A change
 * of membership drops the book.
 */
#include "state/alliance/rules/donations.h"

#include <cmath>
#include <numbers>

#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

namespace {
struct Donated {
    int64_t points = 0, honor = 0;
    KEPT(points, honor)
    void add(const AllianceMember::Donation& donation) { points += donation.sciPoint, honor += donation.honor; }
};

/// What a lord has donated to the alliance that he is in.
struct DonorsBook {
    static constexpr std::string_view name = "allianceDonations";
    Renewed<Donated, Period::Day> day;
    Renewed<Donated, Period::Week> week;
    Donated total;
    KEPT(day, week, total)
};

// Otherwise a lord would bring his old sums into the rankings of his next alliance.
const MembershipListener closeDonorsBook([](Realm& realm, const MembershipListener::Change& change) {
    if (realm.has<DonorsBook>(change.lord)) realm.drop<DonorsBook>(change.lord);
});

/// How many gifts a simulated lord has made up to a time. Each has a pace of his own, which swells and ebbs, so that the three
/// rankings differ.
int64_t unseenGiftsUntil(const Realm& realm, Uid lord, int64_t time) {
    constexpr double daysOfATide = 9, swell = 0.8, turn = 2 * std::numbers::pi;
    Dice dice(realm.seed(), "generosity", lord);
    const double giftsADay = double(dice.roll(4, 60)), phase = dice.fraction() * turn, days = double(time) / span::day;
    // A running count, of which callers take differences. The pace swings between 0.2 and 1.8
    // times giftsADay, so the count never falls. Rounding the count and not the difference lets
    // adjoining spans add up exactly.
    return int64_t(giftsADay * (days + swell * daysOfATide / turn * std::sin(days * turn / daysOfATide + phase)));
}

Donated unseenDonations(const Realm& realm, Uid lord, Period period) {
    constexpr int64_t pointsOfAGift = 40, honorOfAGift = 60;
    const int64_t begun = period == Period::Ever ? 0 : beginningOf(period, numberOf(period, realm.now()));
    // Neither gifts from before he joined count, nor any after he was last seen. Three gifts in
    // between make 120 points and 180 honor.
    const int64_t from = std::max(begun, membershipOf(realm, lord).joined), lastSeen = realm.now() - awayFor(realm, lord);
    if (lastSeen <= from) return {};
    const int64_t gifts = unseenGiftsUntil(realm, lord, lastSeen) - unseenGiftsUntil(realm, lord, from);
    return {gifts * pointsOfAGift, gifts * honorOfAGift};
}
}  // namespace

void creditDonation(Realm& realm, Uid lord, AllianceMember::Donation donation) {
    DonorsBook& book = realm.of<DonorsBook>(lord);
    book.day.change(realm.now()).add(donation);
    book.week.change(realm.now()).add(donation);
    book.total.add(donation);
    countDeed(realm, lord, gDeed::ALLIANCE_DONATE, 0);
}

AllianceMember::Donation donationOf(const Realm& realm, Uid lord, int kind) {
    if (!allianceIdOf(realm, lord)) return {};
    // Any kind other than DAY and WEEK is answered with the sum since he joined.
    const Period period = kind == gARankType::DAY ? Period::Day : kind == gARankType::WEEK ? Period::Week : Period::Ever;
    const DonorsBook& book = realm.read<DonorsBook>(lord);
    const Donated seen = period == Period::Day ? book.day.at(realm.now()) : period == Period::Week ? book.week.at(realm.now()) : book.total;
    const Donated unseen = isSimulated(lord) ? unseenDonations(realm, lord, period) : Donated();
    return {seen.points + unseen.points, seen.honor + unseen.honor};
}
