using Concentus;

namespace Quellor.Engine;

/// <summary>
/// Somebody's voice as it comes over the net: packets wait here for just so long that late ones find their place, and the gaps of lost ones are smoothed over.
/// It sounds at its own pace, whatever becomes of the game's time.
/// </summary>
public sealed class VoiceStream : ISoundStream, IDisposable
{
    /// <summary>Packets that wait before the first is heard; more on a bad line.</summary>
    private const int LeastAhead = 3, MostAhead = 10;

    /// <summary>A word that breaks off is carried on for so many frames.</summary>
    private const int Bridges = 4;

    private const int Places = 32;

    private readonly IOpusDecoder _decoder;
    private readonly byte[][] _packets = [.. Enumerable.Range(0, Places).Select(static _ => new byte[VoiceSender.LongestPacket])];
    private readonly (int Length, ushort Number)[] _kept = new (int, ushort)[Places];
    private readonly float[] _frame = new float[VoiceSender.Frame];
    private ushort _next, _newest;
    private int _at = VoiceSender.Frame, _missing, _waited, _ahead = LeastAhead;
    private float _onTime;
    private bool _begun;

    public VoiceStream()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        _decoder = OpusCodecFactory.CreateDecoder(Mixer.Rate, 1);
        Mixer.Streams.Add(this);
    }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1f;

    /// <summary>Something is being said.</summary>
    public bool Sounds { get; private set; }

    private int Waiting => _begun ? (short)(_newest - _next) + 1 : 0;

    /// <param name="number">Counts the packets, and begins anew after the highest.</param>
    public void Put(ushort number, ReadOnlySpan<byte> packet)
    {
        if (packet.Length is 0 or > VoiceSender.LongestPacket) return;
        if (!_begun || (short)(number - _next) is <= -Places or >= Places)
        {
            Array.Clear(_kept);
            (_begun, _next, _newest) = (true, number, number);
        }
        else if ((short)(number - _next) < 0)
        {
            // Too late: from now on all wait longer.
            _ahead = Math.Min(_ahead + 1, MostAhead);
            return;
        }

        if ((short)(number - _newest) > 0) _newest = number;
        packet.CopyTo(_packets[number % Places]);
        _kept[number % Places] = (packet.Length, number);
    }

    public void Silence() => (_begun, Sounds, _at) = (false, false, VoiceSender.Frame);

    void ISoundStream.Add(Span<float> left, Span<float> right, float loudness)
    {
        for (var i = 0; i < left.Length;)
        {
            if (_at == VoiceSender.Frame && !NextFrame()) return;
            var part = Math.Min(left.Length - i, VoiceSender.Frame - _at);
            for (var end = i + part; i < end; i++)
            {
                var sample = _frame[_at++] * Volume * loudness;
                left[i] += sample;
                right[i] += sample;
            }
        }
    }

    public void Dispose() => Mixer.Streams.Remove(this);

    /// <summary>False while there is nothing to hear.</summary>
    private bool NextFrame()
    {
        if (!Sounds)
        {
            // A word may be shorter than the wait for it.
            if (Waiting == 0 || Waiting < _ahead && _waited++ < 2 * _ahead) return false;
            (Sounds, _missing, _waited) = (true, 0, 0);
        }

        if (Waiting <= 0 && ++_missing > Bridges)
        {
            (Sounds, _missing, _begun) = (false, 0, false);
            return false;
        }

        // The other's clock runs a little faster, or the line has calmed down.
        if (Waiting > _ahead + 3) _next++;
        else if ((_onTime += 0.002f) >= 1f) (_ahead, _onTime) = (Math.Max(LeastAhead, _ahead - 1), 0f);
        Decode();
        _at = 0;
        return true;
    }

    private void Decode()
    {
        var (now, after) = (_kept[_next % Places], _kept[(ushort)(_next + 1) % Places]);
        try
        {
            if (Waiting > 0 && now.Length > 0 && now.Number == _next)
            {
                _missing = 0;
                _decoder.Decode(_packets[_next % Places].AsSpan(0, now.Length), _frame, VoiceSender.Frame);
            }
            else if (Waiting > 1 && after.Length > 0 && after.Number == (ushort)(_next + 1))
                _decoder.Decode(_packets[(ushort)(_next + 1) % Places].AsSpan(0, after.Length), _frame, VoiceSender.Frame, decode_fec: true);
            else _decoder.Decode([], _frame, VoiceSender.Frame);
        }
        catch (OpusException)
        {
            // A packet that is none.
            _frame.AsSpan().Clear();
        }

        // What only bridges a gap isn't counted: the packet may still come.
        if (Waiting > 0) _next++;
    }
}
