namespace Quellor.Engine;

/// <summary>Takes the mix away.</summary>
public interface ISoundOutput
{
    /// <summary>How many frames are needed now; negative while nothing takes them, so that the clock sets the pace.</summary>
    int CountWanted();

    /// <param name="samples">Left and right in turn.</param>
    void Push(ReadOnlySpan<float> samples);
}
