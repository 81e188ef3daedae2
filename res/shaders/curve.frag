uniform vec4 line_color;
void main() { gl_FragColor = texture2D(picture, place) * line_color * tint; }
