namespace Quellor.Content;

/// <summary>Crouches in the most hidden corner near the start, under a roof if there is one, and shoots only at who comes to him. He never looks for anybody.</summary>
public sealed class HidingPlayer : ScriptedPlayer
{
    private const float Looks = 24f, Between = 3f, SeesAtMost = 40f, UnderSkyCounts = 60f;

    protected override void OnCreated()
    {
        base.OnCreated();
        Post = MostHidden();
    }

    protected override void Decide() => Crouches = Maths.FlatDistance(Post, Transform.Position) < 1.5f;

    private Vector3 MostHidden()
    {
        var (best, least) = (Post, float.MaxValue);
        var way = new NavigationPath();
        for (var x = -Looks; x <= Looks; x += Between)
            for (var z = -Looks; z <= Looks; z += Between)
            {
                if (!Navigation.Sample(Transform.Position + new Vector3(x, 0f, z), 1f, out var spot) || !Navigation.FindPath(Transform.Position, spot, way)) continue;
                var open = Openness(spot + Vector3.UnitY);
                if (open < least) (best, least) = (spot, open);
            }

        return best;
    }

    /// <summary>Metres that one is seen from, over all directions.</summary>
    private static float Openness(Vector3 eye)
    {
        var open = SkyCheck.Covered(eye, 1f) ? 0f : UnderSkyCounts;
        for (var angle = 0f; angle < 360f; angle += 30f)
            open += Physics.Ray(eye, Look.Yaw(angle).Forward(), SeesAtMost, Combatant.EnvMask, out var wall) ? wall.Distance : SeesAtMost;
        return open;
    }
}
