// Car paint that shows how the car was treated: dents and scratches, rust, dirt that climbs from the sills, and
// polish. A wash clears the dirt from the roof down, a paint job the rust from nose to tail.
#pragma float _Dirt 0
#pragma float _Rust 0
#pragma float _Damage 0
#pragma float _Polish 0
#pragma float _DirtClear 0 // how far the job is
#pragma float _RustClear 0
#pragma float _WearScale 0.6 // repeats of the picture in a metre
#pragma float _UnitScale 1 // metres in a unit of the mesh, in which the rest is measured
#pragma float _BaseY 0
#pragma float _Height 1.4
#pragma float _Front 2
#pragma vector _UpAxis 0 1 0 0
#pragma vector _FwdAxis 0 0 1 0
#pragma data _WearTex normal // slopes of the sheet, where dirt and rust begin, scratches
#define WORN
#include "Car.glsl"

#ifdef FRAGMENT

// What is left where a job passes, which has come so far; both from 0 to 1.
float Left(float place, float job) { return smoothstep(0.0, 0.08, place + 0.08 - 1.16 * job); }

void Wear(inout Surface paint, inout vec3 normal)
{
    float along = dot(body, _FwdAxis.xyz), up = dot(body, _UpAxis.xyz);
    float across = dot(body, cross(_UpAxis.xyz, _FwdAxis.xyz));
    float height = clamp((up - _BaseY) / _Height, 0.0, 1.0);
    float behind = clamp((_Front - along) * _UnitScale / 5.0, 0.0, 1.0);

    // Wraps the picture around the car's section, so that no side is stretched.
    vec4 marks = texture(_WearTex, vec2(along + across, up - abs(across)) * (_UnitScale * _WearScale));

    vec2 slope = (marks.xy - 0.5) * (1.3 * _Damage);
    normal = normalize(normal + slope.x * tangent.xyz + slope.y * cross(normal, tangent.xyz));
    float scratched = marks.a * min(1.5 * _Damage, 1.0);
    paint.albedo = mix(paint.albedo, vec3(0.42, 0.40, 0.37), 0.8 * scratched);

    float rust = _Rust * Left(behind, _RustClear);
    float rusty = smoothstep(0.0, 0.14, marks.b - mix(1.02, 0.62, rust) + 0.2 * rust * (1.0 - height));
    paint.albedo = mix(paint.albedo, mix(vec3(0.30, 0.085, 0.022), vec3(0.10, 0.032, 0.014), marks.a + marks.x), rusty);

    float dirt = _Dirt * Left(1.0 - height, _DirtClear);
    float mud = clamp(1.7 * dirt - 1.6 * height + 1.2 * (marks.b - 0.5), 0.0, 1.0) * min(4.0 * dirt, 1.0);
    float dirty = max(0.4 * dirt, 0.9 * mud);
    paint.albedo = mix(paint.albedo, vec3(0.27, 0.19, 0.105), dirty);

    float covered = max(max(rusty, dirty), 0.6 * scratched);
    paint.roughness = mix(paint.roughness * (1.0 - 0.6 * _Polish), 0.95, covered);
    paint.metal *= 1.0 - covered;
    paint.coat *= (1.0 + 0.6 * _Polish) * (1.0 - covered);
}

#endif
