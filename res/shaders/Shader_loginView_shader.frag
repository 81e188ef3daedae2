// Stars that come and go over a slow shimmer.
uniform sampler2D _Dice, _Noise;
uniform vec4 _Color;
uniform float _Count;
void main() {
    vec2 cell = floor(place * _Count), at = fract(place * _Count) - .5;
    vec4 dice = texture2D(_Dice, (cell + .5) / 64.);
    at -= (dice.rg - .5) * .5;
    float shine = max(0., sin(time.y * (1. + dice.b) + dice.r * 40.)) * step(.4, dice.g);
    vec2 far = abs(at);
    float star = exp(-dot(at, at) * 900.) + .8 * exp(-far.x * 70. - far.y * 11.) + .8 * exp(-far.y * 70. - far.x * 11.);
    float shimmer = texture2D(_Noise, place * .6 + time.y * vec2(.01, .02)).g * texture2D(_Noise, place * .9 - time.y * vec2(.015, .01)).b;
    gl_FragColor = vec4(_Color.rgb * (star * shine * shine + shimmer * .22) * smoothstep(.5, .15, distance(place, vec2(.5))), 1.);
}
