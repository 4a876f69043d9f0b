using Concentus;
using Concentus.Enums;

namespace Quellor.Engine;

/// <summary>Makes small packets of what somebody says, and none of anything else.</summary>
public sealed class VoiceSender
{
    /// <summary>Samples of 20 milliseconds, and the longest packet that they ever become.</summary>
    public const int Frame = Mixer.Rate / 50, LongestPacket = 200;

    private const int Bitrate = 24_000;
    private const float Hum = 90f;

    private readonly IOpusEncoder _encoder;
    private readonly VoiceGate _gate = new();
    private readonly float[] _before = new float[Frame];
    private readonly float[] _now = new float[Frame];
    private readonly byte[] _packet = new byte[LongestPacket];
    private Filter _hum;
    private int _filled;
    private bool _open;

    public VoiceSender()
    {
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        _encoder = OpusCodecFactory.CreateEncoder(Mixer.Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        (_encoder.Bitrate, _encoder.SignalType, _encoder.Complexity) = (Bitrate, OpusSignal.OPUS_SIGNAL_VOICE, 5);
        // Each packet also tells roughly what was in the one before.
        (_encoder.UseInbandFEC, _encoder.PacketLossPercent) = (true, 10);
    }

    /// <summary>Loudness of the last frame, as the root of its mean square.</summary>
    public float Loudness { get; private set; }

    /// <summary>It takes the last frame for speech.</summary>
    public bool Speaks => _open;

    public static float LoudnessOf(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples) sum += sample * sample;
        return samples.Length == 0 ? 0f : MathF.Sqrt(sum / samples.Length);
    }

    /// <summary>Takes in what was heard. Calls <paramref name="send"/> for each packet; it must be done with it when it returns.</summary>
    /// <param name="played">How loud the speakers in the same room have been, as <see cref="Mixer.Lately"/> tells.</param>
    public void Take(ReadOnlySpan<float> heard, float played, Action<ReadOnlyMemory<byte>> send)
    {
        while (heard.Length > 0)
        {
            var part = Math.Min(heard.Length, Frame - _filled);
            heard[..part].CopyTo(_now.AsSpan(_filled));
            heard = heard[part..];
            _filled += part;
            if (_filled < Frame) return;
            _filled = 0;
            _hum.HighPass(_now, Hum, Mixer.Rate);
            Loudness = LoudnessOf(_now);
            var open = _gate.Hears(Loudness, played);
            // The beginning of a word is too quiet to open the gate.
            if (open && !_open) Send(_before, send);
            if (open) Send(_now, send);
            _open = open;
            _now.CopyTo(_before, 0);
        }
    }

    private void Send(float[] frame, Action<ReadOnlyMemory<byte>> send) => send(_packet.AsMemory(0, _encoder.Encode(frame, Frame, _packet, _packet.Length)));
}
