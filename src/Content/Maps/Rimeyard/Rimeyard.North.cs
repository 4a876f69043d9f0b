/*
 * Puts up the buildings north of the line from the kit's houses and roofs and from meshes made on
 * the spot. BuildNorthSide opens the group, calls BuildSignalBox and BuildWaterTower, and builds
 * and furnishes the wagon works itself. Fine detail such as window bars, levers and staves is
 * collected in one mesh per material and drawn as backdrop, while the tower gets separate, simpler
 * shapes to collide with.
 */
namespace Quellor.Content;

/// <summary>North of the line: signal box, wagon works, and the water tower between them.</summary>
public sealed partial class Rimeyard
{
    private void BuildNorthSide()
    {
        _kit.Group("North side");
        BuildSignalBox();
        BuildWaterTower(new Vector3(-13.25f, 0f, 16.75f));
        _kit.House("Wagon works", (4f, 20f), (16f, 25f), 4.2f, "S 4@9 h3.6, W 2.4@20, E 3@21 h3, N 2@16", _kit.Palette.Sheet, null);
        // The roof takes the outline of the house and begins at its wall height, 4.2; the two
        // calls have to change together, and so does the height of the icicles under the eaves.
        _kit.GableRoof("Wagon works", (4f, 20f), (16f, 25f), (4.2f, 7f), 'x', _kit.Palette.Roof, _kit.Palette.Sheet);
        _kit.Icicles(new Vector3(4f, 3.85f, 15.45f), new Vector3(20f, 3.85f, 15.45f), 0.8f);
        _kit.WallLamp(new Vector3(9f, 3.8f, 15.88f), 180f, 13f, 11f);
        // The second figure is the height of the ridge, 7, from which the lamp hangs.
        foreach (var x in (ReadOnlySpan<float>)[8f, 15.5f]) _kit.HangingLamp(new Vector3(x, 3.4f, 20.5f), 7f, 13f, 9f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Wood, new Vector3(12.2f, 0f, 24.4f), 180f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(6f, 0f, 24.4f), 180f);
        _kit.Cover("13.5,19.6x 7.6,21.5x", 0f, RailCover.Wheels(_kit.Palette));
    }

    /// <summary>Brick below, glass all around above.</summary>
    private void BuildSignalBox()
    {
        (float From, float To) x = (-44f, -37f), z = (8f, 14f);
        // Top of the brick storey. The room above begins 0.3 higher, at 3.4, and the levers stand
        // at that height too.
        const float Floor = 3.1f;
        _kit.House("Signal box", x, z, Floor, "E 1.8@11, S 1.8@-41, wN 3@-40.5", _kit.Palette.Brick, _kit.Palette.Wood);
        _kit.House("Signal room", x, z, (Floor + 0.3f, 5.9f), "wS 5.6@-40.5 s0.9 h2.3, wE 4.4@11 s0.9 h2.3, wN 5.6@-40.5 s0.9 h2.3, wW 4.4@11 s0.9 h2.3", _kit.Palette.Wood, null);
        _kit.GableRoof("Signal room", x, z, (5.9f, 7.9f), 'x', _kit.Palette.Roof, _kit.Palette.Wood);
        _kit.Icicles(new Vector3(-44f, 5.6f, 7.45f), new Vector3(-37f, 5.6f, 7.45f));
        // A beam all around parts boards from bricks.
        var beam = new MeshBuilder();
        // These two are 0.2 longer than the house and cover the corners; the other two are 0.2
        // shorter than its depth and fit exactly between them, so no faces overlap.
        foreach (var pz in (ReadOnlySpan<float>)[z.From, z.To]) beam.BevelBox(new Vector3(-40.5f, Floor + 0.13f, pz), new Vector3(7.2f, 0.28f, 0.2f), 0.02f);
        foreach (var px in (ReadOnlySpan<float>)[x.From, x.To]) beam.BevelBox(new Vector3(px, Floor + 0.13f, 11f), new Vector3(0.2f, 0.28f, 5.8f), 0.02f);
        _kit.Backdrop("Beam trim", beam.Build("Beam trim"), _kit.Palette.Trim, shadows: true);
        var frames = new MeshBuilder().Painted(Color.Hex("#e6e0d0"), Color.White);
        // The bars stand 0.15 inside the walls, spread over the 5.6 of the long windows, and those
        // of the side windows over 4.4. Windows that move in the room's description leave them
        // behind.
        foreach (var px in (ReadOnlySpan<float>)[-43.24f, -42.15f, -41.05f, -39.95f, -38.85f, -37.76f])
            foreach (var pz in (ReadOnlySpan<float>)[8.15f, 13.85f]) frames.Box(new Vector3(px, 5f, pz), new Vector3(0.07f, 1.42f, 0.08f));
        foreach (var pz in (ReadOnlySpan<float>)[8.86f, 10.3f, 11.7f, 13.14f])
            foreach (var px in (ReadOnlySpan<float>)[-43.85f, -37.15f]) frames.Box(new Vector3(px, 5f, pz), new Vector3(0.08f, 1.42f, 0.07f));
        // A thin bar halfway up and a thick one near the top, which ends at 5.69, just below the
        // uprights' 5.71.
        foreach (var (y, thick) in (ReadOnlySpan<(float, float)>)[(5f, 0.06f), (5.61f, 0.16f)])
        {
            foreach (var pz in (ReadOnlySpan<float>)[8.15f, 13.85f]) frames.Box(new Vector3(-40.5f, y, pz), new Vector3(5.6f, thick, 0.1f));
            foreach (var px in (ReadOnlySpan<float>)[-43.85f, -37.15f]) frames.Box(new Vector3(px, y, 11f), new Vector3(0.1f, thick, 4.4f));
        }

        _kit.Backdrop("Window bars", frames.Build("Window bars"), _kit.Palette.Painted, shadows: true);

        // The levers, and somebody's lamp.
        var levers = new MeshBuilder().Painted(Color.Hex("#3a4245"), Color.Hex("#8b9498")).BevelBox(new Vector3(0f, 0.2f, 0f), new Vector3(4f, 0.4f, 0.5f), 0.03f);
        // Every third lever is red, and numbers 1, 5 and 9 are thrown the other way. Each Push has
        // its Pop, or the tilts and offsets would add up from lever to lever.
        for (var i = 0; i < 12; i++)
            levers.Painted(i % 3 == 0 ? Color.Hex("#a5382a") : Color.Hex("#3b6a8a")).Push(new Vector3(-1.8f + i * 0.33f, 0.8f, 0f), Look.Euler(i % 4 == 1 ? 22f : -10f, 0f)).Box(Vector3.Zero, new Vector3(0.05f, 1.1f, 0.05f)).Pop();
        _kit.Backdrop("Levers", levers.Build("Levers"), _kit.Palette.Painted, new Vector3(-40.5f, Floor + 0.3f, 9.2f));
        _kit.HangingLamp(new Vector3(-40.5f, 5.2f, 11f), 7.9f, 22f, 10f);
        // Hangs from the ceiling of the lower storey, whereas the lamp above hangs from the ridge
        // at 7.9.
        _kit.HangingLamp(new Vector3(-40.5f, 2.5f, 11f), Floor, 9f, 7f, floorAbove: true);
        _kit.Sign("RIMEYARD WEST", new Vector3(-40.5f, 3.62f, 7.92f), 0f, 0.34f, Color.Hex("#f1e6c8"));
    }

    /// <summary>A timber tub on a drum of stone, frozen solid.</summary>
    private void BuildWaterTower(Vector3 foot)
    {
        // Half is the radius of the drum's collider, between its waist of 1.5 and its base of
        // 1.95. Tub and Top are the heights at which the tub begins and its wall ends.
        const float Half = 1.75f, Tub = 4.8f, Top = 8.2f;
        var stone = new MeshBuilder().Painted(new Color(0.85f, 0.84f, 0.82f), Color.White).Lathe([new(1.95f, 0f), new(1.8f, 0.5f), new(1.62f, 0.6f), new(1.5f, Tub - 0.5f), new(1.9f, Tub - 0.2f), new(1.9f, Tub), new(0f, Tub)], 12, 25f).Build("Tower drum");
        _kit.Backdrop("Tower drum", stone, Masonry, foot, shadows: true);
        var under = new SceneObject("Stone foot", _kit.Root) { Transform = { Position = foot } };
        // Drum and tub collide as two convex bodies: a single hull around both would fill the
        // space below the tub's overhang.
        under.Add<MeshCollider>(static hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, Tub, 0f), Half, 12).Build("Stone foot"), true));
        new SceneObject("Timber tub", _kit.Root) { Transform = { Position = foot } }
            .Add<MeshCollider>(static hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Lathe([new(2.2f, Tub), new(2.5f, Top), new(0f, Top + 2.3f)], 12).Build("Timber tub"), true));
        // The staves are built with foot already added, so this mesh is placed without a position.
        // Hoops and cap are built around the origin and get foot when placed; giving it here too
        // would move the tub twice as far.
        var tub = new MeshBuilder();
        for (var i = 0; i < 28; i++)
        {
            // 28 staves on a radius of 2.2 are 0.494 apart and 0.5 wide, so neighbours just
            // overlap and no light comes through.
            var turn = Look.Yaw(i * 360f / 28f);
            // Scatters the brightness without dice: i * 11 % 7 runs through 0 to 6 out of order,
            // giving 0.62 to 0.87. Stave 1 gets 4, and so 0.79.
            var light = 0.62f + 0.25f * (i * 11 % 7) / 6f;
            tub.Painted(new Color(light, light * 0.95f, light * 0.9f)).Push(foot + turn.Forward() * 2.2f + Vector3.UnitY * ((Tub + Top) * 0.5f), turn).BevelBox(Vector3.Zero, new Vector3(0.5f, Top - Tub, 0.1f), 0.015f).Pop();
        }

        tub.Cylinder(foot + Vector3.UnitY * (Tub + 0.03f), foot + Vector3.UnitY * (Tub + 0.1f), 2.2f, 28);
        _kit.Backdrop("Tower tub", tub.Build("Tower tub"), _kit.Palette.Wood, shadows: true);
        var iron = new MeshBuilder().Painted(Color.Hex("#3a4542"), Color.Hex("#8b9a94"));
        // The staves reach out to 2.25, and the hoops lie 3 cm outside them. With caps, each would
        // be a disc right through the tub.
        foreach (var y in (ReadOnlySpan<float>)[Tub + 0.3f, Tub + 1.3f, Top - 0.3f]) iron.Cylinder(new Vector3(0f, y, 0f), new Vector3(0f, y + 0.1f, 0f), 2.28f, 24, caps: false);
        iron.Tube([new(0f, Tub + 0.4f, -2.2f), new(0f, Tub + 0.4f, -3.2f), new(0f, Tub - 0.2f, -3.7f), new(0f, 3.2f, -3.75f)], 0.14f, 8);
        _kit.Backdrop("Tower hoops", iron.Build("Tower hoops"), _kit.Palette.Painted, foot, shadows: true);
        _kit.Backdrop("Tower cap", new MeshBuilder().Painted(new Color(0.8f, 0.8f, 0.8f)).Lathe([new(2.2f, Top - 0.05f), new(2.6f, Top - 0.05f), new(2.62f, Top + 0.08f), new(0f, Top + 2.3f)], 14, 25f).Build("Tower cap"), _kit.Palette.Roof, foot, shadows: true);
        // Fourteen chords, like the sides of the cap, each starting where the last one ended: 14 *
        // 25.7 is 359.8 degrees, so the ring closes but for a hair. At 2.56 they hang just inside
        // the cap's edge of 2.6.
        for (var i = 0; i < 14; i++)
        {
            Vector3 a = Look.Yaw(i * 25.7f).Forward(), b = Look.Yaw((i + 1) * 25.7f).Forward();
            _kit.Icicles(foot + a * 2.56f + Vector3.UnitY * (Top - 0.03f), foot + b * 2.56f + Vector3.UnitY * (Top - 0.03f), 1.3f);
        }
    }
}
