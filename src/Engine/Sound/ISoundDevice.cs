namespace Quellor.Engine;

/// <summary>Plays what it is given, at its own pace.</summary>
internal interface ISoundDevice : IDisposable
{
    /// <summary>How many frames wait to be played; negative once it is gone.</summary>
    int Queued { get; }

    /// <summary>False where there is none.</summary>
    bool Open();

    /// <param name="samples">Left and right in turn.</param>
    void Push(ReadOnlySpan<float> samples);

    void Close();
}
