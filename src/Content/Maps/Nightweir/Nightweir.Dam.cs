/*
 * Builds the dam and the basin at its foot by handing shapes, ranges and materials to _kit.
 * BuildDam sets up the wall with its relief and walkway, the slopes at both ends, the lake and the
 * valve deck, then calls Spillway, which hangs the chute on the same face. BuildBasin is a
 * separate step that lays the bed, sides, water, parapets and bridges. They meet only through
 * shared coordinates: East places everything on the dam face, Deep is the common bottom, and Water
 * is both where the chute ends and where the basin surface lies.
 */
namespace Quellor.Content;

/// <summary>The dam, its spillway, and the basin that tames the water.</summary>
public sealed partial class Nightweir
{
    /// <summary>
    /// Crest is the top of the dam block, and walkway, rails, lamps, buttresses and end pieces are
    /// all measured from it. The chute's top at 24.4 and the valve deck at 9 are fixed numbers that
    /// do not follow it.
    /// </summary>
    private const float Crest = 27f, Lake = 25f;

    /// <summary>Water that slides down over smooth concrete: dark and whole at the crest, then in white strands that break up.</summary>
    private static readonly SurfaceEffect Torrent = new("torrent", """
        // Farther out, noise is the same everywhere, and the strands would stand still.
        vec2 run = vec2(at.z * 1.1, mod(at.y * 0.34 + seconds * 5.2 + 1.6 * _NightweirDownpour.y, 2000.0));
        float strand = noise(run) * 0.55 + noise(run * vec2(2.7, 2.1) + 7.0) * 0.3 + noise(run * vec2(6.1, 3.7)) * 0.15;
        float foam = smoothstep(0.3, 0.68, strand) * (1.0 - smoothstep(16.0, 24.0, at.y));
        s.color = mix(vec3(0.05, 0.075, 0.08), vec3(0.62, 0.7, 0.72), foam);
        s.glow += vec3(0.05, 0.065, 0.07) * foam;
        s.normal = normalize(s.normal + vec3(0.0, strand - 0.5, noise(run * 1.7) - 0.5) * 0.9);
        s.smoothness = 0.5;
        """, ("_NightweirDownpour", default));

    private void BuildDam()
    {
        _kit.Group("Upstream");
        var face = Surfaces.Concrete("#a2a7a3");
        // The last tuple uses the same x, z, y order as the block itself. Its z range, 24.4 to
        // 27.6, lies between the buttresses at 20.5 and 31, so neither stands in front of it.
        _kit.Block("Concrete dam", (East, East + 0.3f), (South - 2f, North + 2f), (Deep, Crest), face, ((East - 1f, East + 1f), (24.4f, 27.6f), (-0.03f, 3f)));
        // Buttresses, lifts of the casting, drains, and the walk along the crest with its lamps.
        var relief = new MeshBuilder().Painted(new Color(0.86f, 0.87f, 0.85f), Color.White);
        // With Crest at 27 each buttress is centred at 16 and 22 high, so it spans 5 to 27; the
        // tilted foot, centred at 4.4, overlaps its lower end. The gap between -28.4 and -12.6
        // leaves room for the chute and its walls.
        foreach (var z in (ReadOnlySpan<float>)[-38f, -28.4f, -12.6f, 0.5f, 12.5f, 20.5f, 31f, 39f]) relief.BevelBox(new Vector3(East - 0.05f, (Crest + 5f) * 0.5f, z), new Vector3(0.5f, Crest - 5f, 1.5f), 0.08f).Push(new Vector3(East + 0.1f, 4.4f, z), Look.Euler(0f, 0f, 12f)).BevelBox(Vector3.Zero, new Vector3(0.4f, 1.6f, 1.5f), 0.06f).Pop();
        for (var y = 6.5f; y < Crest; y += 4f) relief.Box(new Vector3(East - 0.02f, y, -2f), new Vector3(0.08f, 0.12f, 84f));
        relief.BevelBox(new Vector3(East - 0.5f, Crest + 0.3f, -2f), new Vector3(2.6f, 0.6f, 88f), 0.08f);
        for (var z = -43f; z < 40f; z += 3f) relief.BevelBox(new Vector3(East - 1.6f, Crest + 1.1f, z), new Vector3(0.14f, 1.1f, 0.14f), 0.02f);
        relief.Box(new Vector3(East - 1.6f, Crest + 1.62f, -2f), new Vector3(0.12f, 0.1f, 86f));
        foreach (var z in (ReadOnlySpan<float>)[-34f, 4f, 30f])
        {
            relief.Cylinder(new Vector3(East, Crest + 0.5f, z), new Vector3(East, Crest + 1.9f, z), 0.05f, 5, caps: false);
            _kit.Beacon(new Vector3(East, Crest + 2f, z));
        }

        _kit.Cladding("Dam relief", relief.Build("Dam relief"), face, shadows: true);
        // Over the rock on both sides it goes on into the slopes.
        var ends = new MeshBuilder();
        // A centre 13 out with a width of 22 makes each end start exactly where the main block
        // stops, at North + 2 and South - 2. Change these numbers together, or a gap or overlap
        // appears.
        foreach (var z in (ReadOnlySpan<float>)[North + 13f, South - 13f])
        {
            ends.Painted(new Color(0.77f, 0.77f, 0.77f)).Box(new Vector3(East + 0.15f, (Crest + 9f) * 0.5f, z), new Vector3(0.3f, Crest - 9f, 22f));
            ends.Painted(new Color(0.86f, 0.87f, 0.85f), Color.White).BevelBox(new Vector3(East - 0.5f, Crest + 0.3f, z), new Vector3(2.6f, 0.6f, 22f), 0.08f).Box(new Vector3(East - 1.6f, Crest + 1.62f, z), new Vector3(0.12f, 0.1f, 24f));
            for (var at = -12f; at < 12f; at += 3f) ends.BevelBox(new Vector3(East - 1.6f, Crest + 1.1f, z + at), new Vector3(0.14f, 1.1f, 0.14f), 0.02f);
        }

        _kit.Backdrop("Dam ends", ends.Build("Dam ends"), face);
        // Seen from the air only.
        _kit.Backdrop("Lake", MapKit.Field("Lake", (East + 0.3f, Sides.To), (-67f, 62f), Lake, 16f, static (_, _) => Color.White), new Material("Water") { Color = Color.Hex("#26393c"), Smoothness = 0.9f, Effect = SurfaceEffects.Water, ["waterFlow"] = new Vector4(0.06f, 0.02f, 0.7f, 0.3f) });
        // At East - 0.42 the sign lies 0.12 in front of the buttress faces, which reach East -
        // 0.3.
        _kit.Sign("NIGHTWEIR", new Vector3(East - 0.42f, 22f, 26f), 90f, 2.4f, Color.Hex("#cfe2e2"));

        // Deck and stair share numbers: the x span 46.5 to 49.3, the edge at z -5 and the height
        // 9. Move one and the other must follow, as must the box given to Costly, which encloses
        // both.
        _kit.Gallery("Metal valve deck", (44.8f, East), (-13.5f, -5f), (0f, 9f), "W, N 46.5..49.3, S");
        _kit.Stairs("Metal dam stair", (46.5f, 49.3f), (-5f, 11f), 9f, towards: 180f, _kit.Palette.Steel, rails: "WE");
        _kit.Costly(new Vector3(44.8f, 0.3f, -13.5f), new Vector3(49.6f, 10.5f, 11f));
        var valves = new MeshBuilder();
        foreach (var z in (ReadOnlySpan<float>)[-12.4f, -6.4f])
        {
            valves.Painted(Teal, TealEdge).Cylinder(new Vector3(49.6f, 10.1f, z), new Vector3(48.9f, 10.1f, z), 0.62f, 14).Cylinder(new Vector3(48.95f, 10.1f, z), new Vector3(48.7f, 10.1f, z), 0.05f, 6).Painted(Color.Hex("#a8402f"), Color.Hex("#d98a78"));
            // The quarter turn lays the wheel's axis along x, in line with its shaft. The profile
            // returns to its first point, giving a closed ring, and the crossed spokes reach 0.35
            // to bite into its inner radius of 0.34.
            valves.Push(new Vector3(48.74f, 10.1f, z), Look.Euler(0f, 0f, 90f)).Lathe([new(0.34f, -0.03f), new(0.42f, 0f), new(0.34f, 0.03f), new(0.34f, -0.03f)], 16).Box(Vector3.Zero, new Vector3(0.7f, 0.03f, 0.05f)).Box(Vector3.Zero, new Vector3(0.05f, 0.03f, 0.7f)).Pop();
            new Piece("Metal valve").Solid(new Vector3(48.7f, 9.5f, z - 0.6f), new Vector3(East, 10.7f, z + 0.6f)).Stand(_kit.Root);
        }

        _kit.Backdrop("Valves", valves.Build("Valves"), _kit.Palette.Painted, shadows: true);
        Spillway();
    }

    /// <summary>A chute on the face of the dam, between two training walls.</summary>
    private void Spillway()
    {
        const float From = -25.5f, To = -16f;
        // Points run from the top outwards and down, starting 0.02 in front of the dam and ending
        // 0.05 above the basin water. Water, side walls and slot are all derived from them.
        ReadOnlySpan<Vector2> profile = [new(East - 0.02f, 24.4f), new(East - 0.35f, 21f), new(East - 1f, 14f), new(East - 1.9f, 7f), new(East - 3.1f, 1.6f), new(East - 4.6f, -1.8f), new(East - 6.6f, Water + 0.05f)];
        MeshBuilder water = new(), walls = new MeshBuilder().Painted(new Color(0.8f, 0.81f, 0.79f), Color.White);
        for (var i = 1; i < profile.Length; i++)
        {
            var (a, b) = (profile[i - 1], profile[i]);
            // Perpendicular to the segment: from (East - 0.35, 21) to (East - 1, 14) it is (-7,
            // 0.65) before scaling, away from the dam and slightly up. A segment that rose would
            // give a positive X, hence the flip below.
            var normal = new Vector3(b.Y - a.Y, a.X - b.X, 0f).Direction();
            // The width of 9.5 makes five strips of 1.9. The 0.1 margin stops rounding in the
            // summed z from adding a sixth.
            for (var z = From; z < To - 0.1f; z += 1.9f) water.Quad(new(a.X, a.Y, z), new(a.X, a.Y, z + 1.9f), new(b.X, b.Y, z + 1.9f), new(b.X, b.Y, z), normal.X > 0f ? -normal : normal);
            foreach (var z in (ReadOnlySpan<float>)[From - 0.25f, To + 0.25f])
            {
                var middle = new Vector3((a.X + b.X) * 0.5f, (a.Y + b.Y) * 0.5f, z);
                // The extra 0.2 makes neighbouring boxes overlap at the bends. Half the thickness
                // of 0.5 equals the 0.25 offset in z, so the inner faces sit at the edges of the
                // water.
                walls.Push(middle, Look.Euler(0f, 0f, MathF.Atan2(b.Y - a.Y, b.X - a.X) * Maths.RadiansToDegrees)).Box(Vector3.Zero, new Vector3(Vector2.Distance(a, b) + 0.2f, 1.7f, 0.5f)).Pop();
            }
        }

        // Whoever stands beside the dam would look behind the water.
        foreach (var z in (ReadOnlySpan<float>)[From - 0.25f, To + 0.25f]) walls.Push(new Vector3(0f, 0f, z - 0.23f)).Extrude([.. profile, new(East + 0.1f, Deep), new(East + 0.1f, profile[0].Y)], 0.46f).Pop();
        // The slot that the water comes from.
        walls.Painted(new Color(0.04f, 0.05f, 0.05f)).Box(new Vector3(East - 0.01f, profile[0].Y + 0.7f, (From + To) * 0.5f), new Vector3(0.06f, 1.5f, To - From));
        // Torrent lets foam through by height: none from 24 up, half at 20, all from 16 down. A
        // profile with other heights needs those bounds changed too.
        _kit.Cladding("Chute water", water.Build("Chute water"), new Material("Water chute") { Effect = Torrent, TwoSided = true });
        _kit.Cladding("Chute walls", walls.Build("Chute walls"), _kit.Palette.Concrete, shadows: true);
    }

    private void BuildBasin()
    {
        _kit.Group("Basin");
        var concrete = Surfaces.Concrete("#8d938f");
        _kit.Backdrop("Basin bed", MapKit.Field("Basin bed", BasinX, BasinZ, Deep, 6f, static (_, _) => Color.White.Times(0.5f)), concrete);
        _kit.Block("Concrete basin side", (BasinX.From, BasinX.To), (BasinZ.From, BasinZ.From + 0.3f), (Deep, -0.02f), concrete);
        _kit.Block("Concrete basin side", (BasinX.From, BasinX.To), (BasinZ.To - 0.3f, BasinZ.To), (Deep, -0.02f), concrete);
        // Shortened by 0.3 at both ends so that it fits between the two long sides without
        // overlapping them.
        _kit.Block("Concrete basin side", (BasinX.From, BasinX.From + 0.3f), (BasinZ.From + 0.3f, BasinZ.To - 0.3f), (Deep, -0.02f), concrete);
        // The tint grows with x towards the chute: plain white up to 34, twice that at 40, three
        // times from 46 on.
        _kit.Backdrop("Basin water", MapKit.Field("Basin water", BasinX, BasinZ, Water, 4f, static (x, _) => Color.Lerp(Color.White, new Color(3f, 3f, 3f), Maths.Clamp01((x - 34f) / 12f))), new Material("Water") { Color = Color.Hex("#26393c"), Smoothness = 0.9f, Effect = SurfaceEffects.Water, ["waterFlow"] = new Vector4(1.6f, -0.1f, 1.1f, 0.7f) });
        // The solid's top lies 0.3 below the drawn surface, not at the bed.
        new Piece("Water basin").Solid(new Vector3(BasinX.From, Deep - 0.5f, BasinZ.From), new Vector3(BasinX.To, Water - 0.3f, BasinZ.To)).Stand(_kit.Root);
        // The gaps, 10 to 13 and 40 to 42.5, are the x spans of the two bridges below; keep them
        // equal or a parapet blocks a crossing.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-2f, 10f), (13f, 40f), (42.5f, East)])
        {
            _kit.Block("Concrete parapet", (from, to), (-14.5f, -14.1f), 1.1f, _kit.Palette.Concrete);
            _kit.Block("Concrete parapet", (from, to), (-27.4f, -27f), 1.1f, _kit.Palette.Concrete);
            // Spots start 2 in and stop 1 short of the end: the span from -2 to 10 gets x 0 and
            // 4.5. Both rows stand 0.7 outside their parapet and face the basin.
            for (var x = from + 2f; x < to - 1f; x += 4.5f)
            {
                _kit.CoverSpot(new Vector3(x, 0f, -13.4f), -Vector3.UnitZ, low: true);
                _kit.CoverSpot(new Vector3(x, 0f, -28.1f), Vector3.UnitZ, low: true);
            }
        }

        _kit.Block("Concrete parapet", (-2.4f, -2f), (-27.4f, -14.1f), 1.1f, _kit.Palette.Concrete);
        _kit.Gallery("Metal foot bridge", (10f, 13f), (-26.98f, -14.52f), (Deep, 0f), "W, E");
        _kit.Gallery("Metal service bridge", (40f, 42.5f), (-26.98f, -14.52f), (Deep, 0f), "W, E");
        // Two culverts swallow what has calmed down.
        var mouths = new MeshBuilder();
        // The openings are dark panels laid on the front of each frame at x -1.45, not holes.
        foreach (var z in (ReadOnlySpan<float>)[-23.6f, -18f]) mouths.Painted(new Color(0.7f, 0.72f, 0.7f), Color.White).BevelBox(new Vector3(-1.6f, -1.9f, z), new Vector3(0.3f, 3.2f, 3.6f), 0.06f).Painted(new Color(0.04f, 0.05f, 0.05f)).Box(new Vector3(-1.44f, -2.2f, z), new Vector3(0.02f, 2.4f, 2.8f));
        _kit.Cladding("Culverts", mouths.Build("Culverts"), _kit.Palette.Concrete);
    }
}
