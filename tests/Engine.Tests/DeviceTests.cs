namespace Quellor.Engine.Tests;

public sealed class DeviceTests : EngineTest
{
    [Fact]
    public void A_simulated_phone_brings_its_screen_and_its_abilities()
    {
        var changes = new List<InputKind>();
        InputDevices.DevicesChanged += changes.Add;
        Device.Vibrate([(40, 1f)]);
        Assert.Empty(((HeadlessPlatform)Device.Platform).Vibration);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Device.Vibrate([(40, 1f)]);
        Assert.Single(((HeadlessPlatform)Device.Platform).Vibration);
        Assert.Equal((2400, 1080, 96f), (Screen.Width, Screen.Height, Device.SafeArea.X));
        Assert.Equal([InputKind.Keyboard, InputKind.Mouse], changes);
        Loop.Begin();
        Assert.False(Device.IsMobile);
    }

    /// <summary>A tap on a computer's screen, a pad beside a phone: what counts is what the player holds.</summary>
    [Fact]
    public void Hands_follow_the_device_used_last_on_every_machine()
    {
        Assert.Equal(Hands.Keys, Device.Hands);
        TouchScreen.Land(Vector2.One);
        Assert.Equal(Hands.Touch, Device.Hands);
        Mouse.FeedMove(Vector2.Zero, new Vector2(9f, 0f));
        Assert.Equal(Hands.Keys, Device.Hands);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Assert.Equal(Hands.Touch, Device.Hands);
        var pad = Gamepad.Connect("Pad");
        pad.Feed("south", 1f);
        InputDevices.Tap("key/escape");
        Assert.Equal(Hands.Pad, Device.Hands);
        pad.Disconnect();
        Assert.Equal(Hands.Touch, Device.Hands);
    }

    [Theory]
    [InlineData("https://example.org/policy", true)]
    [InlineData("mailto:help@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("notes.txt", false)]
    public void Only_pages_and_mails_are_opened(string address, bool opened) => Assert.Equal(opened, Device.OpenPage(address));
}
