#pragma once
#include "state/battle/fights.h"
#include "state/worldMap/marches/marches.h"

/// What no button of the map sends; worldMapDefine has the other purposes, up to 13.
namespace marchPurpose {
inline constexpr int cart = 14, souls = 15;
}

struct MarchBonus;

/// Marches that arrive together: one march, or a rally with its leader first.
using Party = std::vector<MarchRecord*>;

/// What a march of one purpose does at one type of object, registered from a feature's own folder:
///
///     const Errand warming(worldMapTipButtonType_caiji, {mapType20Campfire}, {
///         .queueType = moveLineTypeAnnCampfire,
///         .arrive = [](Realm& realm, const Party& party, MapObject) { stay(realm, *party.front(), 10 * span::minute); },
///         .leave = [](Realm&, MarchRecord& march, double done) { if (done == 1) march.load.push_back({gIDDef::EXP, 500}); }});
struct Errand {
    struct Rules {
        int queueType = 0;           // gMapMoveLineServerType
        std::optional<int> subType;  // only for these, and then before an errand for all
        bool isStandIn = false;      // gives way to a feature's own
        bool isHostile = false;      // against lords or what is theirs
        bool isBloodless = false;    // of hostile ones: nobody falls, or all get up again
        int callers = 0;             // the gAPermission of those who may call this rally, which others can only join; 0: all may
        /// Asked when it sets out, and again when it arrives: it turns back then.
        ErrCode (*check)(const Realm& realm, Uid lord, const MapObject& goal) = nullptr;
        int64_t (*stamina)(const MapObject& goal) = nullptr;
        /// Which troops may go there, for him and for who joins his rally.
        RallyTerms (*terms)(const Realm& realm, Uid lord) = nullptr;
        /// The same as endAt(), if its goal's own time doesn't tell.
        int64_t (*ends)(const Realm& realm, const MapObject& goal) = nullptr;
        /// For all helpers together; without it there is no limit.
        int64_t (*room)(const Realm& realm, const MapObject& goal) = nullptr;
        /// The work that awaits these troops there, as far as one knows it before they have arrived.
        MarchWork (*work)(const Realm& realm, int64_t arrival, const MapObject& goal, const MarchTroops& troops,
                          const MarchBonus& bonus) = nullptr;
        /// Whom it doesn't make stay goes home.
        void (*arrive)(Realm& realm, const Party& party, MapObject goal) = nullptr;
        /// Its work is over, for whatever reason, with that share done. The goal may have gone.
        void (*leave)(Realm& realm, MarchRecord& march, double done) = nullptr;
        /// What the party fights there.
        battle::Monster (*monster)(const Realm& realm, const Marches& party, const MapObject& goal) = nullptr;

        /// When it is over for whoever goes there; 0: it never is.
        int64_t endAt(const Realm& realm, const MapObject& goal) const;
        /// The work of those who arrive then. It ends when an alliance's building closes, and they come home with what they have.
        MarchWork workFrom(const Realm& realm, int64_t arrival, const MapObject& goal, const MarchTroops& troops,
                           const MarchBonus& bonus) const;
        /// Soldiers can fall in it.
        bool isFight() const { return (isHostile || monster) && !isBloodless; }
    };
    Errand(int purpose, std::initializer_list<int> goalTypes, Rules rules);
    /// Null: one can't go there for that.
    static const Rules* of(int purpose, const MapObject& goal);
    static bool isHostile(int purpose, const MapObject& goal);
    /// By purpose and type of goal.
    static const std::multimap<std::pair<int, int>, Rules>& all();
};

// --- What errands are made of

/// With what each is about, and what it counts. All but the last count when the march is home.
namespace gDeed {
inline constexpr Deed GATHER{"gather"};           // a resource: how much, from the map
inline constexpr Deed HUNT{"hunt"};               // a monster's level: how many were killed
inline constexpr Deed SLAY_BOSS{"slayBoss"};      // a gBossType
inline constexpr Deed EXPLORE{"explore"};         // the ruins' level
inline constexpr Deed DIG{"dig"};                 // the site's iid
inline constexpr Deed PLUNDER{"plunder"};         // a resource: how much
inline constexpr Deed REINFORCE{"reinforce"};     // about 0: marches that reached an ally's city
inline constexpr Deed TRANSPORT{"transport"};     // a resource: how much went to an ally, with its tax
inline constexpr Deed REACH_FIELD{"reachField"};  // a resource: fields at which his soldiers begin to gather
}  // namespace gDeed
/// Hears of every march that has done in the wild what it went for: killed, explored, dug, gathered to the end. What it adds to the load
/// comes home with the rest.
struct SuccessListener {
    using Hear = void (*)(Realm& realm, MarchRecord& march, const MapObject& goal);
    explicit SuccessListener(Hear hear);
};
inline void earn(MarchRecord& march, Deed deed, int64_t about, int64_t count = 1) {
    march.merits.push_back({std::string(deed.name), about, count});
}

/// It goes against lords or what is theirs, by itself or in a rally.
bool attacks(const MarchRecord& march);
MarchRecord& changeMarch(Realm& realm, int64_t id);
/// It works at its goal: so long, or until it is recalled.
void stay(Realm& realm, MarchRecord& march, std::optional<int64_t> seconds = {});
/// From wherever it is, with the members of its rally. Its lord is told the ending, unless that is None.
void sendHome(Realm& realm, MarchRecord& march, MarchEnding ending = MarchEnding::None);

/// It is his own, his alliance's, or in a war his side's.
bool isOnSideOf(const Realm& realm, Uid lord, const MapObject& object);
/// Lords whom a feature lets help each other's cities although their alliances differ.
struct Comrades {
    using Are = bool (*)(const Realm& realm, Uid one, Uid other);
    explicit Comrades(Are are);
};
/// He may send troops to stay there: on his side, or in a comrade's city.
bool mayReinforce(const Realm& realm, Uid lord, const MapObject& object);
/// A check: he has sent nobody there to stay.
ErrCode checkNotThere(const Realm& realm, Uid lord, const MapObject& goal);

/// When an alliance's building will have closed or burnt down; 0: it stays.
int64_t closingTimeAt(const Realm& realm, const MapObject& building);
/// The battle to which its errand leads the party: against the errand's monster, or against all who stand there, beside the defenders that
/// `battle` has already.
battle::Battle battleAt(const Realm& realm, const Marches& party, const MapObject& goal, battle::Battle battle = {});
/// The party fights that battle. All marches take their losses and their plunder, their lords are told, and beaten defenders go home.
battle::Result fightAt(Realm& realm, const Party& party, const MapObject& goal, Occasion occasion, battle::Battle battle = {});
/// The party beats whoever guards the place, holds it and stays. It belongs to its last victor, also after his troops have left.
bool takePlace(Realm& realm, const Party& party, MapObject place);
/// The party reinforces a place. Of its guards, whoever came first holds it when the holder's troops have left.
void guardPlace(Realm& realm, const Party& party, MapObject place);
void passOnPlace(Realm& realm, const MarchRecord& march);
/// As many as its holder could lead there.
int64_t roomInPlace(const Realm& realm, const MapObject& place);
void addGoods(std::vector<ItemStack>& goods, const std::vector<ItemStack>& more, int64_t times = 1);
