namespace Quellor;

/// <summary>Decides from readings of a device's heat how many steps it is spared. Times are seconds of any clock that only goes forth.</summary>
public sealed class ThermalMachine(ThermalProfile profile)
{
    private const int Moderate = 2, Severe = 3, Critical = 4;
    private const float CoolBattery = 39f, SevereBattery = 46f, HeldTolerance = 0.3f;

    /// <summary>After the player has changed the picture, moderate heat leaves it alone for so long.</summary>
    private const double ManualGrace = 60;

    private const double DownRepeat = 30;

    private double _lastChange = double.NegativeInfinity, _lastDown = double.NegativeInfinity, _graceUntil = double.NegativeInfinity;
    private double? _coolSince, _hotSince, _waitsSince;
    private float _atChange = -1f, _peak = -1f;
    private int _forecasts;

    /// <summary>Place on the ladder; 0 is what the player has chosen.</summary>
    public int Step { get; private set; }

    /// <summary>Where heat may take the device on its ladder.</summary>
    /// <param name="ModerateFloor">Moderate heat ends here; on weak phones, where severe heat does.</param>
    /// <param name="SevereFloor">Severe heat ends here; only critical heat goes further.</param>
    public readonly record struct Rungs(int Last, int ModerateFloor, int SevereFloor, bool LowAnyway);

    /// <summary>Takes one reading. True when <see cref="Step"/> has changed.</summary>
    /// <param name="calm">Nobody fights, so a change of the picture hardly shows.</param>
    public bool Tick(double now, DeviceHeat heat, bool calm, Rungs rungs)
    {
        var before = Step;
        Step = Math.Min(Step, rungs.Last);
        if (heat.Status >= 0 || heat.BatteryCelsius > 0f)
        {
            if (profile.AtOnce) TickAtOnce(now, heat, calm, rungs);
            else TickPatiently(now, heat, calm, rungs);
        }
        else _forecasts = 0;
        return Step != before;
    }

    /// <summary>What the player has chosen now is the new top.</summary>
    public bool UserChanged(double now)
    {
        if (Step == 0) return false;
        Reset();
        _graceUntil = now + ManualGrace;
        return true;
    }

    public void Reset()
    {
        Step = _forecasts = 0;
        _coolSince = _hotSince = _waitsSince = null;
        _lastChange = _lastDown = _graceUntil = double.NegativeInfinity;
        _atChange = _peak = -1f;
    }

    private void TickAtOnce(double now, DeviceHeat heat, bool calm, Rungs rungs)
    {
        var (status, battery) = (heat.Status, heat.BatteryCelsius);
        if (status >= Severe || (status < 0 && battery >= SevereBattery))
        {
            _coolSince = null;
            Drop(now, battery, rungs, further: rungs.LowAnyway || status >= Critical);
        }
        else if (status == Moderate || battery >= profile.HotBattery)
        {
            _coolSince = null;
            var floor = rungs.LowAnyway ? rungs.Last : rungs.SevereFloor;
            if (now >= _graceUntil && Step < floor && now - _lastDown >= profile.ModerateGap) Down(now, Step + 1, battery);
        }
        else if (battery >= CoolBattery) _coolSince = null;
        else Cool(now, battery, calm);
    }

    private void TickPatiently(double now, DeviceHeat heat, bool calm, Rungs rungs)
    {
        var (status, battery) = (heat.Status, heat.BatteryCelsius);
        if (Step > 0) _peak = Math.Max(_peak, battery);
        var hotBattery = battery >= profile.HotBattery;
        var hot = hotBattery || status == Moderate;
        _forecasts = heat.Headroom >= 1f && (hotBattery || status >= Moderate) ? _forecasts + 1 : 0;
        if (status >= Critical)
        {
            _coolSince = _waitsSince = null;
            _hotSince ??= now;
            Drop(now, battery, rungs, further: true);
        }
        else if (status >= Severe || (status < 0 && battery >= SevereBattery) || (hot && _forecasts >= 2))
        {
            _coolSince = null;
            _hotSince ??= now;
            if (Step >= rungs.SevereFloor) _waitsSince = null;
            else if (now - _lastChange >= profile.SevereGap)
                WhenDue(now, Math.Min(rungs.SevereFloor, Math.Max(Step + 1, rungs.ModerateFloor)), battery, calm, profile.DeferSevere);
        }
        else if (HasCooled(status, battery, hotBattery))
        {
            _hotSince = _waitsSince = null;
            Cool(now, battery, calm);
        }
        else
        {
            _coolSince = null;
            if (hot) Warm(now, battery, calm, rungs);
            else _hotSince = _waitsSince = null;
        }
    }

    private bool HasCooled(int status, float battery, bool hotBattery) =>
        (Step > 0 && battery > 0f && _peak > 0f && battery <= _peak - profile.CoolDrop) || (status < 0 ? battery < CoolBattery : status < Moderate && !hotBattery);

    private void Warm(double now, float battery, bool calm, Rungs rungs)
    {
        _hotSince ??= now;
        if (now < _graceUntil) return;
        var held = battery > 0f && _atChange > 0f && battery < _atChange - HeldTolerance;
        if (Step >= rungs.ModerateFloor) _waitsSince = null;
        else if (now - _hotSince < profile.ModerateOnset || now - _lastChange < profile.ModerateGap) return;
        else if (held) _waitsSince = null;
        else WhenDue(now, Step + 1, battery, calm, profile.DeferModerate);
    }

    /// <summary>Straight to where severe heat ends; from there on rung by rung.</summary>
    private void Drop(double now, float battery, Rungs rungs, bool further)
    {
        var target = Math.Max(Step, rungs.SevereFloor);
        if (target == Step && further && Step < rungs.Last && now - _lastDown >= DownRepeat) target++;
        if (target > Step) Down(now, target, battery);
    }

    private void WhenDue(double now, int target, float battery, bool calm, double longest)
    {
        _waitsSince ??= now;
        if (calm || now - _waitsSince >= longest) Down(now, target, battery);
    }

    private void Cool(double now, float battery, bool calm)
    {
        _coolSince ??= now;
        if (Step > 0 && calm && now - _coolSince >= profile.CoolHold && now - _lastChange >= profile.UpGap) Change(now, Step - 1, battery);
    }

    private void Down(double now, int target, float battery)
    {
        _lastDown = now;
        Change(now, target, battery);
    }

    private void Change(double now, int target, float battery)
    {
        (Step, _lastChange, _waitsSince) = (target, now, null);
        _atChange = _peak = battery > 0f ? battery : -1f;
    }
}
