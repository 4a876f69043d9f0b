/*
 * Paints the ground and scatters what lies on it. PaintMarks lays the lines, sets words through
 * GroundWord, then adds oil, puddles, litter and drifts through the shared _kit. Many positions
 * repeat the place of a building or a gate as plain numbers, so whoever moves one of those must
 * move its marks as well. IsLitterGround is the filter that the litter scatter gets.
 */
namespace Quellor.Content;

/// <summary>Paint on the ground: the runway's, the taxiway's, and the red line around the tower that nobody may cross unasked.</summary>
public sealed partial class Redline
{
    private void PaintMarks()
    {
        _kit.Group("Marks");
        _kit.Mirrors = 1.1f;
        Color white = Color.White, yellow = Color.Hex("#e0a83c"), red = Color.Hex("#c8402f");
        // Centre line and runway numbers hang on this value and follow if South or RunwayEdge
        // changes. The eight threshold bars do not: they start at z -37.6 and step by 0.94 up to
        // -31.02.
        const float Middle = (South + RunwayEdge) * 0.5f;
        _kit.Lines("Runway lines", white, 0f, (new(-35f, Middle), new(43f, Middle), 0.5f, 6f), (new(-51f, South + 1.2f), new(51f, South + 1.2f), 0.35f, 0f), (new(-51f, RunwayEdge - 1f), new(51f, RunwayEdge - 1f), 0.35f, 0f));
        var threshold = new (Vector2, Vector2, float, float)[8];
        for (var i = 0; i < 8; i++) threshold[i] = (new(-50.5f, -37.6f + i * 0.94f), new(-44.5f, -37.6f + i * 0.94f), 0.6f, 0f);
        _kit.Lines("Threshold lines", white, 0f, threshold);
        GroundWord("09", new Vector3(-38.5f, 0f, Middle), 90f, 3.8f, new Color(0.86f, 0.85f, 0.8f));
        GroundWord("27", new Vector3(46f, 0f, Middle), 270f, 3.8f, new Color(0.86f, 0.85f, 0.8f));
        _kit.Lines("Taxi lines", yellow, 0f,
            (new(41f, -28f), new(41f, 19f), 0.22f, 0f), (new(41f, 14f), new(23f, 14f), 0.22f, 0f), (new(23f, 14f), new(11f, 7f), 0.22f, 0f),
            (new(38f, -28f), new(44.5f, -28f), 0.2f, 0f), (new(38f, -27.4f), new(44.5f, -27.4f), 0.2f, 0.9f), (new(-34f, 14f), new(9f, 14f), 0.16f, 2.7f));
        // The rectangle has to enclose the tower base, x -27 to -13.5 and z 30 to 44, and the
        // uplink deck east of it. The STOP words are tied to S and E, 2.6 and 2.2 outside the
        // line.
        const float W = -34f, E = 13f, S = 15.6f, N = 52f;
        _kit.Lines("Red lines", red, 0f, (new(W, S), new(E, S), 0.55f, 0f), (new(E, S), new(E, N), 0.55f, 0f), (new(W, N), new(E, N), 0.55f, 0f), (new(W, S), new(W, N), 0.55f, 0f));
        _kit.Lines("Red line edges", white, 0f, (new(W - 0.45f, S - 0.45f), new(E + 0.45f, S - 0.45f), 0.14f, 0f), (new(E + 0.45f, S - 0.45f), new(E + 0.45f, N), 0.14f, 0f), (new(W - 0.45f, S - 0.45f), new(W - 0.45f, N), 0.14f, 0f));
        // Where jets are parked in the hangars, and how they are pulled in.
        _kit.Lines("Hangar lines", yellow, 0f,
            (new(-41f, -18f), new(-17f, -18f), 0.16f, 0f), (new(-41f, -23.5f), new(-18f, -23.5f), 0.1f, 1.8f), (new(-30f, -12.6f), new(-18f, -12.6f), 0.1f, 1.8f),
            (new(35f, 20.5f), new(35f, 42f), 0.16f, 0f), (new(29.4f, 21f), new(29.4f, 40f), 0.1f, 1.8f), (new(40.6f, 21f), new(40.6f, 40f), 0.1f, 1.8f));
        GroundWord("1", new Vector3(-20.6f, 0f, -20.8f), 270f, 1.8f, yellow);
        GroundWord("2", new Vector3(37.8f, 0f, 23f), 0f, 1.8f, yellow);
        GroundWord("STOP", new Vector3(-20f, 0f, S - 2.6f), 0f, 1.7f, red);
        GroundWord("STOP", new Vector3(E + 2.2f, 0f, 21f), 270f, 1.7f, red);

        foreach (var (x, z) in Drums) _kit.Oil(x + 0.5f, z - 0.35f, 0.42f);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(33f, -1f, 0.9f), (45f, -12f, 0.8f), (-30f, -20f, 0.8f), (31f, 30f, 1f), (20f, -12f, 1.1f), (0f, 7f, 0.7f)]) _kit.Oil(x, z, radius);
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(-12f, 21f, 1.9f), (4f, 20.5f, 1.6f), (-25f, -33.4f, 2f), (6f, -36f, 2f), (34f, -31f, 1.8f), (22f, 10f, 1.5f), (-41f, 8f, 1.8f), (-24f, 49f, 1.7f), (44f, 10f, 1.9f), (15f, 32f, 1.5f)])
            _kit.Puddle(x, z, radius);
        _kit.Litter((West, East), (RunwayEdge, North), 320, IsLitterGround);
        Vector2 north = new(0f, 1f), south = new(0f, -1f), east = new(1f, 0f), west = new(-1f, 0f);
        // Each stretch comes with the direction that points away from its wall. The gaps between
        // stretches keep ways free: along the west border z 1 to 5 and 32 to 36, along the north x
        // 4 to 8 and 31 to 35, along the east z 6 to 10.
        _kit.Drifts(
            (new(West, 5f), new(West, 32f), east), (new(West, 36f), new(West, North), east), (new(West, -25f), new(West, 1f), east), (new(East, 10f), new(East, North), west), (new(East, -25f), new(East, 6f), west),
            (new(West, North), new(4f, North), south), (new(8f, North), new(31f, North), south), (new(35f, North), new(East, North), south),
            (new(-42f, -6f), new(-23.5f, -6f), north), (new(-42f, -29f), new(-37f, -29f), south), (new(-33f, -29f), new(-17f, -29f), south), (new(-27f, 30f), new(-21.6f, 30f), south), (new(-27f, 39f), new(-27f, 31f), west));
    }

    private void GroundWord(string text, Vector3 at, float yaw, float height, Color paint)
    {
        var word = new MeshBuilder { Paint = paint };
        // The word is built upright without depth and tipped by 90 degrees to lie flat; the lift
        // of 0.013 below keeps it from sharing a plane with the ground.
        word.Push(Vector3.Zero, Look.Euler(90f, 0f)).Append(Lettering.Word(text, height, depth: 0f)).Pop();
        _kit.Backdrop("Ground letters", word.Build(text), _kit.Palette.Marking, at + Vector3.UnitY * 0.013f, yaw);
    }

    private static bool IsLitterGround(float x, float z)
    {
        // Footprints grow by 0.3 on each side, so nothing pokes through a wall. The two houses are
        // written out as in BuildOps and must change with it.
        foreach (var ((fromX, toX), (fromZ, toZ)) in (ReadOnlySpan<((float, float), (float, float))>)[(BaseX, BaseZ), (WestHangarX, WestHangarZ), (EastHangarX, EastHangarZ), ((-48f, -37f), (16f, 27f)), ((-4f, 8f), (2f, 12f)), ((-3f, 20f), (-19f, -14f))])
            if (x > fromX - 0.3f && x < toX + 0.3f && z > fromZ - 0.3f && z < toZ + 0.3f) return false;
        // Distance to the nearest of the east, west and north borders. MathF.Abs(x) measures both
        // sides from East, which needs a field centred on x = 0; the south does not count.
        var wall = Math.Min(East - MathF.Abs(x), North - z);
        // Litter gathers along the borders, since the noise has less to beat there: a value of 0.4
        // passes at 2 from the wall but fails at 10. The last half metre stays empty.
        return wall > 0.5f && Noise.At(x * 0.4f + 31f, z * 0.4f + 17f) > (wall < 3f ? 0.3f : 0.58f);
    }
}
