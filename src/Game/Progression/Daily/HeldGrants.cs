namespace Quellor;

/// <summary>A reward that waits for the service, with the day or week that it belongs to.</summary>
public sealed class HeldGrant
{
    public string day = "";
    public int xp;
    public int tokens;
    public LiveXpKind kind;
    public string banner = "";
    public string source = "";
}

/// <summary>
/// Rewards that fell due while the service that keeps the time was away. They are paid once it is back and its calendar has reached them, so a clock that
/// was set ahead gains nothing.
/// </summary>
public static class HeldGrants
{
    private const int Most = 400;

    public static void Hold(List<HeldGrant> held, string day, LiveGrant grant)
    {
        if (grant.Empty) return;
        held.Add(new HeldGrant { day = day, xp = grant.xp, tokens = grant.tokens, kind = grant.kind, banner = grant.banner ?? "", source = grant.source });
        if (held.Count > Most) held.RemoveAt(0);
    }

    /// <summary>Takes out what is due, oldest first.</summary>
    /// <param name="ahead">The clock that stood ahead has been waited for: what it earned is due, too.</param>
    public static List<LiveGrant> Release(List<HeldGrant> held, string today, bool ahead)
    {
        var due = held.FindAll(grant => ahead || !LiveRuzClock.IsLater(grant.day, today));
        held.RemoveAll(due.Contains);
        return due.ConvertAll(static grant => new LiveGrant(grant.xp, grant.tokens, banner: grant.banner, source: grant.source, kind: grant.kind));
    }

    public static void Repair(List<HeldGrant> held)
    {
        held.RemoveAll(static grant => grant is null);
        foreach (var grant in held) (grant.day, grant.banner, grant.source) = (grant.day ?? "", grant.banner ?? "", grant.source ?? "");
        if (held.Count > Most) held.RemoveRange(0, held.Count - Most);
    }
}
