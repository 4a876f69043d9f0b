namespace Quellor.Game.Tests;

public sealed class SettingsTests : GameTest
{
    [Fact]
    public void OldAndBrokenFilesGiveSoundOptions()
    {
        Preferences.Set("zorvik.settings.fov", 90f);
        Preferences.Set("zorvik.settings.cameraShake", float.NaN);
        Preferences.Set("zorvik.settings.markerPalette", 1);
        Preferences.Set("zorvik.fullscreen", 0);
        GameSettings.Load();
        Assert.Equal(80f, GameSettings.Fov);
        Assert.Equal(1f, GameSettings.CameraShake);
        Assert.Equal((int)GameSettings.Palette.Deuteranopia, GameSettings.MarkerPalette);
        Assert.Equal(GameSettings.WindowWindowed, GameSettings.WindowMode);
    }

    [Fact]
    public void PromptsFollowBindingsAndThePadInHand()
    {
        Assert.Equal("[E]", GameSettings.KeyText("Grenade", "key/e"));
        GameSettings.SetKey("Grenade", "none");
        Assert.Equal("[-]", GameSettings.KeyText("Grenade", "key/e"));
        GameSettings.SetKey("Grenade", "");
        Assert.Equal("[E]", GameSettings.KeyText("Grenade", "key/e"));

        GameSettings.PromptsOverride = GameSettings.PromptScheme.Gamepad;
        Assert.Equal(["[LB+RB]", "[LB+LEFT]", "HOLD [B]", "[X]"], Prompts("Flashbang", "Claymore", "Prone", "Interact"));
        ControllerSettings.SetGlyphs(PadGlyphMode.PlayStation);
        Assert.Equal(["[L1+R1]", "[L1+LEFT]", "HOLD [CIRCLE]", "[SQUARE]"], Prompts("Flashbang", "Claymore", "Prone", "Interact"));
        MatchConfig.mode = MatchMode.Coop;
        Assert.Equal(["[D-PAD LEFT]"], Prompts("Claymore"));
        Assert.True(GameSettings.PadLayerClash("Claymore", "pad/leftShoulder"));

        static string[] Prompts(params string[] actions) => [.. actions.Select(action => GameSettings.KeyText(action, ""))];
    }

    [Fact]
    public void RebindingExchangesAndLeavesNothingWithoutAControl()
    {
        Rebind("Jump", "key/c");
        Assert.Equal(("key/c", "key/space"), (Key("Jump"), Key("Crouch")));
        Rebind("Jump", "key/space");
        Assert.Equal(("key/space", "key/c"), (Key("Jump"), Key("Crouch")));
        Assert.Equal(GameSettings.Rebindable.Length - 1, GameSettings.Rebindable.Select(row => Key(row.action)).Where(key => key.Length > 0).Distinct().Count());

        Assert.Null(KeyBindRules.RebindPad("Jump", "pad/north"));
        Assert.Equal(("pad/north", "pad/south", "pad/south"), (Pad("Jump"), Pad("Swap"), Pad("Launcher")));
        Assert.Equal("REBIND SWAP WEAPON", KeyBindRules.RebindPad("Launcher", "pad/rightShoulder"));

        static string Key(string action) => GameSettings.KeyFor(action, "");
        static string Pad(string action) => GameSettings.PadFor(action, GameSettings.PadDefault(action)!);
        static void Rebind(string action, string key) => KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, row => row.action == action), key);
    }

    [Fact]
    public void AKeyIsCapturedFromTheRowAndWorksAtOnce()
    {
        SettingsMenu.Open();
        var settings = Scenes.FindFirst<SettingsMenu>()!;
        settings.Show(SettingsMenu.Tab.Controls);
        Loop.StepFor(0.1f);
        UiEvents.Select(Scenes.FindObject("Row_Melee"));
        Press("key/enter");
        Press("key/enter");
        Assert.Equal("key/enter", GameSettings.KeyFor("Melee", "key/v"));
        Press("key/escape");
        Assert.False(SettingsMenu.IsOpen);

        static void Press(string key)
        {
            InputDevices.Tap(key);
            Loop.StepFor(0.1f);
        }
    }

    [Theory]
    [InlineData("RELOAD", "RECARGAR")]
    [InlineData("  RELOAD ", "  RECARGAR ")]
    [InlineData("WAVE", "OLEADA")]
    [InlineData("W A V E  C L E A R", "O L E A D A    L I M P I A")]
    [InlineData("Kills: 30", "Bajas: 30")]
    [InlineData("<color=#FFFFFF>Wave</color> 12", "<color=#FFFFFF>Oleada</color> 12")]
    [InlineData("Wave 12  ·  Unknown", "Oleada 12  ·  Unknown")]
    [InlineData("Hold 3 more", "Aguanta 3 más")]
    [InlineData("Nobody wrote this", "Nobody wrote this")]
    public void TextsThatWerePutTogetherAreTranslatedInParts(string english, string spanish)
    {
        Assets.Define("Loc/es", () => "RELOAD\tRECARGAR\nWave\tOleada\nWAVE CLEAR\tOLEADA LIMPIA\r\nKills:\tBajas:\nHold {0} more\tAguanta {0} más\n# comment\nno tab");
        Loc.Choice = "es";
        Assert.Equal(spanish, Loc.T(english));
    }
}
