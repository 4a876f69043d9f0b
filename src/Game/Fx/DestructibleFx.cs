/*
 * Turns the state of a destructible into particles, light and sound, first while it burns and then
 * when it breaks. A fire begins with StartBurn, is fed by one call of Burn per frame and ends with
 * StopBurn; PlayBreak stands by itself and picks its mix by the kind of the item. What belongs to
 * one fire, its light and its unspent fraction of a flame, is kept on the item, while the emitters
 * and the light pool are static and shared. They hang on a scene object that Ensure builds on
 * demand, so whatever emits must call Ensure first.
 */
namespace Quellor;

/// <summary>Flames, shards and sounds of things that burn and break. All things of a map share five kinds of particles and three flame lights.</summary>
public static class DestructibleFx
{
    private const int FlameLights = 3;

    /// <summary>
    /// A light's Enabled flag tells whether a fire holds it: disabled means free to take. Nothing
    /// else records this, so switching one off elsewhere would let a second fire take it.
    /// </summary>
    private static readonly List<Light> FlamePool = new(FlameLights);
    private static SceneObject? _root;
    /// <summary>
    /// Unset until Ensure has run, and again stale once the root is gone; hence the call to Ensure
    /// at the head of the methods that emit.
    /// </summary>
    private static Particles _fire = null!, _smoke = null!, _shards = null!, _splinters = null!, _sparks = null!;

    private static Dice Dice => Dice.Effects;

    public static void Prewarm() => Ensure();

    /// <summary>
    /// Lends the item a free flame light if there is one. With three fires lit already, a fourth
    /// gets none and burns without; Burn allows for that. An item that still holds a light keeps
    /// it.
    /// </summary>
    public static void StartBurn(Destructible item)
    {
        Ensure();
        item.emitCarry = 0f;
        if (!item.burnLight.Exists() && FlamePool.Find(light => light.Exists() && !light.Enabled) is { } free)
        {
            free.Enabled = true;
            item.burnLight = free;
        }

        var jet = item.kind == DestructibleKind.GasCanister;
        Sound(jet ? "Debris/gas__jet" : "Debris/leak__hiss", item.FxPoint, jet ? 0.95f : 0.8f, (0.94f, 1.06f), 45f);
    }

    /// <summary>
    /// Gives the light back to the pool. The item must forget it as well, or a later Burn would
    /// move and brighten a light that by then belongs to another fire.
    /// </summary>
    public static void StopBurn(Destructible item)
    {
        if (item.burnLight.Exists()) (item.burnLight.Intensity, item.burnLight.Enabled) = (0f, false);
        item.burnLight = null;
    }

    /// <summary>One frame of a fire: a drum burns upwards, a canister spits where it leaks.</summary>
    public static void Burn(Destructible item, float delta)
    {
        Ensure();
        var jet = item.kind == DestructibleKind.GasCanister;
        Vector3 from = item.FxPoint, way = item.FxDir;
        // Flames are due at a steady rate per second whatever the frame rate, and the fraction is
        // carried over. A drum at 60 frames a second earns 42 / 60 = 0.7 a frame: the first emits
        // none, the second reaches 1.4, emits one and keeps 0.4, the third reaches 1.1 and emits
        // one more.
        item.emitCarry += (jet ? 90f : 42f) * delta;
        for (; item.emitCarry >= 1f; item.emitCarry--)
        {
            if (jet)
                _fire.Emit(from + Jitter(0.03f), (way + Jitter(0.12f)).Direction() * Dice.Range(5f, 9f), Dice.Range(0.14f, 0.3f), Dice.Range(0.16f, 0.3f), new Color(1f, Dice.Range(0.6f, 0.85f), 0.3f));
            else
                _fire.Emit(
                    from + Jitter(0.07f), (way * 0.5f + Vector3.UnitY + Jitter(0.2f)) * Dice.Range(1.3f, 2.3f), Dice.Range(0.34f, 0.6f), Dice.Range(0.3f, 0.6f), new Color(1f, Dice.Range(0.62f, 0.8f), 0.36f));
        }

        // Smoke is sparse enough for a roll of the dice instead of a carry: 16 * 1/60 gives a drum
        // about 0.27 a frame, or some 16 puffs a second. A long frame still yields one puff at the
        // most.
        if (Dice.Chance((jet ? 8f : 16f) * delta))
        {
            var grey = Dice.Range(0.1f, 0.18f);
            _smoke.Emit(from + Vector3.UnitY * 1.1f + Jitter(0.12f), Vector3.UnitY * 1.4f + Jitter(0.25f), Dice.Range(0.5f, 0.9f), Dice.Range(2f, 3.2f), new Color(grey, 0.94f * grey, 0.86f * grey, 0.5f));
        }

        if (!item.burnLight.Exists()) return;
        item.burnLight.Transform.Position = from + Vector3.UnitY * 0.25f;
        // Drawn anew each frame, which makes the flicker: 1.4 to 2.6 for a drum, 1.68 to 3.12 for
        // a canister.
        item.burnLight.Intensity = (jet ? 1.2f : 1f) * Dice.Range(1.4f, 2.6f);
    }

    public static void PlayBreak(Destructible item)
    {
        Ensure();
        Vector3 center = item.Center, from = item.FxPoint, way = item.FxDir, up = Vector3.UnitY;
        switch (item.kind)
        {
            case DestructibleKind.ExplosiveBarrel:
                Fx.Explosion(center, Fx.BlastKind.Barrel, 1f);
                Sparks(center + up * 0.3f, up, 24, 4f, 11f);
                AudioPlayer.Play3D(Sfx.Explosion, center, 1f, Dice.Range(0.8f, 0.9f), 150f);
                Sound("Debris/debris__scrap", center, 0.7f, (0.85f, 1f), 50f);
                CamShake.At(center, 0.7f, 24f, 0f);
                break;
            case DestructibleKind.GasCanister:
                Fx.Explosion(center, Fx.BlastKind.Grenade, 0.7f);
                Sparks(center, way, 16, 3f, 9f);
                AudioPlayer.Play3D(Sfx.Explosion, center, 0.85f, Dice.Range(1.12f, 1.25f), 110f);
                CamShake.At(center, 0.4f, 14f, 0f);
                break;
            case DestructibleKind.CrateStack:
                Splinters(item);
                Sound("Debris/wood__break", center, 0.95f, (0.9f, 1.08f), 60f);
                break;
            case DestructibleKind.Light:
                Sparks(from, -up, 22, 1.5f, 5f);
                Shards(from, new Vector3(0.4f, 0.02f, 0.1f), -up, 10, 0.6f);
                Sound("Debris/elec__zap", from, 0.75f, (0.92f, 1.08f), 40f);
                Sound("Debris/glass__break", from, 0.35f, (1.2f, 1.4f), 30f);
                break;
            default:
                // Any other kind breaks like a pane. Its half size is turned into world axes,
                // where a turn can make parts negative; Abs restores them, so that Shards gets
                // ranges from low to high. Half sizes (1, 0.5, 0.05) turned 90 degrees about Y
                // become (0.05, 0.5, -1) and then (0.05, 0.5, 1).
                Shards(center, Vector3.Abs(Vector3.Transform(item.extents, item.Transform.Rotation)), way, 46, 1f);
                Sound("Debris/glass__break", center, 0.95f, (0.92f, 1.08f), 55f);
                break;
        }
    }

    private static void Sparks(Vector3 from, Vector3 way, int count, float slowest, float fastest)
    {
        // The random part may be longer than the 0.8 along the way, so a few sparks fly backwards.
        // The sum is brought to length one before the speed is applied, so the scatter doesn't
        // change how fast they go.
        for (var i = 0; i < count; i++)
            _sparks.Emit(
                from + Jitter(0.05f), (way * 0.8f + Jitter(1f)).Direction() * Dice.Range(slowest, fastest), Dice.Range(0.02f, 0.045f), Dice.Range(0.35f, 0.8f),
                new Color(1f, Dice.Range(0.75f, 0.95f), Dice.Range(0.4f, 0.7f)));
    }

    /// <summary>To both sides of a pane.</summary>
    private static void Shards(Vector3 center, Vector3 reach, Vector3 across, int count, float speed)
    {
        // Reach is half the size of the box along the world axes, and must not be negative. Each
        // shard picks one face of the pane at random; speed scales its whole velocity, the small
        // lift included.
        for (var i = 0; i < count; i++)
        {
            var at = center + new Vector3(Dice.Range(-reach.X, reach.X), Dice.Range(-reach.Y, reach.Y), Dice.Range(-reach.Z, reach.Z));
            var side = Dice.Chance(0.5f) ? 1f : -1f;
            var light = Dice.Range(0.7f, 0.95f);
            _shards.Emit(
                at, (across * (side * Dice.Range(0.4f, 2.2f)) + Jitter(0.8f) + Vector3.UnitY * 0.3f) * speed, Dice.Range(0.03f, 0.1f), Dice.Range(0.7f, 1.3f),
                new Color(0.85f * light, 0.95f * light, light, Dice.Range(0.45f, 0.8f)));
        }
    }

    private static void Splinters(Destructible item)
    {
        for (var i = 0; i < 34; i++)
        {
            var reach = item.extents;
            // Drawn in the item's own axes and then rotated, so the splinters fill the stack as it
            // stands, even when it is turned.
            var offset = Vector3.Transform(new Vector3(Dice.Range(-reach.X, reach.X), Dice.Range(-reach.Y, reach.Y), Dice.Range(-reach.Z, reach.Z)), item.Transform.Rotation);
            // Splinters fly away from the middle. Within about 3 cm of it (0.001 is a squared
            // length) the offset gives no useful direction, so a random one takes its place.
            var way = offset.LengthSquared() > 0.001f ? offset.Direction() : Dice.OnSphere();
            _splinters.Emit(
                item.Center + offset, (way + Vector3.UnitY * 0.8f + Jitter(0.4f)) * Dice.Range(1.5f, 5.5f), Dice.Range(0.06f, 0.22f), Dice.Range(0.8f, 1.5f),
                Dice.Chance(0.4f) ? new Color(0.36f, 0.25f, 0.16f) : new Color(0.66f, 0.5f, 0.32f));
        }
    }

    private static Vector3 Jitter(float radius) => Dice.InsideSphere() * radius;

    private static void Sound(string name, Vector3 at, float volume, (float from, float to) pitch, float reach)
    {
        var tone = Dice.Range(pitch.from, pitch.to);
        // A name the bank doesn't know still makes a noise: the general debris sound, with the
        // same volume, pitch and reach.
        if (SoundBank.Named(name) is { } clip) AudioPlayer.Play3D(clip, at, volume, tone, reach);
        else AudioPlayer.Play3D(Sfx.Debris, at, volume, tone, reach);
    }

    /// <summary>Everything hangs on one object of the scene, and is made again in the next one.</summary>
    private static void Ensure()
    {
        // Cheap when all is built, so it may be called every frame. A root that no longer exists
        // leads to a full rebuild, emitters and lights alike.
        if (_root.Exists()) return;
        _root = new SceneObject("[DestructibleFX]");
        //                                                                                                             most  gravity
        _fire = Make("Flames", FxMaterials.FireSoft, 240, -0.3f, sheet: true);
        _smoke = Make("BurnSmoke", FxMaterials.LitSmoke, 120, -0.05f, sheet: true);
        _shards = Make("GlassShards", FxMaterials.Chip, 260, 1.4f, tumbles: true);
        _splinters = Make("Splinters", FxMaterials.Chip, 200, 1.5f, tumbles: true);
        _sparks = Make("ElecSparks", FxMaterials.Spark, 200, 1.1f);
        // Flames lick upwards to a point and redden as they cool.
        (_fire.SizeOverLife, _fire.Spin) = (Curve.Linear((0f, 0.7f), (0.25f, 1f), (1f, 0.25f)), (-90f, 90f));
        // Replaces the plain fade that Make has set, so it has to come after Make. Opacity starts
        // at 0, peaks at 0.8 after 15% of the life and ends at 0, so flames neither pop in nor
        // out.
        _fire.ColorOverLife = new Gradient([(0f, Color.White), (0.5f, new Color(1f, 0.8f, 0.6f)), (1f, new Color(1f, 0.45f, 0.25f))], [(0f, 0f), (0.15f, 0.8f), (0.6f, 0.6f), (1f, 0f)]);
        (_smoke.SizeOverLife, _smoke.Force) = (Curve.Linear((0f, 0.5f), (1f, 2.4f)), new Vector3(0.3f, 0f, 0.1f));
        (_sparks.Shape, _sparks.Stretch) = (ParticleShape.Stretched, new Vector2(0.04f, 1.5f));
        // Lights from an earlier root would otherwise stay in the list beside the three new ones.
        FlamePool.Clear();
        for (var i = 0; i < FlameLights; i++)
        {
            var light = new SceneObject("FlameLight", _root.Transform).Add<Light>();
            (light.Range, light.Intensity, light.Color, light.Enabled) = (6f, 0f, new Color(1f, 0.58f, 0.25f), false);
            FlamePool.Add(light);
        }
    }

    /// <summary>
    /// Needs _root to be set already, as the emitter becomes its child. Gives common defaults,
    /// which Ensure then overrides where a kind needs its own.
    /// </summary>
    private static Particles Make(string name, Material material, int most, float gravity, bool sheet = false, bool tumbles = false)
    {
        var made = new SceneObject(name, _root!.Transform).Add<Particles>();
        (made.Material, made.Max, made.Gravity) = (material, FxQuality.Scaled(most, 8), gravity);
        made.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 1f), (0.6f, 1f), (1f, 0f)]);
        // Gravity above 1 marks solid bits, which shrink to 35%; the lighter kinds grow from half
        // to one and a half times their size. Flames and smoke take the second curve only until
        // Ensure sets theirs.
        made.SizeOverLife = gravity > 1f ? Curve.Linear((0f, 1f), (1f, 0.35f)) : Curve.Linear((0f, 0.5f), (1f, 1.5f));
        (made.RandomTurn, made.SheetSide) = (sheet || tumbles, sheet ? 2 : 1);
        if (tumbles) made.Spin = (-515f, 515f);
        return made;
    }

    /// <summary>
    /// Forgets the root and the lights, so that the next Ensure builds anew. The emitters may keep
    /// their old values, since Ensure overwrites them before they are used.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _root = null;
        FlamePool.Clear();
    }
}
