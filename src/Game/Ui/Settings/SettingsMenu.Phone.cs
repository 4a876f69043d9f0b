/*
 * Builds the phone's graphics rows: a short set first, and the rest only while
 * Options.MoreGraphics is on. A press on the last row of the short set flips that option and asks
 * for a rebuild. The quality row can stand on a level the device isn't offered: _locked then holds
 * that level, and text, note and colour follow it while the setting stays as it was.
 */
namespace Quellor;

/// <summary>A phone's picture: first what most players look for, the rest on demand. What the phone doesn't bear is shown, and says why.</summary>
public sealed partial class SettingsMenu
{
    private static readonly string[] ShowHide = ["SHOW", "HIDE"];

    /// <summary>The row of a quality that the player has reached for in vain; below 0 for none.</summary>
    private int _locked = -1;

    private void PhoneGraphicsRows()
    {
        // Each build forgets a refused level, so the quality row starts from the real setting
        // again.
        _locked = -1;
        Section("PICTURE");
        PhoneQuality();
        FrameCap();
        Resolution();
        Choice("Shadows", "ON draws fine ones nearby; LOW only coarse ones.", GfxSettings.ShadowNames, () => GfxSettings.Shadows, GfxSettings.SetShadows);
        EffectsPreset();
        Toggle("Fog & weather", "Rain, snow and dust around you.", Options.FogWeather);
        Toggle("Post-effects", "Lights glow, and corners and contacts are darker.", () => GfxSettings.Post, GfxSettings.SetPost);
        Toggle("Anti-aliasing", "Smooth edges.", () => GfxSettings.AntiAliasing, GfxSettings.SetAntiAliasing);
        Toggle("Auto-adjust", HeatNote(), Options.AutoLowerHot);
        // Has to come straight after its row, as KeepNote takes the note of the row added last.
        KeepNote(HeatNote);
        Press("More graphics options", "Map detail and single effects.", static () => ShowHide[Options.MoreGraphics ? 1 : 0], () =>
        {
            MenuSound.Confirm();
            Options.MoreGraphics.Set(!Options.MoreGraphics);
            // Only a mark: Animate rebuilds later, and not while the mouse button is down, so the
            // pressed row isn't cleared in its own click.
            _rebuild = true;
        });
        if (!Options.MoreGraphics) return;
        MapDetail();
        EffectRows();
        PauseWhenAway();
    }

    /// <summary>All levels in a row. Choosing one that is locked changes nothing but what the row says.</summary>
    private void PhoneQuality()
    {
        Choice("Graphics quality", PhoneQualityNote(), GameSettings.GraphicsTierNames, () => _locked >= 0 ? _locked : GameSettings.GraphicsTierRow, row =>
        {
            // If row 4 isn't offered, _locked becomes 4 and the row reads 4 while the setting
            // stays; choosing an offered row 1 resets _locked to -1 and sets 1.
            _locked = GameSettings.IsOffered(row) ? -1 : row;
            if (_locked < 0) GameSettings.SetGraphicsTierRow(row);
            else MenuSound.Refuse();
        });
        KeepNote(PhoneQualityNote);
        // Needs the stepper form of Choice, which fills valueText; the form with chips returns
        // before that.
        var value = ((MenuChoice)_rows[^1]).valueText!;
        // Added after the row's own refresher, so that in list order CUSTOM replaces the level's
        // name.
        _refreshers.Add(() =>
        {
            if (_locked < 0 && GfxSettings.Custom) value.Text = "CUSTOM";
            value.Color = _locked < 0 ? UiKit.Ink : UiTheme.LockedInk;
        });
    }

    /// <summary>
    /// The first that applies wins: the lock, then heat, then the warning for the highest tier,
    /// then memory. Unknown or zero memory gets general advice.
    /// </summary>
    private string PhoneQualityNote()
    {
        if (_locked >= 0) return Quality.Machine.LockReason(MobileRuntime.LevelOf(GameSettings.GraphicsTierRowValues[_locked]));
        if (Quality.Strain.Heat is > 0 and var steps) return steps == 1 ? "Lowered for heat: 1 step" : $"Lowered for heat: {steps} steps";
        if (GameSettings.GraphicsTier == MobileRuntime.TierUltra) return "HEATS UP";
        if (Quality.Machine.MemoryOnBox is not (> 0 and var memory)) return "Higher looks better but runs slower. AUTO suits this machine.";
        return Device.Profile.Kind == DeviceKind.Tablet ? $"YOUR TABLET: {memory} GB RAM" : $"YOUR PHONE: {memory} GB RAM";
    }

    private static string HeatNote() => Options.AutoLowerHot ? "Lowers the graphics step by step while the phone is hot." : "Phone may get hot";
}
