/*
 * Checks how the device layer answers to a change of profile, to the device used last, to an
 * address to open and to a change of focus. The tests drive static state such as Device and
 * InputDevices, so the order of the lines inside a test matters: each assertion depends on what
 * was fed before it. The shortcut test puts a callback and an array in place of the system's
 * settings.
 */
namespace Quellor.Engine.Tests;

public sealed class DeviceTests : EngineTest
{
    [Fact]
    public void A_simulated_phone_brings_its_screen_and_its_abilities()
    {
        var changes = new List<InputKind>();
        InputDevices.DevicesChanged += changes.Add;
        // Asked for before the phone is simulated, this must leave no trace; the same call after
        // the switch must be recorded once.
        Device.Vibrate([(40, 1f)]);
        Assert.Empty(((HeadlessPlatform)Device.Platform).Vibration);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Device.Vibrate([(40, 1f)]);
        Assert.Single(((HeadlessPlatform)Device.Platform).Vibration);
        Assert.Equal((2400, 1080, 96f), (Screen.Width, Screen.Height, Device.SafeArea.X));
        Assert.Equal([InputKind.Keyboard, InputKind.Mouse], changes);
        // Beginning the loop drops the simulated phone again, so a profile set earlier doesn't
        // last into the run.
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
        // With a pad in use on a phone, the escape key doesn't take the hands over; only when the
        // pad goes do they fall back to touch.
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

    /// <summary>Whoever needs the help has it on, or can switch it on in every other program.</summary>
    [Theory]
    [InlineData(0x1FEu, 0x1F2u)]
    [InlineData(0x1FFu, 0x1FFu)]
    [InlineData(0x1FAu, 0x1FAu)]
    public void Keys_held_or_tapped_in_a_fight_ask_nothing_until_the_player_is_elsewhere(uint before, uint within)
    {
        // 0x1FE becomes 0x1F2, which clears the bits 0x4 and 0x8. 0x1FF has bit 0x1 set and 0x1FA
        // lacks 0x4, and both must stay as they are.
        var flags = new uint[] { before, before, before };
        var shortcuts = new HelpShortcuts((action, numbers) =>
        {
            // Filtered keys, toggles, sticky keys: each is read by an even number, and written by the next.
            var which = action switch { 0x32 or 0x33 => 0, 0x34 or 0x35 => 1, _ => 2 };
            Assert.Equal(which == 0 ? 24u : 8u, numbers[0]);
            if (action % 2 == 0) numbers[1] = flags[which];
            else flags[which] = numbers[1];
            return true;
        });
        foreach (var focused in (ReadOnlySpan<bool>)[true, false, true])
        {
            Device.NoteFocus(focused);
            // Followed twice, so that the second call meets flags already lowered and must not
            // take them for the player's own.
            for (var frame = 0; frame < 2; frame++) shortcuts.Follow();
            Assert.All(flags, now => Assert.Equal(focused ? within : before, now));
        }

        // The last round ends focused, with the flags lowered, so disposing has to put them back.
        shortcuts.Dispose();
        Assert.All(flags, now => Assert.Equal(before, now));
    }
}
