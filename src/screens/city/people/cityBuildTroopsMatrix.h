#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The cells of a slanted field, from A along A to B first, then row by row towards D.
struct SlantedGrid {
    struct Cell {
        engine::Vec2 a, b, c, d, centre;
    };
    std::vector<Cell> cells;
    engine::Vec2 size;  // of the box around the field
};
/// `paddingColX` lies between two columns, measured along x, `paddingRowY` between two rows, along y.
SlantedGrid getParallelgramPointArray(int row, int col, engine::Vec2 A, engine::Vec2 B, engine::Vec2 D, float paddingColX = 0,
                                      float paddingRowY = 0);

/// A small group of soldiers of one kind on a slanted field. It stands, or walks through the city and is gone when it arrives.
class cityBuildTroopsMatrix : public baseView {
public:
    struct Field {
        int row = 3, col = 3;
        engine::Vec2 A{0, 0}, B{100, 0}, D{30, 80};
        float paddingColX = 0, paddingRowY = 0;
        bool isShowParallelgram = false;  // draws the field, for who changes it
    };
    /// One that stands: soldiers of that training building, the first rows of the field full. `scale` is heard by the elite only.
    cityBuildTroopsMatrix(int64_t bid, int soldierNumber, const Field& field, float scale = 1);

    struct March {
        int64_t realSoldierNumber = 0;                // few of them are shown
        std::vector<engine::Vec3> targetPointsArray;  // z: the layer on the way from there
        float speed = 50;
        std::optional<float> scale;
        bool isShowParallelgram = false;
    };
    /// One that will walk.
    cityBuildTroopsMatrix(int64_t bid, March march);
    /// Sets out. At the end the soldiers go back to the pool and MESSAGE_MAINCITYVIEW_UPDATE_SOLDIER_MATRIXS follows.
    void troop();

    int64_t getBid() const { return bid_; }
    /// Shows so many of those that it has.
    void updateSoldierNumber(int number);
    /// Where each stands when the group looks that way; a standing group always stands the same.
    void updateSoldierPos(std::string_view angle);
    void recycleSoldiers();
    std::span<const engine::Ref<engine::Sprite>> soldiers() const { return soldiersArray; }

    /// How many stand for a real number of troops.
    static int getConvertedSoldierNumber(int64_t realSoldierNumber);
    /// "w" of somebody who is drawn mirrored is "e".
    static std::string_view getAngleName(std::string_view nameAngle, bool isFlipX);

private:
    void createSoldierMatrix(float scale);
    void drawParallelgram();
    void updateSoldierAnimation(std::string_view imgNameAngle, bool isFlipX);
    void troopStep();
    std::vector<int> cellsOf(std::string_view angle) const;  // from 1

    int64_t bid_;
    int soldierType_, soldierNumber_;
    bool isTroopMatrix_;
    int columns_, rows_;
    SlantedGrid grid_;
    March march_;
    size_t currentStepIndex_ = 0;
    std::vector<engine::Ref<engine::Sprite>> soldiersArray;
};
