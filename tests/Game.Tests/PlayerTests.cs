namespace Quellor.Game.Tests;

/// <summary>The player in a match, played with virtual devices.</summary>
public sealed class PlayerTests : GameTest
{
    private const float Frame = 1f / 60f;

    /// <summary>Twelve free metres on the first map.</summary>
    private static readonly Vector3 Lane = new(-29.3f, 0f, 10.2f);

    private const float LaneYaw = 117.4f;

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerMotor Motor => Player.motor!;

    private static Vector3 Place => Player.Transform.Position;

    private static void Enter()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Motor.Teleport(Lane, LaneYaw);
        Loop.StepFor(0.2f);
    }

    [Fact]
    public void Keys_and_a_pad_walk_sprint_crouch_jump_and_look()
    {
        Enter();
        var start = Place;
        InputDevices.Feed("key/w", 1f);
        Loop.StepFor(0.5f);
        Assert.Equal(4.6f, Motor.HorizontalSpeed, 0.3f);
        InputDevices.Feed("key/leftShift", 1f);
        Loop.StepFor(0.5f);
        Assert.Equal(7f, Motor.HorizontalSpeed, 0.1f);
        InputDevices.ReleaseAll();
        Loop.StepFor(0.3f);
        Assert.Equal(0f, Motor.HorizontalSpeed, 0.1f);
        Assert.InRange(Vector3.Distance(start, Place), 3f, 8f);

        InputDevices.Tap("key/c");
        Loop.StepFor(0.3f);
        Assert.True(Motor.IsCrouching);
        InputDevices.Tap("key/c");
        Loop.StepFor(0.3f);
        Assert.False(Motor.IsCrouching);

        var ground = Place.Y;
        var highest = ground;
        InputDevices.Tap("key/space");
        for (var i = 0; i < 60; i++)
        {
            Loop.Step(Frame);
            highest = Math.Max(highest, Place.Y);
        }

        Assert.Equal(ground + 1.05f, highest, 0.12f);
        Assert.Equal(ground, Place.Y, 0.05f);

        var pad = Gamepad.Connect("Pad");
        var yaw = Motor.Yaw;
        pad.Feed("rightStick", Vector2.UnitX);
        Loop.StepFor(0.5f);
        Assert.Equal(95f, Motor.Yaw - yaw, 5f);
        pad.Feed("rightStick", Vector2.Zero);
        pad.Feed("leftStick", Vector2.UnitY);
        Loop.StepFor(0.3f);
        Assert.True(Motor.HorizontalSpeed > 3f);
        Assert.Empty(Errors);
    }
}
