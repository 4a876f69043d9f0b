/*
 * Holds one mood state and writes it to the sun, the sky fill, the ambient light, the fog, the sky
 * and the lamps. OnCreated applies the start mood at once; SetMood sets up a blend that OnUpdate
 * carries on, mixing the lights while blendVolume fades the new grade in over baseVolume. When the
 * blend is done, baseVolume takes the new grade, CurrentMood changes and MoodChanged is raised. A
 * change of quality switches lamps and picks the base grade again, and OnLateUpdate keeps a dim
 * light above the camera.
 */
namespace Quellor;

/// <summary>Lights a map by one mood, and can lead over to another.</summary>
[Order(update: -50, late: 1_100)]
public sealed class MoodController : Component
{
    /// <summary>From the strength that moods are written in to the engine's.</summary>
    private const float SunScale = 1.45f;
    private const float AmbientScale = 1.05f;
    private const float FillHeight = 0.4f;

    /// <summary>
    /// What the lights show now, also halfway through a blend, so a new blend sets out from there.
    /// </summary>
    private MoodState _current;
    private Blending? _blend;
    private Light? _cameraFill;
    /// <summary>
    /// The quality that was last applied; OnUpdate compares it with the present one.
    /// </summary>
    private bool _lowTier, _liftsNights;

    private sealed record Blending(MoodState From, MoodPreset To, float Seconds)
    {
        /// <summary>
        /// The share of the time that has passed, 0 to 1, not seconds.
        /// </summary>
        public float Passed { get; set; }
    }

    public static MoodController? I { get; private set; }

    public Light? sun;
    public Light? skyFill;
    public PostVolume? baseVolume;

    /// <summary>Fades the next mood's grade in.</summary>
    public PostVolume? blendVolume;

    /// <summary>The lamps that follow the mood, and what each gives at full level.</summary>
    public Light[] practicals = [];

    public float[] practicalBase = [];

    /// <summary>Lamps that weak machines keep too.</summary>
    public bool[] practicalEssential = [];

    /// <summary>Bulbs that are seen while their lamps burn.</summary>
    public Renderer[] practicalGlows = [];

    public string startMood = "Dusk";
    public MoodPreset[] moods = [];
    public float fillRange = 14f;
    public float fillKelvin = 6000f;

    /// <summary>
    /// Stays the old mood until a blend has ended.
    /// </summary>
    public string CurrentMood { get; private set; } = "";

    public bool IsBlending => _blend is not null;

    public Signal<string> MoodChanged { get; } = new();

    /// <summary>Leads over to another mood; false when the map has none of that name.</summary>
    public bool SetMood(string moodName, float seconds)
    {
        if (Find(moodName) is not { } target)
        {
            Log.Warn($"[MoodController] Unknown mood '{moodName}'.");
            return false;
        }

        // Without time, or while this isn't running, the length is 0 and the Step below finishes
        // the blend, so MoodChanged is raised before SetMood returns.
        _blend = new Blending(_current, target, Running ? Math.Max(0f, seconds) : 0f);
        if (blendVolume.Live() is { } volume) (volume.Profile, volume.Weight) = (GradeOf(target), 0f);
        Step(_blend);
        return true;
    }

    /// <summary>
    /// Changes the lights only: the grades and CurrentMood stay, and a blend under way overwrites
    /// it in its next step.
    /// </summary>
    public void ApplyPresetImmediate(MoodPreset preset)
    {
        _current = MoodState.From(preset);
        Apply();
    }

    protected override void OnCreated()
    {
        if (I.Exists()) Log.Warn("[MoodController] More than one in the scene; the newest wins.");
        I = this;
        // Has to come before the first GradeOf, which reads _liftsNights.
        KeepToTier();
        // An unknown start mood gives way to the first in the list; with no moods at all the
        // component switches itself off.
        if ((Find(startMood) ?? (moods.Length > 0 ? moods[0] : null)) is not { } mood)
        {
            Enabled = false;
            return;
        }

        CurrentMood = mood.name;
        if (blendVolume.Exists()) blendVolume.Weight = 0f;
        if (baseVolume.Exists()) baseVolume.Profile = GradeOf(mood);
        ApplyPresetImmediate(mood);
    }

    protected override void OnUpdate()
    {
        // Players change the quality of the picture in the middle of a fight.
        if (_lowTier != RenderQuality.Level <= QualityLevel.Low || _liftsNights != Quality.Now.LiftsNights) KeepToTier();
        if (_blend is { } blend) Step(blend);
    }

    protected override void OnLateUpdate()
    {
        var wanted = _current.readabilityFill > 0.01f;
        if (wanted && Camera.Main is { } eyes)
        {
            // Made when a mood first wants it; later moods only switch it on and off.
            if (!_cameraFill.Exists())
            {
                _cameraFill = new SceneObject("MoodReadabilityFill").Add<Light>();
                // From so near it would make one's own hands and gun glow.
                (_cameraFill.Color, _cameraFill.Mask) = (Color.Kelvin(fillKelvin), ~(1 << GameLayers.ViewModel));
            }

            _cameraFill.Transform.Position = eyes.Transform.Position + Vector3.UnitY * FillHeight;
            (_cameraFill.Range, _cameraFill.Intensity) = (fillRange, _current.readabilityFill);
        }

        if (_cameraFill.Exists()) _cameraFill.Enabled = wanted;
    }

    protected override void OnDestroyed()
    {
        // A newer controller may have taken the place already, and must keep it.
        if (ReferenceEquals(I, this)) I = null;
        // The fill is a scene object of its own, not a child, so it wouldn't go along with this
        // one.
        _cameraFill.Live()?.Object.Destroy();
    }

    /// <summary>Weak machines burn only the lamps that matter.</summary>
    private void KeepToTier()
    {
        (_lowTier, _liftsNights) = (RenderQuality.Level <= QualityLevel.Low, Quality.Now.LiftsNights);
        // A lamp without an entry in practicalEssential counts as one that doesn't matter.
        for (var i = 0; i < practicals.Length; i++)
            if (practicals[i].Exists()) practicals[i].Object.SetActive(!_lowTier || (i < practicalEssential.Length && practicalEssential[i]));
        // The lift for nights may have changed. During a blend this is still the mood being left;
        // Step picks the new one's grade at the end.
        if (baseVolume.Exists() && Find(CurrentMood) is { } mood) baseVolume.Profile = GradeOf(mood);
    }

    private PostProfile GradeOf(MoodPreset mood)
    {
        var grade = mood.Profile();
        return _liftsNights && mood.IsNight ? MoodPreset.Lifted(grade) : grade;
    }

    /// <summary>
    /// Upper and lower case are the same, and the first match wins.
    /// </summary>
    private MoodPreset? Find(string name) => Array.Find(moods, mood => mood.name.Equals(name, StringComparison.OrdinalIgnoreCase));

    private void Step(Blending blend)
    {
        // A length of 0 goes straight to the end and is never divided by. Over 4 seconds, a frame
        // of 0.02 adds 0.005.
        blend.Passed = blend.Seconds <= 0f ? 1f : Math.Min(1f, blend.Passed + Clock.Delta / blend.Seconds);
        var eased = Maths.SmoothStep(0f, 1f, blend.Passed);
        // Mixes from the fixed start, not from the last frame's result, so the eased share alone
        // decides how far it is.
        _current = MoodState.Lerp(blend.From, MoodState.From(blend.To), eased);
        Apply();
        if (blendVolume.Exists()) blendVolume.Weight = eased;
        if (blend.Passed < 1f) return;
        // Cleared before MoodChanged is raised, so a listener may call SetMood and its new blend
        // isn't lost.
        _blend = null;
        // The base takes the grade that blendVolume shows at full weight, and only then does that
        // go to 0, so the picture doesn't jump.
        if (baseVolume.Exists()) baseVolume.Profile = GradeOf(blend.To);
        if (blendVolume.Exists()) blendVolume.Weight = 0f;
        CurrentMood = blend.To.name;
        MoodChanged.Raise(CurrentMood);
    }

    private void Apply()
    {
        Shine(sun, _current.sunRotation, Color.Kelvin(_current.sunKelvin) * _current.sunFilter, _current.sunIntensity);
        if (sun.Exists()) sun.ShadowStrength = _current.sunShadow;
        Shine(skyFill, _current.fillRotation, Color.Kelvin(_current.fillKelvin), _current.fillIntensity);

        (Atmosphere.AmbientSky, Atmosphere.AmbientSide, Atmosphere.AmbientGround) = (_current.ambientSky, _current.ambientEquator, _current.ambientGround);
        Atmosphere.AmbientBrightness = AmbientScale;
        Fog.Mode = FogMode.Exponential;
        (Fog.BaseColor, Fog.BaseDensity) = (_current.fogColor, _current.fogDensity);
        ApplySky();

        for (var i = 0; i < practicals.Length; i++)
        {
            if (!practicals[i].Exists()) continue;
            practicals[i].Intensity = (i < practicalBase.Length ? practicalBase[i] : practicals[i].Intensity) * _current.practicals;
            // Sets Enabled and leaves the object's active state to KeepToTier, so a lamp that is
            // off for weak machines stays off.
            practicals[i].Enabled = _current.practicals > 0.01f;
        }

        foreach (var glow in practicalGlows)
            if (glow.Exists()) glow.Hidden = _current.practicals <= 0.15f;
    }

    /// <summary>Near the horizon the sky takes the colour of the haze and, when the sun stands low, of the sun.</summary>
    private void ApplySky()
    {
        // The sun's forward is the way its light travels, so its downward part is the sine of the
        // sun's height.
        var height = MathF.Asin(Math.Clamp(-_current.sunRotation.Forward().Y, -1f, 1f)) * Maths.RadiansToDegrees;
        // 1 at or below the horizon, 0 from 45 degrees up; a sun at 15 degrees gives 0.67.
        var low = 1f - Maths.Clamp01(height / 45f);
        var thick = Maths.Clamp01(_current.skyAtmosphere * 0.5f);
        var light = Math.Min(_current.skyExposure, 1.2f);
        var warm = Color.Kelvin(_current.sunKelvin) * _current.sunFilter;
        Atmosphere.SkyTop = (_current.skyTint * new Color(0.62f, 0.82f, 1.05f)).Times(light);
        // With low 0.67, thick 0.65 and light 1.05 the horizon takes about 24 percent of the sun's
        // colour.
        Atmosphere.SkyHorizon = Color.Lerp(_current.fogColor, warm, 0.55f * low * thick * Math.Min(1f, light * 2f)).Times(Math.Min(1f, 0.5f + light));
        Atmosphere.SkyGround = _current.skyGround;
        Atmosphere.SunDisc = _current.sunDisk * 0.5f;
        Atmosphere.SunSize = _current.sunSize * 70f;
        // Stars show only while light is below 0.25; at 0.1 they have 0.6 of their strength.
        Atmosphere.Stars = Maths.Clamp01(1f - light * 4f);
    }

    private static void Shine(Light? light, Quaternion rotation, Color color, float intensity)
    {
        // Both lights are optional; a map without one simply skips it.
        if (!light.Exists()) return;
        light.Transform.Rotation = rotation;
        (light.Color, light.Intensity, light.Enabled) = (color, intensity * SunScale, intensity > 0.001f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
