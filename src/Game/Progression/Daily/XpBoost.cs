namespace Quellor;

/// <summary>What the control of the boost shows, and what a press on it would do.</summary>
public enum XpUiState
{
    /// <summary>Nothing is left to earn.</summary>
    None,

    /// <summary>A token can be used.</summary>
    Ready,

    /// <summary>One was begun and laid aside.</summary>
    Paused,

    /// <summary>One begins with the next match.</summary>
    Armed,

    Running,

    /// <summary>No token, only what is always on.</summary>
    Always,
}

/// <summary>
/// The experience that matches pay is multiplied: always by four, and by five while a token runs. Tokens are earned day by day; their time passes only
/// in matches. Asking costs and changes nothing.
/// </summary>
public static class XpBoost
{
    public const string Key = "quellor.xpboost.v1";

    /// <summary>Seconds of a match after which the time of a token is written down. In a wave nothing is written unless it lasts very long.</summary>
    private const float SaveEvery = 15f, SaveEveryInWave = 300f;

    private static XpBoostSave? _data;
    private static float _unsaved;

    public static XpBoostSave D
    {
        get
        {
            if (_data is not null) return _data;
            _data = Records.Load<XpBoostSave>(Key);
            _data.Repair();
            return _data;
        }
    }

    /// <summary>Five times instead of four.</summary>
    public static bool Stacked => D.useTokens && XpBoostState.HasTime(D);

    /// <summary>1 when there is nothing left to earn.</summary>
    public static int Multiplier => Profile.AtMaxLevel ? 1 : Stacked ? XpBoostState.StackedMultiplier : XpBoostState.UsualMultiplier;

    public static int Tokens => XpBoostState.Tokens(D);

    /// <summary>Of the one that was begun.</summary>
    public static float TokenSecondsLeft => D.tokenSecondsLeft;

    public static float NextTokenSeconds => XpBoostState.NextTokenSeconds(D);

    /// <summary>Until it is four times again.</summary>
    public static float StackSecondsLeft => !Stacked ? 0f : TokenSecondsLeft > 0f ? TokenSecondsLeft : NextTokenSeconds;

    public static XpUiState UiState =>
        Profile.AtMaxLevel ? XpUiState.None
        : Stacked ? TokenSecondsLeft > 0f ? XpUiState.Running : XpUiState.Armed
        : TokenSecondsLeft > 0f ? XpUiState.Paused
        : Tokens > 0 ? XpUiState.Ready : XpUiState.Always;

    /// <summary>For the report of a run.</summary>
    public static string ReportTag(int multiplier) => $"{multiplier}X BOOST";

    /// <summary>Whether the player wants his tokens to count. It goes off by itself when one has ended.</summary>
    public static bool UseTokens
    {
        get => D.useTokens;
        set
        {
            if (value == D.useTokens || value && !XpBoostState.HasTime(D)) return;
            D.useTokens = value;
            Save();
            // Else those whom he has laid aside would run out in a match on his other machine.
            CloudSync.RequestUpload();
        }
    }

    public static int Apply(int xp) => xp < 1 ? xp : (int)Math.Min((long)xp * Multiplier, int.MaxValue);

    public static void AddFreeTokens(int count) => Add(ref D.freeTokens, count, XpBoostState.MaxTokens);

    public static void AddGiftTokens(int count) => Add(ref D.giftTokens, count, XpBoostState.MaxGiftTokens);

    /// <summary>Time of a match went by.</summary>
    public static void TickMatch(float seconds)
    {
        if (!D.useTokens || Profile.AtMaxLevel) return;
        _unsaved += seconds;
        if (XpBoostState.Tick(D, seconds)) Save();
        else if (_unsaved >= (WaveDirector.I.Live() is { Phase: WavePhase.Active } ? SaveEveryInWave : SaveEvery)) Save();
    }

    /// <summary>A day's free tokens, if it has any.</summary>
    internal static void GrantDaily(int date, bool canPay)
    {
        var before = D.freeTokens;
        if (!XpBoostState.GrantDaily(D, date, canPay, Profile.Rank)) return;
        if (D.freeTokens > before) Log.Info($"[XpBoost] {D.freeTokens - before} free token(s) for the day, {D.freeTokens} in all");
        Save();
    }

    public static void Save()
    {
        if (_data is null) return;
        _unsaved = 0f;
        Records.Store(Key, _data);
    }

    /// <summary>Forgets what was read, when somebody else has written it.</summary>
    public static void ReloadFromPrefs() => ResetStatics();

    /// <summary>Null for what can't be read.</summary>
    internal static XpBoostSave? Read(string text)
    {
        var save = Records.Read<XpBoostSave>(text);
        save?.Repair();
        return save;
    }

    private static void Add(ref int tokens, int count, int most)
    {
        if (count < 1) return;
        tokens = Math.Min(most, tokens + count);
        Save();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_data, _unsaved) = (null, 0f);
}
