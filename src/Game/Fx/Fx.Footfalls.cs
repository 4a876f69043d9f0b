/*
 * Finds running fighters by their velocity and puts dust or splashes behind their feet. StepFeet
 * lets a sweep through when its pause is over, Sweep picks the runners at a fitting distance on
 * both sides, and Footfall looks for the ground and chooses particles by its surface.
 */
namespace Quellor;

// Who runs raises dust, or splashes. Looked at all together, several times a second, as nobody sees a single missing puff.
public sealed partial class Fx
{
    /// <summary>
    /// With the 75% chance in Sweep, a runner raises at most about seven puffs a second.
    /// </summary>
    private const float SweepGap = 0.11f;
    private const float RunsFrom = 4.6f, FallsFrom = 2.5f;

    /// <summary>Metres from the eyes. Nearer puffs would cover the view.</summary>
    private const float NearestDust = 1.5f;

    private float _nextSweep;

    private static float FarthestDust => Maths.Lerp(20f, 35f, FxQuality.Debris);

    private void StepFeet()
    {
        // Without a camera _nextSweep stays as it is, so the sweep happens as soon as one is
        // there.
        if (!FxQuality.FootDust || Now < _nextSweep || Camera.Main.Live() is not { } eyes) return;
        _nextSweep = Now + SweepGap;
        Sweep(Combatant.EnemySide, eyes.Transform.Position);
        Sweep(Combatant.PlayerSide, eyes.Transform.Position);
    }

    private void Sweep(List<Combatant> bodies, Vector3 eyes)
    {
        foreach (var body in bodies)
        {
            var way = body.Velocity;
            // Squares are compared to save a root: a flat velocity of (4, 3) gives 25, above
            // 21.16, and counts as running. Fast rise or fall means the feet are off the ground.
            if (way.Flat().LengthSquared() < RunsFrom * RunsFrom || Math.Abs(way.Y) > FallsFrom || !body.IsActive) continue;
            var feet = body.Transform.Position;
            var distance = Vector3.Distance(feet, eyes);
            if (distance >= NearestDust && distance <= FarthestDust && Dice.Effects.Chance(0.75f)) Footfall(feet, way);
        }
    }

    private void Footfall(Vector3 feet, Vector3 velocity)
    {
        // Starts 0.4 above the feet and so reaches 0.5 below them; with no ground there, nothing
        // is emitted.
        if (!Physics.Ray(feet + Vector3.UnitY * 0.4f, -Vector3.UnitY, 0.9f, Combatant.EnvMask, out var ground)) return;
        var (up, back) = (Vector3.UnitY, -velocity.Flat().Direction());
        var spot = ground.Point + back * 0.15f + new Vector3(Rand(-0.15f, 0.15f), 0.05f, Rand(-0.15f, 0.15f));
        // Surfaces not listed raise nothing.
        switch (SurfaceLookup.Classify(ground.Collider))
        {
            case SurfaceType.Dirt: Puff(new Color(0.6f, 0.53f, 0.43f, 0.45f), Rand(0.9f, 1.4f)); break;
            case SurfaceType.Salt: Puff(new Color(0.88f, 0.87f, 0.84f, 0.45f), Rand(1.1f, 1.6f)); break;
            case SurfaceType.Water:
                for (var i = FxQuality.Scaled(5, 2); i > 0; i--)
                    _drops.Emit(spot, Cone(back * 0.5f + up, 0.4f) * Rand(1f, 2.4f), Rand(0.02f, 0.035f), Rand(0.3f, 0.5f), new Color(0.8f, 0.88f, 0.92f, 0.7f));
                Ring(ground.Point + up * 0.02f, up, Rand(0.4f, 0.6f), 0.6f, new Color(0.9f, 0.95f, 1f, 0.35f));
                break;
        }

        void Puff(Color colour, float life) => _dust.Emit(spot, back * Rand(0.4f, 1f) + up * Rand(0.2f, 0.5f), Rand(0.28f, 0.45f), life, colour);
    }
}
