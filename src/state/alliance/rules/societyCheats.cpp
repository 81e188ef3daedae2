#include "base/constants/mapDef.h"
#include "base/records/worldmap.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/boardShields.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/developer/cheats.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/wars/KWKingdomCtrl.h"

namespace {
int64_t cheatersAlliance(const Realm& realm) { return allianceIdOf(realm, realm.uid()); }

/// The one of that abbreviation, or else his own; 0 when there is none.
int64_t allianceMeant(const Realm& realm, const std::optional<std::string>& abbr) {
    const AllianceRecord* named = abbr ? allianceNamed(realm, *abbr) : findAlliance(realm, cheatersAlliance(realm));
    return named ? named->aid : 0;
}

ErrCode membersCheated(Realm& realm) {
    realm.post(MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return Cheat::done;
}

const Cheat takePost("post", "POST", "gives him a post of his alliance, 2 to 5; 0 takes it away", [](Realm& realm, int post) -> ErrCode {
    if (post == gAllianceOfficial::LEADER || (post && !findAlliancePost(post))) return Cheat::misused;
    if (membersOf(realm, cheatersAlliance(realm)).size() < 2) return allianceErrors::notMember;
    setPost(realm, realm.uid(), post);
    return membersCheated(realm);
});

const Cheat setJoined("joined", "SECONDS", "he joined his alliance so long ago", [](Realm& realm, int64_t ago) -> ErrCode {
    if (ago < 0) return Cheat::misused;
    if (!cheatersAlliance(realm)) return allianceErrors::notMember;
    changeAlliance(realm, cheatersAlliance(realm)).members[realm.uid()].joined = realm.now() - ago;
    return membersCheated(realm);
});

const Cheat beExpelled("expel", "", "his leader expels him", [](Realm& realm) -> ErrCode {
    const AllianceRecord* alliance = findAlliance(realm, cheatersAlliance(realm));
    return alliance ? expelMember(realm, alliance->leader(), realm.uid()) : allianceErrors::notMember;
});

const Cheat giveTitle("allianceTitle", "best|mobi|playoff|migrating VALUE [ABBR]",
                      "gives his or that alliance a title for so many seconds, a place in the playoffs, or lets it migrate (1)",
                      [](Realm& realm, std::string title, int64_t value, std::optional<std::string> abbr) -> ErrCode {
                          const int64_t aid = allianceMeant(realm, abbr);
                          if (!aid || value < 0) return Cheat::misused;
                          if (title == "best") realm.of<AllianceStanding>(aid).bestUntil = realm.now() + value;
                          else if (title == "mobi") realm.of<AllianceStanding>(aid).mobiBestUntil = realm.now() + value;
                          else if (title == "playoff" && value <= 3) realm.of<AllianceStanding>(aid).playoffPlace = int(value);
                          else if (title == "migrating") realm.of<AllianceStanding>(aid).isMigrating = value != 0;
                          else return Cheat::misused;
                          return membersCheated(realm);
                      });

const Cheat setPoints("alliancePoints", "POINTS", "sets the points of his alliance", [](Realm& realm, int64_t points) -> ErrCode {
    const int64_t aid = cheatersAlliance(realm);
    if (!aid || points < 0) return Cheat::misused;
    addAlliancePoints(realm, aid, points - alliancePointsOf(realm, aid));
    return Cheat::done;
});

const Cheat makeProxyKing("proxyKing", "0|1", "he stands in for the king, or no longer", [](Realm& realm, int isProxy) -> ErrCode {
    realm.of<Throne>(kingdomOf(realm, realm.uid())) = {.proxy = isProxy ? realm.uid() : 0};
    realm.post(MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED{});
    return Cheat::done;
});

const Cheat sendMemberAway("memberAway", "RANK MAP", "puts a member of that rank on a war's map (9999) or into another kingdom (2)",
                           [](Realm& realm, int rank, int64_t mapId) -> ErrCode {
                               if (mapId <= homeKingdom) return Cheat::misused;
                               for (const Uid lord : Circle::Allies(realm))
                                   if (membershipOf(realm, lord).rank == rank && cityPlaceOf(realm, lord).mapId == homeKingdom) {
                                       moveCity(realm, lord, {mapId, tileOf(realm, lord)});
                                       return membersCheated(realm);
                                   }
                               return allianceErrors::noSuchMember;
                           });

const Cheat bringApplicants("applicants", "COUNT", "makes his alliance private and lets so many lords apply",
                            [](Realm& realm, int count) -> ErrCode {
                                const int64_t aid = cheatersAlliance(realm);
                                if (!aid) return allianceErrors::notMember;
                                changeAlliance(realm, aid).isPrivate = true;
                                for (const Uid lord : Circle::Unallied(realm))
                                    if (count > 0 && !applyToAlliance(realm, lord, aid)) --count;
                                return Cheat::done;
                            });

const Cheat bringPostApplicants("postApplicants", "COUNT", "lets so many members apply for each vacant post",
                                [](Realm& realm, int count) -> ErrCode {
                                    for (int post = gAllianceOfficial::COMMANDER; post <= gAllianceOfficial::RECRUITER; ++post) {
                                        int left = count;
                                        for (const Uid lord : Circle::Allies(realm))
                                            if (left > 0 && !applyForPost(realm, lord, post)) --left;
                                    }
                                    return Cheat::done;
                                });

const Cheat beInvitedAsAlly("allyInvite", "ABBR", "that alliance invites his to be its ally",
                            [](Realm& realm, std::string abbr) -> ErrCode {
                                const AllianceRecord* other = allianceNamed(realm, abbr);
                                return other ? inviteAlly(realm, other->leader(), cheatersAlliance(realm)) : Cheat::misused;
                            });

const Cheat beSilenced("silence", "[ABBR]", "the leader of his alliance, or of that one, forbids him to write, or allows it again",
                       [](Realm& realm, std::optional<std::string> abbr) -> ErrCode {
                           const AllianceRecord* alliance = findAlliance(realm, allianceMeant(realm, abbr));
                           if (!alliance) return Cheat::misused;
                           const auto operation =
                               isSilencedOnBoard(realm, alliance->aid, realm.uid()) ? gAShieldListOperate::del : gAShieldListOperate::add;
                           return operateShieldList(realm, alliance->leader(), operation, {.uid = realm.uid()});
                       });

const Cheat haveDonated("donated", "POINTS HONOUR", "enters a donation of his in the rankings",
                        [](Realm& realm, int64_t points, int64_t honor) -> ErrCode {
                            if (!cheatersAlliance(realm) || points < 0 || honor < 0) return Cheat::misused;
                            creditDonation(realm, realm.uid(), {points, honor});
                            return membersCheated(realm);
                        });
}  // namespace
