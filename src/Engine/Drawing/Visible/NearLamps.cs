namespace Quellor.Engine;

/// <summary>How a shader learns which lamps reach a place.</summary>
internal enum LampSource : byte
{
    /// <summary>None does.</summary>
    None,

    /// <summary>A few do, and the draw brings them along: cheap where every pixel costs processor time.</summary>
    Few,

    /// <summary>Each pixel looks them up in the <see cref="LampGrid"/>.</summary>
    Grid,
}

/// <summary>The lamps that may light a thing, as long as they are few and plain.</summary>
internal readonly record struct NearLamps
{
    public const int Most = 3;

    private readonly byte _first, _second, _third, _count;

    private NearLamps(byte first, byte second, byte third, byte count) => (_first, _second, _third, _count) = (first, second, third, count);

    /// <summary>More than can be brought along, or such as know layers or cast shadows.</summary>
    public static NearLamps Many { get; } = new(0, 0, 0, Most + 1);

    public LampSource Source => _count switch { 0 => LampSource.None, <= Most => LampSource.Few, _ => LampSource.Grid };

    /// <summary>How many there are; unknown when they are many.</summary>
    public int Count => _count;

    public int this[int index] => index switch { 0 => _first, 1 => _second, _ => _third };

    public NearLamps With(int lamp)
    {
        for (var i = 0; i < Math.Min((int)_count, Most); i++)
            if (this[i] == lamp) return this;
        return _count switch
        {
            0 => new((byte)lamp, 0, 0, 1),
            1 => new(_first, (byte)lamp, 0, 2),
            2 => new(_first, _second, (byte)lamp, 3),
            _ => Many,
        };
    }

    public NearLamps With(NearLamps others)
    {
        if (others._count > Most) return Many;
        var all = this;
        for (var i = 0; i < others._count; i++) all = all.With(others[i]);
        return all;
    }
}
