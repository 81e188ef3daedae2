#pragma once

// clang-format off
// Values that the server puts into texts, and conditions that it sends to be checked.

/// A value's kind: it comes as {trtype, trid} where it names something configured, else as {trtype, trvalue}.
namespace gTextAttrType {
inline constexpr int
    plain = 1,                 textkey = 2,      numbert = 3,        numberu = 4,                item = 5,
    itemcount = 6,             itemcount_t = 7,  timesec = 8,        timeday = 9,                timeyear = 10,
    timesys = 11,              buildid = 12,     soldierid = 13,     technologyid = 14,          petid = 15,
    rechargeid = 16,           playername = 17,  alliancename = 18,  heroid = 19,                heroquality = 20,
    heroid_with_quality = 21,  equipid = 22,     equipquality = 23,  equipid_with_quality = 24,  alliance_recharge_gift_id = 25;
}
/// A condition's kind: it comes as {condtype, condvalue}.
namespace gCondType {
inline constexpr int
    castlelv = 1,            allianceRank = 2,            allianceRankEqual = 3,  allianceInShield = 4,  playerInShiled = 5,
    alliancePermission = 6,  playerInAllianceShiled = 7,  buildlv = 8,            itemcount = 9,         artifactlv = 10;
}

namespace gPropType { inline constexpr int attr = 1; }
/// How a property's value is written.
namespace gPropShowValueType { inline constexpr int default_ = 1, numbert = 2, numberu = 3, numbers = 4, numberts = 5, numberms = 6; }
// clang-format on
