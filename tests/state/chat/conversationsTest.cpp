#include "base/constants/errDef.h"
#include "state/chat/rules/conversations.h"

#include <gtest/gtest.h>

#include "app/play.h"
#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/worldMapDef.h"
#include "base/text/coordinates.h"
#include "engine/text/language.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/board.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/handwriting.h"
#include "state/chat/rules/heardWords.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/shares.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
/// The forms of a talk of two women.
KnownWords::Values bothWomen() {
    constexpr Uid samira = 200001;
    TestClient client;
    return formsBetween(Realm::running(), samira, samira);
}
}  // namespace

TEST(SmallTalk, SpeaksToWomenAndOfThemInTheirForms) {
    const std::string_view line = "{اخوي|اختي} روح{ي}، انا تعبان{*ة}";
    EXPECT_EQ(withValues(line, {}), "اخوي روح، انا تعبان");
    EXPECT_EQ(withValues(line, bothWomen()), "اختي روحي، انا تعبانة");
}

/// Otherwise an answer to one saying would follow another.
TEST(SmallTalk, EachSayingIsKnownAgain) {
    const KnownWords::Values toMan{
        {"name", "Samira the Bold"}, {"castle", "17"}, {"place", "X:512 Y:498"}, {"alliance", "OAS"}, {"enemy", "SYF"}};
    KnownWords::Values toWoman = toMan;
    toWoman.merge(bothWomen());
    const std::tuple<std::string_view, const KnownWords::Values&> forms[] = {{"ar", toMan}, {"ar", toWoman}, {"en", toMan}};
    for (const SmallTalk& row : allSmallTalk())
        for (const auto& [language, values] : forms) {
            const std::string words = withValues(row.in(language), values);
            const auto known = knownWords(words);
            ASSERT_TRUE(known) << words;
            EXPECT_EQ(known->row, &row) << words << " stands twice";
            EXPECT_EQ(known->in(language), words);
        }
}

/// Who is called after the Nile greets as others do, but has other words for "what" and "now".
TEST(SmallTalk, WhoHasADialectMixesNoOtherIntoIt) {
    TestClient client;
    const Realm& realm = Realm::running();
    const auto lordCalled = [&](std::string_view part) {
        return std::ranges::find_if(populationOf(realm).lords, [&](const auto& lord) { return lord.name.find(part) != lord.name.npos; })
            ->uid;
    };
    const SmallTalk greeting{.ar = "صباح الخير، {name} ☀️"}, question{.ar = "وش تسوون الحين؟"};
    EXPECT_TRUE(isInHisDialect(realm, lordCalled("النيل"), greeting));
    EXPECT_FALSE(isInHisDialect(realm, lordCalled("النيل"), question));
    EXPECT_TRUE(isInHisDialect(realm, lordCalled("الخليج"), question));
}

TEST(SmallTalk, WhoHasNoNameYetIsCalledByNone) {
    TestClient client;
    for (const SmallTalk& row : allSmallTalk())
        for (const std::string language : {"ar", "en"})
            if (row.where.starts_with("your")) {
                const std::string words =
                    writtenBy(*client.realm().operator->(), Population::firstUid, {&row, language, {{"name", "Lord1000"}}});
                EXPECT_EQ(words.find("Lord"), words.npos) << words;
            }
}

/// In haste, too, a tap on a place or an alliance's tag finds it. "2:00" would lead to X:2 Y:0.
TEST(SmallTalk, PlacesAndTagsStandInEveryHandwriting) {
    TestClient client;
    const Realm& realm = Realm::running();
    const auto has = [](const std::string& text, const char* part) { return text.find(part) != text.npos; };
    const KnownWords::Values values{{"name", "Samira the Bold"}, {"place", "X:512 Y:498"}, {"alliance", "OAS"}};
    for (const SmallTalk& row : allSmallTalk())
        for (Uid lord = Population::firstUid; lord < Population::firstUid + 20; ++lord)
            for (const std::string language : {"ar", "en"}) {
                const std::string words = writtenBy(realm, lord, {&row, language, values});
                EXPECT_EQ(has(row.in(language), "{place}"), has(words, "X:512 Y:498")) << words;
                EXPECT_EQ(has(row.in(language), "{place}"), findCoordinateInChat(words, gMapMaxCoordinate).has_value()) << words;
                EXPECT_EQ(has(row.in(language), "[{alliance}]"), has(words, "[OAS]")) << words;
                EXPECT_FALSE(has(words, "the Bold")) << "nobody calls a friend by his full name: " << words;
            }
}

/// Learners make one now and then, and some none.
TEST(SmallTalk, NobodyMakesEachMistakeEachTime) {
    TestClient client;
    const Realm& realm = Realm::running();
    const KnownWords withArticle = *knownWords("Nobody, the throne's empty");
    int learners = 0, slips = 0;
    for (const SeededLord& lord : populationOf(realm).lords)
        if (lord.name.ends_with(" Bey")) {
            ++learners;
            slips += writtenBy(realm, lord.uid, withArticle).find(" the ") == std::string::npos;
        }
    EXPECT_GT(slips, 0);
    EXPECT_LT(slips, learners / 5);
}

/// A phone capitalises each sentence or none.
TEST(SmallTalk, WhoBeginsSmallGoesOnSo) {
    TestClient client;
    const KnownWords words = *knownWords("Good. That's how it starts");
    std::set<std::string> beginnings;
    for (const SeededLord& lord : populationOf(Realm::running()).lords) {
        const std::string written = writtenBy(Realm::running(), lord.uid, words);
        const bool isSmall = written.starts_with("g");
        EXPECT_EQ(isSmall, written.find(". t") != written.npos) << written;
        beginnings.insert(written.substr(0, 1));
    }
    EXPECT_EQ(beginnings, (std::set<std::string>{"G", "g"}));
}

namespace {
struct LordsTalk : testing::Test {
    static constexpr int64_t talk = talkIn(gChatChannel::KINGDOM, homeKingdom + 1);  // where nobody has spoken yet
    TestClient client;
    Realm& realm = Realm::running();
    std::vector<Uid> lords = [this] {
        std::vector<Uid> all = lordsOf(realm);
        std::erase_if(all, [&](Uid lord) { return !isSimulated(lord) || languageOf(realm, lord) != "en"; });
        return all;
    }();

    void keep(const Remark& remark, int64_t where = talk) {
        realm.perform("test", [&](Realm&) {
            keepLine(realm, {.talk = where,
                             .contentType = gChatTypeDef::chat_content_text,
                             .content = contentOf({.text = remark.text}),
                             .date = realm.now(),
                             .speaker = speakerOf(realm, remark.lord)});
            return 0;
        });
    }
    std::optional<Remark> ask(const std::function<std::optional<Remark>()>& question) {
        std::optional<Remark> answer;
        realm.perform("test", [&](Realm&) { return answer = question(), 0; });
        return answer;
    }
};
}  // namespace

TEST_F(LordsTalk, FollowTheTableUntilItsNextBeginning) {
    std::set<std::string> beginnings;
    const auto beginsTalk = [](const SmallTalk& row) { return row.by.empty(); };
    for (int i = 0; i < 40; ++i) {
        std::map<std::string, Uid> voices;
        const SmallTalk* row = nullptr;
        for (auto remark = ask([&] { return beginTalk(realm, {.where = "kingdom", .lord = lords[size_t(i)]}); }); remark;
             remark = ask([&] { return nextAnswer(realm, talk, lords); })) {
            keep(*remark);
            const SmallTalk* next = knownWords(remark->text)->row;
            if (next->where != "kingdom") break;  // "ok ty"
            if (!row) EXPECT_TRUE(beginnings.insert(remark->text).second) << remark->text << " was heard lately";
            else
                EXPECT_TRUE(next > row && next->by != row->by && std::none_of(row + 1, next, beginsTalk))
                    << remark->text << " doesn't answer " << row->en;
            row = next;
            EXPECT_EQ(voices.try_emplace(row->by.empty() ? "a" : row->by, remark->lord).first->second, remark->lord);
        }
        std::set<Uid> speakers;
        for (const auto& [letter, lord] : voices) EXPECT_TRUE(speakers.insert(lord).second) << "he answers himself";
    }
}

/// But friends answer each other always.
TEST_F(LordsTalk, PassOverSomeOfWhatAKingdomAsks) {
    const auto shareUnheard = [&](const char* question) {
        int unheard = 0;
        realm.perform("test", [&](Realm&) {
            for (int i = 0; i < 400; ++i) unheard += !pauseAfter(realm, {lords[0], question});
            return 0;
        });
        return unheard / 400.;
    };
    EXPECT_NEAR(shareUnheard("Archers or cavalry?"), 0.27, 0.1);
    EXPECT_EQ(shareUnheard("How's the knee?"), 0);
}

/// Somebody comes back to a talk after others have begun theirs.
TEST_F(LordsTalk, GoOnWithWhatTheyAnswer) {
    keep({lords[0], "Archers or cavalry?"});
    const int64_t asked = std::as_const(realm).read<Talk>(talk).lines.back();
    keep({lords[1], "Lost at chess to a kid today. Anyone here play?"});
    const auto isIn = [](const std::optional<Remark>& answer, std::string_view beginning) {
        const SmallTalk* row = knownWords(answer->text)->row;
        while (!row->by.empty()) --row;
        return row->en == beginning;
    };
    EXPECT_TRUE(isIn(ask([&] { return nextAnswer(realm, talk, lords, 0, asked); }), "Archers or cavalry?"));
    EXPECT_TRUE(isIn(ask([&] { return nextAnswer(realm, talk, lords); }), "Lost at chess to a kid today. Anyone here play?"));
}

/// Where talks run across each other, it is clear whom he means; and whoever reads it translated is told, too.
TEST_F(LordsTalk, NameWhomTheyAnswerAfterOthersHaveSpoken) {
    keep({lords[0], "Archers or cavalry?"});
    const int64_t asked = std::as_const(realm).read<Talk>(talk).lines.back();
    keep({lords[1], "Lost at chess to a kid today. Anyone here play?"});
    const std::string address = "@" + firstNameOf(cardOf(realm, lords[0]).nickName) + " ";
    int named = 0;
    for (int i = 0; i < 40; ++i) {
        const auto answer = ask([&] { return nextAnswer(realm, talk, lords, 0, asked); });
        if (!answer->text.starts_with(address)) continue;
        ++named;
        EXPECT_TRUE(knownWords(answer->text)->in("ar").starts_with(address));
        EXPECT_EQ(knownWords(answer->text)->in("de"), knownWords(answer->text)->in("en"));
        EXPECT_TRUE(writtenBy(realm, answer->lord, *knownWords(answer->text)).starts_with(address));
    }
    EXPECT_GT(named, 15);
}

TEST_F(LordsTalk, SpeakTheirOwnTongueWithCountrymen) {
    const auto isTurk = [&](Uid lord) { return tongueOf(realm, lord) == "tr"; };
    const Uid turk = *std::ranges::find_if(lords, isTurk);
    keep({turk, "Türk var mı?"});
    const auto answer = ask([&] { return nextAnswer(realm, talk, lords); });
    EXPECT_TRUE(isTurk(answer->lord));
    EXPECT_EQ(knownWords(answer->text)->row->tongue, "tr");
    keep({turk, "Archers or cavalry?"});
    for (int i = 0; i < 60; ++i) EXPECT_FALSE(isTurk(ask([&] { return nextAnswer(realm, talk, lords); })->lord));
}

/// As if in Arabic, the name would come last.
TEST_F(LordsTalk, SendSignsInTheDirectionOfTheirWriting) {
    keep({lords.front(), "@Samira 🙏🙏🙏"});
    EXPECT_TRUE(realm.read<ChatLine>(realm.read<Talk>(talk).lines.back()).text().starts_with("@Samira"));
}

TEST_F(LordsTalk, LetTheEnemyAnswerAnInsult) {
    const auto enemyOf = [&](Uid lord) {
        const AllianceRecord* own = findAlliance(realm, allianceIdOf(realm, lord));
        return own && !own->enemies().empty() ? own->enemies().front() : 0;
    };
    const Uid angry = *std::ranges::find_if(lords, enemyOf);
    keep({angry, "[" + findAlliance(realm, enemyOf(angry))->abbr + "] = bots"});
    int answers = 0;
    for (int i = 0; i < 20; ++i)
        if (const auto answer = ask([&] { return nextAnswer(realm, talk, lords); }); answer && ++answers)
            EXPECT_EQ(allianceIdOf(realm, answer->lord), enemyOf(angry)) << answer->text;
    EXPECT_GT(answers, 0);
}

TEST_F(LordsTalk, TellBeginnersOnlyWhatTheyHaveLearnedThemselves) {
    std::ranges::sort(lords, {}, [&](Uid lord) { return castleLevelOf(realm, lord); });
    const Uid beginner = lords[lords.size() / 2];
    keep({beginner, "Hospital's full"});
    keep({beginner, "now what?"});
    for (int i = 0; i < 50; ++i) {
        const auto answer = ask([&] { return nextAnswer(realm, talk, lords); });
        EXPECT_GE(castleLevelOf(realm, answer->lord), castleLevelOf(realm, beginner));
    }
}

TEST_F(LordsTalk, LetHimAnswerWhoWasMeant) {
    const SmallTalk& pity = *smallTalk("cityFell").front();
    const auto answerAfterPityFor = [&](Uid lord) {
        keep({lords[0], withValues(pity.en, {{"name", cardOf(realm, lord).nickName}})});
        return ask([&] { return nextAnswer(realm, talk, lords); });
    };
    EXPECT_EQ(answerAfterPityFor(lords[5])->lord, lords[5]);
    EXPECT_TRUE(isSimulated(answerAfterPityFor(realm.uid())->lord)) << "the player speaks for himself";
}

/// Nobody has both Arabic and Latin letters at hand in the middle of a sentence.
TEST_F(LordsTalk, NameOnlyWhomTheyCanWrite) {
    const Uid arab = whoSpeak(realm, lordsOf(realm), "ar").front();
    const auto pities = [&](Uid lord, const std::string& name) {
        return ask([&] { return beginTalk(realm, {.where = "cityFell", .lord = lord, .name = name}); }).has_value();
    };
    EXPECT_TRUE(pities(lords[0], "Émile"));
    EXPECT_FALSE(pities(lords[0], "ريم"));
    EXPECT_FALSE(pities(lords[0], "김도윤"));
    EXPECT_TRUE(pities(arab, "ريم"));
    EXPECT_FALSE(pities(arab, "Émile"));
    EXPECT_TRUE(pities(arab, cardOf(realm, realm.uid()).nickName)) << "the player is spoken to whatever he is called";
}

TEST_F(LordsTalk, LeaveTheWordToOthersWhenTheyHaveSaidMuch) {
    for (int i = 0; i < 10; ++i) keep({lords[0], "Coffee"});
    keep({lords[1], "Coffee"});
    const auto mayGoOn = [&](Uid lord, int64_t time) { return !whoSaidLittle(realm, talk, {lord}, time).empty(); };
    EXPECT_FALSE(mayGoOn(lords[0], realm.now()));
    EXPECT_TRUE(mayGoOn(lords[1], realm.now()));
    EXPECT_TRUE(mayGoOn(lords[0], realm.now() + 2 * span::day));
}

TEST_F(LordsTalk, GreetNobodyTwiceInARowAndCallNoTalkQuiet) {
    keep({lords[0], "Coffee"}, talkIn(gChatChannel::KINGDOM, homeKingdom));
    const auto begins = [&](Uid lord, std::string_view condition, int64_t later) {
        for (int i = 0; i < 400; ++i) {
            const auto remark = ask([&] { return beginTalk(realm, {"kingdom", lord, {}, realm.now() + later, 0}); });
            if (remark && knownWords(remark->text)->row->when.find(condition) != std::string::npos) return true;
        }
        return false;
    };
    EXPECT_FALSE(begins(lords[0], "arrives", 0));
    EXPECT_FALSE(begins(lords[1], "quiet", 0));
    EXPECT_TRUE(begins(lords[0], "arrives", 6 * span::hour));
    EXPECT_TRUE(begins(lords[1], "quiet", 6 * span::hour));
}

TEST_F(LordsTalk, AnswerThePlayerWhereverManyReadHim) {
    ASSERT_TRUE(play::leadTo("member").ok);
    for (const char* line : {"give 502001 1", "cheat onAir 5", "habits talkToAllies"}) ASSERT_TRUE(play::command(line).ok) << line;
    const Uid player = realm.uid();
    const int64_t aid = allianceIdOf(realm, player);
    const std::pair<int64_t, Realm::Work> places[] = {
        {talkIn(gChatChannel::ALLIANCEMSG, aid), [&](Realm&) { return writeOnBoard(realm, player, aid, {.text = "Hello"}); }},
        {talkIn(gChatChannel::KINGDOM, homeKingdom), [&](Realm&) { return proclaim(realm, player, "Hello", true); }},
        {talkIn(gChatChannel::DJ),
         [&](Realm&) { return sayInLiveRoom(realm, player, {.kind = gChatTypeDef::chat_content_dj_text, .text = "Hello"}); }},
    };
    for (const auto& [place, speaking] : places) {
        ASSERT_EQ(realm.perform("test", speaking), gErrDef::Err_None);
        const int64_t hello = std::as_const(realm).read<Talk>(place).lines.back();
        ASSERT_TRUE(play::command("clock 200").ok);
        const bool isAnswered = std::ranges::any_of(std::as_const(realm).read<Talk>(place).lines, [&](int64_t id) {
            const auto known = knownWords(std::as_const(realm).read<ChatLine>(id).words());
            return id > hello && known && known->row->when == "greeting";
        });
        EXPECT_TRUE(isAnswered) << place;
    }
}

TEST_F(LordsTalk, AnswerAnEmoticonByOne) {
    ASSERT_TRUE(play::leadTo("member").ok);
    ASSERT_TRUE(play::command("habits talkToAllies").ok);
    realm.perform("test", [&](Realm& realm) { return speak(realm, realm.uid(), gChatChannel::ALLIANCE, emoticonOf(realm)); });
    ASSERT_TRUE(play::command("clock 40").ok);
    const ChatLine last = newestIn(realm, talkOfPlayer(realm, gChatChannel::ALLIANCE)).front();
    EXPECT_TRUE(isSimulated(last.speaker.uid));
    EXPECT_EQ(last.contentType, gChatTypeDef::chat_content_expression);
}

/// And who isn't there can't answer, so nobody does.
TEST_F(LordsTalk, LeaveTheAnswerToWhomThePlayerNames) {
    ASSERT_TRUE(play::leadTo("member").ok);
    ASSERT_TRUE(play::command("habits talkToAllies").ok);
    const int64_t allies = talkOfPlayer(realm, gChatChannel::ALLIANCE);
    const std::vector<Uid> there = speakersIn(realm, allies);
    std::vector<Uid> away = membersOf(realm, allianceIdOf(realm, realm.uid()));
    std::erase_if(away, [&](Uid lord) { return !isSimulated(lord) || std::ranges::count(there, lord); });
    const auto lastAfterAsking = [&](Uid lord) {
        const ChatWords question{.text = "How are you, " + firstNameOf(cardOf(realm, lord).nickName) + "?"};
        realm.perform("test", [&](Realm&) { return speak(realm, realm.uid(), gChatChannel::ALLIANCE, question); });
        play::command("clock 40");
        return std::as_const(realm).read<ChatLine>(std::as_const(realm).read<Talk>(allies).lines.back()).speaker.uid;
    };
    for (const Uid lord : whoSpeak(realm, there, "en")) EXPECT_EQ(lastAfterAsking(lord), lord);
    EXPECT_EQ(lastAfterAsking(whoSpeak(realm, away, "en").front()), realm.uid());

    const int64_t kingdom = talkIn(gChatChannel::KINGDOM, homeKingdom);
    const auto answererOf = [&](const std::string& words) {
        realm.perform("test", [&](Realm&) { return speak(realm, realm.uid(), gChatChannel::KINGDOM, {.text = words}); });
        play::command("clock 40");
        return std::as_const(realm).read<ChatLine>(std::as_const(realm).read<Talk>(kingdom).lines.back()).speaker.uid;
    };
    const Uid present = whoSpeak(realm, speakersIn(realm, kingdom), "ar").front();
    EXPECT_EQ(answererOf("@" + cardOf(realm, present).nickName + " how are you?"), present);
    EXPECT_EQ(answererOf("@Nobody how are you?"), realm.uid());
    EXPECT_NE(answererOf("@Nobody I want to die"), realm.uid());
}

/// As people write: "anyone here?", a question, and then "pls". Two questions are both answered.
TEST_F(LordsTalk, AnswerEachSubjectOfSeveralShortLines) {
    ASSERT_TRUE(play::leadTo("member").ok);
    ASSERT_TRUE(play::command("habits talkToAllies").ok);
    const Uid player = realm.uid();
    const auto topicsAfter = [&](int64_t place, const auto& write, int64_t pause, const std::vector<std::string>& lines) {
        for (const std::string& line : lines) {
            EXPECT_EQ(realm.perform("test", [&](Realm&) { return write(ChatWords{.text = line}); }), gErrDef::Err_None);
            play::command("clock " + std::to_string(pause));
        }
        play::command("clock " + std::to_string(15 * span::minute));
        std::string topics;
        for (const ChatLine& line : newestIn(realm, place)) {
            if (line.speaker.uid == player) break;
            const auto known = knownWords(line.words());
            if (known && known->row->isForPlayer()) topics = known->row->when + (topics.empty() ? "" : ", ") + topics;
        }
        return topics;
    };
    const auto tellAllies = [&](const ChatWords& words) { return speak(realm, player, gChatChannel::ALLIANCE, words); };
    const std::pair<std::vector<std::string>, std::string> cases[] = {
        {{"How do I heal my wounded troops", "pls", "its urgent lol"}, "hospital"},
        {{"anyone here?", "can someone help me?", "I am being attacked"}, "attack"},
        {{"I am being attacked", "can someone help me?", "anyone?"}, "attack"},
        {{"hi all", "I need", "100k wood"}, "goods"},
        {{"hi", "he comes for me", "3 min", "help"}, "help"},
        {{"hello", "is anyone here?"}, "here"},
        {{"How do I heal my wounded troops", "And when is the next rally?"}, "hospital, rally"},
        {{"When is the next rally?", "Who is the king?", "I want to die"}, "despair"},
        {{"علي هجوم!!", "يا ساتر", "شكله قوي"}, "attack"},
        {{"السلام عليكم", "في أحد هنا؟", "ممكن مساعدة؟", "كيف أعالج جنودي؟"}, "hospital"},
        {{"مين الملك؟", "ومتى الحشد؟"}, "king, rally"},
        {{"stop attacking SUN"}, "handsOff"},
        {{"pls leave SUN alone, they're friends"}, "handsOff"},
        {{"stop attacking me!!"}, "plea"},
        {{"لا احد يهاجم SUN عندنا صلح"}, "handsOff"},
        {{"يا جماعة سيبوا SUN في حالهم"}, "handsOff"},
        {{"وقفوا الهجوم على SUN"}, "handsOff"},
    };
    for (const auto& [lines, topics] : cases)
        EXPECT_EQ(topicsAfter(talkOfPlayer(realm, gChatChannel::ALLIANCE), tellAllies, 1, lines), topics) << lines.back();

    // What another says meanwhile isn't his.
    const Uid ally = whoSpeak(realm, speakersIn(realm, talkOfPlayer(realm, gChatChannel::ALLIANCE)), "en").front();
    const auto tellBeforeAnother = [&](const ChatWords& words) {
        const ErrCode err = tellAllies(words);
        speak(realm, ally, gChatChannel::ALLIANCE, {.text = "How do I heal my wounded troops"});
        return err;
    };
    EXPECT_EQ(topicsAfter(talkOfPlayer(realm, gChatChannel::ALLIANCE), tellBeforeAnother, 1, {"hello"}), "greeting");

    // Who was away reads all that he has missed.
    const auto away = std::ranges::find_if(lords, [&](Uid lord) {
        return !isOnline(realm, lord) && whenAwake(realm, lord, realm.now()) == realm.now() && awayFor(realm, lord) < span::day;
    });
    ASSERT_NE(away, lords.end());
    const auto tellHim = [&](const ChatWords& words) { return writeTo(realm, player, *away, words); };
    EXPECT_EQ(topicsAfter(talkBetween(player, *away), tellHim, 50, {"How do I heal my wounded troops", "They are so many", "Thank you"}),
              "hospital");
}

TEST_F(LordsTalk, AnswerWhatThePlayerHasWritten) {
    const auto topicOfReply = [&](const std::string& words, bool isPrivate) {
        const auto reply = ask([&] { return replyTo(realm, talk, lords[0], words, isPrivate); });
        return reply ? knownWords(reply->text)->row->when : "silence";
    };
    const std::pair<std::string, std::string> cases[] = {
        {"Hi there!", "greeting"},
        {"heyyyy guys", "greeting"},
        {"Hello, how are you?", "howAreYou"},
        {"I'm fine, thanks. And you?", "andYou"},
        {"im fine thx", "fine"},
        {"Hey, when is the rally?", "rally"},
        {"السلام عليكم", "salam"},
        {"أهلاً", "greeting"},
        {"thank you so much", "thanks"},
        {"No thanks", "silence"},
        {"How do I use a horn?", "asked"},
        {"متى؟", "asked"},
        {"wats the arena for", "arena"},
        {"Hello, why is the moon round?", "asked"},
        {"Hello! What should I do first here?", "newcomer"},
        {"I want to leave this alliance, it's boring", "quit"},
        {"Please help, they attack me", "attack"},
        {"Can you help me?", "help"},
        {"ساعدوني", "help"},
        {"need 100k wood pls", "goods"},
        {"i have lots of wood", "silence"},
        {"Good night", "night"},
        {"Is your castle big?", "myCastle"},
        {"وش أحسن بطل", "hero"},
        {"archers or cavalry", "troops"},
        {"Sorry that I attacked you", "peace"},
        {"yalla يا شباب rally at 9?", "joinRally"},
        {"ur bad at this game", "insult"},
        {"My grandmother died", "sorrow"},
        {"My army died", "badNews"},
        {"how do u reserch faster", "research"},
        {"wen is the next raly", "rally"},
        {"castle 12!!", "proud"},
        {"economy or military", "eitherOr"},
        {"ألف مبروك", "congratulations"},
        {"no one is stronger", "silence"},
        {"this is history", "silence"},
        {"they raised a flag", "silence"},  // nobody was raided
        {"What should I do next?", "next"},
        {"What is the Roc?", "boss"},
        {"How many times a day can we hit the Roc?", "asked"},
        {"Where is the Roc?", "boss"},
        {"How do I get more wood?", "source"},
        {"How do I start a rally?", "callRally"},
        {"How do I send troops to an ally?", "sendTroops"},
        {"I have no food, what do I do?", "hungry"},
        {"كم مستشفى أقدر أبني؟", "hospitals"},  // not "my son"
        {"Is anyone here a real person?", "real"},
        {"How long does the hospital take?", "healingTime"},
        {"وش تسوي النافورة؟", "fountain"},
        {"How do I make an alliance?", "founding"},
        {"ما عندي مفتاح", "keys"},
        {"Why is my food going down?", "upkeep"},
        {"How do I cancel a march?", "recall"},
        {"Can they attack me with a shield?", "shielded"},  // he isn't under attack
        {"وين ألاقي فولاذ؟", "steel"},                      // not on the map, as other goods
        {"والمستشفى؟", "hospital"},
        {"كيف أرجع جنودي المصابين؟", "hospital"},  // not from a march
        {"When do I get my first hero?", "heroes"},
        {"ليش ما أقدر أدرب إلا 20 جندي", "soldiers"},
        {"he just sent a march, 4 mins", "attack"},
        {"can we make it an hour later", "asked"},
        {"anyone else up at this hour lol", "here"},
        {"طيب في احد عربي هنا؟", "countrymen"},
        {"@all who needs help?", "helper"},
        {"How do I use the builders' crane?", "item"},  // not who builds
        {"وين أشتري رسائل الشمع؟", "item"},
        {"Anyone want a cup of coffee?", "asked"},  // not what it is for
        {"Why can't I open the royal chest?", "keys"},
        {"Can I get my gold back from the auction?", "outbid"},
        {"كيف ألغي الحظر عن لاعب؟", "unblock"},
        {"How do I leave a chat room?", "leaveRoom"},
        {"My password is lion123", "password"},
        {"واحد يطلب كلمة السر", "password"},
        {"I forgot my password", "badNews"},
        {"A man keeps asking me for photos", "bothered"},
        {"I want to die", "despair"},
        {"honestly nobody would miss me lol", "despair"},
        {"Hello, when is the rally? I want to kill myself", "despair"},
        {"أريد أن أموت", "despair"},
        {"بنتحر", "despair"},
        {"تعبت من حياتي", "despair"},
        {"My army wants to die", "silence"},
        {"I'm dying laughing", "badNews"},
        {"This boss kills me", "silence"},
        {"Let's end it all with one rally", "silence"},
    };
    for (const auto& [words, topic] : cases) EXPECT_EQ(topicOfReply(words, false), topic) << words;

    const Uid great = std::ranges::max(lords, {}, [&](Uid lord) { return castleLevelOf(realm, lord); });
    EXPECT_EQ(ask([&] { return replyTo(realm, talk, great, "What's your castle level?", false); })->text,
              "Tap my picture, it says so there")
        << "nobody calls a war level castle " << castleLevelOf(realm, great);

    EXPECT_EQ(languageOfWords("يا Samira كيف الحال"), "ar");
    EXPECT_EQ(languageOfWords("hey سمر, how are you?"), "en");
    EXPECT_TRUE(callsSomebody("hello @Sami"));
    EXPECT_FALSE(callsSomebody("@all who needs help?"));

    // What belongs to two alone is answered there only. Words that nobody understands soon meet silence there, too.
    const std::pair<std::string, std::string> letters[] = {{"I will attack you!", "threat"},
                                                           {"لا تهاجمني", "plea"},
                                                           {"لا", "no"},
                                                           {"لا أحد يعرفني", ""},
                                                           {"Yes, I will", "yes"},
                                                           {"وش أحسن بطل", "hero"},
                                                           {"Stay away from my mine or else", "threat"},
                                                           {"I feel like killing myself", "despair"}};
    for (const auto& [words, topic] : letters) {
        EXPECT_EQ(topicOfReply(words, true), topic) << words;
        if (topic == "yes" || topic == "no" || topic.empty()) EXPECT_EQ(topicOfReply(words, false), "silence") << words;
    }
    keep(*ask([&] { return replyTo(realm, talk, lords[0], "Who is king?", false); }));
    const auto further = ask([&] { return replyTo(realm, talk, lords[0], "And after that?", false); });
    EXPECT_EQ((knownWords(further->text)->row - 1)->when, "king") << "he goes on with what he had asked: " << further->text;

    // Nobody knows, but each gets out of it in his own words.
    const auto wayOut = [&] { return ask([&] { return replyTo(realm, talk, lords[0], "Why is the desert dry?", false); }); };
    const auto first = wayOut();
    keep(*first);
    EXPECT_NE(wayOut()->text, first->text);

    const auto answerToMoon = [&] { return ask([&] { return replyTo(realm, talk, lords[0], "The moon is made of sand", true); }); };
    for (size_t i = smallTalk("answer").size(); i > 0; --i)
        if (const auto reply = answerToMoon()) keep(*reply);
    EXPECT_FALSE(answerToMoon());

    keep({lords[2], "Heyy, how's the city?"});
    const auto interest = ask([&] { return replyTo(realm, talk, lords[2], "It has a zoo", true); });
    EXPECT_EQ(knownWords(interest->text)->row->by, "a") << "he had asked himself: " << interest->text;

    keep({lords[1], smallTalk("letter").front()->en});  // "Ask me anything"
    const auto polite = ask([&] { return replyTo(realm, talk, lords[1], "How are you?", true); });
    EXPECT_EQ(knownWords(polite->text)->row->when, "howAreYou");

    keep(*ask([&] { return beginTalk(realm, {.where = "foeVictim", .lord = lords[0], .name = "Sami"}); }));
    const auto reply = ask([&] { return replyTo(realm, talk, lords[0], "Hello", true); });
    EXPECT_TRUE(knownWords(reply->text)->row->where.starts_with("foe")) << reply->text;
}

TEST_F(LordsTalk, AnswerALetterToAllInDifferentWords) {
    const Uid player = realm.uid();
    std::set<std::string> answers;
    std::vector<Uid> readers = whoSpeak(realm, lords, "en");
    readers.resize(5);
    for (const Uid reader : readers) {
        const std::string letter = "Our palace is being built, so please send troops!";  // not as if he were under attack
        realm.perform("test", [&](Realm&) { return writeTo(realm, player, reader, {.text = letter}, true); });
        const auto reply = ask([&] { return replyTo(realm, talkBetween(reader, player), reader, letter, true); });
        EXPECT_EQ(knownWords(reply->text)->row->where, "answerToAll");
        EXPECT_TRUE(answers.insert(reply->text).second) << reply->text;
        realm.perform("test", [&](Realm&) { return writeTo(realm, reader, player, {.text = reply->text}); });
    }
    realm.perform("test", [&](Realm&) { return writeTo(realm, player, readers[0], {.text = "Thank you all"}, true); });
    const auto friendly = ask([&] { return replyTo(realm, talkBetween(readers[0], player), readers[0], "Thank you all", true); });
    EXPECT_EQ(knownWords(friendly->text)->row->when, "thanks");
}

TEST_F(LordsTalk, TheLeaderHeedsWhatHisLetterAskedFor) {
    const Uid player = realm.uid(), leader = whoSpeak(realm, lords, "en").front();
    const auto asks = std::ranges::find_if(allSmallTalk(), [](const SmallTalk& row) { return row.where == "mail" && row.by == "a"; }) - 1;
    realm.perform("test", [&](Realm&) { return writeTo(realm, leader, player, {.text = asks->en}); });
    for (const char* words : {"Science", "More rallies please, in the evening"}) {
        realm.perform("test", [&](Realm&) { return writeTo(realm, player, leader, {.text = words}); });
        const auto reply = ask([&] { return replyTo(realm, talkBetween(leader, player), leader, words, true); });
        EXPECT_EQ(knownWords(reply->text)->row->where, "mail") << reply->text;
    }
}

/// Whoever of them answers. What is right for allies stays so when he says it again; strangers' words they never say.
TEST_F(LordsTalk, GoOnWithWhatThePlayerSpokeOf) {
    ASSERT_TRUE(play::leadTo("member").ok);
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, realm.uid()));
    std::erase_if(allies, std::not_fn(isSimulated));
    const auto answerTo = [&](const std::string& words) {
        const auto reply = ask([&] { return replyTo(realm, talk, realm.dice().pick(allies), words, false); });
        keep({realm.uid(), words});
        if (reply) keep(*reply);
        return reply ? knownWords(reply->text)->row : nullptr;
    };
    EXPECT_FALSE(answerTo("512:498")) << "of what?";
    const std::pair<const char*, bool> cases[] = {
        {"I am under attack", false},   {"512:498", true},   {"Hurry up, he is almost here", true},
        {"He attacks me again", false}, {"And when?", true}, {"They are attacking me!", false},
        {"Thank you all", true}};
    for (const auto& [words, goesOn] : cases) {
        const SmallTalk* row = answerTo(words);
        ASSERT_TRUE(row) << words;
        EXPECT_EQ(row->where, "allyReply") << words << ": " << row->en;
        EXPECT_EQ(row->by == "a", goesOn) << words << ": " << row->en;
    }
    EXPECT_EQ(answerTo("Why is the moon round?")->when, "asked") << "nobody knows";
    EXPECT_EQ(answerTo("How do I put out the fire on my wall?")->when, "burning");
    EXPECT_FALSE(answerTo("I ordered pizza tonight"));
}

TEST(LordsLetters, FollowWhatThePlayerDoes) {
    TestClient client;
    ASSERT_TRUE(play::leadTo("member").ok);
    Realm& realm = Realm::running();
    const Uid me = realm.uid(), leader = findAlliance(realm, allianceIdOf(realm, me))->leader();
    const auto isHeard = [&](int64_t talk, std::string_view where) {
        return std::ranges::any_of(realm.read<Talk>(talk).lines, [&](int64_t id) {
            const auto known = knownWords(realm.read<ChatLine>(id).words());
            return known && known->row->where == where;
        });
    };
    client.command("habits writeToPlayer talkToAllies");
    const MarchOrder aid{.purpose = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu,
                         .goal = cityObjectOf(realm, leader).id,
                         .resources = {{gIDDef::FOOD, 1000}}};
    ASSERT_EQ(realm.perform("test", [&](Realm&) { return startMarch(realm, me, aid); }), 0);
    client.command("clock 7200");
    EXPECT_TRUE(isHeard(talkBetween(leader, me), "thanksForGoods"));

    // Nobody thanks him for troops that he has called home again.
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, me));
    std::erase_if(allies, [&](Uid ally) { return ally == leader || !isSimulated(ally); });
    for (const Uid ally : {allies[0], allies[1]}) {
        const bool isRecalled = ally == allies[1];
        const int64_t city = cityObjectOf(realm, ally).id;
        realm.perform("test", [&](Realm& realm) {
            return sendBestTroops(realm, me, {.purpose = worldMapDefine::worldMapTipButtonType_shibingYuabzhu, .goal = city});
        });
        client.command("cheat finishMarches mine");
        ASSERT_EQ(marchesAt(realm, city).size(), 1);
        if (isRecalled) realm.perform("test", [&](Realm& realm) { return recallMarch(realm, me, marchesAt(realm, city).front()->id); });
        client.command("clock 1200");
        EXPECT_EQ(isHeard(talkBetween(ally, me), "thanksForTroops"), !isRecalled);
    }

    client.command("cheat alliance none");
    client.command("cheat alliance LEO");
    client.command("clock 600");
    EXPECT_TRUE(isHeard(talkOfPlayer(realm, gChatChannel::ALLIANCE), "welcome"));

    client.command("cheat army 5");
    client.command("cheat marchTo stranger attack city");
    client.command("cheat finishMarches others");
    client.command("clock 1200");
    EXPECT_TRUE(isHeard(talkOfPlayer(realm, gChatChannel::ALLIANCE), "yourCityHeld"));
}

TEST(LordsLetters, ReachPlayersOfEachLanguageButNotFromWhoHasAttackedMeanwhile) {
    const std::string before = engine::language();
    for (const auto& [isHostile, language] : {std::pair(true, "en"), std::pair(false, "en"), std::pair(false, "de")}) {
        TestClient client;
        engine::setLanguage(language);
        Realm& realm = Realm::running();
        client.command("cheat alliance OAS");  // soon neighbours write
        if (isHostile)
            for (const Uid lord : lordsOf(realm)) realm.player<OwnEnemies>().enemies[lord];
        client.command("clock 200000");
        EXPECT_EQ(partnersOf(realm, realm.uid()).empty(), isHostile) << language;
    }
    engine::setLanguage(before);
}
