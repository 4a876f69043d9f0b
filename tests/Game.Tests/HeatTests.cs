/*
 * Checks how Quality turns a machine, the player's choices and the strain of heat or slow frames
 * into picture, scale and frame cap. Feel feigns the phone's temperature, Fight puts the player
 * into a wave without end, and loading the empty scene Quiet stands for the break after it. That
 * change of scene matters: a lighter picture is held back during a fight and takes effect in the
 * break, while the frame cap may fall at once. Device, Quality and the settings are shared static
 * state, so the order of calls within a test is part of what it tests.
 */
namespace Quellor.Game.Tests;

/// <summary>What machines get by themselves, and how they are spared when they get hot or slow.</summary>
public sealed class HeatTests : GameTest
{
    /// <summary>
    /// Besides being the usual machine, it is the key under which Fight holds the player
    /// invulnerable and under which he must be released.
    /// </summary>
    private static readonly DeviceProfile Phone = DeviceProfile.SimulatedPhone;

    /// <summary>
    /// Attributes take only constants, so the rows of the test name their machine and look it up
    /// here.
    /// </summary>
    private static readonly Dictionary<string, (DeviceProfile Device, QualityLevel Window)> Machines = new()
    {
        ["small phone"] = (DeviceProfile.SmallPhone, QualityLevel.High),
        ["good phone"] = (Phone, QualityLevel.High),
        ["phone with 6 GB"] = (Phone with { MemoryMegabytes = 5_740 }, QualityLevel.High),
        ["phone with weak graphics"] = (Phone with { GpuName = "Mali-G57 MC2", MemoryMegabytes = 12_000 }, QualityLevel.High),
        ["phone whose screen stays at 50 Hz"] = (Phone with { PanelHz = 50 }, QualityLevel.High),
        ["tablet"] = (DeviceProfile.SimulatedTablet, QualityLevel.High),
        ["laptop without a card"] = (DeviceProfile.Desktop with { Width = 1280, Height = 720 }, QualityLevel.Software),
        ["fast desktop"] = (DeviceProfile.Desktop with { Width = 5120, Height = 2880 }, QualityLevel.High),
    };

    [Theory]
    [InlineData("small phone", QualityLevel.Software, 0.6f, 30, true, "BALANCED NEEDS 4 GB RAM")]
    [InlineData("good phone", QualityLevel.High, 1f, 40, true, "")]
    [InlineData("phone with 6 GB", QualityLevel.Medium, 0.7f, 40, true, "ULTRA NEEDS 8 GB RAM")]
    [InlineData("phone with weak graphics", QualityLevel.Low, 0.651f, 30, true, "ULTRA: PHONE TOO WEAK")]
    [InlineData("phone whose screen stays at 50 Hz", QualityLevel.High, 1f, 30, true, "")]
    [InlineData("tablet", QualityLevel.High, 0.909f, 40, true, "")]
    [InlineData("laptop without a card", QualityLevel.Software, 0.444f, 0, true, "")]
    [InlineData("fast desktop", QualityLevel.High, 1f, 0, false, "")]
    public void AUTO_fits_the_machine_and_says_what_it_can_t_bear(string name, QualityLevel level, float scale, int cap, bool lowEffects, string locked)
    {
        var machine = MachineQuality.Of(Machines[name].Device, Machines[name].Window);
        // Default strain and an untouched PlayerQuality show what AUTO picks on a cool machine.
        var quality = Quality.Resolve(machine, new PlayerQuality(), default);
        Assert.Equal((level, cap, lowEffects), (quality.Picture.Level, quality.FrameCap, quality.LowEffects));
        Assert.Equal(scale, quality.Picture.Scale, 0.002f);
        // Goes through the levels in the order of their values and compares the first that gives a
        // reason. An empty string means that no level is locked.
        Assert.Equal(locked, Enum.GetValues<QualityLevel>().Select(machine.LockReason).FirstOrDefault(static reason => reason.Length > 0, ""));
        var ultra = Quality.Resolve(machine, new PlayerQuality { Tier = MobileRuntime.TierUltra }, default);
        // A wish beyond the machine's strength is cut down to the most it can bear.
        Assert.Equal(machine.Most, ultra.Picture.Level);
        // Nothing that the player can choose is lighter than the lightest.
        var lightest = Quality.Resolve(machine, new PlayerQuality { Tier = MobileRuntime.TierSmooth }, default);
        // The comparison relies on lighter levels having smaller values in QualityLevel.
        Assert.True(lightest.Picture.Scale <= quality.Picture.Scale && lightest.Picture.Level <= quality.Picture.Level && lightest.MapDetail <= quality.MapDetail);
    }

    /// <summary>
    /// In each of the first three rows one cause is high enough to raise the pressure by itself:
    /// wave, enemies or smoke. In the last row all three are considerable, yet still too low to
    /// count.
    /// </summary>
    [Theory]
    [InlineData(52, 5, 0f, 0.45f)]
    [InlineData(10, 12, 0f, 0.5f)]
    [InlineData(10, 5, 0.9f, 1f)]
    [InlineData(45, 9, 0.4f, 0f)]
    public void The_fuller_a_fight_the_less_an_effect_may_cost_on_weak_machines(int wave, int enemies, float smoke, float pressure) =>
        Assert.Equal(pressure, PhonePerf.Pressure(wave, enemies, smoke), 0.005f);

    /// <summary>Moderate heat first, then worse, then an evening on the balcony; fights, breaks and the player's own wishes between.</summary>
    [Fact]
    public void A_phone_goes_down_every_step_and_comes_back_to_exactly_the_first_picture()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Device.Profile = Phone;
        // Without this option heat may only lower the frame cap, as the next test shows.
        Options.AutoLowerHot.Set(true);
        Loop.Start("Quiet");
        Play(1f);
        var (chosen, first) = (GameSettings.ChosenQuality, Quality.Now);
        // The ladder lists the steps of heat; Strain.Heat is the place on it, and 0 is the
        // untouched picture.
        var ladder = first.Ladder;
        var (down, up) = (new List<int>(), new List<int>());

        Fight();
        Feel(2, 44.5f);
        Play(200f);
        // 200 s of heat leave the strain at 0 because the fight is still on; in the break the
        // first step follows within 11 s.
        Assert.Equal(0, Quality.Strain.Heat);
        Scenes.LoadNow("Quiet");
        Play(11f);
        Assert.Equal(1, Quality.Strain.Heat);

        // His own choice is where it begins anew, and is left in peace for a minute.
        Options.RenderPct.Set(80);
        Play(30f);
        // The battery is as hot as before, but the choice has set the strain back to 0, and 30 s
        // later it still holds.
        Assert.Equal((0, 0.8f), (Quality.Strain.Heat, Quality.Now.Picture.Scale));
        Options.RenderPct.Forget();
        GameSettings.NotifyChanged();

        // Fourteen readings from 45 to 51.5, each held for 125 s, which is longer than the minute
        // of peace after a choice.
        for (var heat = 45f; heat < 52f; heat += 0.5f)
        {
            Feel(2, heat);
            Play(125f, down);
        }

        Assert.True(Quality.Now.Picture.Scale >= 0.6f && Quality.Now.Picture.Level == first.Picture.Level, "moderate heat takes pixels only");
        Feel(3, 52f);
        Play(400f, down);
        Assert.Equal(QualityLevel.Low, Quality.Now.Picture.Level);
        Fight();
        // The last steps come in the middle of a fight, where the worse status brings the frame
        // cap down to the end of the ladder.
        Feel(4, 53f);
        Play(100f, down);
        Assert.Equal(ladder[^1].cap, Quality.Now.FrameCap);
        SettingsMenu.Open();
        Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Graphics);
        // The menu has to show the cap in force, not the one that was chosen.
        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: true), text => text.Text == $"{ladder[^1].cap} FPS");
        SettingsMenu.CloseIfOpen();
        Feel(0, 36f);
        Play(200f, up);
        // 200 s of cooling change nothing as long as the fight lasts; the way back up begins in
        // the break.
        Assert.Empty(up);
        Scenes.LoadNow("Quiet");
        Play(1000f, up);

        // No step may be left out or taken twice. A ladder of five entries gives 1, 2, 3, 4 on the
        // way down and 3, 2, 1, 0 on the way up.
        Assert.Equal(Enumerable.Range(1, ladder.Count - 1), down);
        Assert.Equal(Enumerable.Range(0, ladder.Count - 1).Reverse(), up);
        Assert.Equal(first, Quality.Now);

        // Frames that take too long cost a level after the fight, until he chooses anew.
        ThermalGuard.FramesAreReal = true;
        Fight();
        // Play steps 0.25 s at a time, which now counts as four pictures a second. Before
        // FramesAreReal was set, the same steps cost no level.
        Play(12f);
        Assert.Equal(first.Picture, Quality.Now.Picture);
        Scenes.LoadNow("Quiet");
        Play(1f);
        Assert.Equal(QualityLevel.Medium, Quality.Now.Picture.Level);
        // Any choice clears the strain of slow frames, so going to another tier and back to AUTO
        // restores the first picture.
        GameSettings.SetGraphicsTier(MobileRuntime.TierLow);
        GameSettings.SetGraphicsTier(0);
        Assert.Equal(first, Quality.Now);
        Assert.Equal(chosen, GameSettings.ChosenQuality);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_phone_that_may_not_lower_its_picture_only_shows_fewer_of_them()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Device.Profile = Phone;
        Loop.Start("Quiet");
        Fight();
        Play(1f);
        // Read in a fight, because a phone outside of one is capped at 30 anyway and a lowered cap
        // would not show.
        var (picture, cap) = (Quality.Now.Picture, Quality.Now.FrameCap);
        Feel(3, 45f);
        Play(20f);
        // Status 3 alone costs nothing here; status 4 cuts the cap to 30 within a second.
        Assert.Equal(cap, Quality.Now.FrameCap);
        Feel(4, 47f);
        Play(1f);
        Assert.Equal((picture, 30), (Quality.Now.Picture, Quality.Now.FrameCap));
        Feel(0, 36f);
        Play(130f);
        Scenes.LoadNow("Quiet");
        Play(1f);
        // The caps can be compared only in the same situation, hence another fight after cooling
        // down.
        Fight();
        Play(1f);
        Assert.Equal((picture, cap), (Quality.Now.Picture, Quality.Now.FrameCap));
    }

    /// <summary>Whoever has chosen sixty and sees forty keeps them.</summary>
    [Fact]
    public void A_phone_is_held_at_thirty_pictures_only_when_it_shows_no_more()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Device.Profile = Phone;
        GameSettings.SetGraphicsTier(MobileRuntime.TierLow);
        GameSettings.SetFrameCap(60);
        Loop.Start("Quiet");
        ThermalGuard.FramesAreReal = true;
        // Forty pictures a second are more than the thirty he would be held at, so sparing the
        // phone would only take some away. At twenty it costs nothing. The case that must leave
        // Weak unset comes first.
        foreach (var (frame, spared) in (ReadOnlySpan<(float, bool)>)[(1f / 40f, false), (1f / 20f, true)])
        {
            Fight();
            Loop.StepFor(15f, frame);
            Scenes.LoadNow("Quiet");
            Loop.StepFor(1f);
            Assert.Equal(spared, Quality.Strain.Weak);
        }
    }

    [Fact]
    public void A_phone_rests_in_menus_but_not_before_a_match_has_quite_ended()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Device.Profile = Phone;
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        GameSession.SquadInstead = [];
        Loop.Start("Quiet");
        Loop.StepFor(1f);
        Assert.Equal(30, Quality.Now.FrameCap);
        Fight();
        Loop.StepFor(1f);
        foreach (var paused in (ReadOnlySpan<bool>)[true, false])
        {
            GameSession.I!.SetPaused(paused);
            Loop.Step(0.02f);
            // A pause counts as a menu, and the match gets its own cap back one step after it
            // ends.
            Assert.Equal(paused ? 30 : 40, Quality.Now.FrameCap);
        }

        // The cap of the menu, chosen for the match: its screen needn't run as fast any more.
        Assert.Equal(120, FramePacing.Asked);
        GameSession.I!.SetPaused(true);
        Loop.Step(0.02f);
        GameSettings.SetFrameCap(30);
        GameSession.I.SetPaused(false);
        Loop.Step(0.02f);
        // The screen's rate is a whole multiple of the cap in both cases, 120 = 3 × 40 and 60 = 2
        // × 30, so each picture stays for the same number of refreshes.
        Assert.Equal((30, 60), (Quality.Now.FrameCap, FramePacing.Asked));
        GameSettings.SetFrameCap(40);

        // Fight has made him invulnerable under this very key, which must be let go before he is
        // killed.
        PlayerCombat.Local!.health!.Invulnerable.Release(Phone);
        PlayerCombat.Local.health.Kill(default);
        // Waits at most 40 s for the end of the match, so a match that never ends fails below
        // instead of hanging.
        for (var left = 400; left > 0 && !GameSession.I!.IsGameOver; left--) Loop.Step(0.1f);
        Loop.StepFor(1.2f);
        // The end of the match is still shown at the full cap after 1.2 s; the rest comes within 3
        // s more.
        Assert.Equal((true, 40), (GameSession.I!.IsGameOver, Quality.Now.FrameCap));
        Loop.StepFor(3f);
        Assert.Equal(30, Quality.Now.FrameCap);
    }

    [Fact]
    public void The_screen_stays_on_while_somebody_plays_but_not_all_night_over_a_pause()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Loop.Start("Quiet");
        Fight();
        // The second false shows that the screen is kept on again after the pause, not only at
        // first.
        foreach (var paused in (ReadOnlySpan<bool>)[false, true, false])
        {
            GameSession.I!.SetPaused(paused);
            Loop.StepFor(1f);
            Assert.Equal(!paused, ((HeadlessPlatform)Device.Platform).Awake);
        }
    }

    [Fact]
    public void AUTO_goes_down_a_level_after_a_slow_fight_and_a_choice_stays()
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Loop.Start("Quiet");
        ThermalGuard.FramesAreReal = true;
        Fight();
        // Behind another window a picture takes as long.
        Device.NoteFocus(false);
        // Twenty pictures a second for 15 s are what costs a level further down; here they don't
        // count, because the window has no focus.
        Loop.StepFor(15f, 0.05f);
        Device.NoteFocus(true);
        Scenes.LoadNow("Quiet");
        Loop.StepFor(1f);
        Assert.Equal(0, Quality.Strain.Slow);

        // So it does on a screen that shows no more.
        var machine = Device.Profile;
        Device.Profile = machine with { RefreshRates = [30] };
        Fight();
        // Thirty pictures a second are all that this screen can show, so a lighter picture would
        // gain nothing.
        Loop.StepFor(15f, 1f / 30f);
        Device.Profile = machine;
        // Some show their largest picture only 24 times a second.
        var screen = (HeadlessPlatform)Device.Platform;
        screen.OwnRate = 24;
        Loop.StepFor(15f, 1f / 24f);
        screen.OwnRate = null;
        // Whoever has made the picture lighter by himself keeps the rest of it.
        Loop.StepFor(15f, 0.05f);
        // His own choice also discards the slow frames measured just before it, so leaving the
        // fight costs nothing.
        GameSettings.SetRenderPct(50);
        Loop.StepFor(1f, 1f / 60f);
        Scenes.LoadNow("Quiet");
        Loop.StepFor(1f);
        Assert.Equal(0, Quality.Strain.Slow);

        Fight();
        Loop.StepFor(20f, 1f / 60f);
        // A hitch of 4 s between smooth stretches must not cost a level; the 15 s that follow
        // must.
        Loop.StepFor(4f, 0.05f);
        Loop.StepFor(4f, 1f / 60f);
        Assert.Equal(0, Quality.Strain.Slow);
        Loop.StepFor(15f, 0.05f);
        // Still High, as the level falls only when the fight is left.
        Assert.Equal(QualityLevel.High, Quality.Now.Picture.Level);
        Scenes.LoadNow("Quiet");
        Loop.StepFor(1f);
        Assert.Equal(QualityLevel.Medium, Quality.Now.Picture.Level);
        SettingsMenu.Open();
        Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Graphics);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text.StartsWith("AUTO lowered the quality", StringComparison.Ordinal));
        SettingsMenu.CloseIfOpen();

        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        Fight();
        Loop.StepFor(15f, 0.05f);
        Scenes.LoadNow("Quiet");
        Loop.StepFor(1f);
        // A tier that he has chosen himself stays, however slow the fight was.
        Assert.Equal(QualityLevel.Ultra, Quality.Now.Picture.Level);
        GameSettings.SetGraphicsTier(0);
        // The choice has also wiped out the earlier loss, so AUTO starts at High again and not at
        // Medium.
        Assert.Equal(QualityLevel.High, Quality.Now.Picture.Level);
    }

    /// <summary>A laptop's driver may save its battery; no other picture comes any faster then. A weak machine draws light ones faster, if never fast enough.</summary>
    [Theory]
    [InlineData(new[] { 30f, 30f, 30f, 30f, 30f, 30f }, QualityLevel.High)]
    [InlineData(new[] { 28.8f, 30f, 30f, 30f, 30f, 30f }, QualityLevel.Medium)]
    [InlineData(new[] { 28f, 29f, 30f, 31f, 31f, 31f }, QualityLevel.Software)]
    [InlineData(new[] { 36f, 30f, 30f, 30f, 30f }, QualityLevel.Software)]
    [InlineData(new[] { 40f, 40f, 40f, 40f, 20f }, QualityLevel.Medium)]
    [InlineData(new[] { 20f, 24f, 28f, 32f, 32f, 32f }, QualityLevel.Software)]
    [InlineData(new[] { 30f, 30f, 60f, 30f, 30f }, QualityLevel.Software)]
    [InlineData(new[] { 30f, 30f, 30f, 30f, 60f, 36f }, QualityLevel.Medium)]
    public void AUTO_takes_its_levels_back_when_pictures_come_no_faster_without_them(float[] rates, QualityLevel last)
    {
        Scenes.Define("Quiet", static () => new Quiet());
        Loop.Start("Quiet");
        ThermalGuard.FramesAreReal = true;
        foreach (var rate in rates)
        {
            Fight();
            Loop.StepFor(12f, 1f / rate);
            Scenes.LoadNow("Quiet");
            Loop.StepFor(1f);
        }

        Assert.Equal(last, Quality.Now.Picture.Level);
    }

    /// <summary>
    /// Replaces the whole profile with a copy of Phone, so it is of use only in tests that run on
    /// that phone.
    /// </summary>
    private static void Feel(int status, float battery) => Device.Profile = Phone with { Heat = new DeviceHeat(status, battery, float.NaN) };

    /// <summary>A wave that nobody ends.</summary>
    private static void Fight()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        PlayerCombat.Local!.health!.Invulnerable.Hold(Phone);
        WaveDirector.I!.StartWave(1);
        // With the director switched off, nothing moves the wave on, and the game counts as a
        // fight until another scene is loaded.
        WaveDirector.I.Enabled = false;
    }

    /// <summary>
    /// Steps 0.25 s at a time, rounded up: 0.3 s makes two steps. Each change of Strain.Heat is
    /// added to the list, if there is one. Two changes within one step would appear as a leap,
    /// which the comparison of the whole ladder would reveal.
    /// </summary>
    private static void Play(float seconds, List<int>? steps = null)
    {
        for (var before = Quality.Strain.Heat; seconds > 0f; seconds -= 0.25f)
        {
            Loop.Step(0.25f);
            if (Quality.Strain.Heat == before) continue;
            before = Quality.Strain.Heat;
            steps?.Add(before);
        }
    }

    /// <summary>
    /// Builds nothing, neither player nor waves, so that the guard sees a break.
    /// </summary>
    private sealed class Quiet : SceneDefinition
    {
        public override string Name => "Quiet";

        public override void Build() { }
    }
}
