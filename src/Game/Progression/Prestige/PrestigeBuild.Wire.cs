namespace Quellor;

// A build as two numbers, for partners and saved runs.
public sealed partial class PrestigeBuild
{
    private const int BitsEach = 4;

    /// <summary>Marks such a pair; the lowest byte is its version.</summary>
    private const ulong WireMagic = 0x9d41_c6b3_57e8_2a00, WireVersion = 2;

    /// <summary>Nothing spent is two zeros.</summary>
    public (ulong Low, ulong High) ToWire()
    {
        var low = 0ul;
        for (var i = 0; i < _levels.Length; i++) low |= (ulong)_levels[i] << (i * BitsEach);
        return (low, low == 0 ? 0 : WireMagic | WireVersion);
    }

    /// <summary>Takes over what came in. False when it had to be mended, or can't be read.</summary>
    public bool LoadWire(ulong low, ulong high, int points)
    {
        var known = (high & ~0xfful) == WireMagic;
        Span<int> levels = stackalloc int[PrestigeWebData.TrackCount];
        for (var i = 0; known && i < levels.Length; i++) levels[i] = (int)(low >> (i * BitsEach)) & ((1 << BitsEach) - 1);
        return Load(levels, points) && (known || (low | high) == 0);
    }
}
