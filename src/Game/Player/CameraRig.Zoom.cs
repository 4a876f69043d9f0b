namespace Quellor;

// How wide the player sees: the choice in the settings, wider in a sprint, closer through a sight, and a jolt with every shot.
public sealed partial class CameraRig
{
    /// <summary>Aimed views are authored against this field of view.</summary>
    private const float AuthoredHip = 72f;

    public float sprintFovBonus = 6f;

    /// <summary>Of the camera that draws the gun.</summary>
    public float viewModelFov = 52f;

    /// <summary>The same while aiming; the view model chooses it for the sight on the gun.</summary>
    public float aimedViewModelFov = 47f;

    private FeelV4Punch.Env _punchFov, _punchBack;
    private float _fov, _hipFov = -1f, _adsFov = -1f;
    private float _authoredAdsFov = 55f;

    /// <summary>The field of view of an aimed gun: the same magnification whatever the player has chosen, and at least 1.2 times.</summary>
    public static float AdsFovAt(float hipFov, float authoredAdsFov)
    {
        var magnification = Math.Max(1.2f, HalfHeight(AuthoredHip) / HalfHeight(Math.Clamp(authoredAdsFov, 5f, 100f)));
        return 2f * MathF.Atan(HalfHeight(hipFov) / magnification) * Maths.RadiansToDegrees;
    }

    private static float HalfHeight(float fov) => MathF.Tan(fov * 0.5f * Maths.DegreesToRadians);

    /// <summary>Each frame by the combat.</summary>
    public void SetAds(float blend, float targetFov)
    {
        AdsBlend = Maths.Clamp01(blend);
        _authoredAdsFov = targetFov;
        _settleTime = FeelV4Extras.SettleStep(_settleTime, AdsBlend, feelSettleScope, Clock.Delta);
    }

    /// <summary>The jolt of one shot: degrees of view, metres backwards, seconds.</summary>
    public void FeelPunch(float fov, float back, float recover)
    {
        var comfort = FeelV4Punch.Comfort(GameSettings.CameraShake);
        if (comfort <= 0f) return;
        FeelV4Punch.Fire(ref _punchFov, comfort * fov, FeelV4Punch.StackCap(comfort * fov, FeelV4Punch.CamFovCap), recover);
        FeelV4Punch.Fire(ref _punchBack, comfort * back, FeelV4Punch.StackCap(comfort * back, FeelV4Punch.CamBackCap), recover);
    }

    private float TickPunch(float delta)
    {
        FeelV4Punch.Advance(ref _punchFov, delta);
        FeelV4Punch.Advance(ref _punchBack, delta);
        return Math.Max(0f, FeelV4Punch.Sample(_punchBack));
    }

    private void Zoom(float delta)
    {
        var chosen = GameSettings.Fov;
        var hip = chosen + (motor.Exists() ? motor.SprintBlend : 0f) * sprintFovBonus;
        var aimed = AdsFovAt(chosen, _authoredAdsFov);
        if (_hipFov < 0f) (_hipFov, _adsFov) = (hip, aimed);
        _hipFov = FeelV4Look.SmoothFov(_hipFov, hip, delta);
        _adsFov = FeelV4Look.SmoothFov(_adsFov, aimed, delta);
        _fov = FeelV4Look.ZoomFov(_hipFov, _adsFov, AdsBlend);
        if (!cam.Exists()) return;
        cam.FieldOfView = cinematicFov != 0f
            ? Math.Clamp(_fov + cinematicFov, 10f, 110f)
            : _fov + FeelV4Punch.Sample(_punchFov) * _fov / Math.Max(chosen, 1f);
        if (!viewModelCam.Exists()) return;
        viewModelCam.FieldOfView = Maths.Lerp(viewModelFov, aimedViewModelFov, FeelV4Look.EaseAds(AdsBlend));
    }
}
