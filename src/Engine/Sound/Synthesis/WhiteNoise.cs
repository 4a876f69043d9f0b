namespace Quellor.Engine;

/// <summary>Hiss that is the same for the same seed. Cheap enough for every sample.</summary>
public sealed class WhiteNoise(int seed)
{
    private uint _state = (uint)seed * 2654435761u + 1u;

    /// <summary>Anything from -1 to 1.</summary>
    public float Next()
    {
        _state = _state * 1664525u + 1013904223u;
        return (int)(_state ^ _state << 13) * (1f / 2147483648f);
    }

    /// <summary>Anything between two numbers.</summary>
    public float Range(float from, float to) => from + (to - from) * (Next() * 0.5f + 0.5f);
}
