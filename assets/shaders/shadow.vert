// The same stretching as in solid.vert, seen from the sun.
layout(location = 0) in vec3 corner;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 rowX;
layout(location = 3) in vec4 rowY;
layout(location = 4) in vec4 rowZ;
layout(location = 5) in vec4 shape;
layout(location = 6) in vec4 paint;

void main() {
    vec3 rounding = shape.w < 0.0 ? shape.xyz : vec3(shape.w);
    vec3 p = corner * (shape.xyz - rounding) + normal * rounding;
    p.xz *= mix(1.0, paint.w, clamp(p.y / shape.y * 0.5 + 0.5, 0.0, 1.0));
    vec4 q = vec4(p, 1.0);
    gl_Position = shadowView * vec4(dot(rowX, q), dot(rowY, q), dot(rowZ, q), 1.0);
}
