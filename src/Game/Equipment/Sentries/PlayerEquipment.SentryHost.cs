namespace Quellor;

// The host's side of sentries: who may set one up and where, what they do, and what their owner may ask of them.
public sealed partial class PlayerEquipment
{
    /// <summary>Metres from which a sentry can be picked up, as the host sees it.</summary>
    private const float PickUpReach = 3.5f;

    private const float TellEvery = 0.1f, TellAnyway = 2f;

    /// <summary>Seconds after which the sentry of somebody who is down stands where it stood.</summary>
    private const float DownTooLong = 2f;

    /// <summary>Metres that a sentry comes down when what it stood on breaks.</summary>
    private const float DeepestFall = 4f;

    /// <summary>Metres by which a sentry moves aside at most, and from one to the next at least.</summary>
    private const float FarthestAside = 3f, LeastApart = 0.6f;

    private const float SentryBlastRadius = 5f, SentryBlastDamage = 105f, SentryBlastRim = 0.25f, SentryArms = 3f;

    private static readonly RemoteCall<PlayerEquipment, (Vector3 at, Degrees yaw, bool grenade)> PlaceSentry =
        new(SendTo.Host, (gear, placed) => gear.ServerPlaceSentry(placed.at, placed.yaw, placed.grenade));

    private static readonly RemoteCall<PlayerEquipment, (bool grenade, bool tooMany)> SentryRefund = new(SendTo.Owner, (gear, back) => gear.TakeSentryBack(back.grenade, back.tooMany));
    private static readonly RemoteCall<PlayerEquipment, int> PickUpSentry = new(SendTo.Host, (gear, id) => gear.ServerPickUp(id));
    private static readonly RemoteCall<PlayerEquipment, int> SentryPicked = new(SendTo.Everyone, (gear, id) => gear.ShowPicked(id));

    /// <summary>With a place that has no spot, it goes back to where it stood, if it must be put down at all.</summary>
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Degrees yaw, bool hasSpot, bool must)> PutSentryDown =
        new(SendTo.Host, (gear, down) => gear.ServerPutDown(down.id, down.at, down.yaw, down.hasSpot, down.must));

    /// <summary>What the owner asked for can't be done.</summary>
    private static readonly RemoteCall<PlayerEquipment, int> SentryStays = new(SendTo.Owner, (gear, id) => gear._carry.Refused(id));

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 origin, Vector3 velocity, int sentry)> SentryLaunched =
        new(SendTo.Everyone, (gear, shot) => gear.FlySentryGrenade(shot.id, shot.origin, shot.velocity, shot.sentry));

    /// <summary>In the order in which they were set up.</summary>
    private readonly List<Sentry> _sentries = new(SentryLimit);

    private float _ownerDownSince = -1f;

    private static int TeamSentries => CountOf(static gear => gear._sentries.Count);

    internal void ServerSentryGrenade(SentryView from, Vector3 velocity) => SentryLaunched.Send(this, (++_lastId, from.MuzzlePosition, velocity, from.SentryId));

    private void ServerPlaceSentry(Vector3 at, float yaw, bool grenade)
    {
        var kind = grenade ? SupportKind.GrenadeSentry : SupportKind.Sentry;
        var may = float.IsFinite(yaw) && MayCall(kind, at, Vector3.Zero);
        if (!may || !TeamGearRules.MayPlace(Players, TeamSentries, _sentries.Count, TeamGearRules.TeamSentries))
        {
            if (may) ServerStock(kind);
            // A guest who has lost it on the way, as the dead do, can't have it back.
            if (!IsGuest || _bought.Contains(kind)) SentryRefund.Send(this, (grenade, tooMany: may));
            return;
        }

        while (_sentries.Count >= SentryRoom || TeamGearRules.ReplacesOwn(Players, TeamSentries, _sentries.Count, TeamGearRules.TeamSentries))
        {
            if (ReplacedSentry.Live() is not { } weakest) break;
            _sentries.RemoveAll(sentry => sentry.View == weakest);
            SentryGone.Send(this, (weakest.SentryId, false));
        }

        // A guest doesn't see yet what a comrade has just set up there, or called for.
        if (!IsRoomForSentry(at)) FindRoomBeside(at, out at);
        var id = ++_lastId;
        SentryStands.Send(this, (id, at, yaw, grenade, false, (int)SentryView.MaxHealth));
        var view = FindSentry(id)!;
        _sentries.Add(grenade ? new GrenadeSentry(this, view) : new GunSentry(this, view));
        view.Health.Died.Listen(this, _ => ServerSentryDestroyed(id));
    }

    /// <summary>The one that makes room for another: the weakest that stands.</summary>
    private SentryView? ReplacedSentry
    {
        get
        {
            Span<SentryArmorRules.Choice> choices = stackalloc SentryArmorRules.Choice[_sentryViews.Count];
            for (var i = 0; i < choices.Length; i++) choices[i] = new(_sentryViews[i].Carried, _sentryViews[i].Armored, _sentryViews[i].Fraction);
            return SentryArmorRules.ReplaceIndex(choices) is >= 0 and var index ? _sentryViews[index] : null;
        }
    }

    private void ServerTickSentries(float delta)
    {
        if (_sentries.Count == 0) return;
        // The last film is told where they may stand.
        if (GameSession.I.Live() is { IsGameOver: true } || WaveDirector.I.Live() is { Extracted: true })
        {
            for (; _sentries.Count > 0; _sentries.RemoveAt(_sentries.Count - 1)) SentryGone.Send(this, (_sentries[^1].View.SentryId, false));
            return;
        }

        _ownerDownSince = Health is not { IsAlive: false } ? -1f : _ownerDownSince < 0f ? Clock.Time : _ownerDownSince;
        // From the last: a shot may end another one.
        for (var i = _sentries.Count - 1; i >= 0; i--)
        {
            if (i >= _sentries.Count) continue;
            var sentry = _sentries[i];
            sentry.Tick(delta);
            // Its own shot may have set off a charge beside it.
            if (sentry.View.Health.IsDead) continue;
            if (sentry.View.Carried && _ownerDownSince >= 0f && Clock.Time - _ownerDownSince > DownTooLong) PutBack(sentry);
            else if (!sentry.View.Carried && (LostItsGround(sentry.Place.At, out var ground) || StandsAside(sentry.Place.At, out ground))) PutDown(sentry, ground, sentry.Place.Yaw);
            else if (!sentry.View.Carried && Net.HasRemotePeers) Tell(sentry);
        }
    }

    /// <summary>Crates break, and a sentry that stood on them comes down.</summary>
    private static bool LostItsGround(Vector3 at, out Vector3 ground)
    {
        var below = Physics.Ray(at + Vector3.UnitY * FootBelow, -Vector3.UnitY, DeepestFall, Combatant.EnvMask, out var hit);
        ground = hit.Point;
        return below && hit.Distance > 2f * FootBelow;
    }

    /// <summary>Whoever knows where the helicopter will fetch the squad sets one up there before it is called: that one moves aside.</summary>
    private static bool StandsAside(Vector3 at, out Vector3 beside)
    {
        beside = at;
        return ExtractionHelicopter.Needs(at) && FindRoomBeside(at, out beside);
    }

    /// <param name="beside">The same place when there is none.</param>
    private static bool FindRoomBeside(Vector3 at, out Vector3 beside)
    {
        beside = at;
        for (var away = 1f; away <= FarthestAside; away += 0.5f)
            for (var turn = 0f; turn < 360f; turn += 45f)
            {
                var above = at + Look.Yaw(turn).Forward() * away + Vector3.UnitY;
                if (Physics.Line(at + Vector3.UnitY, above, Combatant.EnvMask) || !Physics.Ray(above, -Vector3.UnitY, 2f, Combatant.EnvMask, out var ground) || !IsRoomForSentry(ground.Point)) continue;
                beside = ground.Point;
                return true;
            }

        return false;
    }

    private void Tell(Sentry sentry)
    {
        var (news, since) = (sentry.News, Clock.Time - sentry.ToldAt);
        if (since < TellEvery || (since < TellAnyway && news.Like(sentry.Told))) return;
        (sentry.Told, sentry.ToldAt) = (news, Clock.Time);
        SentryState.Send(this, news);
    }

    private void ServerSentryDestroyed(int id)
    {
        if (_sentries.RemoveAll(sentry => sentry.View.SentryId == id) > 0) SentryGone.Send(this, (id, true));
    }

    private Sentry? HostSentry(int id) => _sentries.Find(sentry => sentry.View.SentryId == id);

    private void ServerPickUp(int id)
    {
        if (HostSentry(id) is { View.Health.IsAlive: true } sentry && !_sentries.Exists(static one => one.View.Carried) && Health is null or { IsAlive: true }
            && Maths.FlatDistance(sentry.Place.At, PlaceBeside(Object, sentry.Place.At)) <= PickUpReach && GameSession.I.Live() is not { IsGameOver: true })
        {
            sentry.PickedUp();
            SentryPicked.Send(this, id);
        }
        else
        {
            SentryStays.Send(this, id);
        }
    }

    private void ServerPutDown(int id, Vector3 at, float yaw, bool hasSpot, bool must)
    {
        if (HostSentry(id) is not { View.Carried: true } sentry) return;
        if (hasSpot && float.IsFinite(yaw) && Maths.IsFinite(at) && IsInReach(at) && IsRoomForSentry(at)) PutDown(sentry, at, yaw);
        else if (must) PutBack(sentry);
        else SentryStays.Send(this, id);
    }

    /// <summary>Where it stood, or beside it: a comrade may have set up his own there meanwhile.</summary>
    private void PutBack(Sentry sentry)
    {
        var at = sentry.Place.At;
        if (SentryView.Crowded(at, LeastApart)) FindRoomBeside(at, out at);
        PutDown(sentry, at, sentry.Place.Yaw);
    }

    private void PutDown(Sentry sentry, Vector3 at, float yaw)
    {
        sentry.SetDown(at, yaw);
        ShowSentryTo(sentry, only: null);
    }

    private void ShowSentryTo(Sentry sentry, ulong? only)
    {
        var view = sentry.View;
        SentryStands.Send(this, (view.SentryId, sentry.Place.At, sentry.Place.Yaw, view.Grenade, view.Armored, (int)MathF.Ceiling(view.Health.Current)), only);
        if (only is not null && view.Carried) SentryPicked.Send(this, view.SentryId, only);
    }

    private static bool IsRoomForSentry(Vector3 at) =>
        Physics.Ray(at + Vector3.UnitY * 0.6f, -Vector3.UnitY, 1.3f, Combatant.EnvMask, out var ground) && ground.Normal.Y > SentrySlope
        && !Physics.CheckSphere(ground.Point + Vector3.UnitY * SentryView.PivotHeight, 0.2f, Combatant.ShownMask) && !SentryView.Crowded(at, LeastApart) && !CarePackage.Crowded(at, 1f) && !ExtractionHelicopter.Needs(at);

    private void ShowPicked(int id)
    {
        if (FindSentry(id) is not { } view) return;
        view.PickUp();
        if (IsOwner) _carry.Begin(view);
    }

    private void TakeSentryBack(bool grenade, bool tooMany)
    {
        _sentryDueBy = -1f;
        if (Health is { IsDead: true }) return;
        if (grenade) AddGrenadeSentry();
        else AddSentries(1);
        if (_combat.Exists()) Deny(tooMany ? TeamGearRules.LimitToast(sentry: true) : "Can't deploy the sentry here");
    }

    private void FlySentryGrenade(int id, Vector3 origin, Vector3 velocity, int sentry)
    {
        foreach (var (old, gone) in _launched)
            if (!gone.Exists()) _launched.Remove(old);
        _launched[id] = LauncherGrenade.Spawn(id, Transform, origin, velocity, origin, IsServer ? ServerSentryBurst : null, IsServer ? ServerSentryDud : null, SentryArms);
        // Its owner has to hear that it works.
        ShowLaunch(origin, velocity, IsOwner ? 0.8f : 0.44f, pitch: 0.95f);
        FindSentry(sentry)?.KickBarrel();
    }

    private void ServerSentryBurst(LaunchedRound grenade, Vector3 at)
    {
        if (!IsSpawned) return;
        Explosions.ServerDamage(at, SentryBlastRadius, SentryBlastDamage * PrestigeHooks.SentryDamageScale(this), SentryProxy, Team.Players, out var kills, SentryBlastRim);
        CreditExplosiveKills(kills);
        LauncherBurst.Send(this, (grenade.RoundId, at));
    }

    private void ServerSentryDud(LauncherGrenade grenade, Health struck, Vector3 at)
    {
        if (ServerDudKills(grenade, struck, at, bySentry: true)) CreditExplosiveKills(1);
    }
}
