/*
 * Loads the first map for a lone player and drives him by fed input and direct calls, handing back
 * a name whenever the display shows something new. Play goes through the modes and screens, then
 * the sky and the hall, and passes on what Moments yields, which in turn passes on FullHands. They
 * share one player and one match, so ammunition, health, money and the chosen mode carry over from
 * one picture to the next. Keys and buttons are held from a Feed of 1 until a Feed of 0, often
 * across a picture.
 */
namespace Quellor.Content;

/// <summary>The display over a match on the first map: each mode on a small, a common and a very wide screen, before a bright sky and in a dark hall.</summary>
public sealed class HudBoard : Shot
{
    private static readonly (int Width, int Height)[] Screens = [(1280, 720), (1920, 1080), (3440, 1440)];
    private static readonly Vector3 Yard = new(-1f, 0.1f, 9f);

    public override string Name => "hud-board";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Scenes.LoadNow("Zirodidez");
        Run(1f);
        var player = PlayerCombat.Local!;
        var motor = player.Object.Get<PlayerMotor>()!;
        player.AddWeapon(GameAssets.I!.weapons.First(gun => gun.Name == "Kestrel"), equip: true);
        WaveDirector.I!.BeginIntermission(3, 24f);
        motor.Teleport(Yard, 90f);
        Run(2f);
        yield return "break";

        // It takes a while until somebody comes near enough to disturb.
        WaveDirector.I.StartWave(3);
        Run(4f);
        player.health!.ApplyDamage(new DamageInfo { amount = 28f, kind = DamageKind.Fall });
        // Kept because the loop below resizes the screen, and the pictures after it are meant for
        // the first size again.
        var (width, height) = (Screen.Width, Screen.Height);
        foreach (var mode in Enum.GetValues<HudMode>())
        {
            HudPrefs.SetMode(mode);
            // Paid anew for each mode, so that the gain is still fresh on its three pictures,
            // which follow within 0.6 s.
            player.wallet!.Add(60, PayKind.Revive);
            foreach (var screen in Screens)
            {
                Screen.Resize(screen.Width, screen.Height);
                Run(0.2f);
                yield return $"{HudPrefs.ModeNames[(int)mode].ToLowerInvariant()}-{screen.Width}";
            }
        }

        Screen.Resize(width, height);
        // A negative pitch looks up: -28 shows the sky, and the 18 used later at the station looks
        // down.
        motor.SetLook(140f, -28f);
        Run(0.2f);
        yield return "sky";
        motor.Teleport(new Vector3(-21f, 0.1f, 20f), 64f);
        motor.SetLook(64f, 0f);
        Run(0.2f);
        yield return "hall";
        motor.Teleport(Yard, 90f);
        motor.SetLook(90f, 0f);
        // The loop over the modes leaves its last one set, and Moments goes on in it until
        // FullHands chooses others.
        foreach (var picture in Moments(player, motor)) yield return picture;
    }

    /// <summary>What comes and goes: the last rounds, the last blood, something to use, a message.</summary>
    private static IEnumerable<string> Moments(PlayerCombat player, PlayerMotor motor)
    {
        var gun = player.Current!;
        // The trigger stays down until the magazine is empty. The loops below end just by the
        // rounds running out, so the gun has to be in hand and able to fire; steps of 0.02 s let
        // them stop close to the wanted count.
        InputDevices.Feed("mouse/leftButton", 1);
        while (gun.Mag > 5) Run(0.02f);
        // Healed first, so that the 82 is taken from restored health and not from what the fall
        // and the wave have left.
        player.health!.Heal(1000f);
        player.health.ApplyDamage(new DamageInfo { amount = 82f, kind = DamageKind.Fall });
        Run(0.1f);
        yield return "low";
        while (gun.Mag > 0) Run(0.02f);
        InputDevices.Feed("mouse/leftButton", 0);
        PlayerHud.Local!.ShowToast("Mortar barrage inbound");
        Run(0.4f);
        yield return "empty";
        player.health.Heal(1000f);
        // Takes the first open station that the player can use. If there is none, the picture
        // "prompt" is left out and the rest goes on.
        var station = Interactable.All.Find(one => one.IsOpen && one.CanInteract(player));
        if (station.Exists())
        {
            // A point 1.6 before the station along its own forward axis, so it holds for whichever
            // way the station is turned. The yaw is then reckoned from there back to the station.
            var before = station.Transform.TransformPoint(new Vector3(0f, 0f, 1.6f));
            motor.Teleport(before, Look.YawOf(station.Transform.Position - before));
            motor.SetLook(Look.YawOf(station.Transform.Position - before), 18f);
            Run(0.4f);
            var key = GameSettings.KeyFor("Interact", "key/e");
            InputDevices.Feed(key, 1);
            Run(0.16f);
            // Taken 0.16 s into the press, with the key still down; it is let go only after the
            // picture.
            yield return "prompt";
            InputDevices.Feed(key, 0);
        }

        Run(3f);
        var gear = player.Object.Get<PlayerEquipment>()!;
        gear.SetStartKit(4, 2, 2);
        var throwing = GameSettings.KeyFor("Grenade", "key/g");
        // Held for 1.2 s and through the picture, so that the grenade is still in the hand; the
        // release comes afterwards.
        InputDevices.Feed(throwing, 1);
        Run(1.2f);
        yield return "throw";
        InputDevices.Feed(throwing, 0);
        Run(1f);
        InputDevices.Tap(GameSettings.KeyFor("Claymore", "key/h"));
        Run(0.6f);
        yield return "claymore";
        InputDevices.Tap(GameSettings.KeyFor("Slot1", "key/1"));
        player.health.Heal(1000f);
        Run(0.5f);
        PlayerHud.Local.ShowBanner("WAVE 3 CLEARED", "+$450", 3f);
        Run(1f);
        yield return "banner";
        foreach (var picture in FullHands(player, motor, gear)) yield return picture;
        DamageNumbers.SetOn(true);
        // Up to three living enemies are hurt by 24, 25 and 26, the second as a headshot. The
        // points of the hits lie about 9 m before the Yard, where the player looks, and not on the
        // enemies, so the numbers appear in view wherever those stand.
        foreach (var (enemy, i) in EnemyAI.Alive.Take(3).Select((enemy, i) => (enemy, i)))
            enemy.Health!.ApplyDamage(new DamageInfo { amount = 24f + i, headshot = i == 1, kind = DamageKind.Melee, attacker = player.Object, point = Yard + new Vector3(9f, 1.4f, 1.5f - i) });
        player.wallet!.Add(40, PayKind.Kill);
        player.wallet.Add(60, PayKind.Headshot);
        player.wallet.Add(12, PayKind.Assist);
        Run(0.15f);
        yield return "kills";
        DamageNumbers.SetOn(false);
        player.AddWeapon(GameAssets.I!.weapons.First(gun => gun.Name == "Farwatch"), equip: true);
        Run(1.5f);
        InputDevices.Feed("mouse/rightButton", 1);
        Run(1f);
        yield return "scope";
        InputDevices.Feed("mouse/rightButton", 0);
    }

    /// <summary>Everything that one can have at once, while the gun is being reloaded.</summary>
    private static IEnumerable<string> FullHands(PlayerCombat player, PlayerMotor motor, PlayerEquipment gear)
    {
        motor.Teleport(Yard, 90f);
        motor.SetLook(90f, 0f);
        gear.SetStartKit(6, 3, 2);
        gear.ServerGrantSelfRevive();
        player.perks!.Grant(Perk.FlakLiner, Perk.None, out _);
        player.perks.Grant(Perk.Quickhands, Perk.None, out _);
        // The maximum is raised before the healing, so that the healing can fill the added part as
        // well.
        player.health!.max = 125f;
        player.health.Heal(1000f);
        // What armor is left goes first, so that the amount added doesn't depend on the fight
        // before.
        player.health.LoseArmor();
        player.health.AddArmor(50f, 250f);
        player.wallet!.Add(12345, PayKind.Revive);
        player.Current!.LoadRounds(RoundsKind.ArmorPiercing);
        foreach (var mode in (HudMode[])[HudMode.Full, HudMode.Clean])
        {
            HudPrefs.SetMode(mode);
            // Shooting for 0.8 s makes room in the magazine, so that there is something to reload;
            // the picture comes a second after the key.
            InputDevices.Feed("mouse/leftButton", 1);
            Run(0.8f);
            InputDevices.Feed("mouse/leftButton", 0);
            InputDevices.Tap(GameSettings.KeyFor("Reload", "key/r"));
            Run(1f);
            yield return $"hands-{HudPrefs.ModeNames[(int)mode].ToLowerInvariant()}";
        }
    }
}
