// Sky and city: a band behind the windows of each storey, and a large one behind the tower. They are drawn where they
// would be seen on the plane of the fight, but behind everything.
layout(location = 0) in vec2 place;
layout(location = 1) in vec3 paint;
layout(location = 2) in float near;   // 0 the sky, 1 the nearest houses
uniform vec4 shift;                   // x of the sky, x of the nearest houses, y; how large it is drawn
uniform vec4 tint;                    // and how far behind
out vec4 colour;

void main() {
    colour = vec4(paint * tint.rgb, 1.0);
    gl_Position = view * vec4(place * shift.w + vec2(mix(shift.x, shift.y, near), shift.z), 0.0, 1.0);
    gl_Position.z = gl_Position.w * (0.9998 + 0.0001 * tint.w - 0.0001 * near);
}
