using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>What the first and the last level of each prestige track come to in a match: the table in docs/balance.md.</summary>
public sealed class PrestigeBench : Bench
{
    /// <summary>An open street.</summary>
    private static readonly Vector3 Street = new(-29.3f, 0f, 10.2f);

    private const float Along = 117.4f, Tough = 100_000f;

    /// <summary>What is measured, and whether the track is said to make it a share larger or to add to it.</summary>
    private static readonly (PrestigeTrack Track, string What, Func<float> Measure, Func<float, float, float> Promised)[] Rows =
    [
        (PrestigeTrack.PlayerHealth, "hit points",                       static () => Player.health!.max,         static (plain, gain) => plain + gain),
        (PrestigeTrack.PlayerArmor,  "armour at the start",              static () => Player.health!.Armor,       static (plain, gain) => Math.Min(250f, plain + gain)),
        (PrestigeTrack.WeaponDamage, "a pistol's hit",                   static () => Shoot(Player.Current!, Player.Object), Larger),
        (PrestigeTrack.SquadHealth,  "a companion's hit points",         static () => Companion.Health.max,       Larger),
        (PrestigeTrack.SquadDamage,  "a companion's hit",                static () => Shoot(Companion.Sidearm!, Companion.Object), Larger),
        (PrestigeTrack.SquadRevive,  "seconds until a companion has the player up", Revive,                        static (plain, gain) => plain / (1f + gain)),
        (PrestigeTrack.SentryHealth, "a sentry's hit points",            static () => SetUp().Health.max,         Larger),
        (PrestigeTrack.SentryDamage, "a sentry's hit",                   SentryHit,                               Larger),
        (PrestigeTrack.SentryArmor,  "what a hit of 100 takes from a sentry", HitSentry,                          static (plain, gain) => plain * (1f - gain)),
    ];

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static CompanionAI Companion => CompanionAI.All[0];

    public override string Name => "prestige";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Console.WriteLine("| track | measured | without | level 1 | last level |");
        Console.WriteLine("|---|---|---|---|---|");
        foreach (var (track, what, measure, promised) in Rows)
        {
            var last = PrestigeWebData.MaxLevelOf(track);
            float plain = With(track, 0, measure), first = With(track, 1, measure), most = With(track, last, measure);
            var name = $"{PrestigeWebData.PathName(PrestigeWebData.PathOf(track))} {PrestigeWebData.TrackName(track)}".ToLowerInvariant();
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"| {name} | {what} | {plain:0.##} | {first:0.##} | {most:0.##} |"));
            var off = Math.Max(Off(first, promised(plain, PrestigeWebData.Amount(track, 1))), Off(most, promised(plain, PrestigeWebData.Amount(track, last))));
            report.AtMost($"{name}, off what the menu says", off, "%", 2);
        }

        // Guns ask several of these each frame.
        var perks = Player.Object.Get<PlayerPerks>()!;
        var cost = Measure.Of(() => _ = perks.RecoilScale, runs: 20_000);
        report.AtMost("a question", cost.Microseconds * 1_000, "ns", 500);
        report.AtMost("allocated by it", cost.Bytes, "bytes", 0);

        static float Off(float measured, float said) => 100f * MathF.Abs(measured - said) / said;
    }

    private static float Larger(float plain, float gain) => plain * (1f + gain);

    /// <summary>A veteran who has spent on nothing else comes to a match without a wave.</summary>
    private static float With(PrestigeTrack track, int level, Func<float> measure)
    {
        Loop.Begin();
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        PrestigeWeb.BuyTo(track, level);
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.2f);
        WaveDirector.I!.Enabled = false;
        Player.motor!.Teleport(Street, Along);
        Loop.StepFor(0.3f);
        return measure();
    }

    private static Health Target(float ahead)
    {
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, Street + Look.Yaw(Along).Forward() * ahead, Along + 180f);
        Loop.StepFor(0.05f);
        enemy.Enabled = false;
        enemy.Health!.ResetFull(Tough);
        return enemy.Health;
    }

    private static float Shoot(WeaponInstance gun, SceneObject shooter)
    {
        var target = Target(8f);
        var chest = target.Object.Get<Combatant>()!.ChestPoint;
        var from = chest - Look.Yaw(Along).Forward() * 4f;
        Ballistics.FireShot(new Gunshot(gun.data, ShotAim.Along(from, (chest - from).Direction()), ShotMake.Plain, shooter, Team.Players, 1, gun.damageScale));
        return Tough - target.Current;
    }

    /// <summary>From the moment when he kneels down.</summary>
    private static float Revive()
    {
        Player.health!.ApplyDamage(new DamageInfo { amount = 10_000f, attackerTeam = Team.Enemies });
        var begun = 0f;
        for (var left = 60f; left > 0f && !Player.health.IsAlive; left -= 0.02f)
        {
            if (begun == 0f && Companion.IsReviving) begun = Clock.Time;
            Loop.Step(0.02f);
        }

        return Clock.Time - begun;
    }

    private static SentryView SetUp()
    {
        var gear = Player.Object.Get<PlayerEquipment>()!;
        gear.AddSentries(1);
        foreach (var key in (ReadOnlySpan<string>)["key/3", "mouse/leftButton"])
        {
            InputDevices.Feed(key, 1f);
            Loop.StepFor(0.1f);
            InputDevices.ReleaseAll();
            Loop.StepFor(0.3f);
        }

        return gear.SentryViews[^1];
    }

    private static float SentryHit()
    {
        var (target, hit) = (Target(12f), 0f);
        SetUp();
        target.Damaged.Listen(target, info => hit = info.headshot ? hit : info.amount);
        for (var left = 10f; left > 0f && hit == 0f; left -= 0.05f) Loop.StepFor(0.05f);
        return hit;
    }

    private static float HitSentry()
    {
        var sentry = SetUp().Health;
        var before = sentry.Current;
        sentry.ApplyDamage(new DamageInfo { amount = 100f, attackerTeam = Team.Enemies });
        return before - sentry.Current;
    }
}
