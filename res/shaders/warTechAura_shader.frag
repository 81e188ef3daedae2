// Rings of light that flow outwards and fade.
void main() {
    float away = length(place - .5) * 2.;
    float wave = .5 + .5 * sin(away * 22. - time.y * 1.6);
    gl_FragColor = vec4(vec3(.1, .42, .38) * wave * wave * (1. - smoothstep(.2, 1., away)) * tint.a, 1.);
}
