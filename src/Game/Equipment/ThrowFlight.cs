namespace Quellor;

/// <summary>What a thrown thing does where it strikes.</summary>
/// <param name="Radius">Metres.</param>
/// <param name="Bounce">Share of the speed that is left; 0 stays where it strikes.</param>
/// <param name="SettleSpeed">Slower than this on a floor, it comes to rest.</param>
/// <param name="Clings">It also meets what nobody bumps into, such as rock before a plain front, and steps: behind it, nobody would see it.</param>
public readonly record struct ThrowForm(float Radius, float Bounce, float SettleSpeed, bool Clings = false)
{
    public static readonly ThrowForm Grenade = new(0.07f, 0.38f, 0.8f);
    public static readonly ThrowForm Marker  = new(0.07f, 0.35f, 0.9f);
    public static readonly ThrowForm Charge  = new(0.05f, 0f,    0f, Clings: true);
    public static readonly ThrowForm Can     = new(0.05f, 0f,    0f);
    public static readonly ThrowForm Shell   = new(0.035f, 0f,   0f);

    public bool Sticks => Bounce <= 0f;

    /// <summary>Metres from the surface to its middle once it has struck.</summary>
    public float Lift => Sticks ? 0.01f : Radius + 0.01f;
}

/// <summary>
/// How something thrown flies, bounces and comes to rest, in steps of a thirtieth of a second. The arc before the throw and the thing itself
/// go the same steps on every peer, however fast its pictures come, so that it lands where it was foretold.
/// </summary>
public struct ThrowFlight(ThrowForm form, Vector3 origin, Vector3 velocity)
{
    public const float Step = 1f / 30f;

    private const float FloorSlope = 0.6f;

    /// <summary>With its first step it leaves whatever it starts in. Later it may graze something, and must not slip through it.</summary>
    private StartOverlap _near = StartOverlap.Skip;

    /// <summary>Seconds from now to the step that is foretold.</summary>
    private float _later;

    public Vector3 At { get; private set; } = origin;

    public Vector3 Velocity { get; private set; } = velocity;

    public bool Settled { get; private set; }

    public Vector3 Gravity { get; init; } = Physics.Gravity;

    public int Mask { get; init; } = Combatant.EnvMask;

    /// <summary>Share of its speed that a pane leaves.</summary>
    public float PaneKeep { get; init; } = ThrowGlass.ThrownKeep;

    /// <summary>Window panes throw it back instead of letting it through.</summary>
    public bool SolidGlass { get; set; }

    /// <param name="Count">Points that were written.</param>
    /// <param name="FirstHit">The point where it first touches something; -1 for none.</param>
    /// <param name="Normal">Of the surface it ends on; up in the air.</param>
    public readonly record struct Path(int Count, int FirstHit, Vector3 End, Vector3 Normal);

    /// <summary>Goes one step. True when it touched something: it spends the rest of the step there.</summary>
    /// <param name="breaks">Panes on its way break. They slow it either way.</param>
    public bool Advance(bool breaks, out RayHit hit)
    {
        var (velocity, way) = (Velocity, Velocity * Step + Gravity * (Step * Step * 0.5f));
        var length = way.Length();
        hit = default;
        var struck = length > 0.00001f && (SolidGlass
            ? Physics.SphereCast(At, form.Radius, way, length, Mask, out hit, _near)
            : ThrowGlass.Cast(At, form.Radius, way / length, out hit, length, Mask, _near));
        _near = StartOverlap.Entering;
        if (form.Clings && ShownGround.StandsOut(At, way, (struck ? hit.Distance : length) + form.Radius, out var seen)) (struck, hit) = (true, seen);
        if (struck) way *= hit.Distance / length;
        if (!SolidGlass) ThrowGlass.Through(At, At + way, form.Radius, ref velocity, PaneKeep, breaks, _later);
        if (!struck)
        {
            At += way;
            Velocity = velocity + Gravity * Step;
            return false;
        }

        At = hit.Point + hit.Normal * form.Lift;
        velocity = Vector3.Reflect(velocity + Gravity * (Step * hit.Distance / length), hit.Normal) * form.Bounce;
        var floor = hit.Normal.Y > FloorSlope;
        if (floor) velocity.Y *= 0.5f;
        Settled = form.Sticks || (floor && velocity.Length() < form.SettleSpeed);
        Velocity = Settled ? Vector3.Zero : velocity;
        return true;
    }

    /// <summary>Ends here.</summary>
    public void Stop(Vector3 at) => (At, Velocity, Settled) = (at, Vector3.Zero, true);

    /// <summary>Foretells the whole flight.</summary>
    /// <param name="seconds">Until its fuse ends, wherever it is then.</param>
    public Path Foretell(float seconds, Span<Vector3> points)
    {
        points[0] = At;
        var steps = Math.Min(points.Length - 1, (int)MathF.Ceiling(Math.Max(seconds, 0f) / Step - 0.001f));
        var (firstHit, normal) = (-1, Vector3.UnitY);
        for (var i = 1; i <= steps; i++)
        {
            var before = At;
            _later = (i - 1) * Step;
            var touched = Advance(breaks: false, out var hit);
            normal = touched ? hit.Normal : Vector3.UnitY;
            if (touched && firstHit < 0) firstHit = i;
            if (i == steps && !touched) At = Vector3.Lerp(before, At, Maths.Clamp01(seconds / Step - (steps - 1)));
            points[i] = At;
            if (Settled) return new Path(i + 1, firstHit, At, normal);
        }

        return new Path(steps + 1, firstHit, At, normal);
    }

    /// <summary>Keeps the ends, the first touch and the kinks of a path, and as many of the points between as fit.</summary>
    /// <returns>How many were written, and where the first touch is among them.</returns>
    public static (int Count, int FirstHit) Thin(ReadOnlySpan<Vector3> path, int firstHit, Span<Vector3> kept)
    {
        if (path.Length <= kept.Length)
        {
            path.CopyTo(kept);
            return (path.Length, firstHit);
        }

        var always = 2;
        for (var i = 1; i < path.Length - 1; i++)
            if (i == firstHit || IsKink(path, i)) always++;
        var stride = (path.Length - 1) / (float)Math.Max(kept.Length - always + 1, 1);
        var (count, hitAt, mark) = (0, -1, 0f);
        for (var i = 0; i < path.Length; i++)
        {
            var last = i == path.Length - 1;
            var due = i >= mark;
            while (mark <= i) mark += stride;
            if (!due && !last && i != firstHit && !IsKink(path, i)) continue;
            if (count == kept.Length && !last) continue;
            if (count == kept.Length) count--;
            if (i == firstHit) hitAt = count;
            kept[count++] = path[i];
        }

        return (count, hitAt);
    }

    /// <summary>Sharp turns always stay.</summary>
    private static bool IsKink(ReadOnlySpan<Vector3> path, int i)
    {
        const float cosine = 0.9f;
        if (i <= 0 || i >= path.Length - 1) return false;
        var (before, after) = (path[i] - path[i - 1], path[i + 1] - path[i]);
        var lengths = before.Length() * after.Length();
        return before.Length() > 0.0001f && after.Length() > 0.0001f && Vector3.Dot(before, after) < lengths * cosine;
    }
}
