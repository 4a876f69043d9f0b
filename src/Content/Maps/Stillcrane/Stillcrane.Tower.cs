/*
 * Raises the unfinished tower: podium, three smaller floors, columns, the core with its stairs,
 * and what hangs at the edges. BuildTower pours the slabs and columns, then calls WaysUp for
 * stairs and ramps, Edges for nets and formwork, and Undercroft for what is below the deck.
 * BuildCore stands apart and fills the hole that BuildTower leaves in the podium. The heights and
 * the column grid tie these together, so a change to one of them reaches through the whole tower.
 */
namespace Quellor.Content;

/// <summary>The tower: a slab on columns, the bay to hold on it under the next one, and two more that nobody finished.</summary>
public sealed partial class Stillcrane
{
    /// <summary>
    /// Deck is the top of its slab, but Second, Third and Fourth are the undersides of theirs. One
    /// walks at 4.5, then at 9.05, 13.55 and 18.05.
    /// </summary>
    private const float Deck = 4.5f, Slab = 0.35f, Second = 8.7f, Third = 13.2f, Fourth = 17.7f;

    private static readonly (float From, float To) PodiumX = (11f, 42f), PodiumZ = (-20f, 5f), BayX = (11.3f, 31.1f), BayZ = (-19.7f, 4.7f), CoreX = (31.1f, 37.5f), CoreZ = (-8.6f, 0.6f);

    /// <summary>
    /// Columns are 0.6 wide, so the outer ones end flush with the bay: 11.6 - 0.3 is 11.3, and 30.8
    /// + 0.3 is 31.1.
    /// </summary>
    private static readonly float[] Across = [11.6f, 18f, 24.4f, 30.8f], Along = [-19.4f, -11.5f, -3.6f, 4.4f];

    private void BuildTower()
    {
        _kit.Group("High rise");
        // Pale, as one mostly looks at its underside.
        var concrete = Surfaces.Concrete("#f4f1ea");
        // The last argument keeps the core's outline open, so that its stairs can come up through
        // the slab.
        _kit.Block("Concrete podium", PodiumX, PodiumZ, (Deck - Slab, Deck), concrete, (CoreX, CoreZ));
        _kit.Block("Concrete floor 2", BayX, BayZ, (Second, Second + Slab), concrete);
        _kit.Block("Concrete floor 3", BayX, BayZ, (Third, Third + Slab), concrete);
        // Covers one corner of the bay. The test x > 24 and z > -12, here for columns and again in
        // Edges, picks the six columns beneath it; change all three together.
        _kit.Block("Concrete floor 4", (24f, 31.1f), (-12f, 4.7f), (Fourth, Fourth + Slab), concrete);
        foreach (var x in Across)
            foreach (var z in Along)
            {
                // Columns run from the top of one slab to the underside of the next, hence Slab is
                // taken off here and added further up.
                Column(x, z, (0f, Deck - Slab));
                Column(x, z, (Deck, Second));
                Column(x, z, (Second + Slab, Third));
                if (x > 24f && z > -12f) Column(x, z, (Third + Slab, Fourth));
            }

        // These carry the podium east of the bay. The place at (37.2, -3.6) is left out because
        // the core stands there.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(37.2f, -19.4f), (37.2f, -11.5f), (37.2f, 4.4f), (41.4f, -19.4f), (41.4f, -11.5f), (41.4f, -3.6f), (41.4f, 4.4f)]) Column(x, z, (0f, Deck - Slab));
        WaysUp();
        Edges();
        Undercroft();
        // The bay: lamps on hooks, and what the last shift has left.
        _kit.LampLight = Color.Kelvin(4600f);
        // The lamps hang 1.2 below the second floor.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(16f, -14f), (25.6f, -4.6f), (19f, 1f), (26.6f, -15f)]) _kit.HangingLamp(new Vector3(x, 7.5f, z), Second, 13f, 10f, floorAbove: true);
    }

    private void Column(float x, float z, Storey y)
    {
        // Floor and Top here belong to the storey handed in, not to the pit's Floor.
        var piece = new Piece("Concrete column").Bevelled(new Vector3(x - 0.3f, y.Floor, z - 0.3f), new Vector3(x + 0.3f, y.Top, z + 0.3f), 0.03f);
        // The height goes into both noise coordinates, so the stains run slanting up the column
        // and don't repeat from one to the next.
        piece.Shape.Repaint((at, _, _) => new Color(0.92f, 0.92f, 0.9f).Times(0.8f + 0.25f * Noise.Layered(at.X + at.Y * 0.7f, at.Z + at.Y * 0.7f, 2)));
        piece.Stand(_kit.Root, _kit.Palette.Concrete);
    }

    private void WaysUp()
    {
        // Climbs southwards to the landing, which is open to the podium on the east. Each way up
        // ends at a break in the podium's rails at the end of this method, so move both.
        _kit.Stairs("Metal scaffold stair", (9f, 11f), (-7.5f, 1f), Deck, towards: 180f, Surfaces.Planks("#cbb083"), rails: "W");
        _kit.Gallery("Metal scaffold landing", (9f, 11f), (-9.6f, -7.5f), Deck, "W, S");
        _kit.Costly(new Vector3(9f, 0.2f, -9.6f), new Vector3(11f, 5.5f, 1f));
        _kit.Ramp("Wood barrow ramp", (20f, 23f), (5f, 14f), Deck, towards: 180f, _kit.Palette.Wood, open: true);
        // Bridges the podium's edge at x 42 to the opening in the party wall, which makes it the
        // way in from the east gate.
        _kit.Gallery("Metal hoist deck", (42f, East), (-4f, 4f), Deck, "N, S");
        _kit.Costly(new Vector3(42f, 4.2f, -4f), new Vector3(48.6f, 6f, 4f));
        // The barrow ramp rests on trestles.
        var trestles = new Piece("Wood trestles");
        trestles.Shape.Painted(Color.Hex("#a98a60"), Color.Hex("#d8bd92"));
        foreach (var z in (ReadOnlySpan<float>)[7f, 9.4f, 11.6f])
        {
            // The ramp falls from Deck at z 5 to 0 at z 14. At z 7 its surface is at 3.5, so the
            // trestle ends at 3.16, and the beam laid on it stays hidden below the planks.
            var top = Deck * (14f - z) / 9f - 0.34f;
            foreach (var x in (ReadOnlySpan<float>)[20.15f, 22.85f]) trestles.Bevelled(new Vector3(x - 0.07f, 0f, z - 0.07f), new Vector3(x + 0.07f, top, z + 0.07f), 0.015f);
            trestles.Shape.BevelBox(new Vector3(21.5f, top, z), new Vector3(2.9f, 0.14f, 0.16f), 0.015f);
        }

        trestles.Stand(_kit.Root, _kit.Palette.Painted);
        // Free edges of the podium. The bay is open to the west and the south, as far as rails are no wall.
        _kit.Rails(PodiumX, PodiumZ, Deck, "W -9.6..-6.7, S 33.4..35.6, N 20..23, E -4..4");
    }

    /// <summary>What hangs and stands at the edges of the upper floors: nets, formwork, bars, props.</summary>
    private void Edges()
    {
        var bars = new MeshBuilder();
        // The bars stand on the topmost slab above each column, the fourth floor in its corner and
        // the third elsewhere. At 0.2 to each side they stay within the column's 0.3.
        foreach (var x in Across)
            foreach (var z in Along) Starters(bars, new Vector3(x, x > 24f && z > -12f ? Fourth + Slab : Third + Slab, z), 0.2f, 0.2f, 1.1f);
        _kit.Backdrop("Starter bars", bars.Build("Starter bars"), _kit.Palette.Painted, shadows: true);

        // Debris nets, torn where the wind has had them for a winter.
        var nets = new MeshBuilder();
        foreach (var (from, to, low, high) in (ReadOnlySpan<(Vector3, Vector3, float, float)>)
                 [
                     (new(31.1f, 0f, 4.74f), new(18.4f, 0f, 4.74f), Second + 0.2f, Third + 1.1f), (new(11.26f, 0f, 4.7f), new(11.26f, 0f, -3.4f), Third + 0.2f, Third + 1.4f), (new(11.26f, 0f, -12f), new(11.26f, 0f, -19.7f), Second + 0.3f, Third + 1.1f),
                     (new(11.3f, 0f, -19.74f), new(22f, 0f, -19.74f), Third + 0.2f, Third + 1.4f), (new(31.14f, 0f, -19.7f), new(31.14f, 0f, -9f), Second + 0.2f, Third + 1.2f),
                 ])
        {
            var length = Vector3.Distance(from, to);
            // Rounded up, so no piece is wider than 1.6: a net of 12.7 hangs in eight.
            var count = (int)MathF.Ceiling(length / 1.6f);
            for (var i = 0; i < count; i++)
            {
                Vector3 a = Vector3.Lerp(from, to, (float)i / count), b = Vector3.Lerp(from, to, (i + 1f) / count);
                // A torn piece has lost 55 percent of its height at one end and 22 at the other,
                // which makes the tear slant.
                float torn = Noise.At(i * 0.9f + from.X, low) > 0.72f ? 0.55f : 0f, light = 0.92f + 0.1f * Noise.At(i * 0.7f, from.Z);
                // The normal follows from the direction of the net. The ends are listed so that it
                // points out of the tower; swapped, it would point inwards.
                var normal = Vector3.Cross(Vector3.UnitY, b - a).Direction();
                nets.Paint = Orange.Times(light);
                nets.Quad(a + Vector3.UnitY * (low + (high - low) * torn), b + Vector3.UnitY * (low + (high - low) * torn * 0.4f), b + Vector3.UnitY * high, a + Vector3.UnitY * high, normal);
            }
        }

        _kit.Backdrop("Debris nets", nets.Build("Debris nets"), Net, shadows: true);

        // Formwork under the fourth floor, on steel props.
        var props = new MeshBuilder().Painted(Color.Hex("#b6452c"), Color.Hex("#dc8a70"));
        // Props end at Fourth - 0.2, where the beams begin. The beams' loop repeats the same steps
        // in z, so that each lies on a row of props.
        for (var x = 25f; x < 31f; x += 1.7f)
            for (var z = -11f; z < 4.5f; z += 1.9f) props.Cylinder(new Vector3(x, Third + Slab, z), new Vector3(x, Fourth - 0.2f, z), 0.04f, 5, caps: false);
        props.Painted(Color.Hex("#d6b072"), Color.Hex("#ecd3a2"));
        for (var z = -11f; z < 4.5f; z += 1.9f) props.Box(new Vector3(27.6f, Fourth - 0.1f, z), new Vector3(7.8f, 0.2f, 0.14f));
        for (var i = 0; i < 5; i++) props.BevelBox(new Vector3(20f, Third + Slab + 0.1f + i * 0.07f, -3f), new Vector3(3.6f, 0.06f, 1.8f), 0.01f);
        _kit.Backdrop("Formwork", props.Build("Formwork"), _kit.Palette.Painted, shadows: true);
        // The kit takes cover as text in which a comma parts x from z. The invariant culture keeps
        // 39.5 from being written with a comma of its own.
        foreach (var (x, z, along) in (ReadOnlySpan<(float, float, char)>)[(24f, -1f, 'x'), (39.5f, -15f, 'z'), (20f, -17f, 'x'), (35f, -13f, 'z')]) _kit.Cover($"{x.ToString(System.Globalization.CultureInfo.InvariantCulture)},{z.ToString(System.Globalization.CultureInfo.InvariantCulture)}{along}", Deck, SiteCover.Formwork(_kit.Palette));
    }

    private static Material Net => field ??= new Material("Cloth net") { Texture = Texture.Paint(64, 64, static (x, y) =>
    {
        // Eight meshes to a side. Within 0.16 of a mesh's border it is cord, nearly solid; the
        // rest is the hole, still 0.42 so that the net shows from afar.
        float u = MathF.Abs(x * 8f % 1f - 0.5f), v = MathF.Abs(y * 8f % 1f - 0.5f);
        return Color.White.WithAlpha(Math.Max(u, v) > 0.34f ? 0.95f : 0.42f);
    }, "Net"), Tiling = new Vector4(0.7f, 0.7f, 0f, 0f), TwoSided = true, Blend = Blend.Alpha, Smoothness = 0.1f };

    /// <summary>Below the slab: a store, a generator that hums, puddles and dark.</summary>
    private void Undercroft()
    {
        // The openings are width@place: a door 2 wide around x 17 on the north side, one of 1.8
        // around z -8.6 on the east.
        _kit.House("Wood store", (14f, 20f), (-10f, -5.2f), 2.5f, "N 2@17, E 1.8@-8.6", Surfaces.Planks("#c4a578"), Surfaces.Sheet("#9aa0a0"));
        var generator = new MeshBuilder().Painted(Yellow, Color.Hex("#f0cf7a")).BevelBox(new Vector3(0f, 1.2f, 0f), new Vector3(3.5f, 1.8f, 2.4f), 0.06f).Painted(Color.Hex("#3a3d3e"), Color.Hex("#82888a")).BevelBox(new Vector3(0f, 0.17f, 0f), new Vector3(3.4f, 0.34f, 2.3f), 0.03f);
        for (var i = 0; i < 9; i++) generator.Box(new Vector3(-1.2f + i * 0.2f, 1.3f, -1.21f), new Vector3(0.1f, 0.9f, 0.03f));
        generator.Cylinder(new Vector3(1.2f, 2f, 0.5f), new Vector3(1.2f, 2.7f, 0.5f), 0.08f, 8);
        // Drawn around its own foot and set down here. PlaceWeather puts the hum at the same x and
        // z.
        _kit.PutMachine("Generator_Metal", generator.Occlude(0.3f, 0.4f, floor: 0f).Build("Generator"), new Vector3(26.7f, 0f, -14.7f));
        _kit.LampLight = Color.Kelvin(4600f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(14.6f, 0.4f), (27.4f, -7.6f), (21.2f, -15.6f), (39.2f, -7.6f)]) _kit.HangingLamp(new Vector3(x, 3.2f, z), Deck - Slab, 15f, 11f);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(22.6f, -1.4f, 1.4f), (28f, 1.4f, 1f), (15f, -15f, 1.2f)]) _kit.Puddle(x, z, radius);
    }

    /// <summary>The one part with walls: stairs inside, doors on two floors, and a shaft up into the fog.</summary>
    private void BuildCore()
    {
        _kit.Group("Core");
        const float Top = 22f;
        // s is an opening's lower edge and h its upper, both from the ground: the doors at s4.5 h7
        // open onto the deck. The west windows take their sills from the floor heights, while the
        // east ones repeat them as 9.7 and 14.4.
        _kit.House("Core", CoreX, CoreZ, Top, $"S 2@34 h2.5, N 2@34 h2.5, W 1.6@-0.9 s{Text(Deck)} h7, E 1.6@-0.9 s{Text(Deck)} h7, wW 1.2@-5 s{Text(Second + 1f)} h10.9, wW 1.2@-5 s{Text(Third + 1.2f)} h15.6, wE 1.2@-5 s9.7 h10.9, wE 1.2@-5 s14.4 h15.6", Surfaces.Concrete("#aeaca6"), null);
        // People turn onto it between the wall and its foot.
        _kit.Stairs("Metal core stair", (31.4f, 33.2f), (-7.4f, -1.9f), Deck, towards: 0f, _kit.Palette.Steel);
        // The flight is 5.5 long and the rail starts 0.6 into it, so its foot is at 0.6 / 5.5 of
        // Deck, about 0.49, and it follows the steps.
        _kit.Rail(new Vector3(33.16f, Deck * 0.6f / 5.5f, -6.8f), new Vector3(33.16f, Deck, -1.9f));
        // Its top is level with the deck, and both deck doors, from z -1.7 to -0.1, open onto it.
        _kit.Block("Concrete core landing", (31.4f, 37.2f), (-1.9f, 0.3f), (Deck - 0.25f, Deck), _kit.Palette.Concrete);
        _kit.Rail(new Vector3(33.25f, Deck, -1.85f), new Vector3(37.15f, Deck, -1.85f));
        _kit.Costly(new Vector3(31.4f, 0.3f, -8.3f), new Vector3(37.2f, 5.6f, 0.3f));
        // A lamp's angle is the way it shines, the reverse of a sign's: this one hangs on the
        // north wall and looks south.
        _kit.WallLamp(new Vector3(34.3f, 6.9f, 0.18f), 180f, 10f, 9f);
        _kit.WallLamp(new Vector3(34.3f, 2.9f, -8.18f), 0f, 8f, 8f);
        _kit.Sign("2", new Vector3(31.06f, 7.6f, -5.4f), 90f, 1.1f, Yellow);
        _kit.Sign("1", new Vector3(34f, 3.3f, -8.64f), 0f, 0.8f, Yellow);

        // Commas part the openings in the text above, so a decimal comma would break it.
        static string Text(float number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }
}
