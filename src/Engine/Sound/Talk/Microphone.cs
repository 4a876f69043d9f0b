using SDL;
using static SDL.SDL3;

namespace Quellor.Engine;

/// <summary>Hears the player: one side, at <see cref="Mixer.Rate"/>.</summary>
public interface IMicrophone
{
    /// <summary>False where there is none, or none that this program may use.</summary>
    bool Open();

    /// <summary>As much as there is, and there is room for. Returns the count, or -1 once it is gone.</summary>
    int Read(Span<float> samples);

    void Close();
}

/// <summary>Where this machine has its microphone; null headless. Whoever wants to hear opens it, and closes it again.</summary>
public static class Microphone
{
    public static IMicrophone? Device { get; set; }
}

/// <summary>Whatever this machine records with by default. Nothing is touched before it is first opened.</summary>
public sealed unsafe class SystemMicrophone : IMicrophone, IDisposable
{
    private const double Patience = 2;

    /// <summary>Milliseconds in which a device that was just closed is free again.</summary>
    private const int Moment = 200;

    private readonly SoundRelease _release = new();
    private readonly Func<SDLArray<SDL_AudioDeviceID>?> _listDevices;
    private SDL_AudioStream* _stream;

    /// <summary>On the steady clock: a wireless headset may take seconds to open.</summary>
    private double _heardAt;
    private double _lookedAt;

    public SystemMicrophone() : this(SDL_GetAudioRecordingDevices) { }

    internal SystemMicrophone(Func<SDLArray<SDL_AudioDeviceID>?> listDevices) => _listDevices = listDevices;

    public bool Open()
    {
        if (_stream != null) return true;
        if (!_release.IsOver(Moment)) return false;
        using (var devices = _listDevices())
            if (devices is { Count: > 0 }) _stream = SoundRelease.Open(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, 1);

        _heardAt = _lookedAt = Clock.SteadyTime;
        return _stream != null;
    }

    public int Read(Span<float> samples)
    {
        if (_stream == null || HasLostDevice()) return -1;
        int bytes;
        fixed (float* first = samples) bytes = SDL_GetAudioStreamData(_stream, (nint)first, samples.Length * sizeof(float));
        if (bytes > 0) _heardAt = Clock.SteadyTime;
        // Also a silent room sounds; one that says nothing at all has been pulled out.
        return bytes < 0 || Clock.SteadyTime - _heardAt > Patience ? -1 : bytes / sizeof(float);
    }

    /// <summary>Its silence would hold up the speakers' search for a new sound service.</summary>
    private bool HasLostDevice()
    {
        if (Clock.SteadyTime - _lookedAt < Patience) return false;
        _lookedAt = Clock.SteadyTime;
        using var devices = _listDevices();
        return !SoundRelease.IsOnOneOf(devices, _stream);
    }

    public void Close() => _release.Close(ref _stream);

    public void Dispose()
    {
        Close();
        _release.IsOver(Moment);
        if (Microphone.Device == this) Microphone.Device = null;
    }
}
