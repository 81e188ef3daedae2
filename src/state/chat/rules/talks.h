#pragma once
#include <map>
#include <ranges>
#include <string>
#include <vector>

#include "base/constants/chatroomDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/records/ids.h"
#include "engine/object/value.h"
#include "state/realm/realm.h"

// All that is said in the realm. A talk is what one circle of people hears: a kingdom, an alliance, a room, two players. Every line is
// a row of its own and holds its speaker as he was then.

/// Who said it, with his titles and looks.
struct ChatSpeaker {
    Uid uid = 0;  // 0: nobody; the realm itself speaks
    std::string nickName, avatar;
    int64_t imageId = 0, kid = 0;
    std::string allianceAbbr;
    int64_t aid = 0, allianceFlag = 0;
    int rank = 0, vipLevel = 0, castleLevel = 0;
    bool isVip = false, isKing = false, isLegendKing = false, isLegendForSepKing = false, isHegemon = false, isGM = false;
    int64_t bubbleId = 0, headWearId = 0, avatarFrameId = 0;  // his dresses
    KEPT(uid, nickName, avatar, imageId, kid, allianceAbbr, aid, allianceFlag, rank, vipLevel, castleLevel, isVip, isKing, isLegendKing,
         isLegendForSepKing, isHegemon, isGM, bubbleId, headWearId, avatarFrameId)
};
ChatSpeaker speakerOf(const Realm& realm, Uid lord);

struct ChatLine {
    static constexpr std::string_view name = "chatLine";

    int64_t talk = 0;
    int chatType = 0, contentType = 0;  // gChatTypeDef
    engine::Value content;              // the words, or a record: chatIndex, text, values, chatSysMsgType, ...
    int64_t date = 0;
    ChatSpeaker speaker;
    std::vector<Uid> heardBy;  // who played the clip
    int forCastle = 0;         // the lowest whose lord has something of it
    std::string meant;         // by a simulated lord, if he wrote it in his own way: the words of smallTalk.csv
    KEPT(talk, chatType, contentType, content, date, speaker, heardBy, forCastle, meant)

    bool isNotice() const { return speaker.uid == 0; }
    bool isHeardBy(Uid lord) const { return std::ranges::count(heardBy, lord) > 0; }
    std::string text() const;  // what a player wrote; empty for everything else
    std::string words() const { return meant.empty() ? text() : meant; }
};

/// The ids of its lines, the oldest first: all, and those of each other gChatSet.
struct Talk {
    static constexpr std::string_view name = "talk";
    static constexpr size_t most = CHATROOM_DATA_MAX_NUM;

    std::vector<int64_t> lines, notices, redPackets, dropBoxes;
    KEPT(lines, notices, redPackets, dropBoxes)
    const std::vector<int64_t>& ofSet(int chatSet) const;
};

/// How simulated lords began to talk, wherever it was; for longer than the lines are kept.
struct Beginnings {
    static constexpr std::string_view name = "beginnings";
    struct Last {
        int64_t time = 0;
        std::vector<Uid> lords;  // the latest who began so
        KEPT(time, lords)
    };
    std::map<std::string, Last> rows;  // by their English words
    KEPT(rows)
};

/// The owner of a Talk. `group`: the alliance, team or room.
constexpr int64_t groupsOfChannel = 1'000'000'000'000;
constexpr int64_t talkIn(int chatChannel, int64_t group = 0) { return chatChannel * groupsOfChannel + group; }
int64_t talkBetween(Uid one, Uid other);
/// With whom he talks there; 0 where others hear it, too.
Uid partnerIn(int64_t talk, Uid lord);
/// The talk of the player's own alliance, team or camp; 0 when he has none.
int64_t talkOfPlayer(const Realm& realm, int chatChannel);

/// Its lines, the newest first.
inline auto newestIn(const Realm& realm, int64_t talk) {
    return realm.read<Talk>(talk).lines | std::views::reverse |
           std::views::transform([&realm](int64_t id) -> const ChatLine& { return realm.read<ChatLine>(id); });
}

/// Keeps the line, in its speaker's handwriting, without a word to anybody. Gives its id.
int64_t keepLine(Realm& realm, ChatLine line);
void forgetTalk(Realm& realm, int64_t talk);
