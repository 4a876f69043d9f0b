/*
 * Runs a session of two players and takes the local one through launcher and shield by feeding
 * keys, then turns him into the camera for the guest doing the same. Play handles the launcher
 * itself and hands over to ShieldInHand and AsPartner, which are lazy, so their steps run only as
 * their pictures are asked for. Go and Press move time on, and Watch places the onlooker. Each
 * part starts from the gear and inputs the one before has left.
 */
namespace Quellor.Content;

/// <summary>The rocket launcher and the riot shield: in the player's own hands, through every movement, and as a partner sees them.</summary>
public sealed class HeavyGear : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    /// <summary>Seconds into loading a rocket.</summary>
    private static readonly float[] Loading = [0.5f, 0.85f, 1.4f, 1.7f, 2f, 2.4f];

    public override string Name => "heavy-gear";

    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // Disposed when the enumeration ends or is given up, so the partner lasts as long as the
        // pictures are being taken.
        using var partner = TwoPlayers.Begin("Zirodidez");
        TwoPlayers.Only();
        new SceneObject("Presentation").Add<PresentationManager>();
        var player = PlayerCombat.Local!;
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.motor!.Teleport(Stand, Yaw);
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        Go(1f);
        gear.OwnerTakeRocketLauncher();
        Go(0.25f);
        yield return "launcher-comes-up";
        Go(1f);
        yield return "launcher";
        Press("mouse/leftButton");
        yield return "launcher-fired";
        // Press has already used 0.1 seconds since the button went down. Loading is counted from
        // that moment, so the first wait is 0.4 and the next 0.35.
        var time = 0.1f;
        foreach (var moment in Loading)
        {
            Go(moment - time);
            time = moment;
            yield return $"launcher-loading-{moment:0.00}";
        }

        Go(1f);
        Press("mouse/leftButton");
        Go(2f);
        yield return "launcher-gone";
        foreach (var picture in ShieldInHand(player, gear)) yield return picture;
        foreach (var picture in AsPartner(partner)) yield return picture;
    }

    private static IEnumerable<string> ShieldInHand(PlayerCombat player, PlayerEquipment gear)
    {
        gear.OwnerTakeShield();
        Go(1.2f);
        yield return "shield";
        InputDevices.Feed("mouse/rightButton", 1f);
        Go(0.6f);
        yield return "shield-raised";
        // Press lets go of all inputs, the raised shield's button included, so that button is
        // named to be fed again before the next step.
        Press("mouse/leftButton", keep: "mouse/rightButton");
        yield return "shield-firing";
        InputDevices.ReleaseAll();
        Go(0.6f);
        Press("key/r");
        Go(0.5f);
        yield return "shield-reload";
        Go(2f);
        // The key stays down for the picture with the frag in hand; letting go is what throws it.
        InputDevices.Feed("key/g", 1f);
        Go(0.6f);
        yield return "shield-frag";
        InputDevices.ReleaseAll();
        Go(0.15f);
        yield return "shield-frag-thrown";
        Go(2f);
        Press("key/v");
        Go(0.08f);
        yield return "shield-bash";
        Go(1f);
        Press("key/2");
        Go(0.6f);
        yield return "shield-slung";
        // Looks down for the picture of what lies on the ground, and the same 50 degrees are taken
        // back afterwards.
        player.motor!.AddLook(0f, 50f);
        Go(0.2f);
        yield return "shield-and-gun-on-ground";
        player.motor.AddLook(0f, -50f);
        gear.OwnerDropShield(told: false);
        Go(0.5f);
    }

    /// <summary>Beside him, from the front and from behind.</summary>
    private static IEnumerable<string> AsPartner(Partner partner)
    {
        var guest = GameSession.I!.players.First(player => player != PlayerCombat.Local);
        // His own hands and gun would otherwise be in the picture of the partner.
        PlayerCombat.Local!.HideViewModel.Hold(Stand);
        guest.Object.Get<PlayerNet>()!.ServerTeleport(Stand, Yaw);
        // The guest is given the launcher on the server before his own side is told to take it.
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.RocketLauncher);
        // Do runs the action on the partner's side, where Local is the guest and the input devices
        // are his.
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerTakeRocketLauncher());
        Go(1.5f);
        // From 2.2 ahead and 1.2 to the right, about 2.5 away; the later views of slung gear stand
        // 2 behind him instead.
        Watch(Stand + Ahead * 2.2f + Look.Yaw(Yaw).Right() * 1.2f);
        yield return "partner-launcher";
        partner.Do(static () => InputDevices.Feed("mouse/leftButton", 1f));
        Go(0.15f);
        partner.Do(static () => InputDevices.ReleaseAll());
        yield return "partner-launcher-fired";
        partner.Do(static () => InputDevices.Tap("key/2"));
        Go(1.2f);
        Watch(Stand - Ahead * 2f + Look.Yaw(Yaw).Right() * 1.2f);
        yield return "partner-launcher-slung";
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.OwnerTakeShield());
        Go(1.5f);
        Watch(Stand + Ahead * 2.2f + Look.Yaw(Yaw).Right() * 1.2f);
        yield return "partner-shield";
        partner.Do(static () => InputDevices.Feed("mouse/rightButton", 1f));
        Go(0.6f);
        yield return "partner-shield-raised";
        partner.Do(static () => InputDevices.ReleaseAll());
        partner.Do(static () => InputDevices.Tap("key/2"));
        Go(1f);
        Watch(Stand - Ahead * 2f + Look.Yaw(Yaw).Right() * 1.2f);
        yield return "partner-shield-slung";
    }

    private static void Watch(Vector3 place)
    {
        var motor = PlayerCombat.Local!.motor!;
        motor.Teleport(place.Flat(), 0f);
        // From eye height to a point 1.1 above the guest's feet. On level ground that is 0.52 down
        // over 2.5, a pitch of about 12 degrees, which replaces the yaw of 0 given to the
        // teleport.
        var way = Stand + Vector3.UnitY * 1.1f - (motor.Transform.Position + Vector3.UnitY * 1.62f);
        motor.SetLook(Look.YawOf(way), -MathF.Asin(Vector3.Normalize(way).Y) * Maths.RadiansToDegrees);
        Go(0.3f);
    }

    private static void Press(string key, string? keep = null)
    {
        InputDevices.Feed(key, 1f);
        Go(0.1f);
        InputDevices.ReleaseAll();
        if (keep is not null) InputDevices.Feed(keep, 1f);
    }

    private static void Go(float seconds) => Partner.Play(seconds);
}
