/*
 * Writes a fighter's pose as bytes and reads it back. Nothing in the data names its fields, so
 * Write and Read must go through them in the same order and with the same widths; a change to one
 * needs its twin in the other.
 */
#include "game/coop/game/p2p_pose.h"

#include <cmath>

#include "game/coop/link/p2p_reader.h"
#include "game/coop/link/p2p_writer.h"

namespace game {

// Clamped before the cast, so that it fits 16 bits: 99.6 travels as 100, 40000 as 32767, -3 as 0.
static int16_t Rounded(float health) {
    return static_cast<int16_t>(std::nearbyint(Clamp(health, 0.0f, 32767.0f)));
}

void P2PPose::Write(P2PWriter& writer) const {
    writer.WriteUShort(static_cast<uint16_t>(id));
    writer.WriteBool(isAlive);
    writer.WriteShort(Rounded(health));
    writer.WriteShort(Rounded(maxHealth));
    writer.WriteByte(static_cast<uint8_t>(bodies.size()));
    writer.WriteVector3(place);
    for (const Body& body : bodies) {
        writer.WriteQuantized(body.offset.x);
        writer.WriteQuantized(body.offset.y);
        writer.WriteQuantized(body.offset.z);
        writer.WriteQuaternion(body.turn);
    }
}

void P2PPose::Read(P2PReader& reader) {
    id = reader.ReadUShort();
    isAlive = reader.ReadBool();
    health = reader.ReadShort();
    maxHealth = reader.ReadShort();
    bodies.resize(reader.ReadByte());
    place = reader.ReadVector3();
    for (Body& body : bodies) {
        body.offset.x = reader.ReadQuantized();
        body.offset.y = reader.ReadQuantized();
        body.offset.z = reader.ReadQuantized();
        // Whatever came over the link, only a quaternion of unit length is a pure rotation.
        body.turn = glm::normalize(reader.ReadQuaternion());
    }
}

}  // namespace game
