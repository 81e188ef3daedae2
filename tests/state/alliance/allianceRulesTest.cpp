#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMsg.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/membership.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/posts.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/rules/settings.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/talks.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/parser/chatTexts.h"

namespace {
struct AllianceRules : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    void pass(int64_t seconds) { client.command("clock " + std::to_string(seconds)); }
    int64_t aidOf(std::string_view abbr) const { return allianceNamed(realm, abbr)->aid; }
    int64_t own() const { return allianceIdOf(realm, player); }
    int rankOf(Uid lord) const { return membershipOf(realm, lord).rank; }
    Uid otherOfRank(int rank) const {
        for (const Uid lord : membersOf(realm, own()))
            if (lord != player && rankOf(lord) == rank) return lord;
        return 0;
    }
    int vacantPost() const {
        int post = gAllianceOfficial::COMMANDER;
        while (findAlliance(realm, own())->holderOf(post)) ++post;
        return post;
    }
};
}  // namespace

TEST_F(AllianceRules, APostHolderStandsBetweenOfficersAndLeader) {
    using namespace gAllianceRank;
    client.command("cheat alliance OAS 4");
    EXPECT_EQ(perform([&] { return expelMember(realm, player, otherOfRank(R4)); }), gErrDef::ERR_NO_PERMISSION);
    const int before = effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST);
    client.command("cheat post 4");
    EXPECT_EQ(effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST) - before, 30);
    EXPECT_TRUE(allianceDesRead::checkRank(R4));
    EXPECT_FALSE(allianceDesRead::checkRank(R5));
    EXPECT_EQ(perform([&] { return changeFlag(realm, player, 1); }), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(perform([&] { return expelMember(realm, player, otherOfRank(R5)); }), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(perform([&] { return expelMember(realm, player, otherOfRank(R4)); }), gErrDef::Err_None);
}

TEST_F(AllianceRules, ATitlesFlagFliesAsLongAsTheTitleAndGivesWayToTheAlliancesOwn) {
    client.command("cheat alliance OAS 5");
    const auto flag = [&] { return findAlliance(realm, own())->flag; };
    const auto fly = [&](int64_t wanted) { return perform([&] { return changeFlag(realm, player, wanted); }); };
    const int64_t before = flag(), ofTitle = allianceDesRead::mobiBestAllianceFlag;
    client.command("cheat allianceTitle mobi 60");
    ASSERT_EQ(fly(ofTitle), gErrDef::Err_None);
    const int64_t gold = countOf(realm, player, gIDDef::GOLD);
    ASSERT_EQ(fly(before), gErrDef::Err_None);
    EXPECT_EQ(countOf(realm, player, gIDDef::GOLD), gold);
    EXPECT_GT(allianceDesRead::getAllianceFlagPrice(before % 15 + 1), 0);

    ASSERT_EQ(fly(ofTitle), gErrDef::Err_None);
    pass(50);
    client.command("cheat allianceTitle mobi 60");  // won again
    pass(50);
    EXPECT_EQ(flag(), ofTitle);
    pass(20);
    EXPECT_EQ(flag(), before);

    // As earlier releases let it fly.
    perform([&] { return realm.of<AllianceStanding>(own()).ownFlag = 1, changeAlliance(realm, own()).flag = ofTitle, 0; });
    for (const char* command : {"logout", "login"}) client.command(command);
    EXPECT_EQ(flag(), before);
}

TEST_F(AllianceRules, TheChatNamesWhomItsNewsIsAbout) {
    client.command("cheat alliance OAS 5");
    const Uid member = otherOfRank(gAllianceRank::R1), applicant = Circle::Unallied(realm).front();
    perform([&] { return changeAlliance(realm, own()).isPrivate = true, changeAlliance(realm, own()).memberLimit = 100, 0; });
    const struct {
        std::string_view what;
        Uid about;
        std::function<ErrCode()> act;
    } cases[] = {
        {"a post", member, [&] { return appointToPost(realm, player, member, vacantPost()); }},
        {"a newcomer", applicant, [&] { return applyToAlliance(realm, applicant, own()), acceptApplicant(realm, player, applicant); }},
    };
    for (const auto& [what, about, act] : cases) {
        ASSERT_EQ(perform(act), gErrDef::Err_None) << what;
        const std::string line =
            chatDataParser::parseChatContentText((*newestIn(realm, talkIn(gChatChannel::ALLIANCE, own())).begin()).content);
        EXPECT_NE(line.find(cardOf(realm, about).nickName), std::string::npos) << what << ": " << line;
    }
}

TEST_F(AllianceRules, TheLeadersMatrixDecidesMenusAndRequestsAlike) {
    using namespace gAllianceRank;
    client.command("cheat alliance OAS 3");
    const auto isOffered = [] {
        const MemberMenu menu = VeskDGetCtrl<permissionCtrl>().getMemberMenu(R1);
        return std::ranges::count(menu.left, gAPermission::EXPEL_MEMBER, [](const auto& slot) { return slot.second; }) != 0;
    };
    const auto expel = [&] { return expelMember(realm, player, otherOfRank(R1)); };
    const auto grant = [&](Uid by, int permission) {
        return perform([&] { return modifyPermissions(realm, by, {{permission, {{R3, true}}}}); });
    };
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(perform(expel), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(grant(player, gAPermission::EXPEL_MEMBER), gErrDef::ERR_NO_PERMISSION);
    EXPECT_EQ(grant(otherOfRank(R5), gAPermission::DISMISS), gErrDef::Err_ILLEGAL_PARAMS);
    ASSERT_EQ(grant(otherOfRank(R5), gAPermission::EXPEL_MEMBER), gErrDef::Err_None);
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(perform(expel), gErrDef::Err_None);
}

TEST_F(AllianceRules, OnlyALeaderWhoStaysAwayIsReplacedAndForGold) {
    const auto replace = [&] { return replaceLeader(realm, player, otherOfRank(gAllianceRank::R5)); };
    client.command("give 1001 1000");
    const int64_t gold = ownCount(gIDDef::GOLD);
    client.command("cheat alliance OAS 3");
    EXPECT_EQ(perform(replace), allianceErrors::leaderIsHere);
    client.command("cheat alliance WFA 2");
    EXPECT_EQ(perform(replace), gErrDef::ERR_NO_PERMISSION);
    client.command("cheat rank 3");
    EXPECT_EQ(perform(replace), gErrDef::Err_None);
    EXPECT_EQ(rankOf(player), gAllianceRank::R5);
    EXPECT_EQ(gold - ownCount(gIDDef::GOLD), 1000);
    EXPECT_EQ(perform([&] { return quitAlliance(realm, player); }), allianceErrors::leaderStays);
}

TEST_F(AllianceRules, TheLastPlaceIsTakenOnceWhicheverWayTheOthersCome) {
    client.command("cheat alliance OAS 5");
    const std::vector<Uid> strangers = Circle::Unallied(realm);
    const Uid applicant = strangers[0], invited = strangers[1], last = strangers[2], late = strangers[3];
    perform([&] {
        AllianceRecord& alliance = changeAlliance(realm, own());
        alliance.memberLimit += int(alliance.members.size()) + 1 - memberLimitOf(realm, own());
        alliance.isPrivate = true, alliance.joinLevel = 0, alliance.joinPower = 0;
        return gErrDef::Err_None;
    });
    const std::tuple<const char*, ErrCode, std::function<ErrCode()>> steps[] = {
        {"apply", gErrDef::Err_None, [&] { return applyToAlliance(realm, applicant, own()); }},
        {"invite", gErrDef::Err_None, [&] { return inviteToAlliance(realm, player, invited); }},
        {"invite again", allianceErrors::alreadyInvited, [&] { return inviteToAlliance(realm, player, invited); }},
        {"invite the last", gErrDef::Err_None, [&] { return inviteToAlliance(realm, player, last); }},
        {"his yes", gErrDef::Err_None, [&] { return joinAlliance(realm, last, own()); }},
        {"accept", allianceErrors::full, [&] { return acceptApplicant(realm, player, applicant); }},
        {"a late yes", allianceErrors::full, [&] { return joinAlliance(realm, invited, own()); }},
        {"a late application", allianceErrors::full, [&] { return applyToAlliance(realm, late, own()); }},
        {"a late invitation", allianceErrors::full, [&] { return inviteToAlliance(realm, player, late); }},
        {"a notice", allianceErrors::full, [&] { return publishInvitation(realm, player); }}};
    for (const auto& [what, answer, step] : steps) EXPECT_EQ(perform(step), answer) << what;
    pass(span::day + 1);  // all have answered
    EXPECT_EQ(std::ssize(membersOf(realm, own())), memberLimitOf(realm, own()));
}

TEST_F(AllianceRules, AnApplicationStandsOnceAndEndsWithWhatItWasFor) {
    const int64_t first = aidOf("OAS"), second = aidOf("SUN"), open = aidOf("STM");
    perform([&] {
        for (const int64_t aid : {first, second, open}) {
            AllianceRecord& alliance = changeAlliance(realm, aid);
            alliance.isPrivate = aid != open, alliance.joinLevel = 0, alliance.joinPower = 0, alliance.memberLimit = 200;
        }
        return gErrDef::Err_None;
    });
    const auto applicants = [&](int64_t aid) { return std::ranges::count(realm.read<Recruiting>(aid).applicants, player); };
    const std::tuple<ErrCode, std::function<ErrCode()>, int, int> steps[] = {
        {gErrDef::Err_None, [&] { return applyToAlliance(realm, player, first); }, 1, 0},
        {allianceErrors::hasApplied, [&] { return applyToAlliance(realm, player, first); }, 1, 0},
        {gErrDef::Err_None, [&] { return applyToAlliance(realm, player, second); }, 0, 1},
        {allianceErrors::noApplication, [&] { return cancelApplication(realm, player, first); }, 0, 1},
        {gErrDef::Err_None, [&] { return joinAlliance(realm, player, open); }, 0, 0},
        {allianceErrors::hasAlliance, [&] { return applyToAlliance(realm, player, first); }, 0, 0}};
    for (const auto& [answer, step, atFirst, atSecond] : steps) {
        SCOPED_TRACE(&answer - &std::get<0>(steps[0]));
        EXPECT_EQ(perform(step), answer);
        EXPECT_EQ(applicants(first), atFirst);
        EXPECT_EQ(applicants(second), atSecond);
    }

    client.command("cheat rank 3");
    const int post = vacantPost();
    const auto apply = [&] { return applyForPost(realm, player, post); };
    EXPECT_EQ(perform(apply), gErrDef::Err_None);
    EXPECT_EQ(perform(apply), allianceErrors::hasApplied);
    EXPECT_EQ(perform([&] { return quitAlliance(realm, player); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return joinAlliance(realm, player, open); }), gErrDef::Err_None);
    EXPECT_EQ(std::ranges::count(applicantsForPost(realm, open, post), player), 0) << "he has left meanwhile";
}

TEST_F(AllianceRules, OnlyWhomAnOfficerHasInvitedIsLoggedAsInvited) {
    const int64_t opensToNewcomers = aidOf("SYF"), asksHim = aidOf("NUR");
    ASSERT_EQ(perform([&] { return joinAlliance(realm, player, opensToNewcomers); }), gErrDef::Err_None);
    EXPECT_EQ(allianceLogOf(realm, opensToNewcomers).front()->tp, gALogType::JOIN_ALLIANCE);
    ASSERT_EQ(perform([&] { return quitAlliance(realm, player); }), gErrDef::Err_None);

    const Uid leader = findAlliance(realm, asksHim)->leader();
    ASSERT_EQ(perform([&] { return inviteToAlliance(realm, leader, player); }), gErrDef::Err_None);
    ASSERT_EQ(perform([&] { return joinAlliance(realm, player, asksHim); }), gErrDef::Err_None);
    const AllianceLogRef line = allianceLogOf(realm, asksHim).front();
    EXPECT_EQ(std::pair(line->tp, line->cid), std::pair(int(gALogType::AGREE_INVITE_JOIN_ALLIANCE), leader));
}

TEST_F(AllianceRules, WhoComesBackIsWelcomedAsOneOfThem) {
    client.command("cheat alliance OAS 5");
    const Uid ally = otherOfRank(gAllianceRank::R1), stranger = Circle::Unallied(realm).front();
    const auto greetingOf = [&](Uid lord) {
        perform([&] { return joinAlliance(realm, lord, own()); });
        return realm.read<ChatLine>(realm.read<Talk>(talkIn(gChatChannel::ALLIANCE, own())).lines.back()).content.value("text", "");
    };
    EXPECT_EQ(greetingOf(stranger), "alliance_chat_notice_02");
    perform([&] { return quitAlliance(realm, ally); });
    EXPECT_EQ(greetingOf(ally), "alliance_society_back");
}

TEST_F(AllianceRules, WhoHasSettledHereIsAMemberAtHome) {
    client.command("cheat alliance OAS 5");
    const std::vector<Uid> strangers = Circle::Unallied(realm);
    const auto settler = std::ranges::find_if(strangers, [&](Uid lord) { return cardOf(realm, lord).sourceKid != 0; });
    ASSERT_NE(settler, strangers.end());
    perform([&] { return addMember(realm, own(), *settler), 0; });
    EXPECT_EQ(describeMember(realm, *settler).card.sourceKid, 0);
    client.command("cheat memberAway 1 2");
    const auto isAbroad = [&](Uid lord) { return describeMember(realm, lord).card.sourceKid == homeKingdom; };
    EXPECT_EQ(std::ranges::count_if(membersOf(realm, own()), isAbroad), 1);
}

TEST_F(AllianceRules, NamesAreChecked) {
    using namespace gErrDef;
    const std::pair<const char*, ErrCode> names[] = {{"Dune Riders", Err_None},
                                                     {"فجر", Err_None},
                                                     {"Oasis of Riders 2059", Err_None},
                                                     {"ÀÖØöøɏ", Err_None},
                                                     {"ab", Err_ALLIANCE_CREATE_INPUT_LENS},
                                                     {"   ", Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER},
                                                     {"a<b>c", Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER},
                                                     {"abc\xff", Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER},
                                                     {"The Admins", Err_ALLIANCE_NAME_ILLEGAL},
                                                     {"desert lions", Err_ALLIANCE_NAME_HAVE}};
    for (const auto& [name, err] : names) EXPECT_EQ(checkAllianceName(realm, name), err) << name;
    EXPECT_EQ(checkAllianceAbbr(realm, "leo"), Err_ALLIANE_ABBR_HAVE);
    EXPECT_EQ(checkAllianceAbbr(realm, "A B"), Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER);
}

TEST_F(AllianceRules, TheLogBeginsWithEveryKindAndAlwaysHoldsOneNotice) {
    client.command("cheat alliance OAS 4");
    std::vector<AllianceLogRef> log = allianceLogOf(realm, own());
    std::set<int> kinds;
    for (const AllianceLogRef& entry : log) kinds.insert(entry->tp);
    EXPECT_EQ(log.size(), 60u);
    EXPECT_EQ(kinds.size(), 21u);
    for (const AllianceLogRef& entry : log)
        if (entry->tp == gALogType::CITY_PLUNDER) {
            EXPECT_EQ(entry->pos, tileOf(realm, lordNamed(realm, entry->user).value_or(0))) << "the tap leads to " << entry->user;
        }

    perform([&] {
        changeNotice(realm, player, "Shields up");
        for (int i = 0; i < 150; ++i) writeAllianceLog(realm, own(), {.tp = gALogType::SET_BUILDING, .pos = Tile{i, 7}});
        return gErrDef::Err_None;
    });
    log = allianceLogOf(realm, own());
    EXPECT_EQ(log.size(), 101u);
    EXPECT_EQ(log.front()->pos, (Tile{149, 7}));
    EXPECT_EQ(std::ranges::count(log, gALogType::NOTICE, &AllianceLog::tp), 1);
    EXPECT_EQ(log.back()->content, "Shields up");

    perform([&] {
        for (const char* victim : {"Sami", "Lina", "Sami", "Sami"})
            writeAllianceLog(realm, own(), {.tp = gALogType::CITY_PLUNDER, .user = victim, .atk = "Omar"});
        return gErrDef::Err_None;
    });
    log = allianceLogOf(realm, own());
    const auto count = [&](size_t line) { return std::pair(log[line]->user, log[line]->score); };
    EXPECT_EQ(count(0), std::pair(std::string("Sami"), int64_t{3})) << "one line for what befalls the same ally again";
    EXPECT_EQ(count(1), std::pair(std::string("Lina"), int64_t{0}));
    EXPECT_EQ(log[2]->tp, gALogType::SET_BUILDING);

    const std::vector<Uid> founders = Circle::Unallied(realm);
    perform([&] {
        const int64_t first = foundAlliance(realm, founders[0], "ONE", "The First"),
                      second = foundAlliance(realm, founders[1], "TWO", "Others");
        const size_t before = allianceLogOf(realm, first).size();
        writeAllianceLog(realm, second, {.tp = gALogType::SET_BUILDING});
        EXPECT_EQ(allianceLogOf(realm, first).size(), before) << "its neighbour keeps another one";
        return gErrDef::Err_None;
    });
}

TEST_F(AllianceRules, ItsBoardIsReadPageByPageUpToItsTwoHundredNewestLines) {
    client.command("cheat alliance OAS 5");
    AllianceMsgPage page{.nextindex = 1};
    VeskDAddMessage<MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG>(engine::ownerKey("test"), [&](const auto& answer) { page = answer.retdata; });
    const auto turn = [&] {
        VeskDGetCtrl<allianceMsg>().reqAllianceMsgList(own(), *page.nextindex);
        client.frames(2);
    };
    turn();  // it begins with some talk
    const auto& lines = realm.read<Talk>(talkIn(gChatChannel::ALLIANCEMSG, own())).lines;
    for (const size_t all : {lines.size(), size_t{200}, size_t{201}}) {
        perform([&] {
            while (lines.size() < all)
                postToChat(
                    realm,
                    {.chatChannel = gChatChannel::ALLIANCEMSG, .group = own(), .from = player, .content = contentOf({.text = "Hail!"})});
            return gErrDef::Err_None;
        });
        std::vector<int64_t> read, expected(lines.rbegin(), lines.rbegin() + std::min<int64_t>(200, std::ssize(lines)));
        for (page.nextindex = 1; page.nextindex;) {
            turn();
            EXPECT_EQ(page.msglist.size(), std::min<size_t>(20, expected.size() - read.size()));
            for (const engine::Value& line : page.msglist) read.push_back(line.value("msgID", int64_t{0}));
        }
        EXPECT_EQ(read, expected) << all;
    }
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(AllianceRules, WhoHelpsAndDonatesIsAnOfficerWithinThreeDaysAndGetsAPost) {
    client.command("cheat alliance OAS 1");
    client.command("cheat joined 0");
    const int post = vacantPost();
    ASSERT_EQ(perform([&] { return applyForPost(realm, player, post); }), gErrDef::ERR_NO_PERMISSION) << "a newcomer gets no post";
    client.command("cheat donated 40 60");
    pass(span::day);
    EXPECT_EQ(rankOf(player), gAllianceRank::R1) << "he hasn't helped";

    for (int day = 0; day < 3; ++day) {
        client.command("cheat donated 40 60");
        perform([&] { return countDeed(realm, player, gDeed::ALLIANCE_HELP, 0), gErrDef::Err_None; });
        pass(span::day);
    }
    EXPECT_EQ(rankOf(player), gAllianceRank::R4);
    EXPECT_EQ(donationOf(realm, player, gARankType::DAY).sciPoint, 0);
    EXPECT_EQ(donationOf(realm, player, gARankType::HISTORY).sciPoint, 160);
    perform([&] { return applyForPost(realm, player, post); });
    pass(3 * span::minute + 1);
    EXPECT_EQ(membershipOf(realm, player).post, post);
}

TEST_F(AllianceRules, EveryAllianceHasSomebodyWhoPromotesUpToR4) {
    for (const int64_t aid : alliancesOf(realm, homeKingdom)) {
        const std::string abbr = findAlliance(realm, aid)->abbr;
        perform([&] { return addMember(realm, aid, player), gErrDef::Err_None; });
        for (int day = 0; day < 3; ++day) {
            client.command("cheat donated 40 60");
            perform([&] { return countDeed(realm, player, gDeed::ALLIANCE_HELP, 0), gErrDef::Err_None; });
            pass(span::day);
        }
        EXPECT_EQ(rankOf(player), gAllianceRank::R4) << abbr;
    }
}

TEST_F(AllianceRules, EveryAllianceOfTheStartIsFurnished) {
    const std::vector<int64_t> all = alliancesOf(realm, homeKingdom);
    EXPECT_EQ(all.size(), 30u);
    EXPECT_EQ(Circle::Unallied(realm).size(), 40u);
    for (const int64_t aid : all) {
        const AllianceRecord& alliance = *findAlliance(realm, aid);
        SCOPED_TRACE(alliance.abbr);
        std::set<int> ranks, posts, relations, lists;
        for (const auto& [lord, seat] : alliance.members) ranks.insert(seat.rank), posts.insert(seat.post);
        for (const auto& [other, type] : alliance.relations) relations.insert(type);
        for (const auto& [other, type] : realm.read<AllianceLists>(aid).listed) lists.insert(type);
        EXPECT_EQ(ranks.size(), 6u);
        EXPECT_LT(posts.size(), 6u) << "one is vacant";
        EXPECT_EQ(relations.size(), 3u);
        EXPECT_EQ(lists.size(), 2u);
        EXPECT_EQ(allianceLogOf(realm, aid).size(), 60u);
    }
}

TEST_F(AllianceRules, TheWeeksRankingBeginsAnewOnMonday) {
    constexpr int64_t firstMonday = 4 * span::day, week = 7 * span::day;  // after the epoch
    client.command("cheat alliance OAS");
    pass(week - (realm.now() - firstMonday) % week + span::hour);
    client.command("cheat donated 40 60");
    pass(week - 2 * span::hour);
    EXPECT_EQ(donationOf(realm, player, gARankType::WEEK).sciPoint, 40);
    pass(2 * span::hour);
    EXPECT_EQ(donationOf(realm, player, gARankType::WEEK).sciPoint, 0);
}

TEST_F(AllianceRules, WhoLeavesLosesItsChatAndHisPostsBonus) {
    auto& chat = VeskDGetCtrl<chatCtrl>();
    const int before = effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST);
    client.command("cheat alliance OAS");
    client.command("cheat post 4");
    chat.sendAllianceMessage({.text = "We strike at dawn"});
    client.frames(2);
    const auto& rows = gChatMgrs().getMgr<chatDataMgr>().getData({gChatChannel::ALLIANCE});
    ASSERT_EQ(rows.front()->content, "We strike at dawn");
    client.command("cheat expel");
    EXPECT_TRUE(rows.empty());
    EXPECT_EQ(effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST), before);
}

TEST_F(AllianceRules, LordsSometimesLeave) {
    client.command("cheat alliance OAS");
    const size_t members = membersOf(realm, own()).size();
    client.command("habits leaveAlliance");
    for (int i = 0; i < 48; ++i) pass(span::hour);
    EXPECT_LT(membersOf(realm, own()).size(), members);
    EXPECT_NE(std::ranges::count(allianceLogOf(realm, own()), gALogType::QUIT_ALLIANCE, &AllianceLog::tp), 0);
    for (const int64_t line : realm.read<Talk>(talkIn(gChatChannel::ALLIANCE, own())).lines)
        EXPECT_EQ(allianceIdOf(realm, realm.read<ChatLine>(line).speaker.uid), own()) << "who is known from the chat stays";
}

TEST_F(AllianceRules, AlliesNeedBothSidesAndEitherEndsIt) {
    client.command("cheat alliance OAS 4");
    const int64_t willing = aidOf("STM"), unwilling = aidOf("TEA");
    for (const int64_t other : {willing, unwilling})
        ASSERT_EQ(perform([&] { return inviteAlly(realm, player, other); }), gErrDef::Err_None);
    pass(3 * span::minute + 1);
    EXPECT_TRUE(allyInvitations(realm).empty());
    EXPECT_FALSE(findAlliance(realm, own())->relations.contains(unwilling));
    EXPECT_EQ(findAlliance(realm, willing)->relations.at(own()), gAllianceRelationType::ALLY);
    perform([&] { return declareRelation(realm, player, willing, gAllianceRelationType::ENEMY); });
    EXPECT_FALSE(findAlliance(realm, willing)->relations.contains(own()));
}

TEST_F(AllianceRules, LordsComeAskAndMoveByThemselves) {
    client.command("cheat alliance SUN 5");
    const size_t members = membersOf(realm, own()).size();
    const Uid invited = otherOfRank(gAllianceRank::R4);
    const Tile home = tileOf(realm, invited);
    ASSERT_EQ(perform([&] { return inviteToMove(realm, player, invited, {}); }), gErrDef::Err_None);
    client.command("habits seekAlliance applyForPost inviteAlly");
    for (int i = 0; i < 8; ++i) pass(span::hour);
    EXPECT_GT(membersOf(realm, own()).size(), members);
    EXPECT_FALSE(applicantsForPost(realm, own(), vacantPost()).empty());
    EXPECT_GT(allyInvitationsTo(realm, own()), 0);
    EXPECT_NE(tileOf(realm, invited), home);
    EXPECT_EQ(perform([&] { return inviteToMove(realm, player, invited, {}); }), gErrDef::Err_None) << "he may have moved on since";
}

TEST_F(AllianceRules, WhoWasExpelledComesBackOnlyWhenHeIsInvited) {
    client.command("cheat alliance SUN 5");
    const Uid lord = otherOfRank(gAllianceRank::R1);
    const auto seek = [&] { return perform([&] { return seekAdmission(realm, lord, own()); }); };
    ASSERT_EQ(perform([&] { return quitAlliance(realm, lord); }), gErrDef::Err_None);
    EXPECT_EQ(seek(), gErrDef::Err_None) << "he had left by himself";
    ASSERT_EQ(perform([&] { return expelMember(realm, player, lord); }), gErrDef::Err_None);
    EXPECT_EQ(seek(), allianceErrors::notInvited);
    ASSERT_EQ(perform([&] { return inviteToAlliance(realm, player, lord); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return joinAlliance(realm, lord, own()); }), gErrDef::Err_None);
    ASSERT_EQ(perform([&] { return quitAlliance(realm, lord); }), gErrDef::Err_None);
    EXPECT_EQ(seek(), gErrDef::Err_None) << "that is forgotten";
}

TEST_F(AllianceRules, FurtherPagesKeepTheFilter) {
    auto& query = VeskDGetCtrl<allianceQuery>();
    query.reqAllianceListByCondition({gLanguage::ARAB}, {}, {});
    query.reqAllianceListByIndex(11);
    client.frames(2);
    const auto [alliances, hasMore] = query.getAllianceList(1);
    EXPECT_GT(alliances.size(), 10u);
    EXPECT_FALSE(hasMore);
    for (const Alliance& alliance : alliances) EXPECT_EQ(alliance.language, gLanguage::ARAB) << alliance.abbr;
}

TEST_F(AllianceRules, WhoMayBeInvitedIsListedPageByPageOrFoundByNameOrNumber) {
    client.command("cheat alliance OAS 5");
    PlayerPage page;
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_INVITE_LIST_SUCCESS>(engine::ownerKey("test"), [&](const auto& answer) { page = answer.data; });
    const auto listed = [&](const std::optional<std::string>& name = {}, const std::optional<std::string>& id = {}) {
        std::vector<Uid> lords;
        page = {.nextindex = 1};
        while (page.nextindex) {
            VeskDGetCtrl<allianceQuery>().queryAllianceInviteList(own(), *page.nextindex, name, id);
            client.frames(2);
            for (const PlayerCard& card : page.uinfolist) lords.push_back(card.uid);
        }
        return lords;
    };
    std::vector<Uid> all = Circle::Unallied(realm);
    std::ranges::stable_sort(all, std::greater(), [&](Uid lord) { return powerOf(realm, lord); });
    EXPECT_EQ(listed(), all);
    EXPECT_EQ(listed(cardOf(realm, all[1]).nickName), std::vector{all[1]});
    EXPECT_EQ(listed({}, std::to_string(all[2])), std::vector{all[2]});
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}
