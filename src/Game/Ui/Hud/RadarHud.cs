/*
 * Runs the radar from frame to frame. OnLateUpdate builds it when the player's display exists,
 * fades it with the phase of the wave, and on timers lets FindPeople and FindStations choose what
 * is shown; Draw then places those choices in each frame, and Jam lays the noise over them. Events
 * of shots and wounds write into _fireTimes, from which FindPeople works out how clearly an enemy
 * is seen. Draw sets _me, _sin and _cos first, because OnRadar, through which all marks are
 * placed, relies on them.
 */
namespace Quellor;

/// <summary>
/// The square map at the upper left, turned with the player: stations, teammates, and enemies who are near or gave themselves away.
/// The last few of a wave are always on it.
/// </summary>
[Order(late: 511)]
public sealed partial class RadarHud : Component
{
    private const int MaxEnemies = 48, MaxTail = 8, MaxAllies = 6;
    /// <summary>
    /// With this many enemies or fewer left in an active wave, distance and silence no longer hide
    /// them. MaxTail then limits the marks instead of MaxEnemies.
    /// </summary>
    private const int TailMax = 4;
    /// <summary>
    /// Metres by which the picture reaches past the play area on each side.
    /// </summary>
    private const float MapMargin = 30f;
    /// <summary>
    /// Seconds. ForgetAfter must stay above RadarRules.FireReveal, which is 2.5, or an enemy could
    /// be forgotten while his shot still shows him.
    /// </summary>
    private const float ContactEvery = 1f / 15f, StationEvery = 0.5f, ForgetEvery = 2f, ForgetAfter = 5f;
    private const float HeardWithin = 4f, FlashWithin = 2f;

    /// <summary>
    /// Clock.Time at which each enemy last gave himself away. A new shot overwrites the old time,
    /// and Forget clears out old entries and destroyed enemies.
    /// </summary>
    private readonly Dictionary<EnemyAI, float> _fireTimes = new(64);
    private readonly List<EnemyAI> _forgotten = new(16);
    /// <summary>
    /// Places as FindPeople last saw them, up to a fifteenth of a second old. Allies are kept as
    /// bodies instead, so their arrows follow them in every frame.
    /// </summary>
    private readonly (Vector3 Place, float Alpha, EnemyArchetype? Craft)[] _enemyAt = new (Vector3, float, EnemyArchetype?)[MaxEnemies];
    private readonly Combatant?[] _allyAt = new Combatant?[MaxAllies];
    private readonly Interactable?[] _stationAt = new Interactable?[3];
    private int _enemyCount, _allyCount;
    private float _contactTimer, _stationTimer, _forgetTimer;
    private Texture? _picture;
    private Vector3 _mapCentre, _me;
    private float _cos = 1f, _sin;
    private PlayerVitals? _boundVitals;

    /// <summary>A finger there, in pixels, means the map.</summary>
    public static bool Covers(Vector2 at) => PlayerHud.Local.Exists() && WaveHud.Radar.Live()?._root.Live() is { Object.Active: true } map && map.Contains(at);

    protected override void OnEnabled()
    {
        Ballistics.ServerShotResolved.Listen(this, OnServerShot);
        Ballistics.RemoteShotSeen.Listen(this, OnShotSeen);
    }

    protected override void OnDisabled()
    {
        Ballistics.ServerShotResolved.Forget(OnServerShot);
        Ballistics.RemoteShotSeen.Forget(OnShotSeen);
        // Lets go of the player's vitals too. When it is enabled again, the next OnLateUpdate
        // finds them different from null and listens anew.
        Bind(null);
    }

    protected override void OnDestroyed()
    {
        // The tree hangs under the column of the player's display, so it has to be destroyed by
        // hand. The picture belongs to this component; scan lines and noise are shared and stay.
        if (_root.Exists()) _root.Object.Destroy();
        _picture.Live()?.Destroy();
    }

    protected override void OnLateUpdate()
    {
        if (!_root.Exists())
        {
            // No display yet: it tries again in the next frame.
            if (PlayerHud.Local.Live() is not { } hud || !hud.Root.Exists()) return;
            Build(hud.Column);
            Photograph();
        }

        _root!.Position = new Vector2(HudCoreLayout.RadarHudX + HudEdges.ColumnLeft, HudCoreLayout.RadarHudY - HudEdges.Top);
        var player = PlayerCombat.Local.Live();
        // Asked in each frame, since the local player may be replaced; Bind returns at once when
        // nothing has changed.
        Bind(player?.Object.Get<PlayerVitals>());
        var director = WaveDirector.I.Live();
        var wanted = player?.health.Live() is { IsDead: false } && director is { IsSpawned: true, Phase: WavePhase.Intermission or WavePhase.Active or WavePhase.WaveComplete };
        // Takes 0.4 s from nothing to full, in unscaled time.
        _group.Alpha = Maths.MoveTowards(_group.Alpha, wanted ? 1f : 0f, 2.5f * Clock.UnscaledDelta);
        // While it fades out, it goes on drawing, so the marks don't freeze on a map that can
        // still be seen.
        if (player is null || director is null || (!wanted && _group.Alpha <= 0f)) return;
        if (IsDue(ref _contactTimer, ContactEvery)) FindPeople(player, director);
        if (IsDue(ref _stationTimer, StationEvery)) FindStations(player);
        if (IsDue(ref _forgetTimer, ForgetEvery)) Forget();
        Draw(player);
        Jam(player);
    }

    private static bool IsDue(ref float timer, float every)
    {
        // The timer is set back to the full interval without catching up, so a long frame causes
        // one call and not several. With frames of 0.025 s, 1/15 s falls to 0.042, 0.017 and
        // -0.008: due in every third.
        timer -= Clock.Delta;
        if (timer > 0f) return false;
        timer = every;
        return true;
    }

    private void Bind(PlayerVitals? vitals)
    {
        if (vitals == _boundVitals) return;
        // The old vitals are released before the field is overwritten; afterwards there would be
        // no way to reach them, and their wounds would still reveal enemies.
        if (_boundVitals.Exists()) _boundVitals.HurtFrom.Forget(OnHurt);
        _boundVitals = vitals;
        if (_boundVitals.Exists()) _boundVitals.HurtFrom.Listen(this, OnHurt);
    }

    private void OnServerShot(SceneObject? shooter, Team team, bool struck)
    {
        // A miss gives the shooter away as much as a hit.
        if (team == Team.Enemies && shooter.Live()?.Get<EnemyAI>() is { } enemy) _fireTimes[enemy] = Clock.Time;
    }

    /// <summary>Clients only see the flash. It may be far from the feet of whoever holds the gun.</summary>
    private void OnShotSeen(Vector3 muzzle) => Reveal(muzzle, FlashWithin, static enemy => enemy.Body.Live()?.MuzzlePosition ?? enemy.Transform.Position);

    /// <summary>
    /// How much it hurt doesn't matter, only where it came from.
    /// </summary>
    private void OnHurt(Vector3 source, float amount) => Reveal(source, HeardWithin, static enemy => enemy.Transform.Position);

    /// <summary>Whoever is there has given himself away.</summary>
    private void Reveal(Vector3 source, float within, Func<EnemyAI, Vector3> placeOf)
    {
        EnemyAI? nearest = null;
        // Squared, to compare without roots. It is both the limit and the best so far: within 4 m
        // it starts at 16, an enemy 3 m away lowers it to 9, and then only a closer one wins.
        var least = within * within;
        foreach (var enemy in EnemyAI.Alive)
        {
            var distance = Vector3.DistanceSquared(placeOf(enemy), source);
            if (distance < least) (nearest, least) = (enemy, distance);
        }

        // Nobody near enough: the shot reveals no one.
        if (nearest.Exists()) _fireTimes[nearest] = Clock.Time;
    }

    /// <summary>Takes long enough to be felt, so it is done in the first frame, which the loading screen still covers.</summary>
    private void Photograph()
    {
        _mapCentre = PlayArea.Centre;
        var (halfX, halfZ) = (PlayArea.HalfX + MapMargin, PlayArea.HalfZ + MapMargin);
        // A picture that is still there is used again when the tree has to be rebuilt.
        if (!_picture.Exists()) _picture = RadarBaker.Bake(_mapCentre, halfX, halfZ, PlayArea.HalfX, PlayArea.HalfZ, PlayArea.GroundY);
        (_map.Texture, _map.Enabled) = (_picture, _picture.Exists());
        _back.Color = _map.Enabled ? RadarBaker.Dark : Unmapped;
        // The same scale as in OnRadar, or the marks would drift off the picture. A half width of
        // 100 m becomes 130 with the margin, and the map 260 * 1.96, about 510 units wide.
        _map.Rect.SizeDelta = new Vector2(halfX, halfZ) * 2f * RadarRules.Scale;
    }

    private void FindPeople(PlayerCombat player, WaveDirector director)
    {
        var isTail = director is { Phase: WavePhase.Active, EnemiesRemaining: >= 1 and <= TailMax };
        var most = isTail ? MaxTail : MaxEnemies;
        _enemyCount = _allyCount = 0;
        foreach (var enemy in EnemyAI.Alive)
        {
            // Slots go by the order of EnemyAI.Alive. Enemies too faint to be seen take none.
            if (_enemyCount == most) break;
            if (enemy.Combatant.Live() is not { IsActive: true, Hidden.Value: false }) continue;
            // Steady fire renews the time at each look, so such an enemy stays visible until 2.5 s
            // after he stops.
            if (enemy.HeavyFiring || enemy.LaserOn) _fireTimes[enemy] = Clock.Time;
            var place = enemy.Transform.Position;
            // Who never fired gets the largest number, which leaves distance alone to decide.
            var since = _fireTimes.TryGetValue(enemy, out var at) ? Clock.Time - at : float.MaxValue;
            // At 30 m distance counts for nothing, but a shot 2 s ago still gives 2.5 - 2 = 0.5.
            // The three conditions before it skip that sum.
            var alpha = isTail || enemy.IsRevealed || enemy.Archetype?.Is(EnemyTraits.ComesFromAfar) == true ? 1f : RadarRules.Alpha(Maths.FlatDistance(place, player.Transform.Position), since);
            if (alpha > 0.01f) _enemyAt[_enemyCount++] = (place, alpha, enemy.Flies ? enemy.Archetype : null);
        }

        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive || body.Object == player.Object) continue;
            // When all slots are full, a human takes the last one, so that companions don't crowd
            // him out.
            if (_allyCount < MaxAllies) _allyAt[_allyCount++] = body;
            // Who comes back may find two teams here.
            else if (body.isHuman) _allyAt[^1] = body;
        }

        for (var i = 0; i < MaxEnemies; i++)
        {
            // Goes through all marks, not only those in use, so that those left from the last look
            // are switched off.
            _enemies[i].Object.SetActive(i < _enemyCount);
            if (i >= _enemyCount) continue;
            _enemies[i].Color = GameSettings.EnemyColor.WithAlpha(_enemyAt[i].Alpha);
            // Null is the plain dot; flying craft get a shape and a size of their own, from which
            // Draw also takes their distance to the rim.
            var (sign, size) = _enemyAt[i].Craft switch { null => (RadarBaker.Disc, 9f), { IsDrone: true } => (RadarBaker.Drone, 14f), _ => (RadarBaker.Gunship, 24f) };
            (_enemies[i].Sprite, _enemies[i].Rect.SizeDelta) = (sign, new Vector2(size));
        }

        for (var i = 0; i < MaxAllies; i++) _allies[i].Object.SetActive(i < _allyCount);
    }

    private void FindStations(PlayerCombat player)
    {
        for (var i = 0; i < StationKinds.Shelves.Length; i++)
        {
            // Slot and shelf share an index, so the icon chosen in Build fits whatever station is
            // found here.
            var best = StationKinds.Nearest(StationKinds.Shelves[i], player.Transform.Position);
            _stationAt[i] = best;
            _stations[i].Object.SetActive(best.Exists());
            if (best.Exists()) _stations[i].Color = best.IsOpen ? StationKinds.Marker.WithAlpha(0.9f) : StationKinds.Closed.WithAlpha(0.35f);
        }
    }

    private void Forget()
    {
        foreach (var (enemy, at) in _fireTimes)
            if (!enemy.Exists() || Clock.Time - at > ForgetAfter) _forgotten.Add(enemy);
        // The list is a field that is filled, used and emptied within this call, which saves
        // making a new one each time.
        foreach (var enemy in _forgotten) _fireTimes.Remove(enemy);
        _forgotten.Clear();
    }

    private void Draw(PlayerCombat player)
    {
        _me = player.Transform.Position;
        var eye = player.rig.Live()?.Transform ?? player.Transform;
        var ahead = eye.Forward.Flat();
        // Looking straight down, the view has no level direction left, but the top of the head
        // then points to where the player faces.
        if (ahead.LengthSquared() < 0.0001f) ahead = eye.Up.Flat();
        // 0 along +Z and 90 degrees along +X, which the compass calls N and E.
        var heading = MathF.Atan2(ahead.X, ahead.Z);
        (_sin, _cos) = MathF.SinCos(heading);
        heading *= Maths.RadiansToDegrees;
        _world.Rotation = heading;
        // Shifts the map the opposite way, so that the player's place lies on the pivot of _world.
        // Standing 10 m along +X from the centre moves it 19.6 units to the left before the turn.
        _map.Rect.Position = new Vector2(_mapCentre.X - _me.X, _mapCentre.Z - _me.Z) * RadarRules.Scale;
        NameCompass();
        _arrow.Color = _heading.Color = GameSettings.SelfColor;
        for (var i = 0; i < _compass.Length; i++)
        {
            var off = Maths.DeltaAngle(heading, i * 45f);
            // Units for each degree. At heading 90, E stands in the middle, NE 55 units to its
            // left, and N at 110, where CompassAlpha has already hidden it; letters vanish at 97
            // units, about 79 degrees.
            var aside = off * 1.225f;
            var (seen, ink) = (RadarRules.CompassAlpha(aside), i % 2 == 0 ? UiKit.Ink : UiKit.Dim);
            _compass[i].Enabled = seen > 0f;
            _compass[i].Color = ink.WithAlpha(ink.A * seen);
            _compass[i].Rect.Position = new Vector2(aside, 0f);
        }

        DrawStations();
        DrawCrates();
        for (var i = 0; i < _allyCount; i++)
            if (_allyAt[i].Live() is { } body) DrawAlly(_allies[i], body, heading);
        // Put moves the mark and tells whether it was held at the rim; those are drawn smaller.
        // The inset is half the mark's size, at least 5.
        for (var i = 0; i < _enemyCount; i++)
            _enemies[i].Rect.Scale = new Vector2(Put(_enemies[i], _enemyAt[i].Place, Math.Max(5f, _enemies[i].Rect.SizeDelta.X * 0.5f)) ? 0.8f : 1f);
    }

    private void DrawStations()
    {
        // Packs the stations that exist without gaps, since Spread would push real icons away from
        // empty places.
        Span<Vector2> at = stackalloc Vector2[_stations.Length];
        var count = 0;
        foreach (var station in _stationAt)
            if (station.Exists()) at[count++] = OnRadar(station.Transform.Position, RadarRules.IconInset, out _);
        RadarRules.Spread(at[..count]);
        // Counts again in the same order, so each icon gets back its own point: with slot 1 empty,
        // slot 2 reads at[1]. The count goes up only at the second read.
        count = 0;
        for (var i = 0; i < _stations.Length; i++)
            if (_stationAt[i].Exists()) (_stations[i].Rect.Position, _stations[i].Rect.Scale) = (at[count], new Vector2(RadarRules.Fit(at[count++])));
    }

    /// <summary>They swell while they fall.</summary>
    private void DrawCrates()
    {
        var shown = 0;
        foreach (var crate in CarePackage.Dropped)
        {
            // The first three unopened crates get marks. A mark isn't tied to a crate, so place
            // and scale are set anew in each frame.
            if (shown == _crates.Length) break;
            if (crate.Opened) continue;
            var mark = _crates[shown++];
            Put(mark, crate.Transform.Position, RadarRules.IconInset);
            mark.Rect.Scale = new Vector2(RadarRules.Fit(mark.Rect.Position) * (crate.Landed ? 1f : 0.8f + 0.2f * Math.Abs(MathF.Sin(6f * Clock.UnscaledTime))));
        }

        for (var i = 0; i < _crates.Length; i++) _crates[i].Object.SetActive(i < shown);
    }

    private void DrawAlly(UiImage arrow, Combatant body, float heading)
    {
        Put(arrow, body.Transform.Position, 8f);
        // Both yaws are measured alike, so an ally who looks the same way as the player points up.
        // With the player at 90 and the ally at 0, the arrow turns by 90 and points left.
        arrow.Rect.Rotation = heading - Look.YawOf(body.Transform.Forward);
        arrow.Color = body.IsDowned ? GameSettings.AllyDownedColor.WithAlpha(0.45f + 0.55f * Math.Abs(MathF.Sin(5f * Clock.UnscaledTime)))
            : body.isHuman ? GameSettings.CoopPartnerColor : GameSettings.CompanionColor;
    }

    /// <summary>True when it lies beyond the rim.</summary>
    private bool Put(UiImage mark, Vector3 place, float inset)
    {
        mark.Rect.Position = OnRadar(place, inset, out var isBeyond);
        return isBeyond;
    }

    private Vector2 OnRadar(Vector3 place, float inset, out bool isBeyond)
    {
        // Height is left out: someone a floor above is drawn at the same point.
        var (x, z) = (place.X - _me.X, place.Z - _me.Z);
        // Turns the offset by the heading, so that what lies ahead is up: at heading 90, a place
        // 10 m along +X comes out at (0, 19.6).
        var point = new Vector2(x * _cos - z * _sin, z * _cos + x * _sin) * RadarRules.Scale;
        // 60 m ahead is 117.8 units up. With an inset of 10 the strip leaves room for 80, so the
        // point is pulled back there and counts as beyond.
        isBeyond = RadarRules.Clamp(ref point, inset);
        return point;
    }
}
