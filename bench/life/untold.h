#pragma once

/// From now on it is noted what the realm's own rules change of what is the player's, and whether a text tells him.
void watchRules();
/// How many kinds of change he never heard of. Names each.
int nameUntold();
