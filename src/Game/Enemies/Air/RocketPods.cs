namespace Quellor;

/// <summary>Six rockets around whoever it sees. Red rings show where they will land; one walks out between them.</summary>
internal sealed class RocketPods(KiteFlight flight) : KiteArms(flight)
{
    private const float PauseShare = 0.75f;

    /// <summary>When somebody was last fired at, by whichever helicopter.</summary>
    private static readonly Dictionary<Combatant, float> FiredAt = [];

    private float _left;
    private Vector3 _at;

    public override bool Begin(Combatant target)
    {
        if (FiredAt.TryGetValue(target, out var last) && Clock.Time - last < AirUnitRules.SalvoTargetGap) return false;
        if (FiredAt.Count > 32) FiredAt.Clear();
        FiredAt[target] = Clock.Time;
        var craft = Flight.Transform.Position;
        _at = Physics.Ray(target.Transform.Position + Vector3.UnitY * 1.5f, -Vector3.UnitY, 6f, Combatant.EnvMask, out var floor) ? floor.Point : target.Transform.Position;
        var way = (_at - craft).Flat().LengthSquared() < 0.01f ? Flight.Transform.Forward.Flat().Direction() : (_at - craft).Flat().Direction();
        var side = new Vector3(way.Z, 0f, -way.X);
        var body = Flight.Craft.Body.Live() as KiteGunship;
        var impacts = new Vector3[AirUnitRules.SalvoRockets];
        for (var i = 0; i < impacts.Length; i++)
        {
            var (along, across) = AirUnitRules.Offset(i);
            var point = _at + way * along + side * across;
            if (Physics.Ray(point with { Y = _at.Y + 4f }, -Vector3.UnitY, 12f, Combatant.EnvMask, out var ground)) point = ground.Point;
            // What would fly through a roof lands on it.
            var pod = body?.PodAt(i) ?? craft;
            if (Physics.Ray(pod, point + Vector3.UnitY * 0.15f - pod, Vector3.Distance(pod, point) - 0.3f, Combatant.EnvMask, out var roof)) point = roof.Point;
            impacts[i] = point;
        }

        RocketSalvo.Fire(Flight.Craft, impacts, DamageScale);
        Flight.Aim(_at);
        Flight.Show(KiteSign.Winding, true);
        _left = AirUnitRules.SalvoBusy;
        return true;
    }

    public override Course? Attack(float delta)
    {
        _left -= delta;
        var at = Flight.Transform.Position;
        if (_left > 0f) return new Course(at + Flight.Velocity.Flat() * 0.4f, 1.5f, _at - at, 1.8f);
        Flight.EndAttack(Pause(PauseShare));
        return null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => FiredAt.Clear();
}
