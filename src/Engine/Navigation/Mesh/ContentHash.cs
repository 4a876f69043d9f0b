namespace Quellor.Engine;

/// <summary>Mixes numbers into one that tells two contents apart. Good within one process.</summary>
internal struct ContentHash()
{
    public ulong Value { get; private set; } = 0xCBF29CE484222325;

    public void Add(int number)
    {
        Value = (Value ^ (uint)number) * 0x9E3779B97F4A7C15;
        Value ^= Value >> 29;
    }

    public void Add(float number) => Add(BitConverter.SingleToInt32Bits(number));

    public void Add(Vector3 point)
    {
        Add(point.X);
        Add(point.Y);
        Add(point.Z);
    }
}
