namespace Quellor;

// Fire that stays, and the gold of the rich: small cues that bosses, fires and flares ask for every frame or now and then.
public sealed partial class Fx
{
    private const float CueSeen = 60f;

    /// <summary>What a flare leaves behind, a second.</summary>
    private const float FlareEmbers = 42f, FlarePuffs = 15f;

    private static readonly Color Gold = new(1f, 0.82f, 0.3f);

    /// <summary>The small flame before a flamethrower's nozzle, and on a fire bomb in flight.</summary>
    /// <param name="strength">0 to 1.</param>
    public static void BossPilotFlare(Vector3 at, Vector3 forward, float strength)
    {
        if (!Near(at)) return;
        var (fx, s) = (I, Maths.Clamp01(strength));
        fx._flameBody.Emit(at + forward * 0.05f, Cone(forward, 0.35f) * (0.6f + 1.8f * s), 0.12f + 0.22f * s, Rand(0.18f, 0.28f), new Color(1f, 0.86f, 0.62f));
        if (Dice.Effects.Chance(0.5f)) fx._flashCore.Emit(at, default, 0.1f + 0.2f * s, 0.05f, new Color(1f, 0.55f, 0.2f, 0.9f));
        if (strength > 0.45f && Dice.Effects.Chance(0.55f))
            fx._flameJet.Emit(at + forward * 0.08f, Cone(forward, 0.12f) * Rand(3.5f, 6f) * strength, Rand(0.22f, 0.4f) * strength, Rand(0.12f, 0.2f), Color.White);
    }

    /// <summary>One flame of a burning floor; ask for several each second.</summary>
    /// <param name="left">Share of the fire's time that is still to come.</param>
    public static void BossFloorFlame(Vector3 centre, float radius, float left)
    {
        if (!Near(centre)) return;
        var (fx, spot) = (I, Dice.Effects.InsideCircle() * (0.85f * radius));
        var at = centre + new Vector3(spot.X, 0.08f, spot.Y);
        var size = (0.45f + 0.55f * left) * Rand(0.35f, 0.7f);
        fx._flameBody.Emit(at + Vector3.UnitY * (0.3f * size), new Vector3(Rand(-0.2f, 0.2f), Rand(0.8f, 1.5f), Rand(-0.2f, 0.2f)), size, Rand(0.4f, 0.65f), new Color(1f, Rand(0.7f, 0.88f), Rand(0.45f, 0.65f)));
        if (Dice.Effects.Chance(0.3f)) fx._embers.Emit(at + Vector3.UnitY * 0.1f, (Anywhere(0.4f) + Vector3.UnitY) * Rand(0.8f, 2f), Rand(0.03f, 0.05f), Rand(0.5f, 1f), Color.White);
        if (Dice.Effects.Chance(0.08f * FxQuality.Smoke)) fx._smoke.Emit(at + Vector3.UnitY * 0.6f, Vector3.UnitY * Rand(0.4f, 0.8f), Rand(0.4f, 0.6f), Rand(1f, 1.5f), new Color(0.18f, 0.17f, 0.16f, 0.3f));
    }

    public static void BossScorch(Vector3 at, Vector3 normal, float size, float life)
    {
        if (Near(at)) I._scorches.Place(at, normal, size, life, 0.013f);
    }

    public static void BossGoldFlash(Vector3 at)
    {
        if (!Near(at)) return;
        I._flashCore.Emit(at, default, 0.7f, 0.12f, new Color(1f, 0.85f, 0.4f));
        for (var i = FxQuality.Scaled(10, 5); i > 0; i--) I._sparks.Emit(at, Cone(Vector3.UnitY, 0.6f) * Rand(3f, 8f), Rand(0.02f, 0.035f), Rand(0.25f, 0.6f), Gold);
    }

    /// <summary>One frame of the burning head of a flare, seen from anywhere.</summary>
    public static void BossGoldFlareHead(Vector3 at, bool trail)
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        // A glare is seen in three pictures: however many come in a second, it is as bright.
        I._flashCore.Emit(at, default, Rand(0.45f, 0.6f), Math.Min(0.05f, 2.75f * delta), new Color(1f, 0.8f, 0.35f));
        if (trail && Dice.Effects.Chance(FlareEmbers * delta)) I._embers.Emit(at, Anywhere(0.6f) - Vector3.UnitY * 0.5f, Rand(0.04f, 0.07f), Rand(0.5f, 1.1f), Gold);
        if (trail && Dice.Effects.Chance(FlarePuffs * FxQuality.Smoke * delta)) I._smoke.Emit(at, Vector3.UnitY * 0.2f, Rand(0.3f, 0.5f), Rand(1.2f, 2f), new Color(0.85f, 0.78f, 0.6f, 0.25f));
    }

    /// <summary>A flare that goes out.</summary>
    public static void BossFizz(Vector3 at)
    {
        if (!Near(at)) return;
        for (var i = FxQuality.Scaled(6, 3); i > 0; i--) I._sparks.Emit(at, Dice.Effects.InsideSphere() * Rand(1f, 3f), Rand(0.015f, 0.025f), Rand(0.15f, 0.35f), Gold);
        I._smoke.Emit(at, Vector3.UnitY * 0.4f, 0.4f, 1.2f, new Color(0.5f, 0.5f, 0.48f, 0.4f));
    }

    /// <summary>A glint that rises from whoever is under a golden spell.</summary>
    public static void BossGoldSpark(Vector3 at)
    {
        if (Near(at)) I._embers.Emit(at + Anywhere(0.25f), Vector3.UnitY * Rand(0.6f, 1.4f) + Anywhere(0.2f), Rand(0.04f, 0.06f), Rand(0.5f, 0.9f), Gold);
    }

    private static bool Near(Vector3 at) => ViewerDistance(at) < CueSeen;
}
