namespace Quellor.Content;

/// <summary>Cables, ropes, fence wire, and what hangs on them.</summary>
internal sealed partial class MapKit
{
    /// <summary>Wires between two points each, and how many metres their middle hangs below the straight line.</summary>
    /// <param name="width">Metres.</param>
    public void Wires(float width, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs) =>
        Backdrop("Wires", Wire.Mesh("Wires", runs), Wire.Look).Get<MeshRenderer>()!.Override = new MaterialOverride(Own: width);

    /// <summary>Washing that nobody took in. It hides players and enemies alike.</summary>
    public void Laundry(Vector3 from, Vector3 to)
    {
        const float Sag = 0.12f;
        Wires(0.012f, (from, to, Sag));
        var (cloth, dice) = (new MeshBuilder(), new Dice((int)(from.X * 7f + from.Z)));
        var along = (to - from).Direction();
        var across = Vector3.Cross(Vector3.UnitY, along);
        var length = Vector3.Distance(from, to);
        var hung = new List<(float From, float To, float Hem, float Top)>();
        for (var at = 0.4f; at < length - 1f; at += dice.Range(0.12f, 0.5f))
        {
            var tone = dice.Pick([Color.Hex("#e4dac6"), Color.Hex("#b85a42"), Color.Hex("#6f8f9a"), Color.Hex("#d8b468"), Color.Hex("#c9c4bc")]);
            var kind = dice.Range(0, 4);
            ReadOnlySpan<(float From, float To, float Top, float Hem)> pieces = kind switch
            {
                0 => [(0f, 0.17f, 0.05f, 0.36f), (0.15f, 0.6f, 0f, 0.68f), (0.58f, 0.75f, 0.05f, 0.36f)], // a shirt
                1 => [(0f, 0.42f, 0f, 0.2f), (0f, 0.2f, 0.2f, 0.98f), (0.22f, 0.42f, 0.2f, 0.95f)],       // trousers
                2 => [(0f, 0.48f, 0f, 0.8f)],
                _ => [(0f, 0.95f, 0f, 0.72f)],
            };
            foreach (var (left, right, top, hem) in pieces) Hang(at + left, at + right, top, hem, tone);
            at += pieces[^1].To;
        }

        Backdrop("Laundry", cloth.Build("Laundry"), Linen, shadows: true).Add<HungCloth>(line => (line.from, line.to, line.pieces) = (from, to, [.. hung]));

        // Cloth falls in folds, which grow towards the hem.
        void Hang(float left, float right, float top, float hem, Color tone)
        {
            var middle = (left + right) * 0.5f;
            hung.Add((left, right, At(middle, hem, 0f).Y, At(middle, top, 0f).Y));
            var folds = Math.Max(3, (int)((right - left) / 0.07f));
            for (var i = 0; i < folds; i++)
            {
                float a = Maths.Lerp(left, right, (float)i / folds), b = Maths.Lerp(left, right, (i + 1f) / folds);
                Vector3 p = At(a, top, 0.05f), q = At(b, top, 0.05f), r = At(b, hem, 1f), s = At(a, hem, 1f);
                var normal = Vector3.Cross(q - p, s - p).Direction();
                cloth.Painted(tone.Times(i % 2 == 0 ? 0.9f : 1f)).Quad(s, p, q, r, Vector3.Dot(normal, across) < 0f ? -normal : normal);
            }
        }

        Vector3 At(float on, float down, float loose) => from + along * on - Vector3.UnitY * (down + Sag * 4f * on * (length - on) / (length * length)) + across * (loose * (0.035f * MathF.Sin(on * 41f) + 0.05f * MathF.Sin(on * 5f)));
    }

    public Material Linen { get; } = new("Cloth linen") { TwoSided = true, Smoothness = 0.05f };
}
