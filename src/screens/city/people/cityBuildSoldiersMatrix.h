#pragma once
#include <optional>
#include <vector>

#include "screens/city/people/cityBuildTroopsMatrix.h"

/// The player's troops as they stand in the city: rows of small formations, each of one kind, the more the more troops there are.
class cityBuildSoldiersMatrix : public baseView {
public:
    explicit cityBuildSoldiersMatrix(int matrixType);  // cityBuildConstDef::matrixType
    void finishCreation() override;
    /// Reads the counts again; only formations that differ are touched.
    void updateMatrixs();

    struct Entry {
        engine::Vec2 before, at;
    };
    /// Where soldiers of that building join the others, from this view's origin.
    Entry getLastSoldierMatrixPosArrayByBid(int64_t bid) const;

    struct Formation {
        int64_t bid = 0;
        int soldierNumber = 0;
        bool operator==(const Formation&) const = default;
    };
    struct Troops {
        int64_t bid = 0, number = 0;
    };
    /// The formations that stand for these troops, at most so many.
    static std::vector<Formation> getConvertedMatrixData(const std::vector<Troops>& troops, int slots);
    /// The same number of soldiers more roughly: in halves or thirds of a formation.
    static double getAdjustedSoldierNumber(int64_t bid, int64_t number);

private:
    struct Slot {
        Formation shown;
        engine::Ref<cityBuildTroopsMatrix> matrix;
    };
    struct Layout;
    static const Layout& layoutOf(int matrixType);
    engine::Ref<cityBuildTroopsMatrix> getMatrix(const Formation& wanted);
    void addToCache(Slot& slot);
    void updateMatrixPos(size_t slot);
    size_t cellOf(size_t slot) const;
    engine::Vec2 fromOrigin(engine::Vec2 inGrid) const { return inGrid - grid_.size / 2.f; }

    int matrixType_;
    const Layout& layout_;
    SlantedGrid grid_;
    std::vector<Slot> soldierMatrixsArray;
    std::map<int64_t, std::vector<engine::Ref<cityBuildTroopsMatrix>>> cacheMatrixs;  // hidden, by building
};
