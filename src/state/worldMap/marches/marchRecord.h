#pragma once
#include <map>
#include <string>

#include "base/records/marches.h"
#include "base/records/troops.h"
#include "state/worldMap/mapObject.h"
#include "state/worldMap/marches/way.h"

using MarchTroops = std::map<ItemId, int64_t>;

/// What a lord orders.
struct MarchOrder {
    int purpose = 0;   // worldMapDefine::worldMapTipButtonType_...
    int64_t goal = 0;  // MapObject::id; who joins a rally names that instead
    int64_t rally = 0;
    MarchTroops troops;
    HeroList heroes;
    ArmsInfo arms;
    std::vector<ItemStack> resources;  // for an ally
    RallyTerms terms;                  // of the rally that he opens
};

/// One march, from the moment it leaves its city until it is home. All that it holds is nowhere else meanwhile.
struct MarchRecord {
    static constexpr std::string_view name = "march";

    enum class Stage {
        Mustering,  // a rally's leader waits for his members
        Out,
        Waiting,  // a member, in the leader's city
        Carried,  // a member: he is wherever the leader is
        AtWork,
        Back,
    };
    /// Counted for tasks when the march is home.
    struct Merit {
        std::string deed;
        int64_t about = 0, count = 1;
        KEPT(deed, about, count)
    };

    int64_t id = 0;
    Uid lord = 0;
    int purpose = 0;
    MapObject origin;   // of an army that belongs to no lord: where it comes from, and vanishes again. Else of no type
    int shownAs = 0;    // the gMapMoveLineServerType of one whose purpose doesn't tell it
    MapObject goal;     // as it was when the march set out; a member's is the leader's city until they leave
    int64_t rally = 0;  // of a member: the leader's march
    RallyTerms terms;   // of a leader

    Stage stage = Stage::Out;
    bool isVain = false;          // its listeners have heard that it goes there for nothing
    int64_t began = 0, ends = 0;  // of the stage; ends 0: until it is recalled
    MarchWay way;
    int64_t pacedSince = 0;  // it has kept its present pace since then,
    double pacedFrom = 0;    // when this share was done

    MarchTroops troops, wounded;
    HeroList heroes;
    ArmsInfo arms;
    int64_t stamina = 0;           // paid, and given back unless it has fought
    std::vector<ItemStack> yield;  // what its work brings if it is finished
    std::vector<ItemStack> load;
    std::vector<Merit> merits;
    MarchEnding ending = MarchEnding::None;
    KEPT(id, lord, purpose, origin, shownAs, goal, rally, terms, stage, isVain, began, ends, way, pacedSince, pacedFrom, troops, wounded,
         heroes, arms, stamina, yield, load, merits, ending)

    bool isMoving() const { return stage == Stage::Out || stage == Stage::Back; }
    /// To its goal, or it gathers for that.
    bool isComing() const { return stage == Stage::Out || stage == Stage::Mustering; }
    /// For who hears of a change: it has turned home, and was not merely sped up.
    bool hasJustTurned() const { return stage == Stage::Back && pacedFrom == 0; }
    /// The share that is done of its way's effort, or of work that ends.
    double progressAt(double time) const {
        const double share = std::clamp((time - double(pacedSince)) / double(std::max<int64_t>(1, ends - pacedSince)), 0., 1.);
        return std::lerp(pacedFrom, 1., share);
    }
    MapPlace placeAt(double time) const {
        return isMoving() ? way.placeAfter(progressAt(time)) : stage == Stage::Mustering ? way.from : way.to;
    }
};

/// Why the realm refuses a march, or something that is to be done with one.
namespace marchErrors {
inline constexpr ErrCode noQueue = 91101, noTroops = 91102, tooMany = 91103, noStamina = 91104, goalGone = 91105, goalTaken = 91106,
                         shielded = 91107, tooStrong = 91108, noRoom = 91109, notAllied = 91110, isFriend = 91111, alreadyThere = 91112,
                         noHallOfWar = 91113, rallyGone = 91114, barred = 91115, marchGone = 91116, needsItem = 91117, noSpeedUp = 91118,
                         heroAway = 91119, tooHeavy = 91120, leadsRally = 91121, rallyFull = 91122, mayOnlyJoin = 91123,
                         noThroneWar = 91124;
}
