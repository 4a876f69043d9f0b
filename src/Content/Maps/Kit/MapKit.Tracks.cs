namespace Quellor.Content;

/// <summary>Railway tracks, laid so that boots don't notice them.</summary>
internal sealed partial class MapKit
{
    /// <summary>Rails on sleepers between two points on the floor.</summary>
    /// <param name="sunk">In pavement: only the heads of the rails are seen.</param>
    public void Track(Vector3 from, Vector3 to, bool sunk = false)
    {
        const float Gauge = 1.435f, Sleeper = 0.65f;
        var length = Vector3.Distance(from, to);
        var yaw = Look.YawOf(to - from);
        if (!sunk)
        {
            var wood = new MeshBuilder();
            for (var at = Sleeper * 0.5f; at < length; at += Sleeper)
            {
                var light = _dice.Range(0.5f, 0.72f);
                wood.Paint = new Color(light, light * 0.95f, light * 0.9f);
                wood.Push(new Vector3(0f, 0.035f, at), Look.Yaw(_dice.Range(-1.5f, 1.5f))).Box(Vector3.Zero, new Vector3(2.5f, 0.09f, 0.24f)).Pop();
            }

            Bed(Backdrop("Sleepers", wood.Build("Sleepers"), Palette.Wood, from, yaw));
        }

        var (low, high) = sunk ? (-0.05f, 0.015f) : (0.07f, 0.21f);
        var iron = new MeshBuilder().Painted(Color.Hex("#7b5a47"), Color.Hex("#c3c7c9"));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            iron.BevelBox(new Vector3(side * Gauge * 0.5f, (low + high) * 0.5f, length * 0.5f), new Vector3(0.07f, high - low, length), 0.012f);
            if (!sunk) iron.Box(new Vector3(side * Gauge * 0.5f, low + 0.02f, length * 0.5f), new Vector3(0.15f, 0.03f, length));
        }

        Bed(Backdrop("Rails", iron.Build("Rails"), Palette.Painted, from, yaw, shadows: !sunk));
    }
}
