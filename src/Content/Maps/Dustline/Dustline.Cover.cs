/*
 * Places the things players can hide behind, from lists of positions written as text or as pairs.
 * PlaceCover hands each text list to _kit together with a height and the models for that district,
 * and then sets out drums, canisters and crates one by one. MudWall, Cart and RiverRock describe
 * models of this map's own: each gives CoverModel a name, a function that builds the mesh, and a
 * material. These functions use builders of their own and never touch the shared _dress, so the
 * order of calls towards other districts does not matter to them.
 */
namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Dustline
{
    /// <summary>
    /// An entry is x, a comma, z, and at once the letter of the axis: 15.5,-27z stands at x 15.5, z
    /// -27 and lies along z.
    /// </summary>
    private const string BorderContainers = "15.5,-27z 38,-33z 48,-30x 37.4,30x 47,40z 28,39z";

    /// <summary>
    /// This list runs over two lines, so entries are parted by a line end as well as by blanks.
    /// </summary>
    private const string BorderCover =
        """
        15,-8z 16,3x 14.5,-20x 25,-20x 20,-29z 36.5,-17x 30.5,-19x 24,-30.5x 21,-38z 35,-40x 44,-37z 43,-25x 51,-24z 35,-29x 49,-10x 43,-10z 42,-0.5x 34.5,4.5z
        47,3z 37,18x 49.5,15.5x 17,8x 29.5,3x 29,17z 31,11z 22,20x 14.5,32z 22,36x 34,36z 14,42z 23,47x 33,49x 42,48x
        """;

    /// <summary>Where traders have left what they sold.</summary>
    private const string MarketCover = "1,31x 7,26z -4,22.5x -17,19z -24.5,16z -17,5x -10,5.5x -1,7x 6,3.5x -26,5z -33,6x -40,4x -37,9x -30.5,1z -31,-5z -14.8,-5z";

    private const string TownCover =
        """
        9,46x 3,49z -5,44x -3,38z -14,40z -12,47x -21,44x -24,50z -38,49x -41,45z 10.5,33z -25,28z -24.5,36z -14.5,-17x -9,-18x 2,-14x 8,-15z 1,-20x -3.5,-21z
        -15,-23x -22,-23z -31,-22x -38,-20x -41,-28z -33,-31z -26,-31x -24,-38z -13,-38x -11,-31.5x -36,-38x -41,-37z 11,-33z 10.5,-21z
        """;

    private const string RiverCover = "-50,-32z -46.5,-22x -50.5,-14z -46,-4x -50,3z -50.5,14z -46.5,20z -49.5,30x -50.5,38z -46.5,48.5x";

    /// <summary>
    /// Plain x and z without an axis, unlike the text lists above.
    /// </summary>
    private static readonly (float X, float Z)[] Drums = [(49.6f, -34.2f), (50.4f, -34.8f), (50.2f, -33.6f), (39.2f, -28.2f), (38.2f, 8.2f), (48.4f, 8.4f), (33.6f, 15.4f), (49.8f, 22.8f), (27.4f, 13f), (14f, -35.6f)];

    private static readonly (float X, float Z)[] Canisters = [(-10.6f, 18.8f), (-1.6f, 11.2f), (7.6f, 11.4f), (8.2f, 21f)];

    private static readonly (float X, float Z)[] CrateStacks = [(-14.8f, -11f), (-30.8f, -12f), (-25f, 21.6f), (10.4f, 8.6f), (-24.8f, 40.4f), (10.2f, -12.4f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(BorderContainers);
        _kit.Cover(BorderCover, 0f, CoverModel.Sandbags, CoverModel.Barrier(_kit.Palette), CoverModel.Barrier(_kit.Palette));
        _kit.Cover(MarketCover, 0f, Stall(), Stall(), CoverModel.Sandbags, Cart());
        _kit.Cover(TownCover, 0f, MudWall(), MudWall(), CoverModel.Sandbags, CoverModel.Crates(_kit.Palette), Cart());
        // Only the river's list is set at Bed; the other lists are set at height 0.
        _kit.Cover(RiverCover, Bed, RiverRock(0), RiverRock(1), RiverRock(2));
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z) in CrateStacks) _kit.CrateStack(x, z);
    }

    /// <summary>What is left of a garden wall.</summary>
    private static CoverModel MudWall() => new("Stone wall", static () =>
    {
        var shape = new MeshBuilder().Painted(new Color(0.9f, 0.87f, 0.82f), Color.White);
        float[] tops = [0.9f, 1.1f, 1.08f, 0.98f, 1.1f, 0.72f];
        // Six pieces stand 0.4 apart and are 0.41 wide, so they overlap by 0.01 and leave no
        // slits. Half its height as the middle puts each foot at 0. The depth changes between 0.6
        // and 0.56, so that neighbours' faces don't lie in one plane.
        for (var i = 0; i < tops.Length; i++) shape.BevelBox(new Vector3(-1f + i * 0.4f, tops[i] * 0.5f, 0f), new Vector3(0.41f, tops[i], 0.6f - 0.04f * (i % 2)), 0.05f);
        return shape.Build("Mud wall");
    }, Ochre, CoverModel.Usual);

    /// <summary>A hand cart that tipped over, with its load of sacks.</summary>
    private CoverModel Cart() => new("Timber cart", static () =>
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8a6845"), Color.Hex("#c39b6e"));
        // The boards are laid flat in this frame and tipped by 74 degrees as a whole. Five of them
        // make 1.04, which then stands from about 0.06 to 1.06 above the ground.
        shape.Push(new Vector3(0f, 0.56f, 0.1f), Look.Euler(-74f, 0f));
        for (var i = 0; i < 5; i++) shape.BevelBox(new Vector3(0f, 0f, -0.42f + i * 0.21f), new Vector3(2.1f, 0.05f, 0.2f), 0.01f);
        shape.Pop();
        // The axle is fixed below the boards, and the wheels turn beside them.
        shape.Painted(Color.Hex("#6a4c33"), Color.Hex("#a88461")).Box(new Vector3(0f, 0.52f, -0.03f), new Vector3(2.18f, 0.08f, 0.22f));
        foreach (var x in (ReadOnlySpan<float>)[-1.1f, 1.1f])
        {
            // Turned by 90 degrees, the wheel can be drawn in local x and y and still has its axle
            // along the cart's x.
            shape.Push(new Vector3(x, 0.52f, -0.12f), Look.Yaw(90f));
            // Each bar runs through the hub to both sides, so four bars 45 degrees apart look like
            // eight spokes.
            for (var spoke = 0; spoke < 4; spoke++) shape.Push(Vector3.Zero, Look.Euler(0f, 0f, spoke * 45f)).Box(Vector3.Zero, new Vector3(0.05f, 0.98f, 0.04f)).Pop();
            // The turn comes before the offset of 0.5, which carries each part around the hub. A
            // fourteenth of the circle is 0.224 long, and parts of 0.24 close the rim.
            for (var part = 0; part < 14; part++) shape.Push(Vector3.Zero, Look.Euler(0f, 0f, part * 360f / 14f)).Box(new Vector3(0f, 0.5f, 0f), new Vector3(0.24f, 0.06f, 0.06f)).Pop();
            shape.Pop();
        }

        for (var i = 0; i < 4; i++) shape.Painted(i % 2 == 0 ? Color.Hex("#d8c39a") : Color.Hex("#c2a67a")).Ellipsoid(new Vector3(-0.75f + i * 0.5f, 0.17f, 0.26f), new Vector3(0.32f, 0.2f, 0.2f), 9);
        return shape.Build("Cart");
    }, _kit.Palette.Painted, CoverModel.Usual);

    /// <summary>
    /// Kind picks two neighbouring rocks: pair 0 has shapes 0 and 1, pair 1 has 1 and 2. The shape
    /// they share is turned and scaled differently, and both sit 0.1 deep so that no edge floats.
    /// </summary>
    private static CoverModel RiverRock(int kind) => new($"Rock pair {kind}", () =>
        new MeshBuilder().Push(new Vector3(-0.45f, -0.1f, 0f), Look.Yaw(kind * 70f), new Vector3(1.7f, 1.35f, 1.35f)).Append(Nature.Rock(kind)).Pop()
            .Push(new Vector3(0.62f, -0.1f, 0.05f), Look.Yaw(kind * 40f + 90f), new Vector3(1.3f, 1.25f, 1.3f)).Append(Nature.Rock(kind + 1)).Pop().Build("River rocks"),
        Surfaces.Rock("#d0b28a"), CoverModel.Usual);
}
