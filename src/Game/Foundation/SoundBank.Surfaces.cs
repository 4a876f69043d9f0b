namespace Quellor;

/// <summary>What steps, casings and bullets sound like on each surface.</summary>
public static partial class SoundBank
{
    private static readonly (string Step, string Bounce, string Impact)[] Surfaces =
    [
        /* Concrete */ ("concrete", "Grenade/bounce__hard",  "Impacts/impact__concrete"),
        /* Metal    */ ("metal",    "Grenade/bounce__metal", "Impacts/impact__metal"),
        /* Wood     */ ("wood",     "Grenade/bounce__wood",  "Impacts/impact__wood"),
        /* Dirt     */ ("dirt",     "Grenade/bounce__soft",  "Impacts/impact__dirt"),
        /* Salt     */ ("salt",     "Grenade/bounce__soft",  "Impacts/impact__dirt"),
        /* Water    */ ("water",    "Grenade/bounce__soft",  "Impacts/impact__dirt"),
        /* Flesh    */ ("concrete", "Grenade/bounce__soft",  "Impacts/impact__flesh"),
        /* Glass    */ ("concrete", "Grenade/bounce__hard",  "Impacts/impact__concrete"),
    ];

    private static readonly string[] RunKeys = [.. Surfaces.Select(surface => "Foley/run__" + surface.Step)];
    private static readonly string[] WalkKeys = [.. Surfaces.Select(surface => "Foley/walk__" + surface.Step)];
    private static readonly string[] StepKeys = [.. Surfaces.Select(surface => "Foley/step__" + surface.Step)];

    /// <summary>Where nobody has recorded steps in water, they sound soft.</summary>
    public static SoundClip Footstep(SurfaceType surface, bool running = false) =>
        Step(surface, running) ?? (surface == SurfaceType.Water ? Step(SurfaceType.Dirt, running) : null) ?? Named("Foley/walk__concrete") ?? Named("Foley/step__concrete") ?? Synth(Sfx.Footstep);

    private static SoundClip? Step(SurfaceType surface, bool running) =>
        (running ? Named(RunKeys[(int)surface]) : null) ?? Named(WalkKeys[(int)surface]) ?? Named(StepKeys[(int)surface]);

    /// <summary>Straps and pouches of somebody who moves.</summary>
    public static SoundClip? GearRattle() => Named("Foley/gear__rattle");

    public static SoundClip Landing() => Named("Foley/land__rocks") ?? Get(Sfx.Land);

    /// <summary>A spent case that drops.</summary>
    public static SoundClip Casing(SurfaceType surface, bool shotgunHull = false) => Named(surface switch
    {
        SurfaceType.Dirt or SurfaceType.Salt or SurfaceType.Water or SurfaceType.Flesh => "Casing/brass__dirt",
        _ when shotgunHull => "Casing/shell__hard",
        SurfaceType.Wood => "Casing/brass__wood",
        _ => null,
    }) ?? Get(Sfx.Casing);

    public static SoundClip? GrenadeBounce(SurfaceType surface) => Named(Surfaces[(int)surface].Bounce) ?? Named("Impacts/grenade__bounce");

    /// <summary>An empty magazine that drops.</summary>
    public static SoundClip MagDrop(SurfaceType surface) => Named(surface switch
    {
        SurfaceType.Dirt or SurfaceType.Salt or SurfaceType.Water => "Grenade/bounce__soft",
        SurfaceType.Wood => "Grenade/bounce__wood",
        _ => null,
    }) ?? Get(Sfx.Casing);

    /// <summary>A bullet that hits.</summary>
    public static SoundClip? Impact(SurfaceType surface) => Named(Surfaces[(int)surface].Impact);

    /// <summary>A bullet that passes.</summary>
    public static SoundClip? BulletWhiz() => Named("Bullets/whiz__by");

    /// <summary>A bullet that passes close by, faster than sound.</summary>
    public static SoundClip? BulletCrack() => Named("Bullets/crack__by");
}
