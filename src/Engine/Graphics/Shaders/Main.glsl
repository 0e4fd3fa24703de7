
#ifdef VERTEX
void main()
{
    vec2 position = inPosition;
#ifdef PLACE
    place(position);
#endif
    gl_Position = vec4(_View * vec3(position, 1.0), 0.0, 1.0);
    uv = inUv;
    color = vec4(inColor.rgb * inColor.a, inColor.a);
    dark = inDark.rgb;
    extra = inExtra;
    kind = int(inDark.a * 255.0 + 0.5);
}
#else
void main()
{
    outColor = shade();
#ifdef MASK
    if (outColor.a < 0.5)
        discard;
#endif
    if ((kind & 64) != 0)
        outColor.a = 0.0;
}
#endif
