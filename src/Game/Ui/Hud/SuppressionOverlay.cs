namespace Quellor;

/// <summary>
/// Under fire the view closes in: dark edges, a haze that breathes, a pale flash for each bullet that passes close, and colours that drain
/// away. It has to be told each frame how bad it is; when nobody says anything any more, it clears by itself.
/// </summary>
[Order(late: PlayerHud.LateOrder)]
public sealed class SuppressionOverlay : Component
{
    /// <summary>How fast it comes and goes, a second.</summary>
    private const float Rises = 4f, Falls = 1.5f;

    private CanvasGroup _group = null!;
    private UiImage _smoke = null!, _flash = null!;
    private PostVolume _drain = null!;
    private float _wanted, _pulse, _shown;

    /// <summary>Null as long as there is no display to put it on.</summary>
    public static SuppressionOverlay? Create(PlayerHud? hud)
    {
        if (!hud.Exists() || !hud.Root.Exists()) return null;
        var root = UiKit.Stretch("SuppressionOverlay", hud.Film);
        root.Transform.SiblingIndex = 0;
        return root.Object.Add<SuppressionOverlay>();
    }

    /// <param name="level">How much fire there is, 0 to 1.</param>
    /// <param name="pulse">Of the last bullet, 0 to 1. It blinks, so whoever wants no flashes has none.</param>
    public void Set(float level, float pulse) => (_wanted, _pulse) = (Maths.Clamp01(level), GameSettings.AvoidsFlashes ? 0f : Maths.Clamp01(pulse));

    protected override void OnCreated()
    {
        _group = Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        Layer("SuppressDark", Vector2.Zero, new Color(0.03f, 0.03f, 0.035f, 0.85f));
        _smoke = Layer("SuppressSmoke", new Vector2(160f, 90f), new Color(0.32f, 0.32f, 0.3f, 0.4f));
        _flash = Layer("SuppressFlash", new Vector2(60f, 40f), new Color(0.9f, 0.88f, 0.8f, 0f));
        _drain = new SceneObject("Drain", Transform).Add<PostVolume>();
        _drain.Profile = new PostProfile { Saturation = -60f, Exposure = -0.25f, Vignette = 0.48f, VignetteSmoothness = 0.55f, VignetteColor = Color.Black, ChromaticAberration = 0.65f };
        (_drain.Priority, _drain.Weight) = (60f, 0f);
    }

    protected override void OnLateUpdate()
    {
        _shown = Maths.MoveTowards(_shown, _wanted, (_shown < _wanted ? Rises : Falls) * Clock.Delta);
        var level = Maths.SmoothStep(0f, 1f, _shown);
        _group.Alpha = Math.Max(Maths.Clamp01(1.1f * level), _pulse > 0.01f ? 0.6f * _pulse : 0f);
        _smoke.Rect.Scale = new Vector2(1f + 0.04f * level * MathF.Sin(5.5f * Clock.Time));
        _flash.Color = _flash.Color.WithAlpha(0.18f * _pulse);
        // Colours that drain away belong to his own eyes, not to a film that is just told.
        _drain.Weight = PlayerHud.LooksElsewhere ? 0f : level;
        (_wanted, _pulse) = (0f, 0f);
    }

    /// <param name="beyond">How far it reaches past the edges.</param>
    private UiImage Layer(string name, Vector2 beyond, Color colour)
    {
        var rect = UiKit.Stretch(name, Object.Get<UiRect>()!);
        (rect.OffsetMin, rect.OffsetMax) = (-beyond, beyond);
        var image = rect.Object.Add<UiImage>();
        (image.Sprite, image.Color, image.IsTarget) = (UiKit.Vignette, colour, false);
        return image;
    }
}
