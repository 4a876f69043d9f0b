namespace Quellor.Engine;

/// <summary>
/// Tells speech from the room, and from what the own speakers play into it. Nothing cancels that echo, so it learns how loud the room gives back what is
/// played, and lets through only what is clearly louder.
/// </summary>
public sealed class VoiceGate
{
    /// <summary>What is quieter than this is no speech anywhere.</summary>
    private const float Least = 0.004f;

    /// <summary>How far speech stands out, and for how many frames the gate stays open behind it.</summary>
    private const float OverRoom = 3f, OverEcho = 2f;
    private const int StaysOpen = 18;

    /// <summary>Below this, the speakers are as good as silent.</summary>
    private const float Audible = 0.002f;

    private float _room = 0.002f;

    /// <summary>The part of what is played that comes back. At first it might be all.</summary>
    private float _echo = 1f;
    private int _open;

    /// <summary>Once for each frame.</summary>
    /// <param name="loudness">Of what the microphone hears.</param>
    /// <param name="played">The loudest that may still be in the room.</param>
    public bool Hears(float loudness, float played)
    {
        var speaks = loudness > Least && loudness > OverRoom * _room && loudness > OverEcho * _echo * played;
        // The quietest moments are those of the room.
        _room = loudness < _room ? Maths.Lerp(_room, loudness, 0.2f) : Math.Min(_room * 1.003f + 1e-6f, 0.1f);
        if (played > Audible)
        {
            // It keeps to the loudest echoes, and learns nothing of somebody who speaks; unless he never stops, as no man does.
            var rises = speaks || _open > 0 ? 1.003f : 1.09f;
            _echo = Math.Clamp(loudness > _echo * played ? _echo * rises : _echo * 0.99f, 0.001f, 4f);
        }

        if (speaks) _open = StaysOpen;
        else if (_open > 0) _open--;
        return _open > 0;
    }
}
