#include "engine/storage/settings.h"

#include <bit>

#include "engine/core/log.h"
#include "engine/core/scenes.h"
#include "engine/storage/crypto.h"
#include "engine/storage/settings_file.h"

namespace engine {

namespace {

// Tells the right secret from a damaged or strange one, and a lost one from one that never was.
const std::string SealedByKey = "sealed by";

std::string PrintOf(const std::string& secret) {
    return Crypto::ToBase64(Crypto::HmacSha256(AsBytes(secret), AsBytes("print")));
}

struct Store {
    SettingsFile file;
    SettingsMap settings;
    bool isChanged = false;
    std::string secret;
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

class SettingsSystem final : public System {
public:
    explicit SettingsSystem(const std::string& folder) {
        Current() = {.file = SettingsFile(folder)};
        Current().settings = Current().file.Load();
        Scenes::ActiveChanged().Add({[](Scene*, Scene*) { Settings::Save(); }});
    }
    ~SettingsSystem() override {  // after everything was destroyed, which may have changed some
        Settings::Save();
        Current() = {};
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
    if (!Current().secret.empty()) SetString(SealedByKey, PrintOf(Current().secret));
}

const std::string& Settings::Secret() {
    constexpr size_t size = 32;
    Store& store = Current();
    if (!store.secret.empty()) return store.secret;
    const auto isWhole = [](const std::string& secret) { return secret.size() == size; };
    const std::string print = GetString(SealedByKey);
    store.secret = store.file.LoadSecret(
        [&](const std::string& secret) { return isWhole(secret) && (print.empty() || PrintOf(secret) == print); });
    if (store.secret.empty() && !print.empty()) {
        store.file.SetAside("The secret is lost that these settings were sealed with");
        DeleteAll();
        store.secret = store.file.LoadSecret(isWhole);  // of other settings, which somebody may put back
    }
    if (store.secret.empty()) {
        const Bytes random = Crypto::Random(size);
        store.secret.assign(random.begin(), random.end());
    }
    SetString(SealedByKey, PrintOf(store.secret));
    return store.secret;
}

bool Settings::Save() {
    Store& store = Current();
    if (store.isChanged && store.file.Save(store.settings, store.secret)) store.isChanged = false;
    return !store.isChanged;
}

std::unique_ptr<System> MakeSettings(const std::string& folder) {
    return std::make_unique<SettingsSystem>(folder);
}

}  // namespace engine
