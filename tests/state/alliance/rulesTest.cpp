#include "base/constants/allianceDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/records/prizes.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/activeness/activePoints.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "state/alliance/allianceBWList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/allianceRank.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/alliance/allianceSetting.h"
#include "state/alliance/allianceTerritoryCtrl.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/beast/beasts.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/alliance/hunt/hunts.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/groupMail.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/allianceScience.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/store/allianceStore.h"
#include "state/alliance/store/stock.h"
#include "state/alliance/territory/warehouse.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/alliance/treasure/digs.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"
#include "state/ruleBook.h"

namespace {
struct AllianceRuleBook : RuleBook {
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    allianceMgr& alliances = VeskDGetCtrl<allianceMgr>();

    /// On a Monday at noon, when nobody has a bonus, of a week with an odd number.
    AllianceRuleBook() {
        const int64_t odd = (numberOf(Period::Week, realm.now()) + 1) / 2 * 2 + 1;
        realm.moveClock(beginningOf(Period::Week, odd) + span::day / 2 - realm.now());
        prepare("city 30; give 1001 10000");
    }
    void countPoints() {
        also["points of the alliance"] = [this] { return alliancePointsOf(realm, own()); };
    }
    int64_t own() const { return allianceIdOf(realm, me); }
    static int64_t aidOf(std::string_view abbr) { return allianceNamed(Realm::running(), abbr)->aid; }
    /// Its index; one that doesn't exist for an empty list.
    static int firstOf(const auto& list) { return list.empty() ? -1 : list.front().index; }
    /// His ally of that rank.
    Uid member(int rank) const {
        for (const Uid lord : membersOf(realm, own()))
            if (lord != me && membershipOf(realm, lord).rank == rank) return lord;
        return 0;
    }
};
}  // namespace

TEST_F(AllianceRuleBook, OfFoundingAndJoining) {
    change([&](Realm&) {
        for (const char* abbr : {"OAS", "SUN", "STM", "TEA"}) {
            AllianceRecord& alliance = changeAlliance(realm, aidOf(abbr));
            alliance.isPrivate = abbr != std::string_view("STM");
            alliance.joinLevel = 30, alliance.joinPower = powerOf(realm, me), alliance.memberLimit = 100;
        }
    });
    const int64_t open = aidOf("STM"), closed = aidOf("OAS"), other = aidOf("SUN"), inviting = aidOf("TEA");
    change([&](Realm&) { realm.of<Recruiting>(inviting).invited[me] = findAlliance(realm, inviting)->leader(); });
    const auto applyBehind = [&](size_t others) {
        return [&, others] {
            change([&](Realm&) { realm.of<Recruiting>(closed).applicants.resize(others); });
            alliances.reqApplyJion(closed);
        };
    };
    check({
        {"an alliance of his own",
         "city 5",
         [&] { alliances.reqCreateAlliance("Book of Rules", "BOR", "We read.", gLanguage::EN); },
         {"-200 Gold; after 1: You are in an alliance already.", "199 Gold: You don't have enough gold.", "city 6: free",
          "alliance OAS: You are in an alliance already."},
         "city 6; alliance OAS"},
        {"one with a tag that is taken", "", [&] { alliances.reqCreateAlliance("Book of Rules", "OAS", ""); }, {"That tag is taken."}},
        {"one in a language that nobody speaks",
         "",
         [&] { alliances.reqCreateAlliance("Book of Rules", "BOR", "", 99); },
         {"That can't be done now."}},
        {"his first place in an open alliance",
         "",
         [&] { alliances.reqJoinAlliance(open); },
         {"+200 Gold; after 1: You are in an alliance already.", "city 29: You don't meet the requirements yet.",
          "building 111 1: You don't meet the requirements yet.",
          "allianceTitle migrating 1 STM: The alliance is moving to another kingdom.", "alliance OAS: You are in an alliance already."},
         "city 29; building 111 1; allianceTitle migrating 1 STM; alliance OAS"},
        {"a place in one that takes members by application",
         "",
         [&] { alliances.reqJoinAlliance(closed); },
         {"This alliance takes members by application only."}},
        {"a place that he is invited to",
         "city 29",
         [&] { alliances.reqJoinAlliance(inviting); },
         {"+200 Gold; after 1: You are in an alliance already."}},
        {"a place in another kingdom's alliance",
         "",
         [&] { alliances.reqJoinAlliance(alliancesOf(realm, 2).front()); },
         {"That is in another kingdom."}},
        {"a place in an alliance that is no more", "", [&] { alliances.reqJoinAlliance(1); }, {"That alliance no longer exists."}},
        {"an application",
         "",
         [&] { alliances.reqApplyJion(closed); },
         {"free; after 1: You have applied already.", "city 29: You don't meet the requirements yet.",
          "allianceTitle migrating 1 OAS: The alliance is moving to another kingdom.", "alliance SUN: You are in an alliance already."},
         "city 29; allianceTitle migrating 1 OAS; alliance SUN"},
        {"the last application that an alliance reads", "", applyBehind(199), {"free; after 1: You have applied already."}},
        {"an application to one that has enough of them", "", applyBehind(200), {"The alliance is full."}},
        {"an application to an open alliance", "", [&] { alliances.reqApplyJion(open); }, {"That can't be done now."}},
        {"an application that was never written, taken back",
         "",
         [&] { alliances.reqCancelApplyJoin(other); },
         {"That application is no longer open."}},
    });
    alliances.reqApplyJion(closed);
    client->frames(2);
    check({{"an application, taken back",
            "",
            [&] { alliances.reqCancelApplyJoin(closed); },
            {"free; after 1: That application is no longer open.", "clock 86400: That application is no longer open."},
            "clock 86400"}});
    checkFigures({{"whether the alliance's card tells of it", [&] { return describeMember(realm, me).curApplyAid == closed; }, {{"", 1}}}});
}

TEST_F(AllianceRuleBook, OfRecruiting) {
    prepare("alliance OAS 5");
    const std::vector<Uid> strangers = Circle::Unallied(realm);
    const Uid foreigner = lordsOf(realm, 2).front(), applicant = strangers[9], taken = membersOf(realm, aidOf("SUN")).front();
    change([&](Realm&) {
        AllianceRecord& alliance = changeAlliance(realm, own());
        alliance.isPrivate = true, alliance.joinLevel = 0, alliance.joinPower = 0, alliance.memberLimit = 100;
        applyToAlliance(realm, applicant, own());
    });
    const auto officers = "rank 4; rank 3; members 99; members 100";
    const auto inviteBeside = [&](Uid others) {
        return [&, others] {
            change([&](Realm&) {
                auto& invited = realm.of<Recruiting>(own()).invited;
                invited.clear();
                for (Uid lord = 1; lord <= others; ++lord) invited[lord] = me;
            });
            alliances.reqInviteJoin(strangers[0]);
        };
    };
    check({
        {"an invitation",
         "",
         [&] { alliances.reqInviteJoin(strangers[0]); },
         {"free; after 1: The invitation has been sent already.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "members 99: free", "members 100: The alliance is full."},
         officers},
        {"the last invitation", "", inviteBeside(199), {"free"}},
        {"one invitation too many", "", inviteBeside(200), {"Too many invitations are open."}},
        {"an invitation to another kingdom", "", [&] { alliances.reqInviteJoin(foreigner); }, {"That is in another kingdom."}},
        {"an invitation to a member of another alliance",
         "",
         [&] { alliances.reqInviteJoin(taken); },
         {"That lord has joined an alliance."}},
        {"a notice to all",
         "",
         [&] { alliances.reqNoticeInvite(); },
         {"-200 Gold; after 13: No lord without an alliance meets your terms for joining.", "199 Gold: You don't have enough gold.",
          "rank 4: -200 Gold", "rank 3: You don't have permission to do that.", "members 99: -200 Gold",
          "members 100: The alliance is full."},
         officers},
        {"an applicant's yes",
         "",
         [&] { alliances.reqAgreeApplication(applicant); },
         {"free; after 1: That application is no longer open.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "members 99: free", "members 100: The alliance is full.", "allianceTitle migrating 1: The alliance is moving to another kingdom.",
          "clock 86000: free", "clock 86400: That application is no longer open."},
         "rank 4; rank 3; members 99; members 100; allianceTitle migrating 1; clock 86000; clock 86400"},
        {"an applicant's no",
         "",
         [&] { alliances.reqRejectApplication(applicant); },
         {"free; after 1: That application is no longer open.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "members 99: free", "members 100: free"},
         officers},
    });
    checkFigures({{"applicants who wait for him",
                   [&] { return applicantsAwaiting(realm, me); },
                   {{"", 1}, {"applicants 3", 4}, {"applicants 3; clock 86000", 4}, {"applicants 3; clock 86400", 0}}}});
}

TEST_F(AllianceRuleBook, OfMembers) {
    using namespace gAllianceRank;
    prepare("alliance OAS 5; army");
    const Uid novice = member(R1), officer = member(R4);
    const auto ranks = "rank 4; rank 3";
    check({
        {"a novice's promotion",
         "",
         [&] { alliances.reqPromoteMember(novice, membershipOf(realm, novice).rank); },
         {"free; after 3: You don't have permission to do that.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an officer's demotion",
         "",
         [&] { alliances.reqDemoteMember(officer, membershipOf(realm, officer).rank); },
         {"free; after 3: You don't have permission to do that.", "rank 4: You don't have permission to do that.",
          "rank 3: You don't have permission to do that."},
         ranks},
        {"the demotion of an officer who was a novice when he was seen",
         "",
         [&] { alliances.reqDemoteMember(officer, R1); },
         {"This member's rank has changed."}},
        {"a novice, expelled",
         "",
         [&] { alliances.reqExpelMember(novice); },
         {"free; after 1: That lord is no longer a member.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an officer, expelled",
         "",
         [&] { alliances.reqExpelMember(officer); },
         {"free; after 1: That lord is no longer a member.", "rank 4: You don't have permission to do that.",
          "rank 3: You don't have permission to do that."},
         ranks},
        {"the alliance, handed over",
         "",
         [&] { alliances.reqDemiseAlliance(officer); },
         {"free; after 1: You don't have permission to do that.", "rank 4: You don't have permission to do that.",
          "proxyKing 1: Name a king first."},
         "rank 4; proxyKing 1"},
        {"the alliance, left",
         "rank 4",
         [&] { alliances.reqQuitAlliance(); },
         {"free; after 1: You are not in an alliance.", "rank 5: Hand the leadership over before you leave.",
          "marchTo me rally scorpionKing: The troops have to come home first."},
         "rank 5; marchTo me rally scorpionKing"},
        {"the leadership of one who is here",
         "rank 4",
         [&] { alliances.reqReplaceLeader(member(R5)); },
         {"The leader hasn't been away for more than seven days."}},
        {"the leadership of one who has left",
         "alliance WFA 3",
         [&] { alliances.reqReplaceLeader(member(R5)); },
         {"-1000 Gold; after 1: You don't have permission to do that.", "999 Gold: You don't have enough gold.",
          "rank 2: You don't have permission to do that."},
         "rank 2"},
        {"the leadership of one who doesn't lead",
         "rank 4",
         [&] { alliances.reqReplaceLeader(novice); },
         {"That lord is no longer a member."}},
        {"a member's move to him",
         "",
         [&] { alliances.reqInviteMoveCity(novice, {}, gInviteMoveCityType::BLUR); },
         {"free; after 1: The invitation has been sent already.", "rank 3: You don't have permission to do that.",
          "rank 1: You don't have permission to do that."},
         "rank 3; rank 1"},
        {"his own move to him",
         "",
         [&] { alliances.reqInviteMoveCity(me, {}, gInviteMoveCityType::BLUR); },
         {"That lord is no longer a member."}},
        {"a letter to all",
         "",
         [&] { alliances.reqSendAllianceAllMail("Today", "We meet."); },
         {"free", "rank 3: free", "rank 2: You don't have permission to do that."},
         "rank 3; rank 2"},
        {"a letter without words", "", [&] { alliances.reqSendAllianceAllMail("Today", " "); }, {"Write something first."}},
        {"as long a letter as there can be",
         "",
         [&] { alliances.reqSendAllianceAllMail(std::string(30, 'a'), std::string(500, 'a')); },
         {"free"}},
        {"a letter with too long a title",
         "",
         [&] { alliances.reqSendAllianceAllMail(std::string(31, 'a'), "We meet."); },
         {"The text is too long."}},
        {"a letter of too many",
         "",
         [&] { alliances.reqSendAllianceAllMail("", std::string(groupMail::longestText + 1, 'a')); },
         {"The text is too long."}},
    });
    const auto distanceAfterCall = [&] {
        alliances.reqInviteMoveCity(novice, {}, gInviteMoveCityType::BLUR);
        client->frames(2), client->command("clock 180");
        return int64_t(distanceBetween(tileOf(realm, novice), tileOf(realm, me)));
    };
    checkFigures({
        {"tiles to a member whom he has asked to come", distanceAfterCall, {{"", 11}}},
        {"letters that stay of a letter with one too many",
         [] { return int64_t(groupMail::lengthOf(groupMail::shortened(std::string(501, 'a'), 500))); },
         {{"", 500}}},
    });
}

TEST_F(AllianceRuleBook, OfPosts) {
    using namespace gAllianceRank;
    using namespace gAllianceOfficial;
    prepare("alliance OAS 5");
    const Uid officer = member(R4), stranger = Circle::Unallied(realm).front();
    change([&](Realm&) {
        for (int post = COMMANDER; post <= RECRUITER; ++post)
            if (const Uid holder = findAlliance(realm, own())->holderOf(post)) setPost(realm, holder, NONE);
        setPost(realm, officer, RECRUITER);
    });
    const Uid other = member(R4);
    check({
        {"a post for a member",
         "",
         [&] { alliances.reqAppointAllianceOfficial(other, PLANNERS); },
         {"free; after 1: That post is taken.", "rank 4: You don't have permission to do that.",
          "post 4: You don't have permission to do that."},
         "rank 4; post 4"},
        {"a post for a novice",
         "",
         [&] { alliances.reqAppointAllianceOfficial(member(R1), PLANNERS); },
         {"free; after 1: That post is taken."}},
        {"a second post", "", [&] { alliances.reqAppointAllianceOfficial(officer, PLANNERS); }, {"Nobody holds more than one post."}},
        {"a post that there isn't", "", [&] { alliances.reqAppointAllianceOfficial(other, 99); }, {"That can't be done now."}},
        {"the leader's post", "", [&] { alliances.reqAppointAllianceOfficial(other, LEADER); }, {"That can't be done now."}},
        {"a post for a stranger",
         "",
         [&] { alliances.reqAppointAllianceOfficial(stranger, PLANNERS); },
         {"That lord is no longer a member."}},
        {"an application for a post",
         "rank 3",
         [&] { alliances.reqApplyAllianceOfficial(PLANNERS); },
         {"free; after 1: You have applied already.", "rank 2: You don't have permission to do that.",
          "rank 5: Nobody holds more than one post.", "post 2: Nobody holds more than one post.", "post 4: That post is taken.",
          "alliance none: You are not in an alliance."},
         "rank 2; rank 5; post 2; post 4; alliance none"},
        {"a post, taken away",
         "",
         [&] { alliances.reqFireAllianceOfficial(RECRUITER, officer); },
         {"free; after 1: Nobody holds that post.", "rank 4: You don't have permission to do that."},
         "rank 4"},
        {"a post that somebody else has by now, taken away",
         "",
         [&] { alliances.reqFireAllianceOfficial(RECRUITER, other); },
         {"This member's rank has changed."}},
        {"the leader's post, taken away", "", [&] { alliances.reqFireAllianceOfficial(LEADER, me); }, {"Nobody holds that post."}},
    });
    const auto postAfterApplying = [&] {
        alliances.reqApplyAllianceOfficial(PLANNERS);
        client->frames(2), client->command("clock 180");
        return membershipOf(realm, me).post;
    };
    checkFigures({{"the post that he has applied for", postAfterApplying, {{"rank 3", PLANNERS}}}});
}

TEST_F(AllianceRuleBook, OfSettings) {
    prepare("alliance OAS 5");
    auto& settings = VeskDGetCtrl<allianceSetting>();
    const std::string longText(201, 'a');
    const auto ranks = "rank 4; rank 3";
    check({
        {"a flag",
         "",
         [&] { settings.reqModifyFlag(7); },
         {"-1000 Gold; after 1: That can't be done now.", "999 Gold: You don't have enough gold.",
          "rank 4: You don't have permission to do that.", "rank 3: You don't have permission to do that."},
         ranks},
        {"the flag of the best",
         "allianceTitle best 60",
         [&] { settings.reqModifyFlag(allianceDesRead::bestAllianceFlag); },
         {"free; after 1: That can't be done now.", "clock 60: That can't be done now."},
         "clock 60"},
        {"the flag of the mobilization's best",
         "allianceTitle mobi 60",
         [&] { settings.reqModifyFlag(allianceDesRead::mobiBestAllianceFlag); },
         {"free; after 1: That can't be done now.", "clock 60: That can't be done now."},
         "clock 60"},
        {"a name",
         "",
         [&] { settings.reqModifyName("Book of Rules"); },
         {"-500 Gold; after 1: That name is taken.", "499 Gold: You don't have enough gold.",
          "rank 4: You don't have permission to do that.", "rank 3: You don't have permission to do that."},
         ranks},
        {"as short a name as there can be, of any script",
         "",
         [&] { settings.reqModifyName("\u4e00\ud7a39"); },
         {"-500 Gold; after 1: That name is taken.", "499 Gold: You don't have enough gold."}},
        {"as long a name as there can be",
         "",
         [&] { settings.reqModifyName("The Book of 10 Rules"); },
         {"-500 Gold; after 1: That name is taken.", "499 Gold: You don't have enough gold."}},
        {"a name with a full stop", "", [&] { settings.reqModifyName("Book. Rules"); }, {"That name can't be used."}},
        {"a name of 21 letters", "", [&] { settings.reqModifyName("Book of Rules and All"); }, {"A name has 3 to 20 characters."}},
        {"a tag",
         "",
         [&] { settings.reqModifyAbbr("BOR"); },
         {"-200 Gold; after 1: That tag is taken.", "199 Gold: You don't have enough gold.",
          "rank 4: You don't have permission to do that.", "rank 3: You don't have permission to do that."},
         ranks},
        {"a tag with a blank", "", [&] { settings.reqModifyAbbr("B R"); }, {"That tag can't be used."}},
        {"a notice",
         "",
         [&] { settings.reqModifyNotice("We meet."); },
         {"free", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"a notice that is too long", "", [&] { settings.reqModifyNotice(longText); }, {"The text is too long."}},
        {"a slogan",
         "",
         [&] { settings.reqModifyManifesto("We read."); },
         {"free", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"no slogan", "", [&] { settings.reqModifyManifesto(""); }, {"free"}},
        {"a slogan with a word that isn't allowed",
         "",
         [&] { settings.reqModifyManifesto("Ask the Admins"); },
         {"The text holds words or letters that aren't allowed."}},
        {"a slogan that is too long", "", [&] { settings.reqModifyManifesto(longText); }, {"The text is too long."}},
        {"a rank's title",
         "",
         [&] {
             settings.reqModifyRankName({{1, "Readers"}});
         },
         {"free", "rank 4: You don't have permission to do that.", "rank 3: You don't have permission to do that."},
         ranks},
        {"the officials' title",
         "",
         [&] {
             settings.reqModifyRankName({{gAllianceRank::OFFICIAL, "Writers"}});
         },
         {"free"}},
        {"a rank's title with a full stop",
         "",
         [&] {
             settings.reqModifyRankName({{1, "Rea.ers"}});
         },
         {"The text holds words or letters that aren't allowed."}},
        {"a title of no rank",
         "",
         [&] {
             settings.reqModifyRankName({{0, "Readers"}});
         },
         {"That can't be done now."}},
        {"a title of no rank above all",
         "",
         [&] {
             settings.reqModifyRankName({{7, "Readers"}});
         },
         {"That can't be done now."}},
        {"a language",
         "",
         [&] { settings.reqModifyLanguage(gLanguage::EN); },
         {"free", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"a language that nobody speaks", "", [&] { settings.reqModifyLanguage(99); }, {"That can't be done now."}},
        {"applications",
         "",
         [&] { settings.reqModifyRecruitType(gARecruit::private_); },
         {"free", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an open door", "", [&] { settings.reqModifyRecruitType(gARecruit::public_); }, {"free"}},
        {"no terms for joining", "", [&] { settings.reqModifyRecruitCondition(0, 0); }, {"free"}},
        {"terms for joining",
         "",
         [&] { settings.reqModifyRecruitCondition(130, allianceSetting::mostJoinPower); },
         {"free", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"a castle that can't be built as a term", "", [&] { settings.reqModifyRecruitCondition(131, 1000); }, {"That can't be done now."}},
        {"a power below nothing as a term", "", [&] { settings.reqModifyRecruitCondition(1, -1); }, {"That can't be done now."}},
        {"a power beyond all as a term",
         "",
         [&] { settings.reqModifyRecruitCondition(1, allianceSetting::mostJoinPower + 1); },
         {"That can't be done now."}},
    });
}

TEST_F(AllianceRuleBook, OfRightsAndColours) {
    prepare("alliance OAS 5");
    auto& rights = VeskDGetCtrl<permissionCtrl>();
    auto& land = VeskDGetCtrl<allianceTerritoryCtrl>();
    const auto colour = [&] { return realm.read<AllianceStanding>(own()).territoryColor.value_or(0); };
    change([&](Realm&) { realm.of<AllianceStanding>(own()).territoryColor.reset(); });
    const int last = int(std::ssize(allianceDesRead::landcolor()));
    const PermissionChanges usual{{gAPermission::EXPEL_MEMBER, {{3, true}}}}, fixed{{gAPermission::DISMISS, {{4, true}}}};
    check({
        {"another colour each time",
         "",
         [&] { land.modifyTerritoryColor(colour() + 1); },
         {"free ... -1000 Gold; after 9: That can't be done now.", "rank 4: You don't have permission to do that."},
         "rank 4"},
        {"the last colour", "", [&] { land.modifyTerritoryColor(last); }, {"free; after 1: That can't be done now."}},
        {"a colour after the last one", "", [&] { land.modifyTerritoryColor(last + 1); }, {"That can't be done now."}},
        {"no colour", "", [&] { land.modifyTerritoryColor(0); }, {"That can't be done now."}},
        {"a right for a rank",
         "",
         [&] { rights.reqModifyPermission(usual); },
         {"free", "rank 4: You don't have permission to do that.", "alliance none: You don't have permission to do that."},
         "rank 4; alliance none"},
        {"a right that is the leader's alone", "", [&] { rights.reqModifyPermission(fixed); }, {"That can't be done now."}},
    });
    using namespace gAllianceRank;
    checkFigures({
        {"entries of his alliance's menu", [&] { return std::ssize(rights.getManageMenu()); }, {{"", 11}, {"rank 1", 9}}},
        {"its settings that he may change", [&] { return std::ssize(rights.getSettingsMenu()); }, {{"", 7}, {"rank 4", 4}, {"rank 1", 0}}},
        {"what he may do to a novice", [&] { return std::ssize(rights.getMemberMenu(R1).left); }, {{"", 3}, {"rank 1", 0}}},
        {"what he may do to a leader", [&] { return std::ssize(rights.getMemberMenu(R5).left); }, {{"rank 1", 1}}},
        {"what he may do to an applicant", [&] { return std::ssize(rights.getNewMemberMenu().left); }, {{"", 2}, {"rank 1", 0}}},
    });
}

TEST_F(AllianceRuleBook, OfItsBoard) {
    prepare("alliance OAS 5");
    auto& board = VeskDGetCtrl<allianceMsg>();
    const int64_t neighbour = aidOf("SUN");
    const Uid stranger = Circle::Unallied(realm).front();
    using enum gAShieldListOperate;
    board.reqSendAllianceMsg(own(), {.text = "We meet."});
    board.reqSendAllianceMsg(neighbour, {.text = "Peace?"});
    client->frames(2);
    const auto lineOn = [&](int64_t aid, bool isHis) {
        for (const int64_t line : realm.read<Talk>(talkIn(gChatChannel::ALLIANCEMSG, aid)).lines)
            if ((realm.read<ChatLine>(line).speaker.uid == me) == isHis) return line;
        return int64_t{0};
    };
    const int64_t hisAtHome = lineOn(own(), true), anothers = lineOn(own(), false), hisAbroad = lineOn(neighbour, true),
                  neighbours = lineOn(neighbour, false);
    also["silenced"] = [&] { return std::ssize(board.shieldlord()) + std::ssize(board.shieldalliance()); };
    check({
        {"another's line on the own board, deleted",
         "",
         [&] { board.reqDeleteAllianceMsg(anothers); },
         {"free; after 1: This message is no longer there.", "rank 4: You don't have permission to do that."},
         "rank 4"},
        {"his own line, deleted",
         "rank 1",
         [&] { board.reqDeleteAllianceMsg(hisAtHome); },
         {"free; after 1: This message is no longer there."}},
        {"his line on a neighbour's board, deleted",
         "",
         [&] { board.reqDeleteAllianceMsg(hisAbroad); },
         {"free; after 1: This message is no longer there."}},
        {"a neighbour's line on his board, deleted",
         "",
         [&] { board.reqDeleteAllianceMsg(neighbours); },
         {"You don't have permission to do that."}},
        {"words on the board of an alliance that is no more",
         "",
         [&] { board.reqSendAllianceMsg(1, {.text = "Peace?"}); },
         {"That alliance no longer exists."}},
        {"an alliance that is no more, silenced", "", [&] { board.reqOperateShieldList(add, {.aid = 1}); }, {"That can't be done now."}},
        {"nobody, silenced", "", [&] { board.reqOperateShieldList(add, {.uid = 1}); }, {"That can't be done now."}},
        {"words on the own board",
         "rank 1",
         [&] { board.reqSendAllianceMsg(own(), {.text = "We meet."}); },
         {"free", "silence: This alliance does not let you write."},
         "silence"},
        {"words on a neighbour's board",
         "",
         [&] { board.reqSendAllianceMsg(neighbour, {.text = "Peace?"}); },
         {"free", "silence SUN: This alliance does not let you write."},
         "silence SUN"},
        {"no words on the board", "", [&] { board.reqSendAllianceMsg(own(), {}); }, {"Write something first."}},
        {"a stranger, silenced",
         "",
         [&] { board.reqOperateShieldList(add, {.uid = stranger}); },
         {"+1 silenced ... free", "rank 4: You don't have permission to do that."},
         "rank 4"},
        {"a neighbour, silenced", "", [&] { board.reqOperateShieldList(add, {.aid = neighbour}); }, {"+1 silenced ... free"}},
        {"his own alliance, silenced", "", [&] { board.reqOperateShieldList(add, {.aid = own()}); }, {"That can't be done now."}},
        {"himself, silenced", "", [&] { board.reqOperateShieldList(add, {.uid = me}); }, {"That can't be done now."}},
    });
    const auto isSilenced = [&] { return board.isLordInShieldList(stranger) || board.isAllianceInShieldList(neighbour); };
    checkFigures({{"whether strangers are silenced before he does it", isSilenced, {{"", 0}}}});

    VeskDGetCtrl<permissionCtrl>().reqModifyPermission({{gAPermission::MESSAGE_SHIELD, {{gAllianceRank::R4, true}}}});
    client->frames(2);
    const auto silence = [&](int rank) { return [&, rank] { board.reqOperateShieldList(add, {.uid = member(rank)}); }; };
    check({
        {"a novice, silenced by an officer whom the leader lets", "rank 4", silence(gAllianceRank::R1), {"+1 silenced ... free"}},
        {"an officer, silenced by another", "rank 4", silence(gAllianceRank::R4), {"You don't have permission to do that."}},
        {"the leader, silenced by an officer", "rank 4", silence(gAllianceRank::R5), {"You don't have permission to do that."}},
    });
}

TEST_F(AllianceRuleBook, OfWhoIsAwayInAWar) {
    constexpr int64_t war = 9999;
    prepare("alliance OAS 3");
    auto& settings = VeskDGetCtrl<allianceSetting>();
    const Uid novice = member(gAllianceRank::R1);
    change([&](Realm&) {
        moveCity(realm, me, {war, cityPlaceOf(realm, me).tile});
        changeAlliance(realm, aidOf("STM")).isPrivate = false;
        if (const Uid holder = findAlliance(realm, own())->holderOf(gAllianceOfficial::PLANNERS))
            setPost(realm, holder, gAllianceOfficial::NONE);
    });
    check({
        {"an alliance, founded from afar",
         "alliance none",
         [&] { alliances.reqCreateAlliance("Book of Rules", "BOR", ""); },
         {"That can't be done away from your kingdom."}},
        {"an alliance, joined from afar",
         "alliance none",
         [&] { alliances.reqJoinAlliance(aidOf("STM")); },
         {"That can't be done away from your kingdom."}},
        {"an alliance, left from afar", "", [&] { alliances.reqQuitAlliance(); }, {"That can't be done away from your kingdom."}},
        {"a post, sought from afar",
         "",
         [&] { alliances.reqApplyAllianceOfficial(gAllianceOfficial::PLANNERS); },
         {"That can't be done away from your kingdom."}},
        {"a name, given from afar",
         "rank 5",
         [&] { settings.reqModifyName("Book of Rules"); },
         {"That can't be done away from your kingdom."}},
        {"a member, asked to come from afar",
         "rank 5",
         [&] { alliances.reqInviteMoveCity(novice, {}, gInviteMoveCityType::BLUR); },
         {"That member is on another map."}},
    });
}

TEST_F(AllianceRuleBook, OfRelations) {
    prepare("alliance OAS 5");
    auto& relations = VeskDGetCtrl<allianceRelationCtrl>();
    auto& lists = VeskDGetCtrl<allianceBWList>();
    countPoints();
    const int64_t neighbour = aidOf("SUN"), foreign = alliancesOf(realm, 2).front();
    change([&](Realm&) {
        for (const int64_t aid : {own(), neighbour}) changeAlliance(realm, aid).relations.clear();
    });
    const auto ranks = "rank 4; rank 3";
    const auto black = gAllianceBWListType::BLACK, white = gAllianceBWListType::WHITE;
    check({
        {"an envoy",
         "",
         [&] { relations.reqInviteAllyAlliance(neighbour); },
         {"free; after 1: The invitation has been sent already.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an envoy to another kingdom", "", [&] { relations.reqInviteAllyAlliance(foreign); }, {"That is in another kingdom."}},
        {"an envoy's way back", "", [&] { relations.reqCancelInviteAllyAlliance(neighbour); }, {"That invitation is no longer open."}},
        {"an ally's yes",
         "allyInvite SUN",
         [&] { relations.reqAcceptAllyAllianceInvite(neighbour); },
         {"free; after 1: That invitation is no longer open.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an ally's no",
         "allyInvite SUN",
         [&] { relations.reqRejectAllyAllianceInvite(); },
         {"free; after 1: No alliance has invited yours.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"a friend",
         "",
         [&] { relations.reqAddFriendlyAlliance(neighbour); },
         {"free; after 1: That is your relation already.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"an enemy",
         "",
         [&] { relations.reqAddEnemyAlliance(neighbour); },
         {"free; after 1: That is your relation already.", "rank 4: free", "rank 3: You don't have permission to do that."},
         ranks},
        {"no relation, ended", "", [&] { relations.reqDelRelation(neighbour); }, {"That can't be done now."}},
        {"a name on the black list",
         "alliancePoints 100000",
         [&] { lists.addAllianceBWList(neighbour, black); },
         {"-20000 points of the alliance; after 1: That alliance is on a list already.", "rank 4: -20000 points of the alliance",
          "rank 3: You don't have permission to do that.", "alliancePoints 20000: -20000 points of the alliance",
          "alliancePoints 19999: The alliance doesn't have enough points."},
         "rank 4; rank 3; alliancePoints 20000; alliancePoints 19999"},
        {"a name on the white list",
         "alliancePoints 10000",
         [&] { lists.addAllianceBWList(neighbour, white); },
         {"-10000 points of the alliance; after 1: That alliance is on a list already.",
          "alliancePoints 9999: The alliance doesn't have enough points."},
         "alliancePoints 9999"},
        {"a name on no list", "alliancePoints 100000", [&] { lists.addAllianceBWList(neighbour, 3); }, {"That can't be done now."}},
        {"another kingdom's name on a list",
         "alliancePoints 100000",
         [&] { lists.addAllianceBWList(foreign, white); },
         {"That is in another kingdom."}},
        {"a name that isn't listed, taken off", "", [&] { lists.delAllianceBWList(neighbour, white); }, {"That can't be done now."}},
    });

    std::vector<int64_t> others = alliancesOf(realm, homeKingdom);
    std::erase(others, own()), std::erase(others, neighbour);
    const auto ally = [&](int64_t aid, size_t count) {
        change([&](Realm&) {
            changeAlliance(realm, aid).relations.clear();
            for (const int64_t other : others | std::views::take(count))
                changeAlliance(realm, aid).relations[other] = gAllianceRelationType::ALLY;
        });
    };
    prepare("allyInvite SUN");
    change([&](Realm&) { realm.of<AllianceLists>(own()).listed = {{neighbour, black}}; });
    check({
        {"envoys to one after another",
         "",
         [&] { relations.reqInviteAllyAlliance(others[relations.getAR().inviteMap.send.size()]); },
         {"free; after 10: Too many invitations are open."}},
        {"an envoy to his own alliance", "", [&] { relations.reqInviteAllyAlliance(own()); }, {"That alliance no longer exists."}},
        {"an envoy to an alliance that is no more", "", [&] { relations.reqInviteAllyAlliance(1); }, {"That alliance no longer exists."}},
        {"friends and enemies, again and again",
         "",
         [&] {
             if (relations.getRelationTypeWith(neighbour) == gAllianceRelationType::ENEMY) relations.reqAddFriendlyAlliance(neighbour);
             else relations.reqAddEnemyAlliance(neighbour);
         },
         {"free; after 10: No more relations can be changed today."}},
        {"a fourth ally's yes",
         "",
         [&] { ally(own(), 3), relations.reqAcceptAllyAllianceInvite(neighbour); },
         {"Your alliance already has all the allies it may have."}},
        {"the yes of one who has three allies",
         "",
         [&] { ally(neighbour, 3), relations.reqAcceptAllyAllianceInvite(neighbour); },
         {"That alliance already has all the allies it may have."}},
        {"an envoy to a fourth ally",
         "",
         [&] { ally(own(), 3), relations.reqInviteAllyAlliance(neighbour); },
         {"Your alliance already has all the allies it may have."}},
        {"an envoy to an ally",
         "",
         [&] { ally(own(), 1), relations.reqInviteAllyAlliance(others.front()); },
         {"That is your relation already."}},
        {"a name, taken off the black list",
         "",
         [&] { lists.delAllianceBWList(neighbour, black); },
         {"free; after 1: That can't be done now."}},
        {"a name on the black list, taken off the white one",
         "",
         [&] { lists.delAllianceBWList(neighbour, white); },
         {"That can't be done now."}},
    });
}

TEST_F(AllianceRuleBook, OfScience) {
    prepare("alliance OAS 5; donor 0 1; allianceResearch");
    prepare("allianceScience 3 4 0");
    auto& science = VeskDGetCtrl<allianceScience>();
    auto& ranks = VeskDGetCtrl<allianceRank>();
    constexpr int64_t building = 3, another = 5, closed = 16;
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client->realm().give(id, 10'000'000);
    countPoints();
    also["points of the science"] = [&] {
        const Science& now = science.getScienceData(building);
        int64_t points = now.point;
        for (int star = 1; star <= now.star; ++star) points += allianceltCtrl::getSciStarLvUpNeedPoint(building, now.lv, star).value_or(0);
        return points;
    };
    also["stars of the science"] = [&] { return science.getScienceData(building).star; };
    change([&](Realm&) {  // the smallest gift fills a star exactly
        auto& progress = realm.of<AllianceSciences>(own()).known[building];
        progress.point = *allianceltCtrl::getSciStarLvUpNeedPoint(building, progress.level, 1) - 28;
    });
    also["seconds of research"] = [&] { return realm.read<AllianceSciences>(own()).research.seconds; };
    also["popularity"] = [&] { return science.getPopularity(); };
    also["prosperity"] = [&] { return science.getProsperity(); };
    check({
        {"a small gift to a science",
         "",
         [&] { science.reqDonateSci(building, gAScienceDonateType::Junior); },
         {"+42 points of the alliance, +28 points of the science, +1 stars of the science, -168 Mithril, +42 Alliance Honour ... +42 "
          "points of the alliance, +28 points of the science, -4200 Wood, +42 Alliance Honour; after 20: You have donated enough for now. "
          "Come back later.",
          "167 Mithril: You don't have enough resources.", "joined 14399: You may donate once you have been in the alliance for 4 hours.",
          "joined 14400: +42 points of the alliance, +28 points of the science, +1 stars of the science, -168 Mithril, +42 Alliance Honour",
          "donor 14399: +42 points of the alliance, +28 points of the science, +1 stars of the science, -168 Mithril, +42 Alliance Honour",
          "donor 14400: You have donated enough for now. Come back later.", "allianceScience 3 10 0: This science takes no donations now.",
          "allianceScience 3 4 5: This science takes no donations now.", "alliance none: You are not in an alliance.",
          "clock 86400: +42 points of the alliance, +28 points of the science, +1 stars of the science, -168 Mithril, +63 Alliance Honour",
          "clock 259200: +63 points of the alliance, +28 points of the science, +1 stars of the science, -168 Mithril, +42 Alliance "
          "Honour"},
         "joined 14399; joined 14400; donor 14399; donor 14400; allianceScience 3 10 0; allianceScience 3 4 5; alliance none; clock 86400; "
         "clock 259200"},
        {"a middle gift to a science",
         "",
         [&] { science.reqDonateSci(building, gAScienceDonateType::Middle); },
         {"+126 points of the alliance, +84 points of the science, +1 stars of the science, -16 Gold, +126 Alliance Honour ... +126 points "
          "of the alliance, +84 points of the science, -16800 Wood, +126 Alliance Honour; after 20: You have donated enough for now. Come "
          "back later.",
          "15 Gold: You don't have enough gold.",
          "donor 0: +126 points of the alliance, +84 points of the science, +1 stars of the science, -16 Gold, +126 Alliance Honour"},
         "donor 0"},
        {"a large gift to a science",
         "",
         [&] { science.reqDonateSci(building, gAScienceDonateType::Senior); },
         {"+336 points of the alliance, +224 points of the science, +1 stars of the science, -56 Gold, +336 Alliance Honour ... +336 "
          "points of the alliance, +224 points of the science, -56 Gold, +336 Alliance Honour; after 20: You have donated enough for now. "
          "Come back later.",
          "55 Gold: You don't have enough gold.", "donor 0: This donation isn't open to you now."},
         "donor 0"},
        {"a gift to a science that isn't open",
         "",
         [&] { science.reqDonateSci(closed, gAScienceDonateType::Junior); },
         {"This science takes no donations now."}},
        {"a gift of no size", "", [&] { science.reqDonateSci(building, 4); }, {"This donation isn't open to you now."}},
        {"the end of the wait for further gifts",
         "donor 14400",
         [&] { science.reqCleanDonateSciCD(); },
         {"-160 Gold ... free", "159 Gold: You don't have enough gold.", "donor 60: -1 Gold"},
         "donor 60"},
        {"a research",
         "allianceScience 3 4 5",
         [&] { science.reqResearchSci(building); },
         {"+36000 seconds of research; after 1: The alliance is researching something else. Wait until it is done.",
          "rank 4: +36000 seconds of research", "rank 3: You don't have permission to do that.",
          "allianceScience 3 4 4: Its stars must be full first.", "allianceScience 3 10 0: Its stars must be full first.",
          "clock 432000: +24000 seconds of research"},
         "rank 4; rank 3; allianceScience 3 4 4; allianceScience 3 10 0; clock 432000"},
        {"a priority",
         "",
         [&] { science.reqAddRecommendSci(another); },
         {"free; after 1: That can't be done now.", "rank 4: free", "rank 3: You don't have permission to do that."},
         "rank 4; rank 3"},
        {"one priority after another",
         "",
         [&] { science.reqAddRecommendSci(another + std::ssize(science.getRecommendList())); },
         {"free; after 1: The alliance has two priorities. Take one back first."}},
        {"a priority that isn't open", "", [&] { science.reqAddRecommendSci(closed); }, {"That can't be done now."}},
        {"a priority, taken back",
         "",
         [&] { science.reqRemoveRecommendSci(2); },
         {"free; after 1: That can't be done now.", "rank 3: You don't have permission to do that."},
         "rank 3"},
        {"one of two priorities, taken back",
         "",
         [&] {
             change([&](Realm&) { realm.of<AllianceSciences>(own()).recommended = {building, another}; });
             science.reqRemoveRecommendSci(building);
         },
         {"free"}},
        {"a small gift for popularity",
         "prosperity 100 9880",
         [&] { science.reqDonatePopularity(gAScienceDonateType::Junior); },
         {"+30 points of the alliance, -9880 popularity, +10 prosperity, -160 Mithril, +30 Alliance Honour ... +30 points of the alliance, "
          "+120 popularity, -4000 Food, +30 Alliance Honour; after 8: You have donated enough for now. Come back later.",
          "159 Mithril: You don't have enough resources.", "joined 14399: You may donate once you have been in the alliance for 4 hours.",
          "donor 14400: You have donated enough for now. Come back later.",
          "donor 12600: +30 points of the alliance, -9880 popularity, +10 prosperity, -160 Mithril, +30 Alliance Honour",
          "clock 86400: +30 points of the alliance, -9880 popularity, +10 prosperity, -160 Mithril, +30 Alliance Honour",
          "alliance none: You are not in an alliance."},
         "joined 14399; donor 14400; donor 12600; clock 86400; alliance none"},
        {"gifts for popularity without a wait",
         "",
         [&] {
             science.reqCleanDonatePopularityCD();
             science.reqDonatePopularity(gAScienceDonateType::Senior);
         },
         {"+240 points of the alliance, +800 popularity, -50 Gold, +240 Alliance Honour ... +240 points of the alliance, +800 popularity, "
          "-68 Gold, +240 Alliance Honour; after 10: You have donated enough for now. Come back later.",
          "49 Gold: You don't have enough gold."}},
        {"a middle gift for popularity",
         "",
         [&] { science.reqDonatePopularity(gAScienceDonateType::Middle); },
         {"+90 points of the alliance, +300 popularity, -15 Gold, +90 Alliance Honour; after 8: You have donated enough for now. Come back "
          "later.",
          "14 Gold: You don't have enough gold.", "donor 0: This donation isn't open to you now."},
         "donor 0"},
        {"a large gift for popularity",
         "",
         [&] { science.reqDonatePopularity(gAScienceDonateType::Senior); },
         {"+240 points of the alliance, +800 popularity, -50 Gold, +240 Alliance Honour; after 8: You have donated enough for now. Come "
          "back later.",
          "49 Gold: You don't have enough gold.", "donor 0: This donation isn't open to you now."},
         "donor 0"},
        {"the end of the wait for popularity",
         "donor 3600",
         [&] { science.reqCleanDonatePopularityCD(); },
         {"-38 Gold ... free", "37 Gold: You don't have enough gold."}},
        {"the gifts of prosperity",
         "prosperity 600",
         [&] { science.reqReceiveProsperityReward(); },
         {"+2 Gift of Prosperity; after 1: That can't be done now.", "prosperity 599: +1 Gift of Prosperity",
          "prosperity 0: That can't be done now.", "alliance none: That can't be done now."},
         "prosperity 599; prosperity 0; alliance none"},
    });
    checkFigures({
        {"bonuses of prosperity", [&] { return std::ssize(science.getPropertyList()); }, {{"prosperity 249", 2}, {"prosperity 250", 4}}},
        {"speed of building by prosperity",
         [&] { return int64_t(effectOf(realm, me, gBuffEffect::BUILD_SPEED_BOOST)); },
         {{"prosperity 449", 50}, {"prosperity 450", 65}}},
        {"points that its third star needs at level 4",
         [] { return allianceltCtrl::getSciStarLvUpNeedPoint(building, 4, 3).value_or(0); },
         {{"", 1680}}},
        {"what all sciences together add to it",
         [&] { return science.getScienceAddValue(allianceltCtrl::findScience(building)->effect); },
         {{"", 40}}},
        {"groups of sciences that are open", [&] { return std::ssize(science.getScienceGroup()); }, {{"", 3}}},
        {"what a science adds to building, in hundredths of a per cent",
         [] { return std::llround(10'000 * allianceltCtrl::getScienceValue(building, 4).value); },
         {{"", 400}}},
        {"seconds that the day's donors are ranked",
         [&] { return ranks.reqDonateRank(), client->frames(2), ranks.getDayRankLeftTime(); },
         {{"", 43200}}},
        {"prosperity of the next bonus",
         [&] { return science.getProsperityNextProperty(science.getProsperity())->from; },
         {{"prosperity 449", 450}, {"prosperity 450", 700}}},
    });
}

TEST_F(AllianceRuleBook, OfItsHelp) {
    using namespace gQueueTypeDef;
    prepare("alliance OAS 1");
    auto& help = VeskDGetCtrl<allianceHelp>();
    change([&](Realm&) {
        realm.of<Queues>(me).start(free_build_queue, 100 * span::hour, {.bid = BUILDID::FARM, .iid = 1});
        realm.of<Queues>(me).start(forge_equipment, 2 * span::hour, {});
    });
    const auto waitFor = [&](int64_t work, int seconds) {
        help.reqAllianceHelp(work);
        client->frames(2);
        client->command("clock " + std::to_string(seconds));
    };
    const auto endOf = [&](int64_t work) {
        const Queue* queue = realm.read<Queues>(me).find(work);
        return queue ? queue->endTime : 0;
    };
    also["seconds of building"] = [=] { return endOf(free_build_queue); };
    also["seconds of forging"] = [=] { return endOf(forge_equipment); };
    check({
        {"the first ally's help with a long work",
         "",
         [&] { waitFor(free_build_queue, 15); },
         {"-3600 seconds of building ... free", "alliance none: You are not in an alliance."},
         "alliance none"},
        {"all allies' help with a long work",
         "",
         [&] { waitFor(free_build_queue, 300); },
         {"-36000 seconds of building ... free", "members 5: -14400 seconds of building"},
         "members 5"},
        {"the first ally's help with a short work",
         "",
         [&] { waitFor(forge_equipment, 15); },
         {"-180 seconds of forging ... free", "building 111 1: -72 seconds of forging"},
         "building 111 1"},
        {"an ally's help, asked for twice",
         "",
         [&] { waitFor(free_build_queue, 10), waitFor(free_build_queue, 5); },
         {"-3600 seconds of building ... free"}},
        {"help with what doesn't run", "", [&] { help.reqAllianceHelp(technology_upgrade_queue); }, {"That is finished already."}},
    });
    const auto helpAll = [&] { help.reqHelpAll(), client->frames(2); };
    checkFigures({{"whether a call comes again that he has answered",
                   [&] { return helpAll(), client->command("clock 1800"), helpAll(), help.getOpenCalls(); },
                   {{"", 0}}}});
}

TEST_F(AllianceRuleBook, OfItsStore) {
    prepare("alliance OAS 5");
    auto& store = VeskDGetCtrl<allianceStore>();
    constexpr ItemId shield = 500701, hour = 510104, food = 300103, ofOddWeeks = 710103, ofEvenWeeks = 722903;
    client->realm().give(gIDDef::ALLIANCE_HONOR, 100'000);
    prepare("alliancePoints 100000; storeStock 500701 3; storeStock 510104 30; storeStock 300103 30");
    countPoints();
    also["kinds of goods"] = [&] { return std::ssize(store.getItemList()); };
    check({
        {"a shield",
         "",
         [&] { store.reqAllianceStoreBuy(shield, 1); },
         {"-900 Alliance Honour, +1 Peace Shield: 8 hours; after 1: You have reached today's purchase limit for this item.",
          "899 Alliance Honour: You don't have enough honour points.", "storeStock 500701 0: The store doesn't have enough of it left.",
          "alliance none: You are not in an alliance.", "bagRoom 1: Your bag is full."},
         "storeStock 500701 0; alliance none; bagRoom 1"},
        {"two hours",
         "",
         [&] { store.reqAllianceStoreBuy(hour, 2); },
         {"-600 Alliance Honour, +2 Speed-up: 1 hour; after 5: You have reached today's purchase limit for this item.",
          "599 Alliance Honour: You don't have enough honour points.",
          "storeStock 510104 2: -1 kinds of goods, -600 Alliance Honour, +2 Speed-up: 1 hour",
          "storeStock 510104 1: The store doesn't have enough of it left."},
         "storeStock 510104 2; storeStock 510104 1"},
        {"food, as much as there is",
         "",
         [&] { store.reqAllianceStoreBuy(food, 15); },
         {"-3750 Alliance Honour, +15 100,000 Food ... -1 kinds of goods, -3750 Alliance Honour, +15 100,000 Food; after 2: The store "
          "doesn't have enough of it left.",
          "3749 Alliance Honour: You don't have enough honour points."}},
        {"an hour less than none", "", [&] { store.reqAllianceStoreBuy(hour, -1); }, {"The store doesn't have enough of it left."}},
        {"three hours, put into the store",
         "",
         [&] { store.reqAllianceItemShopBuy(hour, 3); },
         {"-720 points of the alliance", "rank 4: -720 points of the alliance", "rank 3: You don't have permission to do that.",
          "alliancePoints 720: -720 points of the alliance", "alliancePoints 719: The alliance doesn't have enough points."},
         "rank 4; rank 3; alliancePoints 720; alliancePoints 719"},
        {"an hour less than none, put into the store", "", [&] { store.reqAllianceItemShopBuy(hour, -1); }, {"That can't be done now."}},
        {"as much as fits at once, put into the store",
         "alliancePoints 2000000",
         [&] { store.reqAllianceItemShopBuy(food, AllianceStock::mostAtOnce); },
         {"-1999800 points of the alliance; after 1: The alliance doesn't have enough points."}},
        {"more than fits at once, put into the store",
         "",
         [&] { store.reqAllianceItemShopBuy(hour, AllianceStock::mostAtOnce + 1); },
         {"That can't be done now."}},
        {"goods that it doesn't keep, put into the store",
         "",
         [&] { store.reqAllianceItemShopBuy(gIDDef::GOLD, 1); },
         {"That can't be done now."}},
        {"goods of odd weeks, put into the store",
         "",
         [&] { store.reqAllianceItemShopBuy(ofOddWeeks, 1); },
         {"+1 kinds of goods, -1200 points of the alliance ... -1200 points of the alliance", "clock 604800: That can't be done now."},
         "clock 604800"},
        {"goods of even weeks, put into the store",
         "",
         [&] { store.reqAllianceItemShopBuy(ofEvenWeeks, 1); },
         {"That can't be done now.", "clock 604800: +1 kinds of goods, -2080 points of the alliance"},
         "clock 604800"},
        {"two hours, taken out of the store",
         "",
         [&] { store.reqReturnGoods(hour, 2); },
         {"+480 points of the alliance; after 1: You have just returned something. Wait a little.",
          "rank 3: You don't have permission to do that.", "storeStock 510104 2: -1 kinds of goods, +480 points of the alliance",
          "storeStock 510104 1: The store doesn't have enough of it left."},
         "rank 3; storeStock 510104 2; storeStock 510104 1"},
    });
    store.reqReturnGoods(shield, 1);
    client->frames(2);
    check({{"a second return",
            "",
            [&] { store.reqReturnGoods(hour, 1); },
            {"You have just returned something. Wait a little.", "clock 3500: You have just returned something. Wait a little.",
             "clock 3600: +240 points of the alliance"},
            "clock 3500; clock 3600"}});
}

TEST_F(AllianceRuleBook, OfItsTreasure) {
    prepare("alliance OAS 5");
    auto& treasure = VeskDGetCtrl<allianceTreasureCtrl>();
    const Uid ally = member(gAllianceRank::R1);
    constexpr int own = 1, open = 2;
    constexpr int64_t third = 3;  // 30 gold for three hours
    change([&](Realm&) {
        auto& digs = realm.of<TreasureDigs>(me);
        digs.chests = {{.index = own, .treasure = third, .ends = realm.now() + 2 * span::hour, .isFree = false},
                       {.index = open, .treasure = third}};
        digs.helps = {{ally, own, third, realm.now() + span::hour}, {ally, open, third}};
    });
    also["seconds of digging"] = [&] {
        const auto& digs = std::as_const(realm).read<TreasureDigs>(me);
        int64_t left = 0;
        for (const auto& each : digs.chests) left += std::max<int64_t>(0, each.ends - realm.now());
        for (const auto& each : digs.helps) left += std::max<int64_t>(0, each.ends - realm.now());
        return left;
    };
    const auto refresh = [&] { treasure.reqReFresh(); };
    const auto dig = [&] { treasure.reqDig(firstOf(treasure.getTreasureList())); };
    check({
        {"other chests",
         "",
         refresh,
         {"free ... -240 Gold", "building 105 5: The alliance's treasure requires a depot of level 6, and an hour as a member.",
          "building 105 6: free", "joined 3599: The alliance's treasure requires a depot of level 6, and an hour as a member.",
          "joined 3600: free", "alliance none: You are not in an alliance.", "clock 43200: free"},
         "building 105 5; building 105 6; joined 3599; joined 3600; alliance none; clock 43200"},
        {"a dig",
         "",
         dig,
         {"+10800 seconds of digging ... +7200 seconds of digging, -30 Gold; after 5: This chest isn't here any more.",
          "building 105 5: The alliance's treasure requires a depot of level 6, and an hour as a member.",
          "joined 3599: The alliance's treasure requires a depot of level 6, and an hour as a member.",
          "treasureRewards 20 0: Too many rewards are waiting for you. Claim some first.",
          "treasureRewards 19 0: +10800 seconds of digging"},
         "building 105 5; joined 3599; treasureRewards 20 0; treasureRewards 19 0"},
        {"a dig for what isn't there", "", [&] { treasure.reqDig(-1); }, {"This chest isn't here any more."}},
        {"a call for help",
         "",
         [&] { treasure.reqCallHelp(own); },
         {"free; after 1: This chest isn't here any more.", "clock 7200: This chest isn't here any more."},
         "clock 7200"},
        {"an open chest",
         "",
         [&] { treasure.reqReceive(TreasureRecord::Own, 0, open); },
         {"+1 100,000 Food, +1 100,000 Wood, +4 Speed-up: 5 minutes; after 1: This chest isn't here any more."}},
        {"a chest that is still shut",
         "",
         [&] { treasure.reqReceive(TreasureRecord::Own, 0, own); },
         {"This chest isn't here any more.", "clock 7199: This chest isn't here any more.",
          "clock 7200: +1 100,000 Food, +1 100,000 Wood, +4 Speed-up: 5 minutes"},
         "clock 7199; clock 7200"},
        {"the end of an ally's dig",
         "",
         [&] { treasure.reqHelpAliesByGold(ally, own); },
         {"-3600 seconds of digging, -10 Gold; after 1: This chest isn't here any more.", "9 Gold: You don't have enough gold.",
          "clock 1800: -1800 seconds of digging, -5 Gold", "clock 3600: This chest isn't here any more.",
          "treasureRewards 0 20: Too many rewards are waiting for you. Claim some first."},
         "clock 1800; clock 3600; treasureRewards 0 20"},
        {"a share of an ally's chest",
         "",
         [&] { treasure.reqReceive(TreasureRecord::Help, ally, open); },
         {"+3 10,000 Food, +3 10,000 Wood; after 1: This chest isn't here any more."}},
        {"a share of one that is still shut",
         "",
         [&] { treasure.reqReceive(TreasureRecord::Help, ally, own); },
         {"This chest isn't here any more.", "clock 3600: +3 10,000 Food, +3 10,000 Wood"},
         "clock 3600"},
    });
    dig();
    client->frames(2);
    const auto spend = [&](int digs, int helps) {
        change([=, this](Realm&) {
            auto& today = realm.of<TreasureDigs>(me).today.change(realm.now());
            today.digs = digs, today.helps = helps, today.refreshes = 1;
        });
    };
    spend(3, 3);
    const auto call = [&] {
        const auto calls = treasureCallsTo(realm, me);
        return calls.empty() ? TreasureCall{} : calls.front();
    };
    check({
        {"a further dig",
         "",
         dig,
         {"+21600 seconds of digging, -30 Gold ... +36000 seconds of digging, -30 Gold; after 3: You have no digs left today.",
          "29 Gold: You don't have enough gold.", "clock 43200: +28800 seconds of digging"},
         "clock 43200"},
        {"other chests once more", "", refresh, {"-10 Gold ... -250 Gold", "9 Gold: You don't have enough gold."}},
        {"other chests after the last dig", "", [&] { spend(6, 0), refresh(); }, {"You have no digs left today."}},
        {"a help for an ally",
         "",
         [&] { treasure.reqHelpAlies(call().owner, call().index); },
         {"+5400 seconds of digging ... +3600 seconds of digging; after 3: You can't help any more allies today.",
          "building 105 5: The alliance's treasure requires a depot of level 6, and an hour as a member.",
          "treasureRewards 0 20: Too many rewards are waiting for you. Claim some first.", "treasureRewards 0 19: +5400 seconds of digging",
          "clock 45000: +3600 seconds of digging"},
         "building 105 5; treasureRewards 0 20; treasureRewards 0 19; clock 45000"},
        {"a help for an ally who called for none",
         "",
         [&] { treasure.reqHelpAlies(me, call().index); },
         {"This chest isn't here any more."}},
        {"a help with what no ally called for", "", [&] { treasure.reqHelpAlies(call().owner, -1); }, {"This chest isn't here any more."}},
    });
    checkFigures({
        {"seconds until a free dig", [&] { return treasure.getNextFreeTime(); }, {{"", 10800}, {"clock 600", 10200}, {"joined 3000", 600}}},
        {"seconds until a free dig after the last one", [&] { return spend(6, 0), treasure.getNextFreeTime(); }, {{"", 43200}}},
        {"the button of a further dig", [&] { return treasure.getDigBtnStatus().status; }, {{"", 2}, {"clock 10800", 1}}},
        {"the button after the last dig", [&] { return spend(6, 0), treasure.getDigBtnStatus().status; }, {{"", 3}}},
        {"the button of his own dig", [&] { return treasure.getDigedBtnStatus(own).status; }, {{"", 1}, {"clock 7200", 4}}},
        {"the button of a dig that is no more", [&] { return treasure.getDigedBtnStatus(99).status; }, {{"", 2}}},
        {"seconds that it needs", [&] { return treasure.getDigedBtnStatus(own).time; }, {{"clock 600", 6600}}},
        {"the button of an ally's dig", [&] { return treasure.getHelpDigStatus(ally, own).status; }, {{"", 4}, {"clock 3600", 1}}},
        {"seconds that it needs", [&] { return treasure.getHelpDigStatus(ally, own).openLeftTime; }, {{"clock 600", 3000}}},
        {"seconds that a chest needs", [&] { return treasure.getTreasureList().front().openTime; }, {{"", 21600}}},
        {"seconds until other chests come", [&] { return treasure.getNextAutoRefreshTime(); }, {{"", 14400}, {"clock 14400", 28800}}},
    });
}

TEST_F(AllianceRuleBook, OfItsBeast) {
    prepare("alliance OAS 5; donor 0 1; beast donate 1");
    auto& beast = VeskDGetCtrl<alliancePetCtrl>();
    const auto now = [&]() -> const Beast& { return std::as_const(realm).read<Beast>(own()); };
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) client->realm().give(id, 10'000'000);
    change([&](Realm&) { realm.of<AllianceSciences>(own()).known = {{3, {.level = 9}}}; });
    also["points of the beast"] = [&] { return now().gave.contains(me) ? now().gave.at(me) : 0; };
    also["levels of the beast"] = [&] { return now().level; };
    also["seconds of waiting"] = [&] { return now().state == gAlliancePetState::CALL ? now().left(realm.now()) : 0; };
    check({
        {"a beast for gold",
         "beast call 1 0",
         [&] { beast.sendReqCallPet(1, true); },
         {"-300 Gold; after 1: The beast is at the altar already.", "299 Gold: You don't have enough gold.", "rank 4: -300 Gold",
          "rank 3: You don't have permission to do that.", "alliance none: You are not in an alliance.",
          "allianceScience 4 1 0: That can't be done now.", "beast call 1 1: The wait for the next beast isn't over yet.",
          "beast bless: The beast is at the altar already."},
         "rank 4; rank 3; alliance none; allianceScience 4 1 0; beast call 1 1; beast bless"},
        {"a beast for the learned",
         "beast call 1 0",
         [&] { beast.sendReqCallPet(1, false); },
         {"That can't be done now.", "allianceScience 4 1 0: free"},
         "allianceScience 4 1 0"},
        {"a beast that nobody knows", "beast call 1 0", [&] { beast.sendReqCallPet(77, false); }, {"That can't be done now."}},
        {"a shorter wait",
         "beast call 1 86400",
         [&] {
             const auto* next = alliancePetRead::getReduction(std::ssize(now().cuts) + 1);
             beast.sendReqReducePetCD(next ? next->Cost : 0);
         },
         {"-1800 seconds of waiting, -20 Gold ... -14400 seconds of waiting, -800 Gold; after 10: The wait can't be shortened any further.",
          "19 Gold: You don't have enough gold.", "alliance none: You are not in an alliance.",
          "beast call 1 0: The wait can't be shortened any further.", "beast donate: The beast is at the altar already."},
         "alliance none; beast call 1 0; beast donate"},
        {"a shorter wait for yesterday's price",
         "beast call 1 86400",
         [&] { beast.sendReqReducePetCD(19); },
         {"An ally was faster, and the price has risen."}},
        {"the end of the wait for the beast's gifts",
         "donor 7200",
         [&] { beast.sendReqCleanWorshipCD(); },
         {"-79 Gold ... free", "78 Gold: You don't have enough gold."}},
        {"the beast's trial",
         "beast donate 3",
         [&] { beast.sendReqTrial(); },
         {"free; after 1: The beast takes no donations now.", "rank 4: free", "rank 3: You don't have permission to do that.",
          "beast donate 2: The beast is still too young for its trial.", "beast call: The beast takes no donations now.",
          "alliance none: You are not in an alliance."},
         "rank 4; rank 3; beast donate 2; beast call; alliance none"},
        {"a gift of no size", "", [&] { beast.reqDonatePet(4); }, {"This donation isn't open to you now."}},
    });
    checkFigures({
        {"seconds that it stays",
         [&] { return now().left(realm.now()); },
         {{"beast call", 86400}, {"beast donate", 259200}, {"beast trial", 7200}, {"beast bless", 86400}}},
        {"seconds until it leaves",
         [&] { return beast.getAlliancePetReturnTimeCD(); },
         {{"beast donate", 259200}, {"beast trial", 7200}, {"beast bless", 0}}},
        {"whether nine levels of science are enough for nine", [&] { return beast.checkScienceTotalLv(9); }, {{"", 1}}},
        {"per cent of its life",
         [&] { return beast.getAlliancePetLeftLife(); },
         {{"beast trial", 100}, {"beast trial 3; beastLife 50", 50}}},
    });
    readsOnlyPrices = true;
    check({
        {"a small gift for the beast",
         "",
         [&] { beast.reqDonatePet(gAScienceDonateType::Junior); },
         {"+20 points of the beast, -3000 Food ... +1 levels of the beast, +20 points of the beast, -600 Iron; after 20: You have donated "
          "enough for now. Come back later.",
          "2999 Food: You don't have enough resources.", "joined 14399: You may donate once you have been in the alliance for 4 hours.",
          "donor 14400: You have donated enough for now. Come back later.", "beast donate 9: +20 points of the beast, -3000 Food",
          "beast donate 10: The beast has reached its highest level.", "beast trial: The beast takes no donations now.",
          "alliance none: You are not in an alliance."},
         "joined 14399; donor 14400; beast donate 9; beast donate 10; beast trial; alliance none"},
        {"a middle gift for the beast",
         "",
         [&] { beast.reqDonatePet(gAScienceDonateType::Middle); },
         {"+60 points of the beast, -12000 Wood ... +1 levels of the beast, +60 points of the beast, -12 Gold; after 20: You have donated "
          "enough for now. Come back later.",
          "11999 Wood: You don't have enough resources.", "donor 0: +60 points of the beast, -12000 Wood"},
         "donor 0"},
        {"a large gift for the beast",
         "",
         [&] { beast.reqDonatePet(gAScienceDonateType::Senior); },
         {"+180 points of the beast, -36 Gold; after 20: You have donated enough for now. Come back later.",
          "35 Gold: You don't have enough gold.", "donor 0: This donation isn't open to you now."},
         "donor 0"},
        {"a gift for the second beast",
         "beast donate 1 1000 2",
         [&] { beast.reqDonatePet(gAScienceDonateType::Senior); },
         {"+216 points of the beast, -43 Gold; after 20: You have donated enough for now. Come back later.",
          "42 Gold: You don't have enough gold."}},
    });
}

TEST_F(AllianceRuleBook, OfTheHunt) {
    prepare("alliance OAS 1");
    auto& hunt = VeskDGetCtrl<allianceHuntCtrl>();
    client->realm().give(gIDDef::ALLIANCE_HUNTING_POINT, 100'000);
    const auto ranking = huntRankingFor(realm, me).rankInfo;
    const Uid rival = ranking.front().uid;
    also["hunts left"] = [&] { return huntsLeft(realm, me); };
    also["points to win"] = [&] { return hunt.getAwardPoint(); };
    check({
        {"a hunt",
         "",
         [&] { hunt.reqChallenge(rival, 0, 1); },
         {"-1 hunts left, +500 points to win ... -1 hunts left; after 3: No hunting challenges are left today.",
          "city 3: Hunting begins at castle level 4.", "city 4: -1 hunts left, +500 points to win",
          "alliance none: You are not in an alliance.", "huntsLeft 0: No hunting challenges are left today.",
          "clock 43200: -1 hunts left, +500 points to win"},
         "city 3; city 4; alliance none; huntsLeft 0; clock 43200"},
        {"two hunts in one",
         "",
         [&] { hunt.reqChallenge(rival, 0, 2); },
         {"-2 hunts left, +500 points to win; after 1: No hunting challenges are left today.",
          "huntsLeft 2: -2 hunts left, +500 points to win", "huntsLeft 1: No hunting challenges are left today."},
         "huntsLeft 2; huntsLeft 1"},
        {"no hunt", "", [&] { hunt.reqChallenge(rival, 0, 0); }, {"That can't be done now."}},
        {"a hunt against himself", "huntScore 500", [&] { hunt.reqChallenge(me, 0, 1); }, {"That hunter has left the ranking."}},
        {"a hunt against a stranger",
         "",
         [&] { hunt.reqChallenge(Circle::Unallied(realm).front(), 0, 1); },
         {"That hunter has left the ranking."}},
        {"a hunt with a hero whom he doesn't have", "", [&] { hunt.reqChallenge(rival, 1, 1); }, {"This hero can't lead a hunt now."}},
        {"a hunt with a hero",
         "hero 1701 5",
         [&] { hunt.reqChallenge(rival, 1701, 1); },
         {"-1 hunts left, +500 points to win; after 1: This hero can't lead a hunt now.",
          "heroState 1701 2: This hero can't lead a hunt now.", "heroState 1701 3: This hero can't lead a hunt now.",
          "heroState 1701 4: -1 hunts left, +500 points to win"},
         "heroState 1701 2; heroState 1701 3; heroState 1701 4"},
        {"a bolt that lands after the hunt",
         "",
         [&] {
             hunt.reqHit({{HUNTING_HIT_TYPE::NORMAL_ATTACK, 1, 0}});
         },
         {"free"}},
        {"the end of no hunt", "", [&] { hunt.reqExit(); }, {"This hunt is over."}},
        {"three hours for hunting points",
         "",
         [&] { hunt.reqBuy(1, 3); },
         {"-1200 Hunting Points, +3 Speed-up: 1 hour; after 3: You have bought all that is allowed this week.",
          "1199 Hunting Points: You have too few hunting points.", "bagRoom 1: Your bag is full."},
         "bagRoom 1"},
        {"an hour less than none for hunting points", "", [&] { hunt.reqBuy(1, -1); }, {"That can't be done now."}},
    });
    change([&](Realm& realm) {
        beginHunt(realm, me, rival, 0, 2);
        realm.of<HuntBattle>(me).kills = 700;
    });
    check({{"the end of a hunt",
            "",
            [&] { hunt.reqExit(); },
            {"-500 points to win, +1400 Hunting Points; after 1: This hunt is over.", "clock 265: -500 points to win, +1400 Hunting Points",
             "clock 270: This hunt is over."},
            "clock 265; clock 270"}});
    const auto huntsAfter = [&](int64_t seconds) {
        return [&, seconds] {
            change([&](Realm& realm) { beginHunt(realm, me, rival, 0, 1); });
            client->command("clock " + std::to_string(seconds));
            return realm.has<HuntBattle>(me);
        };
    };
    checkFigures(
        {{"whether a hunt waits for him for 269 seconds", huntsAfter(269), {{"", 1}}}, {"and for 270", huntsAfter(270), {{"", 0}}}});
    checkFigures({{"whether he can buy something with hunting points",
                   [&] { return hunt.hasAnyExchange(); },
                   {{"give 1040 -99650", 1}, {"give 1040 -99651", 0}}}});
}

TEST_F(AllianceRuleBook, OfTheMobilization) {
    prepare("alliance OAS 4; CREATE_MOBILIZATION_ACTIVITY; mobilizationTask 221; mobilizationTask 121");
    auto& tasks = VeskDGetCtrl<playerMobilizationCtrl>();
    also["mobilization points"] = [&] { return tasks.getPersonScore(); };
    also["tasks taken"] = [&] { return tasks.getPersonalMissionData().totalmissiontimes; };
    const auto standing = "mobilization 3; city 10; city 9; alliance none; CHANGE_MOBILIZATION_STATE";
    check({
        {"a task from the board",
         "",
         [&] { tasks.reqMissionAccept(1, 221); },
         {"+1 tasks taken; after 1: Finish your current task first, or give it up",
          "mobilization 3: You can't take part in this mobilization.", "city 10: +1 tasks taken",
          "city 9: You can't take part in this mobilization.", "alliance none: You can't take part in this mobilization.",
          "CHANGE_MOBILIZATION_STATE: The mobilization has no tasks now."},
         standing},
        {"the board's last task",
         "",
         [&] { tasks.reqMissionAccept(12, 0); },
         {"+1 tasks taken; after 1: Finish your current task first, or give it up", "members 25: +1 tasks taken",
          "members 24: You can't take part in this mobilization."},
         "members 25; members 24"},
        {"a task that is gone", "", [&] { tasks.reqMissionAccept(1, 206); }, {"This task is gone."}},
        {"a task beyond the board", "", [&] { tasks.reqMissionAccept(99, 0); }, {"This task is gone."}},
        {"one task more",
         "",
         [&] { tasks.reqAddTimes(); },
         {"-500 Gold; after 1: You can accept no more tasks", "499 Gold: You don't have enough gold.",
          "mobilization 3: You can't take part in this mobilization.", "city 10: -500 Gold",
          "city 9: You can't take part in this mobilization.", "alliance none: You can't take part in this mobilization.",
          "CHANGE_MOBILIZATION_STATE: The mobilization has no tasks now."},
         standing},
        {"other tasks of his own",
         "",
         [&] { tasks.reqRefresh(); },
         {"-20 Gold ... -250 Gold", "19 Gold: You don't have enough gold.", "mobilization 3: You can't take part in this mobilization.",
          "city 10: -20 Gold", "city 9: You can't take part in this mobilization.",
          "alliance none: You can't take part in this mobilization.", "CHANGE_MOBILIZATION_STATE: The mobilization has no tasks now."},
         standing},
        {"a task, deleted from the board",
         "",
         [&] { tasks.reqMissionDelete(1, 221); },
         {"free; after 1: This task is gone.", "rank 3: You don't have permission to do that.", "clock 1800: free",
          "alliance none: You can't take part in this mobilization."},
         "rank 3; clock 1800; alliance none"},
        {"a task of his own, done",
         "mobilizationTask 121 5",
         [&] { tasks.reqMissionComplete(121); },
         {"+35 mobilization points, +1 100 VIP Points, +3 Speed-up: 5 minutes; after 1: You have taken this reward already.",
          "mobilizationTask 121 4: This task isn't finished yet."},
         "mobilizationTask 121 4"},
        {"a task that he doesn't have, given up", "", [&] { tasks.reqMissionAbort(221); }, {"This task is gone."}},
    });
    tasks.reqMissionAccept(1, 221);
    client->frames(2);
    check({{"a task, given up",
            "",
            [&] { tasks.reqMissionAbort(221); },
            {"free; after 1: This task is gone.", "mobilizationTask 221 20: This task is gone.",
             "clock 604800: The mobilization has no tasks now.", "clock 86400: free"},
            "mobilizationTask 221 20; clock 604800; clock 86400"},
           {"a task that he doesn't hold, given up", "", [&] { tasks.reqMissionAbort(206); }, {"This task is gone."}},
           {"a task for all, done",
            "mobilizationTask 221 20",
            [&] { tasks.reqMissionComplete(221); },
            {"+220 mobilization points, +3 100 VIP Points, +2 Speed-up: 15 minutes; after 1: You have taken this reward already.",
             "mobilizationTask 221 19: This task isn't finished yet."},
            "mobilizationTask 221 19"}});
    prepare("mobilizationTask 121 5");
    tasks.reqMissionComplete(121);
    client->frames(2);
    prepare("mobilizationScore 4000; CHANGE_MOBILIZATION_STATE");
    check({{"the first stage's reward",
            "",
            [&] {
                tasks.reqGetStageAward({{1, 1}});
            },
            {"+4 Speed-up: 15 minutes; after 1: You have taken this reward already.", "city 15: +4 Speed-up: 15 minutes",
             "city 14: Raise your castle's level first.", "mobilizationScore 0: The alliance has reached no stage.",
             "alliance none: You can't take part in this mobilization.",
             "CHANGE_MOBILIZATION_STATE: These rewards are claimed when the tasks are over."},
            "city 15; city 14; mobilizationScore 0; alliance none; CHANGE_MOBILIZATION_STATE"},
           {"a stage's reward, not chosen", "", [&] { tasks.reqGetStageAward({}); }, {"Choose a reward for each stage first."}}});
    prepare("CREATE_MOBILIZATION_ACTIVITY");
    const auto ownRow = [&] {
        tasks.reqRankInfo(), client->frames(2);
        const auto& members = tasks.getAllianceRankInfo();
        return members.rankdata.at(size_t(members.currank) - 1);
    };
    const auto handIn = [&](int64_t task) { tasks.reqMissionComplete(task), client->frames(2); };
    const auto work = [&] {
        tasks.reqMissionAccept(1, 221), client->frames(2);
        prepare("mobilizationTask 221 20; mobilizationTask 121 5; mobilizationTask 106 2");
        handIn(221), handIn(121), handIn(106);
    };
    constexpr ItemId infantry = 401;
    const auto urgent = [&](double seconds) { return [&, seconds] { return tasks.getUrgentTraining(infantry, seconds); }; };
    checkFigures({
        {"seconds that the tasks last", [&] { return tasks.getShowTime().seconds; }, {{"", 432000}, {"clock 3600", 428400}}},
        {"what waits for him", [&] { return tasks.isHaveActived(); }, {{"", 1}, {"mobilizationTask 121 5", 2}}},
        {"what waits for him with a task of the board",
         [&] {
             tasks.reqMissionAccept(1, 221), client->frames(2), prepare("mobilizationTask 221 20");
             return tasks.isHaveActived();
         },
         {{"mobilizationTask 221", 2}}},
        {"tasks on the board", [&] { return std::ssize(tasks.getAllianceMobiInfo().MissionData); }, {{"", 12}}},
        {"the level of an alliance by its members",
         [&] { return tasks.getAllianceMatchlev(); },
         {{"alliance SUN 4; members 29; CREATE_MOBILIZATION_ACTIVITY", 1},
          {"alliance SUN 4; members 45; CREATE_MOBILIZATION_ACTIVITY", 3}}},
        {"tasks that he is said to have taken", [&] { return work(), ownRow().receivenum; }, {{"mobilizationTask 221", 3}}},
        {"tasks that he is said to have done", [&] { return work(), ownRow().completenum; }, {{"mobilizationTask 221", 3}}},
        {"men whom he has to train in five days", urgent(432000), {{"mobilizationTask 112 100", 0}}},
        {"men whom he can't train in time", urgent(432001), {{"mobilizationTask 112 100", 400}, {"mobilizationTask 112 500", 0}}},
    });
}

TEST_F(AllianceRuleBook, OfActiveness) {
    prepare("alliance OAS 5");
    auto& tasks = VeskDGetCtrl<allianceActiveCtrl>();
    const auto published = [&] { return activeBoardOf(realm, own()).published; };
    change([&](Realm&) { realm.of<ActiveBoard>(own()).today.change(realm.now()).published.clear(); });
    prepare("activeTasks 1; activeTasks 4");
    const int first = published()[0].index, sought = published()[1].index;  // the second by all, up to 15
    change([&](Realm&) { realm.of<ActiveBoard>(own()).today.change(realm.now()).published[1].time -= span::fortnight; });
    also["published tasks"] = [&] { return std::ssize(published()); };
    also["activeness"] = [&] { return activePointsOfMember(realm, me, Period::Day, realm.now()); };
    const auto seats = "rank 4; rank 3; joined 7199; joined 7200; alliance none; activeTasks";
    const auto offer = [&] { return firstOf(activeBoardOf(realm, own()).offers); };
    check({
        {"a task for the members",
         "",
         [&] { tasks.publishTask(offer()); },
         {"+1 published tasks; after 10: All of today's tasks are published.", "rank 4: You don't have permission to do that.",
          "rank 3: You don't have permission to do that.", "joined 7199: You have to be a member for two hours first.",
          "joined 7200: +1 published tasks", "alliance none: You are not in an alliance.",
          "activeTasks: All of today's tasks are published."},
         seats},
        {"another task to offer",
         "",
         [&] { tasks.refreshTask(offer()); },
         {"-10 Gold ... -200 Gold", "9 Gold: You don't have enough gold.", "rank 4: You don't have permission to do that.",
          "rank 3: You don't have permission to do that.", "joined 7199: You have to be a member for two hours first.",
          "joined 7200: -10 Gold", "alliance none: You are not in an alliance.", "activeTasks: All of today's tasks are published."},
         seats},
        {"a task for him",
         "",
         [&] { tasks.acceptTask(first); },
         {"free; after 1: You have taken this task already.", "rank 1: free", "joined 7199: You have to be a member for two hours first.",
          "alliance none: You are not in an alliance.", "clock 43200: This task is gone."},
         "rank 1; joined 7199; alliance none; clock 43200"},
        {"a task that others have taken",
         "",
         [&] { tasks.acceptTask(sought); },
         {"All places in this task are taken.", "members 16: All places in this task are taken.", "members 15: free"},
         "members 16; members 15"},
        {"a task that nobody has published", "", [&] { tasks.acceptTask(-1); }, {"This task is gone."}},
    });
    const auto members = [&] { return rankActiveMembers(realm, me, Period::Day).selfInfo.value(); };
    const auto rivals = [&] { return rankActiveAlliances(realm, me, Period::Day).selfInfo.value(); };
    checkFigures({
        {"his place among the members", [&] { return members().rank; }, {{"", 0}, {"activePoints 9000", 1}}},
        {"the points beside it", [&] { return members().point; }, {{"", 0}, {"activePoints 9000", 9000}}},
        {"his alliance's place", [&] { return rivals().rank; }, {{"activePoints 90000", 1}}},
        {"the points beside that", [&] { return rivals().point - activePointsOf(realm, own(), Period::Day); }, {{"activePoints 90000", 0}}},
    });
}

TEST_F(AllianceRuleBook, OfWhatTheEndsOfDaysAndWeeksBring) {
    std::map<ItemId, int64_t> earned;
    VeskDAddMessage<MESSAGE_PRIZES_EARNED>(engine::ownerKey("test"), [&](const MESSAGE_PRIZES_EARNED& prizes) {
        for (const auto& [id, count] : prizes.rewards) earned[id] = count;  // all from there that he hasn't been told yet
    });
    const auto atTheEndOf = [&](Period period, ItemId id) {
        return [&, period, id] {
            const int64_t before = earned[id];
            realm.moveClock(nextTurn(period, realm.now()) - realm.now());
            client->frames(2);
            return earned[id] - before;
        };
    };
    const ItemId honour = gIDDef::ALLIANCE_HONOR, hunting = gIDDef::ALLIANCE_HUNTING_POINT;
    const auto honourFor = [&](size_t place) {
        return [&, place] {
            realm.moveClock(nextTurn(Period::Day, realm.now()) - realm.now() - span::minute);
            const ActiveScores others = scoresOfMembers(realm, own(), Period::Day, realm.now());
            prepare("activePoints " + std::to_string(others.at(place - 1).points + 1));
            const int64_t before = client->realm().count(honour);
            atTheEndOf(Period::Day, honour)();
            return client->realm().count(honour) - before;
        };
    };
    checkFigures({
        {"honour for the tenth of a day", honourFor(10), {{"alliance OAS 4", 10}}},
        {"honour for the eleventh", honourFor(11), {{"alliance OAS 4", 0}}},
        {"gold for an active alliance's leader",
         atTheEndOf(Period::Week, gIDDef::GOLD),
         {{"alliance OAS 5", 0}, {"alliance OAS 5; activePoints 1", 20}, {"alliance OAS 4; activePoints 1", 0}}},
        {"honour for who was active",
         atTheEndOf(Period::Week, honour),
         {{"alliance OAS 4", 0},
          {"alliance OAS 4; activePoints 1", 20},
          {"alliance OAS 4; members 21; activePoints 1", 20},
          {"alliance OAS 4; members 20; activePoints 1", 70},
          {"alliance OAS 4; activePoints 9000", 330}}},
        {"honour for a day",
         atTheEndOf(Period::Day, honour),
         {{"alliance OAS 4; activePoints 1", 0}, {"alliance OAS 4; activePoints 9000", 50}}},
        {"hunting points for a day",
         atTheEndOf(Period::Day, hunting),
         {{"alliance OAS 4", 0}, {"alliance OAS 4; huntScore 1", 100}, {"alliance OAS 4; huntScore 9000", 500}}},
    });
}

TEST_F(AllianceRuleBook, OfAnAllianceOfOne) {
    alliances.reqCreateAlliance("Book of Rules", "BOR", "");
    client->frames(2);
    prepare("army; joined 7200; activeTasks 1");
    auto& tasks = VeskDGetCtrl<allianceActiveCtrl>();
    const int first = activeBoardOf(realm, own()).published.back().index;
    tasks.acceptTask(first);
    client->frames(2);
    also["activeness"] = [&] { return activePointsOf(realm, own(), Period::Day); };
    check({
        {"the reward of his task",
         "activeTask",
         [&] { tasks.receiveReward(first); },
         {"+10 activeness, +24 1,000 Food, +2 Speed-up: 5 minutes ... free"}},
        {"the alliance, dismissed",
         "activity 9001201 close; activity 9001606 close; activity 8001001 close",
         [&] { alliances.reqDismissAlliance(); },
         {"free; after 1: You are not in an alliance.", "marchTo me rally scorpionKing: The troops have to come home first.",
          "allianceTitle migrating 1: The alliance is moving to another kingdom.", "activity 9001201 open: Not until the event is over.",
          "activity 9001606 open: Not until the event is over.", "activity 8001001 open: Not until the event is over.",
          "proxyKing 1: Name a king first."},
         "marchTo me rally scorpionKing; allianceTitle migrating 1; activity 9001201 open; activity 9001606 open; activity 8001001 open; "
         "proxyKing 1"},
        {"the reward of a task that isn't done",
         "activeTask 4999",
         [&] { tasks.receiveReward(first); },
         {"You don't meet the requirements yet.", "activeTask 1: +10 activeness, +24 1,000 Food, +2 Speed-up: 5 minutes"},
         "activeTask 1"},
    });
    checkFigures({{"taxes that it was ever paid", [&] { return std::ssize(taxesOf(realm, own())); }, {{"", 0}}}});
    prepare("joined 14400; donor 0 1; give 1002 100000; give 1003 100000");
    auto& science = VeskDGetCtrl<allianceScience>();
    check({
        {"a gift for popularity, before the alliance knows much",
         "",
         [&] { science.reqDonatePopularity(gAScienceDonateType::Senior); },
         {"Prosperity opens when the total level of your sciences is 5.",
          "allianceScience 3 4 0: Prosperity opens when the total level of your sciences is 5.",
          "allianceScience 3 5 0: -50 Gold, +240 Alliance Honour"},
         "allianceScience 3 4 0; allianceScience 3 5 0"},
        {"a gift to a science of the second group",
         "",
         [&] { science.reqDonateSci(6, gAScienceDonateType::Senior); },
         {"This science takes no donations now.", "allianceScience 3 7 0: This science takes no donations now.",
          "allianceScience 3 8 0: -40 Gold, +240 Alliance Honour"},
         "allianceScience 3 7 0; allianceScience 3 8 0"},
    });
}

TEST_F(AllianceRuleBook, OfEnemies) {
    prepare("alliance OAS 1; enemies 1");
    auto& enemies = VeskDGetCtrl<allianceCounterSysCtrl>();
    const Uid enemy = enemiesOf(realm, me).front().uid, stranger = Circle::Unallied(realm).front();
    also["names on his list"] = [&] { return std::ssize(enemiesOf(realm, me)); };
    check({
        {"a call against an enemy",
         "",
         [&] { enemies.getSendAllianceHelp(enemy); },
         {"free", "alliance none: You are not in an alliance.", "clock 1296000: free"},
         "alliance none; clock 1296000"},
        {"a call against somebody who did nothing",
         "",
         [&] { enemies.getSendAllianceHelp(stranger); },
         {"This name is no longer on the list."}},
        {"an enemy of the alliance, looked at", "", [&] { enemies.getAllianceEnemyInfoReq(enemy); }, {"free"}},
        {"a stranger, looked at", "", [&] { enemies.getAllianceEnemyInfoReq(stranger); }, {"This name is no longer on the list."}},
        {"an enemy, forgotten", "", [&] { enemies.delPersonalEnemy(enemy); }, {"-1 names on his list ... free"}},
        {"the way to an enemy", "", [&] { enemies.getEnemyPos(enemy); }, {"free"}},
        {"the way to another kingdom",
         "",
         [&] { enemies.getEnemyPos(lordsOf(realm, 2).front()); },
         {"That lord's city isn't on this map now."}},
        {"the way to nobody", "", [&] { enemies.getEnemyPos(1); }, {"That lord's city isn't on this map now."}},
    });
}
