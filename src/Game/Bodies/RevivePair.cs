namespace Quellor;

/// <summary>
/// Who helps whom up, as every peer finds out for itself, and since when: both bodies move in step by these times.
/// </summary>
public static class RevivePair
{
    /// <summary>Metres that two who are at it already may be further apart.</summary>
    private const float Slack = 0.3f;

    /// <summary>Seconds after which being helped up begins anew, and after which nobody remembers a pair.</summary>
    private const float HelpUpShared = 2f, ForgottenAfter = 5f;

    private static readonly Dictionary<Downable, Times> Pairs = new(4);
    private static readonly List<Downable> Stale = new(4);

    private sealed class Times
    {
        public float Start, LastSeen;
        public float? HelpUp;
    }

    /// <summary>The nearest one in reach of somebody's hands who is being helped up.</summary>
    public static Downable? FindDowned(Transform helper)
    {
        var (best, nearest) = ((Downable?)null, float.MaxValue);
        foreach (var body in Downable.All)
        {
            if (!body.IsDowned || !body.IsHelped || body.Object == helper.Object) continue;
            var away = Apart(body.Transform, helper);
            if (away <= body.reviveRange + Slack && away < nearest) (best, nearest) = (body, away);
        }

        return best;
    }

    /// <summary>The nearest one who has his hands on somebody.</summary>
    public static Transform? FindReviver(Downable body)
    {
        if (!body.IsHelped) return null;
        var (best, nearest) = ((Transform?)null, body.reviveRange + Slack);
        foreach (var friend in Combatant.PlayerSide)
        {
            if (friend.Object == body.Object || !Tends(friend.Transform)) continue;
            var away = Apart(friend.Transform, body.Transform);
            if (away < nearest) (best, nearest) = (friend.Transform, away);
        }

        return best;
    }

    public static bool Tends(Transform? helper) => helper.Live()?.Object.Get<PlayerBody>() is { TendsSomebody: true };

    /// <summary>When the work on this body began.</summary>
    public static float Start(Downable body, float now)
    {
        Prune(now);
        if (!Pairs.TryGetValue(body, out var times) || now - times.HelpUp > HelpUpShared) Pairs[body] = times = new Times { Start = now };
        times.LastSeen = now;
        return times.Start;
    }

    /// <summary>When this body began to be pulled up: whoever of the two sees it first says so.</summary>
    public static float HelpUp(Downable body, float now)
    {
        if (!Pairs.TryGetValue(body, out var times)) Pairs[body] = times = new Times { Start = now - AnimHookup.ReviveEnterLength };
        if (times.HelpUp is not { } begun || now - begun > HelpUpShared) times.HelpUp = now;
        times.LastSeen = now;
        return times.HelpUp.Value;
    }

    /// <summary>The two are still at it.</summary>
    public static void Touch(Downable body, float now)
    {
        if (Pairs.TryGetValue(body, out var times)) times.LastSeen = now;
    }

    public static void End(Downable body) => Pairs.Remove(body);

    private static void Prune(float now)
    {
        foreach (var (body, times) in Pairs)
            if (!body.Exists() || now - times.LastSeen > ForgottenAfter) Stale.Add(body);
        foreach (var body in Stale) Pairs.Remove(body);
        Stale.Clear();
    }

    private static float Apart(Transform one, Transform other) => Maths.FlatDistance(one.Position, other.Position);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Pairs.Clear();
}
