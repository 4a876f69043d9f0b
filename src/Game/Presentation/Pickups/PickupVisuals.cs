/*
 * Keeps one View for each box id that the host has announced, and animates, marks and claims them
 * in Tick. Spawn and Remove are called by the network handlers through Local; standing on a box
 * only sends a request, and the armour and the removal are the host's decision. A view put away
 * goes onto _spare and is used again by a later Spawn, which therefore has to reset all that
 * belongs to one box. Clear destroys both the shown and the spare ones.
 */
namespace Quellor;

/// <summary>
/// The boxes with armour as this peer sees them: each floats and turns, blinks before it goes, and is asked for when the local player who
/// needs it stands on it.
/// </summary>
public sealed class PickupVisuals
{
    /// <summary>Seconds after which a box blinks, and after which it is forgotten though the host has said nothing.</summary>
    private const float Blinks = 20f, Forgotten = 28f;

    /// <summary>Blinks a second, and the share of each that is lit.</summary>
    private const float BlinkRate = 4f, Lit = 0.6f;

    /// <summary>Metres: from where it is marked, and from where it is picked up.</summary>
    private const float MarkedWithin = 22f, Reach = 1.6f, ReachUp = 2f;

    /// <summary>
    /// Seconds between two requests for the same box. The host refuses without an answer, so the
    /// request is repeated while the player stands there.
    /// </summary>
    private const float ClaimEvery = 0.5f;
    private const float Float = 0.42f, Bob = 0.06f, MarkHeight = 1f;

    private static readonly Color ArmorColor = new(0.45f, 0.72f, 1f);

    private readonly Dictionary<int, View> _views = new(8);
    private readonly Stack<View> _spare = new(8);

    public PickupVisuals() => Local = this;

    public static PickupVisuals? Local { get; private set; }

    /// <summary>Where boxes are to be seen, and whether they are lit at the moment.</summary>
    public IEnumerable<(Vector3 Place, bool Lit)> Shown => _views.Values.Select(static view => (view.Place, view.Body.Object.ActiveSelf));

    /// <summary>
    /// Root is placed once and switches the whole box on or off. Body, its child, floats, turns and
    /// blinks; Glow hangs on Root beside it, so it is darkened by its intensity instead.
    /// </summary>
    private sealed class View(SceneObject root, Transform body, Light glow)
    {
        public readonly SceneObject Root = root;
        public readonly Transform Body = body;
        public readonly Light Glow = glow;
        public Vector3 Place;
        public float Born, LastClaim;
        public bool ToldFull;
    }

    public void Spawn(int id, Vector3 place)
    {
        // A box announced twice keeps its view and its age.
        if (_views.ContainsKey(id)) return;
        // A spare is taken only if its scene object still exists. LastClaim then starts at -9, far
        // enough back that the first request is not held up by ClaimEvery.
        var view = _spare.Count > 0 && _spare.Peek().Root.Exists() ? _spare.Pop() : Make();
        (view.Place, view.Born, view.LastClaim, view.ToldFull) = (place, Clock.Time, -9f, false);
        view.Root.Transform.Position = place;
        view.Root.SetActive(true);
        _views[id] = view;
    }

    public void Remove(int id, ulong taker)
    {
        // Read before PutAway takes the view out; null for an unknown id, and then no sound is
        // played in the world.
        var at = _views.GetValueOrDefault(id)?.Place;
        PutAway(id);
        if (taker == PickupServer.NoTaker) return;
        if (taker != Net.LocalClientId)
        {
            if (at is { } place) AudioPlayer.Cue3D("Foley/pickup__armor", Sfx.Pickup, place + Vector3.UnitY * Float, 0.5f, 1f, 25f);
            return;
        }

        PlayerCombat.Local.Live()?.ShowToast($"+{PickupServer.Amount:0} ARMOR");
        // Cue2D tells whether it played; if not, a magazine sound stands in.
        if (!AudioPlayer.Cue2D("Foley/pickup__armor", Sfx.Pickup, 0.6f, 1f)) AudioPlayer.Play2D(Sfx.MagIn, 0.35f, 1.15f);
    }

    public void Tick(WorldMarkers markers)
    {
        // PutAway removes entries during this loop. A .NET dictionary permits that, but not
        // adding, so nothing called from here may spawn a box.
        foreach (var (id, view) in _views)
        {
            var age = Clock.Time - view.Born;
            // Forgotten, at 28 s, lies behind the 25 s after which the host removes a box, so it
            // matters only when that message never came.
            if (!view.Root.Exists() || age > Forgotten)
            {
                PutAway(id);
                continue;
            }

            Move(id, view, age);
            // Without a living local player the boxes still move and age; only marks and requests
            // are left out.
            if (PlayerCombat.Local.Live() is not { } player) continue;
            var way = player.Transform.Position - view.Place;
            var distance = way.Flat().Length();
            if (distance <= MarkedWithin) markers.Add(view.Place + Vector3.UnitY * MarkHeight, ArmorColor, "ARMOR", keepInView: false, 0.75f);
            if (distance <= Reach && Math.Abs(way.Y) <= ReachUp && player.health.Live() is { IsAlive: true } health) Ask(id, view, player, health);
        }
    }

    /// <summary>A new match, or none any more.</summary>
    public void Clear()
    {
        foreach (var view in _views.Values.Concat(_spare))
            if (view.Root.Exists()) view.Root.Destroy();
        _views.Clear();
        _spare.Clear();
    }

    private static void Move(int id, View view, float age)
    {
        var now = Clock.Time;
        // The id shifts the phase, so boxes side by side don't move in step. The height swings
        // between 0.36 and 0.48 m.
        view.Body.LocalPosition = Vector3.UnitY * (Float + Bob * MathF.Sin(2.6f * now + id));
        view.Body.LocalRotation = Look.Yaw(70f * now + 37f * id) * Look.Euler(12f, 0f);
        // From 20 s on, each quarter of a second is lit for 0.15 s and dark for 0.1 s.
        var lit = age < Blinks || now * BlinkRate % 1f < Lit;
        if (view.Body.Object.ActiveSelf != lit) view.Body.Object.SetActive(lit);
        view.Glow.Intensity = lit ? 1.15f + 0.45f * MathF.Sin(4f * now + id) : 0f;
    }

    private static void Ask(int id, View view, PlayerCombat player, Health health)
    {
        // The same limit as the host's: with a cap of 100, armour below 99.5 is worth a request,
        // and from there on the box is refused.
        if (health.Armor < PrestigeHooks.ArmorCap(player) - PickupServer.Spare)
        {
            if (Clock.Time - view.LastClaim < ClaimEvery) return;
            view.LastClaim = Clock.Time;
            PresentationNet.Claim(id);
        }
        else if (!view.ToldFull)
        {
            // Told once for each box, not in every frame spent on it.
            view.ToldFull = true;
            player.ShowToast("ARMOR FULL");
        }
    }

    private static View Make()
    {
        var root = new SceneObject("ArmorBox");
        var body = new SceneObject("Body", root.Transform).Transform;
        // Without the template the box has no body, but its glow and its claim still work.
        Templates.Find("ArmorBox")?.Spawn(body.Position, body.Rotation, body);
        var glow = new SceneObject("Glow", root.Transform).Add<Light>(light => (light.Color, light.Range) = (ArmorColor, 2.6f));
        glow.Transform.LocalPosition = Vector3.UnitY * 0.6f;
        return new View(root, body, glow);
    }

    private void PutAway(int id)
    {
        // A view whose scene object is gone is dropped from the table but not kept as a spare.
        if (!_views.Remove(id, out var view) || !view.Root.Exists()) return;
        view.Root.SetActive(false);
        _spare.Push(view);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
