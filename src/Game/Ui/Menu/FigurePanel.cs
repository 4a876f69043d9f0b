namespace Quellor;

/// <summary>Where somebody stands on a page and turns, or shows what he is good for.</summary>
public sealed class FigurePanel : Component
{
    /// <summary>Seconds for which one may look at somebody's neighbour before that one steps up, so that nobody is built on the way past him.</summary>
    private const float StepsUpAfter = 0.22f;

    /// <summary>Seconds that the end of a scene stays, and a still of one.</summary>
    private const float EndStays = 1.1f, StillStays = 3.5f;

    private const float MusicMeanwhile = 0.45f;

    private CompanionClip _clip = null!;
    private CompanionDef? _wanted;
    private float _wantedFor;
    private float _left;

    /// <summary>He shows what he is good for.</summary>
    public bool Previews { get; private set; }

    /// <summary>Takes the room that is left.</summary>
    public static FigurePanel Create(UiRect column)
    {
        var plate = UiKit.Image("Figure", column, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.PanelFill.WithAlpha(0.92f));
        plate.Rect.Grow = 1f;
        UiTheme.FramePanel(plate.Rect, 24f, -6f);
        var clip = CompanionClip.Create(UiKit.Stretch("Stage", plate.Rect).Stretch(4f, 4f, 4f, 4f));
        return plate.Object.Add<FigurePanel>(panel => panel._clip = clip);
    }

    public void Show(CompanionDef def)
    {
        if (def == _wanted) return;
        // The first one is there when the page opens.
        _wantedFor = _wanted is null ? StepsUpAfter : 0f;
        _wanted = def;
        EndPreview();
    }

    public void TogglePreview()
    {
        if (Previews)
        {
            EndPreview();
            return;
        }

        StepUp();
        Previews = true;
        _left = MenuCine.Live ? EndStays : StillStays;
        MenuMusic.Duck = MusicMeanwhile;
        _clip.Play();
    }

    /// <summary>Back to the turning figure, and the music to its volume.</summary>
    public void EndPreview()
    {
        if (!Previews) return;
        Previews = false;
        MenuMusic.Duck = 1f;
        StepUp();
    }

    protected override void OnUpdate()
    {
        if (Previews)
        {
            if (!_clip.Playing && (_left -= Clock.UnscaledDelta) <= 0f) EndPreview();
            return;
        }

        if ((_wantedFor += Clock.UnscaledDelta) >= StepsUpAfter) StepUp();
    }

    protected override void OnDestroyed()
    {
        if (Previews) MenuMusic.Duck = 1f;
    }

    private void StepUp()
    {
        if (_wanted is { } who) _clip.Idle(who.kind);
    }
}
