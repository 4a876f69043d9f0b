/*
 * Shows a companion's portrait on a framed plate that grows into its column; Create builds the
 * plate, and Show puts a companion on it, in his locked look if he isn't unlocked.
 */
namespace Quellor;

/// <summary>Where somebody stands on a page, as large as life.</summary>
public sealed class FigurePanel : Component
{
    private UiRawImage _face = null!;

    /// <summary>Takes the room that is left.</summary>
    public static FigurePanel Create(UiRect column)
    {
        var plate = UiKit.Image("Figure", column, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.PanelFill.WithAlpha(0.92f));
        plate.Rect.Grow = 1f;
        UiTheme.FramePanel(plate.Rect, 24f, -6f);
        var box = UiKit.Stretch("PortraitBox", plate.Rect).Stretch(60f, 60f, 60f, 60f);
        var face = UiKit.Stretch("Portrait", box).Object.Add<UiRawImage>();
        face.IsTarget = false;
        face.Object.Add<UiAspect>();
        // The component sits on the plate, not on the picture, so it has to be handed the face
        // that Show draws on.
        return plate.Object.Add<FigurePanel>(panel => panel._face = face);
    }

    public void Show(CompanionDef def) => MenuArt.Show(_face, CompanionPortraits.Get(def, !CompanionRoster.IsUnlocked(def)), Color.Clear);

    public void Clear() { }

    public void TogglePreview() { }
}
