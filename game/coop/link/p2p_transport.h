// The way to other devices, whatever carries it. Everything it has to tell comes as events while it ticks, once a
// frame.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/core/event.h"
#include "game/names.h"

namespace game {

class P2PTransport {
public:
    virtual ~P2PTransport() = default;

    // Devices are told apart by their id, a text that only the transport understands.
    Event<const std::string&, const std::string&> EndpointFound;  // id, name
    Event<const std::string&> EndpointLost;
    Event<const std::string&, const std::string&, bool> ConnectionInitiated;  // id, name, whether they asked us
    Event<const std::string&> Connected;
    Event<const std::string&, const std::string&> ConnectionFailed;  // id, reason
    Event<const std::string&> Disconnected;
    Event<std::span<const uint8_t>> DataReceived;  // as it was sent, in one piece
    Event<const std::string&> Error;               // words for the player

    virtual std::string Name() const = 0;
    virtual bool IsSupported() = 0;
    virtual void StartHosting(const std::string& displayName) = 0;
    virtual void StartDiscovery(const std::string& displayName) = 0;
    virtual void RequestConnection(const std::string& endpointId) = 0;
    virtual void AcceptConnection(const std::string& endpointId) = 0;
    virtual void RejectConnection(const std::string& endpointId) = 0;
    virtual void Send(std::span<const uint8_t> data) = 0;
    virtual void StopAll() = 0;
    virtual void OnPermissionsGranted() {}
    virtual bool NeedsRuntimePermissions() const { return true; }
    virtual void Tick() = 0;
};

}  // namespace game
