// Last pass: bloom, contrast, saturation, vignette, with the names and values that the graphics settings use.
in vec2 uv;
in float light;
uniform sampler2D picture;
uniform sampler2D bloom;
uniform sampler2D last;  // the picture before this one
uniform float trace;
uniform float intensity;
uniform float contrast;
uniform float saturation;
out vec4 pixel;

void main() {
    vec3 c = texelFetch(picture, ivec2(gl_FragCoord.xy), 0).rgb;
    c += texture(bloom, uv).rgb * intensity * (1.0 - c);  // never burns out
    c = (c - 0.5) * contrast + 0.5;
    c = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, saturation);
    pixel = vec4(c * light, 1.0);
    if (trace > 0.0) pixel.rgb = mix(pixel.rgb, texelFetch(last, ivec2(gl_FragCoord.xy), 0).rgb, trace);
}
