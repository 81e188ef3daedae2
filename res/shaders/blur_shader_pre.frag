// The first step of a quick blur: four of every pixel's neighbours, far enough for what follows at half the size.
void main() {
    vec2 low = frame.xy + min(frame.zw, 0.) + pixel * .5, high = frame.xy + max(frame.zw, 0.) - pixel * .5;
    vec4 sum = texture2D(picture, place) * 4.;
    for (int i = 0; i < 4; ++i) {
        vec2 side = vec2(mod(float(i), 2.), floor(float(i) / 2.)) * 2. - 1.;
        sum += texture2D(picture, clamp(place + side * pixel * 1.5, low, high));
        sum += texture2D(picture, clamp(place + side * pixel * 3.5, low, high));
    }
    gl_FragColor = sum / 12. * tint;
}
