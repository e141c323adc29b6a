// Reaches other devices through the device's own service for those close by.
#pragma once

#include <memory>

#include "engine/services/nearby.h"
#include "game/coop/link/p2p_transport.h"

namespace game {

class NearbyTransport final : public P2PTransport {
public:
    static constexpr const char* LocationOffMessage =
        "Location (GPS) is turned OFF on this phone. Nearby needs it. Swipe down from the top of the screen, turn on "
        "Location, then try again.";
    static std::string ServiceId();  // devices with another one don't see us

    std::string Name() const override { return "Google Nearby"; }
    bool IsSupported() override;
    void StartHosting(const std::string& displayName) override;
    void StartDiscovery(const std::string& displayName) override;
    void RequestConnection(const std::string& endpointId) override;
    void AcceptConnection(const std::string& endpointId) override;
    void RejectConnection(const std::string& endpointId) override;
    void Send(std::span<const uint8_t> data) override;  // to whom we are connected
    void StopAll() override;
    void OnPermissionsGranted() override;
    void Tick() override;

private:
    // A burst must not hold up a picture: the rest waits for the next one.
    static constexpr int MostEvents = 64, MostPayloads = 256;
    static constexpr size_t MostBytes = 32 << 10;  // about what an honest partner says in a second

    void EnsureBridge();
    void HandleEvent(const std::string& line);
    static std::string WithPermissionHint(const std::string& text);

    std::unique_ptr<Nearby::Link> _bridge;
    std::string _displayName = "Tallowen";
    std::string _peerId;  // empty: not connected
};

}  // namespace game
