/*
 * Sets out the things one can hide behind, from lists of positions grouped by ground: dump, farm,
 * stream and the two lanes. PlaceCover passes the lists to _kit, with a ground height and the
 * models that suit the place, and then adds drums, canisters, crates and orchard trees. HayRow,
 * Logs, GardenWall and Trough describe such models; their meshes come from functions handed over
 * with the description. The shapes are built around their own middle with their length along x, so
 * that the kit can set and turn them.
 */
namespace Quellor.Content;

/// <summary>Containers, and what stands about between them: where its middle is, and the axis along which it lies.</summary>
public sealed partial class Chaffmoor
{
    /// <summary>
    /// An entry is the x and z of the middle, then the letter of the axis it lies along, with no
    /// space between them.
    /// </summary>
    private const string DumpContainers = "17.5,-8x2 20,-13z 15.5,17z 28.2,28x 29.5,-31x 24,-38x -24,-37x";

    /// <summary>What the army has left in front of the bunker.</summary>
    private const string DumpCover =
        """
        16,5.5z 20.5,5.2x 20,-2.6x 15.5,-2z 21.5,-7.5z 20.6,14.5x 28,18.8x 30.4,20.4z 20,20x 29,23.6x 26,31x 22.5,26z 28,38x 32,36z 20,40x
        22.3,-17x 30,-15x 32.6,-20z 23,-27x 32,-26z 30,-37x 39,-35x 44,-38z 36,-41x 18.6,-24z 15,-37x 16,-14x
        """;

    /// <summary>
    /// Line breaks part entries just as spaces do; the two lines are a single list.
    /// </summary>
    private const string FarmCover =
        """
        7.5,9z 3,9x -3,12x -7.5,3x -9,7z -18,2x -16,12z -21,-1z -24,6x -24.5,-9x -31,-12z -36,-17x -40,-3z -45,-6x -37,3x -43,8z -36,20z -45,16x -17,20x -19,27z -16,35x -23.4,37z -10,39x 1,41x 7,36z
        6.6,24.6z 6,18x -1,17x -6,-8x -15,-9x 6.5,-7z 6.6,-27x -1,-28x -9,-28x -17,-30x -26,-31z -35,-30x -43,-26z -42,-38x -33,-39z -13,-37x -5,-39x -14,-42x 3,-35z 6.6,-40x -45,38z
        """;

    private const string StreamCover = "-50,0z -50,-30z -50,35z";

    private const string LaneCover = "11,20x 11.9,37z 10.1,-17z 11.5,-37x";

    private const string BackLaneCover = "50,8z 48.2,-14x 50.5,-22z 50.6,33x";

    /// <summary>
    /// Drums, canisters and crate stacks need no axis, so plain pairs do instead of a string.
    /// </summary>
    private static readonly (float X, float Z)[] Drums = [(18.4f, -10.2f), (21.6f, -13.4f), (21.7f, -14.2f), (14.4f, 13.2f), (17.6f, 16.6f), (22.4f, 4.6f), (-38.6f, 34f), (-26.4f, 39.8f), (-26.2f, 34.2f), (23.2f, -34.6f)];

    private static readonly (float X, float Z)[] Canisters = [(22.9f, -8.2f), (14.2f, -11.6f), (-36.8f, 39.9f), (20.9f, 30.6f)];

    private static readonly (float X, float Z)[] CrateStacks = [(19.6f, -16.8f), (15.4f, 21.6f), (-10.8f, 31.8f), (-23.4f, 20f), (32f, -33.4f), (-34.6f, 40f)];

    private void PlaceCover()
    {
        _kit.Group("Stock");
        _kit.Containers(DumpContainers);
        _kit.Cover(DumpCover);
        // Hay is named twice and so takes two of the five places in the list of models. The number
        // before them is the height of the ground.
        _kit.Cover(FarmCover, 0f, HayRow(), HayRow(), Logs(), GardenWall(), Trough());
        // These places lie at other heights than the yard, so Bed and Lane go in here; with 0 the
        // cover would stand at the level of the farm.
        _kit.Cover(StreamCover, Bed, GardenWall());
        _kit.Cover(LaneCover, Lane, Logs(), GardenWall());
        _kit.Cover(BackLaneCover, Lane, Logs(), GardenWall());
        foreach (var (x, z) in Drums) _kit.Drum(x, z);
        foreach (var (x, z) in Canisters) _kit.Canister(x, z);
        foreach (var (x, z) in CrateStacks) _kit.CrateStack(x, z);
        // The orchard, which has kept some of its leaves.
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)[(-34f, -35f, 4.6f), (-29.5f, -34f, 4.9f), (-29.5f, -40.5f, 4.6f), (-20f, -33.5f, 4.9f), (-18.5f, -40f, 4.4f), (-15.5f, -34f, 4.6f), (-36f, -41f, 4.9f)])
            _kit.Tree(x, z, height, x is < -30f or > -19f ? Color.Hex("#a8793a") : Color.Hex("#8a8444"));
    }

    /// <summary>
    /// Two meshes from one layout: the full bale, and a plain box without straws or strings for
    /// Plain. Both are functions, so nothing is built until it's asked for.
    /// </summary>
    private static CoverModel HayRow() => new("Hay bales", static () => HayRow(Bale), Surfaces.Straw(), CoverModel.Usual) { Plain = static () => HayRow(PlainBale) };

    private static Mesh HayRow(Mesh bale)
    {
        var shape = new MeshBuilder();
        // Turned by about 90 degrees, the bales lie lengthwise along x. The third rests at 0.44,
        // though a bale is 0.62 high: it sinks 18 cm into the two below, and the row ends at 1.06.
        foreach (var (x, y, turn) in (ReadOnlySpan<(float, float, float)>)[(-0.6f, 0f, 90f), (0.6f, 0f, 93f), (0.05f, 0.44f, 87f)]) shape.Push(new Vector3(x, y, 0f), Look.Yaw(turn)).Append(bale).Pop();
        return shape.Build("Hay bales");
    }

    /// <summary>Logs between stakes.</summary>
    private CoverModel Logs() => new("Timber logs", static () =>
    {
        var shape = new MeshBuilder();
        var dice = new Dice(8);
        // Heights and depths of seven logs, listed from the ground up: three layers of two, and
        // one on top.
        foreach (var (y, z) in (ReadOnlySpan<(float, float)>)[(0.17f, -0.24f), (0.17f, 0.1f), (0.46f, -0.1f), (0.46f, 0.2f), (0.74f, -0.2f), (0.75f, 0.09f), (0.98f, -0.04f)])
        {
            // Drawn once per log, as the sawn ends below need the same radius and length.
            float radius = dice.Range(0.15f, 0.18f), half = dice.Range(1.08f, 1.2f);
            shape.Painted(Color.Hex("#6d5a45").Times(dice.Range(0.8f, 1.1f))).Cylinder(new Vector3(-half, y, z), new Vector3(half, y, z), radius, 8);
            // The sawn ends, inside a ring of bark.
            shape.Painted(Color.Hex("#a5835a").Times(dice.Range(0.85f, 1.05f)));
            // Thin discs at 80 percent of the radius. They stand 8 mm out, so they don't flicker
            // against the end of the log and leave a dark rim around them.
            foreach (var x in (ReadOnlySpan<float>)[-half, half]) shape.Cylinder(new Vector3(x - 0.008f, y, z), new Vector3(x + 0.008f, y, z), radius * 0.8f, 8);
        }

        shape.Painted(Color.Hex("#7f6b52"), Color.Hex("#a8937a"));
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f])
            foreach (var z in (ReadOnlySpan<float>)[-0.4f, 0.38f]) shape.BevelBox(new Vector3(x, 0.56f, z), new Vector3(0.08f, 1.12f, 0.06f), 0.01f);
        // The mesh function is static, but the method isn't, since it takes its material from
        // _kit.
        return shape.Occlude(0.3f, 0.5f, floor: 0f).Build("Logs");
    }, _kit.Palette.Painted, CoverModel.Usual);

    /// <summary>A stretch of dry wall; frost has taken a few of its stones.</summary>
    private static CoverModel GardenWall() => new("Stone wall", static () =>
    {
        var shape = new MeshBuilder();
        var dice = new Dice(15);
        // Odd rows start 12 cm further left, so joints don't run straight up. Stones are 0.35 wide
        // on a step of 0.36; even rows hold six and odd ones seven.
        for (var row = 0; row < 5; row++)
            for (var x = row % 2 == 0 ? -1.02f : -1.14f; x < 1.1f; x += 0.36f)
            {
                // Only the top row can lose stones, so no holes open lower down. The row is tested
                // first, which means the lower rows draw no chance from the dice.
                if (row == 4 && dice.Chance(0.25f)) continue;
                var light = dice.Range(0.66f, 0.98f);
                // Rows rise by 0.215 with stones 0.21 high, leaving 5 mm between them. The wall
                // narrows from 0.66 at the foot to 0.46 at the top, which is at about 1.08.
                shape.Painted(new Color(light, light * 0.98f, light * 0.93f), Color.White).Push(new Vector3(x + 0.1f, 0.11f + row * 0.215f, dice.Range(-0.03f, 0.03f)), Look.Yaw(dice.Range(-4f, 4f))).BevelBox(Vector3.Zero, new Vector3(0.35f, 0.21f, 0.66f - row * 0.05f), 0.04f).Pop();
            }

        return shape.Occlude(0.25f, 0.5f, floor: 0f).Build("Dry wall");
    }, Surfaces.Rock("#c9bfa8"), CoverModel.Usual);

    /// <summary>A stone trough with a pump that has rusted fast.</summary>
    private CoverModel Trough() => new("Stone trough", static () =>
    {
        var shape = new MeshBuilder().Painted(new Color(0.62f, 0.6f, 0.55f), new Color(0.8f, 0.78f, 0.73f));
        // The sides start at 0.09 and the feet below reach up to 0.2, so they overlap and no gap
        // shows.
        foreach (var z in (ReadOnlySpan<float>)[-0.34f, 0.34f]) shape.BevelBox(new Vector3(0f, 0.52f, z), new Vector3(2.3f, 0.86f, 0.12f), 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-1.09f, 1.09f]) shape.BevelBox(new Vector3(x, 0.52f, 0f), new Vector3(0.13f, 0.86f, 0.7f), 0.03f);
        foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0.8f]) shape.BevelBox(new Vector3(x, 0.1f, 0f), new Vector3(0.4f, 0.2f, 0.76f), 0.03f);
        // The water is a little larger than the hollow, so its edges end inside the stone. It lies
        // 0.2 below the rim.
        shape.Painted(Color.Hex("#2f3a35")).Box(new Vector3(0f, 0.74f, 0f), new Vector3(2.1f, 0.02f, 0.6f));
        // The pump stands against the long side at z 0.42, and its spout bends over the rim to end
        // at 0.92, above the water.
        shape.Painted(Color.Hex("#4c6a52"), Color.Hex("#8fa890")).Cylinder(new Vector3(0.7f, 0f, 0.42f), new Vector3(0.7f, 1.12f, 0.42f), 0.07f, 8).Tube([new(0.7f, 1.02f, 0.42f), new(0.7f, 1.06f, 0.2f), new(0.7f, 0.92f, 0.12f)], 0.035f, 6);
        return shape.Occlude(0.3f, 0.5f, floor: 0f).Build("Trough");
    }, _kit.Palette.Painted, CoverModel.Usual);
}
