/*
 * Tests the places that tables list for the loaded map against its navigation mesh, colliders and
 * renderers. FixedPlaces hands each place to the method for its kind, and these build on shared
 * probes for ground, sky, free space and line of sight. A failed probe adds a line to Faults and
 * the run goes on, so one place can be reported several times. Ground measures reach from _holdout
 * and reuses _path, so the constructor must have run with at least one player start.
 */
namespace Quellor.Game.Tests;

/// <summary>The places that the game has in its tables for this map, and what each needs around it.</summary>
internal sealed partial class MapCheck
{
    private void FixedPlaces()
    {
        var perches = SniperPerches.For(_map);
        // The table is a flat run of x, y, z, so its length must be a multiple of three: i = 3
        // reads entries 3 to 5 and is reported as "perch 2".
        for (var i = 0; i < perches.Length; i += 3) Perch($"perch {i / 3 + 1}", new Vector3(perches[i], perches[i + 1], perches[i + 2]));
        if (LateMapData.For(_map) is { } late)
        {
            for (var i = 0; i < late.mortarPits.Length; i++) Pit($"pit {i}", late.mortarPits[i].Position);
            for (var i = 0; i < late.gunLanes.Length; i++) Lane($"lane {i}", late.gunLanes[i].Position, late.gunLanes[i].yaw);
            for (var i = 0; i < late.ropePoints.Length; i++) Rope($"rope {i}", late.ropePoints[i].Position);
        }

        // A map without an entry is passed over here, while the helicopter check below runs
        // regardless.
        if (ExtractionZones.Placed.TryGetValue(_map, out var zone)) Landing("landing zone", zone.position, zone.landing ? 7f : 3.5f);
        Helicopter();
        CareDropPoints.TryGet(_map, out var drops);
        for (var i = 0; i < drops.Length; i++) Drop($"drop {i + 1}", drops[i]);
    }

    /// <summary>Marksmen want to see far in some direction.</summary>
    private void Perch(string name, Vector3 at)
    {
        const float Far = 28f;
        Ground(name, at, 1.2f);
        // From a pit one looks up, over its edge.
        var up = at.Y < -1f ? 24f : 0f;
        // One clear ray out of the 72 is enough, so a perch walled in on all other sides still
        // passes.
        for (var yaw = 0f; yaw < 360f; yaw += 5f)
            if (!Physics.Ray(at + Vector3.UnitY * 1.5f, Look.Euler(-up, yaw).Forward(), Far, Combatant.EnvMask, out _)) return;
        Faults.Add($"{name}: sees nowhere farther than {Far} m");
    }

    private void Pit(string name, Vector3 at)
    {
        Ground(name, at);
        OpenSky(name, at);
        Clear(name, at, 3.8f, 0.3f, 1.9f);
    }

    private void Lane(string name, Vector3 at, float yaw)
    {
        const float Length = 12f;
        Ground(name, at);
        if (Physics.Ray(at + Vector3.UnitY * 0.8f, Look.Yaw(yaw).Forward(), Length, Combatant.EnvMask, out var hit)) Faults.Add($"{name}: \"{hit.Collider!.Object.Name}\" blocks it after {hit.Distance:0.0} m");
        // The gunner's helpers.
        Ground($"{name}, behind the gun", at - Look.Yaw(yaw).Forward() * 1.2f, 0.9f);
    }

    private void Rope(string name, Vector3 at)
    {
        Ground(name, at);
        OpenSky(name, at);
        Clear(name, at, 3.6f, 0.3f, 1.9f);
        // The sphere spans 9 to 18 m above the rope point; OpenSky alone would miss a wall beside
        // the vertical line.
        if (Physics.CheckSphere(at + Vector3.UnitY * 13.5f, 4.5f, Combatant.EnvMask)) Faults.Add($"{name}: no room for a helicopter above it");
    }

    private void Landing(string name, Vector3 at, float radius)
    {
        Ground(name, at, 3f);
        OpenSky(name, at);
        for (var yaw = 0f; yaw < 360f; yaw += 45f)
        {
            var rim = at + Look.Yaw(yaw).Forward() * radius;
            // Each of the eight bearings stops at its first failure, so the sky is tested only
            // over rim points that have level ground and a free line from the middle.
            if (!Navigation.Sample(rim, 1f, out var ground) || MathF.Abs(ground.Y - at.Y) > 1f) Faults.Add($"{name}: no level ground at {rim}");
            else if (Blocked(at + Vector3.UnitY * 1.2f, ground + Vector3.UnitY * 1.2f, out var what)) Faults.Add($"{name}: \"{what}\" stands {radius} m around it");
            else OpenSky($"{name}, towards {yaw}", ground);
        }
    }

    /// <summary>Wherever the squad is fetched, nothing stands in the cabin or in the way of the blades.</summary>
    private void Helicopter()
    {
        var search = ExtractionZones.Resolve(_map, _holdout, _gates);
        // Step is repeated until it returns true, so the whole search ends within this call and
        // Found must hold a value by then.
        while (!search.Step(100)) { }
        var (at, heading, lands) = search.Found!.Value;
        if (!ExtractionHelicopter.HasRoom(at, Look.Yaw(heading).Forward(), lands)) Faults.Add($"The helicopter that fetches the squad at {at:0.0} touches something.");
    }

    /// <summary>A crate comes down on a slant under its canopy, which then lies beside it.</summary>
    private void Drop(string name, Vector3 at)
    {
        const float Canopy = 2.2f, Drift = 6f, Height = 50f;
        Ground(name, at, 0.8f);
        OpenSky(name, at);
        Clear(name, at, 2.3f, 0.3f, 1.45f);
        for (var yaw = 0f; yaw < 360f; yaw += 90f)
        {
            var ahead = Look.Yaw(yaw).Forward();
            // The canopy's centre starts 54.7 m up and 6 m back, and ends 4.7 m above the point.
            // With a radius of 2.2 m its underside stops 2.5 m over the ground, so the ground
            // itself isn't hit.
            var from = at + Vector3.UnitY * (Height + 4.7f) - ahead * Drift;
            var fall = at + Vector3.UnitY * 4.7f - from;
            var bed = at + Look.Yaw(yaw).Right() * 3f;
            // A single heading with both a free descent and a free bed for the canopy is enough.
            // The bed is 2.6 by 4.2 m, 3 m to the right, and reaches from 0.2 to 0.9 m above the
            // ground.
            if (!Physics.SphereCast(from, Canopy, fall.Direction(), fall.Length(), Combatant.EnvMask, out _)
                && !Physics.CheckBox(bed + Vector3.UnitY * 0.55f, new Vector3(1.3f, 0.35f, 2.1f), Look.Yaw(yaw), Combatant.EnvMask)) return;
        }

        Faults.Add($"{name}: no way down for a crate under its canopy");
    }

    /// <summary>Walkable at its height, and reachable from the place to hold.</summary>
    private void Ground(string name, Vector3 at, float radius = 0.6f)
    {
        // Only the first failure is reported, since each later test needs the ground point found
        // here. The path overwrites _path, so callers can't keep an earlier result in it.
        if (!Navigation.Sample(at, radius, out var ground)) Faults.Add($"{name}: no ground within {radius} m of {at}");
        else if (MathF.Abs(ground.Y - at.Y) > 0.25f) Faults.Add($"{name}: the ground lies at {ground.Y:0.00}, not at {at.Y}");
        else if (!Navigation.FindPath(_holdout, ground, _path) || _path.Status != PathStatus.Complete) Faults.Add($"{name}: no way leads there");
    }

    private void OpenSky(string name, Vector3 at)
    {
        if (Physics.Ray(at + Vector3.UnitY * 0.3f, Vector3.UnitY, 200f, Combatant.EnvMask, out var hit)) Faults.Add($"{name}: \"{hit.Collider!.Object.Name}\" hangs over it");
        // What comes down would be seen to fall through flat things without a collider, such as sails and nets.
        foreach (var renderer in _renderers)
        {
            var bounds = renderer.Bounds;
            // Counts thin things at least 2 m wide both ways and up to 2,500 square metres, so 50
            // by 50 m counts and 60 by 50 m doesn't. Lifting the point to the underside of the
            // bounds leaves only its X and Z to decide.
            if (bounds.Size is { Y: <= 0.8f, X: >= 2f, Z: >= 2f } size && size.X * size.Z <= 2_500f && bounds.Min.Y > at.Y + 1f && bounds.Contains(at with { Y = bounds.Min.Y }))
                Faults.Add($"{name}: \"{renderer.Object.Name}\" hangs over it");
        }
    }

    /// <summary>Nothing within an upright box over the ground.</summary>
    private void Clear(string name, Vector3 at, float width, float from, float to)
    {
        var found = new Collider[1];
        // Half extents, as the overlap test wants them: width 3.8 from 0.3 to 1.9 gives 1.9, 0.8,
        // 1.9 around a centre 1.1 m up. Starting above zero keeps flat ground out of the box.
        var half = new Vector3(width * 0.5f, (to - from) * 0.5f, width * 0.5f);
        if (Physics.OverlapBox(at + Vector3.UnitY * (from + to) * 0.5f, half, Quaternion.Identity, Combatant.EnvMask, found) > 0) Faults.Add($"{name}: \"{found[0].Object.Name}\" stands in the way");
    }

    /// <summary>
    /// Names the first thing hit on the way from one point to the other; the name is empty when the
    /// line is free.
    /// </summary>
    private static bool Blocked(Vector3 from, Vector3 to, out string what)
    {
        var blocked = Physics.Ray(from, (to - from).Direction(), Vector3.Distance(from, to), Combatant.EnvMask, out var hit);
        what = blocked ? hit.Collider!.Object.Name : "";
        return blocked;
    }
}
