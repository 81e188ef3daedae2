#pragma once
#include <string>
#include <string_view>

/// Stands in for the service that knows the accounts: what it hands out is what the realm lets in.
namespace accountService {
/// A new proof that this user has logged in. It holds as long as the process.
std::string authorise(std::string_view user);
/// The same for a name that was only typed: empty, and so worth nothing, in any build but the developers'.
std::string authoriseTyped(std::string_view user);
bool isAuthorised(std::string_view user, std::string_view authId);
/// A text of 32 hexadecimal digits that nobody can guess.
std::string secret();
}  // namespace accountService
