namespace Quellor;

/// <summary>What a machine is good for.</summary>
public readonly record struct MachineQuality(QualityLevel Level, bool OnPhone);

/// <summary>One step down while a device is hot.</summary>
/// <param name="scale">Share of the pixels in each direction, in place of what the player has.</param>
/// <param name="cap">Most pictures a second.</param>
/// <param name="tierLow">The picture of the lowest tier, too.</param>
public readonly record struct HeatLevel(float scale, int cap, bool tierLow);

/// <summary>
/// What picture and effects may cost: worked out here, from the machine, what the player has chosen, and heat, and written by nobody else. Each of
/// the three changes by itself, so that what goes up and comes down again ends in the same picture.
/// </summary>
public sealed record Quality(PictureQuality Picture, EffectsQuality Effects, bool LowEffects)
{
    /// <summary>How soon simpler shapes stand in, by map detail.</summary>
    private static readonly float[] DetailOf = [1f, 0.35f, 0.6f, 1f];

    private const int SmallShadows = 1024, UsualShadows = 2048;

    private static QualityLevel _machine = QualityLevel.High;
    private static HeatLevel? _heat;

    public static Quality Now { get; private set; } = Resolve(new MachineQuality(QualityLevel.High, OnPhone: false), new PlayerQuality(), heat: null);

    /// <summary>What fits the machine, where the player leaves it open. The window knows it; pictures and measurements choose their own.</summary>
    public static QualityLevel MachineLevel
    {
        get => _machine;
        set
        {
            _machine = value;
            Refresh();
        }
    }

    /// <summary>Null while nothing has to be spared for heat.</summary>
    [Pending("Heat management")]
    public static HeatLevel? Heat
    {
        get => _heat;
        set
        {
            if (_heat == value) return;
            _heat = value;
            Refresh();
            MobileRuntime.ApplyFrameRate();
        }
    }

    public static Quality Resolve(MachineQuality machine, PlayerQuality player, HeatLevel? heat)
    {
        var level = player.Tier switch
        {
            MobileRuntime.TierLow => QualityLevel.Low,
            MobileRuntime.TierLite => QualityLevel.Medium,
            MobileRuntime.TierMedium => QualityLevel.High,
            MobileRuntime.TierUltra => QualityLevel.Ultra,
            _ => machine.Level,
        };
        if (heat is { tierLow: true } && level > QualityLevel.Low)
        {
            // What the player has added counts again when it is cool; what he does without stays away.
            level = QualityLevel.Low;
            player = player with
            {
                Shadows = player.Shadows == GfxSettings.ShadowsOn ? null : player.Shadows,
                Post = player.Post is true ? null : player.Post,
                AntiAliasing = player.AntiAliasing is true ? null : player.AntiAliasing,
            };
        }

        var low = player.LowEffects ?? machine.OnPhone;
        var picture = Chosen(PictureQuality.Of(level), player);
        if (heat is { } hot) picture = picture with { Scale = Math.Clamp(hot.scale, 0.25f, 1f) };
        return new Quality(picture, Chosen(low ? EffectsQuality.Least : EffectsQuality.Full, player), low);
    }

    /// <summary>Works it out anew. Options that change and devices that turn into others come here by themselves.</summary>
    internal static void Refresh()
    {
        Now = Resolve(new MachineQuality(MachineLevel, Device.IsMobile), GameSettings.ChosenQuality, Heat);
        RenderQuality.Use(Now.Picture);
    }

    private static PictureQuality Chosen(PictureQuality picture, PlayerQuality player)
    {
        if (player.RenderPct > 0) picture = picture with { Scale = player.RenderPct / 100f };
        if (player.MapDetail > 0) picture = picture with { Detail = DetailOf[player.MapDetail] };
        if (player.AntiAliasing is { } smooth) picture = picture with { SmoothEdges = smooth };
        if (player.Post is { } post) picture = picture with { Bloom = post, CornerShade = picture.CornerShade && post };
        return player.Shadows switch
        {
            GfxSettings.ShadowsOff => picture with { ShadowSize = 0, SharpShadows = false },
            GfxSettings.ShadowsLow => picture with { ShadowSize = SmallShadows, SharpShadows = false },
            GfxSettings.ShadowsOn => picture with { ShadowSize = Math.Max(UsualShadows, picture.ShadowSize), SharpShadows = true },
            _ => picture,
        };
    }

    private static EffectsQuality Chosen(EffectsQuality effects, PlayerQuality player) => effects with
    {
        MuzzleLights = player.MuzzleLights ?? effects.MuzzleLights,
        WorldShells = player.WorldShells ?? effects.WorldShells,
        BarrelSmoke = player.BarrelSmoke ?? effects.BarrelSmoke,
        DroppedMags = player.DroppedMags ?? effects.DroppedMags,
        BlastScreenFx = player.BlastScreenFx ?? effects.BlastScreenFx,
        EarRinging = player.EarRinging ?? effects.EarRinging,
        BlastShakeScale = player.BlastShake ?? effects.BlastShakeScale,
    };

    [LoadHook(LoadPhase.CodeLoaded, -100)]
    internal static void Begin()
    {
        (_machine, _heat) = (QualityLevel.High, null);
        Device.Changed += Refresh;
        Refresh();
    }
}
