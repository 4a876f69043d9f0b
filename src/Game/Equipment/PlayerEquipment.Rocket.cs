namespace Quellor;

// The rocket launcher: it takes the place of the long gun until its last rocket has gone. The shooter sees his own rocket at once; the host's
// word then makes it the one that all see.
public sealed partial class PlayerEquipment
{
    public const float RocketDirectDamage = 500f;

    private const float RocketSplashDamage = 350f, RocketRadius = 5.5f, RocketEdge = 0.25f;
    private const float RocketMinInterval = 0.8f, FastestRocket = RocketProjectile.Speed * 1.05f, RocketNoise = 60f;

    /// <summary>Seconds after the last rocket until the empty tube is thrown away.</summary>
    private const float RocketDropsAfter = 0.7f;

    private static readonly RemoteCall<PlayerEquipment, (Vector3 origin, Vector3 velocity, byte sequence, Moment seen)> LaunchRocketCall =
        new(SendTo.Host, (gear, shot) => gear.ServerLaunchRocket(shot.origin, shot.velocity, shot.sequence, shot.seen));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity, byte sequence)> RocketLaunched =
        new(SendTo.Everyone, (gear, shot) => gear.FlyRocket(shot.id, shot.origin, shot.velocity, shot.sequence));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at)> RocketBurst = new(SendTo.Everyone, (gear, burst) => gear.ShowRocketBurst(burst.id, burst.at));

    private readonly Replicated<byte> _rocketState = new(0, WrittenBy.Owner);
    private readonly Dictionary<int, RocketProjectile> _rockets = [];
    private readonly Dictionary<byte, RocketProjectile> _predictedRockets = [];

    private WeaponInstance? _launcher, _stowed;
    private Vector3 _rocketMuzzle;
    private byte _rocketSequence;
    private float _nextRocket;
    private float _rocketEmptyAt = -1f;

    private enum RocketState : byte { None, Slung, Raised }

    public bool HasRocketLauncher => _rocketState.Value != (byte)RocketState.None;

    /// <summary>Owner: in the tube and beside it.</summary>
    public int RocketsLeft => _launcher?.TotalAmmo ?? 0;

    /// <summary>In the hands rather than on the back.</summary>
    public bool RocketIsRaised => _rocketState.Value == (byte)RocketState.Raised;

    /// <param name="muzzle">Where it is seen to leave the tube.</param>
    internal void OwnerLaunchRocket(Vector3 origin, Vector3 velocity, Vector3 muzzle)
    {
        var sequence = ++_rocketSequence;
        _rocketMuzzle = muzzle;
        if (_launcher is { IsTotallyEmpty: true }) _rocketEmptyAt = Clock.Time;
        if (!IsServer) _predictedRockets[sequence] = RocketProjectile.Spawn(-sequence, origin, velocity, muzzle, Transform, null);
        LaunchRocketCall.Send(this, (origin, velocity, sequence, SeenNow));
    }

    /// <summary>Owner: the launcher is gone.</summary>
    /// <param name="restore">The gun that waited for it comes back.</param>
    /// <returns>That gun.</returns>
    private WeaponInstance? DropRocket(bool restore)
    {
        var stowed = _stowed;
        (_launcher, _stowed, _rocketEmptyAt) = (null, null, -1f);
        _rocketState.Value = (byte)RocketState.None;
        if (restore) _combat!.HoldPrimary(stowed);
        return stowed;
    }

    private void TickRocket()
    {
        if (_launcher is null) return;
        if (_combat!.InLoadout(PlayerCombat.PrimarySlot) != _launcher) return;
        _rocketState.Value = (byte)(_combat.Current == _launcher ? RocketState.Raised : RocketState.Slung);
        if (_rocketEmptyAt < 0f || Clock.Time - _rocketEmptyAt <= RocketDropsAfter) return;
        // Whoever fights on from the ground has his pistol, and finds the long gun when he gets up. Whoever strikes ends the blow first.
        if (Health is { IsDowned: true } || _combat.IsMeleeing) return;
        DropRocket(restore: true);
        _combat.ShowToast("Rocket launcher empty");
    }

    private void ClearRockets()
    {
        foreach (var rocket in _rockets.Values.Concat(_predictedRockets.Values))
            if (rocket.Exists()) rocket.Remove();
        _rockets.Clear();
        _predictedRockets.Clear();
    }

    private void ServerLaunchRocket(Vector3 origin, Vector3 velocity, byte sequence, double seen)
    {
        if (!MayAct(origin, velocity) || Health is { IsDead: true } || !MayFire(ref _nextRocket, RocketMinInterval)) return;
        if (IsGuest && --_rocketsLeft < 0)
        {
            _rocketsLeft = 0;
            Refuse("rockets that were never bought");
            return;
        }

        if (IsGuest) PlayerCombat.RaiseGunshot(_combat);
        NoiseBus.Emit(origin, RocketNoise, Team.Players);
        RocketLaunched.Send(this, (++_lastId, origin, velocity.Capped(FastestRocket), sequence));
        Backdate(_rockets, seen);
    }

    private void FlyRocket(int id, Vector3 origin, Vector3 velocity, byte sequence)
    {
        if (IsOwner && _predictedRockets.Remove(sequence, out var own))
        {
            // One that struck too close by is gone already.
            if (!own.Exists()) return;
            own.RoundId = id;
            _rockets[id] = own;
            return;
        }

        var mouth = IsOwner ? _rocketMuzzle : Object.Get<PlayerLauncher>()?.Mouth ?? origin;
        // Duds leave without a word.
        foreach (var (old, gone) in _rockets)
            if (!gone.Exists()) _rockets.Remove(old);
        _rockets[id] = RocketProjectile.Spawn(id, origin, velocity, mouth, Transform, IsServer ? ServerRocketBurst : null);
        Object.Get<PlayerLauncher>()?.Fire();
        if (IsOwner) return;
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Explosion, mouth, 0.85f, 1.6f, 80f, Dice.Effects.Range(1.2f, 1.3f));
        Fx.MuzzleSmoke(mouth, velocity.Direction(), null);
    }

    private void ServerRocketBurst(LaunchedRound rocket, Vector3 at)
    {
        if (!IsSpawned) return;
        CreditExplosiveKills(ServerRocketDamage(rocket, at));
        RocketBurst.Send(this, (rocket.RoundId, at));
    }

    /// <summary>Whoever is struck takes the whole warhead, and everybody around what his distance leaves of it.</summary>
    /// <param name="gun">That fired it, if it was no launcher.</param>
    /// <returns>Kills.</returns>
    internal int ServerRocketDamage(LaunchedRound rocket, Vector3 at, WeaponData? gun = null)
    {
        var direct = 0;
        if (rocket.Struck.Live() is { IsAlive: true } body && body.team != Team.Players)
        {
            var way = rocket.Velocity.Direction();
            var scale = body.Object.Get<Combatant>() is { } fighter ? EnemyAI.BlastDamageScale(fighter, at) * Explosions.FriendlyBlast(fighter) : 1f;
            body.ApplyDamage(new DamageInfo
            {
                amount = RocketDirectDamage * scale, point = at, direction = way, attacker = Object,
                origin = Transform.Position, attackerTeam = Team.Players, kind = DamageKind.Explosion, weapon = gun,
            });
            direct = body.IsAlive ? 0 : 1;
        }

        Explosions.ServerDamage(at, RocketRadius, RocketSplashDamage, Object, Team.Players, out var kills, RocketEdge, gun: gun);
        Explosions.ServerSelfDamage(at, RocketRadius, RocketSplashDamage, Object, RocketEdge);
        return direct + kills;
    }

    private void ShowRocketBurst(int id, Vector3 at)
    {
        if (_rockets.Remove(id, out var rocket) && rocket.Exists()) rocket.Remove();
        Blast(at, 1.35f, claymore: false);
        if (SoundBank.Named("Explosions/explosion__vehicle") is { } boom) AudioPlayer.PlayBlast(boom, at, 0.6f, Dice.Effects.Range(1.05f, 1.15f));
    }
}
