uniform sampler2D _bowen, _niuqumain, _bowenzz, _bowendi;
uniform vec4 _bowen_ST, _niuqumain_ST, _bowenzz_ST, _bowendi_ST, _bowencolor;
void main() {
    float t = 8. * time.w, bend = tiled(_niuqumain, _niuqumain_ST, place).r;
    vec3 ripple = _bowencolor.rgb * tiled(_bowen, _bowen_ST, place + 1.69 * bend + vec2(.07, .3) * t).rgb * 1.82;
    vec3 running = tiled(_bowendi, _bowendi_ST, place + vec2(0., .2) * t).rgb;
    gl_FragColor = vec4(ripple * (ripple + 40. * running) * tiled(_bowenzz, _bowenzz_ST, place).rgb * .5, 1.);
}
