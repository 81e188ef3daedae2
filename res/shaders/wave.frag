void main() { gl_FragColor = texture2D(picture, place) * tint; }
