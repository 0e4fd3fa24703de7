// Draws the picture of a perk, which fills with its colour from below, and a ring of light around it when it is ready. The first pair of extra
// values is the position in the sprite. The second pair is between 2 and 3 on the larger quad around it.
uniform float _FillAmount;
uniform vec4 _PerkColor;
uniform float _BlinkToggle;

#ifndef VERTEX
vec4 shade()
{
    if (extra.z >= 1.5)
    {
        float away = length((extra.zw - 2.5) * 2.0);
        float ring = smoothstep(0.55, 0.72, away) * (1.0 - smoothstep(0.72, 1.0, away));
        float light = ring * _BlinkToggle * color.a;
        return vec4(_PerkColor.rgb * light, 0.0);
    }
    vec4 picture = tint(fetch(uv));
    float grey = dot(picture.rgb, vec3(0.299, 0.587, 0.114));
    float filled = step(extra.y, 1.0 - _FillAmount);
    vec3 waiting = vec3(grey * 0.55);
    vec3 ready = picture.rgb * mix(vec3(1.0), _PerkColor.rgb, 0.35) + _PerkColor.rgb * (0.25 * _BlinkToggle * picture.a);
    return vec4(mix(waiting, ready, filled), picture.a);
}
#endif
