namespace Quellor.Content;

/// <summary>More of the same country all around: small fields, hedges, elms, a church, all the paler the farther they are.</summary>
public sealed partial class Chaffmoor
{
    private void BuildHorizon()
    {
        const float Out = 260f;
        _kit.Group("Far away");
        // Neighbours share the points along their edges, or there would be cracks between them.
        ReadOnlySpan<(float, float)> columns = [(-Out, West - 0.3f), (West - 0.3f, East + 0.3f), (East + 0.3f, Out)], rows = [(-Out, South - 0.3f), (South - 0.3f, North + 0.3f), (North + 0.3f, Out)];
        for (var i = 0; i < 9; i++)
            if (i != 4) _kit.Backdrop("Far fields", MapKit.Surface("Far fields", columns[i % 3], rows[i / 3], 9f, Country, Field), Far);
        Hedgerows();
        Elms();
        Church(new Vector3(-92f, Country(-92f, 96f), 96f));
        Poles();
    }

    private static Material Far => field ??= new Material("Far soil") { Smoothness = 0.05f };

    /// <summary>Flat where gates have their rooms, then rolling.</summary>
    private static float Country(float x, float z)
    {
        var away = Math.Max(Math.Max(x - East, West - x), Math.Max(z - North, South - z));
        return -0.06f - (x > East - 1f && away < 12f || MathF.Abs(x - 11f) < 12f && z > 0f && away < 12f ? 1.5f : 0f) + Maths.SmoothStep(0f, 1f, (away - 14f) / 60f) * (Noise.Layered(x * 0.012f + 9f, z * 0.012f + 4f, 3) - 0.3f) * 26f;
    }

    private static Color Field(float x, float z, float steep)
    {
        // Fields are some 40 m wide, each with a crop of its own.
        var crop = Noise.At(MathF.Floor((x + z * 0.2f) / 42f) * 3.7f + 5f, MathF.Floor((z - x * 0.15f) / 38f) * 2.9f + 2f);
        var tone = crop < 0.35f ? Color.Hex("#b59a58") : crop < 0.55f ? Color.Hex("#7c7f46") : crop < 0.75f ? Color.Hex("#8d8a4e") : Color.Hex("#8a7250");
        return tone.Times(0.72f + 0.3f * Noise.Layered(x * 0.05f, z * 0.05f, 2));
    }

    private void Hedgerows()
    {
        var (shape, dice) = (new MeshBuilder(), new Dice(31));
        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)
                 [
                     (new(-58f, 62f), new(70f, 66f)), (new(-120f, 88f), new(90f, 104f)), (new(30f, 66f), new(44f, 150f)), (new(-30f, 64f), new(-44f, 140f)), (new(-64f, -58f), new(64f, -62f)), (new(-110f, -92f), new(110f, -86f)), (new(4f, -61f), new(-10f, -150f)),
                     (new(66f, -70f), new(70f, 80f)), (new(100f, -90f), new(96f, 110f)), (new(68f, 10f), new(150f, 22f)), (new(-64f, -70f), new(-68f, 84f)), (new(-104f, -100f), new(-98f, 110f)), (new(-66f, -6f), new(-150f, 10f)),
                 ])
        {
            // Grown together into one ragged band: both sides, and a ridge that is lighter than they are.
            var along = Vector2.Normalize(to - from);
            var aside = new Vector2(-along.Y, along.X);
            var length = Vector2.Distance(from, to);
            var last = Cut(0f);
            for (var at = 1.9f; at < length; at += dice.Range(1.3f, 2.6f))
            {
                var next = Cut(at);
                var tone = Color.Lerp(Color.Hex("#454c2d"), Color.Hex("#75683a"), dice.Value).Times(dice.Range(0.75f, 1.05f));
                var out_ = new Vector3(aside.X, 0.35f, aside.Y).Direction();
                shape.Painted(tone.Times(0.8f)).Quad(last.Left, next.Left, next.LeftTop, last.LeftTop, out_).Quad(last.Right, next.Right, next.RightTop, last.RightTop, out_ with { X = -out_.X, Z = -out_.Z });
                shape.Painted(tone.Times(1.2f)).Quad(last.LeftTop, next.LeftTop, next.RightTop, last.RightTop, Vector3.UnitY);
                last = next;
            }

            (Vector3 Left, Vector3 LeftTop, Vector3 RightTop, Vector3 Right) Cut(float at)
            {
                var foot = Vector2.Lerp(from, to, at / length);
                // Here and there a tree was left to grow.
                float tall = dice.Chance(0.09f) ? dice.Range(3.6f, 5.4f) : dice.Range(1.3f, 2.9f), wide = dice.Range(0.9f, 1.6f) + tall * 0.12f;
                return (On(wide, -0.4f), On(wide * 0.55f, tall * dice.Range(0.8f, 1f)), On(-wide * 0.55f, tall * dice.Range(0.8f, 1f)), On(-wide, -0.4f));

                Vector3 On(float out_, float up) => new(foot.X + aside.X * out_, Country(foot.X, foot.Y) + up, foot.Y + aside.Y * out_);
            }
        }

        _kit.Backdrop("Hedgerows", shape.Build("Hedgerows"), Far);
    }

    /// <summary>Tall ones right behind the hedges, which frame the sky, and groups of them farther out.</summary>
    private void Elms()
    {
        foreach (var (x, z, height) in (ReadOnlySpan<(float, float, float)>)
                 [
                     (-48f, 49f, 12f), (-38f, 47.5f, 10f), (-14f, 48f, 13f), (-4f, 47.4f, 10f), (3f, 49f, 12f), (19.4f, 48f, 13f), (38f, 48f, 11f), (47f, 49f, 13f), (57f, 26f, 12f), (56f, 36f, 10f), (57f, 0f, 13f), (56f, -10f, 11f), (57f, -24f, 12f),
                     (56f, -38f, 10f), (40f, -51.9f, 12f), (31f, -51.9f, 10f), (9f, -51.9f, 13f), (-4f, -51.9f, 11f), (-14f, -48f, 12f), (-38f, -48f, 11f), (-47f, -47.6f, 13f), (-57f, -30f, 12f), (-56f, -14f, 10f), (-57f, 4f, 13f), (-56f, 18f, 11f), (-57f, 34f, 12f),
                 ])
            Elm(x, z, height);
        var dice = new Dice(18);
        for (var i = 0; i < 34; i++)
        {
            var at = Look.Yaw(i * 360f / 34f + dice.Range(-6f, 6f)).Forward() * dice.Range(84f, 165f);
            Elm(at.X, at.Z, dice.Range(0, 2) == 0 ? 12f : 10f);
        }

        void Elm(float x, float z, float height)
        {
            var (at, kind, yaw) = (new Vector3(x, Country(x, z) - 0.1f, z), (int)(MathF.Abs(x) + height) % 3, x * 37f);
            var near = MathF.Abs(x) < 60f && MathF.Abs(z) < 52f;
            _kit.Backdrop("Elm", Trunk(height, kind), _kit.Palette.Bark, at, yaw, shadows: near);
            _kit.Backdrop("Elm crown", Crown(height, kind), Foliage.Leaves, at, yaw, shadows: near);
        }
    }

    private readonly Dictionary<(float, int, bool), Mesh> _elms = [];

    private Mesh Trunk(float height, int kind) => _elms.TryGetValue((height, kind, false), out var known) ? known : _elms[(height, kind, false)] = Nature.Trunk(height, kind, Color.Hex("#7d6c5a"));

    private Mesh Crown(float height, int kind) => _elms.TryGetValue((height, kind, true), out var known) ? known : _elms[(height, kind, true)] = Nature.Crown(height, kind, kind == 0 ? Color.Hex("#a5813c") : kind == 1 ? Color.Hex("#7f8042") : Color.Hex("#8e6a36"));

    /// <summary>Its bell calls nobody any more.</summary>
    private void Church(Vector3 foot)
    {
        var shape = new MeshBuilder().Painted(Color.Hex("#8d8776"), Color.Hex("#b0aa98")).BevelBox(new Vector3(0f, 8f, 0f), new Vector3(6f, 18f, 6f), 0.1f).BevelBox(new Vector3(11f, 4f, 0f), new Vector3(17f, 9f, 8f), 0.1f);
        shape.Painted(Color.Hex("#5a5d62")).Push(new Vector3(0f, 17f, 0f), Look.Yaw(45f)).Lathe([new(4.5f, 0f), new(0.1f, 15f), new(0f, 15f)], 4, 10f).Pop();
        shape.Push(new Vector3(2.6f, 0f, 0f), Look.Yaw(90f)).Extrude([new(-4.6f, 8.4f), new(0f, 13f), new(4.6f, 8.4f)], 17f).Pop();
        shape.Painted(Color.Hex("#2f2c27"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) shape.Box(new Vector3(0f, 13.6f, side * 3f), new Vector3(1.4f, 3f, 0.1f)).Box(new Vector3(side * 3f, 13.6f, 0f), new Vector3(0.1f, 3f, 1.4f));
        _kit.Backdrop("Church", shape.Build("Church"), _kit.Palette.Painted, foot - Vector3.UnitY, 20f);
    }

    /// <summary>The line to the farm.</summary>
    private void Poles()
    {
        var pole = new MeshBuilder().Painted(Color.Hex("#5f4c39")).Cylinder(Vector3.Zero, new Vector3(0f, 8.6f, 0f), 0.15f, 6, 0.1f).Box(new Vector3(0f, 8f, 0f), new Vector3(1.9f, 0.13f, 0.13f)).Build("Power pole");
        var cables = new List<(Vector3, Vector3, float)>();
        Vector3[] feet = Array.ConvertAll<(float X, float Z), Vector3>([(118f, -52f), (86f, -50f), (54.6f, -47.4f), (27.2f, -46.6f), (-8f, -46.2f)], static at => new Vector3(at.X, Country(at.X, at.Z) - 0.1f, at.Z));
        for (var i = 0; i < feet.Length; i++)
        {
            _kit.Backdrop("Power pole", pole, _kit.Palette.Painted, feet[i], 90f, shadows: true);
            if (i > 0)
                foreach (var side in (ReadOnlySpan<float>)[-0.85f, 0.85f]) cables.Add((feet[i - 1] + new Vector3(0f, 8.1f, side), feet[i] + new Vector3(0f, 8.1f, side), 0.9f));
        }

        foreach (var side in (ReadOnlySpan<float>)[-0.85f, 0.85f]) cables.Add((feet[^1] + new Vector3(0f, 8.1f, side), new(-7.5f + side, 15f, -24f), 0.6f));
        _kit.Wires(0.03f, [.. cables]);
    }
}
