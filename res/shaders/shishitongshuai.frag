// A ring of fire: flames flow up the band, a still mask holds its edges, and it pulses.
uniform sampler2D _Noise, _Tex_Mask0102;
uniform vec4 _Noise_ST, _Tex_Mask0102_ST, _Tex_Color01, _Tex_Color02, _color03;
uniform float _Int;
void main() {
    float t = time.y;
    vec2 uv = vec2(place.x, 1. - place.y);
    float a = tiled(_Noise, _Noise_ST, uv + t * vec2(.02, .12)).r, b = tiled(_Noise, _Noise_ST, uv + t * vec2(-.02, .08)).g;
    float moving = tiled(_Tex_Mask0102, _Tex_Mask0102_ST, uv + t * vec2(-.03, .2) + a * b * .3).r;
    vec4 still = tiled(_Tex_Mask0102, _Tex_Mask0102_ST, uv);
    vec3 glow = mix(_Tex_Color02.rgb, _Tex_Color01.rgb * 3.2, pow(moving, 2.2)) * _Int;
    vec3 pulse = abs(sin(t) * cos(t)) * _color03.rgb * still.b * 1.8;
    gl_FragColor = vec4(moving * (glow + pulse) * still.g, 1.);
}
