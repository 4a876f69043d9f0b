namespace Quellor;

/// <summary>A machine gun that gets too hot after some seconds of fire and has to vent.</summary>
internal sealed class GunSentry(PlayerEquipment owner, SentryView view) : Sentry(owner, view)
{
    /// <summary>Seconds of fire until it is too hot, and until it has vented.</summary>
    public const int OverheatTime = 4, VentTime = 2;

    private const float ShotsPerSecond = 9f, Spread = 1.5f;

    /// <summary>Of its heat, a second, while it doesn't fire; and the heat below which it has vented.</summary>
    private const float CoolsBy = 0.15f, ReadyAt = 0.1f;

    private float _heat;
    private bool _vents;

    public override float Heat => _heat;

    public override bool Busy => _vents;

    protected override float TurnRate => 180f;

    protected override float AirRange => SentryWeapon.Data.range;

    protected override float Fire()
    {
        var scale = PrestigeHooks.SentryDamageScale(Owner) * (WaveDirector.I.Live() is { } director ? ThreatTuning.FriendlySentryDamage(director.CurveWave) : 1f);
        var report = Ballistics.FireShot(new Gunshot(
            SentryWeapon.Data, new ShotAim(Pivot, Aim, Vector3.UnitY, Spread, View.MuzzlePosition), ShotMake.Plain, Owner.SentryProxy, Team.Players, Dice.Rules.Range(0, int.MaxValue), scale));
        Owner.CreditExplosiveKills(report.kills);
        _heat += PrestigeHooks.SentryCoolScale(Owner) / (OverheatTime * ShotsPerSecond);
        if (_heat >= 1f - 0.0001f) (_heat, _vents) = (1f, true);
        return 1f / ShotsPerSecond;
    }

    protected override void Rest(float delta, bool firing, bool idle)
    {
        if (firing && !_vents) return;
        _heat = Math.Max(0f, _heat - (_vents ? (1f - ReadyAt) / VentTime : CoolsBy) * delta);
        if (!_vents || _heat > ReadyAt) return;
        _vents = false;
        Begin();
    }
}
