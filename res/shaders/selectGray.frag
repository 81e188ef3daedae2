// A picture of several pieces side by side: those that are missing are grey.
uniform float nums, flags;
void main() {
    vec4 c = texture2D(picture, place) * tint;
    float across = clamp((place.x - frame.x) / frame.z, 0., .9999);
    float piece = floor(across * nums);
    float held = mod(floor(flags / exp2(piece)), 2.);
    gl_FragColor = vec4(mix(vec3(dot(c.rgb, vec3(.299, .587, .114))), c.rgb, held), c.a);
}
