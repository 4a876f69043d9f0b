/*
 * Builds the tower with its stairs, terrace and cab, and beside it the uplink deck. In BuildTower
 * the base gets no roof; two slabs with stair holes serve as upper floor and terrace, and the cab
 * stands on the terrace. BuildUplink joins the deck to the tower by a gangway at TowerStorey. Slab
 * holes, stairs, rails and openings are separate numbers that must agree, so a stair can only be
 * moved together with its hole and its rails.
 */
namespace Quellor.Content;

/// <summary>The control tower, which players hold: two storeys of concrete with a terrace on top, and the glass cab on its eastern edge.</summary>
public sealed partial class Redline
{
    private const float TowerStorey = 3.6f, TowerTop = 7.2f, CabTop = 10.2f;

    private const string BaseOpenings = "S 2.4@-20, W 1.8@40, E 1.8@32, N 1.8@-22.5, E 1.8@36.5 s3.6 h6, wS 3@-17 s4.6 h5.8, wW 3@34 s4.6 h5.8";

    private const string CabOpenings =
        "wE 2.2@36.1 s0.5 h2.5, wE 2.2@38.5 s0.5 h2.5, wE 2.2@40.9 s0.5 h2.5, S 1.6@-15, wS 2.2@-17.2 s0.5 h2.5, wS 2.2@-19.7 s0.5 h2.5,"
        + "N 1.4@-19, wN 2@-16.9 s0.5 h2.5, wN 1.6@-14.9 s0.5 h2.5, wW 2.2@36.2 s0.5 h2.5, wW 2.2@38.6 s0.5 h2.5";

    private static readonly (float From, float To) BaseX = (-27f, -13.5f), BaseZ = (30f, 44f), CabX = (-22.5f, -13.5f), CabZ = (34.5f, 42.5f);

    private void BuildTower()
    {
        _kit.Group("Holdout");
        var concrete = _kit.Palette.Concrete;
        _kit.House("Base", BaseX, BaseZ, TowerTop, BaseOpenings, concrete, roof: null);
        (float, float) insideX = (BaseX.From + 0.3f, BaseX.To - 0.3f), insideZ = (BaseZ.From + 0.3f, BaseZ.To - 0.3f);
        // The last argument cuts the stair hole. It is 0.1 wider than the flight on either side,
        // so the steps do not touch the slab.
        _kit.Block("Concrete floor", insideX, insideZ, (TowerStorey - 0.25f, TowerStorey), concrete, ((-26.8f, -24.9f), (32.5f, 39f)));
        _kit.Block("Concrete terrace", insideX, insideZ, (TowerTop - 0.25f, TowerTop), concrete, ((-24.9f, -23.2f), (33.9f, 40f)));
        _kit.Stairs("Steel stair", (-26.7f, -25f), (32.5f, 39f), TowerStorey, towards: 0f);
        // This flight starts on the upper floor, beside the first one, and climbs the opposite
        // way. Its hole in the terrace is therefore open to the south, and the rails below close
        // the other three sides.
        _kit.Stairs("Steel stair", (-24.9f, -23.2f), (33.9f, 40f), (TowerStorey, TowerTop), towards: 180f);
        Guard(TowerStorey, (-24.85f, 32.45f), (-24.85f, 38f));
        Guard(TowerStorey, (-26.7f, 32.45f), (-24.85f, 32.45f));
        // They end before the stair does: whoever comes up turns at once.
        Guard(TowerTop, (-24.95f, 34.9f), (-24.95f, 40.05f));
        Guard(TowerTop, (-24.95f, 40.05f), (-23.15f, 40.05f));
        Guard(TowerTop, (-23.15f, 40.05f), (-23.15f, 34.9f));

        _kit.Stairs("Steel stair outside", (BaseX.From + 0.02f, BaseX.To), (44.02f, 45.8f), TowerTop, towards: 270f, rails: "N");
        // The outer stair climbs west to this landing, so its east side has no rail. The gap in
        // the west parapet, z 42 to 44, lets people step from here onto the terrace; landing and
        // gap must move together.
        _kit.Gallery("Steel landing", (-28.8f, -27f), (42f, 45.8f), TowerTop, "W, S, N");
        Storey parapet = (TowerTop, TowerTop + 1f);
        _kit.Wall("Parapet W", (-27f, -26.8f), (30f, 44f), parapet, concrete, (42f, 44f));
        _kit.Wall("Parapet S", (-26.8f, -13.5f), (30f, 30.2f), parapet, concrete);
        _kit.Wall("Parapet E", (-13.7f, -13.5f), (30.2f, 34.5f), parapet, concrete);
        Guard(TowerTop, (-26f, 43.95f), (-13.5f, 43.95f));
        Guard(TowerTop, (-13.55f, 42.5f), (-13.55f, 43.95f));

        _kit.House("Cab", CabX, CabZ, (TowerTop, CabTop), CabOpenings, _kit.Palette.Plates, _kit.Palette.Roof);
        _kit.Glaze(CabX, CabZ, CabOpenings, TowerTop);
        // Between cab and stairs there is room for a soldier who knows his way, but not for a player beside the railing: nobody shall try.
        var duct = new Piece("Duct_Steel");
        duct.Shape.Painted(new Color(0.72f, 0.74f, 0.72f), Color.White);
        // Four lengths of 1.32 with 0.02 between them, from z 34.7 to 40.04. They fill the strip
        // between the stair rail at x -23.15 and the cab wall at -22.5.
        for (var z = 34.7f; z < 39.8f; z += 1.34f) duct.Bevelled(new Vector3(-23.08f, TowerTop, z), new Vector3(CabX.From - 0.02f, TowerTop + 0.46f, z + 1.32f), 0.03f);
        duct.Stand(_kit.Root, _kit.Palette.Steel);
        DressTower();
        _kit.Costly(new Vector3(-27f, 0.4f, 32f), new Vector3(-23f, TowerTop - 0.3f, 40.2f));
        _kit.Costly(new Vector3(-28.8f, 0.4f, 44f), new Vector3(-13.5f, TowerTop + 1f, 45.8f));
    }

    /// <summary>
    /// Both ends take the same height, so this suits level floors only.
    /// </summary>
    private void Guard(float floor, (float X, float Z) from, (float X, float Z) to) => _kit.Rail(new Vector3(from.X, floor, from.Z), new Vector3(to.X, floor, to.Z));

    /// <summary>The deck with the dish, and the gangway that leads over to the tower.</summary>
    private void BuildUplink()
    {
        _kit.Group("Uplink");
        // The openings in the deck's rail match what docks there: the stair at z 36 to 38 in the
        // east, the gangway at 35.5 to 37.5 in the west.
        _kit.Gallery("Steel deck", (0.5f, 10.5f), (35f, 44f), TowerStorey, "N, S, E 36..38, W 35.5..37.5");
        _kit.Stairs("Steel stair", (10.5f, 17.5f), (36f, 38f), TowerStorey, towards: 270f, rails: "NS");
        _kit.Gallery("Steel gangway", (-13.5f, 0.5f), (35.5f, 37.5f), TowerStorey, "N 0.1..0.5, S 0.1..0.5");
        _kit.Costly(new Vector3(-13.5f, 3f, 35.5f), new Vector3(0.5f, 5f, 37.5f));
        _kit.Costly(new Vector3(10.5f, 0.4f, 36f), new Vector3(17.5f, 5f, 38f));
        var cabinets = new Piece("Cabinet_Steel");
        cabinets.Shape.Painted(new Color(0.7f, 0.73f, 0.7f), Color.White);
        foreach (var x in (ReadOnlySpan<float>)[8f, 9f]) cabinets.Bevelled(new Vector3(x - 0.48f, TowerStorey, 41.9f), new Vector3(x + 0.48f, TowerStorey + 1.8f, 43.6f), 0.03f);
        cabinets.Stand(_kit.Root, _kit.Palette.Steel);
        // The mast stands on top of the two cabinets, at 5.4, midway between their centres at x 8
        // and 9.
        RadarMast(new Vector3(8.5f, TowerStorey + 1.8f, 42.7f));
    }
}
