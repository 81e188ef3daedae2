uniform vec2 offset;
void main() {
    vec2 at = fract((place - frame.xy) / frame.zw + offset * time.y);
    gl_FragColor = texture2D(picture, frame.xy + clamp(at, .002, .998) * frame.zw) * tint;
}
