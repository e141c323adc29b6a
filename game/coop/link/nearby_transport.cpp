/*
 * Turns the text events and byte payloads of a Nearby link into the signals of the transport. The
 * link is opened on first need, and calls made without one do nothing, except that starting to
 * host or to search raises Error. Nothing arrives by itself: Tick has to be called regularly, and
 * it hands on waiting events first, then data. The peer's id is set by a "connected" event, and
 * Send depends on it.
 */
#include "game/coop/link/nearby_transport.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/core/log.h"
#include "engine/storage/application.h"
#include "game/coop/link/p2p_android_permissions.h"
#include "game/coop/link/p2p_protocol.h"
#include "game/online/guarded.h"

namespace game {

// The protocol version is part of the id, so builds that speak different versions never find each
// other.
std::string NearbyTransport::ServiceId() {
    return Application::CompanyName() + "." + Application::ProductName() + ".p2p.v" +
           std::to_string(P2PProtocol::Version);
}

// While there is no link, each call tries again, so one failure to open it is not final.
void NearbyTransport::EnsureBridge() {
    if (_bridge) return;
    game::Guarded("[P2P] Khong tao duoc cau noi Nearby", [this] { _bridge = Nearby::Get().Open(ServiceId()); });
}

bool NearbyTransport::IsSupported() {
    EnsureBridge();
    return _bridge != nullptr;
}

void NearbyTransport::StartHosting(const std::string& displayName) {
    // Kept because RequestConnection needs the name later, when the searching side picks a host.
    _displayName = displayName;
    if (!IsSupported()) return Error.Raise("Google Nearby is not available on this device.");
    _bridge->StartAdvertising(displayName);
}

void NearbyTransport::StartDiscovery(const std::string& displayName) {
    _displayName = displayName;
    if (!IsSupported()) return Error.Raise("Google Nearby is not available on this device.");
    _bridge->StartDiscovery();
}

void NearbyTransport::RequestConnection(const std::string& endpointId) {
    if (_bridge) _bridge->RequestConnection(_displayName, endpointId);
}
void NearbyTransport::AcceptConnection(const std::string& endpointId) {
    if (_bridge) _bridge->AcceptConnection(endpointId);
}
void NearbyTransport::RejectConnection(const std::string& endpointId) {
    if (_bridge) _bridge->RejectConnection(endpointId);
}
void NearbyTransport::Send(std::span<const uint8_t> data) {
    // Before "connected" and after a disconnect the id is empty, and the data is dropped without
    // an error.
    if (_bridge && !_peerId.empty()) _bridge->Send(_peerId, data);
}

void NearbyTransport::StopAll() {
    _peerId.clear();
    if (_bridge) _bridge->StopAll();
}

// A service that was opened before the player agreed may have found out for good that it can do nothing.
void NearbyTransport::OnPermissionsGranted() {
    if (_bridge) game::Guarded("[P2P] stopAll truoc khi tao lai cau noi", [this] { _bridge->StopAll(); });
    // Without this EnsureBridge would return at once and keep the old link. Hosting or searching
    // is not resumed here; that takes a new call.
    _bridge = nullptr;
    EnsureBridge();
}

void NearbyTransport::Tick() {
    // The link is checked on every turn, since a listener may run code that replaces it.
    for (int i = 0; _bridge && i < MostEvents; ++i) {
        const std::string line = _bridge->PollEvent();
        if (line.empty()) break;
        HandleEvent(line);
    }
    size_t heard = 0;
    // The size is checked before a payload is taken, so the last one may go past MostBytes: at
    // 32767 bytes heard, one more is still read whole.
    for (int i = 0; _bridge && i < MostPayloads && heard < MostBytes; ++i) {
        const std::vector<uint8_t> payload = _bridge->PollPayload();
        if (payload.empty()) break;
        heard += payload.size();
        DataReceived.Raise(payload);
    }
}

void NearbyTransport::HandleEvent(const std::string& line) {
    std::array<std::string, 3> fields;  // further ones mean nothing
    size_t begin = 0;
    for (std::string& field : fields) {
        // Missing fields stay empty: in "lost\tab" the second field ends at 7, begin becomes 8,
        // which is past the size of 7, and words is left blank.
        if (begin > line.size()) break;
        const size_t end = std::min(line.find('\t', begin), line.size());
        field = line.substr(begin, end - begin);
        begin = end + 1;
    }
    const auto& [kind, id, words] = fields;
    if (kind == "found") {
        EndpointFound.Raise(id, words);
    } else if (kind == "lost") {
        EndpointLost.Raise(id);
    } else if (kind == "initiated_in") {
        ConnectionInitiated.Raise(id, words, /*incoming*/ true);
    } else if (kind == "initiated_out") {
        ConnectionInitiated.Raise(id, words, /*incoming*/ false);
        // AcceptConnection checks the link itself, after the listeners have run.
        AcceptConnection(id);  // who asks has said yes
    } else if (kind == "connected") {
        // Set before Connected is raised, so a listener can already send.
        _peerId = id;
        _bridge->StopAdvertising();
        _bridge->StopDiscovery();
        Connected.Raise(id);
    } else if (kind == "disconnected") {
        // Another endpoint's disconnect must not cut off the current peer, but is still reported.
        if (id == _peerId) _peerId.clear();
        Disconnected.Raise(id);
    } else if (kind == "failed") {
        ConnectionFailed.Raise(id, words);
    } else if (kind == "error") {
        Error.Raise(WithPermissionHint(words));
    }
}

std::string NearbyTransport::WithPermissionHint(const std::string& text) {
    std::string upper = text;
    std::transform(upper.begin(), upper.end(), upper.begin(), [](unsigned char c) { return std::toupper(c); });
    const auto tells = [&](const char* word) { return upper.find(word) != std::string::npos; };
    std::string hint = text;
    // Asked first, so a text such as "MISSING_PERMISSION_ACCESS_COARSE_LOCATION" gets the advice
    // on location, though it would match the next branch, too.
    if (tells("LOCATION") || tells("8034")) {  // the service's number for a missing permission
        if (P2PAndroidPermissions::LocationBlocking())
            hint = LocationOffMessage;
        else
            hint +=
                "\nAllow Location (Precise) for this game in Settings > Apps > this game > Permissions, turn Location "
                "on, "
                "then try again.";
    } else if (tells("BLUETOOTH") || tells("NEARBY_WIFI") || tells("MISSING_PERMISSION")) {
        hint += "\nAllow Nearby devices for this game in Settings > Apps > this game > Permissions, then try again.";
    } else {
        return text;
    }
    return hint + "\n" + P2PAndroidPermissions::Describe();
}

}  // namespace game
