#pragma once
#include <optional>
#include <utility>

#include "base/constants/buffDef.h"
#include "base/records/ids.h"
#include "state/ctrl.h"

// The offers that make work cheaper for a while, for castles of some levels. They run on the timetable: res/tables/offers.csv.

enum class OfferKind { LuckyBless, RadiantDecree, ArtisanHouse, WiseTutor };

class offerCtrl : public Ctrl {
public:
    /// gActivityState and the seconds left; none when it is not announced.
    struct State {
        int state = 0;
        int64_t remaining = 0;
    };
    std::optional<State> getStateInfo() const;
    bool isActOpen() const;
    /// It lowers costs now. The others than the blessing help low castles only.
    bool isBuffEffect(int64_t bid = 0) const;
    bool isMaxLevel() const;  // the castle is too high for it
    int getDiscount() const;  // per mille, while it lowers costs

protected:
    explicit offerCtrl(OfferKind kind) : kind_(kind) {}

private:
    OfferKind kind_;
};

class luckyBlessCtrl : public offerCtrl {
public:
    luckyBlessCtrl() : offerCtrl(OfferKind::LuckyBless) {}
    struct Data {
        int curEffectType = 0, discount = 0;
    };  // discount in per mille
    Data getLuckyData() const;
    int64_t getRealTime() const;              // s
    int64_t getResult(int64_t amount) const;  // after the discount, rounded up
    int discountFor(int effectType) const;    // per mille
};

class radiantDecreeCtrl : public offerCtrl {
public:
    radiantDecreeCtrl() : offerCtrl(OfferKind::RadiantDecree) {}
    /// The buff that makes resources (1), amber (3) or star stone (4) cheaper, of the brave statue or of other buildings.
    struct Source {
        int effect = 0, source = 0;
    };
    static Source getEffectSouce(int kind, bool isStatue);
};

class artisanHouseCtrl : public offerCtrl {
public:
    artisanHouseCtrl() : offerCtrl(OfferKind::ArtisanHouse) {}
};

class wiseTutorCtrl : public offerCtrl {
public:
    wiseTutorCtrl() : offerCtrl(OfferKind::WiseTutor) {}
};

// The last castle level at which they apply.
namespace wiseTutorRead {
int getMaxEffectCastleLv();
}
namespace artisanHouseltCtrl {
int getMaxEffectCastleLv();
}
