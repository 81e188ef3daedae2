#pragma once
#include <array>

#include "base/records/seasonalWar.h"
#include "engine/animation/animation.h"
#include "ui/baseView.h"

/// The kingdoms of a battle in the war's hub, the player's own in the middle of the upper row, and how their flags lead him into it.
class roundKingdoms : public baseView {
public:
    explicit roundKingdoms(engine::Node& hub);
    /// A kingdom that isn't among them keeps what its place showed.
    void showKingdoms(const std::vector<Kingdom>& kingdoms);
    void showGlows(bool shown);  // around the button that enters

    /// The flags fly to the button, the sand rises, and they meet; then `entered`.
    void playEntry(engine::Fn<> entered);
    bool isPlaying() const { return isPlaying_; }
    void resetPlaces();  // the battlefield is closed to him: the flags are back

protected:
    void fitToScreen() override;

private:
    static constexpr size_t count = 6, own = 1;  // places from the upper left
    void flyAway();
    void meet();

    bool isPlaying_ = false;
    engine::Fn<> entered_;
    std::array<engine::Node*, count> places_{};
    engine::Ref<engine::Node> flags_;
    engine::Node& fightPanel_ = child("Node_FightUI");
    engine::Movie &sand_ = child<engine::Movie>("sp_jrzc_009"), &backdrop_ = child<engine::Movie>("sp_jrzc_011"),
                  &front_ = child<engine::Movie>("sp_jrzc_010");
    std::array<engine::Movie*, 2> glows_{&child<engine::Movie>("G_sp_jrzc_005"), &child<engine::Movie>("G_sp_jrzc_004")};
};

/// Shows a film and plays it, or hides and stops it.
void showMovie(engine::Movie& movie, bool shown);
