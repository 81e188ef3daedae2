/*
 * Sets out the rules of chat, mail, rooms, packets and the live room as tables of player actions
 * and the outcomes expected of them. Each test first brings the player to a known state with gifts
 * and cheats, then defines small functions that build actions, and hands the rows to check.
 * Actions go through the controllers, as the player's own would, and outcomes are written as
 * gains, costs and the messages he reads. Plain numbers, such as counts or yes and no, go through
 * checkFigures instead.
 */
#include "base/constants/gameIDDef.h"

#include "base/constants/chatLineDef.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/djCtrl.h"
#include "state/chat/escortIntelCtrl.h"
#include "state/chat/kingdomSettingAPI.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/rooms.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"

TEST_F(RuleBook, OfWhatIsSaid) {
    // Sets the gold to exactly 120 by giving the difference. At 50 gold a horn that pays for two
    // and leaves 20, hence "after 2" in the rows below.
    client->realm().give(gIDDef::GOLD, 120 - client->realm().count(gIDDef::GOLD));
    // Unlike the gold, this adds two to whatever the bag holds already.
    client->realm().give(502001, 2);
    // The rows about levels lean on this 5: a chat limit of 5 lets him write, and one of 6 does
    // not.
    client->command("cheat city 5");
    auto& chat = VeskDGetCtrl<chatCtrl>();
    const Uid lord = lordsOfSize(Realm::seen(), 10, 1).front();
    // Returns the action instead of doing it, so that a row can run it again. The inner function
    // must copy the arguments, because they are gone once this one has returned; the same holds
    // for the builders below.
    const auto cry = [&](size_t letters, bool withItem) {
        return [&, letters, withItem] {
            const std::string text(letters, 'a');
            withItem ? chat.sendServiceMessageByProp(text) : chat.sendServiceMessageByGold(text);
        };
    };
    const auto say = [&](const std::string& text) { return [&, text] { chat.sendKingDomMessage({.text = text}); }; };
    // One use says the words so many times, then lets the clock run. With more than one, a last
    // word follows the wait and shows whether he is still silenced: five words bring a silence
    // that holds after 590 seconds and is over after 600. With a single word there is no such
    // test, and a minute's pause keeps him free however often it is repeated.
    const auto sayAndWait = [&](int times, int seconds) {
        return [&, times, seconds] {
            for (int i = 0; i < times; ++i) say("Hello")(), client->frames(2);
            client->command("clock " + std::to_string(seconds));
            if (times > 1) say("Bye")();
        };
    };
    const auto sayToAllies = [&] { chat.sendAllianceMessage({.text = "Hello"}); };
    // A ready phrase is sent as its number, not its words. Numbers start at 1, so the last valid
    // one equals the size of the list, and both 0 and size + 1 are refused.
    const auto phrase = [&](size_t number) {
        return [&, number] {
            chat.sendAllianceMessage({.kind = int(gChatTypeDef::chat_content_devil_valley_battle), .text = std::to_string(number)});
        };
    };
    // Shares a card without any content of its own. The kingdom's channel takes it, and the one
    // for mail refuses it.
    const auto share = [&](int channel) { return [&, channel] { chat.share(channel, gChatSysMsgType::alliance_treasure, {}); }; };
    // The length is what counts here: 1 to 59 seconds are accepted, 0 and 60 are not.
    const auto clip = [&](int seconds) {
        return [&, seconds] { chat.sendKingDomMessage({.kind = gChatTypeDef::chat_content_audio, .audioLen = seconds, .audioId = "a"}); };
    };
    // A row holds a title, the cheats that prepare it, the action, the expected outcomes and the
    // conditions to try it under. An outcome without a label is for the prepared state, and "after
    // 5" tells what the next try meets once five have succeeded. An outcome with a label belongs
    // to that condition, so a cheat named in the last field needs its line among the outcomes.
    // Limits are tested on both sides, as with horns of 100 and 101 letters. Being muted stops
    // words, horns and cards, but not letters.
    check({
        {"a horn from the bag",
         "",
         cry(10, true),
         {"-1 Crier's Horn; after 5: You don't have enough of it.", "0 Crier's Horn: You don't have enough of it.",
          "city 3: -1 Crier's Horn", "city 2: Raise your castle's level first.", "mute 60: You are muted in the chat for now."},
         "city 3; city 2; mute 60"},
        {"a horn for gold", "", cry(10, false), {"-50 Gold; after 2: You don't have enough gold.", "49 Gold: You don't have enough gold."}},
        {"with nothing to say", "", cry(0, false), {"Write something first."}},
        {"with the longest text",
         "",
         cry(100, false),
         {"-50 Gold; after 2: You don't have enough gold.", "49 Gold: You don't have enough gold."}},
        {"with one letter more", "", cry(101, false), {"The text is too long."}},
        {"the same words again and again",
         "",
         say("Hello"),
         {"free; after 5: You are muted in the chat for now.", "mute 60: You are muted in the chat for now.", "chatLevel 5: free",
          "chatLevel 6: Raise your castle's level first."},
         "mute 60; chatLevel 5; chatLevel 6"},
        {"a word as his silence ends", "mute 60; clock 60", say("Hello"), {"free; after 5: You are muted in the chat for now."}},
        {"the same each minute", "", sayAndWait(1, 60), {"free"}},
        {"ten minutes after so many words", "", sayAndWait(5, 600), {"+1 Stamina ... free"}},
        {"a little less", "", sayAndWait(5, 590), {"You are muted in the chat for now."}},
        {"blanks", "", say("  "), {"Write something first."}},
        {"the longest text", "", say(std::string(200, 'a')), {"free; after 5: You are muted in the chat for now."}},
        {"a longer text", "", say(std::string(201, 'a')), {"The text is too long."}},
        {"a clip of a second", "", clip(1), {"free"}},
        {"a shorter clip", "", clip(0), {"That can't be done now."}},
        {"the longest clip", "", clip(59), {"free"}},
        {"one of a minute", "", clip(60), {"That can't be done now."}},
        {"words to allies",
         "alliance OAS",
         sayToAllies,
         {"free", "alliance none: You are not in an alliance.", "mute 60: You are muted in the chat for now.",
          "silence: This alliance does not let you write."},
         "alliance none; mute 60; silence"},
        {"a ready phrase for allies", "alliance OAS", phrase(chatDesRead::getQuickMessages().size()), {"free"}},
        {"a phrase before the first", "alliance OAS", phrase(0), {"That can't be done now."}},
        {"a phrase after the last", "alliance OAS", phrase(chatDesRead::getQuickMessages().size() + 1), {"That can't be done now."}},
        {"a packet that holds nothing",
         "",
         [&] { chat.sendKingDomMessage({.kind = gChatTypeDef::chat_content_red_packet, .text = "Hello"}); },
         {"That can't be done now."}},
        {"a letter", "", [&] { VeskDGetCtrl<mailCtrl>().sendChatMail(lord, {.text = "Hello"}); }, {"free", "mute 60: free"}, "mute 60"},
        {"a letter to nobody", "", [&] { VeskDGetCtrl<mailCtrl>().sendChatMail(1, {.text = "Hello"}); }, {"That can't be done now."}},
        {"a letter to several",
         "",
         [&] {
             // The lord alone would get his letter, but the player himself is on the list too, and
             // that makes the whole of it refused.
             VeskDGetCtrl<mailCtrl>().sendMultipleChatMail({lord, Realm::running().uid()}, {.text = "Hello"});
         },
         {"That can't be done now."}},
        {"a card for the kingdom", "", share(gChatChannel::KINGDOM), {"free", "mute 60: You are muted in the chat for now."}, "mute 60"},
        {"a card for a conversation", "", share(gChatChannel::MAIL), {"That can't be done now."}},
        {"a letter to himself",
         "",
         [&] { VeskDGetCtrl<mailCtrl>().sendChatMail(Realm::running().uid(), {.text = "Hello"}); },
         {"That can't be done now."}},
    });
    const auto escortNews = [](int begin, int count) {
        return [=] {
            // The news must be written to the realm before it is read back, so each use of the
            // figure posts its own three.
            change([](Realm& realm) {
                // The ages are 172798, 172799 and 172800 seconds. Two days are 172800, and news of
                // exactly that age is no longer shown, so two of the three remain.
                for (int i = 0; i < 3; ++i)
                    postToChat(realm, {.chatChannel = gChatChannel::ESCORTKINGDOM, .date = realm.now() - 172'798 - i});
            });
            // The first position is 1, not 0: from 1 on there are two to read, and from 2 on a
            // single one.
            return std::ssize(VeskDGetCtrl<escortIntelCtrl>().getMsgs(gChatChannel::ESCORTKINGDOM, begin, count));
        };
    };
    // Each row pairs preparing cheats with the number expected after them, so a yes or no is
    // turned into 1 or 0. The first row fixes the end of a silence: of 60 seconds, the 59th still
    // counts and the 60th is free.
    checkFigures({
        {"whether the chat lets him write", [&] { return int64_t(chat.canChat()); }, {{"mute 60; clock 59", 0}, {"mute 60; clock 60", 1}}},
        {"whether it says that his castle is large enough",
         [] { return int64_t(kingdomSettingAPI::canChatInWorld().isAllowed); },
         {{"chatLevel 5", 1}, {"chatLevel 6", 0}}},
        {"news of escorts from two days", escortNews(1, 10), {{"", 2}}},
        {"from the second on", escortNews(2, 1), {{"", 1}}},
    });
}

TEST_F(RuleBook, OfRooms) {
    auto& rooms = VeskDGetCtrl<chatroomCtrl>();
    // Asks for sixty lords so that there are enough to overfill a room of fifty. The slices taken
    // below end at the fiftieth at the latest.
    const std::vector<Uid> lords = lordsOfSize(Realm::seen(), 10, 60);
    // A slice of the lords as a set. First and count together must not exceed the number of lords,
    // since nothing checks the range.
    const auto some = [&](int first, int count) { return std::set(lords.begin() + first, lords.begin() + first + count); };
    // The player is a member of the room he founds, so three lords make a room of four. The rows
    // for adding count from there: 46 more fill it to 50, and 47 are one too many.
    rooms.reqCreateChatRoom(some(0, 3));
    // The room has to exist before its id can be read in the next line.
    client->frames(2);
    const int64_t own = roomsOf(Realm::seen(), Realm::running().uid()).front();
    // The names given here are the ones that outcomes such as "+1 Rooms" or "+46 Members" use for
    // the changes they expect.
    also["Rooms"] = [] { return std::ssize(roomsOf(Realm::seen(), Realm::running().uid())); };
    // Reads the room by its id and not through the player's list, so members are still counted
    // after he has left it.
    also["Members"] = [&] { return std::ssize(Realm::seen().read<ChatRoom>(own).members); };
    const auto create = [&](std::set<Uid> members) { return [&, members] { rooms.reqCreateChatRoom(members); }; };
    const auto add = [&](std::set<Uid> members) { return [&, members] { rooms.reqAddMembers(own, members); }; };
    const auto name = [&](std::string text) { return [&, text] { rooms.reqModifyName(own, text); }; };
    // Creating counts the founder as well: 49 lords make fifty members and 50 are refused. Adding
    // the same 46 again is refused because they are there already, and that answer comes before
    // the one about a full room. Only the owner puts members out, and he can't put out himself; he
    // leaves instead, which costs him the room and the room a member.
    check({
        {"a room for two", "", create(some(0, 1)), {"+1 Rooms"}},
        {"a room for nobody", "", create({}), {"That can't be done now."}},
        {"a room for somebody unknown", "", create({1}), {"That can't be done now."}},
        {"a room of fifty", "", create(some(0, 49)), {"+1 Rooms"}},
        {"a room of 51", "", create(some(0, 50)), {"The room is full."}},
        {"up to fifty members",
         "",
         add(some(3, 46)),
         {"+46 Members; after 1: That can't be done now.", "kickFromRoom: You are not in this room."},
         "kickFromRoom"},
        {"51 of them", "", add(some(3, 47)), {"The room is full."}},
        {"who is there", "", add(some(0, 1)), {"That can't be done now."}},
        {"somebody unknown", "", add({1}), {"That can't be done now."}},
        {"somebody put out",
         "",
         [&] { rooms.reqDelMember(own, lords[0]); },
         {"-1 Members; after 1: You are not in this room.", "kickFromRoom: Only the room's owner can do that."},
         "kickFromRoom"},
        {"himself put out", "", [&] { rooms.reqDelMember(own, Realm::running().uid()); }, {"Only the room's owner can do that."}},
        {"leaving", "", [&] { rooms.reqQuitChatRoom(own); }, {"-1 Members, -1 Rooms; after 1: You are not in this room."}},
        {"a name", "", name("Twelve signs"), {"free", "kickFromRoom: You are not in this room."}, "kickFromRoom"},
        {"no name", "", name(" "), {"Write something first."}},
        {"the longest name", "", name(std::string(ChatRoom::longestName, 'a')), {"free"}},
        {"a longer one", "", name(std::string(ChatRoom::longestName + 1, 'a')), {"The text is too long."}},
    });
}

TEST_F(RuleBook, OfPackets) {
    // Level 6 is the least at which drop boxes open, so the condition "city 5" is just below it.
    client->command("cheat city 6");
    client->command("cheat alliance OAS");
    client->command("cheat activity 9001642 open");
    // Claims the last packet in the realm, which is the one that the row has just made. Without
    // any packet it asks for 0, so that the refusal is tested as well.
    const auto claim = [] {
        const auto packets = Realm::seen().owners<ChatPacket>();
        VeskDGetCtrl<redenvelopesCtrl>().sendClaim(packets.empty() ? 0 : packets.back());
    };
    // Eleven, because up to ten of them claim and the last one sends: with ten claims the sender
    // is still not among those who take.
    const std::vector<Uid> lords = lordsOfSize(Realm::seen(), 10, 11);
    /// A packet of ten, of which so many have had their share; none: his own.
    const auto giveTo = [&](int claims) {
        Realm::running().perform("test", [&](Realm& realm) {
            int64_t rid = 0;
            // With no claims the player sends the packet himself, and the claim that follows in
            // the row must fail, since nobody takes from his own.
            const Uid sender = claims ? lords.back() : realm.uid();
            // Ten gold in ten portions are one gold each, which is why the last portion brings
            // exactly 1.
            const ErrCode err = sendPacket(realm, sender, {.chatChannel = gChatChannel::KINGDOM, .sum = 10, .portions = 10}, &rid);
            // Runs in the same piece of work as the sending, so the packet already has its takers
            // when the player's claim arrives.
            for (int i = 0; i < claims; ++i) claimPacket(realm, lords[size_t(i)], rid);
            return err;
        });
    };
    // A packet lives for a day: at 86399 seconds it still pays, at 86400 it has expired. A second
    // claim and a claim on an emptied packet have messages of their own, while one that he may not
    // take reads as if it weren't there.
    check({
        {"a packet",
         "chat packet1",
         claim,
         {"+11 Gold; after 1: You have had your share.", "clock 86399: +11 Gold",
          "clock 86400: Its time is up. The rest went back to its sender."},
         "clock 86399; clock 86400"},
        {"a packet to allies",
         "chat packet1 1 alliance",
         claim,
         {"+11 Gold; after 1: You have had your share.", "alliance none: This gift is no longer there."},
         "alliance none"},
        {"a drop box",
         "chat packet6",
         claim,
         {"+11 Gold; after 1: You have had your share.", "city 5: Drop boxes open at castle level 6.",
          "clock 86400: Its time is up. The rest went back to its sender."},
         "city 5; clock 86400"},
        {"his own packet",
         "",
         [&] { giveTo(0), claim(); },
         {"This gift is no longer there.", "9 Gold: This gift is no longer there.", "no more than that: This gift is no longer there."}},
        {"the last portion", "", [&] { giveTo(9), claim(); }, {"+1 Gold"}},
        {"one more than there are", "", [&] { giveTo(10), claim(); }, {"Others have taken all that was in it."}},
        {"a packet that isn't there", "", claim, {"This gift is no longer there."}},
    });
    // The object is captured by name because the client belongs to the test, while the sum is
    // copied.
    const auto mayGive = [this](int64_t sum) {
        return [=, this] {
            // Sets the purse back to exactly 50 each time, so an earlier gift can't spoil the
            // figure.
            client->realm().give(gIDDef::GOLD, 50 - client->realm().count(gIDDef::GOLD));
            // Err_None counts as zero, so the negation yields 1 when the packet was sent and 0
            // when it was refused.
            return int64_t(!Realm::running().perform("test", [&](Realm& realm) {
                return sendPacket(realm, realm.uid(), {.chatChannel = gChatChannel::KINGDOM, .sum = sum, .portions = 5});
            }));
        };
    };
    const auto boxesSeen = [] {
        // Looks into the part of the kingdom's talk that is kept for drop boxes, and counts what a
        // page of it shows this player. Below level 6 the box stays in the talk, yet the page
        // leaves it out.
        const auto& boxes = Realm::seen().read<Talk>(talkIn(gChatChannel::KINGDOM, homeKingdom)).ofSet(gChatSet::DROP_BOX);
        return std::ssize(pageOf(Realm::seen(), boxes, 0, 10).ids);
    };
    checkFigures({
        {"whether he may give his last 50 gold", mayGive(50), {{"", 1}}},
        {"and one more", mayGive(51), {{"", 0}}},
        {"drop boxes that he sees", boxesSeen, {{"chat packet6", 1}, {"chat packet6; city 5", 0}}},
    });
}

TEST_F(RuleBook, OfTheLiveRoom) {
    constexpr ItemId like = 848101, roses = 848102;
    client->realm().give(gIDDef::GOLD, 100 - client->realm().count(gIDDef::GOLD));
    // A hundred likes given nine at a time last for 11 gifts, 99 in all, and the twelfth fails.
    client->realm().give(like, 100);
    client->command("cheat onAir 1");
    auto& live = VeskDGetCtrl<djCtrl>();
    // Remembered now, because the rows may take the anchor off the air, and the counters below
    // must still ask about the same one.
    const Uid anchor = live.getCurDJInfo().uid;
    also["Points for the anchor"] = [&] { return live.getDJInfo(anchor).contributeCount; };
    also["Followers"] = [&] { return live.getDJInfo(anchor).attentionNum; };
    const auto give = [&](ItemId gift, int64_t shop, int64_t count) {
        return [&, gift, shop, count] {
            live.sendMessage({.kind = gChatTypeDef::chat_content_dj_gift, .itemID = gift, .shopItemID = shop, .count = count});
        };
    };
    // Only requests the list. The refusal of a number beyond the last ranking comes from this
    // request, not from reading the rows.
    const auto supporters = [&](int list) { return [&, list] { live.initChatDJRank(anchor, list); }; };
    const auto choose = [&](std::string topic) { return [&, topic] { live.sendChatDJOpenTopic(topic); }; };
    // A topic can be set only on his own air, so he opens a broadcast first if he has none, and
    // two frames let it begin.
    const auto chooseOwn = [&](size_t letters) {
        return [&, letters] {
            if (!live.isBroadcastDJ()) live.sendDJOpen(), client->frames(2);
            choose(std::string(letters, 'a'))();
        };
    };
    // A rose costs 10 gold, but a garland in the bag is used before the gold, even when the shop
    // is named. The cheat "anchor" works as a switch: once makes him a host, and a second time, as
    // a condition on top of the preparation, ends it. Following asks first whether the other is a
    // host, and only then whether it is himself.
    check({
        {"likes",
         "",
         give(like, 0, 9),
         {"+9 Points for the anchor, -9 Like; after 11: You don't have enough of it.", "8 Like: You don't have enough of it.",
          "onAir 0: Nobody is on air now."},
         "onAir 0"},
        {"ten likes", "", give(like, 0, 10), {"That can't be done now."}},
        {"roses for gold",
         "",
         give(roses, 1007001, 1),
         {"+10 Points for the anchor, -10 Gold; after 10: You don't have enough gold.", "9 Gold: You don't have enough gold.",
          "onAir 0: Nobody is on air now.", "give 848102 1: +10 Points for the anchor, -1 Rose Garland"},
         "onAir 0; give 848102 1"},
        {"two roses", "", give(roses, 1007001, 2), {"That can't be done now."}},
        {"the free gift",
         "",
         [&] { live.sendReceiveFreeProp(); },
         {"+99 Like; after 1: You have taken this reward already.", "clock 86400: +99 Like"},
         "clock 86400"},
        {"a word",
         "",
         [&] { live.sendMessage({.kind = gChatTypeDef::chat_content_dj_text, .text = "Hello"}); },
         {"free", "onAir 0: Nobody is on air now."},
         "onAir 0"},
        {"following him", "", [&] { live.sendDJAttention(anchor); }, {"+1 Followers; after 1: That can't be done now."}},
        {"following no longer", "", [&] { live.sendDJAttentionCancel(anchor); }, {"That can't be done now."}},
        {"following himself", "anchor", [&] { live.sendDJAttention(Realm::running().uid()); }, {"That can't be done now."}},
        {"following who is no host", "", [&] { live.sendDJAttention(Realm::running().uid()); }, {"You are not a host."}},
        {"a broadcast",
         "onAir 0; anchor",
         [&] { live.sendDJOpen(); },
         {"free", "onAir 1: Another host is on air now.", "anchor: You are not a host."},
         "onAir 1; anchor"},
        {"a topic on another's air", "", choose("Hello"), {"Another host is on air now.", "onAir 0: Nobody is on air now."}, "onAir 0"},
        {"a topic of his own", "onAir 0; anchor", chooseOwn(60), {"free"}},
        {"a longer topic", "onAir 0; anchor", chooseOwn(61), {"The text is too long."}},
        {"his supporters of the week", "", supporters(gChatAnchorRankType::ONE_KINGDOM_WEEK), {"free"}},
        {"of all kingdoms, ever", "", supporters(gChatAnchorRankType::ALL_KINGDOM_TOTAL), {"free"}},
        {"those of no list", "", supporters(gChatAnchorRankType::ALL_KINGDOM_TOTAL + 1), {"That can't be done now."}},
        {"a listener's ear", "", [&] { live.sendDJListen(); }, {"free", "onAir 0: Nobody is on air now."}, "onAir 0"},
    });
    // In spite of its name the call gives the seconds that have passed since the broadcast began,
    // and 0 when nobody is on air.
    checkFigures({{"seconds on air", [&] { return live.getCurDJLiveBeginTime(); }, {{"onAir 1; clock 100", 100}, {"onAir 0", 0}}}});
}
