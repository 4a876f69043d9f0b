using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// Opens a sound device and lets go of it beside the game. When one stands still, or the system's sound service behind it does, whoever closes it is held up
/// until it goes on, if it ever does.
/// </summary>
internal sealed unsafe class SoundRelease
{
    private static int _used;

    private Task _last = Task.CompletedTask;

    /// <summary>Some device of this program is open, or not let go yet. Until then the sound service has to stay.</summary>
    public static bool AnyUsed => Volatile.Read(ref _used) > 0;

    /// <summary>The device that was closed last is free. Before that none can be opened.</summary>
    /// <param name="patience">Milliseconds to wait for it.</param>
    public bool IsOver(int patience = 0) => _last.Wait(patience);

    /// <summary>Null when there is none.</summary>
    public static SDL_AudioStream* Open(SDL_AudioDeviceID device, int channels)
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = channels, freq = Mixer.Rate };
        var stream = SDL_OpenAudioDeviceStream(device, &format, null, 0);
        if (stream == null) return null;
        Interlocked.Increment(ref _used);
        SDL_ResumeAudioStreamDevice(stream);
        return stream;
    }

    /// <summary>What was open when its device went, or the sound service ended, goes on with silence. Devices that nobody used may still be told of then.</summary>
    public static bool IsOnOneOf(SDLArray<SDL_AudioDeviceID>? devices, SDL_AudioStream* stream)
    {
        var name = SDL_GetAudioDeviceName(SDL_GetAudioStreamDevice(stream));
        for (var i = (devices?.Count ?? 0) - 1; i >= 0; i--)
            if (SDL_GetAudioDeviceName(devices![i]) == name) return true;
        return false;
    }

    public void Close(ref SDL_AudioStream* stream)
    {
        if (stream == null) return;
        var closed = (nint)stream;
        stream = null;
        _last = Task.Run(() =>
        {
            SDL_DestroyAudioStream((SDL_AudioStream*)closed);
            Interlocked.Decrement(ref _used);
        });
    }
}
