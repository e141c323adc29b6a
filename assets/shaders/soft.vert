// Soft things: contact shadows, lamp cones, halos, trails, sparks. Plain triangles whose colour runs from corner to
// corner, without a texture. Round ones fade towards their end: two triangles are far cheaper than rings of them.
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 paint;   // colour already multiplied by its cover; cover 0 adds light, colour 0 darkens
layout(location = 2) in vec2 at;      // in a halo: 0 its middle, length 1 its end; 0 everywhere else
out vec4 colour;
out vec2 inHalo;

void main() {
    colour = vec4(graded(paint.rgb, paint.a), paint.a);
    inHalo = at;
    gl_Position = view * vec4(place, 1.0);
}
