namespace Quellor;

/// <summary>Six rockets around whoever it sees. Red rings show where they will land; one walks out between them.</summary>
internal sealed class RocketPods(KiteFlight flight) : KiteArms(flight)
{
    private const float PauseShare = 0.75f;

    private float _left;

    public override bool Begin(Combatant target)
    {
        if (!RocketSalvo.FireAt(target, Flight, AirUnitRules.SalvoPlaces, Warhead.Plain)) return false;
        Flight.Show(KiteSign.Winding, true);
        _left = AirUnitRules.SalvoBusy;
        return true;
    }

    public override Course? Attack(float delta)
    {
        _left -= delta;
        if (_left > 0f) return Hover(Flight.AimPoint, 1.8f);
        Flight.EndAttack(Pause(PauseShare));
        return null;
    }
}
