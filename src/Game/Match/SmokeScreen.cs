using System.Runtime.InteropServices;

namespace Quellor;

/// <summary>
/// A cloud that nobody sees through: every look asks it, whoever looks. It takes a moment to grow thick, and thins out at the end.
/// Each peer has its own; <see cref="Open"/> makes it for all.
/// </summary>
public sealed partial class SmokeScreen : StandingCloud
{
    public const float DefaultRadius = 4.6f, DefaultSeconds = 16f;

    /// <summary>Seconds until it is thick, and in which it goes.</summary>
    private const float Bloom = 1.2f, Thin = 3f;

    /// <summary>Metres that it reaches above and below its place.</summary>
    private const float Top = 3.4f, Foot = 0.3f;

    /// <summary>Share of the radius that hides, and the density from which it does.</summary>
    private const float Core = 0.85f, HidesFrom = 0.35f;

    /// <summary>Metres of smoke that hide whatever is behind them.</summary>
    private const float Opaque = 2f;

    private const float Dispersed = 0.9f;

    private static readonly Announcement<(int canister, Vector3 at, Metres radius, Seconds seconds, Seconds age)> Opened = new(SendTo.Everyone, it =>
    {
        Canister.Remove(it.canister);
        Create(it.at, it.radius, it.seconds, it.age);
    });

    private static readonly Announcement<(int id, Vector3 origin, Vector3 velocity)> Thrown = new(SendTo.Everyone, it => SmokeCanister.Create(it.id, it.origin, it.velocity));

    private static readonly List<SmokeScreen> Screens = new(8);

    /// <summary>The places and reaches of those that hide somebody now, side by side: every look goes through them.</summary>
    private static readonly List<(Vector3 Place, float Reach, SmokeScreen Screen)> Hiding = new(8);

    private float _age;
    private float _seconds;

    public static int Count => Screens.Count;

    /// <summary>Every one that stands, also while it is too thin to hide anybody.</summary>
    public static IReadOnlyList<SmokeScreen> Active => Screens;

    public float Radius { get; private set; }

    /// <summary>0 to 1.</summary>
    public float Density => Maths.Clamp01(Math.Min(_age / Bloom, (_seconds - _age) / Thin));

    /// <summary>Host: a can of it flies, for everybody.</summary>
    public static void Throw(Vector3 origin, Vector3 velocity) => Thrown.Send((EnemyAI.NextGrenadeId(), origin, velocity));

    /// <summary>Host: smoke for everybody.</summary>
    /// <param name="canister">What it comes from, which goes then.</param>
    public static void Open(Vector3 at, float radius = DefaultRadius, float seconds = DefaultSeconds, int canister = 0) => Opened.Send((canister, at, radius, seconds, 0f));

    /// <param name="age">Seconds that it has stood already.</param>
    public static SmokeScreen Create(Vector3 ground, float radius, float seconds, float age = 0f)
    {
        var cloud = new SceneObject("SmokeScreen");
        cloud.Transform.Position = ground;
        var screen = cloud.Add<SmokeScreen>(made => (made.Radius, made._seconds) = (Math.Max(1f, radius), Math.Max(3f, seconds)));
        if (age > 0f) screen.CatchUp(age, screen._body, screen._skirt, screen._crown);
        else AudioPlayer.Cue3D("Weapons/smoke__pop", Sfx.Land, ground + Vector3.UnitY * 0.3f, 0.85f, 0.6f, 45f, Dice.Effects.Range(0.94f, 1.05f));
        return screen;
    }

    /// <summary>Whether the smoke between two points hides one from the other.</summary>
    /// <param name="except">Somebody's own cover, which he sees out of.</param>
    public static bool Blocks(Vector3 from, Vector3 to, SmokeScreen? except = null)
    {
        if (Hiding.Count == 0) return false;
        var (smoke, way) = (0f, to - from);
        var across = way.X * way.X + way.Z * way.Z;
        foreach (ref readonly var cloud in CollectionsMarshal.AsSpan(Hiding))
        {
            // Most looks pass it by.
            var beside = (from.X - cloud.Place.X) * way.Z - (from.Z - cloud.Place.Z) * way.X;
            if (beside * beside > across * cloud.Reach * cloud.Reach || ReferenceEquals(cloud.Screen, except)) continue;
            smoke += Length(from, to, cloud.Place, cloud.Reach);
            if (smoke >= Opaque) return true;
        }

        return false;
    }

    /// <summary>Some smoke hangs within this distance on the ground.</summary>
    public static bool Near(Vector3 point, float distance)
    {
        foreach (var screen in Screens)
            if (screen.Density > 0f && (screen.Transform.Position - point).Flat().LengthSquared() < distance * distance) return true;
        return false;
    }

    /// <summary>Metres of the way between two points that lie in the upright cylinder around a place.</summary>
    internal static float Length(Vector3 from, Vector3 to, Vector3 place, float radius)
    {
        var (way, offset) = (to - from, from - place);
        // How far the nearest point on the way is, flat: mostly too far.
        var across = way.X * way.X + way.Z * way.Z;
        var along = offset.X * way.X + offset.Z * way.Z;
        var beside = offset.X * offset.X + offset.Z * offset.Z - radius * radius;
        var (enter, leave) = (0f, 1f);
        if (across > 1e-6f)
        {
            var depth = along * along - across * beside;
            if (depth <= 0f) return 0f;
            var half = MathF.Sqrt(depth);
            (enter, leave) = (Math.Max(0f, (-along - half) / across), Math.Min(1f, (-along + half) / across));
        }
        else if (beside > 0f)
        {
            return 0f;
        }

        if (Math.Abs(way.Y) < 1e-5f)
        {
            if (offset.Y is < -Foot or > Top) return 0f;
        }
        else
        {
            var (low, high) = ((-Foot - offset.Y) / way.Y, (Top - offset.Y) / way.Y);
            (enter, leave) = (Math.Max(enter, Math.Min(low, high)), Math.Min(leave, Math.Max(low, high)));
        }

        return leave > enter ? (leave - enter) * way.Length() : 0f;
    }

    /// <summary>A draught takes it away: from now on it hides nobody.</summary>
    /// <param name="seconds">How long one still sees it go.</param>
    public void Disperse(float seconds)
    {
        if (_age >= _seconds - Dispersed) return;
        _age = _seconds - Dispersed;
        Hide(0f);
        Hurry(Math.Clamp(4.5f / Math.Max(seconds, 0.2f), 1f, 6f));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Screens.Add(this);
        BuildLook();
    }

    protected override void OnUpdate() => Step(Clock.Delta);

    protected override void OnDestroyed()
    {
        Screens.Remove(this);
        Hide(0f);
    }

    protected override void ShowTo(ulong newcomer)
    {
        if (_age < _seconds) Opened.Send((0, Transform.Position, Radius, _seconds, _age), newcomer);
    }

    protected override void Step(float delta)
    {
        _age += delta;
        var density = Density;
        Hide(density < HidesFrom ? 0f : Radius * Core * (0.55f + 0.45f * density));
        StepLook();
        if (_age > _seconds + LastPuffs) Object.Destroy();
    }

    /// <param name="reach">Metres around its place that hide now; 0 while it is too thin.</param>
    private void Hide(float reach)
    {
        for (var i = Hiding.Count - 1; i >= 0; i--)
            if (ReferenceEquals(Hiding[i].Screen, this)) Hiding.RemoveAt(i);
        if (reach > 0f) Hiding.Add((Transform.Position, reach, this));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Screens.Clear();
        Hiding.Clear();
    }
}
