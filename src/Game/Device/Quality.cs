namespace Quellor;

/// <summary>
/// What picture and effects may cost: worked out here, from the machine, what the player has chosen, and what has to be spared for now, and written by
/// nobody else. Each of the three changes by itself, so that what goes up and comes down again ends in the same picture.
/// </summary>
/// <param name="MapDetail">1 low to 3 high.</param>
/// <param name="FrameCap">Most pictures a second; 0 for no limit.</param>
/// <param name="Top">What the player has when nothing is spared for heat.</param>
public sealed record Quality(PictureQuality Picture, EffectsQuality Effects, WeatherQuality Weather, bool LowEffects, int MapDetail, int FrameCap, HeatLevel Top)
{
    private const int SmallShadows = 1024, UsualShadows = 2048, PhoneBlastsAtOnce = 2;

    /// <summary>A phone's screen is small: what is far off shows no shadows there.</summary>
    private const float PhoneShadows = 40f, LiteShadows = 20f, LiteScale = 0.7f, WeakestScale = 0.6f, PhoneCaster = 0.6f;

    /// <summary>Percent that make up for what a phone's picture lacks in light and shadow.</summary>
    private const float PhoneContrast = 10f, PhoneSaturation = 10f, LowSaturation = 8f;

    private static QualityLevel _machineLevel = QualityLevel.High;
    private static Strain _strain;

    public static MachineQuality Machine { get; private set; } = MachineQuality.Of(DeviceProfile.Desktop, QualityLevel.High);

    public static Quality Now { get; private set; } = Resolve(Machine, new PlayerQuality(), default);

    /// <summary>What fits the machine, where the player leaves it open. The window knows it; pictures and measurements choose their own.</summary>
    public static QualityLevel MachineLevel
    {
        get => _machineLevel;
        set
        {
            _machineLevel = value;
            Refresh();
        }
    }

    public static Strain Strain
    {
        get => _strain;
        set
        {
            if (_strain == value) return;
            _strain = value;
            var before = Now;
            Refresh();
            // Weather and bodies read it when they hear of a change.
            if (Now with { FrameCap = before.FrameCap } != before) GameSettings.NotifyChanged();
        }
    }

    /// <summary>Phones that draw few pixels show nights with brighter shadows and more glow.</summary>
    public bool LiftsNights { get; init; }

    /// <summary>The player has left the level to the machine, and there is a lighter one.</summary>
    public static bool CanSpareMore => GameSettings.GraphicsTier == 0 && Now.Picture.Level > QualityLevel.Software;

    /// <summary>What the player has switched by himself makes another picture than the level that he has chosen.</summary>
    public static bool IsCustom
    {
        get
        {
            var chosen = GameSettings.ChosenQuality;
            // On a phone, frame rate, pixels, shapes and effects belong to a level, too.
            var preset = !Machine.OnPhone ? chosen with { Shadows = null, Post = null, AntiAliasing = null } : new PlayerQuality
            {
                Tier = chosen.Tier, BlastShake = chosen.BlastShake,
                BlastScreenFx = chosen.BlastScreenFx is false ? false : null, EarRinging = chosen.EarRinging is false ? false : null,
            };
            return Resolve(Machine, chosen, default) != Resolve(Machine, preset, default);
        }
    }

    /// <summary>From what the player has down to the least.</summary>
    public List<HeatLevel> Ladder => MobileGraphicsRules.Ladder(Top, Machine.FrameCaps, ThermalProfile.For(Machine.Heat).ScaleStep);

    public static Quality Resolve(MachineQuality machine, PlayerQuality player, Strain strain)
    {
        var level = LevelOf(machine, player, strain);
        var picture = Chosen(PictureOf(machine, level), player);
        var cap = CapOf(machine, player, level);
        var top = new HeatLevel(picture.Scale, cap, level <= QualityLevel.Low);
        if (strain.Heat > 0)
        {
            var ladder = MobileGraphicsRules.Ladder(top, machine.FrameCaps, ThermalProfile.For(machine.Heat).ScaleStep);
            var rung = ladder[Math.Min(strain.Heat, ladder.Count - 1)];
            if (rung.tierLow && level > QualityLevel.Low)
            {
                // What the player has added counts again when it is cool; what he does without stays away.
                level = QualityLevel.Low;
                player = player with
                {
                    MapDetail = 1,
                    Shadows = player.Shadows == GfxSettings.ShadowsOn ? null : player.Shadows,
                    Post = player.Post is true ? null : player.Post,
                    AntiAliasing = player.AntiAliasing is true ? null : player.AntiAliasing,
                };
                picture = Chosen(PictureOf(machine, level), player);
            }

            picture = picture with { Scale = rung.scale };
            cap = rung.cap;
        }

        if (strain.Weak) picture = picture with { Scale = Math.Min(picture.Scale, WeakestScale), Bloom = false, ShadowSize = 0, SharpShadows = false };
        if ((strain.Safety || strain.Idle || strain.Weak) && cap is < 1 or > HeatSafetyMachine.Fps) cap = HeatSafetyMachine.Fps;
        var low = player.LowEffects ?? (level <= QualityLevel.Low || (machine.OnPhone && player.Tier is not (MobileRuntime.TierMedium or MobileRuntime.TierUltra)));
        var detail = player.MapDetail > 0 ? player.MapDetail : level switch { <= QualityLevel.Low => 1, QualityLevel.Medium => 2, _ => 3 };
        var effects = !low && !strain.Weak ? EffectsQuality.Full : strain.Weak || level == QualityLevel.Software ? EffectsQuality.Lightest : EffectsQuality.Least;
        if (machine.OnPhone) effects = effects with { MaxBlastsAtOnce = PhoneBlastsAtOnce };
        var weather = (machine.OnPhone ? WeatherQuality.OnPhone(level) : new WeatherQuality()) with { Level = player.FogWeather ? detail : 1 };
        return new Quality(picture, Chosen(effects, player), weather, low, detail, cap, top) { LiftsNights = machine.OnPhone && level == QualityLevel.Medium && picture.Bloom };
    }

    /// <summary>Works it out anew. Options that change and devices that turn into others come here by themselves.</summary>
    internal static void Refresh()
    {
        Machine = MachineQuality.Of(Device.Profile, MachineLevel);
        Now = Resolve(Machine, GameSettings.ChosenQuality, Strain);
        RenderQuality.Use(Now.Picture);
        FramePacing.Apply(Now.FrameCap, keepPanel: Strain.Idle);
    }

    private static QualityLevel LevelOf(MachineQuality machine, PlayerQuality player, Strain strain) =>
        player.Tier == 0
            ? (QualityLevel)Math.Max((int)machine.Level - strain.Slow, (int)QualityLevel.Software)
            : (QualityLevel)Math.Min((int)MobileRuntime.LevelOf(player.Tier), (int)machine.Most);

    private static int CapOf(MachineQuality machine, PlayerQuality player, QualityLevel level)
    {
        if (!machine.OnPhone) return player.FrameCap ?? 0;
        if (player.FrameCap is { } chosen) return MobileGraphicsRules.SnapCap(chosen, machine.FrameCaps);
        return player.Tier is MobileRuntime.TierMedium or MobileRuntime.TierUltra && level > QualityLevel.Low ? 60 : machine.AutoCap;
    }

    private static PictureQuality PictureOf(MachineQuality machine, QualityLevel level)
    {
        var picture = PictureQuality.Of(level);
        if (!machine.OnPhone) return picture;
        picture = picture with
        {
            Contrast = PhoneContrast, Saturation = level <= QualityLevel.Low ? LowSaturation : PhoneSaturation, SmallestCaster = PhoneCaster, MinorShadows = false,
        };
        var budget = MobileGraphicsRules.BudgetScale(machine.Pixels, level <= QualityLevel.Low ? MobileGraphicsRules.LowMaxPixels : MobileGraphicsRules.PixelBudget);
        return level switch
        {
            QualityLevel.Software => picture with { Scale = Math.Min(WeakestScale, budget), ShadowSize = 0, Bloom = false },
            QualityLevel.Low => picture with { Scale = Math.Min(picture.Scale, budget), ShadowDistance = LiteShadows },
            QualityLevel.Medium => picture with { Scale = Math.Min(LiteScale, budget), ShadowDistance = LiteShadows, ShadowSize = SmallShadows },
            QualityLevel.High => picture with { Scale = budget, ShadowDistance = PhoneShadows },
            _ => picture,
        };
    }

    private static PictureQuality Chosen(PictureQuality picture, PlayerQuality player)
    {
        if (player.RenderPct > 0) picture = picture with { Scale = player.RenderPct / 100f };
        if (player.MapDetail > 0) picture = picture with { Detail = player.MapDetail switch { 1 => Math.Min(picture.Detail, 0.35f), 2 => 0.6f, _ => Math.Max(picture.Detail, 1f) } };
        if (player.AntiAliasing is { } smooth) picture = picture with { SmoothEdges = smooth, Samples = smooth ? picture.Samples : 1 };
        if (player.Post is { } post) picture = picture with { Bloom = post, CornerShade = picture.CornerShade && post };
        // Without glow and dark corners, the light itself has to keep a phone's picture from looking flat.
        if (!picture.Bloom && picture.Contrast > 0f) picture = picture with { Contrast = 0f, Saturation = 0f, AmbientSaturation = 1.1f, AmbientBrightness = 0.97f };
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
        (_machineLevel, _strain) = (QualityLevel.High, default);
        Device.Changed += Refresh;
        Refresh();
    }
}
