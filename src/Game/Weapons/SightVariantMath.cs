namespace Quellor;

/// <summary>
/// Guns that come with two bodies, one with iron sights and one that makes room for an optic: whether both can be used, which one to show,
/// where the optic sits on a rail that leans a little, and how a crooked pair of sights is turned level.
/// </summary>
public static class SightVariantMath
{
    /// <summary>Rails that lean by more degrees than this are taken as level.</summary>
    public const float MaxSeatTilt = 3f;

    private const int Optics = 1 << (int)Attachment.RedDot | 1 << (int)Attachment.Scope | 1 << (int)Attachment.Holo | 1 << (int)Attachment.LongScope;

    public enum Path
    {
        /// <summary>The gun has one body.</summary>
        Legacy,

        /// <summary>Its two bodies are used.</summary>
        Variant,

        /// <summary>It has two, but something is wrong with them.</summary>
        Refused,
    }

    public enum Body { Irons, OpticReady }

    /// <param name="bodySlots">Materials that the gun's own body needs; the other two must need as many.</param>
    public static Path Choose(bool hasEntry, bool hasIrons, bool hasOpticReady, int bodySlots, int ironsSlots, int opticReadySlots, bool builtInScope, out string reason)
    {
        (var path, reason) = (hasEntry, hasIrons, hasOpticReady) switch
        {
            (false, _, _) => (Path.Legacy, "no sight variants"),
            _ when builtInScope => (Path.Legacy, "built-in scope (variants ignored)"),
            (_, true, true) when bodySlots < 1 => (Path.Refused, "template has no body mesh on its root"),
            (_, true, true) when bodySlots == ironsSlots && bodySlots == opticReadySlots => (Path.Variant, "sight variants"),
            (_, true, true) => (Path.Refused, $"material slots differ (body {bodySlots}, irons {ironsSlots}, optic-ready {opticReadySlots})"),
            (_, true, false) => (Path.Refused, "optic-ready mesh missing"),
            _ => (Path.Refused, "irons mesh missing"),
        };
        return path;
    }

    public static Body BodyFor(bool opticFitted) => opticFitted ? Body.OpticReady : Body.Irons;

    public static bool MaskHasOptic(int mask) => (mask & Optics) != 0;

    /// <summary>The turn from one direction towards another.</summary>
    /// <param name="cap">The most degrees that it may turn; 0 for all the way.</param>
    /// <param name="angle">Degrees between the two, whatever the cap says.</param>
    public static Quaternion FromTo(Vector3 from, Vector3 to, float cap, out float angle)
    {
        angle = 0f;
        if (from.Length() < 1e-9f || to.Length() < 1e-9f) return Quaternion.Identity;
        (from, to) = (Vector3.Normalize(from), Vector3.Normalize(to));
        var axis = Vector3.Cross(from, to);
        var turn = MathF.Atan2(axis.Length(), Vector3.Dot(from, to));
        angle = turn * Maths.RadiansToDegrees;
        if (turn < 1e-7f) return Quaternion.Identity;
        // Opposite directions leave the axis open.
        if (axis.LengthSquared() < 1e-14f) axis = Vector3.Cross(from, Math.Abs(from.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY);
        return Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), cap > 0f ? Math.Min(turn, cap * Maths.DegreesToRadians) : turn);
    }

    /// <summary>Lays the line from the rear sight to the front sight onto the barrel's direction.</summary>
    /// <param name="lineAngle">Degrees between the two, whatever the cap says.</param>
    public static Quaternion LevelTurn(Vector3 rear, Vector3 front, float cap, out float lineAngle)
    {
        lineAngle = 0f;
        return front.Z - rear.Z < 0.05f ? Quaternion.Identity : FromTo(front - rear, Vector3.UnitZ, cap, out lineAngle);
    }

    /// <summary>How an optic leans on its seat.</summary>
    /// <param name="tilt">Degrees by which the seat leans, honoured or not.</param>
    public static Quaternion SeatRotation(Vector3 up, out float tilt)
    {
        var turn = FromTo(Vector3.UnitY, up, 0f, out tilt);
        return tilt is >= 0.01f and <= MaxSeatTilt ? turn : Quaternion.Identity;
    }

    /// <summary>Where an optic goes so that its foot stands on the seat.</summary>
    /// <param name="foot">The middle of its underside, in its own space.</param>
    public static Vector3 SeatPosition(Vector3 seat, Quaternion seatRotation, Vector3 foot, float scale) => seat - Vector3.Transform(foot * scale, seatRotation);

    /// <summary>Turns a gun whose optic leans, so that one looks straight through it.</summary>
    public static Quaternion OpticTurn(Quaternion seatRotation) => Quaternion.Conjugate(seatRotation);

    /// <summary>Height of one pixel at a distance of 1, on a screen of 1080 lines.</summary>
    public static float PixelAngle(float fov) => 2f * MathF.Tan(fov * 0.5f * Maths.DegreesToRadians) / 1080f;
}
