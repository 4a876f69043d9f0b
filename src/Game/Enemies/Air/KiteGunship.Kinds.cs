/*
 * Turns an enemy's role and variant into the record that sets a helicopter's model, beacon colour,
 * rotor pitch, hearing range and messages. Announce and Warn read the messages from _kind, and an
 * empty one matters: without Comes only the radio line is heard, and without Leaves no toast marks
 * the withdrawal.
 */
namespace Quellor;

// Which helicopters there are, for eyes and ears.
public sealed partial class KiteGunship
{
    private const float Far = 190f, VeryFar = 300f;

    private static readonly Color Red = new(1f, 0.12f, 0.06f), Amber = new(1f, 0.48f, 0.06f), Lime = new(0.55f, 1f, 0.2f), White = new(0.95f, 0.97f, 1f);

    private Kind _kind;

    /// <param name="Voice">Pitch of its rotors.</param>
    /// <param name="Heard">Metres.</param>
    /// <param name="Comes">What the player is told. Of bosses he has heard already.</param>
    private readonly record struct Kind(string Model, Color Beacon, float Voice, float Heard, string Comes = "", string Advice = "", string Leaves = "");

    /// <summary>
    /// Arms are tried from the top, so the first three roles win whatever the variant; only other
    /// roles are told apart by it. A RocketHeli with variant Militia still gets the RocketHeli
    /// model.
    /// </summary>
    private static Kind KindOf(EnemyRole role, EnemyVariant variant) => (role, variant) switch
    {
        (EnemyRole.AttackHelicopter, _) => new(AircraftArt.AttackHelicopter, Red, 0.82f, VeryFar),
        (EnemyRole.DoorGunChopper, _)   => new(AircraftArt.DoorGunChopper, White, 0.94f, VeryFar),
        (EnemyRole.RocketHeli, _)       => new(AircraftArt.RocketHeli, Amber, 0.88f, VeryFar),
        (_, EnemyVariant.RocketKite)    => new(
            AircraftArt.RocketGunship, Amber, 0.9f, Far, "ROCKET GUNSHIP INBOUND", "Rocket salvos land on the red rings - step out of them. Rockets and explosives bring it down", "ROCKET GUNSHIP WITHDRAWING"),
        (_, EnemyVariant.Militia)       => new(AircraftArt.MilitiaChopper, Lime, 1.14f, Far, "MILITIA CHOPPER INBOUND", "", "MILITIA CHOPPER WITHDRAWING"),
        _                               => new(
            AircraftArt.Gunship, Red, 1f, Far, "GUNSHIP INBOUND", "Armored: rockets and explosives bring it down - get under a solid roof on its gun runs", "GUNSHIP WITHDRAWING"),
    };
}
