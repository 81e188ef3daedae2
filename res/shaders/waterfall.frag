// Water that falls over an edge: two layers of streaks at their own speeds, foam where it starts and where it lands.
uniform sampler2D uvTexture;
uniform vec2 time_uv0, time_uv1;
void main() {
    float slow = texture2D(uvTexture, place * vec2(1., .7) - time_uv0).r, quick = texture2D(uvTexture, place * vec2(1.7, 1.1) - time_uv1).r;
    float veil = texture2D(uvTexture, place * vec2(.6, .5) - time_uv0 * .5).b;
    vec3 deep = vec3(.36, .7, .86), light = vec3(.62, .9, 1.);
    vec3 water = mix(deep, light, clamp(slow * 1.1 + quick * .8, 0., 1.));
    float foam = smoothstep(.86, 1.12, place.y + veil * .22) + smoothstep(.1, 0., place.y) * .4 + smoothstep(.7, 1., slow * quick * 1.5);
    float edge = smoothstep(0., .12, place.x + slow * .06) * smoothstep(0., .12, 1. - place.x + quick * .06);
    float ends = smoothstep(0., .05, place.y) * smoothstep(0., .2, 1. - place.y + slow * .06);
    float alpha = edge * ends * (.72 + .28 * slow) * tint.a;
    gl_FragColor = vec4(mix(water, vec3(1.), clamp(foam, 0., .92)) * alpha, alpha);
}
