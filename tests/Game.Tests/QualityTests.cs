namespace Quellor.Game.Tests;

/// <summary>What picture and effects may cost, and the picture that comes of it.</summary>
public sealed class QualityTests : GameTest
{
    private static readonly Strain Hot = new(Heat: 64);

    /// <summary>Each changes something and takes it back, as a row of the settings does.</summary>
    private static readonly (string Name, Action<bool> Change)[] Changes =
    [
        ("tier", forth => Through(forth, GameSettings.GraphicsTierRow, 1, GameSettings.SetGraphicsTierRow)),
        ("resolution", forth => Through(forth, GameSettings.RenderPct, 50, GameSettings.SetRenderPct)),
        ("map detail", forth => Through(forth, GameSettings.MapDetail, 1, GameSettings.SetMapDetail)),
        ("shadows off", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsOff, GfxSettings.SetShadows)),
        ("shadows low", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsLow, GfxSettings.SetShadows)),
        ("shadows on", forth => Through(forth, GfxSettings.Shadows, GfxSettings.ShadowsOn, GfxSettings.SetShadows)),
        ("post", forth => GfxSettings.SetPost(!GfxSettings.Post)),
        ("edges", forth => GfxSettings.SetAntiAliasing(!GfxSettings.AntiAliasing)),
        ("weather", forth => GfxSettings.SetFogWeather(!GfxSettings.FogWeather)),
        ("effects", forth => GameSettings.SetFxLow(!FxQuality.Low)),
        ("muzzle lights", forth => GameSettings.SetMuzzleLights(!FxQuality.MuzzleLights)),
        ("shells", forth => GameSettings.SetWorldShells(!FxQuality.WorldShells)),
        ("barrel smoke", forth => GameSettings.SetBarrelSmoke(!FxQuality.BarrelSmoke)),
        ("magazines", forth => GameSettings.SetDroppedMags(!FxQuality.DroppedMags)),
        ("blast flash", forth => GameSettings.SetBlastScreen(!FxQuality.BlastScreenFx)),
        ("ringing", forth => GameSettings.SetEarRinging(!FxQuality.EarRinging)),
        ("heat", forth => Quality.Strain = forth ? Hot : default),
        ("phone", forth => Device.Profile = forth ? DeviceProfile.SimulatedPhone with { Width = 0, Height = 0 } : Device.Machine),
    ];

    private static int _before;

    /// <summary>In the yard of the port, with shadows, fog and far things: whatever keeps a trace of another quality shows.</summary>
    [Theory]
    [InlineData(MobileRuntime.TierLow)]
    [InlineData(MobileRuntime.TierMedium)]
    public void Every_quality_set_forth_and_back_ends_in_exactly_the_same_picture(int tier)
    {
        using var window = new GlWindow("Test", 16, 16, visible: false);
        using var renderer = new GlRenderer(window.Gl);
        Screen.Resize(160, 90);
        GameSettings.SetGraphicsTier(tier);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f);
        PlayerCombat.Local!.motor!.Teleport(new Vector3(-1f, 0.1f, 9f), 90f);
        Loop.StepFor(0.5f);
        // What is made ready beside the game, such as simpler shapes, is there after a first round.
        GameSettings.SetGraphicsTier(MobileRuntime.TierUltra);
        Draw();
        GameSettings.SetGraphicsTier(tier);
        var (quality, picture) = (Quality.Now, Draw());
        var seen = new List<string>();
        foreach (var (name, change) in Changes)
        {
            change(true);
            if (!Draw().AsSpan().SequenceEqual(picture)) seen.Add(name);
            change(false);
            Assert.True(quality == Quality.Now, $"{name} left another quality");
            Assert.True(Draw().AsSpan().SequenceEqual(picture), $"{name} left another picture");
        }

        Assert.Contains("shadows off", seen);
        Assert.Contains("heat", seen);

        uint[] Draw()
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

    private static void Through(bool forth, int now, int other, Action<int> set)
    {
        if (forth) _before = now;
        set(forth ? other : _before);
    }
}
