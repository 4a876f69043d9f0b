namespace Quellor;

/// <summary>How far the eye of somebody on the ground backs away from whoever kneels over him. Metres and seconds.</summary>
public static class ReviveFramingRules
{
    /// <summary>Kept between the eye and each point of the other body.</summary>
    public const float StandOff = 0.85f;

    public const float MaxPull = 0.45f, WallPad = 0.06f, ProbeRadius = 0.12f;

    /// <summary>Bodies further away than this never get in the way.</summary>
    public const float NearRange = 1.8f;

    private const float PullRate = 1.2f, ReleaseRate = 0.8f;

    /// <summary>Closer than this one only sees the inside of a body, so it is hidden, and shown again further away after a while.</summary>
    private const float HideIn = 0.4f, HideOut = 0.55f, HideHold = 0.35f;

    /// <summary>The way along a level direction until the eye is as far from every point as it should be.</summary>
    public static float PullFor(Vector3 eye, Vector3 away, ReadOnlySpan<Vector3> points, float standOff)
    {
        var most = 0f;
        foreach (var point in points)
        {
            var way = point - eye;
            var along = Vector3.Dot(way.Flat(), away);
            var room = standOff * standOff - Math.Max(0f, way.Flat().LengthSquared() - along * along) - way.Y * way.Y;
            if (room > 0f) most = Math.Max(most, along + MathF.Sqrt(room));
        }

        return most;
    }

    /// <param name="free">As far as the wall behind the eye allows; one that closes in counts at once.</param>
    public static float Ease(float pull, float need, float free, float delta)
    {
        var wanted = Math.Clamp(Math.Min(need, free), 0f, MaxPull);
        return Math.Clamp(Maths.MoveTowards(pull, wanted, (wanted > pull ? PullRate : ReleaseRate) * delta), 0f, Math.Max(0f, free));
    }

    public static bool HideStep(bool hidden, float nearest, ref float hiddenFor, float delta)
    {
        hiddenFor = hidden ? hiddenFor + delta : 0f;
        return hidden ? nearest <= HideOut || hiddenFor < HideHold : nearest < HideIn;
    }
}
