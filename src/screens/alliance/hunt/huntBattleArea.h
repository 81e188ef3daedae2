#pragma once

/// The field of a hunt: four roads over the whole width, the uppermost in the air.
struct HuntBattleArea {
    float screenWidth = 750, safeAreaBottom = 320, safeAreaTop = 220, maxGroundH = 640;
    float spawnX = -50, endX = screenWidth - spawnX;
    float singleH = 0, totalH = 0;  // of one road, of all with the gap below the fourth
    float roadH[5] = {};            // where each begins, from 1

    explicit HuntBattleArea(float screenHeight);
    static HuntBattleArea ofScreen();
};
