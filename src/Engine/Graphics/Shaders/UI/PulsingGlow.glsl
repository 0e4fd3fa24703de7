// Makes a shape grow and glow periodically. The first pair of extra values points outwards from the middle of the shape.
uniform float _Scale;
uniform float _Speed;
uniform float _ColorPower;
uniform vec4 _ColorBlink;

#ifdef VERTEX
#define PLACE
void place(inout vec2 position)
{
    position += inExtra.xy * _Scale * (0.5 + 0.5 * sin(_Time * _Speed));
}
#else
vec4 shade()
{
    vec4 picture = tint(fetch(uv));
    float pulse = 0.5 + 0.5 * sin(_Time * _Speed);
    return picture + vec4(_ColorBlink.rgb * (_ColorPower * pulse * picture.a), 0.0);
}
#endif
