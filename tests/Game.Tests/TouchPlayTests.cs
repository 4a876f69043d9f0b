using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Matches that are played on the glass.</summary>
public sealed class TouchPlayTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static TouchControls Glass => Player.Object.Get<TouchControls>()!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    [Theory]
    [InlineData("",       TouchTable.Simple,  false)]
    [InlineData("",       TouchTable.Simple,  true)]
    [InlineData("laptop", TouchTable.Clean,   false)]
    [InlineData("small",  TouchTable.Clean,   true)]
    [InlineData("tablet", TouchTable.Classic, false)]
    [InlineData("laptop", TouchTable.Classic, true)]
    public void Fingers_play_the_first_lesson_and_the_first_wave(string device, TouchTable layout, bool leftHanded)
    {
        Hold(device, layout, leftHanded);
        TutorialState.State = TutState.Pending;
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        new SceneObject("Presentation").Add<PresentationManager>();
        Loop.StepFor(1f, 1f / 30f);
        var thumbs = Player.Object.Add<Thumbs>();
        var words = new List<string>();
        while (WaveDirector.I!.WavesCleared < 1 && Clock.Time < 300f)
        {
            if (TutorialCoach.I!.Word is { Length: > 0 } word && !words.Contains(word)) words.Add(word);
            Obey(thumbs);
            Loop.StepFor(0.1f, 1f / 30f);
        }

        Assert.Equal(["MOVE", "LOOK", "FIRE"], words.Take(3));
        Assert.Equal((1, true), (WaveDirector.I.WavesCleared, thumbs.Mind!.Shots > 5));

        // Behind the wave lies the shop.
        thumbs.Destroy();
        var shelf = Interactable.All.OfType<Armory>().First(static shop => shop.kind == ArmoryKind.Weapons);
        StandBefore(shelf);
        Touch(TouchKey.Use, 0.1f);
        Loop.StepFor(shelf.holdTime + 0.4f);
        Assert.Equal("buys", Buy());
        Assert.True(TrickYard.Until(static () => Glass.ButtonRectPx(TouchKey.Ready) is not null, 5f), $"{WaveDirector.I.Phase} {WaveDirector.I.LocalReady}");
        Touch(TouchKey.Ready, 0.1f);
        Assert.True(TrickYard.Until(static () => WaveDirector.I!.CurrentWave == 2 && WaveDirector.I.Phase == WavePhase.Active, 15f), $"{WaveDirector.I.Phase} {WaveDirector.I.LocalReady} {WaveDirector.I.IntermissionTimeLeft}");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(TouchTable.Simple)]
    [InlineData(TouchTable.Clean)]
    [InlineData(TouchTable.Classic)]
    public void Each_button_does_what_it_says(TouchTable layout)
    {
        Hold("", layout, leftHanded: false);
        Options.TouchFireMode.Set(FireMode.Manual);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        Loop.StepFor(1f);

        var mag = Player.Current!.Mag;
        Touch(TouchKey.Fire, 0.2f);
        Assert.True(Player.Current.Mag < mag);
        Touch(TouchKey.Reload, 0.05f);
        Assert.True(Player.Current.IsReloading);
        Touch(TouchKey.Ads, 0.05f);
        Assert.True(TrickYard.Until(static () => Player.AdsBlend > 0.9f, 4f));
        Touch(TouchKey.Ads, 0.05f);
        Assert.True(TrickYard.Until(static () => Player.AdsBlend < 0.1f, 1f));
        Touch(TouchKey.Crouch, 0.05f);
        Loop.StepFor(0.5f);
        Assert.True(Player.motor!.IsCrouching);
        Touch(TouchKey.Jump, 0.05f);
        Loop.StepFor(0.5f);
        Assert.False(Player.motor.IsCrouching);

        var frags = Gear.Frags;
        Touch(layout == TouchTable.Classic ? TouchKey.Grenade : TouchKey.Gadget, 0.5f);
        Loop.StepFor(1.5f);
        Assert.Equal(frags - 1, Gear.Frags);

        // The simple arrangement has no button for the squad: its names are one.
        if (layout != TouchTable.Simple) Touch(TouchKey.Cmd, 0.05f);
        else Tap(Scenes.FindAll<UiRect>().Single(static rect => rect.Object.Name == "SquadStrip"));
        Loop.StepFor(0.1f);
        Tap(Scenes.FindAll<UiRect>(includeInactive: false).Single(static rect => rect.Object.Name == "DEFEND"));
        Loop.StepFor(0.3f);
        Assert.Equal(CompanionCommand.DefendHere, CompanionAI.All[0].StandingOrder);

        Touch(TouchKey.Pause, 0.05f);
        Assert.True(GameSession.I!.IsPaused);
        Assert.Null(Glass.ButtonRectPx(TouchKey.Fire));
        Loop.StepFor(0.5f);
        Tap(Scenes.FindFirst<PauseMenu>()!.Object.GetInChildren<UiButton>()!.Object.Get<UiRect>()!);
        Loop.StepFor(0.3f);
        Assert.False(GameSession.I.IsPaused);
        Assert.NotNull(Glass.ButtonRectPx(TouchKey.Fire));
        Assert.Empty(Errors);
    }

    private static void Hold(string device, TouchTable layout, bool leftHanded)
    {
        if (device != "laptop") Device.Profile = DeviceProfile.Simulated[device];
        Options.TouchSimple.Set(layout == TouchTable.Simple);
        Options.TouchClean.Set(layout == TouchTable.Clean);
        Options.TouchLeftHanded.Set(leftHanded);
        // On a laptop, somebody has to touch the glass before there is anything on it.
        Thumbs.Tap(Vector2.One);
    }

    private static void Touch(TouchKey key, float seconds)
    {
        var place = Glass.ButtonRectPx(key);
        Assert.True(place is not null, $"There is no button for {key}.");
        var finger = TouchScreen.Land(place.Value.Center);
        Loop.StepFor(seconds);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.05f);
    }

    private static void Tap(UiRect rect)
    {
        var finger = TouchScreen.Land(rect.ToScreen(rect.Size * 0.5f));
        Loop.StepFor(0.05f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.05f);
    }

    private static void StandBefore(Armory shelf)
    {
        foreach (var angle in (float[])[0f, 90f, 180f, 270f])
        {
            if (!Navigation.Sample(shelf.Transform.Position + Look.Yaw(angle).Forward() * 1.6f, 1f, out var spot)) continue;
            Player.motor!.Teleport(spot, Look.YawOf(shelf.Transform.Position - spot));
            Loop.StepFor(0.2f);
            if (Player.FocusedInteractable == shelf) return;
        }

        Assert.Fail("No way to the shelf.");
    }

    /// <summary>Goes through the rows of the open shop until something costs money, and leaves.</summary>
    private static string Buy()
    {
        var menu = Player.Object.Get<ArmoryMenu>();
        if (menu is not { IsOpen: true }) return "shut";
        Player.wallet!.SetMoney(9_000);
        for (var i = 0; i < 12 && menu.IsOpen && Player.wallet.Money == 9_000; i++)
        {
            var rows = new List<UiSelectable>();
            menu.Object.GetInChildren(rows);
            Tap(rows[i % rows.Count].Object.Get<UiRect>()!);
            Loop.StepFor(0.3f);
        }

        if (Player.wallet.Money == 9_000) return "nothing";
        menu.Close();
        Loop.StepFor(0.3f);
        return "buys";
    }

    private static void Obey(Thumbs thumbs)
    {
        if (WaveDirector.I!.Phase == WavePhase.Active)
        {
            if (thumbs.Mind is not null) return;
            var mind = Player.Object.Add<ScriptedPlayer>();
            Player.input!.extraSources.Remove(mind);
            thumbs.Mind = mind;
            return;
        }

        thumbs.Wants = TutorialCoach.I!.Word switch
        {
            "MOVE" => new InputFrame { move = Vector2.UnitY },
            "LOOK" => new InputFrame { lookDegrees = new Vector2(4f, 0f) },
            _ => default,
        };
    }
}
