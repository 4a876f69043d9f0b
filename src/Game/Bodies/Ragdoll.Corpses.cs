namespace Quellor;

// How many of the dead stay, and how they go: the oldest that nobody looks at sink into the ground.
public sealed partial class Ragdoll
{
    /// <summary>As many more than wanted may stay while somebody looks at them.</summary>
    private const int Overflow = 8;

    /// <summary>Metres from which nobody sees one go.</summary>
    private const float Far = 30f;

    private const float OldestAge = 180f;
    private const float SinkTime = 1.4f;
    private const float HousekeepEvery = 0.25f;

    /// <summary>The oldest first.</summary>
    private static readonly List<Ragdoll> Corpses = [];

    private static float _nextHousekeep;

    private float _scale = 1f;
    private float _sinkAt = float.MaxValue;
    private float _sinkDepth;
    private Vector3? _sinkFrom;

    /// <summary>How many of the dead are shown, as the player has set it.</summary>
    public static int CorpseCap => Math.Max(1, GameSettings.Bodies);

    /// <summary>All that lie about or sink.</summary>
    public static int CorpseCount => Corpses.Count;

    /// <summary>It is on its way out.</summary>
    public bool Retiring => _sinkAt < float.MaxValue;

    /// <summary>Has a body that was posed by hand counted and cleared away like all others.</summary>
    /// <param name="center">Where it lies; null for the root.</param>
    public static Ragdoll? AdoptStatic(Transform? root, Transform? center, float sinkDepth) => !root.Exists() ? null : root.Object.Add<Ragdoll>(made =>
    {
        made.Frozen = made._headPosed = true;
        made.Register(center ?? root, Math.Max(root.Scale.Y, 0.1f), sinkDepth);
    });

    /// <summary>Lets it sink now, with whoever lies on it.</summary>
    public void Retire()
    {
        _sinkAt = Math.Min(_sinkAt, Clock.Time);
        foreach (var other in Corpses)
            if (other.Counts && other.LiesOn(this)) other.Retire();
    }

    private void Register(Transform anchor, float scale, float sinkDepth)
    {
        (_anchor, _scale, _born, _thrown) = (anchor, scale, Clock.Time, Clock.Time);
        _sinkDepth = sinkDepth > 0f ? sinkDepth : 0.6f * scale;
        Corpses.Add(this);
        _nextHousekeep = 0f;
    }

    private void Sink()
    {
        Freeze();
        _sinkFrom ??= Transform.Position;
        var part = (Clock.Time - _sinkAt) / SinkTime;
        Transform.Position = _sinkFrom.Value - Vector3.UnitY * Maths.SmoothStep(0f, _sinkDepth, part);
        if (part >= 1f) Object.Destroy();
    }

    /// <summary>Every corpse calls it; it does its work four times a second.</summary>
    private static void Housekeep()
    {
        if (Clock.Time < _nextHousekeep) return;
        _nextHousekeep = Clock.Time + HousekeepEvery;
        var count = 0;
        foreach (var corpse in Corpses)
        {
            if (!corpse.Counts) continue;
            if (Clock.Time - corpse._born > OldestAge && !corpse.CarriesSomebody) corpse.Retire();
            else count++;
        }

        var eyes = Camera.Main;
        if (eyes is not null) RetireOldest(ref count, CorpseCap, eyes);
        RetireOldest(ref count, eyes is null ? CorpseCap : CorpseCap + Overflow, null);
    }

    /// <param name="unseenBy">Spares those that this camera sees.</param>
    private static void RetireOldest(ref int count, int most, Camera? unseenBy)
    {
        for (var i = 0; i < Corpses.Count && count > most; i++)
        {
            var corpse = Corpses[i];
            if (!corpse.Counts || (unseenBy is not null && corpse.IsSeenBy(unseenBy)) || corpse.CarriesSomebody) continue;
            corpse.Retire();
            count--;
        }
    }

    private bool Counts => !Pinned && !Retiring;

    private bool IsSeenBy(Camera eyes)
    {
        var place = _anchor.Exists() ? _anchor.Position : Transform.Position;
        return Vector3.Distance(place, eyes.Transform.Position) <= Far && eyes.Sees(Bounds.Around(place, new Vector3(2f, 1.2f, 2f) * _scale));
    }
}
