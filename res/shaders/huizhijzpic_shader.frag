// A picture that draws itself in, in the order of a gradient.
uniform sampler2D _main_tex, _jianbian;
uniform float _appear, _alpha;
void main() {
    vec4 c = texture2D(_main_tex, place);
    float shown = texture2D(_jianbian, place).r > _appear ? _alpha * c.a : 0.;
    gl_FragColor = vec4(c.rgb, shown);
}
