/*
 * Fills the settings list for sound, controls, graphics and view. Each method adds its rows from
 * top to bottom, so the order of calls is the order on the screen, and a row that this device has
 * no use for is left out when the list is built. A row is tied either to an option object or to a
 * getter and a setter; the getters are asked again later, so they must give the value of that
 * moment and not one kept from the build. Nothing here waits for a button such as "apply": a
 * setter works at once.
 */
using System.Globalization;

namespace Quellor;

/// <summary>What can be set, tab by tab.</summary>
public sealed partial class SettingsMenu
{
    /// <summary>
    /// The last stop of the resolution slider. Stop 0 is AUTO and stop 1 the lowest percentage,
    /// hence the + 1. With a range of 50 to 100 in steps of 10 it would be (100 - 50) / 10 + 1 = 6,
    /// and stop 6 gives 50 + 5 * 10 = 100. The division drops a remainder, so the range has to be a
    /// multiple of the step for the slider to reach its upper end.
    /// </summary>
    private const int RenderSteps = (GameSettings.RenderPctMax - GameSettings.RenderPctMin) / GameSettings.RenderPctStep + 1;

    private void SoundRows()
    {
        // Master volume is read from the match configuration and written through GameSettings, so
        // it passes both ways separately; the rows below hand over one option that serves for
        // both.
        Percent("Master volume", "Everything you hear.", () => MatchConfig.masterVolume, GameSettings.SetVolume);
        Percent("Music", "The menu theme and the drums during a fight.", Options.MusicVolume);
        Percent("Sound effects", "Guns, steps and blasts.", Options.EffectsVolume);
        Percent("Voices", "Your squad and the radio.", Options.RadioVolume);
        Toggle("Subtitles", "Shows spoken lines as text.", Options.Subtitles);
        VoiceRows();
    }

    private void ControlRows()
    {
        // Touch comes in two parts: the few choices that matter most stand at the top, the rest
        // follows after the look and controller rows.
        if (MobileControlSettings.Offered) TouchRows();
        Section("AIM & LOOK");
        Factor(Device.Profile.HasMouse ? "Mouse look speed" : "Look speed", "How far the view turns with your hand.", Options.MouseLook);
        // On a mobile device a pad counts only while it is connected; elsewhere
        // ControllerSettings.Seen decides. The result governs the pad's look speed, the controller
        // section and the pad bindings alike, so these come and go together.
        var pad = Device.IsMobile ? Gamepad.All.Count > 0 : ControllerSettings.Seen;
        if (pad) Factor("Gamepad look speed", "How fast a full stick turns the view.", Options.PadLook);
        Factor("Look speed while aiming", "Through iron sights, reflex and holo.", Options.AdsLook);
        Factor("Look speed in a scope", "Through magnifying scopes.", Options.ScopeLook);
        Factor("Look speed while firing", "As long as the trigger is down.", Options.FiringLook);
        Toggle("Invert vertical look", "Pull back to look up.", Options.InvertY);
        if (Device.Profile.HasMouse) Choice("Mouse aim button", "Aim while you hold it, or until you click again.", GameSettings.AimClickNames, Options.AimByClick);
        // The index is cast straight to HapticStrength, so StrengthNames must stand in the order
        // of the enum's values. A pad or a vibrator in the device is enough for the row.
        if (pad || Device.Profile.HasVibrator) Choice("Vibration", "Shots, hits and blasts in your hands.", Haptics.StrengthNames, static () => (int)Haptics.Strength, static index => Haptics.Strength = (HapticStrength)index);
        if (pad) ControllerRows();
        if (MobileControlSettings.Offered) MoreTouchRows();
        // What the player has in his hands comes first.
        var padInHand = InputDevices.LastUsed == InputKind.Gamepad;
        // This condition and the one after the keyboard exclude each other, so the pad's block is
        // added once: before the keyboard if the pad was used last, otherwise after it.
        if (pad && padInHand) PadBindings();
        if (Device.Profile.HasKeyboard) Bindings("KEYBOARD", GameSettings.Rebindable, pad: false, "Reset keys to defaults", "Every key goes back to where it was.", GameSettings.ResetKeys);
        if (pad && !padInHand) PadBindings();
        Section("HELP");
        Press("Controls", "Every key and button, as they are set now.", static () => "SHOW", static () => OpenFrom<ControlsPage>());
        // Starting the tutorial makes no sense in the middle of a session, so the list ends here
        // during one. A row that should also show in a match has to be added above this line.
        if (GameSession.I.Exists()) return;
        Press("Tutorial", "Play the tutorial again, on the first map. That run isn't saved.", static () => "PLAY", TutorialState.StartReplay);
    }

    /// <summary>
    /// A method of its own because ControlRows puts the same block in one of two places.
    /// </summary>
    private void PadBindings() => Bindings("GAMEPAD", GameSettings.PadRebindable, pad: true, "Reset gamepad to defaults", "Every button goes back to where it was.", GameSettings.ResetPads);

    private static void OpenFrom<T>() where T : MenuScreen, new()
    {
        MenuSound.Confirm();
        Open<T>();
    }

    private void ControllerRows()
    {
        Section("CONTROLLER");
        Choice("Controller fire mode", "AUTO-FIRE shoots for you at whoever is in the crosshair.", ControllerSettings.FireModeNames, Options.PadFireMode);
        Choice("Controller aim assist", "How much the game helps you aim at enemies.", ControllerSettings.AssistNames, Options.PadAssist);
        Choice("Controller aim button", "Aim while you hold it, or until you tap again.", ControllerSettings.AimModeNames, Options.PadAim);
        // Index 0 means that the buttons are shown, so the getter and the setter both turn the yes
        // or no around in the same way. The row needs a touch screen as well as the pad.
        if (MobileControlSettings.Offered) Choice("Touch buttons with controller", "Keep them on the screen while you play with a pad.", ControllerRules.TouchButtonNames, static () => ControllerSettings.ShowTouchButtons ? 0 : 1, static index => Options.PadTouchButtons.Set(index == 0));
        Choice("Button icons", "What the buttons are called on screen. AUTO looks at the pad.", ControllerRules.GlyphNames, () => (int)ControllerSettings.Glyphs, index => ControllerSettings.SetGlyphs((PadGlyphMode)index));
    }

    private void GraphicsRows()
    {
        // A phone has its own list, and nothing below is added to it.
        if (Device.IsMobile)
        {
            PhoneGraphicsRows();
            return;
        }

        Section("PICTURE");
        // Some tiers may be missing here, so a place in the list isn't the tier's own row. If rows
        // 0, 2 and 3 were offered, a stored 2 would show as index 1, and choosing index 2 would
        // store 3. Names, getter and setter share this one array so that they can't disagree. A
        // stored tier that isn't offered gives -1, which Math.Max turns into the first entry.
        var offered = GameSettings.OfferedTierRows;
        Choice("Graphics quality", QualityNote(), [.. offered.Select(static row => GameSettings.GraphicsTierNames[row])],
            () => Math.Max(0, Array.IndexOf(offered, GameSettings.GraphicsTierRow)), index => GameSettings.SetGraphicsTierRow(offered[index]));
        // The row above got the note's text as it was when built. Here the method itself is handed
        // over, since the text depends on how the game has been running.
        KeepNote(QualityNote);
        Choice("Shadows", "ON draws fine ones nearby; LOW only coarse ones.", GfxSettings.ShadowNames, () => GfxSettings.Shadows, GfxSettings.SetShadows);
        Toggle("Fog & weather", "Rain, snow and dust around you.", Options.FogWeather);
        Toggle("Post-effects", "Lights glow, and corners and contacts are darker.", () => GfxSettings.Post, GfxSettings.SetPost);
        Toggle("Anti-aliasing", "Smooth edges.", () => GfxSettings.AntiAliasing, GfxSettings.SetAntiAliasing);
        Section("EFFECTS");
        EffectsPreset("LOW sets everything below for weak machines.");
        EffectRows();
        Section("PERFORMANCE");
        FrameCap();
        Resolution();
        MapDetail();
        PauseWhenAway();
    }

    /// <summary>What the machine doesn't bear comes before what the row is for.</summary>
    private static string QualityNote()
    {
        // Only under AUTO, tier 0, was it the game that lowered the quality, so only then is
        // strain given as the reason. It goes before the locks because it explains what the player
        // sees now.
        if (Quality.Strain.Slow > 0 && GameSettings.GraphicsTier == 0) return "AUTO lowered the quality because the game ran slowly in fights.";
        // Goes from the lowest level upwards and returns the first reason that isn't null or
        // empty. If two levels are locked, the lower one's reason is told. The loop needs the
        // enum's values to follow each other without gaps.
        for (var level = QualityLevel.Software; level <= QualityLevel.Ultra; level++)
            if (Quality.Machine.LockReason(level) is { Length: > 0 } reason) return reason;
        return "Higher looks better but runs slower. AUTO suits this machine.";
    }

    /// <param name="note">On a phone, what it sets doesn't stand below it.</param>
    private void EffectsPreset(string note = "") => Choice("Effects preset", note, ["LOW", "HIGH"], static () => FxQuality.Low ? 0 : 1, static index => GameSettings.SetFxLow(index == 0));

    private void EffectRows()
    {
        // The names are made from BodyChoices in its own order, so the index fits both. A stored
        // count that isn't among them shows as the first choice, but stays stored until the player
        // picks another.
        Choice("Dead bodies shown", "The oldest ones disappear first.", [.. GameSettings.BodyChoices.Select(count => count.ToString(CultureInfo.InvariantCulture))],
            () => Math.Max(0, Array.IndexOf(GameSettings.BodyChoices, GameSettings.Bodies)), index => GameSettings.SetBodies(GameSettings.BodyChoices[index]));
        // Reads what FxQuality has in force but writes the player's option. The two needn't agree
        // while the preset is LOW, so the switch shows the effect and not the wish. The rows for
        // shells, smoke, magazines and ringing do the same.
        Toggle("Muzzle flash lights", "Shots light up walls.", static () => FxQuality.MuzzleLights, Options.MuzzleLights.Set);
        Toggle("Others' bullet shells", "Casings from everyone else's guns.", static () => FxQuality.WorldShells, Options.WorldShells.Set);
        Toggle("Gun smoke", "Barrels smoke after long bursts.", static () => FxQuality.BarrelSmoke, Options.BarrelSmoke.Set);
        Toggle("Dropped magazines", "Empty magazines stay on the ground for a while.", static () => FxQuality.DroppedMags, Options.DroppedMags.Set);
        // The player's wish, not what the preset spares: where effects are low, a flashbang still blinds in white.
        Toggle("Blast screen flash", "Nearby blasts blur and whiten the view, and jammed devices flicker.", Options.BlastScreen);
        Toggle("Ear ringing", "Nearby blasts make your ears ring.", static () => FxQuality.EarRinging, Options.EarRinging.Set);
    }

    /// <summary>
    /// A stored cap that isn't in FrameCapChoices shows as the first entry. Showing it changes
    /// nothing; only a choice writes.
    /// </summary>
    private void FrameCap() =>
        Choice("Frame rate cap", "A lower cap keeps the machine cool and quiet.", GameSettings.FrameCapNames, () => Math.Max(0, Array.IndexOf(GameSettings.FrameCapChoices, GameSettings.FrameCap)),
            index => GameSettings.SetFrameCap(GameSettings.FrameCapChoices[index]));

    /// <summary>
    /// The slider counts stops, not percent, and its getter is the reverse of RenderPctOf. With a
    /// minimum of 50 and a step of 10, a stored 80 becomes (80 - 50) / 10 + 1 = 4, and stop 4 gives
    /// 50 + 3 * 10 = 80 again. Whatever is below 1 percent counts as AUTO. A stored 85 would also
    /// stand at stop 4 and read 80%. Change both directions together.
    /// </summary>
    private void Resolution() =>
        Slider("Render resolution", "Draws the world with fewer pixels; text stays sharp. AUTO follows the graphics quality.", 0f, RenderSteps, 1f,
            () => GameSettings.RenderPct < 1 ? 0 : (GameSettings.RenderPct - GameSettings.RenderPctMin) / GameSettings.RenderPctStep + 1, step => GameSettings.SetRenderPct(RenderPctOf(step)),
            static step => step < 1f ? "AUTO" : string.Create(CultureInfo.InvariantCulture, $"{RenderPctOf(step)}%"));

    private void MapDetail() => Choice("Map detail", "How far away things keep their fine detail.", GameSettings.MapDetailNames, Options.MapDetail);

    private void PauseWhenAway() => Toggle("Pause when you leave the app", "A solo match pauses while another window is in front.", Options.PauseOnFocusLoss);

    /// <summary>
    /// Stops below 1 give 0, which is stored for AUTO. The cast cuts off a fraction, so 3.9 counts
    /// as stop 3.
    /// </summary>
    private static int RenderPctOf(float step) => step < 1f ? 0 : GameSettings.RenderPctMin + ((int)step - 1) * GameSettings.RenderPctStep;

    private void WindowRows()
    {
        Choice("Window mode", "BORDERLESS covers the screen and lets you switch quickly.", GameSettings.WindowModeNames, () => GameSettings.WindowMode, GameSettings.SetWindowMode);
        // Taken once for the row, so labels and indices belong to the same list even if
        // GameSettings would answer differently later. A size that isn't in it shows as the first
        // one.
        var sizes = GameSettings.Resolutions;
        Choice("Resolution", "Of the full screen, or the size of the window. BORDERLESS always has the screen's own.", [.. sizes.Select(GameSettings.ResolutionLabel)],
            () => Math.Max(0, Array.IndexOf(sizes, GameSettings.Resolution)), index => GameSettings.SetResolution(sizes[index]));
        Toggle("V-Sync", "No screen tearing, slightly more input lag.", () => GameSettings.VSync, GameSettings.SetVSync);
        Toggle("Film grain", "Fine noise, as on film.", static () => FilmGrainSwitch.On, static on => FilmGrainSwitch.On = on);
    }

    private void ViewRows()
    {
        Slider("Field of view", "How much you see from top to bottom.", GameSettings.FovMin, GameSettings.FovMax, 1f, () => GameSettings.Fov, GameSettings.SetFov, static value => string.Create(CultureInfo.InvariantCulture, $"{value:0}°"));
        // Window mode, size, V-Sync and film grain are left out on a mobile device.
        if (!Device.IsMobile) WindowRows();
        HudRows();
        Section("COMFORT & ACCESSIBILITY");
        Toggle("Blood", "Marks on walls and in the air when somebody is hit.", Options.Blood);
        Percent("Camera shake", "From shots, hits, heavy steps and explosions.", Options.CameraShake);
        // Shows the scale that is in force and writes the player's option, as the effect switches
        // do.
        Percent("Blast shake", "From explosions.", static () => FxQuality.BlastShakeScale, Options.BlastShake.Set);
        Percent("Head bob", "Camera sway when walking.", Options.HeadBob);
        Choice("Cinematics", "Cutscenes and slow motion at key moments. REDUCED never stops you.", GameSettings.CinematicsNames, Options.Cinematics);
        Choice("Colour-blind palette", "For enemies, friends, crosshair and hit markers.", GameSettings.PaletteNames, Options.Palette);
        // Takes whichever row was added last, so it must come directly after the palette's. A row
        // put in between would be remembered in its place.
        _marksRow = _rows[^1].Object.Get<UiRect>();
    }
}
