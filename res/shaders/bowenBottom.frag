uniform sampler2D _niuqu, _bowendi, _bowenzz;
uniform vec4 _niuqu_ST, _bowendi_ST, _bowenzz_ST, _bowencolor;
void main() {
    vec3 running = tiled(_bowendi, _bowendi_ST, place + 8. * time.w * vec2(.02, -.2)).rgb;
    gl_FragColor = vec4(_bowencolor.rgb * (tiled(_niuqu, _niuqu_ST, place).rgb * -1.73 + running) * tiled(_bowenzz, _bowenzz_ST, place).rgb * 3.5, 1.);
}
