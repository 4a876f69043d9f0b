/*
 * Keeps the burning bodies in the fixed array _burning, where a slot whose Until is 0 or less is
 * free. Kindle fills a slot or prolongs it, for Burn and for OnIgnite, which also tells the
 * partners. StepBurning has to run regularly: it frees slots, feeds the flames through Flames and
 * OnBody, and moves the one shared light to the nearest body.
 */
namespace Quellor;

// Enemies on fire: flames on their bones, on the side that the viewer sees, and one light at the nearest of them.
public sealed partial class Fx
{
    private const int MostBurning = 10;
    private const float BurnLightMetres = 25f, IgnitePause = 0.15f;

    /// <summary>Seconds between two messages to the partners about the same body.</summary>
    private const float TellEvery = 1.5f;

    private static readonly HumanBone[] BurningBones =
        [HumanBone.Hips, HumanBone.Spine, HumanBone.Chest, HumanBone.Head, HumanBone.LeftUpperArm, HumanBone.RightUpperArm, HumanBone.LeftUpperLeg, HumanBone.RightUpperLeg];

    private readonly BurningBody[] _burning = new BurningBody[MostBurning];
    private Light _burnLight = null!;
    /// <summary>
    /// Far enough in the past that the first fire is heard even at time 0.
    /// </summary>
    private float _lastIgnite = -9f;

    /// <summary>
    /// Until, NextPuff and NextTold are points in time on the clock of Now; Chest is a height in
    /// metres above the feet. The default value is a free slot.
    /// </summary>
    private struct BurningBody
    {
        public Health? Health;
        public Skeleton? Skeleton;
        public float Until, NextPuff, NextTold, Chest;
    }

    /// <summary>Starts the flames on a body, or keeps them burning as long again.</summary>
    public static void Burn(Health? health) => I.Kindle(health);

    /// <summary>The host has set a body on fire: partners see it too.</summary>
    public static void OnIgnite(Health health)
    {
        var slot = I.Kindle(health);
        // A body without a slot isn't announced either. NextTold moves on only once a message
        // really goes out, so a failed condition doesn't use up the pause.
        if (slot < 0 || Now < I._burning[slot].NextTold || !Net.HasRemotePeers || health.Object.Get<NetHealth>() is not { } shared) return;
        I._burning[slot].NextTold = Now + TellEvery;
        shared.ShowFire();
    }

    /// <returns>Its place among those that burn, or -1.</returns>
    private int Kindle(Health? health)
    {
        if (!health.Exists() || health.IsDead) return -1;
        var free = -1;
        for (var i = 0; i < MostBurning; i++)
        {
            // By reference, so that the new time lands in the array and not in a copy.
            ref var body = ref _burning[i];
            if (body.Health == health)
            {
                body.Until = Now + RoundsRules.BurnSeconds;
                return i;
            }

            // Only remembered, not taken yet: the body may still turn up in a later slot, and
            // would otherwise burn twice.
            if (free < 0 && body.Until <= 0f) free = i;
        }

        // All ten slots are taken: the newcomer shows no flames, and nobody is pushed out.
        if (free < 0) return -1;
        // NextPuff and NextTold start at 0, so flames and the first message don't have to wait.
        _burning[free] = new BurningBody
        {
            Health = health, Skeleton = health.Object.GetInChildren<Skeleton>(), Until = Now + RoundsRules.BurnSeconds,
            Chest = health.Object.Get<Combatant>() is { } fighter ? Math.Max(0.8f, fighter.chestHeight) : 1.25f,
        };
        // Several bodies set alight together share one sound; the flames have already begun by
        // then.
        if (Now - _lastIgnite <= IgnitePause) return free;
        _lastIgnite = Now;
        AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, health.Transform.Position + Vector3.UnitY * _burning[free].Chest, 0.4f, 1.3f, 28f, 1.25f);
        return free;
    }

    private void StepBurning()
    {
        // Starting at the light's reach means that a body 25 m away or farther can't win it.
        var (nearest, least) = (-1, BurnLightMetres);
        for (var i = 0; i < MostBurning; i++)
        {
            ref var body = ref _burning[i];
            if (body.Until <= 0f) continue;
            if (!body.Health.Exists() || body.Health.IsDead || !body.Health.Running || Now > body.Until)
            {
                // Clears the slot in the array itself, which makes it free for Kindle.
                body = default;
                continue;
            }

            var distance = ViewerDistance(body.Health.Transform.Position);
            if (distance < least) (nearest, least) = (i, distance);
            if (Now < body.NextPuff) continue;
            // With Fire at 0 the pause is 0.08 to 0.12 s, with 1 it is 0.048 to 0.072 s. It is set
            // even for bodies too far away for flames.
            body.NextPuff = Now + Maths.Lerp(0.1f, 0.06f, FxQuality.Fire) * Rand(0.8f, 1.2f);
            for (var puff = distance < FireSeen ? FxQuality.Scaled(2, 1) : 0; puff > 0; puff--) Flames(body);
        }

        _burnLight.Enabled = nearest >= 0 && FxQuality.MuzzleLights;
        // Must come before the array is read, since nearest may be -1.
        if (!_burnLight.Enabled) return;
        ref readonly var lit = ref _burning[nearest];
        _burnLight.Transform.Position = lit.Health!.Transform.Position + Vector3.UnitY * (0.8f * lit.Chest);
        // Noise makes it flicker, and it sinks to half as the time runs out. With noise at 0.5 and
        // half the time left: 2 * 1.85 * 0.75, about 2.8.
        _burnLight.Intensity = 2f * (1.4f + 0.9f * Noise.At(Now * 9f, 0.37f)) * (0.5f + 0.5f * Maths.Clamp01((lit.Until - Now) / RoundsRules.BurnSeconds));
    }

    private void Flames(in BurningBody body)
    {
        var at = OnBody(body);
        var size = (0.65f + 0.35f * Maths.Clamp01((body.Until - Now) / RoundsRules.BurnSeconds)) * Rand(0.34f, 0.6f);
        _flameBody.Emit(at, new Vector3(Rand(-0.25f, 0.25f), Rand(0.9f, 1.6f), Rand(-0.25f, 0.25f)), size, Rand(0.45f, 0.7f), new Color(1f, Rand(0.78f, 0.92f), Rand(0.6f, 0.75f)));
        if (Dice.Effects.Chance(0.25f)) _flashCore.Emit(at, Vector3.UnitY * 0.5f, 0.55f * size, 0.08f, new Color(1f, 0.62f, 0.25f, 0.85f));
        if (Dice.Effects.Chance(0.5f)) _embers.Emit(at + Vector3.UnitY * 0.1f, (Anywhere(0.5f) + Vector3.UnitY) * Rand(0.8f, 2.2f), Rand(0.03f, 0.05f), Rand(0.5f, 1f), Color.White);
        if (Dice.Effects.Chance(0.1f * FxQuality.Smoke)) _smoke.Emit(at + Vector3.UnitY * 0.5f, Vector3.UnitY * Rand(0.4f, 0.8f), Rand(0.35f, 0.55f), Rand(0.9f, 1.4f), new Color(0.2f, 0.19f, 0.18f, 0.3f));
    }

    /// <summary>Somewhere on the body, on the viewer's side of it: flames inside would be hidden.</summary>
    private static Vector3 OnBody(in BurningBody body)
    {
        var feet = body.Health!.Transform;
        // Without a skeleton or the chosen bone, a random height stands in: for a chest at 1.25 m,
        // between 0.31 and 1.31 m above the feet.
        var at = body.Skeleton.Live()?.Bone(BurningBones[Dice.Effects.Range(0, BurningBones.Length)]).Live()?.Position
            ?? feet.Position + Vector3.UnitY * (body.Chest * Rand(0.25f, 1.05f));
        // Without a camera, the viewer is taken to stand 5 m in front of the body.
        var eyes = Camera.Main.Live()?.Transform.Position ?? feet.Position + feet.Forward * 5f;
        var towards = (eyes - at).Flat().Direction(Vector3.UnitZ);
        // The middle vector is towards turned by a right angle, which spreads the flames sideways
        // as the viewer sees it.
        return at + towards * Rand(0.14f, 0.24f) + new Vector3(towards.Z, 0f, -towards.X) * Rand(-0.16f, 0.16f) + Vector3.UnitY * Rand(-0.05f, 0.1f);
    }
}
