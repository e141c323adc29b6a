/*
 * Sends saved values either to an overlay in memory or on to SecurePrefs. Reads look into the
 * overlay first and fall through to the store for keys it doesn't hold. Writes and deletions ask
 * UseSandbox where to go. BeginSandbox creates the overlay, and EndSandbox drops it with what it
 * held.
 */
#include "game/save/game_prefs.h"

#include <map>
#include <optional>
#include <variant>

#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "game/save/saved_keys.h"
#include "game/save/secure_prefs.h"

namespace game {

namespace {
// Marks a key as deleted within the overlay. Merely removing the entry would let the stored value
// show through again.
struct Deleted {};
using Value = std::variant<Deleted, int, float, std::string>;
engine::PerProgram<std::optional<std::map<std::string, Value, std::less<>>>>
    _sandbox;  // there while one of those games is on
GamePrefs::Coins _coins = GamePrefs::Coins::Real;

// Whether he wants to hear anything he chooses for the whole game.
bool UseSandbox(std::string_view key) {
    if (!_sandbox || key == SavedKeys::sound || key == SavedKeys::music) return false;
    // With Coins::Real the coin key goes straight to the store even while the overlay is on.
    return key != SavedKeys::coin || _coins == GamePrefs::Coins::Forgotten;
}

// Null means that the overlay has no say and the store is asked; a deleted key gives a pointer to
// its mark instead.
const Value* TryGetSandbox(std::string_view key) {
    if (!_sandbox) return nullptr;
    const auto found = _sandbox->find(key);
    return found == _sandbox->end() ? nullptr : &found->second;
}

// The overlay first; a value of another kind there hides the stored one as well.
template <class T, class Read>
T Get(std::string_view key, const T& otherwise, Read&& read) {
    const Value* const held = TryGetSandbox(key);
    if (!held) return read(key, otherwise);
    // A Deleted mark is no T either, so a deleted key reads as the default, whatever the store
    // has.
    const T* const value = std::get_if<T>(held);
    return value ? *value : otherwise;
}

// Needs an overlay: its callers ask UseSandbox first, which is false without one. Looking up by
// view builds a string only for a new key.
void Hold(std::string_view key, Value value) {
    if (const auto held = _sandbox->find(key); held != _sandbox->end())
        held->second = std::move(value);
    else
        _sandbox->emplace(key, std::move(value));
}

template <class T, class Write>
void Set(std::string_view key, const T& value, Write&& write) {
    if (UseSandbox(key))
        Hold(key, value);
    else
        write(key, value);
}
}  // namespace

bool GamePrefs::IsSandboxed() {
    return _sandbox.has_value();
}
void GamePrefs::BeginSandbox(Coins coins) {
    // Beginning again while an overlay is on replaces it with an empty one.
    _sandbox.emplace();
    _coins = coins;
}
void GamePrefs::EndSandbox() {
    _sandbox.reset();
}

bool GamePrefs::HasKey(std::string_view key) {
    const Value* const held = TryGetSandbox(key);
    return held ? !std::holds_alternative<Deleted>(*held) : SecurePrefs::HasKey(key);
}

int GamePrefs::GetInt(std::string_view key, int otherwise) {
    return Get<int>(key, otherwise, SecurePrefs::GetInt);
}
float GamePrefs::GetFloat(std::string_view key, float otherwise) {
    return Get<float>(key, otherwise, SecurePrefs::GetFloat);
}
std::string GamePrefs::GetString(std::string_view key, const std::string& otherwise) {
    return Get<std::string>(key, otherwise, SecurePrefs::GetString);
}

void GamePrefs::SetInt(std::string_view key, int value) {
    Set(key, value, SecurePrefs::SetInt);
}
void GamePrefs::SetFloat(std::string_view key, float value) {
    Set(key, value, SecurePrefs::SetFloat);
}
void GamePrefs::SetString(std::string_view key, const std::string& value) {
    Set(key, value, SecurePrefs::SetString);
}
void GamePrefs::DeleteKey(std::string_view key) {
    if (UseSandbox(key))
        Hold(key, Deleted());
    else
        SecurePrefs::DeleteKey(key);
}

void GamePrefs::DeleteAll() {
    if (_sandbox)
        engine::Log::Warning("[P2P] GamePrefs.DeleteAll() bi bo qua trong che do P2P.");
    else
        SecurePrefs::DeleteAll();
}
void GamePrefs::Save() {
    // Held values never reach the store, so there is nothing of theirs to write.
    if (!_sandbox) SecurePrefs::Save();
}
void GamePrefs::SavePassThrough() {
    // Real coins change the store during a sandbox, when Save does nothing; this call writes them
    // out.
    SecurePrefs::Save();
}

}  // namespace game
