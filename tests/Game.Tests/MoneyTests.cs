/*
 * Plays short stretches of a match and compares what the local player's wallet reports as earned
 * with sums worked out by hand. Enter loads the scene, opens an intermission and attaches a
 * listener that appends payments to _paid. The tests then spawn enemies, wound them through Hit,
 * complete waves, and read that list, in which order counts. Enter has to come first, because the
 * wave director and the wallet are taken from the running scene. The bank test works on plain
 * values and needs no scene.
 */
namespace Quellor.Game.Tests;

/// <summary>What a match pays, to whom, and what for.</summary>
public sealed class MoneyTests : GameTest
{
    private readonly List<(int Amount, string Reason)> _paid = [];

    private static PlayerCombat Player => PlayerCombat.Local!;

    private void Enter(int wave)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.BeginIntermission(wave, 60f);
        Player.wallet!.Earned.ListenAlways((amount, reason) => _paid.Add((amount, reason.ToString())));
    }

    private static EnemyAI Enemy(EnemyRole role) =>
        EnemyPool.Spawn(role, Player.Transform.Position + new Vector3(5f, 0f, 0f));

    /// <summary>
    /// The share is a part of the enemy's full health: 0.3f leaves him alive, while 50f is fifty
    /// times what he has and kills at one blow, whatever his role.
    /// </summary>
    private static void Hit(EnemyAI enemy, SceneObject by, float share, bool head = false, DamageKind kind = DamageKind.Bullet) =>
        enemy.Health!.ApplyDamage(new DamageInfo { amount = enemy.Health.max * share, attacker = by, attackerTeam = Team.Players, headshot = head, kind = kind });

    /// <summary>
    /// On wave 1 a Standard enemy is worth 40, 60 by a headshot and 65 by melee. The last row shows
    /// that a headshot isn't named as such in every case: there the Heavy pays 500 as a plain KILL.
    /// </summary>
    [Fact]
    public void A_kill_pays_by_role_wave_and_manner()
    {
        Enter(1);
        (int Wave, EnemyRole Role, bool Head, DamageKind Kind, int Amount, string Reason)[] kills =
        [
            (1,  EnemyRole.Standard, false, DamageKind.Bullet, 40,  "KILL"),
            (1,  EnemyRole.Standard, true,  DamageKind.Bullet, 60,  "HEADSHOT"),
            (1,  EnemyRole.Standard, false, DamageKind.Melee,  65,  "MELEE"),
            (4,  EnemyRole.Marksman, true,  DamageKind.Bullet, 138, "HEADSHOT"),
            (10, EnemyRole.Flanker,  false, DamageKind.Bullet, 82,  "KILL"),
            (40, EnemyRole.Heavy,    true,  DamageKind.Bullet, 500, "KILL"),
        ];
        foreach (var (wave, role, head, kind, _, _) in kills)
        {
            // Pay depends on the wave, so the director is set to the row's wave before the enemy
            // is spawned and killed.
            WaveDirector.I!.BeginIntermission(wave, 60f);
            Hit(Enemy(role), Player.Object, 50f, head, kind);
        }

        Assert.Equal(kills.Select(kill => (kill.Amount, kill.Reason)), _paid);
    }

    /// <summary>
    /// First row: 600 that still last and 900 that stay make 1,500. The match takes 1,000, first
    /// the 600 and then 400 of the rest, which leaves 500. With an hour of -1 or 0 the first sum
    /// has lapsed and counts for nothing.
    /// </summary>
    [Theory]
    //          lasts     another  stays  paid   left of both
    [InlineData(600,      1,       900,   1_000, 500)]
    [InlineData(250,      -1,      0,     0,     0)]
    [InlineData(0,        0,       300,   300,   0)]
    [InlineData(3_000,    23,      50,    1_000, 2_050)]
    public void A_match_gets_some_of_what_is_banked_and_what_does_not_last_goes_first(int free, int hours, int stays, int paid, int left)
    {
        var now = new DateTime(2026, 5, 1).Ticks;
        var bank = new BankedCash { free = free, freeExpiresUtc = now + hours * TimeSpan.TicksPerHour, paid = stays };
        // Tuple parts are evaluated from left to right, so Total is read after Take has reduced
        // the bank. The other way round it would tell the sum before the withdrawal.
        Assert.Equal((paid, left), (bank.Take(now, CashBank.PerMatch), bank.Total(now)));
    }

    /// <summary>
    /// The player does 30 percent, above the quarter, and gets 16 as an assist, while the friend
    /// who lands the last hit gets the full 40. His wallet has no listener here, so his money is
    /// compared before and after.
    /// </summary>
    [Fact]
    public void Whoever_did_a_quarter_of_the_damage_shares_in_the_kill()
    {
        Enter(1);
        var friend = new SceneObject("Friend").Add<Wallet>();
        var before = friend.Money;
        var enemy = Enemy(EnemyRole.Standard);
        Hit(enemy, Player.Object, 0.3f);
        Hit(enemy, friend.Object, 50f);
        Assert.Equal([(16, "ASSIST")], _paid);
        Assert.Equal(before + 40, friend.Money);
    }

    [Fact]
    public void A_cleared_wave_pays_a_bonus_and_a_line_for_each_thing_done_well()
    {
        Enter(12);
        for (var i = 0; i < 10; i++) Hit(Enemy(EnemyRole.Standard), Player.Object, 50f, head: i < 3);
        _paid.Clear();
        // The lines follow from the ten kills above: 10 kills give 50, 3 headshots 45, and 30
        // seconds under par 90.
        Assert.Equal(400, Economy.I!.AwardWaveBonus(12, bossWave: false, squadScale: 1f, seconds: 50f, par: 80f));
        Assert.Equal(
            [(400, "WAVE 12"), (50, "KILLS 10"), (45, "HEADSHOTS 3"), (90, "TIME 50.0s"), (200, "DAMAGE TAKEN 0"), (112, "NO DOWNS")],
            _paid);

        // The next wave starts from nothing; what earned nothing is told as well.
        _paid.Clear();
        Hit(Enemy(EnemyRole.Standard), Player.Object, 50f);
        // The kill's own payment is removed, so that the wave's line is the first in the list.
        _paid.Clear();
        Economy.I.AwardWaveBonus(13, bossWave: true, squadScale: 1f, seconds: 90f, par: 80f);
        Assert.Equal((675, "WAVE 13"), _paid[0]);
        Assert.Contains((0, "TIME 90.0s"), _paid);
    }

    /// <summary>The first match spares newcomers, badges make hits harder, and early blasts leave him some health: he reads, and is paid for, what he has lost.</summary>
    [Theory]
    [InlineData(0.6f, 30, 170)]
    [InlineData(1.4f, 70, 130)]
    [InlineData(4.0f, 88, 112)]
    public void The_report_tells_the_damage_that_hits_have_done(float factor, int taken, int pays)
    {
        Enter(3);
        WaveDirector.I!.BeginWave();
        Hit(Enemy(EnemyRole.Standard), Player.Object, 50f);
        // Without this, armor could take part of the blast and the loss of health would no longer
        // equal the damage.
        Player.health!.LoseArmor();
        var before = Player.health.Current;
        // Scales the 50 of the blast: 0.6 gives 30 and 1.4 gives 70, but 4.0 would give 200 and 88
        // is what he loses. The report pays 200 less the loss, so 112 in that case.
        Health.SquadRule.Hold(this, (_, _, damage) => damage * factor);
        Player.health.ApplyDamage(new DamageInfo { amount = 50f, attackerTeam = Team.Enemies, kind = DamageKind.Explosion });
        Assert.Equal(taken, before - Player.health.Current, 0.01f);
        WaveDirector.I.CompleteWave();
        Assert.Contains((pays, $"DAMAGE TAKEN {taken}"), _paid);
    }

    /// <summary>He may have died of it: then he wears it once he stands up again.</summary>
    [Fact]
    public void Whoever_went_down_twice_has_the_armor_that_his_report_promises()
    {
        Enter(3);
        WaveDirector.I!.BeginWave();
        var body = Player.health!;
        // Revive stands first in the loop because the second fall needs him on his feet again.
        for (var fall = 0; fall < 2; fall++)
        {
            body.Revive(1f);
            body.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        }

        // He is dead when the wave is completed, so CompleteWave has to raise him before the
        // promised 50 armor can be on him.
        body.Kill(default);
        WaveDirector.I.CompleteWave();
        Assert.Contains((0, "COMEBACK +50 ARMOR"), _paid);
        Assert.Equal((true, 50f), (body.IsAlive, body.Armor));
    }
}
