uniform float w, phi, Amin, Amax, width, speed;
void main() {
    float along = at.x * w - time.y * speed * w + phi;
    gl_Position = view * vec4(at.x, at.y + mix(Amin, Amax, .5 + .5 * sin(along)), at.z, 1.);
}
