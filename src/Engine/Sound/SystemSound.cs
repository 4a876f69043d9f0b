using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// Whatever this machine plays its sounds on by default. It keeps the system's sound service, which microphones need, too.
/// </summary>
internal sealed unsafe class SystemSound : ISoundDevice
{
    private const int FrameBytes = 2 * sizeof(float);

    /// <summary>Milliseconds that the end of the program waits for the device.</summary>
    private const int Farewell = 500;

    /// <summary>Milliseconds between two looks whether the sound service still runs.</summary>
    private const int LookEvery = 1000;

    private readonly SoundRelease _release = new();
    private bool _ready;
    private long _looked;

    /// <summary>Nothing was found last time, or the sound service has ended since.</summary>
    private bool _missed;

    private SDL_AudioStream* _stream;

    public SystemSound()
    {
        SoundSystemLines.Silence();
        _ready = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    public int Queued => !HasLostService() && SDL_GetAudioStreamQueued(_stream) is >= 0 and var bytes ? bytes / FrameBytes : -1;

    private static bool HasDevices
    {
        get
        {
            using var devices = SDL_GetAudioPlaybackDevices();
            return devices is { Count: > 0 };
        }
    }

    public bool Open()
    {
        if (!_release.IsOver()) return false;
        if (_missed) FindService();
        if (_ready && HasDevices) _stream = SoundRelease.Open(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, 2);
        _missed = _stream == null;
        return !_missed;
    }

    public void Push(ReadOnlySpan<float> samples)
    {
        fixed (float* first = samples) SDL_PutAudioStreamData(_stream, (nint)first, samples.Length * sizeof(float));
    }

    public void Close() => _release.Close(ref _stream);

    public void Dispose()
    {
        Close();
        if (_release.IsOver(Farewell) && _ready && !SoundRelease.AnyUsed) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>When Linux's sound service ends, what is open goes on taking all that it is given.</summary>
    private bool HasLostService()
    {
        if (!OperatingSystem.IsLinux() || Environment.TickCount64 - _looked < LookEvery) return _missed;
        _looked = Environment.TickCount64;
        using var devices = SDL_GetAudioPlaybackDevices();
        return _missed = !SoundRelease.IsOnOneOf(devices, _stream);
    }

    /// <summary>On Linux, a sound service that begins later than the game, or anew, is only found by whoever asks for it again.</summary>
    private void FindService()
    {
        if (!OperatingSystem.IsLinux() || SoundRelease.AnyUsed) return;
        if (_ready) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _ready = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
