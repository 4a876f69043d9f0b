/*
 * Checks which damage numbers a player gets to see, and what they say. Each test switches the
 * numbers on, applies damage straight to a Health, lets a little time pass and reads the texts
 * through Shown. The first works in a single game. The others deal the damage on the host and read
 * the result on the guest's side through the partner, so the hit has to cross the net first.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class DamageNumberTests : GameTest
{
    [Fact]
    public void Own_hits_show_their_damage_once_it_is_wanted()
    {
        Trial.Play("Zirodidez", 6, lastWave: 1, longest: 1f);
        var player = PlayerCombat.Local!;
        // Without the script that plays for him, the player fires no shots of his own that could
        // add numbers.
        player.Object.Get<ScriptedPlayer>()!.Destroy();
        var enemy = EnemyPool.Spawn(GameAssets.I!.Enemy(EnemyRole.Standard), player.Transform.Position + player.Transform.Forward * 8f, Quaternion.Identity,
            ScalingTuning.ForWave(3, WaveModifier.None, false, EnemyRole.Standard), EnemyVariant.None)!;
        Hit(12.5f);
        Assert.Empty(Shown());
        DamageNumbers.SetOn(true);
        Hit(12.5f);
        // 12.5 shows as 13, so a half isn't rounded to the even 12. Single also proves that the
        // hit from before the switch doesn't turn up late.
        Assert.Equal("13", Assert.Single(Shown()).Text);
        // With the 0.1 seconds inside Hit, the number is gone after 0.8 seconds at the latest.
        Loop.StepFor(0.7f, 1f / 30f);
        Assert.Empty(Shown());

        void Hit(float amount)
        {
            enemy.Health!.ApplyDamage(new DamageInfo { amount = amount, kind = DamageKind.Explosion, attacker = player.Object, point = enemy.Combatant!.ChestPoint });
            Loop.StepFor(0.1f, 1f / 30f);
        }

    }

    [Fact]
    public void A_guest_sees_what_his_hits_do()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        partner.Do(static () => DamageNumbers.SetOn(true));
        var guest = GameSession.I!.players[1];
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, guest.Transform.Position + guest.Transform.Forward * 8f);
        Partner.Play(0.3f);
        // Host and guest hit the same enemy with different amounts. The guest must read 12 alone:
        // a 7 would be the host's hit, and 19 the sum of both.
        foreach (var shooter in GameSession.I.players)
            enemy.Health!.ApplyDamage(new DamageInfo { amount = shooter == guest ? 12f : 7f, attacker = shooter.Object, attackerTeam = Team.Players, weapon = PlayerCombat.Local!.Current!.data });
        // Long enough for the hits to reach the guest, and short enough that the number is still
        // there to be read.
        Partner.Play(0.2f);
        Assert.Equal("12", partner.Get(static () => string.Join(' ', Shown().Select(text => text.Text))));
    }

    /// <summary>He has a health of his own, but is only a part of what the net knows.</summary>
    [Fact]
    public void A_guest_sees_what_his_hits_do_to_a_man_in_a_helicopters_door()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        partner.Do(static () => DamageNumbers.SetOn(true));
        var guest = GameSession.I!.players[1];
        var ahead = guest.Transform.Position + guest.Transform.Forward * 8f;
        var craft = EnemyPool.Spawn(EnemyRole.Kite, ahead + Vector3.UnitY * 9f, variant: EnemyVariant.Militia);
        Partner.Play(0.3f);
        // The damage goes to the gunner's own Health and not to that of the craft he sits in.
        craft.Object.Get<KiteGunship>()!.Gunners[0].Object.Get<Health>()!.ApplyDamage(
            new DamageInfo { amount = 12f, point = ahead + Vector3.UnitY, attacker = guest.Object, attackerTeam = Team.Players, weapon = PlayerCombat.Local!.Current!.data });
        Partner.Play(0.2f);
        Assert.Equal("12", partner.Get(static () => string.Join(' ', Shown().Select(text => text.Text))));
    }

    /// <summary>Else bullets would seem as good against it as rockets, of which the number is true.</summary>
    [Fact]
    public void A_number_counts_only_what_a_gunships_hull_lets_through()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        partner.Do(static () => DamageNumbers.SetOn(true));
        var guest = GameSession.I!.players[1];
        var ahead = guest.Transform.Position + guest.Transform.Forward * 8f;
        var craft = EnemyPool.Spawn(EnemyRole.Kite, ahead + Vector3.UnitY * 9f);
        Partner.Play(0.3f);
        var before = craft.Health!.Current;
        craft.Health.ApplyDamage(new DamageInfo { amount = 40f, point = ahead + Vector3.UnitY, attacker = guest.Object, attackerTeam = Team.Players, weapon = PlayerCombat.Local!.Current!.data });
        // The hull lets half of the 40 through. Health is read right after the hit, before time
        // passes, so nothing else can be in the difference; the margin is for float rounding.
        Assert.InRange(before - craft.Health.Current, 19.9f, 20.1f);
        Partner.Play(0.2f);
        Assert.Equal("20", partner.Get(static () => string.Join(' ', Shown().Select(text => text.Text))));
    }

    /// <summary>
    /// Finds the numbers by their objects' names, in the scenes of the side on which it runs.
    /// Inside partner.Get those are the guest's, and joining the texts there would reveal any
    /// number too many.
    /// </summary>
    private static List<LocText> Shown() => Scenes.FindAll<LocText>().FindAll(text => text.Object.Name.StartsWith("Num", StringComparison.Ordinal));
}
