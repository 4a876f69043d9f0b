/*
 * Fires launcher grenades with prediction. OwnerLaunch spawns a harmless copy at once under a
 * sequence number and asks the host, and ServerLaunch checks the shot, numbers it and tells
 * everybody. FlyLaunched then either adopts the shooter's copy from _predicted into _launched or
 * spawns a new one. Only grenades spawned on the host carry callbacks, so damage is dealt there,
 * and LauncherBurst clears the rest.
 */
namespace Quellor;

// Grenades from under a barrel. The shooter sees his own at once; the host's word then makes it the one that all see.
public sealed partial class PlayerEquipment
{
    /// <summary>
    /// The speed allowed is 5% above the muzzle speed; the host cuts anything faster down to it.
    /// </summary>
    private const float LaunchEvery = 0.3f, FastestLaunch = LauncherGrenade.MuzzleSpeed * 1.05f;

    /// <summary>How loud a launch is for the shooter, and for everybody else.</summary>
    private const float OwnLaunch = 0.65f, OthersLaunch = 0.49f;

    /// <summary>
    /// All three sound together for one shot, each at its own gain and a random pitch from Low to
    /// High. The shooter hears the mortar layer at 0.62 * 0.65, about 0.4.
    /// </summary>
    private static readonly (string Key, float Gain, float Low, float High)[] LaunchLayers =
    [
        ("Weapons/flare__pop",       1f,    0.80f, 0.88f),
        ("Weapons/mortar__launch",   0.62f, 1.02f, 1.14f),
        ("GunMech/chamber__shotgun", 0.42f, 0.86f, 0.94f),
    ];

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity, byte sequence, Moment seen)> LaunchCall =
        new(SendTo.Host, (gear, shot) => gear.ServerLaunch(shot.origin, shot.velocity, shot.sequence, shot.seen));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity, byte sequence)> Launched =
        new(SendTo.Everyone, (gear, shot) => gear.FlyLaunched(shot.id, shot.origin, shot.velocity, shot.sequence));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at)> LauncherBurst = new(SendTo.Everyone, (gear, burst) =>
    {
        if (gear._launched.Remove(burst.id, out var grenade) && grenade.Exists()) grenade.Remove();
        Blast(burst.at, 0.95f, claymore: false);
    });

    /// <summary>
    /// Those with a number from the host, on each machine.
    /// </summary>
    private readonly Dictionary<int, LauncherGrenade> _launched = [];

    /// <summary>By sequence: the shooter's own, until the host has numbered it.</summary>
    private readonly Dictionary<byte, LauncherGrenade> _predicted = [];

    private byte _launchSequence;
    /// <summary>
    /// Kept for FlyLaunched, which gets only the origin from the host but should let the owner's
    /// grenade leave his gun where he saw it.
    /// </summary>
    private Vector3 _muzzle;
    private float _nextLaunch;

    /// <param name="muzzle">Where it is seen to leave the gun.</param>
    public void OwnerLaunch(Vector3 origin, Vector3 velocity, Vector3 muzzle)
    {
        var sequence = ++_launchSequence;
        _muzzle = muzzle;
        // A shooter who is the host needs no prediction, as his grenade comes from FlyLaunched.
        // The predicted one bears the negated sequence as its id for the time being, and has no
        // callbacks, so it can't hurt anybody.
        if (!IsServer) _predicted[sequence] = LauncherGrenade.Spawn(-sequence, Transform, origin, velocity, muzzle, null, null);
        foreach (var (key, gain, low, high) in LaunchLayers) AudioPlayer.PlayOwner(_combat, SoundBank.Named(key), gain * OwnLaunch, Dice.Effects.Range(low, high));
        LaunchCall.Send(this, (origin, velocity, sequence, SeenNow));
    }

    private void ServerLaunch(Vector3 origin, Vector3 velocity, byte sequence, double seen)
    {
        // MayFire stands last because it gets _nextLaunch by reference: a launch turned down for
        // another reason doesn't touch the pause between shots.
        if (!MayAct(origin, velocity) || Health is { IsDead: true } || !MayFire(ref _nextLaunch, LaunchEvery)) return;
        // For a client the host's own count of his guns has to yield a grenade, too; otherwise the
        // shot ends before it is numbered or seen.
        if (!IsOwner && Object.Get<PlayerNet>() is { } net && !net.Guns.Launch())
        {
            Refuse("grenades that were never bought");
            return;
        }

        if (IsGuest) PlayerCombat.RaiseGunshot(_combat);
        Launched.Send(this, (++_lastId, origin, velocity.Capped(FastestLaunch), sequence));
        // Has to follow the send, since it is FlyLaunched that enters the grenade in _launched.
        Backdate(_launched, seen);
    }

    private void FlyLaunched(int id, Vector3 origin, Vector3 velocity, byte sequence)
    {
        // The shooter's shot 7 flies as -7; when the host calls it 42, the same object gets that
        // id and moves to _launched[42], with no second grenade or sound. If his copy has ended by
        // then, a new one is spawned below.
        if (IsOwner && _predicted.Remove(sequence, out var own) && own.Exists())
        {
            own.RoundId = id;
            _launched[id] = own;
            return;
        }

        // Duds leave without a word.
        foreach (var (old, gone) in _launched)
            if (!gone.Exists()) _launched.Remove(old);
        // Others see it leave the launcher on the shooter's body, or the point of origin if there
        // is no such muzzle.
        var mouth = IsOwner ? _muzzle : Object.Get<PlayerBody>()?.LauncherMuzzle.Live()?.Position ?? origin;
        _launched[id] = LauncherGrenade.Spawn(id, Transform, origin, velocity, mouth, IsServer ? ServerLauncherBurst : null, IsServer ? ServerLauncherDud : null);
        // The owner has heard his launch in OwnerLaunch already.
        if (!IsOwner) ShowLaunch(mouth, velocity);
    }

    /// <summary>What is heard and seen of a launcher that isn't in one's own hands.</summary>
    internal static void ShowLaunch(Vector3 mouth, Vector3 velocity, float volume = OthersLaunch, float pitch = 1f)
    {
        foreach (var (key, gain, low, high) in LaunchLayers) AudioPlayer.Play3D(SoundBank.Named(key), mouth, gain * volume, Dice.Effects.Range(low, high) * pitch, 60f);
        Fx.MuzzleSmoke(mouth, velocity.Direction(), null);
    }

    private void ServerLauncherBurst(LaunchedRound grenade, Vector3 at)
    {
        if (!IsSpawned) return;
        // Both calls use the same edge fraction, so the blast falls off for the shooter as it does
        // for others.
        Explosions.ServerDamage(at, LauncherGrenade.Radius, LauncherGrenade.Damage, Object, Team.Players, out var kills, LauncherGrenade.EdgeFraction);
        Explosions.ServerSelfDamage(at, LauncherGrenade.Radius, LauncherGrenade.Damage, Object, LauncherGrenade.EdgeFraction);
        CreditExplosiveKills(kills);
        LauncherBurst.Send(this, (grenade.RoundId, at));
    }

    /// <summary>
    /// Called on the host when a grenade strikes somebody without bursting; a death counts as one
    /// explosive kill.
    /// </summary>
    private void ServerLauncherDud(LauncherGrenade grenade, Health struck, Vector3 at)
    {
        if (ServerDudKills(grenade, struck, at)) CreditExplosiveKills(1);
    }

    /// <param name="bySentry">It counts like that one's bullets, not as a blow of its owner.</param>
    private bool ServerDudKills(LauncherGrenade grenade, Health struck, Vector3 at, bool bySentry = false)
    {
        const float amount = 55f;
        // False also stands for a blow that was never dealt, so the caller credits nothing.
        if (!IsSpawned) return false;
        var way = grenade.Velocity.Direction();
        struck.ApplyDamage(new DamageInfo
        {
            amount = amount, point = at, direction = way, attacker = bySentry ? SentryProxy : Object, origin = Transform.Position, attackerTeam = Team.Players,
            kind = bySentry ? DamageKind.Bullet : DamageKind.Melee,
        });
        // Only tells whether the one struck is dead after the blow; the credit is left to the
        // caller, as a sentry's dud is named and counted differently.
        return !struck.IsAlive;
    }
}
