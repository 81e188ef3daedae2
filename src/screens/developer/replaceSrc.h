#pragma once
#include <string>
#include <string_view>

/// Fetches a package of files that stand for those of res/ into the folder of that kind (gReplaceType), beside what was fetched before.
/// They show after the next restart. What isn't signed by a developer's machine, or holds anything else, is refused whole.
void capi_replaceSrc_requestNewTrunk(std::string url, std::string_view kind);
/// Why nothing was fetched.
void lpi_replaceSrc_popErrorMsgBox(const std::string& text);
