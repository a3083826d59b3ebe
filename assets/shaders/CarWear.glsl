// Car paint that shows how the car was treated: dents and scratches, rust, dirt that climbs from the sills, and
// polish. A wash clears the dirt from the roof down, a paint job the rust from nose to tail; where tools leave traces,
// each clears what it touches.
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
#pragma float _Traced 0 // 1: tools have left traces
#pragma data _TraceMap black // washed, foam, wet, done by gun or polisher; see PaintTraces.h
#pragma float _Length 4
#pragma color _OldCoat 1 1 1 0 // what the spray gun covers; alpha 1 while it does
#pragma float _Haze 0 // dull paint, which the polisher clears
#define WORN
#include "Car.glsl"

#ifdef FRAGMENT

// What is left where a job passes, which has come so far; both from 0 to 1.
float Left(float place, float job) { return smoothstep(0.0, 0.08, place + 0.08 - 1.16 * job); }

// Noise frays the soft edges of the traces: water runs down in streaks, mist ends in flakes.
vec4 Traces(float along, float across, float up, vec2 around, float flakes)
{
    float turn = atan(across, up - _BaseY - 0.3 * _Height);
    vec4 found = texture(_TraceMap, vec2((_Front - along) / _Length, turn / 4.2 + 0.5));
    float run = texture(_WearTex, around * vec2(2.1, 0.16)).b;
    found.r = smoothstep(0.25, 0.55, found.r + 0.5 * (run - 0.5));
    found.a = smoothstep(0.25, 0.75, found.a + 0.3 * (flakes - 0.5));
    return found;
}

void Cover(inout Surface paint, inout vec3 normal, vec4 traces, vec2 around, float covered)
{
    vec4 suds = texture(_WearTex, around * 2.3);
    float thick = min(8.0 * traces.g, 1.0) * (traces.g + 0.6 * (suds.b - 0.5)), foam = smoothstep(0.28, 0.60, thick);
    float drop = smoothstep(0.60, 0.74, texture(_WearTex, around * 7.0).b), wet = traces.b * (1.0 - foam);
    vec2 bend = (suds.xy - 0.5) * (0.25 * wet * drop);
    vec2 next = vec2(texture(_WearTex, around * 2.3 + vec2(0.012, 0.0)).b, texture(_WearTex, around * 2.3 + vec2(0.0, 0.012)).b);
    bend += (suds.bb - next) * 2.2 * foam; // lumps
    normal = normalize(normal + bend.x * tangent.xyz + bend.y * cross(normal, tangent.xyz));

    paint.albedo *= 1.0 - wet * covered * 0.4;
    paint.roughness = mix(paint.roughness, 0.05, wet);
    paint.coat = max(paint.coat, wet);

    paint.albedo = mix(paint.albedo, vec3(0.84, 0.90, 0.93) + 0.12 * min(thick, 1.0), foam);
    paint.roughness = mix(paint.roughness, 0.8, foam);
    paint.metal *= 1.0 - foam;
    paint.coat *= 1.0 - 0.8 * foam;
}

void Wear(inout Surface paint, inout vec3 normal)
{
    float along = dot(body, _FwdAxis.xyz), up = dot(body, _UpAxis.xyz);
    float across = dot(body, cross(_UpAxis.xyz, _FwdAxis.xyz));
    float height = clamp((up - _BaseY) / _Height, 0.0, 1.0);
    float behind = clamp((_Front - along) * _UnitScale / 5.0, 0.0, 1.0);

    // Wraps the picture around the car's section, so that no side is stretched.
    vec2 around = vec2(along + across, up - abs(across)) * _UnitScale;
    vec4 marks = texture(_WearTex, around * _WearScale);

    vec4 traces = vec4(0.0);
    if (_Traced > 0.5)
        traces = Traces(along, across, up, around, marks.b);
    float done = max(traces.a, 1.0 - Left(behind, _RustClear)), dull = _Haze * (1.0 - done);
    float oldCoat = _OldCoat.a * (1.0 - done) * (1.0 - cell.a);
    paint.albedo = mix(mix(paint.albedo, _OldCoat.rgb, oldCoat), vec3(0.36, 0.36, 0.34), 0.42 * dull);

    // Dents, small and as wide as a door; scratches; and bare sheet where it was hit hardest.
    vec4 blows = texture(_WearTex, around * 0.23 + 0.37);
    vec2 slope = (marks.xy - 0.5) * (1.3 * _Damage) + (blows.xy - 0.5) * (1.1 * _Damage);
    normal = normalize(normal + slope.x * tangent.xyz + slope.y * cross(normal, tangent.xyz));
    float bare = smoothstep(0.0, 0.03, blows.b + 0.25 * (marks.b - 0.5) - 1.05 + 0.36 * _Damage) * step(0.05, _Damage);
    float scratched = max(marks.a * min(1.5 * _Damage, 1.0), bare);
    paint.albedo = mix(paint.albedo, vec3(0.42, 0.40, 0.37), 0.8 * scratched);

    float rust = _Rust * Left(behind, _RustClear) * (1.0 - _OldCoat.a * done);
    float rusty = smoothstep(0.0, 0.14, marks.b - mix(1.02, 0.62, rust) + 0.2 * rust * (1.0 - height));
    paint.albedo = mix(paint.albedo, mix(vec3(0.30, 0.085, 0.022), vec3(0.10, 0.032, 0.014), marks.a + marks.x), rusty);

    float dirt = _Dirt * Left(1.0 - height, _DirtClear) * (1.0 - traces.r);
    float mud = clamp(1.7 * dirt - 1.6 * height + 1.2 * (marks.b - 0.5), 0.0, 1.0) * min(4.0 * dirt, 1.0);
    float dirty = max(0.4 * dirt, 0.9 * mud);
    paint.albedo = mix(paint.albedo, vec3(0.27, 0.19, 0.105), dirty);

    float covered = max(max(rusty, dirty), 0.6 * scratched);
    paint.roughness = mix(mix(paint.roughness * (1.0 - 0.6 * _Polish), 0.95, covered), 0.55, dull);
    paint.metal *= 1.0 - covered;
    paint.coat *= (1.0 + 0.2 * _Polish) * (1.0 - covered) * (1.0 - 0.9 * dull);
    paint.coat *= 1.0 - 0.75 * _OldCoat.a * done * (1.0 - smoothstep(0.9, 1.0, _RustClear)); // lacquer comes last
    if (_Traced > 0.5)
        Cover(paint, normal, traces, around, covered);
}

#endif
