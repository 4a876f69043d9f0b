/*
 * On the host, follows every living player each frame: a ground probe feeds that player's
 * FallTracker, FallRules turns the drop of a landing into damage, and whoever is lost to the void
 * is put back on remembered ground. Ten times a second a slower pass moves allies that aren't
 * human back up and, where enabled, kills enemies below catchY. Settings, void height and
 * reference point are worked out once, in the first update with a live session. A scene hook adds
 * a guard to match scenes that have none.
 */
namespace Quellor;

/// <summary>
/// Makes falls cost what they should, and brings back whoever drops out of the map. Works on the host.
/// Every map gets one when it loads, unless it has its own.
/// </summary>
[Order(update: 60)]
public sealed partial class FallGuard : Component
{
    private const float Tick = 0.1f;
    private const float CatchCooldown = 1.5f;
    private const float RespawnGrace = 2f;

    private readonly Dictionary<PlayerCombat, Track> _tracks = [];
    private bool _autoAdded;
    private bool _resolved;
    private bool _refOk;
    private Vector3 _reference;
    private float _next;

    public static FallGuard? I { get; private set; }

    /// <summary>Height under the map from which bodies are caught.</summary>
    public float catchY = -8f;

    /// <summary>Ends enemies that fell out of the map.</summary>
    public bool enemySafetyNet = true;

    public FallSettings Settings { get; set; } = FallRules.Default;

    private sealed class Track
    {
        public readonly FallTracker Tracker = new();
        /// <summary>
        /// Takeoff is the last ground touched, even at an edge; LastSafe also passed SafeFooting,
        /// so it is preferred for bringing somebody back.
        /// </summary>
        public Vector3? LastPos, Takeoff, LastSafe;
        public bool WasDead;

        /// <summary>He has been put back, and hasn't been seen above the void since.</summary>
        public bool Caught;

        public float QuietUntil, NextSafe;
    }

    protected override void OnEnabled() => I = this;

    protected override void OnDisabled()
    {
        // Only the registered guard clears the reference, so disabling another one leaves it
        // intact.
        if (ReferenceEquals(I, this)) I = null;
    }

    protected override void OnUpdate()
    {
        if (!Net.IsRunning || !Net.IsServer || GameSession.I.Live() is not { } session) return;
        if (!_resolved) Resolve(session);
        var isOver = session.IsDecided;
        foreach (var player in session.players)
        {
            if (!player.Exists() || player.health.Live() is not { } health) continue;
            if (!_tracks.TryGetValue(player, out var track)) _tracks[player] = track = new Track();
            TickPlayer(session, player, health, track, isOver);
        }

        if (Clock.Time < _next) return;
        _next = Clock.Time + Tick;
        if (enemySafetyNet) EndFallenEnemies();
        BringFriendsBack(session);
    }

    private void Resolve(GameSession session)
    {
        _resolved = true;
        Settings = FallRules.ForMap(MapCatalog.Current?.id);
        // A guard placed in the scene keeps its own catchY. An added one takes the map's voidY or,
        // when that is NaN, measures: lowest mesh vertex at -3 and depth 12 give -15.
        if (_autoAdded) catchY = float.IsNaN(Settings.voidY) ? AutoVoidY(Settings.voidDepth) : Settings.voidY;
        _refOk = ResolveReference(session, out _reference);
    }

    private void TickPlayer(GameSession session, PlayerCombat player, Health health, Track track, bool isOver)
    {
        var now = Clock.Time;
        if (health.IsDead)
        {
            track.Tracker.Reset();
            (track.LastPos, track.WasDead) = (null, true);
            return;
        }

        if (track.WasDead) (track.WasDead, track.QuietUntil) = (false, Math.Max(track.QuietUntil, now + RespawnGrace));
        // Neither void nor landing is checked while quiet, and the tracker stays reset, so a fall
        // counts again only after ground has been touched.
        if (isOver || now < track.QuietUntil)
        {
            track.Tracker.Reset();
            track.LastPos = null;
            return;
        }

        var feet = player.Transform.Position;
        var tracker = track.Tracker;
        // Must precede Step: this judges the air time gathered up to the last frame. By default,
        // more than 3.5 s in the air with at least 6 m fallen counts as void even above catchY.
        if (FallRules.IsVoid(feet.Y, catchY, tracker.Airborne, tracker.AirTime, Settings.maxAirTime, tracker.Fallen(feet.Y), Settings.voidMinFall))
        {
            CatchVoid(session, player, health, track);
            return;
        }

        track.Caught = false;
        var grounded = Probe(feet, out var groundY);
        var moved = track.LastPos is { } last ? Maths.FlatDistance(feet, last) : 0f;
        track.LastPos = feet;
        if (grounded) track.Takeoff = feet with { Y = groundY };
        // Step overwrites TakeoffY with the landing height, so the old one is read first.
        var takeoffY = tracker.TakeoffY;
        // With default settings a drop of 8 m costs (8 - 4) / (12 - 4) * 0.65 = 0.325 of full
        // health.
        if (tracker.Step(feet.Y, grounded, groundY, moved, Clock.Delta, out var drop) && drop >= FallRules.IgnoreBelow)
        {
            if (!FallRules.IsSameFloor(takeoffY, groundY) && FallRules.Classify(drop, Settings, health.max, out var hurt) == FallOutcome.Hurt)
                Hurt(health, feet with { Y = groundY }, hurt);
        }
        else if (grounded && health.IsAlive && now >= track.NextSafe)
        {
            track.NextSafe = now + Tick;
            // A failed check keeps the older spot.
            if (SafeFooting(feet, out var safe)) track.LastSafe = safe;
        }
    }

    private void CatchVoid(GameSession session, PlayerCombat player, Health health, Track track)
    {
        // Tries the last safe spot, then reachable ground around the takeoff, then the fallback.
        var target = track.LastSafe ?? (track.Takeoff is { } from && NearestReachable(from, NearRadius, float.PositiveInfinity, _refOk, _reference, out var spot) ? spot : Fallback(session));
        if (player.Object.Get<PlayerNet>() is { } net) net.ServerTeleport(target + Vector3.UnitY * 0.05f, Look.YawOf(player.Transform.Forward));
        else player.Transform.Position = target;
        track.Tracker.Reset();
        (track.LastPos, track.QuietUntil) = (null, Clock.Time + CatchCooldown);
        // On a slow line a guest falls on for a while, here and on his own screen. He pays once.
        if (!track.Caught) Hurt(health, target, FallRules.VoidHurt(Settings, health.max));
        // Set after the charge and cleared only once he is seen above the void, so repeated
        // catches in one fall cost nothing more.
        track.Caught = true;
    }

    private static void Hurt(Health health, Vector3 at, float hurt)
    {
        if (!health.IsAlive || health.Invulnerable) return;
        // One point of damage is rated first to learn the body's scaling. Hurt 65 at 40 health and
        // scale 0.5 gives 39 / 0.5 = 78, which scales back to 39 and leaves 1.
        var amount = FallRules.ApplyAmount(hurt, health.Current, health.WorthOf(FallInfo(at, 1f)));
        if (amount > 0f) health.ApplyDamage(FallInfo(at, amount));
    }

    private Vector3 Fallback(GameSession session) => _refOk ? _reference : session.playerSpawns.Length > 0 ? session.playerSpawns[0].Position : Vector3.Zero;

    private void EndFallenEnemies()
    {
        // Runs from the end, so an enemy that drops out of the list when killed doesn't shift
        // those still to come.
        foreach (var enemy in EnemyAI.Alive.Backwards())
        {
            if (enemy.Transform.Position.Y < catchY && enemy.Object.Get<Health>() is { IsDead: false } health) health.Kill(FallInfo(enemy.Transform.Position, 0f));
        }
    }

    private void BringFriendsBack(GameSession session)
    {
        foreach (var friend in Combatant.PlayerSide)
        {
            if (friend.isHuman || friend.Transform.Position.Y >= catchY) continue;
            var target = Fallback(session);
            // The agent is warped so that it stays on the mesh; the position is set directly only
            // without an agent or when both warps fail.
            if (friend.Object.Get<NavigationAgent>() is { } agent && (agent.Warp(target) || (Navigation.Sample(target, 4f, out var ground) && agent.Warp(ground)))) continue;
            friend.Transform.Position = target;
        }
    }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void HookScenes()
    {
        // Removing first keeps a single subscription if the hook runs again.
        Scenes.Loaded -= AddTo;
        Scenes.Loaded += AddTo;
    }

    private static void AddTo(Scene scene)
    {
        if (MapCatalog.ForScene(scene.Name) is null && Scenes.FindFirst<GameSession>(includeInactive: true) is null) return;
        if (Scenes.FindFirst<FallGuard>(includeInactive: true) is not null) return;
        new SceneObject("FallGuard (auto)").Add<FallGuard>(guard => (guard.enemySafetyNet, guard._autoAdded) = (false, true));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I = null;
        _groundMask = -1;
    }
}
