/*
 * Checks how hard a boss leans on a strong squad, first as the bare calculation in
 * BossTop.Pressure and then in a running yard. The yard tests name a paid companion in
 * GameSession.SquadInstead before TrickYard.Enter, meet a boss and give the live BossTopLive a
 * fixed 113 points through PointsOf. They then step the game with TrickYard.Until and look at the
 * damage dealt and at the grenades in the air.
 */
namespace Quellor.Game.Tests;

/// <summary>What bosses do about squads that are too strong for them.</summary>
public sealed class BossTopTests : GameTest
{
    /// <summary>
    /// With one boss and a paid value of 1 the threshold lies between 64 and 66 points: 64 gives 0,
    /// 66 already 0.034. Three bosses need far more for the same effect, as 200 points give only
    /// 0.5 there.
    /// </summary>
    [Theory]
    //          fewest points  paid companions  bosses  pressure
    [InlineData(40f,           1f,              1,      0f)]
    [InlineData(113f,          0.5f,            1,      0.8f)]
    [InlineData(200f,          1f,              3,      0.5f)]
    [InlineData(66f,           1f,              1,      0.034f)]
    [InlineData(64f,           1f,              1,      0f)]
    public void Only_rich_squads_are_leant_on(float points, float paid, int bosses, float pressure) => Assert.Equal(pressure, BossTop.Pressure(points, paid, bosses), 0.001f);

    [Fact]
    public void A_player_who_stays_in_one_place_gets_a_grenade_and_is_hit_harder()
    {
        GameSession.SquadInstead = [CompanionDefs.All.First(static def => def.paid).kind];
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        // Without this the blow below would cost nothing. The pool of 5,000 keeps him on his feet
        // until the grenade comes.
        player.health!.Invulnerable.ReleaseAll();
        player.health.max = 5_000f;
        player.health.ResetFull(5_000f);
        var boss = TrickYard.Meet(EnemyRole.MercenaryCaptain, 18f, walks: true);
        Scenes.FindFirst<BossTopLive>()!.PointsOf = static _ => 113f;
        Assert.True(TrickYard.Until(() => BossTopLive.Pressure > 0f, 2f));
        // Twice the 0.8 that the table has for 113 points at a paid value of 0.5, since the only
        // companion here is paid.
        Assert.Equal(1.6f, BossTopLive.Pressure, 0.001f);

        var before = player.health.Current;
        player.health.ApplyDamage(new DamageInfo { amount = 100f, kind = DamageKind.Melee, attacker = boss.Object, attackerTeam = Team.Enemies });
        Assert.Equal(158.8f, before - player.health.Current, 1f);
        Assert.True(TrickYard.Until(static () => EnemyGrenade.Live.Count > 0, 9f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_has_lain_there_has_not_been_hiding()
    {
        GameSession.SquadInstead = [CompanionDefs.All.First(static def => def.paid).kind];
        TrickYard.Enter();
        var (health, companion) = (PlayerCombat.Local!.health!, CompanionAI.All[0]);
        // The companion neither fights nor dies, so somebody in the squad is still up while the
        // player lies.
        companion.Enabled = false;
        companion.Health.Invulnerable.Hold(companion);
        TrickYard.Meet(EnemyRole.MercenaryCaptain, 18f, walks: true);
        Scenes.FindFirst<BossTopLive>()!.PointsOf = static _ => 113f;
        Assert.True(TrickYard.Until(static () => BossTopLive.Pressure > 0f, 2f));
        health.LieDown();
        // Eight seconds down and four after that exceed the nine in which the test above gets its
        // grenade, so one would fly if lying counted as staying in one place.
        Loop.StepFor(8f);
        health.Revive(1f);
        Assert.False(TrickYard.Until(static () => EnemyGrenade.Live.Count > 0, 4f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Air_support_hurts_a_boss_as_much_as_whoever_has_called_it()
    {
        GameSession.SquadInstead = [CompanionDefs.All.First(static def => def.paid).kind];
        TrickYard.Enter();
        var player = PlayerCombat.Local!;
        var gear = player.Object.Get<PlayerEquipment>()!;
        var boss = TrickYard.Meet(EnemyRole.MercenaryCaptain, 18f);
        Scenes.FindFirst<BossTopLive>()!.PointsOf = static _ => 113f;
        Assert.True(TrickYard.Until(() => BossTopLive.Pressure > 0f, 2f));
        // ApplyDamage returns what was really dealt, which makes three blows of a nominal 100
        // comparable by attacker alone.
        var own = Hurt(player.Object);
        Assert.Equal(own, Hurt(gear.CreditProxy), 0.1f);
        Assert.InRange(Hurt(gear.SentryProxy), 1f, 0.5f * own);

        float Hurt(SceneObject by) => boss.Health!.ApplyDamage(new DamageInfo { amount = 100f, kind = DamageKind.Explosion, attacker = by, attackerTeam = Team.Players });
    }

    [Fact]
    public void A_boss_who_lies_wounded_throws_nothing()
    {
        GameSession.SquadInstead = [CompanionDefs.All.First(static def => def.paid).kind];
        TrickYard.Enter();
        var boss = TrickYard.Meet(EnemyRole.MercMedic, 18f, walks: true);
        boss.Health!.Invulnerable.Hold(boss);
        // He bleeds for 60 seconds, far longer than the nine waited below, and the hold on his
        // health keeps others from finishing him.
        boss.Object.Get<Wounds>()!.GoDown(default, bleeds: 60f);
        Scenes.FindFirst<BossTopLive>()!.PointsOf = static _ => 113f;
        Assert.False(TrickYard.Until(static () => EnemyGrenade.Live.Count > 0, 9f));
        // Shows that no grenade came because he was down, not because he had got up or pressure
        // was missing.
        Assert.True(boss.IsWounded && BossTopLive.Pressure > 0f);
        Assert.Empty(Errors);
    }
}
