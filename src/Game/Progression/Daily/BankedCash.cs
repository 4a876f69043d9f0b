using System.Globalization;

namespace Quellor;

/// <summary>As it is kept.</summary>
public sealed class BankedCash
{
    public int version = 1;

    /// <summary>Stays until it is spent.</summary>
    public int paid;

    /// <summary>Goes after a day without more of it.</summary>
    public int free;

    public long freeExpiresUtc;

    public int Total(long now) => (int)Math.Min(int.MaxValue, (long)paid + (now < freeExpiresUtc ? free : 0));

    /// <summary>Each time, all of it lasts another day.</summary>
    public void AddFree(int amount, long now)
    {
        if (amount < 1) return;
        if (now >= freeExpiresUtc) free = 0;
        (free, freeExpiresUtc) = ((int)Math.Min(int.MaxValue, (long)free + amount), now + TimeSpan.TicksPerDay);
    }

    /// <summary>What doesn't last goes first.</summary>
    public int Take(long now, int most)
    {
        if (now >= freeExpiresUtc) free = 0;
        var fromFree = Math.Clamp(free, 0, most);
        var fromPaid = Math.Clamp(paid, 0, most - fromFree);
        (free, paid) = (free - fromFree, paid - fromPaid);
        return fromFree + fromPaid;
    }
}

/// <summary>
/// A second bank beside the daily <see cref="SupplyCash"/>: the first wave that a match clears brings its host some of it. Nothing in the game fills it;
/// it spends what a restored save holds.
/// </summary>
public static class CashBank
{
    public const string Key = "quellor.supplycash.v1";
    public const int PerMatch = 1000;

    private static BankedCash? _data;

    /// <summary>The match that has had its turn.</summary>
    private static GameSession? _paidTo;

    private static BankedCash D => _data ??= Records.Load<BankedCash>(Key);

    public static void AddFree(int amount)
    {
        D.AddFree(amount, Clock.UtcNow.Ticks);
        Records.Store(Key, D);
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Hook() => WaveDirector.PhaseChanged.ListenAlways(static phase =>
    {
        if (phase == WavePhase.WaveComplete && Net.IsServer) Pay();
    });

    private static void Pay()
    {
        // Whoever is out buys nothing more.
        if (WaveDirector.I.Live() is { Extracted: true }) return;
        if (GameSession.I.Live() is not { } match || ReferenceEquals(match, _paidTo) || PlayerCombat.Local.Live() is not { } player || player.wallet.Live() is not { IsMirror: false } wallet) return;
        _paidTo = match;
        var now = Clock.UtcNow.Ticks;
        if (D.Total(now) < 1) return;
        var amount = D.Take(now, PerMatch);
        Records.Store(Key, D);
        wallet.Add(amount, new PayReason(PayKind.Other, "supply cash"));
        var left = D.Total(now);
        player.ShowToast(string.Create(CultureInfo.InvariantCulture, $"Supply cash: +${amount:N0}{(left > 0 ? $"  (${left:N0} still banked)" : "")}"));
    }

    /// <summary>Forgets what was read, when somebody else has written it.</summary>
    [LoadHook(LoadPhase.StaticReset)]
    public static void Reload() => (_data, _paidTo) = (null, null);
}
