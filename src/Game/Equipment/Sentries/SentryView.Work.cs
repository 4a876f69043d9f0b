namespace Quellor;

// The barrel kicks and glows, the gun vents or dips to be loaded, and all of it is heard.
public sealed partial class SentryView
{
    /// <summary>Degrees by which a launcher sinks to be loaded, and seconds until its new drum is in.</summary>
    private const float DipDegrees = 28f, DrumIn = 2.9f;

    /// <summary>Degrees a second from which the motor is heard, and how often at most.</summary>
    private const float HeardTurn = 70f, HumEvery = 0.9f;

    private const float LowShare = 0.2f, LowEvery = 1.5f, PuffEvery = 0.16f, HeatFollow = 0.6f, SparkEvery = 0.45f;
    private const float GunKick = 0.022f, KicksPerSecond = 9f, KickFrom = 0.3f, TubeKick = 0.05f, TubeKickTime = 0.3f;

    private Transform? _barrel;
    private Vector3 _barrelRest;
    private float _heat, _wantedHeat, _dip;
    private float _lockedSince, _busySince, _nextPuff, _lastGrenade = -10f, _nextHum, _heardYaw, _nextLow, _nextSpark;
    private bool _shownLocked, _shownBusy, _drumHeard;

    /// <summary>Too hot to fire, or being loaded.</summary>
    public bool Busy { get; private set; }

    /// <param name="heat">0 to 1.</param>
    public void SetHeat(float heat, bool busy)
    {
        (_wantedHeat, Busy) = (heat, busy);
        if (_decides) _heat = heat;
    }

    /// <summary>A grenade has left it.</summary>
    public void KickBarrel() => _lastGrenade = Clock.Time;

    private void Work()
    {
        if (!_decides) _heat = Maths.MoveTowards(_heat, _wantedHeat, HeatFollow * Clock.Delta);
        if (Busy != _shownBusy) BusyChanged();
        if (Grenade) _dip = Maths.MoveTowards(_dip, Busy ? 1f : 0f, (Busy ? 3f : 5f) * Clock.Delta);
        if (Busy && Grenade && !_drumHeard && Clock.Time - _busySince >= DrumIn)
        {
            _drumHeard = true;
            Cue("GunMech/magin__rifle", Sfx.MagIn, 0.6f, 0.75f, 30f, 0.8f);
        }

        if (Busy && !Grenade && Clock.Time >= _nextPuff)
        {
            _nextPuff = Clock.Time + PuffEvery;
            Puff(Dice.Effects.Range(0.05f, 0.35f), Vector3.UnitY * Dice.Effects.Range(0.5f, 0.9f), 0.15f, Dice.Effects.Range(0.1f, 0.18f), new Color(0.88f, 0.88f, 0.9f, 0.35f));
        }

        if (Clock.Time >= _nextSpark)
        {
            _nextSpark = Clock.Time + SparkEvery;
            // A jammer is near: it sees nothing, and one sees why.
            if (Jamming.Reaches(Transform.Position)) Fx.AirSparks(MuzzlePosition - AimForward * 0.2f, Vector3.UnitY * 1.5f, 8);
        }

        if (Locked != _shownLocked)
        {
            (_shownLocked, _lockedSince) = (Locked, Clock.Time);
            if (Locked) AudioPlayer.Cue3D("Device/sentry__lock", Sfx.Beep, Chest, 0.45f, 0.7f, 35f);
        }

        Kick();
    }

    private void BusyChanged()
    {
        (_shownBusy, _busySince, _drumHeard, _nextPuff) = (Busy, Clock.Time, false, Clock.Time + 0.2f);
        if (Grenade && Busy) Cue("GunMech/magout__ar", Sfx.MagOut, 0.6f, 0.75f, 30f, 0.8f);
        else if (Grenade) Cue("GunMech/rack__rifle", Sfx.BoltRack, 0.55f, 0.75f, 30f, 0.85f);
        if (Grenade || !Busy) return;
        Cue("Weapons/overheat__hiss", Sfx.Land, 0.8f, 2.4f, 45f, 1f);
        for (var i = 0; i < 6; i++)
            Puff(0.07f * i, Vector3.UnitY * Dice.Effects.Range(0.7f, 1.3f) + AimForward * Dice.Effects.Range(0.2f, 0.6f), 0.3f, Dice.Effects.Range(0.18f, 0.32f), new Color(0.9f, 0.9f, 0.92f, 0.5f));
    }

    private void Kick()
    {
        if (!_barrel.Exists()) return;
        var back = 0f;
        if (Grenade)
        {
            var kick = Maths.Clamp01(1f - (Clock.Time - _lastGrenade) / TubeKickTime);
            back = TubeKick * kick * kick + (Busy ? 0.09f * MathF.Sin(MathF.PI * Math.Min(1f, (Clock.Time - _busySince) * 0.25f)) : 0f);
        }
        else if (Locked && !Busy && Clock.Time - _lockedSince > KickFrom)
        {
            var left = 1f - Maths.Repeat(Clock.Time * KicksPerSecond, 1f);
            back = GunKick * left * left;
        }

        var place = _barrelRest - Vector3.UnitZ * back;
        if (_barrel.LocalPosition != place) _barrel.LocalPosition = place;
    }

    /// <summary>The motor when it turns fast, and a warning when little is left of it.</summary>
    private void Hum()
    {
        if (Clock.Delta > 0f && Clock.Time >= _nextHum && Math.Abs(Maths.DeltaAngle(_heardYaw, _yaw)) > HeardTurn * Clock.Delta)
        {
            _nextHum = Clock.Time + HumEvery;
            AudioPlayer.Play3D(SoundBank.Named("Weapons/sentry__servo"), Chest, 0.35f, Dice.Effects.Range(0.95f, 1.05f), 25f);
        }

        _heardYaw = _yaw;
        if (Fraction >= LowShare) _nextLow = 0f;
        else if (Clock.Time >= _nextLow)
        {
            _nextLow = Clock.Time + LowEvery;
            AudioPlayer.Cue3D("Device/sentry__low", Sfx.Beep, Chest, 0.22f, 1.35f, 25f);
        }
    }

    private void Cue(string key, Sfx fallback, float volume, float pitch, float range, float recordedPitch) => AudioPlayer.Cue3D(key, fallback, MuzzlePosition, volume, pitch, range, recordedPitch);

    /// <param name="behind">Metres from the muzzle back along the barrel.</param>
    private void Puff(float behind, Vector3 velocity, float spread, float size, Color colour) =>
        Fx.AirSmoke(MuzzlePosition - AimForward * behind, velocity + Dice.Effects.InsideSphere() * spread, size, Dice.Effects.Range(0.8f, 1.5f), colour);
}
