#pragma once
#include "base/records/itemStack.h"
#include "engine/object/value.h"
#include "state/realm/realm.h"
#include "state/worldMap/mapObject.h"

// What is worth telling, told by the rules that let it happen: in an alliance's chat, or to the whole kingdom.

/// A member calls the others to follow him; a tap on the line joins his march.
void tellOfRally(Realm& realm, Uid leader, const MapObject& goal, int64_t march);
void tellOfPost(Realm& realm, int64_t aid, Uid member, int post);
/// A place where members gather was laid out.
void tellOfPlacing(Realm& realm, Uid officer, const MapObject& building);
void tellOfFinishedMine(Realm& realm, const MapObject& mine);
void tellOfNewMember(Realm& realm, int64_t aid, Uid member, bool isBack);
void tellOfNewName(Realm& realm, int64_t aid);
/// The members have taken as much from an enemy as he owed, and are rewarded.
void tellOfPaidDebt(Realm& realm, int64_t aid, Uid enemy);
/// A gift that is large, or was paid for with money, is waiting in that channel.
void tellOfLargeGift(Realm& realm, Uid giver, int chatChannel, bool isPaid);
/// Something precious is up for auction, for so many minutes more if it ends soon.
/// To those whose castle is high enough for a bid.
void tellOfAuction(Realm& realm, const ItemStack& item, int lowestBidder, std::optional<int64_t> minutesLeft = {});
/// A place of the league's battlefield on which the player fights has changed hands.
void tellOfPyramid(Realm& realm, const MapObject& place, int64_t pointsEachMinute);
/// In the seasonal battle a kingdom has won the post of a sea fort; a boss leaves soon.
void tellOfSeaFort(Realm& realm, int64_t fort, int64_t kid);
void tellOfLeavingBoss(Realm& realm, int bossType);
/// A member calls for help with a chest of the alliance's treasure.
void tellOfChest(Realm& realm, Uid lord, int64_t treasure, int quality);
/// Somebody has attacked a member, and is on the alliance's list of enemies now.
void tellOfEnemy(Realm& realm, int64_t aid, Uid attacker, Uid member);
/// A member wants help against an enemy, whom the record describes.
void tellCallForHelp(Realm& realm, Uid member, const engine::Value& enemy);
/// A legion of the alliance is signed up for a battle of the league, or its battle in the playoffs is set: from when to when.
void tellOfMatch(Realm& realm, int64_t aid, int64_t begins, int64_t ends, bool ofPlayoffs);
/// The alliance has summoned its beast, or begins its trial.
void tellOfBeast(Realm& realm, const MapObject& altar, int64_t beastType, bool isTrial);
