namespace Quellor;

/// <summary>A place to take cover, open to whoever comes first. It counts as long as something solid stands in front of it.</summary>
public sealed class CoverPoint : Component
{
    private const float HardRayLength = 3f;
    private const float HardRecheck = 4f;
    private const float HardHalfWidth = 0.3f;
    private const int HardMinHits = 6;

    /// <summary>Metres from a point at which one still uses it.</summary>
    private const float AtCover = 1.8f;

    private static readonly float[] LowHeights = [0.4f, 0.65f, 0.9f];
    private static readonly float[] HighHeights = [0.7f, 1.2f, 1.6f];

    /// <summary>How high somebody who crouches holds his gun, and how far away the cover may be.</summary>
    private const float CrouchedGun = 1.2f, CoverWithin = 1.5f;

    private float _checkedAt = -1f;
    private bool _hard = true, _isForCrouching = true;

    /// <summary>The points that are searched, in the order of the map.</summary>
    public static List<CoverPoint> All { get; } = [];

    /// <summary>From whoever stands here towards the cover.</summary>
    public Vector3 coverDirection = Vector3.UnitZ;

    /// <summary>One has to crouch behind it.</summary>
    public bool low = true;

    public Component? occupant;

    public bool IsFree => !occupant.Exists();

    /// <summary>Something stands there that stops bullets.</summary>
    public bool IsHard
    {
        get
        {
            Check();
            return _hard;
        }
    }

    /// <summary>Whoever crouches here shoots over it. Behind something higher he stands, else he would hide from everybody and see nobody.</summary>
    public bool IsForCrouching
    {
        get
        {
            Check();
            return _isForCrouching;
        }
    }

    /// <summary>Whoever stands here stands at cover of some kind.</summary>
    public static bool AnyNear(Vector3 place)
    {
        foreach (var point in All)
            if ((point.Transform.Position - place).Flat().LengthSquared() < AtCover * AtCover) return true;
        return false;
    }

    /// <summary>Covers against somebody at this place.</summary>
    public bool Protects(Vector3 threatPos)
    {
        var threat = (threatPos - Transform.Position).Flat();
        if (threat.LengthSquared() <= 0.01f) return false;
        var cover = coverDirection.Flat();
        if (threat.Length() * cover.Length() < 1e-15f) return IsHard;
        return Look.Angle(threat, cover) < 60f && IsHard;
    }

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled() => All.Remove(this);

    /// <summary>Again every few seconds, as cover can be shot away.</summary>
    private void Check()
    {
        if (_checkedAt >= 0f && Clock.Time - _checkedAt < HardRecheck) return;
        _checkedAt = Clock.Time;
        _hard = TestHard();
        _isForCrouching = low && !Physics.Ray(Transform.Position + Vector3.UnitY * CrouchedGun, coverDirection.Flat().Direction(), CoverWithin, Combatant.EnvMask, out _);
    }

    private bool TestHard()
    {
        var ahead = coverDirection.Flat();
        if (ahead.LengthSquared() < 0.000001f) return true;
        ahead = ahead.Direction();
        var aside = new Vector3(ahead.Z, 0f, -ahead.X) * HardHalfWidth;
        var hits = 0;
        foreach (var height in low ? LowHeights : HighHeights)
            for (var side = -1; side <= 1; side++)
                if (Physics.Ray(Transform.Position + Vector3.UnitY * height + aside * side, ahead, HardRayLength, Combatant.EnvMask, out _)) hits++;
        return hits >= HardMinHits;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}
