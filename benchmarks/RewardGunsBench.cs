using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// What the guns that maps pay are good for: each stands against all guns for sale in a row of situations, in the hands of the same shooter. Each has to win
/// one of them, and to lose another.
/// </summary>
public sealed class RewardGunsBench : Bench
{
    private const float Longest = 30f, Step = 1f / 60f;

    /// <summary>What one begins a match with has to serve early, and late.</summary>
    private const int Early = 12, Late = 60;

    private const int Fights = 3;

    private static readonly (string Name, int Wave, EnemyRole Role, Vector3[] Places)[] Situations =
    [
        ("a crowd at 20 m", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 12).Select(static i => new Vector3((i % 4 - 1.5f) * 1.3f, 0f, 19f + i / 4 * 1.3f))]),
        ("a column in a corridor", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 6).Select(static i => new Vector3(0f, 0f, 10f + i * 1.2f))]),
        ("a room, six at 5 m", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 6).Select(static i => Look.Yaw((i - 2.5f) * 22f).Forward() * 5f)]),
        ("a rush, eighteen at 4 to 8 m", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 18).Select(static i => Look.Yaw((i % 6 - 2.5f) * 16f).Forward() * (4f + i / 6 * 2f))]),
        ("a corridor full, twenty at 4 m", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 20).Select(static i => new Vector3(i % 2 - 0.5f, 0f, 4f + i / 2 * 0.9f))]),
        ("three around a corner", Early, EnemyRole.Standard, [new(-1f, 0f, 3f), new(0f, 0f, 3f), new(1f, 0f, 3f)]),
        ("a late heavy at 5 m", Late, EnemyRole.Heavy, [new(0f, 0f, 5f)]),
        ("late armour at 12 m", Late, EnemyRole.Armored, [new(-1.5f, 0f, 12f), new(1.5f, 0f, 12f)]),
        ("a late heavy at 110 m", Late, EnemyRole.Heavy, [new(0f, 0f, 110f)]),
        ("a knot of five at 40 m", Early, EnemyRole.Standard, [.. Enumerable.Range(0, 5).Select(static i => new Vector3(0f, 0f, 40f) + Look.Yaw(i * 72f).Forward() * 0.8f)]),
        ("armour at 15 m", Early, EnemyRole.Armored, [new(-3f, 0f, 15f), new(0f, 0f, 15f), new(3f, 0f, 15f)]),
        ("a heavy at 12 m", Early, EnemyRole.Heavy, [new(0f, 0f, 12f)]),
        ("distance, four at 100 m", Early, EnemyRole.Standard, [new(-9f, 0f, 100f), new(-3f, 0f, 102f), new(3f, 0f, 98f), new(9f, 0f, 100f)]),
        ("a gunship at 70 m", Early, EnemyRole.Kite, [new(0f, 22f, 66f)]),
    ];

    public override string Name => "reward-guns";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Scenes.Define<Range>();
        var earned = GameAssets.I!.mapRewardWeapons.Where(static gun => !gun.rewardIsGold).ToArray();
        WeaponData[] guns = [.. earned, .. GameAssets.I!.weapons];
        var best = earned.ToDictionary(static gun => gun, static _ => (Won: 0, Lost: 0, Most: 0f, Where: ""));
        foreach (var (name, wave, role, places) in Situations)
        {
            var times = guns.ToDictionary(static gun => gun, gun => Time(gun, wave, role, places));
            var toBeat = times.Where(pair => !earned.Contains(pair.Key)).Min(static pair => pair.Value);
            Console.WriteLine($"{name}: {string.Join(", ", times.OrderBy(static pair => pair.Value).Select(pair => string.Create(CultureInfo.InvariantCulture, $"{(earned.Contains(pair.Key) ? "*" : "")}{pair.Key.displayName} {pair.Value:0.0}")))}");
            foreach (var gun in earned)
            {
                var (won, lost, most, where) = best[gun];
                var lead = toBeat / times[gun];
                if (lead > most) (most, where) = (lead, name);
                best[gun] = lead > 1f ? (won + 1, lost, most, where) : (won, lost + 1, most, where);
            }
        }

        foreach (var (gun, (won, lost, most, where)) in best)
        {
            report.AtLeast($"{gun.displayName}, {where}: as fast as the best for sale", most, "times", 1.01);
            report.AtLeast($"{gun.displayName}: is beaten", lost, "situations", 1);
        }
    }

    /// <summary>Seconds until all have fallen. Among so many guns for sale, one would win a single fight by luck.</summary>
    private static float Time(WeaponData gun, int wave, EnemyRole role, Vector3[] places) =>
        Enumerable.Range(1, Fights).Average(seed => Time(gun, wave, role, places, seed));

    private static float Time(WeaponData gun, int wave, EnemyRole role, Vector3[] places, int seed)
    {
        Loop.Begin();
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("");
        Dice.Rules.Seed(seed);
        Dice.Effects.Seed(seed + 1);
        GameSession.SquadInstead = [];
        Scenes.LoadNow(nameof(Range));
        WaveDirector.I!.startWave = wave;
        Loop.StepFor(0.3f, Step);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        player.motor!.SetLook(0f, 0f);
        player.AddWeapon(gun, equip: true);
        Loop.StepFor(1.5f, Step);
        foreach (var place in places)
        {
            var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(role), player.Transform.Position + place, Look.Yaw(180f), ScalingTuning.ForWave(wave, WaveModifier.None, false, role), EnemyVariant.None)!;
            if (enemy.Object.Get<NavigationAgent>() is { } legs) legs.Enabled = false;
        }

        player.Object.Add<Shooter>(shooter => (shooter.Reaction, shooter.LooksEvery, shooter.Error, shooter.Bursts) = (0.1f, 0.05f, 0.3f, false));
        var began = Clock.PreciseTime;
        while (EnemyAI.Alive.Count > 0 && Clock.PreciseTime - began < Longest) Loop.Step(Step);
        // Whoever has emptied his gun without winning is no better than another who did.
        return (float)(Clock.PreciseTime - began) + EnemyAI.Alive.Sum(static enemy => enemy.Health!.Fraction) * Longest;
    }

    /// <summary>A good one: holds on, goes for the head where one hit is worth it, and takes the bolts that burst while there are any.</summary>
    private sealed class Shooter : ScriptedPlayer
    {
        private WeaponData Gun => Hands.Current!.data;

        /// <summary>He looks further than others do.</summary>
        protected override float Nearness(EnemyAI enemy) => 0.5f;

        protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye) => Gun is { automatic: false, pellets: 1, headMultiplier: > 1.5f } ? enemy.EyePoint : base.PointOn(enemy, eye);

        protected override void Decide()
        {
            UsesSights = Target is { } enemy && (Vector3.Distance(enemy.Transform.Position, Transform.Position) > 8f || Gun.rewardMech != RewardGunMech.None);
            if (Gun.rewardMech == RewardGunMech.Crossbow && !Hands.RewardExplosiveSelected && Hands.Current!.RewardAltLeft > 0) PressLauncher = true;
        }
    }

    private sealed class Range : SceneDefinition
    {
        public override string Name => nameof(Range);

        public override void Build()
        {
            var kit = new MapKit(new Palette(), seed: 1);
            kit.Block("Concrete floor", (-40f, 40f), (-20f, 120f), (-1f, 0f), kit.Palette.Concrete);
            kit.PlayArea((-40f, 40f), (-20f, 120f));
            MatchObjects.Place(kit, (default, 0f), (new Vector3(2f, 0f, 0f), 0f));
            kit.Survey(new Bounds(new Vector3(-45f, -1f, -25f), new Vector3(45f, 9f, 125f)));
        }
    }
}
