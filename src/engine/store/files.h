#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reading looks in the developer's layers, then the player's folder, then res/. Writing, listing and removing stay in the player's folder.
namespace engine {
std::optional<std::string> readFile(std::string_view path);
/// Where readFile() finds it; empty when nowhere.
std::string findFile(std::string_view path);
/// All files below a folder of res/ with this ending, as paths for readFile().
std::vector<std::string> resourceFiles(std::string_view folder, std::string_view ending);
const std::string& resourceFolder();                            // res/ itself
bool writeFile(std::string_view path, std::string_view bytes);  // anew, then renamed over the old one
std::vector<std::string> listFiles(std::string_view folder);
bool removeFiles(std::string_view path);
/// Names the player's folder; it is made when something is written.
void setPlayerFolder(std::string folder);
const std::string& playerFolder();
void addLayer(std::string folder);  // looked through first, the newest before the others

std::string md5(std::string_view bytes);
std::string fromBase64(std::string_view text);
std::string urlEncode(std::string_view text);
std::string urlDecode(std::string_view text);  // what is no code stays
}  // namespace engine
