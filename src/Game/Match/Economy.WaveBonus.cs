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
    private const string SupportCredit = "SupportCredit";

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

    internal static int TimePay(float seconds, float par) => Math.Clamp(Maths.RoundToInt((par - seconds) * TimePerSecond), 0, TimeCap);

    internal static int AccuracyPercent(int shots, int hits) => Math.Clamp(Maths.RoundToInt(hits * 100f / Math.Max(1, shots)), 0, 100);

    internal static int AccuracyPay(int percent) => Math.Min((percent - AccuracyFloor) * AccuracyPerPoint, AccuracyCap);

    /// <summary>Pays everybody for a cleared wave. Returns the bonus without the lines.</summary>
    /// <param name="par">Seconds that the wave should take.</param>
    public int AwardWaveBonus(int wave, bool bossWave, float squadScale, float seconds, float par)
    {
        if (!IsServerNow) return 0;
        var bonus = Maths.RoundToInt(EconomyTuning.WaveBonus(wave, bossWave) * squadScale);
        CollectHumanWallets(_scratchWallets);
        foreach (var wallet in _scratchWallets) PayReport(wallet, wave, bonus, seconds, par);
        _scratchWallets.Clear();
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
        foreach (var player in session.players)
            if (player.Exists() && player.wallet.Live() is { } wallet && !found.Contains(wallet)) found.Add(wallet);
    }

    private void PayReport(Wallet wallet, int wave, int bonus, float seconds, float par)
    {
        var reason = ReportLines.Make(ReportLines.Wave, Text(wave));
        if (!_waveStats.TryGetValue(wallet, out var stats))
        {
            Pay(wallet, bonus, reason);
            return;
        }

        // What earned nothing is told together with the bonus.
        var time = new Line(ReportLines.Time, string.Create(CultureInfo.InvariantCulture, $"{seconds:0.0}s"));
        var accuracy = new Line(ReportLines.Accuracy, "");
        var taken = new Line(ReportLines.DamageTaken, "");
        if (par > 0f && stats.kills >= 1) reason += time.Earn(TimePay(seconds, par));
        if (stats.shots >= AccuracyMinShots)
        {
            var percent = AccuracyPercent(stats.shots, stats.hits);
            accuracy.Value = Text(percent) + "%";
            reason += accuracy.Earn(AccuracyPay(percent));
        }

        if (stats.kills >= 1)
        {
            var damage = Maths.RoundToInt(stats.taken);
            taken.Value = Text(damage);
            reason += taken.Earn(DamageLineMax - damage);
        }

        if (stats.downs >= 2)
        {
            reason += ReportLines.InfoSeparator + ReportLines.Make(ReportLines.Comeback, ComebackValue);
            if (wallet.Object.Get<Health>() is { } health) health.AddArmor(ComebackArmor, EquipmentStation.ArmorCapFor(health));
        }

        Pay(wallet, bonus, reason);
        Pay(wallet, stats.kills * KillLine, ReportLines.Make(ReportLines.Kills, Text(stats.kills)));
        Pay(wallet, stats.heads * HeadshotLine, ReportLines.Make(ReportLines.Headshots, Text(stats.heads)));
        Pay(wallet, time.Pay, time.Row);
        Pay(wallet, accuracy.Pay, accuracy.Row);
        Pay(wallet, taken.Pay, taken.Row);
        if (stats.kills >= 1 && stats.downs == 0) Pay(wallet, wave * NoDownsPerWave + NoDownsBase, ReportLines.NoDowns);
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private struct Line(string label, string value)
    {
        public string Value = value;

        public int Pay { get; private set; }

        public readonly string Row => ReportLines.Make(label, Value);

        /// <summary>Takes the pay; without any, returns what joins the bonus's reason.</summary>
        public string Earn(int pay)
        {
            Pay = Math.Max(0, pay);
            return Pay > 0 ? "" : ReportLines.InfoSeparator + Row;
        }
    }

    private WaveStats StatsFor(Wallet wallet)
    {
        if (!_waveStats.TryGetValue(wallet, out var stats)) _waveStats[wallet] = stats = new WaveStats();
        return stats;
    }

    private void OnShot(SceneObject? owner, Team team, bool hit)
    {
        if (team != Team.Players || !WaveActive || !owner.Exists() || owner.Name == SupportCredit || HumanWallet(owner) is not { } wallet) return;
        var stats = StatsFor(wallet);
        stats.shots++;
        if (hit) stats.hits++;
    }

    private void OnAnyDowned(Health body, DamageInfo hit)
    {
        if (body.team == Team.Players && WaveActive && body.Object.Get<Combatant>() is { isHuman: true } && body.Object.Get<Wallet>() is { } wallet)
            StatsFor(wallet).downs++;
    }
}
