using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>
/// Lets go of sound devices beside the game. When one stands still, or the system's sound service behind it does, whoever closes it is held up until it
/// goes on, if it ever does.
/// </summary>
internal sealed unsafe class SoundRelease
{
    private Task _last = Task.CompletedTask;

    /// <summary>The device that was closed last is free. Before that none can be opened.</summary>
    /// <param name="patience">Milliseconds to wait for it.</param>
    public bool IsOver(int patience = 0) => _last.Wait(patience);

    public void Close(ref SDL_AudioStream* stream)
    {
        if (stream == null) return;
        var closed = (nint)stream;
        stream = null;
        _last = Task.Run(() => SDL_DestroyAudioStream((SDL_AudioStream*)closed));
    }
}
