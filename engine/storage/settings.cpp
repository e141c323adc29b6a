/*
 * Holds the settings in one Store in memory and writes them out as a whole through its
 * SettingsFile. Setters change the map and mark it as changed; Save writes it at once, while
 * SaveMeanwhile hands copies to a thread. File waits for that thread and notes how it fared, so
 * once a save may be running the file must be reached through it. Tick collects finished saves,
 * starts one that was asked for meanwhile and raises Failed. The sealing secret is looked up, or
 * made, when Secret is first called.
 */
#include "engine/storage/settings.h"

#include <bit>
#include <chrono>
#include <future>

#include "engine/core/log.h"
#include "engine/core/per_program.h"
#include "engine/core/scenes.h"
#include "engine/storage/crypto.h"
#include "engine/storage/settings_file.h"

namespace engine {

namespace {

// Tells the right secret from a damaged or strange one, and a lost one from one that never was.
const std::string SealedByKey = "sealed by";
const std::string SecretKey = "secret";
constexpr size_t SecretSize = 32;

std::string PrintOf(const std::string& secret) {
    return Crypto::ToBase64(Crypto::HmacSha256(AsBytes(secret), AsBytes("print")));
}

struct Store {
    SettingsFile file;
    SettingsMap settings;
    bool isChanged = false;
    std::string secret;
    std::future<bool> saving;  // on a thread of its own, which has the file for itself until then
    bool savesAgain = false;   // somebody asked meanwhile
    bool hasFailed = false;    // the last save
    bool hasToTell = false;

    // Everybody who uses the file comes here first.
    SettingsFile& File() {
        // get waits for a running save and leaves the future invalid, so each result is noted
        // once.
        if (saving.valid()) Note(saving.get());
        return file;
    }
    void Note(bool isSaved) {
        if (!isSaved) isChanged = true;
        // This has to see hasFailed as the save before left it: of fail, fail, success, fail, only
        // the first and the last are told.
        if (!isSaved && !hasFailed) hasToTell = true;
        hasFailed = !isSaved;
    }
};
Store& Current() {
    static Store store;
    return store;
}

const Setting* Find(const std::string& key, Setting::Type type) {
    const SettingsMap& settings = Current().settings;
    const auto found = settings.find(key);
    return found != settings.end() && found->second.type == type ? &found->second : nullptr;
}

void Set(const std::string& key, Setting setting) {
    const auto [old, isNew] = Current().settings.try_emplace(key);
    if (!isNew && old->second == setting) return;
    old->second = std::move(setting);
    Current().isChanged = true;
}

void KeepSecret() {
    Settings::SetString(SecretKey, Current().secret);
    Settings::SetString(SealedByKey, PrintOf(Current().secret));
}

// The one that these settings were sealed with; empty when it is lost.
std::string FindSecret() {
    const std::string print = Settings::GetString(SealedByKey);
    // Without a print, any secret of 32 bytes will do; with one, it must give that same print.
    return Current().File().LoadSecret(Settings::GetString(SecretKey), [&](const std::string& secret) {
        return secret.size() == SecretSize && (print.empty() || PrintOf(secret) == print);
    });
}

class SettingsSystem final : public System {
public:
    explicit SettingsSystem(const std::string& folder) {
        Current() = {.file = SettingsFile(folder)};
        Current().settings = Current().file.Load();
        Scenes::ActiveChanged().Add({[](Scene*, Scene*) { Settings::SaveMeanwhile(); }});
    }
    ~SettingsSystem() override {  // after everything was destroyed, which may have changed some
        Settings::Save();
        Current() = {};
    }
    void Tick() override {
        if (std::exchange(Current().hasToTell, false)) Settings::Failed().Raise();
        Store& store = Current();
        // Asking with a wait of zero keeps the game running: File would stand still here until the
        // thread is done.
        if (store.saving.valid() && store.saving.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        store.File();
        if (std::exchange(store.savesAgain, false)) Settings::SaveMeanwhile();
    }
    void Pause(bool paused) override {
        if (paused) Settings::Save();
    }
    void Quit() override { Settings::Save(); }
};

}  // namespace

int Settings::GetInt(const std::string& key, int otherwise) {
    const Setting* const found = Find(key, Setting::Type::Int);
    return found ? std::bit_cast<int>(found->number) : otherwise;
}
float Settings::GetFloat(const std::string& key, float otherwise) {
    const Setting* const found = Find(key, Setting::Type::Float);
    return found ? std::bit_cast<float>(found->number) : otherwise;
}
std::string Settings::GetString(const std::string& key, const std::string& otherwise) {
    const Setting* const found = Find(key, Setting::Type::String);
    return found ? found->text : otherwise;
}

void Settings::SetInt(const std::string& key, int value) {
    // Ints and floats share one field of 32 bits, kept bit for bit: -1 is stored as 0xFFFFFFFF,
    // and GetInt turns it back.
    Set(key, {Setting::Type::Int, std::bit_cast<uint32_t>(value)});
}
void Settings::SetFloat(const std::string& key, float value) {
    Set(key, {Setting::Type::Float, std::bit_cast<uint32_t>(value)});
}
void Settings::SetString(const std::string& key, const std::string& value) {
    Set(key, {Setting::Type::String, 0, value});
}

bool Settings::HasKey(const std::string& key) {
    return Current().settings.contains(key);
}
void Settings::DeleteKey(const std::string& key) {
    if (Current().settings.erase(key) > 0) Current().isChanged = true;
}
void Settings::DeleteAll() {
    if (!Current().settings.empty()) Current().isChanged = true;
    Current().settings.clear();
    // The secret in use outlives the clearing; its entries are put back, which also marks the
    // settings as changed.
    if (!Current().secret.empty()) KeepSecret();
}

const std::string& Settings::Secret() {
    Store& store = Current();
    if (!store.secret.empty()) return store.secret;
    store.secret = FindSecret();
    if (store.secret.empty() && HasKey(SealedByKey)) {
        // A print without its secret: perhaps the second copy was sealed with one that is still
        // there. It takes the place of the settings for the trial, since FindSecret reads from
        // them.
        const SettingsMap newest = std::exchange(store.settings, store.File().LoadSecond());
        if (HasKey(SealedByKey)) store.secret = FindSecret();
        if (store.secret.empty()) {
            store.settings = newest;
            store.File().BeginAnew("The secret is lost that these settings were sealed with");
            // The print goes with all the rest, as no secret is in use here that would be put
            // back. So the search below takes any secret of the right size.
            DeleteAll();
            store.secret = FindSecret();  // of other settings, which somebody may put back
        } else {
            Log::Warning("The settings are taken from their second copy: the secret of the newer ones is lost");
            store.isChanged = true;
        }
    }
    if (store.secret.empty()) {
        const Bytes random = Crypto::Random(SecretSize);
        store.secret.assign(random.begin(), random.end());
    }
    KeepSecret();
    return store.secret;
}

bool Settings::Save() {
    Store& store = Current();
    SettingsFile& file = store.File();
    // File came first because a background save that failed marks the settings as changed again,
    // and this one then makes up for it. The flag is cleared before Note, which sets it again on
    // failure.
    if (std::exchange(store.isChanged, false)) store.Note(file.Save(store.settings, store.secret));
    return !store.isChanged;
}

void Settings::SaveMeanwhile() {
    Store& store = Current();
    if (!store.isChanged) return;
    if (store.saving.valid()) {
        store.savesAgain = true;
        return;
    }
    // Cleared before the thread starts: whatever changes from here on is not in its copies and
    // needs a save of its own.
    store.isChanged = false;
    store.saving = std::async(std::launch::async, [&file = store.file, settings = store.settings,
                                                   secret = store.secret] { return file.Save(settings, secret); });
}

void Settings::DropChanges() {
    Current().isChanged = false;
}

Event<>& Settings::Failed() {
    static PerProgram<Event<>> failed;
    return failed;
}

Settings::State Settings::GetState() {
    const State state = Current().File().GetState();
    if (state != State::Kept || !HasKey(SealedByKey)) return state;
    // Looking for the secret can begin anew or lock the file, so the state is asked for a second
    // time.
    Secret();  // when that is lost, the settings are worth nothing
    return Current().File().GetState();
}

std::unique_ptr<System> MakeSettings(const std::string& folder) {
    return std::make_unique<SettingsSystem>(folder);
}

}  // namespace engine
