namespace Quellor;

/// <summary>A feature that keeps something of its own with a saved run. See <see cref="RunSave.Register"/>.</summary>
public interface IRunSaveSection
{
    string SaveKey { get; }

    /// <summary>Null when there is nothing to keep. What a resumed run had then stays in its file.</summary>
    string? CaptureRunState();

    /// <summary>In the first break after the run goes on.</summary>
    void RestoreRunState(string text);
}
