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
    // Letters are distances to their edge, so they stay sharp at every size.
    float d = texture(picture, uv).r;
    float soft = max(fwidth(d) * 0.7, 0.002);
    float inside = smoothstep(0.5 - soft, 0.5 + soft, d);
    pixel = mix(borderColour * smoothstep(edge - soft, edge + soft, d), fillColour, inside);
    if (softness > 0.0) pixel *= clamp((d - edge) / softness, 0.0, 1.0);
#else
    pixel = texture(picture, uv) * fillColour;
#endif
}
