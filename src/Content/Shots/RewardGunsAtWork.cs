/*
 * Puts the guns that maps pay, and the prototypes after them, through the same four pictures:
 * held, aimed, fired and struck. Build lays them out as OnTrial objects to be picked up, and Play
 * takes these away before its first picture. For each gun Play then clears the enemies, hands the
 * gun over, sets up targets through Meet and works it with fed mouse buttons.
 */
namespace Quellor.Content;

/// <summary>Each gun that maps pay in the hands of a player: held, aimed and at work. With <c>--live</c> they lie before him, to be tried.</summary>
public sealed class RewardGunsAtWork : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "reward-guns";

    private static IEnumerable<WeaponData> Guns => GameAssets.I!.mapRewardWeapons.Where(static gun => !gun.rewardIsGold).Concat(GameAssets.I.rewardPrototypes);

    public override void Build()
    {
        new Zirodidez().Build();
        var place = 0;
        foreach (var gun in Guns)
        {
            // Rows of five, by whole-number division: place 7 lies in row 1, at 2.4 + 1.1 = 3.5 m
            // ahead, and in column 2, which is the middle, 0 m aside.
            var at = Stand + Look.Yaw(Yaw).Forward() * (2.4f + place / 5 * 1.1f) + Look.Yaw(Yaw).Right() * (place % 5 - 2) * 1.2f;
            var lying = new SceneObject(gun.displayName);
            lying.Transform.SetPose(at + Vector3.UnitY * 0.9f, Look.Yaw(Yaw - 90f));
            lying.Add<OnTrial>(trial => trial.gun = gun);
            place++;
        }
    }

    public override IEnumerable<string> Play()
    {
        Run(1f);
        // No waves may start, so that only the targets from Meet are there.
        WaveDirector.I!.Enabled = false;
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        foreach (var trial in Scenes.FindAll<OnTrial>()) trial.Object.Destroy();
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(player);
        foreach (var gun in Guns)
        {
            EnemyPool.DespawnAll();
            player.motor!.Teleport(Stand, Yaw);
            player.motor.SetLook(Yaw, 0f);
            player.AddWeapon(gun, equip: true);
            Run(1.2f);
            yield return $"{gun.displayName}-held";
            foreach (var (ahead, aside) in (ReadOnlySpan<(float, float)>)[(13f, -2.4f), (14f, -0.8f), (13.5f, 0.7f), (15f, 2.2f), (16f, 0f)]) Meet(gun, ahead, aside);
            Run(0.1f);
            // Stays down until ReleaseAll, so the trigger below is pulled while still aiming.
            InputDevices.Feed("mouse/rightButton", 1f);
            // The gun's lock time comes on top of the time for aiming, so that a lock is complete
            // in the picture.
            Run(gun.rewardLockTime + 0.9f);
            yield return $"{gun.displayName}-aimed";
            InputDevices.Feed("mouse/leftButton", 1f);
            // A minigun, for one, gets 0.9 s. A gun whose mechanism has no time of its own gets
            // 0.35 s when automatic and 0.04 s otherwise.
            Run(Burst(gun));
            yield return $"{gun.displayName}-fired";
            Run(0.35f);
            yield return $"{gun.displayName}-struck";
            InputDevices.ReleaseAll();
            Run(1f);
        }
    }

    /// <summary>Seconds from pulling the trigger to the picture.</summary>
    private static float Burst(WeaponData gun) => gun.rewardMech switch { RewardGunMech.Minigun => 0.9f, RewardGunMech.RailLance => 1.3f, RewardGunMech.Flamethrower => 0.8f, _ => 0f } is > 0f and var wait ? wait : gun.automatic ? 0.35f : 0.04f;

    private static void Meet(WeaponData gun, float ahead, float aside)
    {
        var role = gun.rewardMech is RewardGunMech.LockOn or RewardGunMech.DrumSmgAP ? EnemyRole.Armored : EnemyRole.Standard;
        var facing = Look.Yaw(Yaw);
        var enemy = EnemyPool.Spawn(role, Stand + facing.Forward() * ahead + facing.Right() * aside, Yaw + 180f);
        // Keeps it at its place in the line of fire.
        enemy.Enabled = false;
    }

    /// <summary>Floats there for whoever wants it.</summary>
    private sealed class OnTrial : Interactable
    {
        /// <summary>
        /// OnStarted builds the model from this, so it is set in the callback of Add.
        /// </summary>
        public WeaponData gun = null!;

        public override string Prompt(PlayerCombat? user) => $"Try the {gun.displayName}";

        public override void Apply(PlayerCombat user) => user.AddWeapon(gun, equip: true);

        protected override void OnStarted() => GunArt.Build(ArtRegistry.I!.Weapon(gun)!, Transform, Layers.Default, castShadows: true, gun.weaponClass != WeaponClass.Sidearm, gun);
    }
}
