namespace Quellor;

/// <summary>
/// Speaks the player's language. The English text itself is the key: whoever writes a screen writes English, and every text element
/// passes here. What nobody has translated stays English.
/// </summary>
public static partial class Loc
{
    public const string PrefKey = "zorvik.settings.language";
    public const string Auto = "auto";

    private const int CacheMax = 4096;

    public static readonly string[] Codes = ["en", "es", "pt", "fr", "de", "id", "tr", "ru", "zh", "ja", "ko"];

    public static readonly string[] Names =
        ["ENGLISH", "ESPAÑOL", "PORTUGUÊS", "FRANÇAIS", "DEUTSCH", "BAHASA INDONESIA", "TÜRKÇE", "РУССКИЙ", "简体中文", "日本語", "한국어"];

    /// <summary>The game brings these with the characters of its own texts, in the shapes that the language knows.</summary>
    internal static readonly Dictionary<string, string> Fonts = new() { ["zh"] = "Noto Sans SC", ["ja"] = "Noto Sans JP", ["ko"] = "Noto Sans KR" };

    private static readonly Dictionary<string, string> Cache = [];
    private static readonly Dictionary<(string, string), string> Senses = [];
    private static string? _lang;

    /// <summary>The language in force; texts that show already change when they are set again.</summary>
    public static string Lang
    {
        get
        {
            if (_lang is null) Load();
            return _lang!;
        }
    }

    public static bool IsEnglish => Lang == "en";

    public static bool IsCjk => Lang is "zh" or "ja" or "ko";

    /// <summary>What the player has chosen: a code, or "auto" for the device's language.</summary>
    public static string Choice
    {
        get => Preferences.GetString(PrefKey, Auto);
        set
        {
            SetChoiceQuiet(value);
            Reload();
        }
    }

    /// <summary>Counts from the next <see cref="Reload"/> on.</summary>
    public static void SetChoiceQuiet(string code)
    {
        Preferences.Set(PrefKey, string.IsNullOrEmpty(code) ? Auto : code);
        Preferences.Flush();
    }

    public static void Reload() => Load();

    public static bool HasTable(string code) => code == "en" || Assets.Load<string>($"Loc/{code}") is not null;

    /// <summary>The translation, or the text itself.</summary>
    public static string T(string en)
    {
        if (string.IsNullOrEmpty(en)) return en;
        if (en.Contains(NameBegins)) return AroundName(en);
        if (IsEnglish || (!HasLetter(en) && !HasNumber(en))) return en;
        if (Cache.TryGetValue(en, out var known)) return known;
        var result = (HasLetter(en) ? Lookup(en) : null) ?? Numbered(en);
        if (Cache.Count >= CacheMax) Cache.Clear();
        return Cache[en] = result;
    }

    /// <summary>English has one word for two things; the table tells them apart as "CLEAR" and "CLEAR|KEY".</summary>
    public static string Sense(string en, string sense)
    {
        if (IsEnglish) return en;
        if (Senses.TryGetValue((en, sense), out var known)) return known;
        return Senses[(en, sense)] = Exact.TryGetValue($"{en}|{sense}", out var meant) ? meant : T(en);
    }

    /// <summary>What a key, a button or a stick is called, or several that are pressed together. The table has "SPACE|KEY"; what has no entry reads as it is printed on the key.</summary>
    public static string Key(string name)
    {
        if (IsEnglish) return name;
        if (Exact.TryGetValue($"{name}|KEY", out var own)) return own;
        if (name.StartsWith(GameSettings.Numpad + " ", StringComparison.Ordinal)) return $"{Key(GameSettings.Numpad)} {Key(name[(GameSettings.Numpad.Length + 1)..])}";
        return name.Length > 1 && name.Contains('+') ? string.Join('+', name.Split('+').Select(Key)) : name;
    }

    /// <summary>Whether the table of the language in force has something for a text, be it the same words.</summary>
    internal static bool Knows(string en) => IsEnglish || !HasLetter(en) || Lookup(en) is not null;

    /// <summary>The form for a title with wide letters, and whether to space them out.</summary>
    public static string ForSpacing(string en, out bool space)
    {
        space = !IsCjk;
        if (string.IsNullOrEmpty(en) || IsEnglish || !Exact.TryGetValue(en + "|TITLE", out var title) || title.Length == 0) return T(en);
        if (title.Length < 2 || title[0] != '=') return title;
        space = false;
        return title[1..];
    }

    /// <summary>Upper case as this language writes it.</summary>
    public static string Upper(string text) => IsCjk ? text : Lang == "tr" ? text.Replace('i', 'İ').Replace('ı', 'I').ToUpperInvariant() : text.Replace("ß", "SS", StringComparison.Ordinal).ToUpperInvariant();

    private static string FromSystem()
    {
        // All of its letters count: "kok" is Konkani, and no Korean.
        var code = string.Concat(Device.Language.TakeWhile(char.IsAsciiLetter)).ToLowerInvariant();
        return Array.IndexOf(Codes, code) >= 0 ? code : "en";
    }

    private static void Load()
    {
        Forget();
        var choice = Choice;
        _lang = Array.IndexOf(Codes, choice) >= 0 ? choice : FromSystem();
        if (_lang == "en") return;
        if (Assets.Load<string>($"Loc/{_lang}") is not { } table)
        {
            Log.Info($"[Loc] no table for {_lang}: English");
            _lang = "en";
            return;
        }

        _counting = CountingIn.GetValueOrDefault(_lang, English);
        if (Fonts.TryGetValue(_lang, out var font)) FontFace.Preferred = [font];
        Parse(table);
        Log.Info($"[Loc] {_lang}: {Exact.Count} texts, {Patterns.Count} patterns");
    }

    private static void Forget()
    {
        _lang = null;
        FontFace.Preferred = [];
        Cache.Clear();
        Senses.Clear();
        Exact.Clear();
        UpperKeys.Clear();
        Patterns.Clear();
        SlotPatterns.Clear();
        LinePatterns.Clear();
        _depth = _slotDepth = 0;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Forget();
}
