#pragma once
#include "base/records/chat.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/periods.h"

// Red packets and drop boxes: gold or items in portions, which the quickest get. What nobody took in a day goes back to the sender.

struct ChatPacket {
    static constexpr std::string_view name = "chatPacket";

    Uid sender = 0;
    int64_t group = 0;  // as in ChatPost
    int64_t line = 0;   // in which it stands
    int chatChannel = 0, redEnvelopesType = 0;
    ItemId item = 0;                // what it holds
    std::vector<int64_t> portions;  // still to be had, in the order in which they go
    struct Claim {
        Uid uid = 0;
        int64_t count = 0, time = 0;
        KEPT(uid, count, time)
    };
    std::vector<Claim> claims;
    int64_t begun = 0;
    bool isExpired = false;
    KEPT(sender, group, line, chatChannel, redEnvelopesType, item, portions, claims, begun, isExpired)

    bool has(Uid lord) const { return std::ranges::count(claims, lord, &Claim::uid) > 0; }
};

/// What somebody gives away.
struct PacketGift {
    int chatChannel = 0;       // kingdom or alliance
    int redEnvelopesType = 1;  // gRedEnvelopesType
    ItemId item = 0;           // default: gold
    int64_t sum = 0;
    int portions = 1;  // people who get some of it, so no more than the sum
    std::string words;
};
/// Takes the sum from him, and posts it. A simulated lord can always afford it. `rid`: where its id goes.
ErrCode sendPacket(Realm& realm, Uid lord, const PacketGift& gift, int64_t* rid = nullptr);
/// One portion for each lord who hears that channel.
ErrCode claimPacket(Realm& realm, Uid lord, int64_t rid);

/// Its line is gone. One that still runs goes with its end.
void forgetPacket(Realm& realm, int64_t rid);

RedPacket describePacket(const Realm& realm, int64_t rid);
/// The packet that a line holds; 0: none.
int64_t packetIn(const ChatLine& line);
/// That line's content, with what the packet is for the player now.
engine::Value withPacket(const Realm& realm, engine::Value content, int64_t rid);
/// One that the player may still open.
bool isOpenToPlayer(const Realm& realm, int64_t rid);
ErrCode whyNotOpenBoxes(const Realm& realm, Uid lord);  // whatever is in them
