uniform float timeFactorU, texFactorU, ampFactorU, timeFactorV, texFactorV, ampFactorV;
void main() {
    vec2 at = (place - frame.xy) / frame.zw;
    vec2 bend = vec2(sin(at.y * texFactorU + time.y * timeFactorU) * ampFactorU, cos(at.x * texFactorV + time.y * timeFactorV) * ampFactorV);
    gl_FragColor = texture2D(picture, frame.xy + clamp(at + bend, .002, .998) * frame.zw) * tint;
}
