/*
 * Builds the pay report of a cleared wave from what each player did in it. While a wave is active,
 * the event handlers book shots, hits, downs and damage under the player's wallet, and StatsFor
 * opens the entry on first use. AwardWaveBonus then pays the shared bonus and each wallet's own
 * lines, and only afterwards empties the wave's records. FoughtBy and GoOnFor carry a player's
 * entry over when he leaves and returns within one wave.
 */
using System.Globalization;

namespace Quellor;

// The report at a wave's end: a bonus for all, and lines for how each player fought.
public sealed partial class Economy
{
    private const int KillLine = 5;
    private const int HeadshotLine = 15;
    private const int NoDownsBase = 40;
    private const int NoDownsPerWave = 6;
    private const int TimeCap = 150;
    private const int TimePerSecond = 3;
    private const int DamageLineMax = 200;
    private const int AccuracyMinShots = 15;
    private const int AccuracyFloor = 20;
    private const int AccuracyPerPoint = 4;
    private const int AccuracyCap = 320;
    private const int ComebackArmor = 50;
    private const string ComebackValue = "+50 ARMOR";

    private readonly Dictionary<Wallet, WaveStats> _waveStats = new(4);
    private readonly List<Wallet> _scratchWallets = new(4);

    /// <summary>How one player fought in this wave.</summary>
    internal sealed class WaveStats
    {
        public int kills;
        public int heads;
        public int shots;
        public int hits;
        public int downs;
        public float taken;
    }

    /// <summary>
    /// With a par of 60, 45 seconds pay 15 * 3 = 45. From 50 seconds under par the cap of 150
    /// holds, and a wave slower than par gives 0, not a debt.
    /// </summary>
    internal static int TimePay(float seconds, float par) => Math.Clamp(Maths.RoundToInt((par - seconds) * TimePerSecond), 0, TimeCap);

    /// <summary>
    /// The divisor is at least 1, so no shots give 0 percent and no division by zero. 7 hits in 20
    /// shots give 35.
    /// </summary>
    internal static int AccuracyPercent(int shots, int hits) => Math.Clamp(Maths.RoundToInt(hits * 100f / Math.Max(1, shots)), 0, 100);

    /// <summary>
    /// 35 percent pays 15 * 4 = 60, and 100 percent just reaches the cap of 320. Below 20 percent
    /// the result is negative, which PayOrTell shows as a line without money.
    /// </summary>
    internal static int AccuracyPay(int percent) => Math.Min((percent - AccuracyFloor) * AccuracyPerPoint, AccuracyCap);

    /// <summary>How somebody who leaves has fought in this wave; null when he hasn't.</summary>
    internal WaveStats? FoughtBy(PlayerCombat player) => player.wallet.Live() is { } wallet ? _waveStats.GetValueOrDefault(wallet) : null;

    /// <summary>He is back in the same wave, and its report is about all of it.</summary>
    /// <param name="before">His wallet until he left: enemies whom he had hurt still know that one.</param>
    internal void GoOnFor(PlayerCombat player, Wallet? before, WaveStats? fought)
    {
        if (player.wallet.Live() is { } wallet)
        {
            // The same object goes back in, so later shots and downs add to the earlier ones.
            if (fought is not null) _waveStats[wallet] = fought;
            foreach (var ledger in _ledgers.Values)
                if (ledger.IndexOf(before) is >= 0 and var index) ledger.Wallets[index] = wallet;
        }

        // Enemies had brought him down, and whoever helps him up is paid for it.
        if (player.health.Live() is { IsDowned: true } fallen) _enemyHurt.Add(fallen);
    }

    /// <summary>Pays everybody for a cleared wave. Returns the bonus without the lines.</summary>
    /// <param name="par">Seconds that the wave should take.</param>
    public int AwardWaveBonus(int wave, bool bossWave, float squadScale, float seconds, float par)
    {
        if (!IsServerNow) return 0;
        // The boss extra is scaled too: a boss wave 4 at scale 1.5 gives (200 + 250) * 1.5 = 675.
        var bonus = Maths.RoundToInt(EconomyTuning.WaveBonus(wave, bossWave) * squadScale);
        CollectHumanWallets(_scratchWallets);
        foreach (var wallet in _scratchWallets) PayReport(wallet, wave, bonus, seconds, par);
        _scratchWallets.Clear();
        // PayReport reads these entries, so they may go only after the last wallet is paid.
        // Clearing the two sets below lets the same body earn a revive payment again in the next
        // wave, once enemies have hurt it anew.
        _waveStats.Clear();
        _revivePaidFor.Clear();
        _enemyHurt.Clear();
        return bonus;
    }

    private static void CollectHumanWallets(List<Wallet> found)
    {
        found.Clear();
        foreach (var body in Combatant.PlayerSide)
            if (body.isHuman && body.Object.Get<Wallet>() is { } wallet) found.Add(wallet);
        if (GameSession.I.Live() is not { } session) return;
        // Adds session players whose wallet the bodies above did not yield. The Contains check
        // keeps anybody from being paid twice.
        foreach (var player in session.players)
            if (player.Exists() && player.wallet.Live() is { } wallet && !found.Contains(wallet)) found.Add(wallet);
    }

    private void PayReport(Wallet wallet, int wave, int bonus, float seconds, float par)
    {
        // Paid before the look at the stats, so a player who did nothing still gets the shared
        // bonus.
        Pay(wallet, bonus, new PayReason(PayKind.Wave, Text(wave)));
        if (!_waveStats.TryGetValue(wallet, out var stats)) return;
        var hasKilled = stats.kills >= 1;
        Pay(wallet, stats.kills * KillLine, new PayReason(PayKind.Kills, Text(stats.kills)));
        Pay(wallet, stats.heads * HeadshotLine, new PayReason(PayKind.Headshots, Text(stats.heads)));
        // Without a par above zero there is no time to beat, and without a kill the line is left
        // out altogether.
        if (par > 0f && hasKilled) PayOrTell(wallet, TimePay(seconds, par), new PayReason(PayKind.Time, string.Create(CultureInfo.InvariantCulture, $"{seconds:0.0}s")));
        if (stats.shots >= AccuracyMinShots)
        {
            var percent = AccuracyPercent(stats.shots, stats.hits);
            PayOrTell(wallet, AccuracyPay(percent), new PayReason(PayKind.Accuracy, Text(percent) + "%"));
        }

        if (hasKilled)
        {
            var damage = Maths.RoundToInt(stats.taken);
            // 130 damage taken pays 70. From 200 on nothing is paid, but the line still appears.
            PayOrTell(wallet, DamageLineMax - damage, new PayReason(PayKind.DamageTaken, Text(damage)));
        }

        // In wave 5 this pays 5 * 6 + 40 = 70.
        if (hasKilled && stats.downs == 0) Pay(wallet, wave * NoDownsPerWave + NoDownsBase, PayKind.NoDowns);
        if (stats.downs < 2) return;
        // The amount is 0 on purpose: the line is only told, and the reward is the armour given
        // next.
        PayOrTell(wallet, 0, new PayReason(PayKind.Comeback, ComebackValue));
        if (wallet.Object.Get<Health>() is { } health) health.AddArmor(ComebackArmor, PrestigeHooks.ArmorCap(wallet.Object.Get<PlayerCombat>()));
    }

    /// <summary>The report also says what earned nothing.</summary>
    private void PayOrTell(Wallet wallet, int amount, PayReason reason)
    {
        // Pay drops amounts of zero or less without a word, so those lines have to go through
        // Tell.
        if (amount > 0) Pay(wallet, amount, reason);
        else wallet.Tell(reason);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private WaveStats StatsFor(Wallet wallet)
    {
        if (!_waveStats.TryGetValue(wallet, out var stats)) _waveStats[wallet] = stats = new WaveStats();
        return stats;
    }

    private void OnShot(SceneObject? owner, Team team, bool hit)
    {
        // Companions and machines without an owner have no human wallet, so their shots leave
        // nobody's accuracy changed.
        if (team != Team.Players || !WaveActive || !owner.Exists() || PlayerEquipment.IsCreditProxy(owner) || HumanWallet(owner) is not { } wallet) return;
        var stats = StatsFor(wallet);
        stats.shots++;
        if (hit) stats.hits++;
    }

    private void OnAnyDowned(Health body, DamageInfo hit)
    {
        // The cause of the fall isn't looked at: any down of a human player in an active wave
        // counts.
        if (body.team == Team.Players && WaveActive && body.Object.Get<Combatant>() is { isHuman: true } && body.Object.Get<Wallet>() is { } wallet)
            StatsFor(wallet).downs++;
    }
}
