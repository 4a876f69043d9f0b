using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// What somebody with companions around him sees of a boss: for how long, what passes between the two, and how it ends. Without words it plays where a match
/// begins under a roof and the boss flies. <c>./bench bosseye Dustline 75</c> plays one wave, <c>./bench bosseye Dustline 75 hunts 2</c> as another player with
/// another seed.
/// </summary>
public sealed class BossEyeBench : Bench
{
    private const float Longest = 900f;

    /// <summary>Seconds that a boss stays after a player has hit him.</summary>
    private const float Stays = 30f;

    private const int Money = 15_000, MoneyAWave = 300;

    private static readonly (string Map, int Wave)[] UnderRoofs = [("Stillcrane", 25), ("Dustline", 75)];

    private readonly Dictionary<EnemyAI, Meeting> _met = [];
    private PlayerCombat _player = null!;

    /// <summary>In seconds, and in points of health.</summary>
    private sealed class Meeting(string who)
    {
        public string Who => who;
        public float Lasted, Seen, Hidden, LongestHidden, SinceHit, Harm, ByPlayer, ByOthers;
        public bool Fell;
    }

    public override string Name => "bosseye";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var words = Only?.Split(' ') ?? [];
        var seed = words is [_, _, _, var typed] ? int.Parse(typed, CultureInfo.InvariantCulture) : 1;
        foreach (var (map, wave) in words is [var wanted, var number, ..] ? [(wanted, int.Parse(number, CultureInfo.InvariantCulture))] : UnderRoofs)
            switch (words.ElementAtOrDefault(2) ?? "holds")
            {
                case "holds": Play<HoldingPlayer>(report, map, wave, seed); break;
                case "cover": Play<CarefulPlayer>(report, map, wave, seed); break;
                case "hunts": Play<BossHunter>(report, map, wave, seed); break;
            }
    }

    private void Play<TPlayer>(Report report, string map, int wave, int seed) where TPlayer : ScriptedPlayer, new()
    {
        _met.Clear();
        Loop.Begin();
        Profile.AddXP(Profile.XpForRank(Math.Max(MapCatalog.ForScene(map)!.unlockRank, wave)) - Profile.XP);
        CompanionKind[] squad = [.. CompanionRoster.Slots().Where(static slot => slot.Comes).Select(static slot => slot.kind)];
        var trial = Trial.Play<TPlayer>(map, seed, wave, Longest, Prepare, LookAround, squad);
        foreach (var one in _met.Values)
        {
            var name = $"{map} {wave}, {one.Who}";
            report.Row($"{name}: lasts", one.Lasted, "s");
            report.Row($"{name}: in the player's sight", 100f * one.Seen / one.Lasted, "%");
            report.Row($"{name}: longest out of his sight", one.LongestHidden, "s");
            report.Row($"{name}: harm to him", one.Harm, "points");
            report.Row($"{name}: harm by him", 100f * one.ByPlayer / Math.Max(1f, one.ByPlayer + one.ByOthers), "% of all");
            if (!one.Fell) report.AtLeast($"{name}: leaves after the player's last hit", one.SinceHit, "s", Stays);
        }

        report.AtMost($"{map} {wave}: ends after", trial.Seconds, "s", Longest);

        void Prepare(ScriptedPlayer hand)
        {
            _player = PlayerCombat.Local!;
            (hand.LearnsShields, hand.HasCredit) = (true, true);
            WaveDirector.I!.BeginIntermission(wave, 5f);
            _player.wallet!.SetMoney(Money + MoneyAWave * wave);
            var health = _player.health!;
            health.Damaged.Listen(hand, hit =>
            {
                if (hit.attacker.Live()?.Get<EnemyAI>() is { IsBoss: true } boss && _met.TryGetValue(boss, out var meeting)) meeting.Harm += hit.amount;
                // He is to see it to its end.
                health.ServerSetCurrent(health.max);
            });
            EnemyAI.AnyKilled.Listen(hand, (enemy, _) =>
            {
                if (_met.TryGetValue(enemy, out var meeting)) meeting.Fell = true;
            });
        }
    }

    /// <summary>Once a second.</summary>
    private void LookAround()
    {
        foreach (var boss in BossMove.All)
        {
            var enemy = boss.Enemy;
            if (enemy.IsDead) continue;
            if (!_met.TryGetValue(enemy, out var meeting)) _met[enemy] = meeting = Meet(enemy);
            var shows = enemy.Combatant!.ShownTo(_player.rig!.AimOrigin) is not null;
            meeting.Lasted++;
            meeting.SinceHit++;
            if (shows) meeting.Seen++;
            meeting.Hidden = shows ? 0f : meeting.Hidden + 1f;
            meeting.LongestHidden = Math.Max(meeting.LongestHidden, meeting.Hidden);
        }
    }

    private Meeting Meet(EnemyAI enemy)
    {
        var meeting = new Meeting(enemy.Archetype!.displayName);
        enemy.Health!.Damaged.Listen(_player, hit =>
        {
            if (hit.attacker.Live() != _player.Object)
            {
                meeting.ByOthers += hit.amount;
                return;
            }

            meeting.ByPlayer += hit.amount;
            meeting.SinceHit = 0f;
        });
        return meeting;
    }
}
