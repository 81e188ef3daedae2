#pragma once
#include <string_view>

/// Plays the common click.
void VeskDPlaySound();
