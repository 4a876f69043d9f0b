namespace Quellor;

/// <summary>Open ground with room for a rotor, away from everybody of the players' side.</summary>
/// <param name="Ground">On the floor.</param>
/// <param name="Stand">Height of a helicopter's middle when it stands there.</param>
internal readonly record struct LandingPlace(Vector3 Ground, float Stand)
{
    private const int Tries = 20;
    private const float From = 14f, To = 42f, KeepsFrom = 14f, GoldenAngle = 2.399f;

    /// <summary>Free air around its rotor and around its cabin: metres, and how high the middle of each is.</summary>
    private const float Rotor = 7f, RotorUp = 8f, Cabin = 3.2f, CabinUp = 3.6f;

    /// <summary>Metres from its middle to nose and tail: nothing that players have set up or called stands there.</summary>
    private const float HalfLength = 6f;

    /// <summary>The nearest to the helicopter of those around the squad that it circles.</summary>
    /// <param name="turned">Radians by which the places tried are turned about the squad.</param>
    public static LandingPlace? Near(KiteFlight flight, float turned = 0f)
    {
        var at = flight.Transform.Position;
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var i = 0; i < Tries; i++)
        {
            var (sin, cos) = MathF.SinCos(GoldenAngle * i + turned);
            var place = AirSpace.Within(at + flight.ToFocus + new Vector3(cos, 0f, sin) * Maths.Lerp(From, To, (i + 0.5f) / Tries));
            if (KiteFlight.OpenGround(place) is not { } ground || Vector3.Distance(ground, at) >= least || EnemyAI.PlayerSideWithin(ground, KeepsFrom)) continue;
            if (Physics.CheckSphere(ground + Vector3.UnitY * RotorUp, Rotor, Combatant.EnvMask) || Physics.CheckSphere(ground + Vector3.UnitY * CabinUp, Cabin, Combatant.EnvMask)) continue;
            // Shot where the squad is fetched, it would still burn then.
            if (AirSpace.IsTaken(ground, HalfLength) || RopeTransport.MeetsCable(ground, Rotor)) continue;
            (best, least) = (ground, Vector3.Distance(ground, at));
        }

        return best is { } found ? new LandingPlace(found, found.Y + ((flight.Craft.Body.Live() as KiteGunship)?.Belly ?? 2.2f)) : null;
    }
}
