using System.Globalization;

namespace Quellor;

// A run is saved between waves. Once in ten waves it may also be left in the middle of one, and begins that wave anew.
public static partial class RunSaveRules
{
    public const string ResumeSectionKey = "resume", JoinSectionKey = "coopjoin", RewardSectionKey = "coopreward", PartnerSectionKey = "cooppartner", CompanionGunSectionKey = "coopgun", DamageSectionKey = "damage", BadgeSectionKey = "badge";

    private const int PassWaves = 10, LongestResume = 64, LongestJoin = 16, MostJoin = 100_000;

    /// <param name="inWave">Saved while a wave was under way.</param>
    /// <param name="passes">The player may leave in the middle of a wave.</param>
    /// <param name="sinceUse">Waves cleared since he last did.</param>
    public readonly record struct ResumeState(bool inWave, int passes, int sinceUse);

    public static ResumeState NewRunState => new(false, 1, 0);

    public static ResumeState WaveCleared(ResumeState state) =>
        state.passes > 0 || state.sinceUse + 1 >= PassWaves ? NewRunState : new ResumeState(false, 0, state.sinceUse + 1);

    /// <summary>Until then a run that is left or cut off in the middle of a wave is over.</summary>
    public static int WavesToPass(ResumeState state) => state.passes > 0 ? 0 : Math.Max(1, PassWaves - state.sinceUse);

    /// <summary>A run that was left in the middle of a wave has used its pass.</summary>
    public static ResumeState AfterResume(string? section) =>
        !TryDecodeResumeState(section, out var state) ? NewRunState : state is { inWave: true, passes: > 0 } ? new ResumeState(false, 0, 0) : state with { inWave = false };

    public static string EncodeResumeState(ResumeState state) =>
        string.Create(CultureInfo.InvariantCulture, $"r2;{(state.inWave ? 1 : 0)};{(state.passes > 0 ? 1 : 0)};{Math.Clamp(state.sinceUse, 0, 999)}");

    public static bool TryDecodeResumeState(string? text, out ResumeState state)
    {
        state = NewRunState;
        if (text is null or { Length: > LongestResume } || text.Split(';') is not ["r2", var inWave and ("0" or "1"), var passes, var since]) return false;
        if (!int.TryParse(passes, NumberStyles.None, CultureInfo.InvariantCulture, out var held) || !int.TryParse(since, NumberStyles.None, CultureInfo.InvariantCulture, out var waves)) return false;
        state = new ResumeState(inWave == "1", held > 0 ? 1 : 0, Math.Min(waves, 999));
        return true;
    }

    /// <summary>The wave from which a run counts for the partner who is saved with it.</summary>
    public static string EncodeJoin(int wave) => string.Create(CultureInfo.InvariantCulture, $"j1;{Math.Clamp(wave, 0, MostJoin)}");

    /// <summary>0 when it isn't told.</summary>
    public static int DecodeJoin(string? text) =>
        text is { Length: <= LongestJoin } && text.StartsWith("j1;", StringComparison.Ordinal) && int.TryParse(text.AsSpan(3), NumberStyles.None, CultureInfo.InvariantCulture, out var wave) ? Math.Min(wave, MostJoin) : 0;

    /// <summary>What has dealt the damage of each player.</summary>
    public static string EncodeDamage(IEnumerable<RunSavePlayer> players) => string.Join(';', players.Select(static player => string.Join(',', player.damage)));

    /// <summary>Empty when it isn't told.</summary>
    public static int[] DecodeDamage(string? text, int slot) => text?.Split(';').ElementAtOrDefault(slot)?.Split(',') is { Length: DamageShare.Count } dealt
        ? Array.ConvertAll(dealt, static part => int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? Math.Min(amount, RunSaveFormat.MaxCount) : 0) : [];
}
