// Corners of a star bring when it shines, how quickly and how brightly; those of the air around it bring where they are, and no blue.
void main() {
    float shine = max(0., sin(time.y * (1. + colour.g) + colour.r * 40.));
    vec2 p = colour.rg * 14.;
    float air = (1. + sin(p.x + time.y * .4 + sin(p.y))) * (1. + sin(p.y * 1.3 - time.y * .3 + sin(p.x))) * .05;
    tint = vec4(vec3(mix(air, 1.3 * shine * shine, colour.b) * colour.a), 1.);
}
