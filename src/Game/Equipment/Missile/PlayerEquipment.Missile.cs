/*
 * Takes a guided missile from the call to the blast. The owner's LaunchMissile asks the host,
 * which keeps the flight in _missile, steps it in ServerTickMissile and takes the pilot's wishes
 * in ServerSteer. MissileComes sets up the view on each machine and the uplink on the owner's,
 * MissileFlies corrects them on clients, and MissileStrikes ends them. Only the host fills
 * _missile, while _missileView and _uplink are local. The id ties a message to one flight, so that
 * a late one can't move the next missile.
 */
namespace Quellor;

// A guided missile. The host flies it, its owner steers it through a camera in its nose, and everybody sees and hears it come.
public sealed partial class PlayerEquipment
{
    private const float MissileHeight = 78f, MissileBack = 22f, MissileAhead = 20f, MissileProbe = 0.35f, MissileDeepest = 60f;
    private const float MissileRadius = 9f, MissileDamage = 1000f, MissileEdge = 0.3f, MissileLook = 2.2f;
    private const float MissileTells = 0.05f, MissilePause = 1.2f;

    private static readonly RemoteCall<PlayerEquipment> CallMissile = new(SendTo.Host, static gear => gear.ServerLaunchMissile());
    /// <summary>
    /// Unreliable will do: the pilot sends again every 0.05 seconds, and boost is a state, not a
    /// press, so the next message makes up for a lost one.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 wanted, bool boost)> SteerMissileCall = new(SendTo.Host, static (gear, to) => gear.ServerSteer(to.id, to.wanted, to.boost), Delivery.Unreliable);
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Vector3 way)> MissileComes = new(SendTo.Everyone, static (gear, missile) => gear.ShowMissile(missile.id, missile.at, missile.way));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Vector3 way, bool boost)> MissileFlies = new(SendTo.Clients, static (gear, now) =>
    {
        if (gear._missileView.Live() is { } view && view.MissileId == now.id) view.Follow(now.at, now.way, now.boost);
        if (gear._uplink.Live() is { IsOn: true } uplink && uplink.MissileId == now.id) uplink.Follow(now.at, now.way);
    }, Delivery.Unreliable);

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Tally kills)> MissileStrikes = new(SendTo.Everyone, static (gear, hit) =>
    {
        if (gear._missileView.Live() is { } view && view.MissileId == hit.id) view.Strike();
        Blast(hit.at, MissileLook, claymore: false);
        AudioPlayer.Play3D(Sfx.Explosion, hit.at, 1f, 0.7f, 260f);
        if (gear._uplink.Live() is { IsOn: true } uplink && uplink.MissileId == hit.id) uplink.Struck(hit.kills);
    });

    /// <summary>
    /// A value, not a reference: whoever changes the flight changes a copy and must write it back,
    /// or the change is lost.
    /// </summary>
    private (int Id, MissileFlight Flight)? _missile;
    private float _missileTellIn;
    private GuidedMissileView? _missileView;
    private MissileUplink? _uplink;

    /// <summary>The player looks through its eye and steers it; his body stands where it is.</summary>
    public bool FlyingMissile => _uplink.Live() is { IsOn: true };

    /// <summary>Host: somebody looks down on the map, and has a bracket around every enemy.</summary>
    internal static bool AnyMissileFlies => Everybody.Exists(static gear => gear._missile is not null);

    /// <summary>On the host, the one that flies.</summary>
    internal MissileFlight? ServerMissile(int id) => _missile is { } missile && missile.Id == id ? missile.Flight : null;

    internal void SteerMissile(int id, Vector3 wanted, bool boost) => SteerMissileCall.Send(this, (id, wanted, boost));

    private void LaunchMissile()
    {
        // Another one wouldn't be let go while the first still flies.
        if (FlyingMissile || _missileView.Exists()) return;
        ClearSupportSlot();
        (_throwCooldown, _airRearmUntil) = (MissilePause, Clock.Time + AirSupportRearm);
        AudioPlayer.CueOwner(_combat, "Device/missile__confirm", Sfx.Beep, 0.6f, 0.75f);
        CallMissile.Send(this);
    }

    /// <summary>High behind whoever calls it, towards a place before him.</summary>
    internal static (Vector3 From, Vector3 Way) MissileStart(Vector3 caller, Vector3 ahead)
    {
        // With the caller at the origin and a level ahead of length 1, it starts 78 up and 22
        // behind and aims 20 before him: 42 along and 78 down, about 62 degrees below the horizon.
        // That is steeper than LeastDive, so Dive only normalizes it.
        var from = caller + Vector3.UnitY * MissileHeight - ahead * MissileBack;
        return (from, MissileFlight.Dive(caller + ahead * MissileAhead - from));
    }

    private void ServerLaunchMissile()
    {
        // Whoever goes down just after he has called it has called it all the same.
        if (_missile is not null || !MayCall(SupportKind.GuidedMissile, Transform.Position, Vector3.Zero)) return;
        // With the countdown at 0, the first step that hits nothing is told to the clients at
        // once. The flight is stored before MissileComes goes out, because the host's own uplink
        // reads it through ServerMissile.
        var (from, way) = MissileStart(Transform.Position, Ahead);
        (_missile, _missileTellIn) = ((++_lastId, new MissileFlight(from, way)), 0f);
        MissileComes.Send(this, (_lastId, from, way));
    }

    private void ServerSteer(int id, Vector3 wanted, bool boost)
    {
        // An infinite way would normalize to NaN and spoil the position for good. Steepness needs
        // no check here, since Step puts Wanted through Dive and limits the turn.
        if (_missile is not { } missile || missile.Id != id || !Maths.IsFinite(wanted)) return;
        if (wanted.LengthSquared() > 0.0001f) missile.Flight.Wanted = Vector3.Normalize(wanted);
        // Only ever switched on, so an older message that arrives late can't put the booster out.
        missile.Flight.Boosts |= boost;
        _missile = missile;
    }

    private void ServerTickMissile(float delta)
    {
        if (_missile is not { } missile || delta <= 0f) return;
        var from = missile.Flight.Position;
        missile.Flight.Step(delta);
        _missile = missile;
        // The whole way of this step is swept, not just its end, or a boosted missile could pass
        // through something thin. The cast skips whatever it already touches at its start, which
        // is why the sphere is checked first.
        var (at, way) = (missile.Flight.Position, missile.Flight.Position - from);
        // A helicopter may have flown into it since its last step.
        if (Physics.CheckSphere(from, MissileProbe, 1 << GameLayers.Enemy)) at = from;
        else if (ThrowGlass.Cast(from, MissileProbe, way, out var hit, way.Length(), Combatant.EnvMask | 1 << GameLayers.Enemy, StartOverlap.Skip, throughRoofs: true)) at = hit.Point + hit.Normal * 0.3f;
        else if (missile.Flight.Age < MissileFlight.Life && at.Y > Transform.Position.Y - MissileDeepest)
        {
            // Counted in whole steps: at 0.02 seconds a step, every third one sends. Past its life
            // or too far below the owner, the missile doesn't get here but goes off where it is.
            if ((_missileTellIn -= delta) > 0f) return;
            _missileTellIn = MissileTells;
            if (Net.HasRemotePeers) MissileFlies.Send(this, (missile.Id, at, missile.Flight.Direction, missile.Flight.Boosts));
            return;
        }

        // Emptied before the damage, so that nothing the blast sets off still finds this missile
        // in flight.
        _missile = null;
        Explosions.ServerDamage(at, MissileRadius, MissileDamage, CreditProxy, Team.Players, out var kills, MissileEdge);
        CreditExplosiveKills(kills);
        MissileStrikes.Send(this, (missile.Id, at, kills));
    }

    private void ShowMissile(int id, Vector3 at, Vector3 way)
    {
        if (_missileView.Exists()) _missileView.Object.Destroy();
        // The toast below holds on to this view and not to the field, so it is outdated when this
        // missile is gone, even if another has come.
        var missile = _missileView = GuidedMissileView.Create(id, at, way, IsOwner, IsServer ? this : null);
        if (IsOwner && _combat.Exists()) (_uplink = Object.GetOrAdd<MissileUplink>()).Begin(this, _combat, id, at, way);
        else PlayerHud.Local.Live()?.ShowToast("GUIDED MISSILE INBOUND", outdated: () => !missile.Exists());
        RadioVoice.Say(RadioLine.AirSupportInbound);
    }

    private void ClearMissile()
    {
        // No blast and no message: this clears only the machine it runs on.
        _missile = null;
        if (_missileView.Exists()) _missileView.Object.Destroy();
        _uplink.Live()?.End();
    }
}
