#include "base/lists.h"
#include "state/chat/liveRoom/anchors.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/chatErrors.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"

namespace {
const Cheat anchor("anchor", "", "the player becomes an anchor of the live room, with an hour at 19:00; once more: he is none",
                   [](Realm& realm) -> ErrCode {
                       const Uid player = realm.uid();
                       if (isAnchor(realm, player)) {
                           goOffAir(realm, player);
                           realm.of<Anchor>(player).isAnchor = false;
                       } else {
                           Anchor& own = realm.of<Anchor>(player);
                           own.isAnchor = true;
                           own.begins = 19 * span::hour, own.ends = 20 * span::hour;
                       }
                       realm.post(MESSAGE_CHAT_DJ_INFO_UPDATE{});
                       return Cheat::done;
                   });

const Cheat onAir("onAir", "NUMBER", "that anchor of anchors.csv goes on air in the live room; 0: nobody is any more",
                  [](Realm& realm, int number) -> ErrCode {
                      const std::vector<Uid> anchors = anchorsOf(realm);
                      const auto* wanted = findIf(anchors, [&](Uid lord) { return realm.read<Anchor>(lord).row == number; });
                      if (number && !wanted) return Cheat::misused;
                      if (const Uid now = std::as_const(realm).kingdom<LiveRoom>().onAir) goOffAir(realm, now);
                      return number ? goOnAir(realm, *wanted) : Cheat::done;
                  });

/// Whoever is on the way to the room, when nobody listens yet.
Uid someListener(Realm& realm) {
    const LiveRoom& room = std::as_const(realm).kingdom<LiveRoom>();
    std::vector<Uid> lords;
    std::ranges::copy_if(room.listeners, std::back_inserter(lords), isSimulated);
    if (!lords.empty()) return realm.dice().pick(lords);
    const Uid first = realm.dice().pick(audienceOf(realm, room.onAir));
    listenIn(realm, first, true);
    return first;
}

const Cheat liveLines("liveLines", "LINES [GIFTS]", "listeners of the live room write and give so often at once",
                      [](Realm& realm, int lines, std::optional<int> gifts) -> ErrCode {
                          constexpr int most = 5000;
                          if (lines < 0 || lines > most || gifts.value_or(0) < 0 || gifts.value_or(0) > most) return Cheat::misused;
                          if (!std::as_const(realm).kingdom<LiveRoom>().onAir) return chatErrors::offAir;
                          for (int i = 0; i < lines; ++i) saySomething(realm, someListener(realm), 0);
                          for (int i = 0; i < gifts.value_or(0); ++i) giveSomething(realm, someListener(realm));
                          return Cheat::done;
                      });
}  // namespace
