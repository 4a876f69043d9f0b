using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Six kinds of players, forty waves on each map, put back on their feet whenever they fall: no wave may drag on, nobody may wait for long until he has an enemy
/// in his own sight, whatever his squad does meanwhile, and whoever hides is found. <c>./bench players Redline hides</c> plays one of them on one map, <c>./bench players Redline hides 20 25</c> some waves.
/// </summary>
public sealed class PlayersBench : Bench
{
    private const int Waves = 40, LateMoney = 24_000;

    /// <summary>Times as long as the waves around it.</summary>
    private const float Ordinary = 3f, WithBoss = 5f;

    /// <summary>Seconds with enemies about, none of them in the player's sight.</summary>
    private const float Looks = 20f;

    /// <summary>Waves of all in which it may be longer, as the last comes from the far end of the map.</summary>
    private const int Seldom = 2;

    /// <summary>The same in any wave, until its first are there, and for whoever hides: they come on foot, and have to look behind corners.</summary>
    private const float Found = 30f;

    /// <summary>Whoever falls so often has lost the wave, and wouldn't see how long it goes on, nor look for whoever shoots him.</summary>
    private const int Lost = 10;

    /// <summary>Before it everybody plays alone.</summary>
    private const int MapsAlone = 4;

    private int _first = 1, _last = Waves;

    public override string Name => "players";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var wanted = Only?.Split(' ') ?? [];
        if (wanted.Length == 0)
        {
            SideBySide.Run(report, Name, MapCatalog.Available().Select(static map => map.sceneName));
            return;
        }

        if (wanted is [_, _, var first, var last]) (_first, _last) = (int.Parse(first, CultureInfo.InvariantCulture), int.Parse(last, CultureInfo.InvariantCulture));
        foreach (var map in MapCatalog.Available())
        {
            if (map.sceneName != wanted[0]) continue;
            Meet<HoldingPlayer>("holds");
            Meet<CarefulPlayer>("cover");
            Meet<HidingPlayer>("hides");
            Meet<RoamingPlayer>("roams");
            Meet<RushingPlayer>("rushes");
            Meet<BossHunter>("well");

            void Meet<TPlayer>(string player) where TPlayer : ScriptedPlayer, new()
            {
                if (wanted is not [_, var only, ..] || only == player) Play<TPlayer>(report, map, player);
            }
        }
    }

    private void Play<TPlayer>(Report report, MapInfo map, string player) where TPlayer : ScriptedPlayer, new()
    {
        Loop.Begin();
        Profile.AddXP(Profile.XpForRank(map.unlockRank) - Profile.XP);
        CompanionKind[] squad = Array.IndexOf(MapCatalog.All, map) < MapsAlone ? [] : [.. CompanionRoster.Slots().Where(static slot => slot.Comes).Select(static slot => slot.kind)];
        var name = $"{map.sceneName}, {player}";
        WaveLog? log = null;
        Trial.Play<TPlayer>(map.sceneName, 3, _last, longest: 30_000f, prepare: Prepare, eachSecond: () => log!.Look(), squad: squad);
        var waves = log!.Waves;
        foreach (var wave in waves) Console.WriteLine($"  {name}, {wave}{(Drags(waves, wave) ? "  DRAGS" : "")}");
        report.AtLeast($"{name}: waves played", waves.Count, "", _last - _first + 1);
        report.AtMost($"{name}: waves that drag on", waves.Count(wave => Drags(waves, wave)), "", 0);
        report.AtMost($"{name}: longest look for an enemy", waves.Where(static wave => wave.Falls < Lost).Select(static wave => wave.Quiet).DefaultIfEmpty().Max(), "s", Found);
        if (typeof(TPlayer) != typeof(HidingPlayer)) report.AtMost($"{name}: waves in which he looks for long", waves.Count(static wave => wave.Falls < Lost && wave.Quiet > Looks), "", Seldom);
        report.AtMost($"{name}: longest way of the first to come", waves.Max(static wave => wave.Wait), "s", Found);
        report.Row($"{name}: ordinary waves from 16 on without a scratch", waves.Count(static wave => wave is { Number: >= 16, HasBoss: false, Hurt: 0f }), "");

        void Prepare(ScriptedPlayer hand)
        {
            log = new WaveLog(hand, name);
            hand.LearnsShields = true;
            if (_first == 1) return;
            WaveDirector.I!.BeginIntermission(_first, 5f);
            PlayerCombat.Local!.wallet!.SetMoney(LateMoney);
        }
    }

    private static bool Drags(List<WaveLog.Entry> waves, WaveLog.Entry wave)
    {
        if (wave.Falls >= Lost) return false;
        var around = waves.Where(other => other != wave && !other.HasBoss && Math.Abs(other.Number - wave.Number) <= 3).Select(static other => other.Seconds).Order().ToList();
        return around.Count > 1 && wave.Seconds > around[around.Count / 2] * (wave.HasBoss ? WithBoss : Ordinary);
    }

    /// <summary>What came of each wave.</summary>
    private sealed class WaveLog
    {
        /// <summary>Seconds in which nobody hurts whoever has just fallen.</summary>
        private const float Down = 3f;

        private readonly ScriptedPlayer _hand;
        private readonly string _name;
        private readonly Health _health;
        private float _quietSince, _backAt;
        private bool _told;

        public WaveLog(ScriptedPlayer hand, string name)
        {
            (_hand, _name, _health) = (hand, name, hand.Object.Get<Health>()!);
            _health.Damaged.Listen(hand, hit =>
            {
                if (Waves.Count == 0) return;
                Waves[^1].Hurt += hit.amount;
                if (_health.Current > 0f) return;
                Waves[^1].Falls++;
                _health.ServerSetCurrent(_health.max);
                _backAt = Clock.Time + Down;
                _health.Invulnerable.Hold(this);
            });
            // Whom his squad shoots before his eyes he has seen, however short it was.
            EnemyAI.AnyKilled.Listen(hand, (enemy, _) =>
            {
                if (Sees(enemy)) _quietSince = Clock.Time;
            });
        }

        public List<Entry> Waves { get; } = [];

        /// <summary>Once a second.</summary>
        public void Look()
        {
            var (director, now) = (WaveDirector.I!, Clock.Time);
            if (now >= _backAt) _health.Invulnerable.Release(this);
            if (director.Phase != WavePhase.Active)
            {
                _quietSince = now;
                return;
            }

            if (Waves.Count == 0 || Waves[^1].Number != director.CurrentWave)
            {
                Waves.Add(new Entry { Number = director.CurrentWave, Name = director.WaveName });
                _quietSince = now;
            }

            var wave = Waves[^1];
            wave.Seconds++;
            wave.HasBoss |= EnemyAI.Alive.Exists(static enemy => enemy.IsBoss);
            if (EnemyAI.Alive.Count == 0 || EnemyAI.Alive.Exists(Sees))
            {
                wave.HasBegun |= EnemyAI.Alive.Count > 0;
                (_quietSince, _told) = (now, false);
            }

            // Between two roofs a gunship shows itself for less than a second, and the game looks more often.
            _quietSince = Math.Max(_quietSince, _hand.Object.Get<Combatant>()!.LastFoeTime);
            if (wave.HasBegun) wave.Quiet = Math.Max(wave.Quiet, now - _quietSince);
            else wave.Wait = now - _quietSince;
            var isStuck = wave.Seconds is 200f or 1000f;
            if ((_told || now - _quietSince <= (wave.HasBegun ? Looks : Found)) && !isStuck) return;
            _told = true;
            Console.WriteLine($"  {_name}: {(isStuck ? "goes on and on" : "looks for an enemy")} in wave {wave.Number}, {director.EnemiesRemaining - EnemyAI.Alive.Count} to come, at {_hand.Transform.Position:0.0}");
            foreach (var enemy in EnemyAI.Alive) Console.WriteLine($"    {enemy.ServerStallDiag(null, _hand.Object.Get<Combatant>())}");
        }

        private bool Sees(EnemyAI enemy) => enemy.Combatant!.ShownTo(_hand.Object.Get<Combatant>()!.EyePoint) is not null;

        public sealed class Entry
        {
            public int Number { get; init; }

            public string Name { get; init; } = "";

            public float Seconds { get; set; }

            public float Quiet { get; set; }

            /// <summary>Seconds from the first enemy to the first in sight.</summary>
            public float Wait { get; set; }

            public bool HasBegun { get; set; }

            public float Hurt { get; set; }

            public int Falls { get; set; }

            public bool HasBoss { get; set; }

            public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"wave {Number,2}{(HasBoss ? " boss" : "     ")} {Seconds,5:0} s, quiet {Quiet,3:0} s, hurt {Hurt,5:0}, falls {Falls,2}  {Name}");
        }
    }
}
