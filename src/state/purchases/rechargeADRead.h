#pragma once
#include <optional>
#include <string_view>

/// Strips below the titles of screens that advertise an offer. There are none but those of the cheat `advertStrip`.
namespace rechargeADRead {
struct Advert {
    int ADType = 1, menuID = 0;
};
std::optional<Advert> isADOpen(std::string_view screen);
}  // namespace rechargeADRead
