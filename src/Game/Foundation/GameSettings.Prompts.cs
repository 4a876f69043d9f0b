using System.Text;

namespace Quellor;

/// <summary>What the game calls a control when it tells the player to use it. Asked for every frame, so the texts are kept.</summary>
public static partial class GameSettings
{
    public enum PromptScheme { Keyboard, Gamepad, Touch }

    /// <summary>Stands before the name of each of its keys.</summary>
    public const string Numpad = "NUMPAD";

    private static readonly Dictionary<string, string> KeyTexts = [];
    private static readonly Dictionary<string, string> PadTexts = [];
    private static IReadOnlyDictionary<string, char>? _keyTextsLetters;
    private static bool _padTextsWithCompanion;
    private static int _padTextsGlyphs = -1;

    /// <summary>Shows the prompts of another device than the one in use.</summary>
    public static PromptScheme? PromptsOverride;

    public static PromptScheme Prompts => PromptsOverride ?? Device.Hands switch
    {
        Hands.Pad => PromptScheme.Gamepad,
        Hands.Touch => PromptScheme.Touch,
        _ => PromptScheme.Keyboard,
    };

    public static void ClearTextCache()
    {
        KeyTexts.Clear();
        PadTexts.Clear();
    }

    /// <summary>Such as "[R]", "[LB+LEFT]" or the caption of the button on the screen.</summary>
    public static string KeyText(string action, string path)
    {
        var scheme = Prompts;
        if (scheme == PromptScheme.Touch) return TouchLabel(action);
        if (scheme == PromptScheme.Gamepad && PadTextKept(action) is { } pad) return pad;
        if (!ReferenceEquals(_keyTextsLetters, Device.Profile.KeyLetters))
        {
            KeyTexts.Clear();
            _keyTextsLetters = Device.Profile.KeyLetters;
        }

        if (KeyTexts.TryGetValue(action, out var known)) return known;
        return KeyTexts[action] = $"[{KeyLabel(KeyFor(action, path))}]";
    }

    public static string KeyTextFor(PromptScheme scheme, string action, string path)
    {
        var before = PromptsOverride;
        PromptsOverride = scheme;
        try
        {
            return KeyText(action, path);
        }
        finally
        {
            PromptsOverride = before;
        }
    }

    /// <summary>For use inside a sentence, which has this part as it is.</summary>
    public static string ControlText(string action, string path, string touchLabel = "")
    {
        if (Prompts != PromptScheme.Touch) return KeyText(action, path);
        var label = touchLabel.Length > 0 && !GadgetsShareButton ? touchLabel : TouchLabel(action);
        return Loc.T(label.Length == 0 ? "its on-screen button" : $"the {label} button");
    }

    /// <summary>How to throw a grenade. While a pad's button for it has something else, the wheel gives it back.</summary>
    public static string GrenadeControlText() => Prompts == PromptScheme.Gamepad && PlayerCombat.Local.Live()?.input.Live() is { Gadgets.ThrowsFrags: false }
        ? $"[{PadLabel(PadShiftPath)}+RIGHT STICK]"
        : ControlText("Grenade", "key/g");

    /// <summary>How to call the support that one carries.</summary>
    public static string SupportControlText(SupportKind held) => ControlText("AirStrike", "key/4", held switch
    {
        SupportKind.CarePackage => "CARE PKG",
        SupportKind.GuidedMissile => "MISSILE",
        _ => "STRIKE",
    });

    /// <param name="rocket">The launcher is switched, not the shield.</param>
    public static string ShieldSwitchText(bool rocket = false) => Prompts switch
    {
        PromptScheme.Gamepad => KeyText("Swap", "key/q"),
        PromptScheme.Touch => rocket ? "the ROCKET / SLING button" : "the SHIELD / SLING button",
        _ => SwapKeysText(),
    };

    /// <summary>For use inside a sentence, which has this part as it is.</summary>
    public static string SwapKeysText()
    {
        var slots = $"{Loc.T(KeyText("Slot1", "key/1"))} / {Loc.T(KeyText("Slot2", "key/2"))}";
        return KeyFor("Swap", "key/q").Length > 0 ? $"{slots} {Loc.T("or")} {Loc.T(KeyText("Swap", "key/q"))}" : slots;
    }

    /// <summary>The four keys that one walks with: "WASD", or with blanks between when they have longer names.</summary>
    public static string MoveKeysText()
    {
        string[] labels = [.. ((string[])["Forward", "Left", "Back", "Right"]).Select(static action => Loc.Key(KeyLabel(KeyFor(action, ""))))];
        return string.Join(Array.TrueForAll(labels, static label => label.Length == 1) ? "" : " ", labels);
    }

    /// <summary>"key/leftShift" reads LEFT SHIFT, "key/numpadPlus" NUMPAD +, and "key/w" or "key/comma" what the player's own board has there.</summary>
    public static string KeyLabel(string path)
    {
        if (string.IsNullOrEmpty(path)) return "-";
        if (path.StartsWith("key/", StringComparison.Ordinal) && Device.Profile.KeyLetters.TryGetValue(path[4..], out var own)) return own.ToString();
        var name = path[(path.LastIndexOf('/') + 1)..];
        var sign = Keyboard.SignOf(name)?.ToString();
        if (name.StartsWith(Numpad, StringComparison.OrdinalIgnoreCase)) return $"{Numpad} {sign ?? name[Numpad.Length..].ToUpperInvariant()}";
        if (sign is not null) return sign;
        var label = new StringBuilder(name.Length + 4);
        for (var i = 0; i < name.Length; i++)
        {
            if (i > 0 && char.IsUpper(name[i]) && !char.IsUpper(name[i - 1])) label.Append(' ');
            label.Append(char.ToUpperInvariant(name[i]));
        }

        return label.ToString();
    }

    public static string PadLabelXbox(string path)
    {
        if (string.IsNullOrEmpty(path)) return "-";
        var control = path.StartsWith("pad/", StringComparison.Ordinal) ? path[4..] : path;
        return control switch
        {
            "south" => "A",
            "east" => "B",
            "west" => "X",
            "north" => "Y",
            "leftShoulder" => "LB",
            "rightShoulder" => "RB",
            "leftTrigger" => "LT",
            "rightTrigger" => "RT",
            "leftStickPress" => "L3",
            "rightStickPress" => "R3",
            "select" => "VIEW",
            "start" => "MENU",
            "dpad/up" => "D-PAD UP",
            "dpad/down" => "D-PAD DOWN",
            "dpad/left" => "D-PAD LEFT",
            "dpad/right" => "D-PAD RIGHT",
            _ => KeyLabel(control),
        };
    }

    /// <summary>In the words of the pad in the player's hands.</summary>
    public static string PadLabel(string path) => ControllerRules.Glyph(PadLabelXbox(path), ControllerSettings.Family);

    public static string PadShort(string path) => PadLabel(path) is var label && label.StartsWith("D-PAD ", StringComparison.Ordinal) ? label[6..] : label;

    /// <summary>In the player's language.</summary>
    public static string PadRowText(string action, string path) => IsPadShiftLayer(action) ? $"{Loc.Key(PadLabel(PadShiftPath))} + {Loc.Key(PadLabel(path))}" : Loc.Key(PadLabel(path));

    private static bool GadgetsShareButton => MobileControlSettings.Layout != TouchTable.Classic;

    /// <summary>The caption of the action's button on the screen; empty when it has none of its own.</summary>
    public static string TouchLabel(string action) => action switch
    {
        "Grenade" or "Flashbang" or "Claymore" or "C4" or "Sentry" or "AirStrike" when GadgetsShareButton => "GADGET",
        "Fire" => "FIRE",
        "Aim" => "AIM",
        "Reload" => "RELOAD",
        "Jump" => "JUMP",
        "Crouch" or "Prone" => "CROUCH",
        "Melee" => "MELEE",
        "Grenade" => "NADE",
        "Flashbang" => "FLASH",
        "Claymore" => "MINE",
        "C4" => "C4",
        "Sentry" => "TURRET",
        "Launcher" => "40MM",
        "Swap" or "Slot1" or "Slot2" => "SWAP",
        "CmdFollow" or "CmdHold" or "CmdRegroup" or "CmdDefend" or "CmdFocus" => "CMD",
        "Interact" => "USE",
        _ => "",
    };

    private static string? PadTextKept(string action)
    {
        // Asking for the family notices a change of pads.
        _ = ControllerSettings.Family;
        if (_padTextsWithCompanion != CompanionPadLive || _padTextsGlyphs != ControllerSettings.GlyphVersion)
        {
            PadTexts.Clear();
            (_padTextsWithCompanion, _padTextsGlyphs) = (CompanionPadLive, ControllerSettings.GlyphVersion);
        }

        if (PadTexts.TryGetValue(action, out var known)) return known;
        if (PadText(action) is not { } text) return null;
        return PadTexts[action] = text;
    }

    private static string? PadText(string action)
    {
        switch (action)
        {
            case "Prone": return $"HOLD [{PadLabel(PadFor("Crouch", "pad/east"))}]";
            case "Slot2": return $"HOLD [{PadLabel(PadFor("Swap", "pad/north"))}]";
            case "Restart": return $"[{PadLabel("pad/select")}]";
            case "LeanModifier" or "LeanLeft" or "LeanRight": return null;
        }

        if (PadDefault(action) is not { } missing) return null;
        var path = PadFor(action, missing);
        return PadNeedsShift(action) ? $"[{PadLabel(PadShiftPath)}+{PadShort(path)}]" : $"[{PadLabel(path)}]";
    }

    private static void ResetPrompts()
    {
        ClearTextCache();
        PromptsOverride = null;
        _padTextsWithCompanion = false;
        _padTextsGlyphs = -1;
    }
}
