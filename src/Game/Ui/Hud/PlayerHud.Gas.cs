namespace Quellor;

// Gas before the eyes: a faint green over all, and dark green edges that breathe. It lies below everything else that is shown.
public sealed partial class PlayerHud
{
    private UiImage _haze = null!, _gasEdge = null!;

    private void BuildGas()
    {
        _haze = Cover("PlagueHaze", null);
        _gasEdge = Cover("PlagueEdge", UiKit.Vignette);

        UiImage Cover(string name, Sprite? sprite)
        {
            var image = UiKit.Stretch(name, Film).Object.Add<UiImage>();
            (image.Sprite, image.Color, image.IsTarget) = (sprite, Color.Clear, false);
            Show(image, false);
            return image;
        }
    }

    private void TickGas()
    {
        var part = Maths.SmoothStep(0f, 1f, PlagueGas.Strength);
        Show(_haze, part > 0.004f);
        Show(_gasEdge, part > 0.004f);
        if (part <= 0.004f) return;
        _haze.Color = new Color(0.52f, 0.64f, 0.26f, 0.06f * part);
        _gasEdge.Color = new Color(0.17f, 0.29f, 0.05f, 0.62f * part * (0.92f + 0.08f * MathF.Sin(2.2f * Clock.Time)));
    }
}
