/*
 * Builds the operations house and the fire station and paints the trim on their walls and the
 * hangars'. BuildOps raises both houses from their opening strings, then has DressHouses furnish
 * them, DressFireHouse fit out the station's outer walls, and Wainscot stripe the hangars inside.
 * Wainscot reads its gaps from the opening strings, while DressFireHouse has them as plain
 * numbers, so a moved door of the fire house must be changed in both places.
 */
namespace Quellor.Content;

/// <summary>The low houses of the field: operations in the west, the fire station in the middle.</summary>
public sealed partial class Redline
{
    /// <summary>
    /// An entry names the side, then width@centre in world coordinates along that wall: E 2@24 is a
    /// gap from z 23 to 25. DressOperations repeats these gaps as numbers for its dado.
    /// </summary>
    private const string OpsOpenings = "E 2@24, S 1.8@-44, N 1.8@-40, wE 3@19, wS 2.4@-39.5";
    private const string FireOpenings = "W 3.5@7 h3.4, E 3.5@7 h3.4, N 1.8@5, S 1.8@-1";

    private void BuildOps()
    {
        _kit.Group("Operations");
        _kit.House("Ops", (-48f, -37f), (16f, 27f), 3.4f, OpsOpenings, _kit.Palette.Plaster, _kit.Palette.Concrete);
        _kit.Group("Fire crew");
        _kit.House("Fire house", (-4f, 8f), (2f, 12f), 4.2f, FireOpenings, _kit.Palette.Plaster, _kit.Palette.Concrete);
        DressHouses();
        DressFireHouse((-4f, 8f), (2f, 12f));
        Wainscot(WestHangarX, WestHangarZ, WestOpenings);
        Wainscot(EastHangarX, EastHangarZ, EastOpenings);
    }

    /// <summary>Red up to the hip, a ladder and hoses on the wall, and words that pilots in trouble look for.</summary>
    private void DressFireHouse((float From, float To) x, (float From, float To) z)
    {
        var shape = new MeshBuilder();
        // The panels stop just beside the doors of FireOpenings: N 1.8@5 spans x 4.1 to 5.9, so
        // they end at 4 and begin again at 6. The gates, 3.5@7, span z 5.25 to 8.75, hence 5.2 and
        // 8.8 on the short sides.
        foreach (var (from, to, at) in (ReadOnlySpan<(float, float, float)>)[(x.From, 4f, z.To + 0.012f), (6f, x.To, z.To + 0.012f), (x.From, -2f, z.From - 0.012f), (0f, x.To, z.From - 0.012f)])
            shape.Painted(RedPaint, RedPaint.Times(1.25f)).Box(new Vector3((from + to) * 0.5f, 0.55f, at), new Vector3(to - from, 1.1f, 0.024f)).Painted(Ivory).Box(new Vector3((from + to) * 0.5f, 1.14f, at), new Vector3(to - from, 0.08f, 0.026f));
        foreach (var at in (ReadOnlySpan<float>)[x.From - 0.012f, x.To + 0.012f])
            foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(z.From, 5.2f), (8.8f, z.To)])
                shape.Painted(RedPaint, RedPaint.Times(1.25f)).Box(new Vector3(at, 0.55f, (from + to) * 0.5f), new Vector3(0.024f, 1.1f, to - from)).Painted(Ivory).Box(new Vector3(at, 1.14f, (from + to) * 0.5f), new Vector3(0.026f, 0.08f, to - from));
        // A ladder on hooks, and a coil of hose on either side, clear of the doors that stand open.
        foreach (var y in (ReadOnlySpan<float>)[1.72f, 2.12f]) shape.Painted(Color.Hex("#b9a27a"), Ivory).Box(new Vector3(0.2f, y, z.To + 0.1f), new Vector3(5.2f, 0.08f, 0.06f));
        // Fifteen rungs, from x -2 to 2.76, fill the rails, which reach from -2.4 to 2.8.
        for (var rung = -2.2f; rung < 2.8f; rung += 0.34f) shape.Box(new Vector3(0.2f + rung, 1.92f, z.To + 0.1f), new Vector3(0.04f, 0.36f, 0.04f));
        foreach (var at in (ReadOnlySpan<float>)[-1.9f, 2.3f]) shape.Painted(Dark).Box(new Vector3(at, 2.07f, z.To + 0.06f), new Vector3(0.05f, 0.05f, 0.14f));
        foreach (var at in (ReadOnlySpan<float>)[-3.3f, 7.5f])
        {
            shape.Painted(Dark).Cylinder(new Vector3(at, 2.19f, z.To), new Vector3(at, 2.12f, z.To + 0.24f), 0.028f, 6);
            for (var ring = 0; ring < 3; ring++)
                for (var i = 0; i < 12; i++)
                {
                    // Twelve straight pieces make a ring, and step 12 falls on step 0 again, which
                    // closes it. Each further ring sits 0.05 farther from the wall and is 0.03
                    // smaller, so the coil tapers: 0.3, 0.27, 0.24.
                    Vector3 On(int step) => new Vector3(at, 1.95f, z.To + 0.08f + ring * 0.05f) + new Vector3(MathF.Cos(step * MathF.Tau / 12f), MathF.Sin(step * MathF.Tau / 12f), 0f) * (0.3f - ring * 0.03f);
                    shape.Painted(Color.Hex("#b7a98a")).Cylinder(On(i), On(i + 1), 0.035f, 5, caps: false);
                }
        }

        _kit.Cladding("Fire house fittings", shape.Repaint(Weathered).Build("Fire house fittings"), _kit.Palette.Painted, shadows: true);
        _kit.Sign("CRASH RESCUE", new Vector3(0.2f, 3.1f, z.To + 0.03f), 180f, 0.8f, RedPaint);
        _kit.Sign("CRASH RESCUE", new Vector3(3.8f, 3.2f, z.From - 0.03f), 0f, 0.7f, RedPaint);
    }

    /// <summary>Stripes along the feet of a hangar's walls, so that nobody backs a wing into them.</summary>
    private void Wainscot((float From, float To) x, (float From, float To) z, string openings)
    {
        // Moves the outline from the outer edge of the hangar to just in front of the inner wall
        // face. HangarTraces relies on this depth when it hangs things over the stripes.
        const float Wall = 0.31f;
        (x, z) = ((x.From + Wall, x.To - Wall), (z.From + Wall, z.To - Wall));
        // The band reaches from 1.1 to 1.6 above the floor, in fields 1.2 long.
        const float Field = 1.2f, High = 0.5f, Up = 1.35f;
        var stripes = new MeshBuilder();
        var holes = Opening.Read(openings);
        Along('S', x, at => new Vector3(at, Up, z.From), new Vector3(Field, High, 0.03f));
        Along('N', x, at => new Vector3(at, Up, z.To), new Vector3(Field, High, 0.03f));
        Along('W', z, at => new Vector3(x.From, Up, at), new Vector3(0.03f, High, Field));
        Along('E', z, at => new Vector3(x.To, Up, at), new Vector3(0.03f, High, Field));
        _kit.Cladding("Metal stripes", stripes.Repaint(Weathered).Build("Metal stripes"), _kit.Palette.Painted);

        void Along(char side, (float From, float To) run, Func<float, Vector3> place, Vector3 size)
        {
            // Only whole fields are laid, and what remains at the end of the run stays bare: a
            // wall of 5 gets four fields and 0.2 without paint.
            for (var i = 0; run.From + (i + 1) * Field < run.To; i++)
            {
                var at = run.From + (i + 0.5f) * Field;
                // A field is left out when it would overlap an opening: for a width of 2 that is
                // any field whose centre lies less than 1.6 from the opening's. Height is not
                // compared, so an opening high up interrupts the band too. The colour goes by i,
                // so the alternation carries on behind a gap as if it were not there.
                if (!Array.Exists(holes, hole => hole.Side == side && MathF.Abs(hole.At - at) < (hole.Width + Field) * 0.5f)) stripes.Painted(i % 2 == 0 ? RedPaint : Ivory).Box(place(at), size);
            }
        }
    }
}
