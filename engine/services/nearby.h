#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <string>
#include <vector>

#include "engine/services/service.h"

namespace engine {

// Other devices close by that run the same program: one waits, another finds it, and when both say yes they are linked.
// A phone has a radio for that, a desktop its local network. What comes from there may be anything.
class Nearby : public Service<Nearby> {
public:
    // One attempt to be linked, and the link that comes of it. Its end is the link's end.
    class Link {
    public:
        virtual ~Link() = default;
        virtual void StartAdvertising(const std::string& displayName) = 0;
        virtual void StopAdvertising() = 0;
        virtual void StartDiscovery() = 0;
        virtual void StopDiscovery() = 0;
        virtual void RequestConnection(const std::string& displayName, const std::string& id) = 0;
        virtual void AcceptConnection(const std::string& id) = 0;  // both sides must
        virtual void RejectConnection(const std::string& id) = 0;
        virtual void Send(const std::string& id, std::span<const uint8_t> payload) = 0;
        virtual void StopAll() = 0;

        // What has happened, oldest first, a line each; "" when that was all. Parted by tabs:
        //   found id name, lost id              somebody who waits
        //   initiated_in id name                he asks to be linked
        //   initiated_out id name               he has heard that we ask
        //   connected id, disconnected id       the link
        //   failed id reason                    there will be none
        //   error what words                    nothing works
        virtual std::string PollEvent() = 0;
        virtual std::vector<uint8_t> PollPayload() = 0;  // empty when there is none

    protected:
        template <class T>
        static T TakeFirst(std::deque<T>& queue) {  // an empty one when that was all
            if (queue.empty()) return {};
            T first = std::move(queue.front());
            queue.pop_front();
            return first;
        }
    };

    // Only programs that give the same service id find each other. None when the device can't do it at all.
    virtual std::unique_ptr<Link> Open(const std::string& serviceId) = 0;

    static std::unique_ptr<Nearby> ForDesktop();
};

}  // namespace engine
