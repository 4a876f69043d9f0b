/*
 * Throws up the dirt of a blast in two stages. ThrowUp lays the dust skirt at once, then either
 * throws the heavier rest or puts it in a queue, depending on how many blasts have done so since
 * the last step. StepDirt empties that queue within the same limit and then resets the count, so
 * it has to run once per frame after the blasts it should count. Nearly all amounts pass through
 * FxQuality, and the site's Scale and its root set sizes, distances and speeds.
 */
namespace Quellor;

// What a blast throws up: dust along the ground, rocks and grit, earth, and smoke that stands for a while.
public sealed partial class Fx
{
    /// <summary>The place of a blast.</summary>
    /// <param name="Ground">Below it; the same as At when it is in the air.</param>
    private readonly record struct BlastSite(Vector3 At, Vector3 Ground, Vector3 Normal, SurfaceType Surface, bool Grounded, Room Room, float Scale)
    {
        /// <summary>
        /// Speeds mostly grow with this and puffs with Scale itself: a blast of scale 4 has puffs
        /// four times as large but throws only twice as fast.
        /// </summary>
        public float Root => MathF.Sqrt(Scale);

        public bool Salt => Surface == SurfaceType.Salt;

        public Color Dust => Surface switch
        {
            SurfaceType.Dirt => new(0.56f, 0.48f, 0.37f, 0.65f),
            SurfaceType.Salt => new(0.92f, 0.91f, 0.88f, 0.6f),
            SurfaceType.Water => new(0.85f, 0.9f, 0.95f, 0.5f),
            _ => new(0.62f, 0.58f, 0.52f, 0.6f),
        };
    }

    private const int MostWaiting = 16;

    private readonly Queue<(BlastSite Site, BlastLook Look, bool Mortar)> _waitingDirt = new(MostWaiting);

    /// <summary>Blasts that have thrown up dirt since the last frame.</summary>
    private int _thrownUp;

    /// <summary>Dust at once; what takes most of the work may follow a few frames later, which nobody sees behind the flash.</summary>
    private void ThrowUp(in BlastSite site, in BlastLook look, bool mortar)
    {
        if (site.Grounded) Skirt(site, look);
        // Once something waits, new blasts line up behind it even if the limit has room, which
        // keeps their order. With 16 waiting, a new one is thrown at once, past the limit and
        // ahead of the others, so none is dropped and the queue stays bounded.
        if ((_thrownUp < FxQuality.MaxBlastsAtOnce && _waitingDirt.Count == 0) || _waitingDirt.Count == MostWaiting) ThrowDirt(site, look, mortar);
        else _waitingDirt.Enqueue((site, look, mortar));
    }

    private void ThrowDirt(in BlastSite site, in BlastLook look, bool mortar)
    {
        // Counted here, so blasts thrown at once and those from the queue draw on the same limit.
        _thrownUp++;
        Debris(site, look, mortar);
        if (mortar && site.Grounded && site.Surface != SurfaceType.Water) Geyser(site);
        Column(site, look, mortar);
    }

    /// <summary>
    /// With a limit of 1 and three blasts in one frame, the first is thrown at once. The next step
    /// finds the limit used up and only resets the count; the two after it throw one each.
    /// </summary>
    private void StepDirt()
    {
        while (_thrownUp < FxQuality.MaxBlastsAtOnce && _waitingDirt.TryDequeue(out var blast)) ThrowDirt(blast.Site, blast.Look, blast.Mortar);
        _thrownUp = 0;
    }

    /// <summary>Dust that runs outwards along the ground.</summary>
    private void Skirt(in BlastSite site, in BlastLook look)
    {
        var (ground, normal, s, dust) = (site.Ground, site.Normal, site.Scale, site.Dust);
        Ring(ground + normal * 0.05f, normal, look.Ring, 0.55f, dust.WithAlpha(0.3f));
        // Two axes that span the ground. A normal close to Z is crossed with X instead, since a
        // cross product of parallel vectors is zero and can't be normalized.
        var across = Vector3.Normalize(Vector3.Cross(normal, Math.Abs(normal.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var along = Vector3.Cross(normal, across);
        var count = FxQuality.Scaled(look.Skirt, 6);
        for (var i = 0; i < count; i++)
        {
            // Even steps round the circle, each shifted by up to 0.3 of a step: 12 puffs stand 30
            // degrees apart, give or take 9 each, so the ring looks uneven but has no large holes.
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + Rand(-0.3f, 0.3f)) / count);
            var way = across * cos + along * sin;
            Billow(
                _dust, site.Room, ground + normal * 0.3f * s + way * 0.4f * s, way * Rand(6f, 10f) * MathF.Sqrt(look.Ring / 7.5f) + normal * Rand(0.3f, 1f),
                s * Rand(0.8f, 1.3f), Rand(1.4f, 2.4f), dust);
        }
    }

    private void Debris(in BlastSite site, in BlastLook look, bool mortar)
    {
        var (at, normal, root, up) = (site.At, site.Normal, site.Root, Vector3.UnitY);
        for (var i = FxQuality.Scaled(look.Debris, 3); i > 0; i--)
            _debris.Emit(new ParticleStart(
                at + up * 0.25f + Dice.Effects.InsideSphere() * 0.25f * site.Scale, (mortar ? Cone(1.6f * normal, 0.55f) : Cone(0.9f * normal + 0.3f * up, 0.95f)) * Rand(4.5f, 12f) * root)
            {
                // Each axis is drawn by itself, so the lumps differ in shape as well as in size.
                Size = root * Rand(0.035f, 0.13f) * new Vector3(Rand(0.7f, 1.4f), Rand(0.5f, 1f), Rand(0.7f, 1.4f)), Life = FxQuality.DebrisLife * Rand(2.2f, 3.6f),
                Angles = Dice.Effects.OnSphere() * 180f, Spin = Dice.Effects.InsideSphere() * 720f,
            });
        var grit = site.Salt ? new Color(0.9f, 0.9f, 0.88f) : new Color(0.22f, 0.19f, 0.15f);
        for (var i = FxQuality.Scaled(look.Grit, 6); i > 0; i--)
            _chips.Emit(at + up * 0.2f, (mortar ? Cone(2f * normal + up, 0.45f) * Rand(4f, 16f) : Cone(normal + 0.4f * up, 0.8f) * Rand(4f, 11f)) * root, Rand(0.02f, 0.06f), Rand(0.9f, 2f), grit);
    }

    /// <summary>Earth that a shell throws up from below.</summary>
    private void Geyser(in BlastSite site)
    {
        var (normal, s, from) = (site.Normal, site.Scale, site.Ground + site.Normal * 0.3f);
        var earth = site.Salt ? new Color(0.88f, 0.87f, 0.84f, 0.85f) : new Color(0.42f, 0.35f, 0.27f, 0.9f);
        for (var i = FxQuality.Scaled(40, 10); i > 0; i--)
        {
            // One draw ties speed, spread and size together. At 0 a puff rises at 3 and stays
            // narrow; at 1 it rises at 16, strays up to 4 to each side and is larger, so the earth
            // opens out towards the top. Separate draws would lose that shape.
            var v = Dice.Effects.Value;
            var way = normal * (3f + 13f * v) + new Vector3(Rand(-1f, 1f), 0f, Rand(-1f, 1f)) * (0.8f + 3.2f * v);
            Billow(_dust, site.Room, from + Dice.Effects.InsideSphere() * 0.5f * s, way * site.Root, (0.9f + 0.7f * v) * s * Rand(1f, 1.6f), FxQuality.SmokeLife * Rand(3.5f, 5.5f), earth);
        }

        for (var i = FxQuality.Scaled(24, 8); i > 0; i--) _chips.Emit(from, Cone(normal, 0.25f) * Rand(8f, 16f), Rand(0.05f, 0.1f), Rand(1.6f, 2.6f), new Color(0.2f, 0.16f, 0.12f));
    }

    /// <summary>Smoke that rises, its top the fastest, and some that stays on the ground.</summary>
    private void Column(in BlastSite site, in BlastLook look, bool mortar)
    {
        var (s, up, dust) = (site.Scale, Vector3.UnitY, site.Dust);
        var count = FxQuality.Scaled(look.Smoke, 4);
        for (var i = 0; i < count; i++)
        {
            // Runs from 0 at the foot to 1 at the top; Math.Max avoids a division by zero when
            // there is a single puff.
            var part = i / Math.Max(count - 1f, 1f);
            var grey = look.Grey * Rand(0.85f, 1.15f);
            var colour = mortar ? new Color(1.35f * grey, 1.2f * grey, grey, 0.75f) : new Color(grey, 0.97f * grey, 0.93f * grey, 0.85f - 0.25f * part);
            // The square keeps the lower puffs slow. With a Rise of 4, the foot climbs at 1.2, the
            // middle at 1.85 and the top at 3.8, which stretches the column as it ages.
            var way = new Vector3(Rand(-1f, 1f), 0f, Rand(-1f, 1f)) * (1.1f * part * part + 0.3f) + up * ((0.95f * look.Rise - 1.2f) * part * part + 1.2f);
            Billow(
                _smoke, site.Room, site.At + up * (0.5f * site.Root + 0.25f * part * look.Rise) + Dice.Effects.InsideSphere() * 0.6f * s, way * Rand(0.85f, 1.15f),
                (0.9f + 0.7f * part) * s * Rand(1.6f, 2.6f), look.SmokeLife * FxQuality.SmokeLife * Rand(0.75f, 1.25f), colour);
        }

        // The smoke that stays low: it has hardly any lift, and takes the colour of the ground's
        // dust, a little darker.
        for (var i = FxQuality.Scaled(look.Size > 2f ? 10 : 6, 2); i > 0; i--)
            Billow(
                _smoke, site.Room, site.Ground + site.Normal * 0.5f * s + Dice.Effects.InsideSphere() * 1.2f * s, (Dice.Effects.InsideSphere() * 0.8f + up * 0.3f) * s,
                s * Rand(1.8f, 2.8f), FxQuality.SmokeLife * Rand(3f, 5f), new Color(0.85f * dust.R, 0.85f * dust.G, 0.85f * dust.B, 0.55f));
    }
}
