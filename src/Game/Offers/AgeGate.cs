namespace Quellor;

public enum AgeAnswer { Unknown, Adult, Under18 }

/// <summary>Whoever has advertisements is asked once whether he is of age. Until he says so he counts as a minor.</summary>
public static class AgeGate
{
    private const string Key = "quellor.age.v1";

    public static AgeAnswer Answer => Preferences.GetInt(Key) is var saved && Enum.IsDefined((AgeAnswer)saved) ? (AgeAnswer)saved : AgeAnswer.Unknown;

    public static bool Answered => Answer != AgeAnswer.Unknown;

    public static bool Protected => Answer != AgeAnswer.Adult;

    /// <summary>After each answer.</summary>
    public static Signal Changed { get; } = new();

    public static void Set(AgeAnswer answer)
    {
        Preferences.Set(Key, (int)answer);
        Preferences.Flush();
        Changed.Raise();
    }

    public static void Toggle() => Set(Answer == AgeAnswer.Adult ? AgeAnswer.Under18 : AgeAnswer.Adult);

    /// <summary>A question that was closed without an answer comes again.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(2, static () => Monetisation.Ads.Supported && !Answered, Ask, must: true);

    private static void Ask() => ConfirmDialog.Ask("ARE YOU 18 OR OLDER?", "So we show the right ads.", "YES", "NO", static () => Set(AgeAnswer.Adult), static () => Set(AgeAnswer.Under18), danger: false);
}
