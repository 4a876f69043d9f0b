namespace Quellor.Content;

/// <summary>From which height to which something stands. A single number means: from the ground up to there.</summary>
internal readonly record struct Storey(float Floor, float Top)
{
    public float Height => Top - Floor;

    public static implicit operator Storey(float top) => new(0f, top);

    public static implicit operator Storey((float Floor, float Top) heights) => new(heights.Floor, heights.Top);
}
