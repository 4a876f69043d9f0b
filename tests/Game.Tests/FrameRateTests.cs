namespace Quellor.Game.Tests;

/// <summary>A fast screen may not make anybody aim, reload or jump differently from a slow one.</summary>
public sealed class FrameRateTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Theory]
    [InlineData(30f)]
    [InlineData(60f)]
    [InlineData(100f)]
    [InlineData(330f)]
    public void Recoil_reloads_and_jumps_are_the_same(float rate)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Object.DestroyNow();
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Assert.Equal(2.8f, Climb("Kestrel", rate), 0.3f);
        Assert.Equal(4.5f, Climb("Shrike", rate), 0.3f);

        var gun = Player.Current!;
        gun.SetAmmo(0, 90);
        gun.StartReload();
        Assert.Equal(gun.CurrentReloadDuration, Until(rate, () => !gun.IsReloading), 1.5f / rate);
        Assert.Equal((35, 55), (gun.Mag, gun.Reserve));

        var ground = Player.Transform.Position.Y;
        var highest = 0f;
        InputDevices.Tap("key/space");
        Until(rate, () => (highest = Math.Max(highest, Player.Transform.Position.Y - ground)) > 0.5f && Player.motor.IsGrounded);
        Assert.Equal(Player.motor.jumpHeight, highest, 0.02f);
    }

    /// <summary>Degrees that twenty aimed rounds lift the barrel.</summary>
    private static float Climb(string name, float rate)
    {
        Player.AddWeapon(EnemyLoadout.W(name), equip: true);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(1.5f);
        Player.motor!.SetLook(Player.motor.Yaw, 0f);
        InputDevices.Feed("mouse/leftButton", 1f);
        var last = Player.Current!.Mag - 20;
        Until(rate, () => Player.Current.Mag <= last);
        InputDevices.ReleaseAll();
        var climb = MathF.Asin(Player.rig!.AimForward.Y) * Maths.RadiansToDegrees;
        Loop.StepFor(0.5f);
        return climb;
    }

    private static float Until(float rate, Func<bool> done)
    {
        var frames = 0;
        while (!done() && frames < rate * 8f)
        {
            Loop.Step(1f / rate);
            frames++;
        }

        return frames / rate;
    }
}
