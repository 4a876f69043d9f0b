/*
 * Sets up small scenes in the trick yard to check who helps the wounded, what a jammer does to the
 * radar, and how heavies carry their gear. TrickYard.Meet places the enemies, GoDown wounds one of
 * them, and TrickYard.Until steps the game until a condition holds or its time is up. The helpers
 * are then followed through their states: on the way, tending, and the wounded getting up. The
 * yard must be entered first, since the player and the placed enemies belong to its scene.
 */
namespace Quellor.Game.Tests;

/// <summary>Medics and jammers.</summary>
public sealed class LateRoleTests : GameTest
{
    /// <summary>
    /// Looked up at each use, so it is the player of the scene that is loaded now.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Theory]
    //          metres to the wounded, a player beside him, helped
    [InlineData(20f, false, true)]
    [InlineData(28f, false, false)]
    [InlineData(20f, true,  false)]
    public void A_medic_runs_to_the_wounded_and_is_quicker_than_others(float away, bool watched, bool helps)
    {
        TrickYard.Enter();
        // Puts the player in a far corner, since a player near the wounded keeps the medic away,
        // as the third case shows.
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        var medic = TrickYard.Meet(EnemyRole.Medic, 50f, 20f, walks: true);
        var hurt = TrickYard.Meet(EnemyRole.Standard, 50f, 20f + away);
        hurt.Object.Get<Wounds>()!.GoDown(default);
        // Comes only after the man is down, and stands 2 m from him.
        if (watched) Player.motor.Teleport(hurt.Transform.Position + Vector3.UnitZ * 2f, 0f);
        // He fights on until he sees to him.
        medic.Walk.Halt();
        // In the cases without help, Until runs its full 9 s and returns false. With help, the
        // medic has to cover 20 m in that time, which needs more than 2 m/s.
        Assert.Equal(helps, TrickYard.Until(() => medic.IsTending, 9f));
        if (!helps) return;
        var kneels = Clock.Time;
        Assert.True(TrickYard.Until(() => hurt.WoundGettingUp, 3f));
        // The clock was read as he knelt down, so this is how long the tending takes: about a
        // second and a half.
        Assert.InRange(Clock.Time - kneels, 1.4f, 1.7f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_kneels_beside_the_wounded_and_is_put_down_elsewhere_heals_nobody_from_there()
    {
        TrickYard.Enter();
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        var medic = TrickYard.Meet(EnemyRole.Medic, 50f, 20f, walks: true);
        var hurt = TrickYard.Meet(EnemyRole.Standard, 50f, 30f);
        hurt.Object.Get<Wounds>()!.GoDown(default);
        Assert.True(TrickYard.Until(() => medic.IsTending, 9f));
        Assert.True(medic.ServerPutAt(new Vector3(-20f, 0f, -20f)));
        // Read without a step in between: being put elsewhere must end the help at once, on the
        // side of the wounded too.
        Assert.False(medic.IsTending || medic.IsBusy || hurt.WoundTended);
        // Three seconds are longer than any tending takes, so a healing that still ran on would be
        // seen.
        Assert.False(TrickYard.Until(() => hurt.WoundGettingUp, 3f));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_blinded_soldier_leaves_a_call_for_help_to_others()
    {
        TrickYard.Enter();
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        // The near one is 3 m from the wounded and the far one 9 m. By distance alone the near one
        // would answer, so only the flash can pass the call on.
        var near = TrickYard.Meet(EnemyRole.Standard, 50f, 20f);
        var far = TrickYard.Meet(EnemyRole.Standard, 50f, 26f);
        var wounds = TrickYard.Meet(EnemyRole.Standard, 50f, 17f).Object.Get<Wounds>()!;
        wounds.GoDown(default);
        near.ReactFlash(1f);
        Assert.Same(far.Object.Get<Helping>(), Helping.Answer(wounds));
    }

    [Fact]
    public void Who_helps_a_comrade_right_above_him_climbs_to_him()
    {
        TrickYard.Enter();
        var deck = TrickYard.Deck();
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        var helper = TrickYard.Meet(EnemyRole.Medic, 50f, 20f, walks: true);
        var hurt = TrickYard.Meet(EnemyRole.Standard, 50f, 30f);
        hurt.Transform.Position = deck;
        // Stands under the deck, almost below the wounded. Measured flat he is there already, and
        // would kneel at once if height didn't count.
        Assert.True(helper.Walk.PutAt(new Vector3(-0.7f, 0f, deck.Z + 0.6f)));
        var wounds = hurt.Object.Get<Wounds>()!;
        wounds.GoDown(default);
        // Sent directly and not by a call, so that only his way is tested and not the choice of
        // who goes.
        helper.Object.Get<Helping>()!.GoTo(wounds, kneels: 1.5f, within: 12f);
        Assert.True(TrickYard.Until(() => helper.IsTending, 12f));
        // This is the height of the deck. Kneeling on the ground below would give about 0.
        Assert.InRange(helper.Transform.Position.Y, 2f, 3.2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_helps_a_comrade_before_a_wall_does_not_kneel_behind_it()
    {
        TrickYard.Enter();
        var hurt = TrickYard.Meet(EnemyRole.Standard, 30f);
        var wall = TrickYard.WallBehind(hurt.Transform.Position);
        var medic = TrickYard.Meet(EnemyRole.Medic, 24f, walks: true);
        var wounds = hurt.Object.Get<Wounds>()!;
        wounds.GoDown(default);
        medic.Object.Get<Helping>()!.GoTo(wounds, kneels: 1.5f, within: 12f);
        Assert.True(TrickYard.Until(() => medic.IsTending, 12f));
        // The medic comes from 24 and the wounded lies at 30, with the wall behind him. A place
        // beyond the wall may be just as near, but nobody could reach over from there.
        Assert.InRange(medic.Transform.Position.Z, 20f, wall);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Near_a_jammer_the_radar_shows_noise_until_he_is_dead()
    {
        TrickYard.Enter();
        var jammer = TrickYard.Meet(EnemyRole.Jammer, 14f);
        Loop.StepFor(0.4f);
        Assert.True(Noisy);
        // Two steps back take the player from 14 m to 16 m, so the reach of the jammer ends
        // between them.
        Player.motor!.Teleport(Player.Transform.Position - Vector3.UnitZ * 2f, 0f);
        Loop.StepFor(0.4f);
        Assert.False(Noisy);
        // Goes close again before the kill: the radar can then fall quiet only because the jammer
        // is dead, and not because he is far.
        Player.motor.Teleport(jammer.Transform.Position + Vector3.UnitZ, 0f);
        Loop.StepFor(0.4f);
        Assert.True(Noisy);
        jammer.Health!.Kill(default);
        Loop.StepFor(0.4f);
        Assert.False(Noisy);
        Assert.Empty(Errors);
    }

    [Theory]
    //          who,                     from behind, strikes his pack
    [InlineData(EnemyVariant.Sentinel,  true,  true)]
    [InlineData(EnemyVariant.Explosive, true,  true)]
    [InlineData(EnemyVariant.Sentinel,  false, false)]
    public void What_heavies_carry_on_their_backs_is_their_weak_spot(EnemyVariant variant, bool behind, bool strikes)
    {
        TrickYard.Enter();
        var heavy = TrickYard.Meet(EnemyRole.Heavy, 15f, variant: variant);
        // Switched off, or he would turn towards the player and the side that is shot at would be
        // left to chance.
        heavy.Enabled = false;
        Loop.StepFor(0.3f);
        var chest = heavy.Transform.Position + Vector3.UnitY * 1.5f;
        var from = chest + heavy.Transform.Forward * (behind ? -8f : 8f);
        // Starts 8 m away at chest height and takes the first hitbox in its way. From behind that
        // is the pack, and from the front the body covers it.
        Assert.True(Physics.Ray(from, chest - from, 12f, 1 << GameLayers.Enemy, out var hit));
        // A multiplier of 2 or more is what tells the weak spot from the rest of the body.
        Assert.Equal(strikes, hit.Collider.Object.Get<Hitbox>()!.multiplier >= 2f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_heavy_with_a_launcher_fires_it_from_his_shoulder()
    {
        TrickYard.Enter();
        var heavy = TrickYard.Meet(EnemyRole.Heavy, 18f, variant: EnemyVariant.Explosive);
        Assert.True(TrickYard.Until(() => EnemyGrenade.Live.Count > 0, 20f));
        var muzzle = ((SoldierBody)heavy.Body!).LauncherMuzzle!.Position;
        Assert.InRange(muzzle.Y, 1.6f, 2.4f);
        // Until stops as soon as a grenade exists, so it has hardly flown and must still be near
        // the muzzle.
        Assert.InRange(Vector3.Distance(EnemyGrenade.Live[0].Position, muzzle), 0f, 1.5f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The text may also exist while it is hidden, so it counts only if its object is active.
    /// </summary>
    private static bool Noisy => Scenes.FindAll<UiText>().Any(static text => text.Text == "NO SIGNAL" && text.Object.Active);
}
