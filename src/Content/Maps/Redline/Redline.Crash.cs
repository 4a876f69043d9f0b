/*
 * Builds the wrecked transport: hold, nose, tail, two wings, a torn-off engine with its fire, and
 * scattered debris. BuildCrash runs the steps. The hull parts share one axis along x, set by HullY
 * and HullZ; Skin wraps a torn tube around it and OnHull turns an angle into a point on it. What
 * one collides with is a set of upright boxes placed by hand beside the visible shape, so the two
 * must be changed together. Scorched recolours each finished shape by position, and therefore
 * comes after all of its painting.
 */
namespace Quellor.Content;

/// <summary>The transport that came down in the infield: its hold lies open at both ends, and one walks through it.</summary>
public sealed partial class Redline
{
    /// <summary>
    /// The axis is lower than the radius, 1.75 against 2.1, so the belly lies 0.35 in the ground.
    /// </summary>
    private const float HullZ = -16.4f, HullY = 1.75f, HullRadius = 2.1f;

    /// <summary>
    /// RedPaint and Dark also colour the tower, so a change here shows there too.
    /// </summary>
    private static readonly Color HullPaint = Color.Hex("#aeb3b1"), HullEdge = Color.Hex("#e6e9e6"), RedPaint = Color.Hex("#a8332a"), Dark = Color.Hex("#26282a");

    private void BuildCrash()
    {
        _kit.Group("Wreck");
        Hold();
        Nose();
        Tail();
        var parts = new Piece("Wing_Metal");
        // One box for each wing. They stay square to the axes although the wings are turned and
        // tilted, so they fit only roughly.
        parts.Solid(new Vector3(7.5f, 0f, -13.45f), new Vector3(11.5f, 1f, -8.5f)).Solid(new Vector3(7f, 0f, -23.2f), new Vector3(11f, 0.9f, -18.6f));
        Wing(parts.Shape, new Vector3(9.5f, 0.86f, -11f), 8f, 5.2f, 4f);
        Wing(parts.Shape, new Vector3(9f, 0.75f, -20.9f), 174f, 4.6f, 4f);
        parts.Shape.Repaint(Scorched);
        parts.StandAsSeen(_kit.Root, _kit.Palette.Plates);

        // The solid is three boxes, each 0.85 further along x and 0.4 further along z than the
        // last: a staircase that follows the slanted engine.
        var engine = new Piece("Engine_Metal");
        // It lies aslant.
        foreach (var (from, south) in (ReadOnlySpan<(float, float)>)[(21f, -11.9f), (21.85f, -11.5f), (22.7f, -11.1f)]) engine.Solid(new Vector3(from, 0f, south), new Vector3(from + 0.85f, 1.2f, south + 1.55f));
        // It lies on its belly; the blades that came down first are in the ground.
        engine.Shape.Push(new Vector3(22.2f, 0.48f, -10.8f), Look.Euler(-3f, 62f));
        Nacelle(engine.Shape);
        engine.Shape.Pop().Repaint(Scorched);
        engine.StandAsSeen(_kit.Root, _kit.Palette.Plates);
        // The fire burns at the engine's own x and z, and has to move with it.
        BarrelFire.Build(new Vector3(22.2f, 0.33f, -10.8f), soot: 0.5f);
        Debris();
    }

    /// <summary>The middle of the hull: a skin with ribs, torn at both ends, with a door towards the north.</summary>
    private void Hold()
    {
        const float From = 2f, To = 12.2f, DoorFrom = 4f, DoorTo = 6f;
        var hold = new Piece("Fuselage_Metal");
        // South wall and roof first, then the north wall in two lengths on either side of the
        // door, then the lintel. Both ends get no box, which is what lets one walk through; the
        // lintel leaves 2.5 of headroom.
        hold.Solid(new Vector3(From, 0f, HullZ - 2.1f), new Vector3(To, 3.4f, HullZ - 1.75f)).Solid(new Vector3(From, 3.3f, HullZ - 1.8f), new Vector3(To, 3.9f, HullZ + 1.8f));
        hold.Solid(new Vector3(From, 0f, HullZ + 1.75f), new Vector3(DoorFrom, 3.4f, HullZ + 2.1f)).Solid(new Vector3(DoorTo, 0f, HullZ + 1.75f), new Vector3(To, 3.4f, HullZ + 2.1f));
        hold.Solid(new Vector3(DoorFrom, 2.5f, HullZ + 1.7f), new Vector3(DoorTo, 3.4f, HullZ + 2.05f));
        // Skin tests the middle of each panel, so the hole snaps to the panel grid: x from 4.04 to
        // 6.08 and turns from 60 to 140 degrees. The solid door runs from 4 to 6.
        Skin(hold.Shape, From, To, static _ => HullRadius, static (x, turn) => x is > DoorFrom and < DoorTo && turn is > 50f and < 140f);
        hold.Shape.Painted(Color.Hex("#6f7660"), Color.Hex("#a3aa90"));
        // Ribs run from -120 to 120 degrees in pieces of 20, just inside the skin. Those that fall
        // within the door, at 4.1 and 5.4, end at 40 degrees on the north side so that none
        // crosses the opening.
        for (var x = From + 0.8f; x < To - 0.3f; x += 1.3f)
            for (var turn = -120f; turn < 118f; turn += 20f)
                if (x is < DoorFrom or > DoorTo || turn is < 40f or > 120f) hold.Shape.Cylinder(OnHull(x, turn, HullRadius - 0.16f), OnHull(x, turn + 20f, HullRadius - 0.16f), 0.055f, 4, caps: false);
        hold.Shape.Painted(Color.Hex("#5b564c")).Box(new Vector3((From + To) * 0.5f, 0.02f, HullZ), new Vector3(To - From - 0.5f, 0.05f, 2.3f));
        // Seats of cloth along the wall, and what was lashed down.
        hold.Shape.Painted(RedPaint.Times(0.8f));
        for (var x = 6.6f; x < 11.4f; x += 0.7f) hold.Shape.BevelBox(new Vector3(x, 0.5f, HullZ - 1.38f), new Vector3(0.58f, 0.06f, 0.45f), 0.02f).BevelBox(new Vector3(x, 0.95f, HullZ - 1.66f), new Vector3(0.58f, 0.8f, 0.05f), 0.02f);
        hold.Shape.Repaint(Scorched);
        hold.StandAsSeen(_kit.Root, _kit.Palette.Plates);
        _kit.PutSolid("Crate", Props.Crate(), _kit.Palette.Wood, new Vector3(3.4f, 0f, HullZ - 0.66f), 3f);
    }

    private void Nose()
    {
        var nose = new Piece("Fuselage_Metal");
        // Round below and above, and ever narrower.
        const float Middle = HullZ + 0.3f;
        // Up to x = 17.8 a tall narrow box and a low wide one overlap to stand in for a round
        // section; two smaller boxes follow the taper.
        foreach (var (from, to, half, low, high) in (ReadOnlySpan<(float, float, float, float, float)>)[(14.45f, 17.8f, 1.45f, 0f, 3.5f), (14.45f, 17.8f, 2f, 0.6f, 2.7f), (17.8f, 19f, 1.55f, 0.3f, 3f), (19f, 19.75f, 0.95f, 0.6f, 2.6f)])
            nose.Solid(new Vector3(from, low, Middle - half), new Vector3(to, high, Middle + half));
        var shape = nose.Shape;
        // From here x counts from the nose's own torn end, world 14.3. The shift of 0.3 along z is
        // the same as in Middle, so shape and solids stay aligned.
        shape.Push(new Vector3(14.3f, -0.15f, 0.3f), Look.Euler(0f, 0f));
        // The opening over the top, 120 degrees wide, is the windscreen.
        Skin(shape, 0f, 5.6f, Round, static (x, turn) => x is > 2.7f and < 4.2f && MathF.Abs(turn) < 58f);
        // Its tip is the cover of the radar.
        shape.Painted(Dark, Color.Hex("#6f767a")).Ellipsoid(new Vector3(5.6f, HullY, HullZ), new Vector3(0.22f, 0.37f, 0.37f), 12);
        // What is left of the window frames, and the bulkhead behind the hold.
        foreach (var turn in (ReadOnlySpan<float>)[-50f, -25f, 0f, 25f, 50f]) shape.Tube([.. new[] { 2.45f, 3.3f, 4.2f }.Select(x => OnHull(x, turn, Round(x) - 0.08f))], 0.05f, 4);
        for (var turn = -60f; turn < 59f; turn += 20f) shape.Cylinder(OnHull(3.3f, turn, Round(3.3f) - 0.08f), OnHull(3.3f, turn + 20f, Round(3.3f) - 0.08f), 0.045f, 4, caps: false);
        shape.Painted(Color.Hex("#6f7660")).Cylinder(new Vector3(0.5f, HullY, HullZ), new Vector3(0.6f, HullY, HullZ), HullRadius - 0.05f, 18);
        shape.Pop().Repaint(Scorched);
        nose.StandAsSeen(_kit.Root, _kit.Palette.Plates);
        // Height 1.6 is the sunken nose's axis, 1.75 - 0.15. The flat panel facing north lies 2.1
        // * cos 10° = 2.07 from that axis, or 2.37 from HullZ, so the sign floats about 0.02 in
        // front of it.
        _kit.Sign("71", new Vector3(15.9f, 1.6f, HullZ + 2.39f), 180f, 0.66f, RedPaint);

        // Full radius up to x = 2.2, then a quarter ellipse. At 5.6 about 0.36 is left, which the
        // tip's 0.37 covers. The floor of 0.01 keeps the root from a negative number past 5.65.
        static float Round(float x) => HullRadius * MathF.Sqrt(Math.Max(0.01f, 1f - MathF.Pow(Math.Max(0f, x - 2.2f) / 3.45f, 2f)));
    }

    /// <summary>The fin still stands, with the red flash that all of them wear: one sees it from everywhere.</summary>
    private void Tail()
    {
        var tail = new Piece("Tail_Metal");
        // One sees and shoots through the hull, but nobody gets in.
        const float From = -2.7f, To = 0.1f, Inner = 1.4f, Outer = 1.7f, Low = 0.5f, High = 2.9f;
        tail.Solid(new Vector3(From, 0f, HullZ - 1.2f), new Vector3(To, Low, HullZ + 1.2f)).Solid(new Vector3(From, High, HullZ - 1.2f), new Vector3(To, 3.5f, HullZ + 1.2f));
        tail.Solid(new Vector3(From, Low, HullZ - Outer), new Vector3(To, High, HullZ - Inner)).Solid(new Vector3(From, Low, HullZ + Inner), new Vector3(To, High, HullZ + Outer));
        // The four boxes leave a hollow through the middle; this covers the whole outline, hollow
        // included, and is what keeps people out.
        _kit.Bar(new Vector3(From, 0f, HullZ - Outer), new Vector3(To, 3.5f, HullZ + Outer));
        tail.Solid(new Vector3(-4.1f, 3.5f, HullZ - 0.3f), new Vector3(-1f, 6f, HullZ + 0.3f)).Solid(new Vector3(-4.7f, 6f, HullZ - 0.3f), new Vector3(-2.2f, 8.9f, HullZ + 0.3f));
        var shape = tail.Shape;
        Skin(shape, -2.8f, 0.1f, static x => 1.35f + (x + 2.8f) * 0.22f, static (_, _) => false);
        shape.Push(new Vector3(0f, 0f, HullZ - 0.16f), Look.Euler(0f, 0f, -4f));
        // The frame is set back by 0.16, half the fin's thickness, to centre it on the hull. The
        // red flash is 0.36 thick and set back 0.02 more, so it stands 0.02 proud on both sides.
        shape.Painted(HullPaint, HullEdge).Extrude([new(-0.08f, 3.69f), new(-2.8f, 8.4f), new(-4.6f, 8.4f), new(-3.42f, 2.71f)], 0.32f, 0.05f);
        shape.Painted(RedPaint, Color.Hex("#d97a64")).Push(new Vector3(0f, 0f, -0.02f)).Extrude([new(-1.35f, 5.8f), new(-2.25f, 7.4f), new(-4.35f, 7.4f), new(-3.98f, 5.8f)], 0.36f, 0.03f).Pop();
        shape.Pop();
        shape.Painted(HullPaint, HullEdge).Push(new Vector3(-3.2f, 8.75f, HullZ), Look.Euler(4f, 0f, -4f)).BevelBox(Vector3.Zero, new Vector3(1.7f, 0.2f, 7.4f), 0.06f).Pop();
        shape.Repaint(Scorched);
        tail.StandAsSeen(_kit.Root, _kit.Palette.Plates);
    }

    /// <summary>A torn tube along x. Turns count from its top, towards the north.</summary>
    private static void Skin(MeshBuilder shape, float from, float to, Func<float, float> radius, Func<float, float, bool> isOpen)
    {
        const int Around = 18;
        // Rings are about 0.5 apart, and never fewer than two: 10.2 units of hold give 20 rings of
        // 0.51.
        var rings = Math.Max(2, (int)MathF.Round((to - from) / 0.5f));
        for (var i = 0; i < rings; i++)
            for (var k = 0; k < Around; k++)
            {
                // Corners go through Along by ring and step, so neighbouring panels compute the
                // same torn edge and no cracks open between them.
                float low = k * 360f / Around - 180f, high = (k + 1) * 360f / Around - 180f, near = Along(i, k), far = Along(i + 1, k), nearNext = Along(i, k + 1), farNext = Along(i + 1, k + 1);
                Vector3 a = OnHull(near, low, radius(near)), b = OnHull(far, low, radius(far)), c = OnHull(farNext, high, radius(farNext)), d = OnHull(nearNext, high, radius(nearNext));
                // Nobody sees what is in the ground.
                if (isOpen((near + far) * 0.5f, (low + high) * 0.5f) || Math.Max(Math.Max(a.Y, b.Y), Math.Max(c.Y, d.Y)) < 0f) continue;
                // A vector of length 1 from the axis out through the panel's middle; it serves as
                // the normal and as the direction in which the lining is set back.
                var away = OnHull(0f, (low + high) * 0.5f, 1f) - new Vector3(0f, HullY, HullZ);
                var turn = (low + high) * 0.5f;
                // Panel middles fall on 10, 30, 50 and so on, so the red stripe is the one panel
                // at 70 on either side, and the grey belly begins with the one at 130.
                shape.Painted(MathF.Abs(turn) is > 60f and < 82f ? RedPaint : MathF.Abs(turn) > 110f ? Color.Hex("#7d8485") : HullPaint).Quad(a, b, c, d, away);
                shape.Painted(Color.Hex("#57604e")).Quad(a - away * 0.07f, b - away * 0.07f, c - away * 0.07f, d - away * 0.07f, -away);
            }

        // Ends are ragged, unless the skin closes there.
        float Along(int ring, int around)
        {
            var at = Maths.Lerp(from, to, (float)ring / rings);
            // Only the first and last ring are shifted, and only where the radius exceeds 1, so
            // the nose's tip stays whole. The remainder maps step 18 back to step 0; without it
            // the seam underneath would tear two different ways.
            return (ring == 0 || ring == rings) && radius(at) > 1f ? at + (Noise.At(around % Around * 1.7f + from, at) - 0.5f) * 0.9f : at;
        }
    }

    private static Vector3 OnHull(float x, float turn, float radius)
    {
        var (sine, cosine) = MathF.SinCos(turn * Maths.DegreesToRadians);
        // A turn of 0 is straight up and 90 is north: with radius 2.1 that gives z = -16.4 + 2.1 =
        // -14.3 at the height of the axis.
        return new Vector3(x, HullY + cosine * radius, HullZ + sine * radius);
    }

    private static void Wing(MeshBuilder shape, Vector3 at, float yaw, float length, float deep)
    {
        shape.Push(at, Look.Euler(3f, yaw, 4f));
        // The outline is drawn upright and then tipped by 90 degrees to lie flat; its uneven
        // corners make the broken ends.
        shape.Painted(HullPaint, HullEdge).Push(new Vector3(0f, 0.18f, 0f), Look.Euler(90f, 0f)).Extrude(
            [new(-deep * 0.5f, -length * 0.5f), new(deep * 0.5f, -length * 0.42f), new(deep * 0.36f, length * 0.2f), new(deep * 0.4f, length * 0.5f), new(deep * 0.1f, length * 0.42f), new(-deep * 0.44f, length * 0.5f)], 0.4f, 0.08f).Pop();
        shape.Painted(RedPaint).Box(new Vector3(-deep * 0.1f, 0.2f, -length * 0.1f), new Vector3(deep * 0.6f, 0.03f, 0.7f));
        shape.Push(new Vector3(0.4f, -0.35f, length * 0.05f), Look.Euler(0f, 90f));
        Nacelle(shape);
        shape.Pop().Pop();
    }

    /// <summary>An engine with what the ground has left of its propeller.</summary>
    private static void Nacelle(MeshBuilder shape)
    {
        shape.Painted(HullPaint.Times(0.9f), HullEdge).Loft([(new(0f, 0f, -1.5f), 0.3f), (new(0f, 0f, -0.9f), 0.52f), (new(0f, 0f, 0.7f), 0.6f), (new(0f, 0f, 1.1f), 0.5f)], 12);
        shape.Painted(Dark).Cylinder(new Vector3(0f, 0f, 1.1f), new Vector3(0f, 0f, 1.16f), 0.42f, 12).Loft([(new(0f, 0f, 1.15f), 0.24f), (new(0f, 0f, 1.5f), 0.05f)], 8);
        for (var i = 0; i < 4; i++)
        {
            // Four blades a quarter turn apart, all set off by 0.5 radians. Their tips bend back
            // by turns to 0.85 and 1.2 from a hub at 1.3.
            var way = Vector3.Transform(Vector3.UnitY, Quaternion.CreateFromAxisAngle(Vector3.UnitZ, i * 1.5708f + 0.5f));
            shape.Painted(Color.Hex("#3a3d3f"), Color.Hex("#c9a13c")).Tube([new Vector3(0f, 0f, 1.3f), way * 0.7f + Vector3.UnitZ * 1.34f, way * 1.2f + Vector3.UnitZ * (i % 2 == 0 ? 0.85f : 1.2f)], 0.08f, 4);
        }
    }

    private void Debris()
    {
        var bits = new MeshBuilder();
        // The seed is fixed, and each piece draws from the same sequence. One draw more or less
        // changes every piece after it.
        var dice = new Dice(5);
        for (var i = 0; i < 70; i++)
        {
            float x = dice.Range(-14f, 27f), z = HullZ + dice.Range(-6.5f, 6.5f), size = dice.Range(0.15f, 0.9f);
            // Keeps the hull and its passage free. Pieces that land there are dropped and not
            // thrown again, so fewer than 70 may lie about.
            if (x is > -3f and < 20f && MathF.Abs(z - HullZ) < 2.4f) continue;
            // The second chance is drawn only if the first fails: a quarter red, and three eighths
            // each for hull paint and dark.
            bits.Painted(dice.Chance(0.25f) ? RedPaint : dice.Chance(0.5f) ? HullPaint : Dark, HullEdge);
            bits.Push(new Vector3(x, 0.05f, z), Look.Euler(dice.Range(-14f, 14f), dice.Range(0f, 360f), dice.Range(-14f, 14f))).Box(Vector3.Zero, new Vector3(size, 0.03f, size * dice.Range(0.3f, 1f))).Pop();
        }

        _kit.Backdrop("Debris", bits.Repaint(Scorched).Build("Debris"), _kit.Palette.Painted, shadows: true);
    }

    /// <summary>Soot from below, and in patches everywhere.</summary>
    private static Color Scorched(Vector3 at, Vector3 normal, Color color)
    {
        var patch = Noise.Layered(at.X * 0.45f + at.Y * 0.3f + 8f, at.Z * 0.45f + at.Y * 0.5f + 60f, 3);
        // Height shifts the threshold: at the ground soot gains 0.225, at 0.9 nothing, and higher
        // up it loses, so the top of the fin stays clean unless the noise is very strong.
        var soot = Maths.Clamp01((patch - 0.46f) * 3.2f + (0.9f - at.Y) * 0.25f);
        // Even full soot leaves 15 percent of the paint, so markings stay readable.
        return Color.Lerp(color.Times(0.82f + 0.3f * patch), new Color(0.11f, 0.1f, 0.1f), soot * 0.85f);
    }
}
