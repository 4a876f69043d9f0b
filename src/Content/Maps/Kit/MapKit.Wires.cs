namespace Quellor.Content;

/// <summary>Cables, ropes and fence wire.</summary>
internal sealed partial class MapKit
{
    private readonly Material _wire = new("Wire") { Color = Color.Hex("#25282a"), Blend = Blend.Alpha, Effect = SurfaceEffects.Wire };

    /// <summary>Wires between two points each, and how many metres their middle hangs below the straight line.</summary>
    /// <param name="width">Metres.</param>
    public void Wires(float width, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs)
    {
        const float Step = 6f;
        List<Vector3> places = [], ways = [];
        List<int> corners = [];
        foreach (var (from, to, sag) in runs)
        {
            var count = Math.Max(sag > 0f ? 10 : 1, (int)MathF.Ceiling(Vector3.Distance(from, to) / Step));
            for (var i = 0; i <= count; i++)
            {
                var (here, way) = (At((float)i / count), (At((i + 1f) / count) - At((i - 1f) / count)).Direction());
                if (i > 0) corners.AddRange([places.Count - 2, places.Count - 1, places.Count + 1, places.Count - 2, places.Count + 1, places.Count]);
                places.AddRange([here, here]);
                ways.AddRange([-way, way]);
            }

            Vector3 At(float part) => Vector3.Lerp(from, to, part) - Vector3.UnitY * (sag * 4f * part * (1f - part));
        }

        var mesh = new Mesh { Name = "Wires", Positions = [.. places], Normals = [.. ways], Indices = [.. corners] }.Changed();
        Backdrop("Wires", mesh, _wire).Get<MeshRenderer>()!.Override = new MaterialOverride(Own: width);
    }
}
