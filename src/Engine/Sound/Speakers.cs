using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// The sound device of this machine, kept 60 ms ahead, or more where frames take longer. The game goes on without one,
/// and takes up the next that appears.
/// </summary>
public sealed unsafe class Speakers : ISoundOutput, IDisposable
{
    private const int LeastAhead = Mixer.Rate * 60 / 1000;
    private const int MostAhead = Mixer.Rate * 250 / 1000;
    private const int AheadStep = Mixer.Rate * 25 / 1000;
    private const int FrameBytes = 2 * sizeof(float);

    /// <summary>A device that takes nothing for so long is gone.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private readonly bool _ready;
    private SDL_AudioStream* _stream;
    private long _searched;
    private TimeSpan _nextSearch = Patience;
    private int _ahead = LeastAhead;
    private int _lastQueued;
    private long _lastDrained;

    public Speakers()
    {
        SoundSystemLines.Silence();
        _ready = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        Open();
        Mixer.Output = this;
    }

    internal bool IsOpen => _stream != null;

    /// <summary>The device takes nothing any more, as if its plug had been pulled.</summary>
    internal void Cut() => SDL_PauseAudioStreamDevice(_stream);

    int ISoundOutput.CountWanted()
    {
        if (_stream == null && Stopwatch.GetElapsedTime(_searched) > _nextSearch) Open();
        if (_stream == null) return -1;
        var queued = SDL_GetAudioStreamQueued(_stream);
        if (queued < _lastQueued || queued == 0) _lastDrained = Stopwatch.GetTimestamp();
        // It ran dry, which is heard as a crackle. The longer lead melts away again within a minute or two.
        _ahead = queued == 0 && _lastQueued > 0 ? Math.Min(_ahead + AheadStep, MostAhead) : Math.Max(_ahead - 1, LeastAhead);
        _lastQueued = queued;
        if (queued >= 0 && Stopwatch.GetElapsedTime(_lastDrained) < Patience) return Math.Max(0, _ahead - queued / FrameBytes);

        // Nobody listens at the other end any more.
        Close();
        return -1;
    }

    void ISoundOutput.Push(ReadOnlySpan<float> samples)
    {
        if (_stream == null) return;
        fixed (float* first = samples) SDL_PutAudioStreamData(_stream, (nint)first, samples.Length * sizeof(float));
        _lastQueued += samples.Length * sizeof(float);
    }

    public void Dispose()
    {
        if (Mixer.Output == this) Mixer.Output = null;
        Close();
        if (_ready) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private void Open()
    {
        _searched = _lastDrained = Stopwatch.GetTimestamp();
        _lastQueued = 0;
        if (!_ready) return;
        using (var devices = SDL_GetAudioPlaybackDevices())
            if (devices is not { Count: > 0 }) return;

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (_stream != null) SDL_ResumeAudioStreamDevice(_stream);
        // Where none works, trying again and again would only cost time.
        _nextSearch = _stream != null ? Patience : _nextSearch * 2;
    }

    private void Close()
    {
        if (_stream != null) SDL_DestroyAudioStream(_stream);
        _stream = null;
        _searched = Stopwatch.GetTimestamp();
    }
}
