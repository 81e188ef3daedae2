// The second step: a bell over what is around, wider the more the picture was shrunk.
uniform float _DownSampleValue;
void main() {
    vec2 low = frame.xy + min(frame.zw, 0.) + pixel * .5, high = frame.xy + max(frame.zw, 0.) - pixel * .5;
    vec4 sum = vec4(0.);
    float weight = 0.;
    for (int y = -4; y <= 4; ++y)
        for (int x = -4; x <= 4; ++x) {
            vec2 off = vec2(float(x), float(y));
            float w = exp(-dot(off, off) / 7.);
            sum += texture2D(picture, clamp(place + off * pixel * 2.2 * max(_DownSampleValue, 1.), low, high)) * w, weight += w;
        }
    gl_FragColor = sum / weight * tint;
}
