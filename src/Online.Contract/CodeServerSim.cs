namespace Quellor.Contract;

/// <summary>
/// The rules by which gift codes are redeemed: each once a player, while it is good, with few wrong tries and few calls an hour. The service runs them
/// on what it keeps (<see cref="Rec"/>), the game without a service on what it remembers.
/// </summary>
public sealed class CodeServerSim
{
    private readonly Dictionary<string, Rec> players = [];
    private readonly Dictionary<string, int> codes = [];

    /// <summary>For whoever runs a service, and for tests: codes that are no longer good, or good at other times.</summary>
    public bool AllOff;
    public readonly List<int> OffCodes = [];
    public readonly Dictionary<int, (long Start, long End)> CodeDates = [];

    public sealed class Rec
    {
        public int wrong;
        public int rlCalls;
        public long wrongAt;
        public long lockUntil;
        public long rlStart;
        public List<int> got = [];
        public List<CodeGrant> owed = [];
    }

    public void AddCode(string typed, int n)
    {
        var code = CodeRules.Normalise(typed);
        if (code.Length == 0 || n is < 1 or > CodeRules.CodeCount) throw new ArgumentException($"bad test code {typed} / {n}");
        codes[code] = n;
    }

    public long StartsMs(int n) => CodeDates.TryGetValue(n, out var dates) ? dates.Start : CodeRules.StartsMs(n);

    public long EndsMs(int n) => CodeDates.TryGetValue(n, out var dates) ? dates.End : CodeRules.EndsMs(n);

    public CodeReply Redeem(string player, string? typed, bool pgs, long now) => player.Length == 0 ? Reply(null, CodeResult.NoInternet, now) : Redeem(Find(player), typed, pgs, now);

    public CodeReply Status(string player, long now) => player.Length == 0 ? Reply(null, CodeResult.NoInternet, now) : Status(Find(player), now);

    public CodeReply Ack(string player, IReadOnlyCollection<string>? ids, long now) => player.Length == 0 ? Reply(null, CodeResult.NoInternet, now) : Ack(Find(player), ids, now);

    public CodeReply Forget(string player, long now) => player.Length == 0 ? Reply(null, CodeResult.NoInternet, now) : Forget(Find(player), now);

    public CodeReply Redeem(Rec rec, string? typed, bool pgs, long now)
    {
        if (!RateOk(rec, now)) return Reply(rec, CodeResult.TryLater, now);
        if (!pgs) return Reply(rec, CodeResult.NotSignedIn, now);
        if (now < rec.lockUntil) return Reply(rec, CodeResult.Locked, now);
        if (CodeRules.Normalise(typed) is not { Length: > 0 } code) return Reply(rec, CodeResult.Wrong, now);
        if (!codes.TryGetValue(code, out var n) || now < StartsMs(n)) return Reply(rec, WrongTry(rec, now), now);

        rec.wrong = 0;
        if (rec.got.Contains(n)) return Reply(rec, CodeResult.Used, now);
        if (AllOff || OffCodes.Contains(n) || now > EndsMs(n)) return Reply(rec, CodeResult.Expired, now);
        var id = CodeRules.CodeId(n);
        rec.got.Add(n);
        if (!rec.owed.Exists(grant => grant.id == id)) rec.owed.Add(new CodeGrant { id = id, hours = CodeRules.RewardHours });
        var reply = Reply(rec, CodeResult.Ok, now);
        (reply.id, reply.hours) = (id, CodeRules.RewardHours);
        return reply;
    }

    public CodeReply Status(Rec rec, long now) => Reply(rec, RateOk(rec, now) ? CodeResult.Ok : CodeResult.TryLater, now);

    public CodeReply Ack(Rec rec, IReadOnlyCollection<string>? ids, long now)
    {
        if (!RateOk(rec, now)) return Reply(rec, CodeResult.TryLater, now);
        rec.owed.RemoveAll(grant => ids?.Contains(grant.id) == true);
        return Reply(rec, CodeResult.Ok, now);
    }

    /// <summary>What was redeemed stays known, so that nobody gets it twice by being forgotten.</summary>
    public CodeReply Forget(Rec rec, long now)
    {
        rec.owed.Clear();
        (rec.wrong, rec.wrongAt) = (0, 0);
        return Reply(rec, CodeResult.Ok, now);
    }

    private Rec Find(string player) => players.TryGetValue(player, out var rec) ? rec : players[player] = new Rec();

    private static CodeResult WrongTry(Rec rec, long now)
    {
        rec.wrong = rec.wrong > 0 && now - rec.wrongAt <= CodeRules.WrongForgetHours * CodeRules.HourMs ? rec.wrong + 1 : 1;
        rec.wrongAt = now;
        if (rec.wrong < CodeRules.WrongLimit) return CodeResult.Wrong;
        (rec.wrong, rec.lockUntil) = (0, now + CodeRules.LockMinutes * 60_000L);
        return CodeResult.Locked;
    }

    private static bool RateOk(Rec rec, long now)
    {
        if (now < rec.rlStart || now - rec.rlStart >= CodeRules.HourMs) (rec.rlStart, rec.rlCalls) = (now, 0);
        if (rec.rlCalls >= CodeRules.CallsPerHour) return false;
        rec.rlCalls++;
        return true;
    }

    private static CodeReply Reply(Rec? rec, CodeResult result, long now) => new()
    {
        ok = result == CodeResult.Ok,
        result = result,
        lockedMs = rec is null ? 0 : Math.Max(0, rec.lockUntil - now),
        owed = rec?.owed.ConvertAll(grant => new CodeGrant { id = grant.id, hours = grant.hours }) ?? [],
    };
}
