// Blended over the whole picture: bloom and vignette (see bloom.frag), or the picture before.
in vec2 uv;
uniform sampler2D picture;
out vec4 pixel;

void main() {
    pixel = texture(picture, uv);
}
