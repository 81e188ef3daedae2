#pragma once

/// Notices, gifts, offers and invitations that wait for a player who comes into his city.
namespace cityBuildFunction {
/// Queues what there is to show now. What is shown daily waits for the next day once it was seen.
void checkPopUpWindow();
}  // namespace cityBuildFunction
