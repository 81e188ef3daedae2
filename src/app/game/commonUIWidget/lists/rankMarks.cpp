#include "app/game/commonUIWidget/lists/rankMarks.h"

#include "app/constdef/gameConstantVarDef.h"

static bool hasMedal(int rank) { return rank >= 1 && rank <= RANK_TOP_SPECIAL; }

void showRankMark(engine::Sprite& medal, engine::Text& number, int rank) {
    medal.setVisible(hasMedal(rank));
    number.setVisible(rank > RANK_TOP_SPECIAL);
    if (hasMedal(rank)) medal.setFrame("icon_ranking_" + std::to_string(rank) + ".png");
    number.setText(std::to_string(rank));
}

std::string rankPlate(int rank, bool isOwn) {
    constexpr int plain = 4, own = 5;
    return "frame_alliance_pank_0" + std::to_string(hasMedal(rank) ? rank : isOwn ? own : plain) + ".png";
}
