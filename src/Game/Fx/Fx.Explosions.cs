namespace Quellor;

// Blasts: light and fire at once, then dirt and rocks, then smoke that stands for a while.
public sealed partial class Fx
{
    private readonly List<(Vector3 at, float due, float radius, float life)> _pendingPops = new(16);

    public enum BlastKind : byte { Small, Grenade, Mortar, AirStrike, Barrel, Vehicle }

    private readonly record struct BlastLook(
        float Size, float Flash, float Light, float Range, float Shake, int Fire, int Smoke, int Debris, int Grit, int Sparks, int Embers, int Skirt,
        float FireRadius, float FireLife, float Rise, float SmokeLife, float Grey, float Ring, float Scorch);

    private static BlastLook LookFor(BlastKind kind) => kind switch
    {
        //                          size   flash light range shake fire smoke rocks grit sparks embers skirt  fire  lasts  rise lasts grey   ring  scorch
        BlastKind.Small     => new(0.45f, 1.4f,  4f,  8f, 0.4f,    4,   4,    4,   10,  10,    0,     6,   0.3f,  0.25f, 1f,   3f,  0.4f,  2.5f, 1.2f),
        BlastKind.Mortar    => new(1.3f,  3f,   11f, 18f, 1.4f,    5,  12,   18,   50,  12,    0,    22,   0.6f,  0.22f, 3.5f, 7f,  0.4f,  11f,  4.2f),
        BlastKind.AirStrike => new(2.4f,  7f,   22f, 30f, 2.1f,   26,  42,   28,   60,  30,   30,    28,   2.6f,  0.9f,  9f,  11f,  0.3f,  18f,  6.5f),
        BlastKind.Barrel    => new(1.4f,  3.6f, 14f, 18f, 1.3f,   18,  16,   12,   24,  26,   24,    14,   1.3f,  0.75f, 5f,   9f,  0.2f,  8f,   3.6f),
        BlastKind.Vehicle   => new(2.4f,  6f,   20f, 26f, 2.3f,   28,  36,   30,   40,  36,   36,    22,   2.4f,  0.95f, 8f,  12f,  0.2f,  16f,  6f),
        _                   => new(1f,    3.2f, 10f, 16f, 1f,     10,  12,   12,   26,  16,    0,    16,   0.95f, 0.34f, 2.2f, 5.5f, 0.36f, 7.5f, 3f),
    };

    /// <param name="scale">1 for a grenade.</param>
    public static void Explosion(Vector3 at, float scale)
    {
        var (kind, divisor) = scale switch
        {
            < 0.6f => (BlastKind.Small, 0.5f),
            < 1.1f => (BlastKind.Grenade, 1f),
            < 1.25f => (BlastKind.Mortar, 1.15f),
            < 1.35f => (BlastKind.Barrel, 1.3f),
            < 2f => (BlastKind.AirStrike, 1.4f),
            _ => (BlastKind.Vehicle, 2.4f),
        };
        Explosion(at, kind, scale / divisor);
    }

    public static void Explosion(Vector3 at, BlastKind kind, float scale)
    {
        AmbientEvents.Explosion(at);
        var look = LookFor(kind);
        BlastConcussion.FromExplosion(at, Math.Clamp(scale, 0.6f, 1.6f) * look.Shake);
        var grounded = Physics.Ray(at + Vector3.UnitY * 0.5f, -Vector3.UnitY, 2.2f, Combatant.EnvMask, out var ground);
        var surface = grounded ? SurfaceLookup.Classify(ground.Collider) : SurfaceType.Concrete;
        var (gp, gn) = grounded ? (ground.Point, ground.Normal) : (at, Vector3.UnitY);
        I.Blast(at, gp, gn, look, Math.Clamp(scale, 0.6f, 1.6f) * look.Size, surface, grounded, kind);
        if (!grounded) return;
        if (surface == SurfaceType.Water) I.HitWater(gp, Vector3.UnitY, 3f);
        else Spread(I._scorches, ground, Math.Clamp(scale, 0.7f, 1.4f) * look.Scorch, ScorchLife, 0.012f);
    }

    private void Blast(Vector3 at, Vector3 gp, Vector3 gn, in BlastLook look, float s, SurfaceType surface, bool grounded, BlastKind kind)
    {
        var up = Vector3.UnitY;
        var root = MathF.Sqrt(s);
        _blastGlow.Emit(at + up * 0.4f * s, default, look.Flash * s, 0.08f, new Color(1f, 0.95f, 0.85f));
        _blastGlow.Emit(at + up * 0.3f * s, default, look.Flash * 0.65f * s, 0.14f, new Color(1f, 0.7f, 0.35f));
        var burns = kind is BlastKind.AirStrike or BlastKind.Barrel or BlastKind.Vehicle;
        _blasts[_blastCursor].Flash(at + up * (look.FireRadius * 0.5f + 0.8f), new Color(1f, 0.6f, 0.25f), look.Light * (1f + 0.3f * _darkness) * 3f, look.Range, burns ? 0.9f : 0.4f);
        _blastCursor = (_blastCursor + 1) % _blasts.Length;
        _ringShock.Emit(at + up * 0.5f * s, default, look.Ring * 0.8f, 0.14f, new Color(1f, 0.97f, 0.92f, 0.12f));

        var (dust, room) = (DustOf(surface), RoomAround(at));
        if (grounded) Skirt(gp, gn, look, s, dust, room);
        for (var i = surface == SurfaceType.Water ? look.Fire / 3 : FxQuality.Scaled(look.Fire, 3); i > 0; i--)
        {
            var u = Dice.Effects.InsideSphere();
            _fire.Emit(at + new Vector3(0.6f * u.X, 0.48f * Math.Abs(u.Y), 0.6f * u.Z) * look.FireRadius + up * 0.35f * s, (Dice.Effects.InsideSphere() * 0.8f + up * 0.9f) * Rand(1.5f, 4.5f) * root, Math.Max(look.FireRadius, 0.7f) * Rand(1.1f, 1.9f), look.FireLife * Rand(0.7f, 1.3f), new Color(1f, Rand(0.8f, 0.92f), Rand(0.7f, 0.85f)));
        }

        for (var i = burns ? kind == BlastKind.Barrel ? 2 : 4 : 0; i > 0 && _pendingPops.Count < 16; i--)
            _pendingPops.Add((at + Dice.Effects.InsideSphere() * 0.7f * look.FireRadius + up * look.FireRadius * 0.3f * i, Now + Rand(0.08f, 0.35f) + 0.06f * i, look.FireRadius * 0.6f, look.FireLife * 0.8f));
        for (var i = FxQuality.Scaled(look.Sparks, 4); i > 0; i--)
            _sparks.Emit(at + up * 0.2f, (Dice.Effects.InsideSphere() + up * 0.8f).Direction() * Rand(7f, 18f) * root, Rand(0.025f, 0.05f), Rand(0.35f, 0.9f), new Color(1f, Rand(0.5f, 0.75f), 0.25f));
        for (var i = FxQuality.Scaled(look.Embers, 0); i > 0; i--)
            _embers.Emit(at + Dice.Effects.InsideSphere() * 0.5f * look.FireRadius + up * 0.5f * look.FireRadius, (Dice.Effects.InsideSphere() + up * 1.2f) * Rand(2f, 7f) * root, Rand(0.04f, 0.08f), Rand(1.2f, 2.8f), Color.White);
        ThrowDirt(at, gn, look, s, surface == SurfaceType.Salt, kind == BlastKind.Mortar);
        if (kind == BlastKind.Mortar && grounded && surface != SurfaceType.Water) Geyser(gp, gn, s, surface == SurfaceType.Salt, room);
        Column(at, gp, gn, look, s, kind == BlastKind.Mortar, dust, room);
    }

    private static Color DustOf(SurfaceType surface) => surface switch
    {
        SurfaceType.Dirt => new(0.56f, 0.48f, 0.37f, 0.65f),
        SurfaceType.Salt => new(0.92f, 0.91f, 0.88f, 0.6f),
        SurfaceType.Water => new(0.85f, 0.9f, 0.95f, 0.5f),
        _ => new(0.62f, 0.58f, 0.52f, 0.6f),
    };

    /// <summary>Dust that runs outwards along the ground.</summary>
    private void Skirt(Vector3 gp, Vector3 gn, in BlastLook look, float s, Color dust, in Room room)
    {
        Ring(gp + gn * 0.05f, gn, look.Ring, 0.55f, dust.WithAlpha(0.3f));
        var across = Vector3.Normalize(Vector3.Cross(gn, Math.Abs(gn.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        var along = Vector3.Cross(gn, across);
        var count = FxQuality.Scaled(look.Skirt, 6);
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + Rand(-0.3f, 0.3f)) / count);
            var way = across * cos + along * sin;
            Billow(_dust, room, gp + gn * 0.3f * s + way * 0.4f * s, way * Rand(6f, 10f) * MathF.Sqrt(look.Ring / 7.5f) + gn * Rand(0.3f, 1f), s * Rand(0.8f, 1.3f), Rand(1.4f, 2.4f), dust);
        }
    }

    private void ThrowDirt(Vector3 at, Vector3 gn, in BlastLook look, float s, bool salt, bool mortar)
    {
        var root = MathF.Sqrt(s);
        for (var i = FxQuality.Scaled(look.Debris, 3); i > 0; i--)
            _debris.Emit(new ParticleStart(at + Vector3.UnitY * 0.25f + Dice.Effects.InsideSphere() * 0.25f * s, (mortar ? Cone(1.6f * gn, 0.55f) : Cone(0.9f * gn + 0.3f * Vector3.UnitY, 0.95f)) * Rand(4.5f, 12f) * root)
            {
                Size = root * Rand(0.035f, 0.13f) * new Vector3(Rand(0.7f, 1.4f), Rand(0.5f, 1f), Rand(0.7f, 1.4f)), Life = Rand(2.2f, 3.6f),
                Angles = Dice.Effects.OnSphere() * 180f, Spin = Dice.Effects.InsideSphere() * 720f,
            });
        for (var i = FxQuality.Scaled(look.Grit, 6); i > 0; i--)
            _chips.Emit(at + Vector3.UnitY * 0.2f, (mortar ? Cone(2f * gn + Vector3.UnitY, 0.45f) * Rand(4f, 16f) : Cone(gn + 0.4f * Vector3.UnitY, 0.8f) * Rand(4f, 11f)) * root, Rand(0.02f, 0.06f), Rand(0.9f, 2f), salt ? new Color(0.9f, 0.9f, 0.88f) : new Color(0.22f, 0.19f, 0.15f));
    }

    /// <summary>Earth that a shell throws up from below.</summary>
    private void Geyser(Vector3 gp, Vector3 gn, float s, bool salt, in Room room)
    {
        var (root, from) = (MathF.Sqrt(s), gp + gn * 0.3f);
        var earth = salt ? new Color(0.88f, 0.87f, 0.84f, 0.85f) : new Color(0.42f, 0.35f, 0.27f, 0.9f);
        for (var i = FxQuality.Scaled(40, 10); i > 0; i--)
        {
            var v = Dice.Effects.Value;
            var way = gn * (3f + 13f * v) + new Vector3(Rand(-1f, 1f), 0f, Rand(-1f, 1f)) * (0.8f + 3.2f * v);
            Billow(_dust, room, from + Dice.Effects.InsideSphere() * 0.5f * s, way * root, (0.9f + 0.7f * v) * s * Rand(1f, 1.6f), Rand(3.5f, 5.5f), earth);
        }

        for (var i = FxQuality.Scaled(24, 8); i > 0; i--) _chips.Emit(from, Cone(gn, 0.25f) * Rand(8f, 16f), Rand(0.05f, 0.1f), Rand(1.6f, 2.6f), new Color(0.2f, 0.16f, 0.12f));
    }

    private void Column(Vector3 at, Vector3 gp, Vector3 gn, in BlastLook look, float s, bool mortar, Color dust, in Room room)
    {
        var count = FxQuality.Scaled(look.Smoke, 4);
        for (var i = 0; i < count; i++)
        {
            var part = i / Math.Max(count - 1f, 1f);
            var grey = look.Grey * Rand(0.85f, 1.15f);
            var colour = mortar ? new Color(1.35f * grey, 1.2f * grey, grey, 0.75f) : new Color(grey, 0.97f * grey, 0.93f * grey, 0.85f - 0.25f * part);
            var way = new Vector3(Rand(-1f, 1f), 0f, Rand(-1f, 1f)) * (1.1f * part * part + 0.3f) + Vector3.UnitY * ((0.95f * look.Rise - 1.2f) * part * part + 1.2f);
            Billow(_smoke, room, at + Vector3.UnitY * (0.5f * MathF.Sqrt(s) + 0.25f * part * look.Rise) + Dice.Effects.InsideSphere() * 0.6f * s, way * Rand(0.85f, 1.15f), (0.9f + 0.7f * part) * s * Rand(1.6f, 2.6f), look.SmokeLife * Rand(0.75f, 1.25f), colour);
        }

        for (var i = FxQuality.Scaled(look.Size > 2f ? 10 : 6, 2); i > 0; i--)
            Billow(_smoke, room, gp + gn * 0.5f * s + Dice.Effects.InsideSphere() * 1.2f * s, (Dice.Effects.InsideSphere() * 0.8f + Vector3.UnitY * 0.3f) * s, s * Rand(1.8f, 2.8f), Rand(3f, 5f), new Color(0.85f * dust.R, 0.85f * dust.G, 0.85f * dust.B, 0.55f));
    }

    /// <summary>What still burns goes up a moment later.</summary>
    private void StepPending()
    {
        for (var i = _pendingPops.Count - 1; i >= 0; i--)
        {
            var (at, due, radius, life) = _pendingPops[i];
            if (due > Now) continue;
            _pendingPops.RemoveAt(i);
            for (var puff = FxQuality.Scaled(5, 2); puff > 0; puff--)
                _fire.Emit(at + Dice.Effects.InsideSphere() * 0.5f * radius, (Dice.Effects.InsideSphere() * 0.6f + Vector3.UnitY) * Rand(1.5f, 3.5f), Math.Max(radius, 0.8f) * Rand(1f, 1.6f), life * Rand(0.7f, 1.2f), new Color(1f, Rand(0.85f, 1f), Rand(0.7f, 0.9f)));
            _blastGlow.Emit(at, default, radius * 2.2f, 0.07f, new Color(1f, 0.75f, 0.45f, 0.8f));
        }
    }
}
