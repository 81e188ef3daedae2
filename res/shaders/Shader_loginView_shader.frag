// Stars that come and go in shimmering air. Each is a pair of crossed rays: the pixels between them cost next to nothing.
uniform vec4 _Color;
void main() { gl_FragColor = vec4(_Color.rgb * tint.rgb * exp(-5. * (abs(place.x) + abs(place.y))), 1.); }
