#pragma once

/// Files in updateTest/res/ of the player's folder stand for those of res/, and those in updatePersion/res/ for both, from now on. In a
/// developer build only.
void takeReplacements();
