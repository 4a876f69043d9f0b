namespace Quellor.Engine;

/// <summary>
/// How much the other end may send. Far above what play needs, and generous to what piled up while somebody's machine was busy,
/// yet a flood runs into it within a moment. A guest who went on reading one couldn't even leave.
/// </summary>
internal sealed class Traffic
{
    private const float MessagesPerSecond = 1_000f;
    private const float BytesPerSecond = 100_000f;

    /// <summary>What may come at once, in seconds' worth.</summary>
    private const float Burst = 15f;

    private float _messages = MessagesPerSecond * Burst;
    private float _bytes = BytesPerSecond * Burst;
    private double _at = Clock.RealTime;

    /// <summary>Books one message, and throws when the account is overdrawn.</summary>
    public void Book(int bytes)
    {
        var passed = (float)(Clock.RealTime - _at);
        _at = Clock.RealTime;
        _messages = Math.Min(_messages + passed * MessagesPerSecond, MessagesPerSecond * Burst) - 1f;
        _bytes = Math.Min(_bytes + passed * BytesPerSecond, BytesPerSecond * Burst) - bytes;
        if (_messages < 0f || _bytes < 0f) throw new BadMessageException("a flood");
    }
}
