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
