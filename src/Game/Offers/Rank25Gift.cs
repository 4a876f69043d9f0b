namespace Quellor;

/// <summary>Whoever reaches rank 25 gets two tokens, once. Who was beyond it already when he was first seen gets none.</summary>
public static class Rank25Gift
{
    public const int Rank = 25, Tokens = 2;

    private const string Key = "quellor.rank25.v1";
    private const int Unseen = 0, Eligible = 1, Given = 2, Rated = 3;

    /// <summary>What is stored for a player of this rank.</summary>
    public static int Observe(int state, int rank) => state == Unseen && rank is >= 1 and < Rank ? Eligible : state;

    /// <summary>He has the gift, and wasn't asked yet what he thinks of the game.</summary>
    public static bool RatingDue => Preferences.GetInt(Key) == Given;

    public static void MarkRated() => Store(Rated);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(12, static () => IsDue, Give, must: true);

    private static bool IsDue
    {
        get
        {
            var (before, rank) = (Preferences.GetInt(Key), Profile.Rank);
            var state = Observe(before, rank);
            if (state != before) Store(state);
            return state == Eligible && rank >= Rank;
        }
    }

    private static void Give()
    {
        // Both are written together: whoever breaks off now has neither, or both.
        Preferences.Set(Key, Given);
        XpBoost.AddGiftTokens(Tokens);
        // Else his other machine would give them again.
        CloudSync.RequestUpload();
        Log.Info($"[Rank25] gift: {Tokens} tokens");
        ConfirmDialog.Notice("RANK 25 - GREAT JOB, SOLDIER!", "HERE'S A GIFT FOR YOU: 1 HOUR OF 5X XP\n(ADDED TO YOUR XP TOKENS)", "COLLECT", null);
    }

    private static void Store(int state)
    {
        Preferences.Set(Key, state);
        Preferences.Flush();
    }
}
