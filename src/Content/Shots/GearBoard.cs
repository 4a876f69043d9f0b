/*
 * Scripts two players' use of gear through fed input and yields a picture name at each moment
 * worth capturing. Play runs the owner's half to its end and then the partner's half in the same
 * session, so the second begins with whatever the first left behind. Time moves through Go in
 * fixed lengths, so changing one wait shifts the moment of the pictures after it. A fed key stays
 * down until it is fed zero or everything is released, which is how a throw can be held over
 * several pictures.
 */
namespace Quellor.Content;

/// <summary>
/// What a player throws, plants, fires and blows: in the hand, in the air, standing, and going off. First through the eyes of whoever does
/// it, then through those of a partner beside him, who sees what came over the wire.
/// </summary>
public sealed class GearBoard : Shot
{
    /// <summary>
    /// In degrees. Places are worked out from this and Stand, so the whole scene turns and moves
    /// with the two.
    /// </summary>
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    /// <summary>Seconds from the hand into the air, and from there to the bang or the smoke.</summary>
    private static readonly (string Key, string Name, float Flies, float Bursts)[] Throws = [("key/g", "frag", 0.14f, 1.55f), ("key/q", "flash", 0.14f, 1.44f), ("key/4", "signal", 0.14f, 3.6f)];

    public override string Name => "gear";

    /// <summary>
    /// Comes from the fixed Yaw and not from where the player looks, so the pitch added during the
    /// script doesn't move the places built on it.
    /// </summary>
    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    private static Vector3 Right => Look.Yaw(Yaw).Right();

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // Lives as long as the enumeration: disposed after the last picture, or earlier if the
        // caller disposes the enumerator.
        using var partner = TwoPlayers.Begin("Zirodidez");
        TwoPlayers.Only();
        foreach (var picture in AsOwner()) yield return picture;
        foreach (var picture in AsPartner(partner)) yield return picture;
    }

    private static IEnumerable<string> AsOwner()
    {
        var player = PlayerCombat.Local!;
        var gear = player.Object.Get<PlayerEquipment>()!;
        player.motor!.Teleport(Stand, Yaw);
        gear.SetStartKit(2, 2, 2);
        gear.AddC4(2);
        Go(0.4f);

        // The key stays down over two pictures, 0.6 + 1.2 = 1.8 s. The blast is taken 0.12 + 0.6 =
        // 0.72 s after letting go, so 2.52 s after the key went down.
        Hold("key/g", 0.6f);
        yield return "frag-arc";
        Go(1.2f);
        yield return "frag-cooking";
        Release(0.12f);
        yield return "frag-flying";
        Go(0.6f);
        yield return "frag-blast";
        Go(2.5f);
        yield return "frag-scorch";
        // Added to the present look, so the same amount has to be taken off again before the next
        // throw.
        player.motor.AddLook(0f, 22f);
        Hold("key/q", 0.5f);
        yield return "flash-arc";
        Release(1.56f);
        yield return "flash-bang";
        player.motor.AddLook(0f, -22f);
        Go(5f);

        Hold("key/j", 0.5f);
        yield return "charge-arc";
        Release(1.4f);
        yield return "remote";
        Press("key/j");
        Go(1.6f);
        Press("key/1");
        Go(0.5f);
        yield return "charges-out";
        Press("key/j");
        Go(0.5f);
        Press("mouse/leftButton");
        Go(0.12f);
        yield return "charge-blast";
        Go(2f);

        player.motor.AddLook(0f, 25f);
        Press("key/h");
        Go(0.3f);
        yield return "claymore-ghost";
        Press("mouse/leftButton");
        Go(0.8f);
        yield return "claymore-planted";
        player.motor.AddLook(0f, -25f);
        // The player goes 4 behind the stand and the enemy appears 3.6 before it, which leaves 7.6
        // between them when the claymore goes off.
        player.motor.Teleport(Stand - Ahead * 4f, Yaw);
        Trip(gear);
        yield return "claymore-off";
        Go(2f);
        player.motor.Teleport(Stand, Yaw);

        // Smoke that calls a strike along the chosen line.
        gear.TryGiveSupport(SupportKind.AirStrike);
        Go(0.2f);
        yield return "signal-ready";
        Hold("key/4", 0.5f);
        // Key 4 has to stay down while R is tapped; without keep, Press would release both and end
        // the hold before the picture of the arc.
        Press("key/r", keep: "key/4");
        Go(0.2f);
        yield return "signal-arc";
        Release(4.4f);
        yield return "signal-smoke";

        foreach (var picture in UnderTheBarrel(player, Attachment.Launcher)) yield return "launcher-" + picture;
        foreach (var picture in UnderTheBarrel(player, Attachment.Shotgun)) yield return "shotgun-" + picture;
    }

    /// <summary>Somebody walks into the beams.</summary>
    private static void Trip(PlayerEquipment gear)
    {
        Go(0.5f);
        EnemyPool.Spawn(EnemyRole.Standard, Stand + Ahead * 3.6f, Yaw + 180f).Enabled = false;
        // Ends as soon as the count drops to zero, and after 120 steps of 1/60 s, two seconds, in
        // any case. Nothing is thrown then; the picture is simply taken with the claymore still
        // standing.
        for (var left = 120; left > 0 && gear.PlacedClaymores > 0; left--) Go(1f / 60f);
        Go(0.05f);
    }

    private static IEnumerable<string> UnderTheBarrel(PlayerCombat player, Attachment tube)
    {
        player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
        // Needs the weapon equipped just before, since the tube goes on whatever is current.
        player.MountAttachment(player.Current!, tube, 0);
        player.motor!.Teleport(Stand, Yaw);
        Go(1f);
        yield return "lowered";
        Press("key/5");
        Go(0.5f);
        yield return "raised";
        InputDevices.Feed("mouse/rightButton", 1f);
        Go(0.6f);
        yield return "aimed";
        // The right button was fed without Press and is still down, so only the left one may be
        // lifted here or the aim would be lost.
        Press("mouse/leftButton", keep: "mouse/rightButton");
        yield return "fired";
        // A launched round needs time to fly, 0.58 s, while the shotgun's picture follows after
        // 0.1 s.
        Go(tube == Attachment.Launcher ? 0.58f : 0.1f);
        yield return "struck";
        InputDevices.ReleaseAll();
        // Only the shotgun gets a key press for loading; the launcher's picture just follows after
        // a wait.
        if (tube == Attachment.Shotgun) Press("key/r");
        Go(tube == Attachment.Launcher ? 0.75f : 1.1f);
        yield return "loading";
        Go(2.5f);
        Press("key/5");
    }

    private static IEnumerable<string> AsPartner(Partner partner)
    {
        // Throws if the session holds nobody but the local player.
        var guest = GameSession.I!.players.First(player => player != PlayerCombat.Local);
        var net = guest.Object.Get<PlayerNet>()!;
        PlayerCombat.Local!.HideViewModel.Hold(Stand);
        Watch(near: false);
        net.ServerTeleport(Stand, Yaw);
        // The gear is given twice: here to the guest as this side knows him, and below inside Do,
        // where Local is the partner's own player. Both sides need the same stock for his throws
        // to be shown.
        foreach (var use in (EquipmentUse[])[EquipmentUse.Frag, EquipmentUse.Flashbang, EquipmentUse.Claymore, EquipmentUse.C4]) guest.Object.Get<PlayerEquipment>()!.ServerStock(use, 3);
        guest.Object.Get<PlayerEquipment>()!.ServerStock(SupportKind.CarePackage);
        net.Guns.Fill(EnemyLoadout.W("Kestrel")!);
        net.Guns.Mount(Attachment.Launcher);
        partner.Do(static () =>
        {
            var (player, gear) = (PlayerCombat.Local!, PlayerCombat.Local!.Object.Get<PlayerEquipment>()!);
            gear.SetStartKit(3, 3, 3);
            gear.AddC4(3);
            gear.TryGiveSupport(SupportKind.CarePackage);
            player.AddWeapon(EnemyLoadout.W("Kestrel"), equip: true);
            player.MountAttachment(player.Current!, Attachment.Launcher, 0);
        });
        Go(1f);

        foreach (var plan in Throws)
        {
            Watch(near: true);
            var key = plan.Key;
            partner.Do(() => InputDevices.Feed(key, 1f));
            Go(0.6f);
            yield return $"partner-{plan.Name}-hand";
            // Moving the view takes 0.3 s while the key is still down, so a frag is held for 0.9 s
            // and pictured going off 0.14 + 1.55 = 1.69 s after release, 2.59 s in all.
            Watch(near: false);
            partner.Do(static () => InputDevices.ReleaseAll());
            Go(plan.Flies);
            yield return $"partner-{plan.Name}-flying";
            Go(plan.Bursts);
            yield return $"partner-{plan.Name}-off";
            Go(2f);
        }

        Watch(near: true);
        Theirs(partner, "key/j");
        Go(1.6f);
        yield return "partner-remote";
        Theirs(partner, "key/j");
        Go(1.6f);
        // Looks for the charge on this side, and throws if none has arrived by now.
        var charge = Scenes.FindAll<C4Charge>()[0].Transform.Position;
        Watch(charge - Ahead * 1.1f, charge);
        Go(0.2f);
        yield return "partner-charges-stand";
        Watch(near: false);
        Theirs(partner, "mouse/leftButton");
        Go(0.12f);
        yield return "partner-charge-off";
        Go(2f);

        Watch(near: true);
        Theirs(partner, "key/h");
        Go(0.5f);
        yield return "partner-claymore-hand";
        Theirs(partner, "mouse/leftButton");
        Go(1f);
        Watch(Stand + Right * 2.2f + Ahead * 3f, Stand + Ahead * 1.2f);
        Go(0.2f);
        yield return "partner-claymore-stands";
        Watch(near: false);
        // Counts the guest's claymores and not the local player's, or the wait would end at once.
        Trip(guest.Object.Get<PlayerEquipment>()!);
        yield return "partner-claymore-off";
        Go(2f);

        Watch(near: true);
        Theirs(partner, "key/5");
        Go(0.6f);
        yield return "partner-launcher-raised";
        Watch(near: false);
        Theirs(partner, "mouse/leftButton");
        // No further wait: the tap itself has already let 0.1 s pass.
        yield return "partner-launcher-flying";
        Go(0.55f);
        yield return "partner-launcher-off";
    }

    /// <summary>Beside whoever throws, close enough for the hands or far enough for the whole way.</summary>
    private static void Watch(bool near)
    {
        if (near) Watch(Stand + Ahead * 2f + Right * 0.2f, Stand + Vector3.UnitY * 1.35f);
        else Watch(Stand - Ahead * 3.5f - Right * 2.2f, Stand + Ahead * 6f + Vector3.UnitY * 1.2f);
    }

    private static void Watch(Vector3 place, Vector3 at)
    {
        // The teleport comes first because the direction is measured from the motor's new
        // position, with the eyes 1.62 above it. A target higher than the eyes gives a negative
        // pitch: 1 up over a distance of 2 is asin 0.5, so -30 degrees. The target must not lie
        // exactly at the eyes, as a zero vector has no direction.
        var motor = PlayerCombat.Local!.motor!;
        motor.Teleport(place.Flat(), 0f);
        var way = at - (motor.Transform.Position + Vector3.UnitY * 1.62f);
        motor.SetLook(Look.YawOf(way), -MathF.Asin(Vector3.Normalize(way).Y) * Maths.RadiansToDegrees);
        Go(0.3f);
    }

    private static void Theirs(Partner partner, string key)
    {
        // Input is fed inside Do so that it reaches the partner's devices and not the local ones;
        // time passes between the two calls. Letting go releases all of his keys.
        partner.Do(() => InputDevices.Feed(key, 1f));
        Go(0.1f);
        partner.Do(static () => InputDevices.ReleaseAll());
    }

    private static void Go(float seconds) => Partner.Play(seconds);

    private static void Hold(string key, float seconds)
    {
        // Still down on return; Release, or a Press without keep, ends it.
        InputDevices.Feed(key, 1f);
        Go(seconds);
    }

    private static void Release(float seconds)
    {
        InputDevices.ReleaseAll();
        Go(seconds);
    }

    /// <param name="keep">Stays down.</param>
    private static void Press(string key, string keep = "")
    {
        InputDevices.Feed(key, 1f);
        Go(0.1f);
        // Only whether keep is empty matters, not which key it names: with any text, just the
        // pressed key is lifted and everything else held stays down.
        if (keep.Length > 0) InputDevices.Feed(key, 0f);
        else InputDevices.ReleaseAll();
    }
}
