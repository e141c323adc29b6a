// Soft things: contact shadows, lamp cones, halos, trails, sparks. Plain triangles whose colour runs from corner to
// corner; no texture, no fall-off to compute.
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 paint;   // colour already multiplied by its cover; cover 0 adds light, colour 0 darkens
out vec4 colour;

void main() {
    colour = paint;
    gl_Position = view * vec4(place, 1.0);
}
