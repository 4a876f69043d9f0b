namespace Quellor.Content;

/// <summary>Cracks in floors, each of another length, turn and kind. Those of a texture would be seen again every few metres.</summary>
internal sealed partial class MapKit
{
    private const float CracksTile = 0.5f;

    private readonly Material _cracks = new("Cracks") { Color = Color.Hex("#2b2826").WithAlpha(0.8f), Blend = Blend.Alpha, Smoothness = 0.05f, Queue = -4 };

    /// <param name="isFree">Where there may be one.</param>
    public void Cracks((float From, float To) x, (float From, float To) z, int count, Func<float, float, bool> isFree, float y = 0f)
    {
        _cracks.Texture ??= Surfaces.CrackSheet;
        const int Parts = 3;
        var corners = new List<(Vector3 At, Vector2 Sheet)>[Parts * Parts];
        for (var i = 0; i < corners.Length; i++) corners[i] = [];
        for (var i = 0; i < count; i++)
        {
            var at = new Vector3(_looks.Range(x.From, x.To), y + 0.008f, _looks.Range(z.From, z.To));
            var turn = Look.Yaw(_looks.Range(0f, 360f));
            float size = _looks.Range(0.9f, 2.6f), narrow = _looks.Range(0.5f, 1f);
            var tile = new Vector2(_looks.Range(0, 2), _looks.Range(0, 2)) * CracksTile;
            if (!isFree(at.X, at.Z)) continue;
            int column = Math.Clamp((int)((at.X - x.From) / (x.To - x.From) * Parts), 0, Parts - 1), row = Math.Clamp((int)((at.Z - z.From) / (z.To - z.From) * Parts), 0, Parts - 1);
            foreach (var (u, v) in (ReadOnlySpan<(float, float)>)[(0f, 0f), (0f, 1f), (1f, 1f), (1f, 0f)])
                corners[row * Parts + column].Add((at + Vector3.Transform(new Vector3((u - 0.5f) * 2f * size, 0f, (v - 0.5f) * 2f * size * narrow), turn), tile + new Vector2(u, v) * CracksTile));
        }

        foreach (var part in corners)
            if (part.Count > 0)
                Backdrop("Cracks", new Mesh
                {
                    Name = "Cracks", Positions = [.. part.Select(corner => corner.At)], Coordinates = [.. part.Select(corner => corner.Sheet)], Normals = [.. part.Select(_ => Vector3.UnitY)],
                    Indices = [.. Enumerable.Range(0, part.Count / 4).SelectMany(i => new[] { i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3 })],
                }.Changed(), _cracks);
    }
}
