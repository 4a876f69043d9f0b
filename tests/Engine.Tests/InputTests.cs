namespace Quellor.Engine.Tests;

public sealed class InputTests : EngineTest
{
    [Fact]
    public void An_action_knows_its_edges_and_the_control_that_acts()
    {
        var reload = new InputAction("Reload", "key/r", "pad/west");
        InputDevices.Feed("pad/west", 1f);
        Assert.True(reload.Pressed && reload.Held);
        Assert.Equal(InputKind.Gamepad, reload.Acting()!.Device);
        Loop.Step(0.01f);
        Assert.True(!reload.Pressed && reload.Held);
        InputDevices.Feed("pad/west", 0f);
        InputDevices.Feed("key/r", 1f);
        InputDevices.Feed("key/r", 0f);
        Assert.True(reload.Pressed && reload.Released, "a tap within one frame counts");
        Assert.Equal(InputKind.Keyboard, InputDevices.LastUsed);
    }

    [Fact]
    public void Sticks_rest_in_the_middle_and_keys_make_directions()
    {
        var move = new InputAction("Move").BindStick("pad/leftStick").BindCross("key/w", "key/s", "key/a", "key/d");
        InputDevices.Feed("pad/leftStick", new Vector2(0.1f, 0.1f));
        Assert.Equal(Vector2.Zero, move.Vector);
        InputDevices.Feed("pad/leftStick", new Vector2(0f, 0.55f));
        Assert.Equal(0.5f, move.Vector.Y, 1e-4f);
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/d", 1f);
        Assert.Equal(1f, move.Vector.Length(), 1e-4f);
        InputDevices.ReleaseAll();
        Assert.Equal(Vector2.Zero, move.Vector);
    }

    [Fact]
    public void A_wrong_binding_is_logged_and_does_nothing()
    {
        var broken = new InputAction("Broken", "banana", "key/b");
        Assert.Single(Errors);
        InputDevices.Feed("key/b", 1f);
        Assert.True(broken.Held);
    }
}
