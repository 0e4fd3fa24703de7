// Adds a slanted stripe of light that moves across the sprite. If the speed is 0, it stays at a given position.
uniform vec4 _CustomUVS;
uniform float _Speed;
uniform float _FlarePosition;

#ifndef VERTEX
vec4 shade()
{
    vec4 picture = tint(fetch(uv));
    vec2 place = (uv - _CustomUVS.xy) / max(_CustomUVS.zw - _CustomUVS.xy, vec2(1e-5));
    // The stripe moves by three widths, so that there is a pause between two passes.
    float flare = _Speed > 0.0 ? fract(_Time * _Speed * 0.01) * 3.0 - 0.5 : _FlarePosition;
    float light = 1.0 - smoothstep(0.0, 0.12, abs(place.x - (place.y - 0.5) * 0.35 - flare));
    return picture + vec4(vec3(light * 0.55 * picture.a), 0.0);
}
#endif
