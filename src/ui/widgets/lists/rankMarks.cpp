#include "ui/widgets/lists/rankMarks.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/format.h"

static bool hasMedal(int rank) { return rank >= 1 && rank <= RANK_TOP_SPECIAL; }

bool showMedal(engine::Sprite& medal, int rank) {
    medal.setVisible(hasMedal(rank));
    if (hasMedal(rank)) medal.setFrame("icon_ranking_" + std::to_string(rank) + ".png");
    return hasMedal(rank);
}

void showRankMark(engine::Sprite& medal, engine::Text& number, int rank, std::string_view unranked) {
    number.setVisible(!showMedal(medal, rank));
    number.setText(rank > 0 ? formatnumberthousands(rank) : std::string(unranked));
}

std::string rankPlate(int rank, bool isOwn) {
    constexpr int plain = 4, own = 5;
    return "frame_alliance_pank_0" + std::to_string(hasMedal(rank) ? rank : isOwn ? own : plain) + ".png";
}
