namespace Quellor;

/// <summary>How urgent a message in the middle of the screen is.</summary>
public enum CentrePrio : byte { Hint, Reward, Streak, Danger }

/// <summary>Who speaks in the middle of the screen. The numbers are channels of the queue.</summary>
public enum CentreChannel { None, Toast, LowHealth, MultiKill, ChallengeBanner, BossHint, Banner, WaveCard, Report, Notice, Corner, Checkpoint }

/// <summary>What each channel may ask of the others.</summary>
public static class CentreRules
{
    public const string ClearedPart = " CLEARED";

    /// <param name="rank">Order among equally urgent messages.</param>
    /// <param name="min">Seconds that a message keeps the screen at least.</param>
    /// <param name="maxWait">Seconds after which a waiting message is dropped.</param>
    /// <param name="important">Never dropped.</param>
    /// <param name="yields">Gives way also to less urgent ones.</param>
    public readonly record struct Spec(int rank, float min, float maxWait, bool important = false, bool yields = false);

    public static Spec For(CentreChannel channel) => channel switch
    {
        CentreChannel.Toast           => new(1, 0.9f, 2f),
        CentreChannel.LowHealth       => new(4, 0.8f, 0.6f),
        CentreChannel.MultiKill       => new(3, 0.5f, 0.35f),
        CentreChannel.ChallengeBanner => new(3, 1.2f, 20f),
        CentreChannel.BossHint        => new(1, 0.9f, 2f),
        CentreChannel.Banner          => new(4, 1.4f, 2.5f, important: true),
        CentreChannel.WaveCard        => new(5, 1.8f, 2.5f, important: true),
        CentreChannel.Report          => new(2, 4f,   2.5f, important: true, yields: true),
        CentreChannel.Notice          => new(1, 2.2f, 20f, yields: true),
        CentreChannel.Checkpoint      => new(3, 4.5f, 20f,  important: true),
        CentreChannel.Corner          => new(0, 1.2f, 2.5f, yields: true),
        _                             => new(0, 1f,   2f),
    };

    public static string WaveKey(int wave) => "wave:" + wave.ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>The smallest letters that can be read where the display is drawn smaller, or has few pixels.</summary>
    /// <param name="height">Pixels of the screen.</param>
    public static int MinFont(float k, int height) => (int)MathF.Ceiling(Math.Max(15f, 12f * HudRules.ReferenceHeight / Math.Max(height, 1)) / Math.Max(k, 0.01f) - 0.001f);

    /// <summary>A banner and a title card that name the same wave are one message.</summary>
    public static string BannerKey(string? title)
    {
        if (string.IsNullOrEmpty(title)) return "";
        var number = title.StartsWith("WAVE ", StringComparison.Ordinal) ? title.AsSpan(5) : default;
        return number.Length > 0 && number.IndexOfAnyExceptInRange('0', '9') < 0 ? "wave:" + number.ToString() : title;
    }
}
