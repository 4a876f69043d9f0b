namespace Quellor.Content;

/// <summary>Stands in the middle of the yard, looks up, and shoots at whatever he sees there.</summary>
public sealed class Gawker : ScriptedPlayer
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Post = PlaceInTheOpen();
    }

    private Vector3 PlaceInTheOpen()
    {
        for (var radius = 4f; radius <= 40f; radius += 4f)
            for (var angle = 0f; angle < 360f; angle += 45f)
                if (Navigation.Sample(Transform.Position + Look.Yaw(angle).Forward() * radius, 1f, out var spot) && !SkyCheck.Covered(spot) && !SkyCheck.Covered(spot + Vector3.UnitX * 4f)
                    && !SkyCheck.Covered(spot - Vector3.UnitX * 4f)) return spot;
        return Transform.Position;
    }
}
