/*
 * Makes the small things on and between houses, for every district of the map. Most methods add
 * shapes to _dress, or to _cloth where shots should pass, and nothing of that is seen until HangUp
 * builds both and puts empty builders in their place. Frames are opened with Push or At and closed
 * with Pop, and every method closes what it opened, because the next one draws into the same
 * builder. RoofTank, Crest and Sail use builders of their own and place their meshes at once. Some
 * fittings also register a solid or a bar with the map, in map coordinates, which an open frame
 * would not move.
 */
namespace Quellor.Content;

/// <summary>What people have put on their houses. Most of a district's becomes one mesh, and its cloth another.</summary>
public sealed partial class Dustline
{
    private static readonly Color Teal = Color.Hex("#46857d"), Rust = Color.Hex("#985539"), Ivory = Color.Hex("#d8ccb0"), Indigo = Color.Hex("#4b5b78"), Saffron = Color.Hex("#bd8b3c"), Bark = Color.Hex("#654a33");

    /// <summary>Shots pass through cloth.</summary>
    private MeshBuilder _dress = new(), _cloth = new();

    /// <summary>Hangs up what was collected since the last time.</summary>
    private void HangUp(string name)
    {
        // An empty builder is skipped, so a district without cloth gets no empty object. Both
        // builders are replaced in any case, and a name covers only what came after the last call.
        if (_dress.VertexCount > 0) _kit.Cladding(name, _dress.Build(name), _kit.Palette.Painted, shadows: true);
        if (_cloth.VertexCount > 0) _kit.Backdrop("Cloth", _cloth.Build("Cloth"), _kit.Palette.Painted, shadows: true);
        (_dress, _cloth) = (new MeshBuilder(), new MeshBuilder());
    }

    /// <summary>Works in the frame of a wall: x runs along it, z away from it, towards whoever looks at it.</summary>
    private MeshBuilder At(Vector3 at, float outwards) => _dress.Push(at, Look.Yaw(outwards));

    /// <summary>Round beam ends under a roof, as far as the wall is long.</summary>
    private void BeamEnds(Vector3 from, Vector3 to, float outwards)
    {
        const float Step = 0.92f;
        var away = Look.Yaw(outwards).Forward();
        // The quotient is cut off, not rounded, and at least two are set: a wall of 5 gives 5.43,
        // so five beams, one in the middle of each fifth.
        var count = Math.Max(2, (int)(Vector3.Distance(from, to) / Step));
        for (var i = 0; i < count; i++)
        {
            var foot = Vector3.Lerp(from, to, (i + 0.5f) / count);
            // Shade and length come from remainders, not from chance, and are the same in each
            // run. Shades go 0.8, 1.1, 1.0, 0.9 and lengths 0.3, 0.4, 0.35, so the pattern repeats
            // only after twelve beams. Each starts 0.02 inside the wall to leave no slit.
            _dress.Painted(Bark.Times(0.8f + 0.1f * (i * 7 % 4))).Cylinder(foot - away * 0.02f, foot + away * (0.3f + 0.05f * (i * 5 % 3)), 0.075f, 7);
        }
    }

    /// <summary>Striped cloth on two arms over a door or a window. They leave the wall above the leaves of a door that stands open.</summary>
    private void Awning(Vector3 at, float outwards, float wide, Color one, Color other)
    {
        const float Deep = 1.45f, Falls = 0.5f, Stripe = 0.34f;
        _cloth.Push(at, Look.Yaw(outwards));
        // Stripes are stretched to fill the width: 2.4 / 0.34 is 7.06, so seven stripes of 0.343.
        var count = Math.Max(2, (int)MathF.Round(wide / Stripe));
        for (var i = 0; i < count; i++)
        {
            float a = wide * ((float)i / count - 0.5f), b = wide * ((i + 1f) / count - 0.5f);
            _cloth.Paint = i % 2 == 0 ? one : other;
            // At right angles to the slope, which runs by (0, -Falls, Deep): the products -Falls *
            // Deep and Deep * Falls cancel out.
            Vector3 up = new Vector3(0f, Deep, Falls).Direction();
            // Laid twice with opposite normals, so that the cloth is lit and seen from above and
            // from below.
            _cloth.Quad(new(a, 0f, 0f), new(b, 0f, 0f), new(b, -Falls, Deep), new(a, -Falls, Deep), up).Quad(new(a, 0f, 0f), new(b, 0f, 0f), new(b, -Falls, Deep), new(a, -Falls, Deep), -up);
            // Every other strip hangs 0.05 lower, which gives the hem its teeth.
            var hem = -Falls - 0.16f - 0.05f * (i % 2);
            _cloth.Quad(new(a, -Falls, Deep), new(b, -Falls, Deep), new(b, hem, Deep), new(a, hem, Deep), Vector3.UnitZ).Quad(new(a, -Falls, Deep), new(b, -Falls, Deep), new(b, hem, Deep), new(a, hem, Deep), -Vector3.UnitZ);
        }

        _cloth.Painted(Color.Hex("#5f5348"));
        foreach (var x in (ReadOnlySpan<float>)[-wide * 0.5f + 0.05f, wide * 0.5f - 0.05f]) _cloth.Cylinder(new Vector3(x, -0.42f, 0.02f), new Vector3(x, -Falls, Deep), 0.02f, 5, caps: false);
        _cloth.Pop();
    }

    /// <summary>A cooler that drips down the wall.</summary>
    private void Cooler(Vector3 at, float outwards)
    {
        // At opens a frame on _dress, and the Pop at the very end of the method closes it. The
        // lines between must use _dress and stay inside.
        At(at, outwards).Painted(Color.Hex("#cfc6b2"), Color.Hex("#f4ecdc")).BevelBox(new Vector3(0f, 0f, 0.22f), new Vector3(0.86f, 0.56f, 0.36f), 0.03f);
        var fan = new Vector3(-0.12f, 0f, 0.4f);
        _dress.Painted(Color.Hex("#33322f")).Cylinder(fan, fan + Vector3.UnitZ * 0.005f, 0.22f, 12).Painted(Color.Hex("#8f8a7d"), Color.Hex("#bdb7a8"));
        // The place along x turns the blades, so that coolers in a row don't all stand alike: x
        // 24.8 gives 768.8 degrees, which is 48.8.
        for (var blade = 0; blade < 4; blade++) _dress.Push(fan + Vector3.UnitZ * 0.012f, Look.Euler(0f, 0f, blade * 90f + at.X * 31f)).Quad(new(0.02f, -0.02f, 0f), new(0.19f, -0.075f, 0.012f), new(0.19f, 0.045f, 0f), new(0.02f, 0.02f, 0f), Vector3.UnitZ).Pop();
        // A guard before it, slats beside it, and a hose that goes back into the wall.
        _dress.Painted(Color.Hex("#dcd4c2"));
        // Bars get shorter away from the middle, 0.44, 0.38 and 0.32, to follow the round fan.
        for (var bar = -2; bar <= 2; bar++) _dress.Box(fan + new Vector3(0f, bar * 0.08f, 0.03f), new Vector3(0.44f - 0.06f * MathF.Abs(bar), 0.012f, 0.008f));
        _dress.Painted(Color.Hex("#a29a88"));
        for (var slat = -3; slat <= 3; slat++) _dress.Box(new Vector3(0.25f, slat * 0.06f, 0.403f), new Vector3(0.2f, 0.02f, 0.008f));
        _dress.Painted(Color.Hex("#8a857a")).Cylinder(new Vector3(0.34f, -0.26f, 0.1f), new Vector3(0.34f, -1.1f, 0.06f), 0.02f, 4, caps: false).Cylinder(new Vector3(0.34f, -1.09f, 0.06f), new Vector3(0.34f, -1.15f, -0.02f), 0.02f, 4, caps: false).Pop();
    }

    /// <summary>A bay of wooden lattice, from which one sees without being seen.</summary>
    private void LatticeBay(Vector3 at, float outwards)
    {
        const float Wide = 1.9f, Tall = 2f, Deep = 0.75f;
        At(at, outwards).Painted(Bark, Color.Hex("#b98d62"));
        _dress.BevelBox(new Vector3(0f, 0.06f, Deep * 0.5f), new Vector3(Wide + 0.16f, 0.14f, Deep + 0.1f), 0.02f).BevelBox(new Vector3(0f, Tall, Deep * 0.5f), new Vector3(Wide + 0.24f, 0.14f, Deep + 0.18f), 0.02f);
        // A dark core behind the lattice. It ends 0.1 before the front bars, so one looks into
        // shadow and not through to the wall.
        _dress.Painted(Color.Hex("#2e231b")).Box(new Vector3(0f, Tall * 0.5f, Deep * 0.5f - 0.05f), new Vector3(Wide - 0.1f, Tall - 0.1f, Deep - 0.1f));
        _dress.Painted(Color.Hex("#8d6846"));
        // Nine bars in steps of 0.2375. The extra 0.01 keeps the last one if the sum of the steps
        // comes out slightly too large.
        for (var x = -Wide * 0.5f; x <= Wide * 0.5f + 0.01f; x += Wide / 8f) _dress.Box(new Vector3(x, Tall * 0.5f, Deep), new Vector3(0.05f, Tall, 0.05f));
        // Set 0.01 further out than the upright bars, so that the crossing faces don't lie in one
        // plane.
        for (var y = 0.2f; y < Tall; y += 0.24f) _dress.Box(new Vector3(0f, y, Deep + 0.01f), new Vector3(Wide, 0.04f, 0.04f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            for (var y = 0.2f; y < Tall; y += 0.24f) _dress.Box(new Vector3(side * Wide * 0.5f, y, Deep * 0.5f), new Vector3(0.05f, 0.04f, Deep));
            _dress.Push(new Vector3(side * Wide * 0.38f, -0.24f, 0.26f), Look.Euler(-42f, 0f)).Box(Vector3.Zero, new Vector3(0.1f, 0.1f, 0.75f)).Pop();
        }

        _dress.Pop();
        // One hangs so low that whoever jumps would have his head in it.
        Vector3 one = at + Vector3.Transform(new Vector3(Wide * -0.5f, 0f, 0f), Look.Yaw(outwards)), other = at + Vector3.Transform(new Vector3(Wide * 0.5f, Tall, Deep), Look.Yaw(outwards));
        // Turning can swap the corners: at yaw 180 the left one has the larger x. Min and Max put
        // them in order again. The box keeps to the map's axes and fits the bay only at quarter
        // turns.
        _kit.Bar(Vector3.Min(one, other), Vector3.Max(one, other));
    }

    private void Rug(Vector3 at, float outwards, Color ground, Color figure)
    {
        const float Wide = 1.3f, Tall = 1.9f;
        // The point given is the rug's middle, not its upper edge. Ground, figure and the ivory
        // centres each lie a little further from the wall, so that none is hidden.
        At(at, outwards).Painted(ground).Box(new Vector3(0f, 0f, 0.03f), new Vector3(Wide, Tall, 0.025f));
        _dress.Painted(figure);
        foreach (var (x, y, w, h) in (ReadOnlySpan<(float, float, float, float)>)[(0f, 0.82f, 1.1f, 0.07f), (0f, -0.82f, 1.1f, 0.07f), (0.52f, 0f, 0.07f, 1.64f), (-0.52f, 0f, 0.07f, 1.64f)]) _dress.Box(new Vector3(x, y, 0.048f), new Vector3(w, h, 0.01f));
        foreach (var y in (ReadOnlySpan<float>)[-0.48f, 0f, 0.48f])
        {
            _dress.Painted(figure).Push(new Vector3(0f, y, 0.048f), Look.Euler(0f, 0f, 45f)).Box(Vector3.Zero, new Vector3(0.3f, 0.3f, 0.01f)).Pop();
            _dress.Painted(Ivory).Push(new Vector3(0f, y, 0.056f), Look.Euler(0f, 0f, 45f)).Box(Vector3.Zero, new Vector3(0.13f, 0.13f, 0.01f)).Pop();
        }

        _dress.Pop();
    }

    /// <summary>A tank on a roof, on four legs.</summary>
    private void RoofTank(Vector3 foot, Color paint)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#6d6354"));
        foreach (var x in (ReadOnlySpan<float>)[-0.42f, 0.42f])
            foreach (var z in (ReadOnlySpan<float>)[-0.42f, 0.42f]) shape.Box(new Vector3(x, 0.35f, z), new Vector3(0.07f, 0.7f, 0.07f));
        // Pairs of radius and height, turned around the upright axis. The outline begins and ends
        // at radius 0, which closes the tank below and above, and it starts at 0.7, where the legs
        // end.
        shape.Painted(paint).Lathe([new(0f, 0.7f), new(0.62f, 0.7f), new(0.66f, 0.8f), new(0.62f, 1.2f), new(0.66f, 1.25f), new(0.62f, 1.75f), new(0.3f, 2f), new(0f, 2.05f)], 12);
        // Not with the fittings of its house, which sound like a wall.
        _kit.PutMachine("Metal roof tank", shape.Build("Roof tank"), foot);
    }

    private void Dish(Vector3 foot, float yaw)
    {
        _dress.Push(foot, Look.Yaw(yaw)).Painted(Color.Hex("#7d776c")).Cylinder(Vector3.Zero, new Vector3(0f, 0.83f, 0f), 0.03f, 5);
        // The outline runs outwards along one face and back along the other, so the bowl has a
        // thickness and can be seen from both sides. Tilting happens in a second frame at the top
        // of the mast, hence two Pops.
        _dress.Push(new Vector3(0f, 0.85f, 0f), Look.Euler(48f, 0f)).Painted(Color.Hex("#ddd5c4")).Lathe([new(0f, 0f), new(0.35f, 0.05f), new(0.55f, 0.16f), new(0.54f, 0.19f), new(0.34f, 0.08f), new(0f, 0.03f)], 14).Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, 0.5f, 0f), 0.012f, 4).Pop().Pop();
        _kit.Bar(foot - new Vector3(0.4f, 0f, 0.4f), foot + new Vector3(0.4f, 1.9f, 0.4f));
    }

    private void Jar(Vector3 foot, float size, Color clay)
    {
        // The solid is scaled by size just as the shape is. It is a little narrower than the
        // belly, 0.28 against 0.32.
        new Piece("Stone jar").Solid(foot - new Vector3(0.28f, 0f, 0.28f) * size, foot + new Vector3(0.28f, 0.86f, 0.28f) * size).Stand(_kit.Root);
        // The outline goes over the rim and down inside to a floor at 0.7, so one can look into
        // the neck. The underside is open and has to stand on something.
        _dress.Push(foot, scale: new Vector3(size)).Painted(clay).Lathe([new(0.16f, 0f), new(0.3f, 0.3f), new(0.32f, 0.5f), new(0.17f, 0.74f), new(0.15f, 0.8f), new(0.2f, 0.86f), new(0.14f, 0.86f), new(0.12f, 0.7f), new(0f, 0.7f)], 12).Pop();
    }

    private void Pole(Vector3 foot, float high, float radius)
    {
        var half = new Vector3(radius, 0f, radius);
        // Solid and drawing both take the foot in map coordinates, so no frame may be open on
        // _dress, or the two would part.
        new Piece("Wood pole").Solid(foot - half, foot + half + Vector3.UnitY * high).Stand(_kit.Root);
        _dress.Painted(Bark).Cylinder(foot, foot + Vector3.UnitY * high, radius, 6);
    }

    /// <summary>Shirts and sheets on a line.</summary>
    private void Laundry(Vector3 from, Vector3 to)
    {
        var along = (to - from).Direction();
        var yaw = Look.YawOf(along);
        Color[] cloths = [Ivory, Teal, Rust, Indigo, Ivory, Saffron];
        var length = Vector3.Distance(from, to);
        _cloth.Painted(Color.Hex("#4a443c")).Cylinder(from, to, 0.012f, 3, caps: false);
        // Pieces hang 0.78 apart and stay clear of both ends: a line of 5 carries five, from 0.6
        // to 3.72, and one of 1.4 or less carries none. The counter is a float only because it is
        // declared together with the distance, and is cast back to pick a colour.
        for (float at = 0.6f, i = 0; at < length - 0.8f; at += 0.78f, i++)
        {
            // Heights go 0.42, 0.76, 0.65, 0.53 and start over. The widest piece is 0.56, less
            // than the step, so neighbours never touch.
            float tall = 0.42f + 0.34f * (i * 3 % 4) / 3f, wide = 0.4f + 0.16f * (i % 2);
            _cloth.Painted(cloths[(int)i % cloths.Length]).Push(from + along * at, Look.Yaw(yaw)).Push(Vector3.Zero, Look.Euler(0f, 0f, 9f)).Box(new Vector3(0f, -tall * 0.5f, 0f), new Vector3(0.02f, tall, wide)).Pop().Pop();
        }
    }

    /// <summary>Stepped battlements along the top of four walls, of the same clay.</summary>
    private void Crest((float From, float To) x, (float From, float To) z, float top, Material clay)
    {
        const float Step = 1.5f, Thick = 0.24f;
        var shape = new MeshBuilder();
        // Rows lie half their thickness inside the outline, so their outer faces are flush with
        // it.
        foreach (var (from, to, alongX) in (ReadOnlySpan<(Vector3, Vector3, bool)>)
                 [
                     (new(x.From, top, z.From + Thick * 0.5f), new(x.To, top, z.From + Thick * 0.5f), true), (new(x.From, top, z.To - Thick * 0.5f), new(x.To, top, z.To - Thick * 0.5f), true),
                     (new(x.From + Thick * 0.5f, top, z.From), new(x.From + Thick * 0.5f, top, z.To), false), (new(x.To - Thick * 0.5f, top, z.From), new(x.To - Thick * 0.5f, top, z.To), false),
                 ])
        {
            Vector3 Along(float wide, float tall) => alongX ? new Vector3(wide, tall, Thick) : new Vector3(Thick, tall, wide);
            var length = Vector3.Distance(from, to);
            // The strip below the battlements. Along z it is shortened by the thickness at both
            // ends, because the rows along x already fill the corners.
            shape.Painted(new Color(0.88f, 0.86f, 0.82f)).Box((from + to) * 0.5f + Vector3.UnitY * 0.1f, Along(alongX ? length : length - Thick * 2f, 0.2f));
            var count = Math.Max(2, (int)MathF.Round(length / Step));
            // Which ones have crumbled depends on place and length alone. The kiosk's row of 6.4
            // gets four, and i = 3 gives (21 + 6) % 9 = 0, so its last one has a single step.
            for (var i = 0; i < count; i++)
            {
                // Some have crumbled.
                var steps = (i * 7 + (int)length) % 9 == 0 ? 1 : 3;
                var foot = Vector3.Lerp(from, to, (i + 0.5f) / count) + Vector3.UnitY * 0.2f;
                // Steps are 0.86, 0.57 and 0.28 wide and 0.2 high each, so a whole battlement ends
                // 0.8 above the wall.
                for (var step = 0; step < steps; step++) shape.Painted(new Color(0.9f, 0.88f, 0.84f).Times(0.94f + 0.03f * step)).Box(foot + Vector3.UnitY * (0.1f + step * 0.2f), Along(0.86f - step * 0.29f, 0.2f));
            }
        }

        var mesh = shape.Build("Crest");
        // The points are already in map coordinates, hence the place zero. The collider follows
        // the mesh itself, because a convex one would fill the gaps between the battlements.
        _kit.Put("Stone crest", mesh, clay, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
    }

    /// <summary>Cloth over the street that throws shade, between four hooks. It hangs through in the middle.</summary>
    /// <param name="rope">How far ropes lead on from its corners; none where it is tied to poles.</param>
    private void Sail(Color paint, Vector3 a, Vector3 b, Vector3 c, Vector3 d, float sag, float rope = 0f)
    {
        const int Fields = 7;
        var shape = new MeshBuilder { Paint = paint };
        for (var i = 0; i < Fields; i++)
            for (var k = 0; k < Fields; k++)
            {
                // The hooks must be given in order around the edge, or the cloth crosses itself.
                // Either direction will do, since a normal that points down is flipped below.
                Vector3 p = Point(i, k), q = Point(i + 1, k), r = Point(i + 1, k + 1), s = Point(i, k + 1), up = Vector3.Cross(s - p, q - p).Direction();
                shape.Paint = paint.Times(0.9f + 0.1f * Noise.At(i * 0.9f + a.X, k * 0.5f));
                shape.Quad(p, q, r, s, up.Y < 0f ? -up : up);
            }

        // The wind moves it, but not its hooks.
        Vector3[] hooks = [a, b, c, d];
        // Alpha says how firmly a point is held: 1 at a hook, falling to 0.6 at a distance of 1
        // from the nearest one, and no lower.
        shape.Repaint((at, _, color) => color.WithAlpha(1f - 0.4f * Math.Min(1f, hooks.Min(hook => Vector3.Distance(at, hook)))));
        _kit.Backdrop("Sun sail", shape.Build("Sun sail"), Canvas, shadows: true);
        // Each rope leads on from its corner, straight away from the opposite one.
        if (rope > 0f) _kit.Wires(0.02f, (a, a + (a - c).Direction() * rope, 0f), (b, b + (b - d).Direction() * rope, 0f), (c, c + (c - a).Direction() * rope, 0f), (d, d + (d - b).Direction() * rope, 0f));

        Vector3 Point(int i, int k)
        {
            float u = (float)i / Fields, v = (float)k / Fields;
            var flat = Vector3.Lerp(Vector3.Lerp(a, b, u), Vector3.Lerp(d, c, u), v);
            // Edges run in a little between the hooks, as stretched cloth does.
            var middle = (a + b + c + d) * 0.25f;
            // Zero at the four hooks and 0.1 in the middle of an edge, which is drawn in by a
            // tenth of its way to the centre. Only x and z are pulled; the height comes from the
            // sag.
            var slack = 4f * u * (1f - u) * 0.1f + 4f * v * (1f - v) * 0.1f;
            // The first term is 0 along the edges and 1 in the centre, the second lets edges hang
            // too. An edge sinks by 0.4 * sag at its middle and the centre by 1.8 * sag, so
            // measure headroom with that and not with sag alone.
            return Vector3.Lerp(flat, middle with { Y = flat.Y }, slack) - Vector3.UnitY * (sag * 16f * u * (1f - u) * v * (1f - v) + sag * 0.4f * (u * (1f - u) + v * (1f - v)) * 4f);
        }
    }

    /// <summary>
    /// Made at first use and then shared by all flags and sails, so a change here shows on both.
    /// Being two-sided, it lets them lay each field once, where Awning has to lay it twice.
    /// </summary>
    private static Material Canvas => field ??= new Material("Cloth sail") { Texture = Surfaces.Cloth().Texture, Tiling = new Vector4(0.5f, 0.5f, 0f, 0f), Smoothness = 0.05f, TwoSided = true, Effect = SurfaceEffects.Sway, ["wind"] = new Vector4(-0.9f, -0.35f, 0.16f, 2.4f) };
}
