/*
 * Builds the customs house with its outside stair, roof walls, sandbags, furniture, fittings and
 * flags. BuildCustoms raises the shell first, then calls FurnishCustoms and DressCustoms. Carpet
 * and Rug only collect in the shared _dress, and it is the HangUp in DressCustoms that builds
 * them, so furnishing has to come before dressing. Outline, openings and roof height are shared as
 * fields, but many fittings repeat those numbers by hand and must be moved along if the house
 * changes.
 */
namespace Quellor.Content;

/// <summary>The customs house, which players hold, and the forecourt in front of it.</summary>
public sealed partial class Dustline
{
    private const string CustomsOpenings = "N 1.8@22, N 1.8@29.2, S 1.8@28.2, E 1.8@-3, W 1.8@-1.6, wS 2.4@24, wN 2.4@25.8, wE 2.4@-8, wW 2.4@-4.6, wS 1.4@31";
    /// <summary>
    /// Where one walks on the roof: 0.3 above the 3.05 given to House. Stair, landing, roof walls,
    /// tank, dish and flags all start from it, so it must change together with that height.
    /// </summary>
    private const float CustomsRoof = 3.35f;

    private static readonly (float From, float To) CustomsX = (19f, 33f), CustomsZ = (-13f, 0f);

    private void BuildCustoms()
    {
        _kit.Group("Holdout");
        _kit.House("Customs", CustomsX, CustomsZ, 3.05f, CustomsOpenings, _kit.Palette.Plaster, _kit.Palette.Roof);
        _kit.Glaze(CustomsX, CustomsZ, CustomsOpenings);
        // The gap is where the landing meets the roof. The stair climbs towards -z from z -4 to
        // -11, the landing goes on to -12.8, and there one steps east through the west wall.
        RoofEdge("Customs", CustomsX, CustomsZ, CustomsRoof, 0.9f, ('W', -12.8f, -11f));
        _kit.Steps("Stone stair", (17.2f, 19f), (-11f, -4f), CustomsRoof, towards: 180f, _kit.Palette.Plaster);
        _kit.Block("Stone stair top", (17.2f, 19f), (-12.8f, -11f), CustomsRoof, _kit.Palette.Plaster);
        _kit.Costly(new Vector3(17f, 0.4f, -13f), new Vector3(33f, 4.4f, 0f));
        // Between the two stacks x 25.2 to 27.6 stays free. The south door reaches from 27.3 to
        // 29.1, so the second stack stands before nearly all of it.
        _kit.SackStack("Sandbag parapet", (21f, 25.2f), (-16.4f, -15.8f), 1f, Surfaces.Sandbag());
        _kit.SackStack("Sandbag parapet", (27.6f, 32f), (-16.4f, -15.8f), 1f, Surfaces.Sandbag());
        FurnishCustoms();
        DressCustoms();
    }

    private void FurnishCustoms()
    {
        _kit.Panelling(CustomsX, CustomsZ, 1f, CustomsOpenings, Surfaces.Plaster("#6ba198"));
        // Starts 0.1 inside the outline so that it doesn't show through the outer walls. Its top
        // at 0.02 is the height at which the carpet is laid.
        _kit.Block("Stone floor", (CustomsX.From + 0.1f, CustomsX.To - 0.1f), (CustomsZ.From + 0.1f, CustomsZ.To - 0.1f), 0.02f, Surfaces.Tiles("#d8b992"));
        _kit.Beams((20.6f, 32.5f), 1.9f, (-12.7f, -0.3f), 2.95f, new Color(0.95f, 0.88f, 0.8f));
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(22.4f, -9.6f), (29.6f, -9.6f), (26f, -2.8f)]) _kit.HangingLamp(new Vector3(x, 2.3f, z), 3.05f, 7f, 9f);
        //                                              where                            yaw
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(20.6f, 0f, -10.6f), 90f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(19.62f, 0f, -7.6f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(32.35f, 0f, -11.9f), 270f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(32.35f, 0f, -10.9f), 270f);
        _kit.PutSolid("Crate", Props.Crate(), _kit.Palette.Wood, new Vector3(32.1f, 0f, -0.9f), 6f);
        // Here bags were opened.
        var counter = new MeshBuilder().Painted(new Color(0.8f, 0.78f, 0.74f), Color.White).BevelBox(new Vector3(0f, 0.86f, 0f), new Vector3(3.2f, 0.07f, 0.8f), 0.015f);
        // The supports end at 0.84, a little inside the top, which begins at 0.825. Both bags
        // below have their underside at 0.9, just above the top's 0.895.
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 0f, 1.5f]) counter.BevelBox(new Vector3(x, 0.42f, 0f), new Vector3(0.08f, 0.84f, 0.7f), 0.01f);
        counter.Painted(Color.Hex("#8a4f35"), Color.Hex("#c08a66")).BevelBox(new Vector3(-0.9f, 1.02f, 0.05f), new Vector3(0.72f, 0.24f, 0.46f), 0.04f).Painted(Indigo, Ivory).BevelBox(new Vector3(0.5f, 1.05f, -0.04f), new Vector3(0.6f, 0.3f, 0.4f), 0.05f);
        // Built along x and turned by 90 degrees, the counter reaches from z -7.2 to -4.
        _kit.PutOpen("Table", counter.Build("Counter"), _kit.Palette.Painted, new Vector3(31f, 0f, -5.6f), 90f);
        Carpet(new Vector3(26f, 0.02f, -6.2f), 4.6f, 2.8f);
        Rug(new Vector3(20.9f, 1.8f, -12.68f), 0f, Color.Hex("#8f3d2c"), Saffron);
    }

    /// <summary>One that lies on the floor.</summary>
    private void Carpet(Vector3 at, float wide, float deep)
    {
        // Each layer's top is 0.004 above the one before: 0.008, 0.012, 0.016, and then 0.02 and
        // 0.024 for the figures. At equal heights the colours would flicker through each other.
        _dress.Push(at).Painted(Color.Hex("#7e3024")).Box(new Vector3(0f, 0.004f, 0f), new Vector3(wide, 0.008f, deep)).Painted(Color.Hex("#2f4558")).Box(new Vector3(0f, 0.008f, 0f), new Vector3(wide - 0.5f, 0.008f, deep - 0.5f));
        _dress.Painted(Color.Hex("#7e3024")).Box(new Vector3(0f, 0.012f, 0f), new Vector3(wide - 0.7f, 0.008f, deep - 0.7f));
        for (var i = 0; i < 5; i++)
        {
            // Five figures around the middle: a carpet 4.6 wide puts them 0.68 apart, from -1.36
            // to 1.36. It has to be wider than 1.2, or they fall together or change sides.
            var x = (i - 2f) * (wide - 1.2f) / 5f;
            _dress.Painted(Saffron).Push(new Vector3(x, 0.016f, 0f), Look.Yaw(45f)).Box(Vector3.Zero, new Vector3(0.62f, 0.008f, 0.62f)).Painted(Color.Hex("#2f4558")).Box(new Vector3(0f, 0.004f, 0f), new Vector3(0.36f, 0.008f, 0.36f)).Pop();
        }

        _dress.Pop();
    }

    private void DressCustoms()
    {
        _dress.Painted(Teal, Color.Hex("#8fd0c6"));
        // The long strips cover the corners and the short ones end just before them. All reach
        // from 3.08 to 3.32, right under the roof's edge.
        foreach (var (x, z, wide, deep) in (ReadOnlySpan<(float, float, float, float)>)[(26f, -13.03f, 14.3f, 0.14f), (26f, 0.03f, 14.3f, 0.14f), (18.97f, -6.5f, 0.14f, 12.9f), (33.03f, -6.5f, 0.14f, 12.9f)])
            _dress.BevelBox(new Vector3(x, 3.2f, z), new Vector3(wide, 0.24f, deep), 0.02f);
        // A painted foot, as on every office of this country.
        foreach (var (x, z, wide, deep) in (ReadOnlySpan<(float, float, float, float)>)[(23f, -13.02f, 8f, 0.05f), (31.26f, -13.02f, 3.52f, 0.05f), (18.1f, -12.82f, 1.84f, 0.05f), (17.18f, -11.9f, 0.05f, 1.84f), (33.02f, -8.535f, 0.05f, 8.97f)])
            _dress.Painted(Color.Hex("#6c9a8f")).Box(new Vector3(x, 0.46f, z), new Vector3(wide, 0.92f, deep)).Painted(Ivory).Box(new Vector3(x, 0.95f, z), new Vector3(wide, 0.06f, deep + 0.01f));
        // These papers are on the south face of the stair's landing at z -12.8, not on the house.
        // The remainder of x gives each its own shade: 18.1 leaves about 0.1 and is painted at
        // 0.9.
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(17.7f, 1.75f), (18.1f, 1.7f), (18.5f, 1.78f)]) _dress.Painted(Ivory.Times(0.8f + x % 0.3f)).Box(new Vector3(x, y, -12.82f), new Vector3(0.3f, 0.42f, 0.02f));
        _kit.Sign("PASSPORTS", new Vector3(18.1f, 2.35f, -12.83f), 0f, 0.21f, Color.Hex("#2f7d76"));
        // Hangs on the roof wall, which reaches from 3.35 to 4.25, not on the wall of the house.
        _kit.Sign("CUSTOMS", new Vector3(26f, 3.83f, -13.03f), 0f, 0.66f, Color.Hex("#2f7d76"));
        _kit.Sign("CUSTOMS", new Vector3(26f, 3.83f, 0.03f), 180f, 0.66f, Color.Hex("#2f7d76"));
        Cooler(new Vector3(21.4f, 2.35f, -13f), 180f);
        Cooler(new Vector3(33f, 2.3f, -5.6f), 90f);
        Awning(new Vector3(28.2f, 2.85f, -13.02f), 180f, 2.6f, Teal, Ivory);
        Awning(new Vector3(25.8f, 2.72f, 0.02f), 0f, 3f, Rust, Ivory);
        RoofTank(new Vector3(31.4f, CustomsRoof, -1.6f), Color.Hex("#3d4a50"));
        Dish(new Vector3(20.3f, CustomsRoof, -1.4f), 150f);
        HangUp("Customs fittings");
        Flag(new Vector3(20f, CustomsRoof, -12.4f), 4.8f, Teal, Ivory, Rust);
        Flag(new Vector3(32.2f, CustomsRoof, -12.4f), 4.8f, Saffron, Ivory, Indigo);
        _kit.WallLamp(new Vector3(26.4f, 2.9f, -13.1f), 180f);
        _kit.WallLamp(new Vector3(23.6f, 2.9f, 0.12f), 0f);
    }

    /// <summary>Three stripes on a pole. The wind blows from the east-north-east.</summary>
    private void Flag(Vector3 foot, float height, Color upper, Color middle, Color lower)
    {
        // The cloth is built along local z, so this yaw is the way it streams: 0 is +z, 90 is +x,
        // and 250 is about west-south-west.
        const float Long = 2.3f, Stripe = 0.46f, Downwind = 250f;
        const int Fields = 9;
        _kit.Backdrop("Flag pole", new MeshBuilder { Paint = Color.Hex("#cfc8ba") }.Cylinder(Vector3.Zero, new Vector3(0f, height, 0f), 0.045f, 6, 0.03f).Sphere(new Vector3(0f, height, 0f), 0.08f, 6).Build("Flag pole"), _kit.Palette.Painted, foot, shadows: true);
        _kit.Bar(foot - new Vector3(0.05f, 0f, 0.05f), foot + new Vector3(0.05f, height, 0.05f));
        var cloth = new MeshBuilder();
        Color[] stripes = [upper, middle, lower];
        for (var row = 0; row < stripes.Length; row++)
            for (var i = 0; i < Fields; i++)
            {
                // Along goes from 0 at the pole to 1 at the free end. Both the wave and the drop
                // are multiplied by it, so the cloth stays straight at the pole and falls by 0.35
                // at its end. Neighbouring fields ask for the same points and leave no cracks.
                Vector3 Point(float along, int down) => new(0.16f * MathF.Sin(along * 8f) * along, -down * Stripe - along * along * 0.35f, along * Long);
                float a = (float)i / Fields, b = (i + 1f) / Fields;
                // The cosine follows the slope of the wave above, so the folds look shaded,
                // between 0.76 and 1.
                cloth.Paint = stripes[row].Times(0.88f + 0.12f * MathF.Cos(a * 8f));
                cloth.Quad(Point(a, row), Point(b, row), Point(b, row + 1), Point(a, row + 1), Vector3.UnitX);
            }

        // The wind moves it more and more towards its end. Where two fields meet, it moves both alike.
        cloth.Repaint(static (at, _, color) => color.WithAlpha(1f - at.Z / Long));
        _kit.Backdrop("Flag", cloth.Build("Flag"), Canvas, foot + new Vector3(0f, height - 0.1f, 0f), Downwind, shadows: true);
        _kit.Sound("Ambience/flag__flap", foot + new Vector3(0f, height - 0.8f, 0f), 0.34f);
    }

    /// <summary>Low walls around a roof, with gaps where stairs arrive.</summary>
    private void RoofEdge(string name, (float From, float To) x, (float From, float To) z, float floor, float height, params ReadOnlySpan<(char Side, float From, float To)> gaps)
    {
        const float Thick = 0.22f;
        foreach (var side in "NESW")
        {
            // Only gaps with this side's capital letter are taken; one with any other letter is
            // passed over in silence. From and To are places on the map, not distances from the
            // corner.
            var own = new List<Gap>();
            foreach (var gap in gaps)
                if (gap.Side == side) own.Add((gap.From, gap.To));
            // North and south walls take the full length, while east and west ones stop short by
            // the thickness at both ends, so corners aren't built twice. For the customs house the
            // west wall begins at z -12.78, and a gap from -12.8 opens it from its very end.
            var (wide, deep) = side switch
            {
                'N' => (x, (z.To - Thick, z.To)), 'S' => (x, (z.From, z.From + Thick)),
                'E' => ((x.To - Thick, x.To), (z.From + Thick, z.To - Thick)), _ => ((x.From, x.From + Thick), (z.From + Thick, z.To - Thick)),
            };
            _kit.Wall($"{name} roof edge {side}", wide, deep, (floor, floor + height), _kit.Palette.Plaster, [.. own]);
        }
    }
}
