/*
 * Carries a shot of a reward gun from the trigger to the kills it earns. OwnerLaunchReward asks
 * the host, ServerLaunchReward checks the shot and gives it an id, and FlyReward then builds the
 * round on each peer or adopts the one the shooter predicted. Only rounds made on the host get
 * callbacks that do damage; elsewhere a round is there to be seen. Bursts find their round by the
 * host's id in _rewardRounds, while _predictedRewards goes by the shooter's sequence until that id
 * is known. Kills are told to the owner alone.
 */
namespace Quellor;

// Bolts, shells and rockets of the guns that maps pay. The shooter sees his own at once; the host's word then makes it the one that all see.
public sealed partial class PlayerEquipment
{
    /// <summary>A rocket that has locked on bursts this near to its target, and turns by so many degrees a second.</summary>
    private const float LockFuse = 2.5f, LockTurn = 150f;

    private const float BoltEdge = 0.25f, ShellEdge = 0.2f;

    /// <summary>Metres at which others hear a string.</summary>
    private const float StringHeard = 25f;

    private static readonly RemoteCall<PlayerEquipment, (int weapon, Vector3 origin, Vector3 velocity, bool explosive, NetworkObject? target, byte sequence, Moment seen)> RewardCall =
        new(SendTo.Host, (gear, shot) => gear.ServerLaunchReward(shot.weapon, shot.origin, shot.velocity, shot.explosive, shot.target, shot.sequence, shot.seen));

    private static readonly RemoteCall<PlayerEquipment, (int id, int weapon, Vector3 origin, Vector3 velocity, bool explosive, NetworkObject? target, byte sequence)> RewardLaunched =
        new(SendTo.Everyone, (gear, shot) => gear.FlyReward(shot.id, shot.weapon, shot.origin, shot.velocity, shot.explosive, shot.target, shot.sequence));

    /// <summary>
    /// The blast is shown even where the id finds no round, so a peer whose round has already gone
    /// still sees it.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Factor size)> RewardBurst = new(SendTo.Everyone, (gear, burst) =>
    {
        if (gear._rewardRounds.Remove(burst.id, out var round) && round.Exists()) round.Remove();
        Blast(burst.at, burst.size, claymore: false);
    });

    private static readonly RemoteCall<PlayerEquipment, (int weapon, Tally kills, bool headshot, bool blast)> RewardKills = new(SendTo.Owner, (gear, credit) =>
    {
        var gun = Ballistics.WeaponByIndex(credit.weapon);
        // Only what this player has fired can have killed for him.
        if (gun is null || !gear._rewardFired.Contains(gun)) return;
        // One report stands for the whole shot: a shell that kills three gives hits 1 and kills 3.
        // A headshot makes all its kills head kills, otherwise none are.
        gear._combat.Live()?.RaiseShotLanded(new ShotReport { hits = 1, kills = credit.kills, headKills = credit.headshot ? credit.kills : 0, headshot = credit.headshot, blast = credit.blast, gun = gun }, confirmed: true);
    });

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at)> OrbBurst = new(SendTo.Everyone, (gear, burst) =>
    {
        if (gear._rewardRounds.Remove(burst.id, out var orb) && orb.Exists()) orb.Remove();
        RewardOrb.ShowBurst(burst.at);
    });

    private readonly Dictionary<int, LaunchedRound> _rewardRounds = [];
    private readonly Dictionary<byte, LaunchedRound> _predictedRewards = [];
    private readonly HashSet<WeaponData> _rewardFired = [];
    /// <summary>
    /// Scratch list of ServerOrbBurst, cleared and filled anew at each burst, so nothing in it
    /// holds beyond that call.
    /// </summary>
    private readonly List<Combatant> _orbReach = [];
    /// <summary>
    /// Muzzle of the latest own shot. FlyReward needs it when the shooter is the host, who predicts
    /// nothing and builds his round only there.
    /// </summary>
    private Vector3 _rewardMuzzle;
    private byte _rewardSequence;
    private float _nextReward;

    /// <summary>
    /// Shooter and host both go by this, one to launch and the other to cap the speed, so the two
    /// must agree. A lock-on gun ignores the speed in its own data.
    /// </summary>
    private static float SpeedOf(WeaponData gun) => gun.rewardMech == RewardGunMech.LockOn ? RocketProjectile.Speed : gun.rewardProjectileSpeed;

    /// <param name="muzzle">Where it is seen to leave the gun.</param>
    internal void OwnerLaunchReward(WeaponData gun, Vector3 origin, Vector3 way, Vector3 muzzle, bool explosive, Combatant? target)
    {
        // The way should have length 1: the host caps the speed at 1.05 times the gun's, so a
        // longer one would make the predicted round outrun the real one.
        var (sequence, velocity) = (++_rewardSequence, way * SpeedOf(gun));
        _rewardMuzzle = muzzle;
        _rewardFired.Add(gun);
        // A target that isn't spawned on the network can't be named to the host, so the shot then
        // goes without one.
        var aimed = target.Live()?.Object.Get<NetworkObject>() is { IsSpawned: true } seen ? seen : null;
        // The host skips this, as FlyReward would give him a second round. The negative id, such
        // as -5 for sequence 5, is provisional until FlyReward puts the host's in its place.
        if (!IsServer) _predictedRewards[sequence] = MakeReward(-sequence, gun, origin, velocity, muzzle, explosive, aimed);
        RewardCall.Send(this, (Ballistics.WeaponIndex(gun), origin, velocity, explosive, aimed, sequence, SeenNow));
    }

    /// <summary>
    /// Each check returns before anything is announced. Guns.Fire is asked last, so a shot turned
    /// away for its place, its gun or its pace never reaches it.
    /// </summary>
    private void ServerLaunchReward(int weapon, Vector3 origin, Vector3 velocity, bool explosive, NetworkObject? target, byte sequence, double seen)
    {
        if (!MayAct(origin, velocity)) return;
        if (Ballistics.WeaponByIndex(weapon) is not { } gun || !RewardGunRules.Projectile(gun.rewardMech) || Health is { IsDead: true }) return;
        // A little less than the gun's own pause, for what the way here takes.
        if (!MayFire(ref _nextReward, gun.FireInterval * 0.8f)) return;
        // Needed only as the ref argument of Guns.Fire; what comes back in it isn't used here.
        var tier = 1;
        if (!IsOwner && Object.Get<PlayerNet>() is { } net && !net.Guns.Fire(gun, ref tier))
        {
            Refuse("rounds of a gun that isn't there");
            return;
        }

        if (IsGuest) PlayerCombat.RaiseGunshot(_combat);
        NoiseBus.Emit(origin, RewardGunRules.LaunchNoise(gun.rewardMech), Team.Players);
        // The counter is shared with the launcher's rockets, so no two of them get the same id. A
        // gun with speed 60 has its rounds capped at 63.
        RewardLaunched.Send(this, (++_lastId, weapon, origin, velocity.Capped(SpeedOf(gun) * 1.05f), explosive, target, sequence));
        // Comes after the send because it works on _rewardRounds, which is where FlyReward puts
        // the new round.
        Backdate(_rewardRounds, seen);
    }

    private void FlyReward(int id, int weapon, Vector3 origin, Vector3 velocity, bool explosive, NetworkObject? target, byte sequence)
    {
        if (Ballistics.WeaponByIndex(weapon) is not { } gun) return;
        // Taking the prediction out by its sequence leaves the shooter with one round instead of
        // two.
        if (IsOwner && _predictedRewards.Remove(sequence, out var own))
        {
            // A bolt that struck close by may be back in the pouch already.
            if (!own.Exists()) return;
            // The burst will name the host's id, so both the round and the dictionary must carry
            // it from now on.
            own.RoundId = id;
            _rewardRounds[id] = own;
            return;
        }

        // Bolts and duds leave without a word.
        foreach (var (old, gone) in _rewardRounds)
            if (!gone.Exists()) _rewardRounds.Remove(old);
        // Others see the round leave the gun in the player's hands; without a living muzzle it
        // starts at the origin of the shot.
        var mouth = IsOwner ? _rewardMuzzle : Object.Get<PlayerBody>()?.Muzzle.Live()?.Position ?? origin;
        _rewardRounds[id] = MakeReward(id, gun, origin, velocity, mouth, explosive, target);
        // What follows is the sound and smoke for everybody but the shooter.
        if (IsOwner) return;
        if (gun.rewardMech == RewardGunMech.Crossbow)
        {
            AudioPlayer.Play3D(Sfx.BoltRack, mouth, 0.35f, 1.5f, StringHeard);
            return;
        }

        AudioPlayer.Play3D(SoundBank.Gun(gun), mouth, gun.soundVolume, Dice.Effects.Range(0.97f, 1.03f), 80f);
        if (gun.rewardMech == RewardGunMech.RailLance) Fx.ShockMuzzle(mouth, velocity.Direction());
        else Fx.MuzzleSmoke(mouth, velocity.Direction(), gun);
    }

    /// <summary>
    /// Off the host the callbacks are null, which keeps damage and credit from being dealt once per
    /// peer. Predicted rounds come through here too, and never have callbacks, since the host
    /// doesn't predict.
    /// </summary>
    private LaunchedRound MakeReward(int id, WeaponData gun, Vector3 origin, Vector3 velocity, Vector3 muzzle, bool explosive, NetworkObject? target)
    {
        switch (gun.rewardMech)
        {
            case RewardGunMech.Crossbow:
                var bolt = RewardBolt.Spawn(id, Transform, gun, explosive, origin, velocity, muzzle, IsServer ? (round, at) => ServerRewardBlast(gun, round, at, BoltEdge, 0.7f, hurtsShooter: false) : null, IsServer ? ServerBoltHit : null);
                if (IsOwner) _combat.Live()?.RewardNoteBolt(bolt);
                return bolt;
            case RewardGunMech.LockOn:
                var rocket = RocketProjectile.Spawn(id, origin, velocity, muzzle, Transform, IsServer ? (round, at) =>
                {
                    // The callback runs when the rocket ends its flight, by when this player may
                    // have left the network.
                    if (!IsSpawned) return;
                    CreditReward(gun, ServerRocketDamage(round, at, gun), headshot: false);
                    RewardBurst.Send(this, (round.RoundId, at, 1.35f));
                } : null);
                rocket.OnlyTarget = target.Exists();
                rocket.SetHoming(target.Live()?.Transform, LockFuse, LockTurn);
                return rocket;
            case RewardGunMech.RailLance:
                return RewardOrb.Spawn(id, Transform, origin, velocity, muzzle, IsServer ? (round, at) => ServerOrbBurst(gun, round, at) : null, IsServer ? (orb, near) => ServerOrbZap(gun, orb, near) : null);
            default:
                // Takes each gun not named above. A dud that kills is credited with one kill and
                // sends no burst.
                return LauncherGrenade.Spawn(id, Transform, origin, velocity, muzzle, IsServer ? (round, at) => ServerRewardBlast(gun, round, at, ShellEdge, 0.95f, hurtsShooter: true) : null, IsServer ? (shell, struck, at) =>
                {
                    if (ServerDudKills(shell, struck, at)) CreditReward(gun, 1, headshot: false);
                } : null, gun.rewardArmDistance);
        }
    }

    private void ServerRewardBlast(WeaponData gun, LaunchedRound round, Vector3 at, float edge, float size, bool hurtsShooter)
    {
        if (!IsSpawned) return;
        Explosions.ServerDamage(at, gun.rewardSplash, gun.rewardSplashDamage, Object, Team.Players, out var kills, edge, gun: gun);
        // The shooter's own harm is dealt apart from the kills, so it can't add to his credit.
        // Bolts spare him, shells don't.
        if (hurtsShooter) Explosions.ServerSelfDamage(at, gun.rewardSplash, gun.rewardSplashDamage, Object, edge);
        CreditReward(gun, kills, headshot: false, blast: true);
        RewardBurst.Send(this, (round.RoundId, at, size));
    }

    private void ServerOrbBurst(WeaponData gun, LaunchedRound orb, Vector3 at)
    {
        if (!IsSpawned) return;
        var eye = Explosions.BlastEye(at);
        _orbReach.Clear();
        // Bodies are gathered before any is hurt, so a death can't disturb the walk through
        // EnemySide. A wall between the burst and the chest spares a body.
        foreach (var body in Combatant.EnemySide)
            if (body.IsActive && Away(body) <= gun.rewardSplash && !Combatant.SightBlocked(eye, body.ChestPoint)) _orbReach.Add(body);
        Shock(gun, eye, _orbReach, DamageKind.Explosion, body =>
            RewardGunRules.OrbNova(gun.rewardSplashDamage, Away(body), gun.rewardSplash) * EnemyAI.BlastDamageScale(body, at) * Explosions.FriendlyBlast(body));
        OrbBurst.Send(this, (orb.RoundId, at));

        // Measured to the hull, not its middle: a chest 4 m off with a hull radius of 0.5 counts
        // as 3.5 m, and a burst inside the hull as 0.
        float Away(Combatant body) => Math.Max(0f, Vector3.Distance(body.ChestPoint, eye) - body.hullRadius);
    }

    private void ServerOrbZap(WeaponData gun, RewardOrb orb, List<Combatant> near)
    {
        // Each body takes the same damage however far it is from the orb; the orb itself has
        // picked who is near.
        if (IsSpawned) Shock(gun, orb.Transform.Position, near, DamageKind.Bullet, static _ => RewardGunRules.OrbSpec.zapDamage);
    }

    /// <summary>Bosses feel it more than others.</summary>
    private void Shock(WeaponData gun, Vector3 from, List<Combatant> bodies, DamageKind kind, Func<Combatant, float> damage)
    {
        // Orbs know no headshots, so the scale for heads is thrown away.
        PrestigeHooks.ShotScales(Object, out var scale, out _);
        var kills = 0;
        foreach (var body in bodies)
        {
            // Whoever is dead or downed already is passed over. As going down counts as a kill
            // below, a later zap can't count him twice.
            if (body.health.Live() is not { IsAlive: true, IsDowned: false } struck) continue;
            var way = (body.ChestPoint - from).Direction();
            struck.ApplyDamage(new DamageInfo
            {
                amount = scale * RewardGunRules.BossDamage(damage(body), body.Object.Get<EnemyAI>() is { IsBoss: true }, gun.rewardBossMult),
                point = body.ChestPoint, direction = way, attacker = Object, origin = from, attackerTeam = Team.Players, kind = kind, weapon = gun,
            });
            if (!struck.IsAlive || struck.IsDowned) kills++;
        }

        CreditReward(gun, kills, headshot: false);
    }

    private void ServerBoltHit(RewardBolt bolt, RayHit hit)
    {
        if (!IsSpawned) return;
        // Stands before the check of what was struck, so a bolt in a wall is recovered as well.
        // Explosive bolts are not.
        if (!IsOwner && !bolt.Explosive) Object.Get<PlayerNet>()?.Guns.Recover(bolt.Data);
        if (!hit.Collider.Exists() || Hitbox.Resolve(hit.Collider, out var multiplier, out var head) is not { IsAlive: true, team: Team.Enemies } struck) return;
        var (gun, way) = (bolt.Data, bolt.Velocity.Direction());
        PrestigeHooks.ShotScales(Object, out var bodyScale, out var headScale);
        // A head takes the gun's head multiplier in place of the hitbox's: damage 100 with
        // multiplier 2, HeadScale 1 and headScale 1.5 gives 300.
        var zone = head ? gun.headMultiplier * struck.HeadScale * headScale : multiplier * bodyScale;
        struck.ApplyDamage(new DamageInfo
        {
            amount = gun.damage * zone, point = hit.Point, direction = way, attacker = Object,
            origin = Transform.Position, attackerTeam = Team.Players, headshot = head, kind = DamageKind.Bullet, weapon = gun,
        });
        if (!struck.IsAlive || struck.IsDowned) CreditReward(gun, 1, head);
    }

    private void CreditReward(WeaponData gun, int kills, bool headshot, bool blast = false)
    {
        // A shot without kills sends nothing. The gun travels as an index, which the owner turns
        // back into its data.
        if (kills > 0) RewardKills.Send(this, (Ballistics.WeaponIndex(gun), kills, headshot, blast));
    }
}
