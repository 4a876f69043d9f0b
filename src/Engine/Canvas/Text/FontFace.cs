namespace Quellor.Engine;

/// <summary>
/// A face for texts: the first installed family of its list. Characters that it lacks come from the next one that has them, and from
/// families that most systems have. Nothing is loaded before it is needed.
/// </summary>
public sealed class FontFace
{
    private static readonly string[] LastResorts =
    [
        "Roboto", "Noto Sans", "Segoe UI", "Helvetica Neue", "DejaVu Sans", "Open Sans", "Liberation Sans", "Arial", "Noto Sans SC", "Noto Sans CJK SC", "Microsoft YaHei", "PingFang SC",
        "Yu Gothic", "Hiragino Sans", "Malgun Gothic", "Apple SD Gothic Neo", "Nanum Gothic", "Droid Sans Fallback", "Noto Sans Symbols 2", "Segoe UI Symbol",
    ];

    private static int _lastId, _order;
    private static string[] _preferred = [];

    private readonly Chain[] _chains = [new(0), new(FontStyle.Bold), new(FontStyle.Italic), new(FontStyle.Bold | FontStyle.Italic)];
    private readonly string[] _families;

    public FontFace(params ReadOnlySpan<string> families) => _families = [.. families];

    /// <summary>For running text.</summary>
    public static FontFace Default { get; } = new("Roboto", "Noto Sans", "Segoe UI", "Helvetica Neue");

    /// <summary>Narrow and strong, for titles and numbers.</summary>
    public static FontFace Condensed { get; } = new("Roboto Condensed", "Noto Sans Condensed", "Bahnschrift", "DIN Condensed", "Open Sans Condensed");

    /// <summary>
    /// Families that are asked before all other helpers. Some characters look different in each language that has them; texts that are set from
    /// now on show the shapes of these.
    /// </summary>
    public static IReadOnlyList<string> Preferred
    {
        get => _preferred;
        set
        {
            if (_preferred.AsSpan().SequenceEqual(value.ToArray())) return;
            _preferred = [.. value];
            _order++;
            ShapedText.Forget();
        }
    }

    internal int Id { get; } = ++_lastId;

    /// <summary>The typeface that sets the height of lines.</summary>
    internal Typeface Main(FontStyle style) =>
        _chains[(int)style].At(this, 0) ?? throw new PlatformNotSupportedException("No font is installed that texts could be drawn with.");

    /// <summary>The first typeface that has a character; the main one when none has.</summary>
    internal Typeface For(int codepoint, FontStyle style)
    {
        var chain = _chains[(int)style];
        for (var i = 0; chain.At(this, i) is { } face; i++)
            if (face.Has(codepoint)) return face;
        return Main(style);
    }

    /// <summary>The installed typefaces of one style, found one by one.</summary>
    private sealed class Chain(FontStyle style)
    {
        private readonly List<Typeface> _found = [];
        private int _asked, _foundIn;

        public Typeface? At(FontFace owner, int index)
        {
            if (_foundIn != _order)
            {
                _found.Clear();
                (_asked, _foundIn) = (0, _order);
            }

            while (_found.Count <= index && Family(owner, _asked) is { } family)
            {
                _asked++;
                if (Typeface.Find(family, style) is { } face && !_found.Contains(face)) _found.Add(face);
            }

            return index < _found.Count ? _found[index] : null;
        }

        private static string? Family(FontFace owner, int number)
        {
            foreach (var families in (ReadOnlySpan<string[]>)[owner._families, _preferred, LastResorts])
            {
                if (number < families.Length) return families[number];
                number -= families.Length;
            }

            return null;
        }
    }
}

[Flags]
internal enum FontStyle { Plain = 0, Bold = 1, Italic = 2 }
