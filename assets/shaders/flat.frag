in vec2 uv;
in vec4 fillColour;
#ifdef TEXT
in vec4 borderColour;
uniform float edge;      // where the border ends: 0.5 is the edge of the letter, lower is outside
uniform float softness;  // from there inwards it fades in
#endif
uniform sampler2D picture;
out vec4 pixel;

void main() {
#ifdef TEXT
    // Letters are distances to their edge, so they stay sharp at every size. Small ones have strokes as thin as a pixel,
    // which a look at its middle alone would miss; for LARGE ones that is enough.
#ifdef LARGE
    vec4 d = vec4(texture(picture, uv).r);
    float soft = max(length(vec2(dFdx(d.x), dFdy(d.x))) * 0.6, 0.004);
#else
    vec2 across = dFdx(uv) * 0.375, up = dFdy(uv) * 0.375;
    vec4 d = vec4(texture(picture, uv + across + up / 3.0).r, texture(picture, uv - across / 3.0 + up).r,
                  texture(picture, uv - across - up / 3.0).r, texture(picture, uv + across / 3.0 - up).r);
    float soft = max(max(max(d.x, d.y), max(d.z, d.w)) - min(min(d.x, d.y), min(d.z, d.w)), 0.004) * 0.5;
#endif
    vec4 seen = softness > 0.0 ? clamp((d - edge) / softness, 0.0, 1.0) : vec4(1.0);
    vec4 fill = smoothstep(0.5 - soft, 0.5 + soft, d), border = (1.0 - fill) * smoothstep(edge - soft, edge + soft, d);
    pixel = fillColour * dot(fill, seen * 0.25) + borderColour * dot(border, seen * 0.25);
#elif defined(PLAIN)
    pixel = fillColour;
#elif defined(WHITE)
    pixel = texture(picture, uv);
#else
    // The limit changes nothing. Without it software OpenGL takes a shortcut which gets such products wrong.
    pixel = min(texture(picture, uv) * fillColour, 1.0);
#endif
}
