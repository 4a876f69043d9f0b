namespace Quellor;

// What aircraft lose and throw up, and what glances off armour plates.
public sealed partial class Fx
{
    private const float KickSeen = 140f, KickShake = 0.3f, KickFelt = 8f;

    /// <summary>One puff of the dark smoke over a large fire.</summary>
    public static void FireColumn(Vector3 floor, float radius)
    {
        var (aside, grey) = (Dice.Effects.InsideCircle() * (0.6f * radius), Rand(0.09f, 0.15f));
        AirSmoke(floor + new Vector3(aside.X, 0.2f, aside.Y), Vector3.UnitY * Rand(1.4f, 2.1f) + Dice.Effects.InsideSphere() * 0.25f, Rand(0.6f, 1.1f), Rand(2.4f, 3.4f), new Color(grey, 0.97f * grey, 0.93f * grey, 0.42f));
    }

    public static void AirSmoke(Vector3 at, Vector3 velocity, float size, float life, Color colour) => I._smoke.Emit(at, velocity, size, life, colour);

    public static void AirFire(Vector3 at, Vector3 velocity, float size, float life, Color colour) => I._fire.Emit(at, velocity, size, life, colour);

    /// <summary>Dark smoke all along the way that something burning has flown since the last time, so that its trail has no gaps.</summary>
    /// <param name="size">Metres.</param>
    /// <param name="dark">From 0, grey, to 1, black.</param>
    public static void AirTrail(Vector3 from, Vector3 to, Vector3 drift, float size, float dark)
    {
        var count = Math.Clamp((int)MathF.Ceiling(Vector3.Distance(from, to) / (0.3f * size)), 1, 8);
        for (var i = 0; i < count; i++)
        {
            var grey = Rand(0.16f, 0.22f) - 0.1f * dark;
            I._trail.Emit(
                Vector3.Lerp(from, to, (i + Rand(0f, 1f)) / count) + Dice.Effects.InsideSphere() * (0.16f * size), drift + Dice.Effects.InsideSphere() * 0.9f, size * Rand(0.6f, 1.2f), Rand(2.4f, 4.4f),
                new Color(grey, 0.97f * grey, 0.95f * grey, 0.5f + 0.25f * dark));
        }
    }

    public static void AirSparks(Vector3 at, Vector3 velocity, int count)
    {
        for (; count > 0; count--) I._sparks.Emit(at, velocity + Anywhere(6f), Rand(0.025f, 0.05f), Rand(0.3f, 0.8f), new Color(1f, Rand(0.5f, 0.75f), 0.25f));
    }

    /// <summary>The wind below a rotor drives dust outwards over the ground, in a ring that moves.</summary>
    /// <param name="strength">0 to 1: how near the rotor is.</param>
    public static void RotorWash(Vector3 at, Vector3 normal, float strength)
    {
        if (strength <= 0.02f) return;
        for (var i = FxQuality.Scaled(3, 1); i > 0; i--)
        {
            var way = Vector3.Cross(normal, Dice.Effects.OnSphere()).Direction();
            var (out01, light) = (Rand(0.35f, 1f), Rand(0.6f, 0.74f));
            I._dust.Emit(
                at + way * (1.5f + 5.5f * out01) + normal * Rand(0.1f, 0.35f), way * (Rand(5f, 10f) * (0.4f + strength)) + normal * Rand(0.1f, 0.9f), Rand(0.9f, 1.9f) * (0.6f + strength), Rand(0.9f, 1.6f),
                new Color(light, 0.95f * light, 0.87f * light, Math.Min(0.34f, 0.06f + 0.42f * strength)));
        }
    }

    /// <summary>A heavy round strikes the ground: a column of dirt, and a jolt for whoever stands beside it.</summary>
    /// <param name="travel">The way it came.</param>
    public static void GunRunKick(Vector3 at, Vector3 normal, Vector3 travel)
    {
        var distance = ViewerDistance(at);
        if (distance > KickSeen) return;
        var (fx, n) = (I, normal.Direction(Vector3.UnitY));
        var along = travel.OnPlane(n).Direction();
        var (grey, grow) = (Rand(0.56f, 0.68f), Math.Clamp(distance / 30f, 1f, 1.8f));
        var dirt = new Color(grey, 0.93f * grey, 0.84f * grey, 0.85f);
        fx._dust.Emit(at + n * 0.1f, Cone(n, 0.12f) * Rand(5.5f, 8f), grow * Rand(0.3f, 0.42f), Rand(0.6f, 0.8f), dirt);
        for (var i = FxQuality.Scaled(2, 1); i > 0; i--)
        {
            var size = grow * Rand(0.75f, 1.15f);
            fx._dust.Emit(at + n * (0.2f * size + 0.15f), Cone(n, 0.55f) * Rand(1.2f, 2.6f) + along * Rand(0.4f, 1.2f), size, Rand(1.8f, 2.8f), dirt.WithAlpha(0.75f));
        }

        for (var i = FxQuality.Scaled(4, 1); i > 0; i--)
        {
            var dark = Rand(0.25f, 0.4f);
            fx._chips.Emit(at + n * 0.05f, Cone(n, 0.7f) * Rand(3.5f, 7.5f), Rand(0.03f, 0.06f), Rand(0.7f, 1.1f), new Color(dark, 0.92f * dark, 0.82f * dark));
        }

        CamShake.At(at, KickShake, KickFelt);
    }

    /// <summary>A bullet glances off a plate.</summary>
    /// <param name="travel">The way it came.</param>
    public static void ShieldGlint(Vector3 at, Vector3 normal, Vector3 travel)
    {
        var n = normal.Direction(Vector3.UnitY);
        var way = travel.Direction(-n);
        var axis = (Vector3.Reflect(way, n) - way * 0.8f).Direction();
        I._flashCore.Emit(at - way * 0.04f, default, Rand(0.26f, 0.34f), 0.05f, new Color(1f, 0.97f, 0.9f));
        for (var i = Count(5, 7); i > 0; i--)
            I._sparks.Emit(at - way * 0.03f, Cone(axis, 0.45f) * Rand(6f, 13f), Rand(0.016f, 0.026f), Rand(0.06f, 0.14f), new Color(1f, Rand(0.9f, 1f), Rand(0.75f, 0.9f)));
    }
}
