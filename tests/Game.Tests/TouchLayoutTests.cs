/*
 * Checks where the touch buttons lie, how large they are and which arrangement a player starts
 * with. TouchHudLayout supplies the rows and fits, checks, parses and writes them;
 * MobileControlSettings picks the arrangement and adds the player's own places. Options and
 * Device.Profile are static, so a test changes them and then reads the active rows anew through
 * Spec, which TouchPlayTests uses too.
 */
namespace Quellor.Game.Tests;

public sealed class TouchLayoutTests : GameTest
{
    public static TheoryData<TouchTable, float, float> Canvases()
    {
        // Each table meets 3 heights times 5 shapes, so 15 canvases. Widths are rounded to whole
        // units: a height of 1440 at 20 to 9 gives 3200.
        var all = new TheoryData<TouchTable, float, float>();
        foreach (var table in Enum.GetValues<TouchTable>())
            foreach (var height in new[] { 900f, 1080f, 1440f })
                foreach (var shape in new[] { 1.25f, 4f / 3f, 16f / 10f, 16f / 9f, 20f / 9f })
                    all.Add(table, MathF.Round(height * shape), height);
        return all;
    }

    [Theory]
    [MemberData(nameof(Canvases))]
    public void Every_arrangement_has_room_on_every_screen(TouchTable table, float width, float height)
    {
        var (canvas, rows) = (new Vector2(width, height), TouchHudLayout.SpecsFor(table));
        foreach (var leftHanded in new[] { false, true })
        {
            Assert.True(TouchHudLayout.TryFit(rows, canvas, leftHanded, out var fitted));
            Assert.Empty(TouchHudLayout.Check(fitted, canvas, leftHanded));
            // Fitting may shrink a button but not grow it, and by no more than 15 percent: a row
            // of 140 may come out as 119.
            Assert.All(fitted, (button, i) => Assert.InRange(button.diameter, 0.85f * rows[i].diameter, rows[i].diameter));
        }
    }

    [Fact]
    public void A_layout_follows_the_player_to_another_screen_and_back()
    {
        Options.TouchSimple.Set(true);
        Device.Profile = DeviceProfile.SimulatedPhone;
        var jump = Spec("Jump") with { x = 900f, y = 900f };
        MobileControlSettings.SetOverrides(new Dictionary<string, HudButtonOverride> { ["Jump"] = new(jump.x, jump.y, 1.2f, 0.5f) });
        Assert.Equal((900f, 900f, 168f), Place());

        // There, the same place lies beyond the upper edge.
        Device.Profile = DeviceProfile.SmallPhone;
        Assert.Empty(TouchHudLayout.Check(MobileControlSettings.ActiveSpecs, TouchLayout.CanvasUnits, leftHanded: false));
        Assert.NotEqual(900f, Place().y);

        Device.Profile = DeviceProfile.SimulatedPhone;
        Assert.Equal((900f, 900f, 168f), Place());
        // The override was stored while the simple arrangement was on. Another arrangement must
        // not inherit it.
        Options.TouchSimple.Set(false);
        Assert.NotEqual(900f, Place().y);

        static (float x, float y, float diameter) Place() => Spec("Jump") is var jump ? (jump.x, jump.y, jump.diameter) : default;
    }

    /// <summary>
    /// The third number is held to 1.5 at most, the fourth to 0.15 at least. Rows with three
    /// numbers or no name are dropped, the later of two Fire rows wins, and 5.25 is written as 5.3.
    /// 1e39 is too large for a float, so it goes the way of Infinity and NaN.
    /// </summary>
    [Theory]
    [InlineData("Jump:100,200,2,0.05", "Jump:100,200,1.5,0.15")]
    [InlineData("Jump:1,2,3;:1,2,3,4;;Fire:1,2,1,1;Fire:5.25,6,1,1", "Fire:5.3,6,1,1")]
    [InlineData("Jump:Infinity,2,1,1;Fire:1,NaN,1,1;Use:1e39,2,1,1", "")]
    public void Only_what_is_a_place_is_read(string kept, string read) => Assert.Equal(read, TouchHudLayout.SerializeOverrides(TouchHudLayout.ParseOverrides(kept)));

    [Fact]
    public void Who_begins_on_a_phone_begins_with_few_buttons_and_keeps_them()
    {
        Preferences.Set("zorvik.settings.firstRunDone", 0);
        MobileControlSettings.DecideLayoutAtBoot();
        Assert.Equal(TouchTable.Clean, MobileControlSettings.Layout);

        Device.Profile = DeviceProfile.SimulatedPhone;
        MobileControlSettings.DecideLayoutAtBoot();
        Profile.AddXP(5000);
        MobileControlSettings.DecideLayoutAtBoot();
        Assert.Equal(TouchTable.Simple, MobileControlSettings.Layout);

        // An older installation has none of this chosen, and a player who knows it.
        Options.TouchSimple.Forget();
        // The same 5000 XP changed nothing above, because a choice was stored. With it forgotten,
        // they decide.
        MobileControlSettings.DecideLayoutAtBoot();
        Assert.Equal(TouchTable.Clean, MobileControlSettings.Layout);
    }

    /// <summary>One button as it lies on this screen.</summary>
    internal static HudButtonSpec Spec(string id)
    {
        Assert.True(TouchHudLayout.TryGet(MobileControlSettings.ActiveSpecs, id, out var row));
        return row;
    }
}
