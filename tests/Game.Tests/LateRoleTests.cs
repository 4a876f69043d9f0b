namespace Quellor.Game.Tests;

/// <summary>Medics and jammers.</summary>
public sealed class LateRoleTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Theory]
    //          metres to the wounded, a player beside him, helped
    [InlineData(20f, false, true)]
    [InlineData(28f, false, false)]
    [InlineData(20f, true,  false)]
    public void A_medic_runs_to_the_wounded_and_is_quicker_than_others(float away, bool watched, bool helps)
    {
        TrickYard.Enter();
        Player.motor!.Teleport(new Vector3(-30f, 0f, -30f), 0f);
        var medic = TrickYard.Meet(EnemyRole.Medic, 50f, 20f, walks: true);
        var hurt = TrickYard.Meet(EnemyRole.Standard, 50f, 20f + away);
        hurt.Object.Get<Wounds>()!.GoDown(default);
        if (watched) Player.motor.Teleport(hurt.Transform.Position + Vector3.UnitZ * 2f, 0f);
        // He fights on until he sees to him.
        medic.Walk.Halt();
        Assert.Equal(helps, TrickYard.Until(() => medic.IsTending, 9f));
        if (!helps) return;
        var kneels = Clock.Time;
        Assert.True(TrickYard.Until(() => hurt.WoundGettingUp, 3f));
        Assert.InRange(Clock.Time - kneels, 1.4f, 1.7f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Near_a_jammer_the_radar_shows_noise_until_he_is_dead()
    {
        TrickYard.Enter();
        var jammer = TrickYard.Meet(EnemyRole.Jammer, 14f);
        Loop.StepFor(0.4f);
        Assert.True(Noisy);
        Player.motor!.Teleport(Player.Transform.Position - Vector3.UnitZ * 2f, 0f);
        Loop.StepFor(0.4f);
        Assert.False(Noisy);
        Player.motor.Teleport(jammer.Transform.Position + Vector3.UnitZ, 0f);
        Loop.StepFor(0.4f);
        Assert.True(Noisy);
        jammer.Health!.Kill(default);
        Loop.StepFor(0.4f);
        Assert.False(Noisy);
        Assert.Empty(Errors);
    }

    private static bool Noisy => Scenes.FindAll<UiText>().Any(static text => text.Text == "NO SIGNAL" && text.Object.Active);
}
