// The whole screen as a net of 16 x 9 fields, made from nothing. The vignette changes so softly that its corners suffice.
uniform float vignetteIntensity;
uniform float vignettePower;
out vec2 uv;
out float light;

void main() {
    int field = gl_VertexID / 6, corner = gl_VertexID % 6;
    ivec2 at = ivec2(field % 16, field / 16) + ivec2(corner == 1 || corner > 3 ? 1 : 0, corner == 2 || corner == 3 || corner == 5 ? 1 : 0);
    uv = vec2(at) / vec2(16.0, 9.0);
    vec2 d = uv - 0.5;
    light = 1.0 - vignetteIntensity * pow(dot(d, d) * 2.0, vignettePower);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
