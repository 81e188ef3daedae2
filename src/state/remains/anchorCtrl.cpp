#include "state/remains/anchorCtrl.h"

#include "base/constants/errDef.h"
#include "state/remains/remainsErrors.h"
#include "state/remains/watchedBattle.h"

using namespace gErrDef;

void anchorCtrl::reqAnchorRooms(const AnchorRoomQuery& query) {
    request("reqAnchorRooms", {query.idx, query.count}, [=](Realm& realm) {
        constexpr int most = 50;
        MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS answer{.query = query};
        const bool isSound = query.idx >= 1 && 1 <= query.count && query.count <= most;
        answer.err = !realm.player<Spectator>().isOne ? remainsErrors::noSpectator : isSound ? Err_None : Err_ILLEGAL_PARAMS;
        if (!answer.err) {
            const std::vector<RemainsRoom> rooms = searchRemainsRooms(realm, query);
            answer.count = int(rooms.size());
            for (size_t i = size_t(query.idx - 1); i < rooms.size() && std::ssize(answer.roomList) < query.count; ++i) {
                answer.roomList.push_back(describeRoom(realm, rooms[i]));
                answer.roomList.back().isAccurateSearch =
                    query.nickname && findLordCalled(realm, rooms[i], *query.nickname) == serviceFunctions::NameMatch::Equal;
            }
        }
        const ErrCode err = answer.err;
        realm.post(std::move(answer));
        return err;
    });
}

void anchorCtrl::reqAnchorRwPlayerPointsList(int64_t mapId, bool isWarStatue) {
    request("reqAnchorRwPlayerPointsList", {mapId, isWarStatue}, [=](Realm& realm) -> ErrCode {
        MESSAGE_SERVER_REMAINS_WAR_TEAM_INFO_POINT_DATA answer{.mapId = mapId};
        const auto room = findRemainsRoom(realm, mapId);
        for (int camp = 1; room && camp <= remainsCamps; ++camp)
            for (const Uid lord : room->teams[size_t(camp - 1)])
                answer.playerPointsList[camp].push_back(describePlayer(realm, *room, lord));
        for (auto& [camp, players] : answer.playerPointsList) std::ranges::stable_sort(players, std::greater(), &RemainsPlayer::point);
        realm.post(std::move(answer));
        return room ? Err_None : remainsErrors::notFought;
    });
}

void anchorCtrl::reqRemainsWarData(int64_t mapId) {
    request("reqRemainsWarData", {mapId}, [=](Realm& realm) {
        const auto room = findRemainsRoom(realm, mapId);
        realm.post(MESSAGE_SERVER_REMAINS_ANCHOR_SELECT_MAP{room ? std::optional(room->status) : std::nullopt, mapId});
        return Err_None;
    });
}

int64_t anchorCtrl::getWatchedMap() const { return player<Spectator>().mapId; }
void anchorCtrl::reqWatch(int64_t mapId) {
    request("reqWatch", {mapId}, [=](Realm& realm) {
        const ErrCode err = watchRemains(realm, realm.uid(), mapId);
        realm.post(MESSAGE_SERVER_REMAINS_WATCHED{mapId, err});
        return err;
    });
}
void anchorCtrl::reqStopWatching() {
    if (getWatchedMap()) Realm::running().perform("reqStopWatching", [](Realm& realm) { return stopWatching(realm, realm.uid()); });
}
