namespace Quellor;

/// <summary>
/// The text of every screen: it is given English and shows the player's language, shrunk where the translation would take more room
/// than the English text that the screen was laid out for.
/// </summary>
public sealed class LocText : UiText
{
    private const float SmallestPart = 0.6f;
    private const float SmallestSize = 5f;

    private string _en = "";
    private (string Text, Vector2 Box, float Size) _fitFor = ("", default, -1f);
    private float _fit;

    /// <summary>Never translated: names, codes and whatever players type.</summary>
    public bool Raw
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // It may have its text already.
            Translate();
        }
    }

    /// <summary>Write English, read what shows.</summary>
    public override string Text
    {
        get => base.Text;
        set
        {
            if (ReferenceEquals(_en, value) && base.Text.Length > 0) return;
            _en = value ?? "";
            Translate();
        }
    }

    /// <summary>After a change of language: everything on screen speaks the new one.</summary>
    public static void TranslateAll()
    {
        foreach (var text in Scenes.FindAll<LocText>(includeInactive: true)) text.Translate();
    }

    protected override float SizeIn(Vector2 box)
    {
        if (Raw || BestFit || FontSize < SmallestSize || Text.Length == 0 || _en == Text || Loc.IsEnglish) return base.SizeIn(box);
        var wanted = (Text, box, FontSize);
        if (_fitFor == wanted) return _fit;
        _fitFor = wanted;
        return _fit = box.X < 8f ? FontSize : Wrap ? FitLines(box.X) : FitWidth(box.X);
    }

    /// <summary>Nothing moves because a language needs more room.</summary>
    protected override float SizeAt(float width) => BestFit ? base.SizeAt(width) : SizeIn(new Vector2(width, 0f));

    private float Smallest => Math.Max(SmallestSize, Maths.Round(FontSize * SmallestPart));

    private void Translate() => base.Text = Raw ? _en : Loc.T(_en);

    private float FitWidth(float box)
    {
        // English that already sticks out shows how much room there really is.
        var room = Math.Max(box, Measure(Loc.Plain(_en), FontSize).Width) + 0.5f;
        var width = Measure(Text, FontSize).Width;
        if (width <= room) return FontSize;
        var size = Math.Max(MathF.Floor(room * FontSize / width), Smallest);
        while (size > Smallest && Measure(Text, size).Width > room) size--;
        return size;
    }

    private float FitLines(float box)
    {
        var lines = Measure(Loc.Plain(_en), FontSize, box).Lines;
        var size = FontSize;
        while (size > Smallest && Measure(Text, size, box).Lines > lines) size--;
        return Math.Max(size, Smallest);
    }
}
