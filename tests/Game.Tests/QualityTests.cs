namespace Quellor.Game.Tests;

/// <summary>Compares pictures of the port to the last pixel.</summary>
public abstract class YardPictureTest : GameTest
{
    protected static void EnterYard()
    {
        Screen.Resize(160, 90);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        PlayerCombat.Local!.motor!.Teleport(new Vector3(-1f, 0.1f, 9f), 90f);
        Loop.StepFor(0.5f);
    }

    protected static uint[] Draw(GlRenderer renderer)
    {
        for (var i = 0; i < 4; i++)
        {
            Loop.Step(0f);
            renderer.DrawFrame();
        }

        // Film grain comes again every 64 frames.
        while (Clock.Frame % 64 != 0) Loop.Step(0f);
        renderer.DrawFrame();
        return renderer.Capture();
    }
}

/// <summary>What picture and effects may cost, and the picture that comes of it. What draws for long is a class of its own, as classes are what several processes share.</summary>
public sealed class QualityTests : YardPictureTest
{
    [Fact]
    public void Who_asks_for_high_map_detail_never_gets_less_than_without()
    {
        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        var usual = RenderQuality.Detail;
        Options.MapDetail.Set(3);
        Assert.Equal(usual, RenderQuality.Detail);
    }

    /// <summary>There are two ways to smooth them, and the good levels use both.</summary>
    [Theory]
    [InlineData(MobileRuntime.TierMedium)]
    [InlineData(MobileRuntime.TierUltra)]
    public void Without_anti_aliasing_nothing_smooths_edges(int tier)
    {
        GameSettings.SetGraphicsTier(tier);
        var samples = RenderQuality.Samples;
        GfxSettings.SetAntiAliasing(false);
        Assert.Equal((false, 1, true), (RenderQuality.SmoothEdges, RenderQuality.Samples, GfxSettings.Custom));
        GfxSettings.SetAntiAliasing(true);
        Assert.Equal((true, samples, false), (RenderQuality.SmoothEdges, RenderQuality.Samples, GfxSettings.Custom));
    }

    /// <summary>Whatever was switched before, and a switch that is put back makes the preset whole again.</summary>
    [Fact]
    public void A_phones_preset_sets_all_that_it_stands_for()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        GameSettings.SetFrameCap(30);
        GameSettings.SetRenderPct(50);
        // Who gets sick of a shaking view or of flashes does so at any quality.
        Options.BlastShake.Set(0f);
        Options.BlastScreen.Set(false);
        GameSettings.SetFxLow(true);
        Assert.True(GfxSettings.Custom);
        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        Assert.Equal((60, 1f, false, 24, false), (Display.FrameCap, RenderQuality.Scale, FxQuality.Low, GameSettings.Bodies, GfxSettings.Custom));
        Assert.Equal((0f, true), (FxQuality.BlastShakeScale, GameSettings.AvoidsFlashes));
        Options.FogWeather.Set(false);
        Assert.True(GfxSettings.Custom);
        Options.FogWeather.Set(true);
        Assert.False(GfxSettings.Custom);
        GameSettings.SetBodies(16);
        Assert.True(GfxSettings.Custom);
        GameSettings.SetBodies(24);
        Assert.False(GfxSettings.Custom);
    }

    /// <summary>He has chosen more on his desktop, and both read the same file.</summary>
    [Fact]
    public void A_weak_phone_names_the_quality_that_it_shows()
    {
        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        GameSettings.SetFrameCap(0);
        Device.Profile = DeviceProfile.SmallPhone;
        Assert.Equal(("LOW", 60, 8), (GameSettings.GraphicsTierNames[GameSettings.GraphicsTierRow], GameSettings.FrameCap, GameSettings.Bodies));
        Assert.Equal((QualityLevel.Low, 60), (RenderQuality.Level, Display.FrameCap));
    }

    [Fact]
    public void Without_fog_one_sees_it_only_in_a_haze_wave_and_soldiers_see_no_farther()
    {
        HazeFog.Hook();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.2f);
        var reach = FogSight.Reach;
        Options.FogWeather.Set(false);
        Loop.StepFor(0.2f);
        Assert.Equal((true, reach), (Fog.Unseen, FogSight.Reach));
        HazeFog.OnModifier(WaveModifier.Haze);
        Loop.StepFor(1f);
        Assert.False(Fog.Unseen);
        HazeFog.OnModifier(WaveModifier.None);
        Loop.StepFor(HazeFog.FadeOut + 1f);
        Assert.True(Fog.Unseen);
        // Nor does it flash up for a frame when the next wave begins.
        HazeFog.OnModifier(WaveModifier.Rush);
        Assert.True(Fog.Unseen);
    }

    [Fact]
    public void Film_grain_is_there_on_the_lightest_level_too()
    {
        using var window = new GlWindow("Test", 16, 16, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        Quality.MachineLevel = QualityLevel.Software;
        EnterYard();
        FilmGrainSwitch.On = false;
        var plain = Draw(renderer);
        FilmGrainSwitch.On = true;
        Assert.False(Draw(renderer).AsSpan().SequenceEqual(plain));
    }
}

public sealed class HotPhoneQualityTests : YardPictureTest
{
    /// <summary>Down the ladder of a hot phone, and down the levels of one that is too slow: each picture comes again on the way up.</summary>
    [Fact]
    public void A_phone_shows_the_same_picture_on_its_way_up_as_on_its_way_down()
    {
        using var window = new GlWindow("Test", 16, 16, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        Device.Profile = DeviceProfile.SimulatedPhone with { Width = 0, Height = 0 };
        EnterYard();
        Strain[] way = [.. Enumerable.Range(0, Quality.Now.Ladder.Count).Select(static step => new Strain(Heat: step)), .. Enumerable.Range(1, 3).Select(static levels => new Strain(Slow: levels))];
        foreach (var strain in way) Show(strain);
        var down = way.Select(Show).ToArray();
        for (var i = way.Length - 1; i >= 0; i--) Assert.True(LookAlike(Show(way[i]), down[i]), $"{way[i]} left another picture");

        uint[] Show(Strain strain)
        {
            Quality.Strain = strain;
            return Draw(renderer);
        }

        // Light may be rounded by a step, which nobody sees.
        static bool LookAlike(uint[] now, uint[] before) => now.Zip(before).All(static pixels => Enumerable.Range(0, 4).All(part => Math.Abs((int)(pixels.First >> (8 * part) & 255) - (int)(pixels.Second >> (8 * part) & 255)) <= 1));
    }
}

public sealed class LowQualityTests() : ChangedQualityTests(MobileRuntime.TierLow);

public sealed class MediumQualityTests() : ChangedQualityTests(MobileRuntime.TierMedium);

public abstract class ChangedQualityTests(int tier) : YardPictureTest
{
    private static readonly Strain Hot = new(Heat: 64);

    /// <summary>Each changes something and takes it back, as a row of the settings does.</summary>
    private static readonly (string Name, Action<bool> Change)[] Changes =
    [
        ("tier", forth => Through(forth, GameSettings.GraphicsTierRow, 1, GameSettings.SetGraphicsTierRow)),
        ("resolution", forth => Through(forth, GameSettings.RenderPct, 50, GameSettings.SetRenderPct)),
        ("map detail", forth => Through(forth, GameSettings.MapDetail, 1, Options.MapDetail.Set)),
        ("shadows off", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsOff, GfxSettings.SetShadows)),
        ("shadows low", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsLow, GfxSettings.SetShadows)),
        ("shadows on", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsOn, GfxSettings.SetShadows)),
        ("post", forth => GfxSettings.SetPost(!GfxSettings.Post)),
        ("edges", forth => GfxSettings.SetAntiAliasing(!GfxSettings.AntiAliasing)),
        ("weather", forth => GfxSettings.SetFogWeather(!GfxSettings.FogWeather)),
        ("effects", forth => GameSettings.SetFxLow(!FxQuality.Low)),
        ("muzzle lights", forth => Options.MuzzleLights.Set(!FxQuality.MuzzleLights)),
        ("shells", forth => Options.WorldShells.Set(!FxQuality.WorldShells)),
        ("barrel smoke", forth => Options.BarrelSmoke.Set(!FxQuality.BarrelSmoke)),
        ("magazines", forth => Options.DroppedMags.Set(!FxQuality.DroppedMags)),
        ("blast flash", forth => Options.BlastScreen.Set(!FxQuality.BlastScreenFx)),
        ("ringing", forth => Options.EarRinging.Set(!FxQuality.EarRinging)),
        ("heat", forth => Quality.Strain = forth ? Hot : default),
        ("phone", forth => Device.Profile = forth ? DeviceProfile.SimulatedPhone with { Width = 0, Height = 0 } : Device.Machine),
    ];

    private static int _before;

    /// <summary>In the yard of the port, with shadows, fog and far things: whatever keeps a trace of another quality shows.</summary>
    [Fact]
    public void Every_quality_set_forth_and_back_ends_in_exactly_the_same_picture()
    {
        using var window = new GlWindow("Test", 16, 16, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        GameSettings.SetGraphicsTier(tier);
        EnterYard();
        // What is made ready beside the game, such as simpler shapes, is there after a first round.
        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        Draw(renderer);
        GameSettings.SetGraphicsTier(tier);
        var (quality, picture) = (Quality.Now, Draw(renderer));
        var seen = new List<string>();
        foreach (var (name, change) in Changes)
        {
            change(true);
            if (!Draw(renderer).AsSpan().SequenceEqual(picture)) seen.Add(name);
            change(false);
            Assert.True(quality == Quality.Now, $"{name} left another quality");
            Assert.True(Draw(renderer).AsSpan().SequenceEqual(picture), $"{name} left another picture");
        }

        Assert.Contains("shadows off", seen);
        Assert.Contains("heat", seen);
    }

    private static void Through(bool forth, int now, int other, Action<int> set)
    {
        if (forth) _before = now;
        set(forth ? other : _before);
    }
}
