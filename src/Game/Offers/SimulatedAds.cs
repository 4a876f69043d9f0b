/*
 * Stands in for an ad service by turning consent, loading and showing into tasks that a dialog, a
 * stored preference or a scripted step completes. Consent outlives the session in the preferences,
 * while loads and shows draw from one shared queue, a step per call.
 */
namespace Quellor;

/// <summary>Advertisements of a pretended phone. Everything answers at once, unless a trial wants it to go otherwise.</summary>
public sealed class SimulatedAds : IAdKit, IAdConsent
{
    private const string Key = "quellor.ads.simulated.agreed";
    private const int Unknown = 0, Yes = 1, No = 2;

    /// <summary>For trials, what becomes of the next loads and shows; when it is empty, the player decides.</summary>
    public Queue<Step> Script { get; } = [];

    public enum Step { Works, Skipped, Fails, Silent }

    public bool MayRequest => Preferences.GetInt(Key) == Yes;

    public bool IsAnswered => Preferences.GetInt(Key) != Unknown;

    public bool OptionsRequired => true;

    /// <summary>
    /// True means that an answer exists, not that he agreed: after a stored No this still gives
    /// true, and only MayRequest tells the two apart.
    /// </summary>
    public Task<bool> Ask(bool minor) => IsAnswered ? Task.FromResult(true) : ShowOptions();

    public Task<bool> ShowOptions()
    {
        var answer = new TaskCompletionSource<bool>();
        ConfirmDialog.Ask("SHOW ADS?", "Only when you choose to watch one.", "AGREE", "NO", () => Agree(true), () => Agree(false), danger: false);
        return answer.Task;

        void Agree(bool yes)
        {
            // Stored before the task completes, since whoever awaits it may run at once and read
            // MayRequest.
            Preferences.Set(Key, yes ? Yes : No);
            Preferences.Flush();
            answer.TrySetResult(true);
        }
    }

    public Task<bool> Start(bool minor) => Task.FromResult(true);

    /// <summary>
    /// Skipped fails a load too, as only Works gives true; Silent returns a task that never
    /// completes. With Works, Skipped queued, the load succeeds and the following show is skipped.
    /// </summary>
    public Task<bool> Load(bool minor) => !Script.TryDequeue(out var step) ? Task.FromResult(true) : step == Step.Silent ? new TaskCompletionSource<bool>().Task : Task.FromResult(step == Step.Works);

    public Task<AdResult> Show()
    {
        var answer = new TaskCompletionSource<AdResult>();
        if (!Script.TryDequeue(out var step))
            ConfirmDialog.Ask("AN AD WOULD PLAY HERE", "", "WATCH TO THE END", "CLOSE IT", () => answer.TrySetResult(AdResult.Completed), () => answer.TrySetResult(AdResult.Skipped), danger: false);
        else if (step != Step.Silent) answer.SetResult(step switch { Step.Works => AdResult.Completed, Step.Skipped => AdResult.Skipped, _ => AdResult.Failed });
        return answer.Task;
    }
}
