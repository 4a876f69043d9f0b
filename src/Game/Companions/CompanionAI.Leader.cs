namespace Quellor;

// The player whom he follows: where he is, how he moves, and whether he can be seen.
public sealed partial class CompanionAI
{
    /// <summary>The client of somebody whom nobody leads.</summary>
    public const ulong NoLeader = ulong.MaxValue;

    private const float CampsAfter = 6f;

    /// <summary>Degrees a second from which on he turns to somebody else, and how far he may have to turn yet.</summary>
    private const float Swings = 90f, WidestSwing = 150f;

    private PlayerCombat? _leader, _guide;
    private Vector3 _leaderWas, _leaderVelocity;
    private float _leaderSampled = -99f, _leaderStillSince, _leaderDistance;
    private bool _leaderSeen = true;
    private float _leaderShotTime = -99f;
    private Vector3 _leaderShotWay;

    /// <summary>Where he looked at the last thought, and where he fires now or in a moment.</summary>
    private Vector3 _leaderFaced = Vector3.UnitZ, _leaderAim = Vector3.UnitZ;

    /// <summary>Known on the host.</summary>
    [Live]
    public PlayerCombat? Leader => _leader.Live();

    /// <summary>Host: the partner who brought him has left. He may go home with the next wave.</summary>
    internal bool IsLeftBehind { get; set; }

    /// <summary>With whom he goes: his leader, and while that one is dead whoever still lives.</summary>
    [Live]
    private PlayerCombat? Guide => _guide.Live() ?? Leader;

    private bool HasLeader => Guide is { } leader && leader.health.Live() is { IsDead: false };

    private bool LeaderDowned => Guide?.health.Live() is { IsDowned: true };

    /// <summary>He is there and on his feet.</summary>
    private bool LeaderStands => Guide?.health.Live() is { IsAlive: true };

    private Vector3 LeaderPlace => Guide?.Transform.Position ?? Place;

    private Vector3 LeaderForward => (Guide?.Transform.Forward ?? Transform.Forward).Flat().Direction(Vector3.UnitZ);

    internal bool IsBeforeLeader(Vector3 place) => Look.Angle(LeaderForward, (place - LeaderPlace).Flat()) <= 70f;

    private float LeaderSpeed => _leaderVelocity.Flat().Length();

    private bool LeaderCamps => Clock.Time - _leaderStillSince > CampsAfter;

    /// <summary>Host: the first companion of a player, in the order of the squad.</summary>
    public static CompanionAI? For(PlayerCombat? leader) => leader.Exists() ? All.Find(one => one.IsSpawned && !one.IsTeam && one._leader == leader) : null;

    /// <summary>Host: all whom a player leads, in the order of the squad.</summary>
    public static List<CompanionAI> SquadOf(PlayerCombat leader) => All.FindAll(one => one.IsSpawned && !one.IsTeam && one._leader == leader);

    /// <summary>Host: this place, or the first one that is free if somebody of the squad has it.</summary>
    internal static int FreePlace(List<CompanionAI> squad, int place)
    {
        for (var next = 0; squad.Exists(one => one.SquadSlot == place); next++) place = next;
        return place;
    }

    /// <summary>The player at this machine leads somebody.</summary>
    public static bool FollowLocal
    {
        get
        {
            foreach (var one in All)
                if (!one.IsTeam && one.IsLedBy(PlayerCombat.Local)) return true;
            return false;
        }
    }

    /// <summary>On every peer: somebody whom this player leads lives to hear him.</summary>
    /// <param name="standing">Who lies on the ground doesn't count.</param>
    public static bool IsHeardFrom(PlayerCombat leader, bool standing = false)
    {
        foreach (var one in All)
            if (!one.IsTeam && one.IsLedBy(leader) && (standing ? one.Health.IsAlive : !one.Health.IsDead)) return true;
        return false;
    }

    /// <summary>On every peer.</summary>
    public bool IsLedBy(PlayerCombat? player) => IsSpawned && player.Exists() && LeaderClientId == ClientIdOf(player);

    /// <summary>How many this client leads, on every peer.</summary>
    public static int CountOf(ulong client)
    {
        var count = 0;
        foreach (var one in All)
            if (one.IsSpawned && one.LeaderClientId == client) count++;
        return count;
    }

    private ulong ShownLeader => IsTeam ? NoLeader : ClientIdOf(Leader);

    internal static ulong ClientIdOf(PlayerCombat? player) => player.Exists() ? player.Object.Get<NetworkObject>()?.OwnerId ?? 0 : NoLeader;

    internal void SetLeader(PlayerCombat? leader)
    {
        _leader = leader;
        _leaderWas = LeaderPlace;
        if (IsSpawned) _leaderId.Value = ShownLeader;
    }

    /// <summary>Whoever has lost his leader goes with the next one, also when he is down. Soldiers of a team choose anew now and then.</summary>
    private void FindLeader()
    {
        var next = _hired.Live() is { } soldier ? soldier.ChooseLeader(Leader) : Leader ?? PlayerCombat.Local.Live() ?? GameSession.I.Live()?.players.Find(static player => player.Exists());
        if (next != Leader)
        {
            // What the last one wanted of him has gone with that one.
            (_order, _regroups, _focus) = (CompanionCommand.Follow, false, null);
            if (!IsTeam) _slot.Value = (byte)FreePlace(SquadOf(next!), SquadSlot);
            SetLeader(next);
            if (!IsTeam)
            {
                IsLeftBehind = true;
                ServerRefreshPrestige();
            }
        }

        _guide = Leader?.health.Live() is { IsDead: true } ? NearestLiving() : null;
    }

    private PlayerCombat? NearestLiving()
    {
        var (nearest, least) = ((PlayerCombat?)null, float.MaxValue);
        foreach (var player in GameSession.I.Live()?.players ?? [])
        {
            if (!player.Exists() || player.health.Live() is not { IsDead: false } || Vector3.Distance(player.Transform.Position, Place) >= least) continue;
            (nearest, least) = (player, Vector3.Distance(player.Transform.Position, Place));
        }

        return nearest;
    }

    /// <summary>Two players may have brought the same one along: then one's own has the plain name.</summary>
    private static void GiveNames()
    {
        foreach (var one in All)
        {
            if (one.IsTeam) continue;
            var number = 1;
            foreach (var other in All)
                if (!other.IsTeam && other.kind == one.kind && other.Seniority.CompareTo(one.Seniority) < 0) number++;
            one.Combatant.callsign = number == 1 ? one.Def.displayName : $"{one.Def.displayName} {number}";
        }
    }

    private static void OnLeaderChanged(ulong before, ulong now) => GiveNames();

    private (bool IsOthers, ulong Number) Seniority => (LeaderClientId != Net.LocalClientId, ObjectId);

    private void WatchLeader()
    {
        var now = Clock.Time;
        if (!HasLeader)
        {
            (_leaderDistance, _leaderVelocity, _leaderSeen, _leaderStillSince) = (0f, Vector3.Zero, true, now);
            return;
        }

        var passed = now - _leaderSampled;
        if (passed > 0.01f)
        {
            _leaderAim = FindLeaderAim(passed);
            _leaderVelocity = passed > 1f ? Vector3.Zero : Vector3.Lerp(_leaderVelocity, (LeaderPlace - _leaderWas) / passed, 0.5f);
            (_leaderWas, _leaderSampled) = (LeaderPlace, now);
        }

        _leaderDistance = Vector3.Distance(Place, LeaderPlace);
        if (LeaderSpeed > 0.6f || LeaderDowned) _leaderStillSince = now;
        _leaderSeen = Combatant.CanSee(Eye, LeaderChest);
    }

    /// <summary>Whoever swings around has the nearest enemy on that side in mind. To step aside from where he looks on the way there would lead into his shots.</summary>
    private Vector3 FindLeaderAim(float passed)
    {
        var (forward, turn) = (LeaderForward, Maths.DeltaAngle(Look.YawOf(_leaderFaced), Look.YawOf(LeaderForward)));
        _leaderFaced = forward;
        if (Math.Abs(turn) < Swings * passed) return forward;
        var (aim, nearest) = (forward, float.MaxValue);
        foreach (var track in _tracks)
        {
            var way = (track.At - LeaderPlace).Flat();
            var left = Maths.DeltaAngle(Look.YawOf(forward), Look.YawOf(way)) * Math.Sign(turn);
            if (!track.KnownWithin(RecentWithin) || left is < 0f or > WidestSwing || way.Length() >= nearest) continue;
            (aim, nearest) = (way.Direction(), way.Length());
        }

        return aim;
    }

    private Vector3 LeaderChest => Guide?.Object.Get<Combatant>()?.ChestPoint ?? LeaderPlace + Vector3.UnitY * 1.25f;

    private Vector3 LeaderEye => Guide?.Object.Get<Combatant>()?.EyePoint ?? LeaderPlace + Vector3.UnitY * 1.6f;

    /// <summary>Somebody there would stand in front of the leader's gun. Through a floor nobody fires.</summary>
    private bool IsInLeadersAim(Vector3 point) => LeaderStands && (_leaderSeen || Math.Abs(point.Y - LeaderPlace.Y) <= Storey) && SquadRules.InAimCone(_leaderAim, point - LeaderPlace);

    private void HearLeader(PlayerCombat player)
    {
        if (player != Guide) return;
        _leaderShotTime = Clock.Time;
        // Only his own game moves the eyes of a client.
        _leaderShotWay = player == PlayerCombat.Local && player.rig.Live() is { } rig ? rig.AimForward : player.Transform.Forward;
    }
}
