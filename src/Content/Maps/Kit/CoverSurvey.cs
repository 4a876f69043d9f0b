namespace Quellor.Content;

/// <summary>Goes over the places where a map expects cover once everything stands, and keeps those that are free, solid and not crowded.</summary>
[Order(update: 5_000)]
internal sealed class CoverSurvey : Component
{
    private const float Crowded = 2.1f;

    internal readonly record struct Spot(Vector3 At, Vector3 Towards, bool Low);

    public List<Spot> Spots { get; set; } = [];

    protected override void OnCreated()
    {
        var taken = new List<Vector3>();
        foreach (var spot in Spots)
        {
            if (!Navigation.Sample(spot.At, 0.45f, out var ground) || MathF.Abs(ground.Y - spot.At.Y) > 0.3f) continue;
            if (taken.Exists(other => Vector3.DistanceSquared(other, ground) < Crowded * Crowded)) continue;
            var made = new SceneObject("Cover", Transform);
            made.Transform.Position = ground;
            var point = made.Add<CoverPoint>();
            (point.coverDirection, point.low) = (spot.Towards, spot.Low);
            if (point.IsHard) taken.Add(ground);
            else made.DestroyNow();
        }
    }
}
