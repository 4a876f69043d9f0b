namespace Quellor.Contract;

/// <summary>
/// The rules by which gift codes are redeemed: each once a player, while it is good, with few wrong tries and few calls an hour. What a player has done is
/// the caller's to keep (<see cref="Rec"/>).
/// </summary>
/// <param name="firstStartMs">When the first week begins.</param>
public sealed class CodeServerSim(long firstStartMs)
{
    private readonly Dictionary<string, int> codes = [];

    /// <summary>For whoever runs a service, and for tests: codes that are no longer good, or good at other times.</summary>
    public bool AllOff;
    public readonly List<int> OffCodes = [];
    public readonly Dictionary<int, (long Start, long End)> CodeDates = [];

    public CodeServerSim()
        : this(CodeRules.FirstStartMs) { }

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

    public long StartsMs(int n) => CodeDates.TryGetValue(n, out var dates) ? dates.Start : firstStartMs + (n - 1) * CodeRules.WeekDays * CodeRules.DayMs;

    public long EndsMs(int n) => CodeDates.TryGetValue(n, out var dates) ? dates.End : StartsMs(n) + CodeRules.ValidDays * CodeRules.DayMs - 1;

    /// <param name="device">Which of the player's machines asks. It is owed the gift.</param>
    public CodeReply Redeem(Rec rec, string? typed, bool pgs, string device, long now)
    {
        if (!RateOk(rec, now)) return Reply(rec, CodeResult.TryLater, device, now);
        if (!pgs) return Reply(rec, CodeResult.NotSignedIn, device, now);
        if (now < rec.lockUntil) return Reply(rec, CodeResult.Locked, device, now);
        if (CodeRules.Normalise(typed) is not { Length: > 0 } code) return Reply(rec, CodeResult.Wrong, device, now);
        if (!codes.TryGetValue(code, out var n) || now < StartsMs(n)) return Reply(rec, WrongTry(rec, now), device, now);

        rec.wrong = 0;
        if (rec.got.Contains(n)) return Reply(rec, CodeResult.Used, device, now);
        if (AllOff || OffCodes.Contains(n) || now > EndsMs(n)) return Reply(rec, CodeResult.Expired, device, now);
        var id = CodeRules.CodeId(n);
        rec.got.Add(n);
        if (!rec.owed.Exists(grant => grant.id == id)) rec.owed.Add(new CodeGrant { id = id, hours = CodeRules.RewardHours });
        var reply = Reply(rec, CodeResult.Ok, device, now);
        (reply.id, reply.hours) = (id, CodeRules.RewardHours);
        return reply;
    }

    public CodeReply Status(Rec rec, string device, long now) => Reply(rec, RateOk(rec, now) ? CodeResult.Ok : CodeResult.TryLater, device, now);

    public CodeReply Ack(Rec rec, IReadOnlyCollection<string>? ids, string device, long now)
    {
        if (!RateOk(rec, now)) return Reply(rec, CodeResult.TryLater, device, now);
        rec.owed.RemoveAll(grant => ids?.Contains(grant.id) == true);
        return Reply(rec, CodeResult.Ok, device, now);
    }

    /// <summary>What was redeemed stays known, so that nobody gets it twice by being forgotten.</summary>
    public CodeReply Forget(Rec rec, long now)
    {
        rec.owed.Clear();
        (rec.wrong, rec.wrongAt) = (0, 0);
        return Reply(rec, CodeResult.Ok, "", now);
    }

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

    private static CodeReply Reply(Rec rec, CodeResult result, string device, long now) => new()
    {
        ok = result == CodeResult.Ok,
        result = result,
        lockedMs = Math.Max(0, rec.lockUntil - now),
        owed = rec.owed.FindAll(grant => grant.holder.Is(device, now)),
    };
}
