uniform vec2 resolution;
uniform float blurRadius, sampleNum;
void main() {
    vec2 low = frame.xy + min(frame.zw, 0.) + pixel * .5, high = frame.xy + max(frame.zw, 0.) - pixel * .5;
    vec2 reach = blurRadius / resolution * abs(frame.zw);
    float steps = clamp(sampleNum, 1., 12.), weight = 0.;
    vec4 sum = vec4(0.);
    for (int y = -12; y <= 12; ++y)
        for (int x = -12; x <= 12; ++x) {
            vec2 off = vec2(float(x), float(y)) / steps;
            float w = dot(off, off) > 1. ? 0. : 1. - dot(off, off);
            if (w > 0.) sum += texture2D(picture, clamp(place + off * reach, low, high)) * w, weight += w;
        }
    gl_FragColor = sum / max(weight, .001) * tint;
}
