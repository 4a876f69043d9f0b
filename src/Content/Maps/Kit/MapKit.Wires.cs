namespace Quellor.Content;

/// <summary>Cables, ropes, fence wire, and what hangs on them.</summary>
internal sealed partial class MapKit
{
    /// <summary>Wires between two points each, and how many metres their middle hangs below the straight line.</summary>
    /// <param name="width">Metres.</param>
    public void Wires(float width, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs) =>
        Backdrop("Wires", Wire.Mesh("Wires", runs), Wire.Look).Get<MeshRenderer>()!.Override = new MaterialOverride(Own: width);

    /// <summary>Washing that nobody took in.</summary>
    public void Laundry(Vector3 from, Vector3 to)
    {
        Wires(0.012f, (from, to, 0.12f));
        var (cloth, dice) = (new MeshBuilder(), new Dice((int)(from.X * 7f + from.Z)));
        var along = (to - from).Direction();
        var length = Vector3.Distance(from, to);
        for (var at = 0.5f; at < length - 0.9f;)
        {
            float wide = dice.Range(0.5f, 1.1f), tall = dice.Range(0.7f, 1.25f);
            cloth.Painted(dice.Pick([Color.Hex("#e4dac6"), Color.Hex("#b85a42"), Color.Hex("#6f8f9a"), Color.Hex("#d8b468"), Color.Hex("#c9c4bc")]));
            for (var i = 0; i < 4; i++)
            {
                float a = at + wide * i / 4f, b = at + wide * (i + 1) / 4f, wave = 0.07f * MathF.Sin(a * 5f), next = 0.07f * MathF.Sin(b * 5f);
                var across = Vector3.Cross(Vector3.UnitY, along);
                Vector3 p = from + along * a - Vector3.UnitY * 0.08f, q = from + along * b - Vector3.UnitY * 0.08f;
                cloth.Quad(p - Vector3.UnitY * tall + across * wave, p, q, q - Vector3.UnitY * tall + across * next, across);
            }

            at += wide + dice.Range(0.12f, 0.5f);
        }

        Backdrop("Laundry", cloth.Build("Laundry"), Linen, shadows: true);
    }

    public Material Linen { get; } = new("Cloth linen") { TwoSided = true, Smoothness = 0.05f };
}
