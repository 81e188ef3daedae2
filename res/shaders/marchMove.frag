// A line of arrows; how fast they run stands in the node's opacity.
void main() {
    vec2 at = (place - frame.xy) / frame.zw;
    at.x = fract(at.x - time.y * tint.a * 4.);
    gl_FragColor = texture2D(picture, frame.xy + clamp(at, .002, .998) * frame.zw) * vec4(tint.rgb / max(tint.a, .004), 1.);
}
