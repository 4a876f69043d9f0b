using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Whatever this machine plays its sounds on by default.</summary>
internal sealed unsafe class SystemSound : ISoundDevice
{
    private const int FrameBytes = 2 * sizeof(float);

    /// <summary>Milliseconds that the end of the program waits for the device.</summary>
    private const int Farewell = 500;

    private readonly SoundRelease _release = new();
    private readonly bool _ready;
    private SDL_AudioStream* _stream;

    public SystemSound()
    {
        SoundSystemLines.Silence();
        _ready = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    public int Queued => SDL_GetAudioStreamQueued(_stream) is >= 0 and var bytes ? bytes / FrameBytes : -1;

    public bool Open()
    {
        if (!_ready || !_release.IsOver()) return false;
        using (var devices = SDL_GetAudioPlaybackDevices())
            if (devices is not { Count: > 0 }) return false;

        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (_stream != null) SDL_ResumeAudioStreamDevice(_stream);
        return _stream != null;
    }

    public void Push(ReadOnlySpan<float> samples)
    {
        fixed (float* first = samples) SDL_PutAudioStreamData(_stream, (nint)first, samples.Length * sizeof(float));
    }

    public void Close() => _release.Close(ref _stream);

    public void Dispose()
    {
        Close();
        if (_release.IsOver(Farewell) && _ready) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
