uniform vec4 _Color1;
uniform vec4 _Color2;

#ifndef VERTEX
vec4 shade()
{
    vec4 fill = mix(_Color1, _Color2, clamp(uv.x, 0.0, 1.0));
    return tint(fetch(uv)) * vec4(fill.rgb * fill.a, fill.a);
}
#endif
