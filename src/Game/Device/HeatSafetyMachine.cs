namespace Quellor;

/// <summary>Fewer pictures a second while a device is dangerously hot, for players who don't want it to change the picture.</summary>
public sealed class HeatSafetyMachine
{
    public const int Fps = 30;

    private const int Severe = 3, Critical = 4, Cool = 1;
    private const double CoolHold = 120;

    private bool _pending;
    private double? _coolSince;

    public bool Active { get; private set; }

    /// <summary>Takes one reading. True when <see cref="Active"/> has changed.</summary>
    public bool Tick(double now, int status, bool calm)
    {
        if (status < 0) return false;
        if (Active)
        {
            _coolSince = status > Cool ? null : _coolSince ?? now;
            if (!calm || now - _coolSince is not >= CoolHold) return false;
            Reset();
            return true;
        }

        _pending = status >= Severe || (_pending && status > Cool);
        if (status < Critical && !(_pending && calm)) return false;
        Reset();
        return Active = true;
    }

    public void Reset() => (Active, _pending, _coolSince) = (false, false, null);
}
