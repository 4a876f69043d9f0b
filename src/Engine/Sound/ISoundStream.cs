namespace Quellor.Engine;

/// <summary>Sound that is made as it is heard.</summary>
public interface ISoundStream
{
    /// <summary>Adds the next samples to both sides, which are equally long.</summary>
    /// <param name="loudness">How loud the player wants everything.</param>
    void Add(Span<float> left, Span<float> right, float loudness);
}
