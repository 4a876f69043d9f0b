using System.Text;

namespace Quellor;

/// <summary>
/// The terms of all that others have made for the game, in one long text. Lines that begin with "@@", a letter and a blank are headings (H),
/// names (C) or notes (M); everything else is read as it stands. It is laid out block by block while one reads.
/// </summary>
public sealed class LicencesPage : MenuScreen
{
    /// <summary>The asset that holds them.</summary>
    public const string Text = "Licences/Licences";

    /// <summary>Letters in one block, so that no text is laid out whole.</summary>
    private const int BlockLength = 2400;

    private const float ListTop = 190f, Width = 1360f;

    /// <summary>Units ahead of the reader that are laid out already.</summary>
    private const float Ahead = 2400f;

    private readonly Queue<Block> _waiting = new();
    private MenuList _list = null!;
    private ListReader _reader = null!;

    private enum Kind { Body, Heading, Name, Note }

    private readonly record struct Block(Kind Kind, string Text);

    /// <summary>Asked where no build has packed them.</summary>
    public static Func<string?>? Unpacked { get; set; }

    public override string Stage => "Settings";

    protected override string Title => "LICENCES";

    protected override int Layer => 320;

    protected override UiSelectable First => _reader;

    /// <summary>Cuts a text into what is shown one below the other.</summary>
    internal static IEnumerable<(string Kind, string Text)> Read(string text) => Cut(text).Select(static block => (block.Kind.ToString(), block.Text));

    protected override void Build()
    {
        var place = UiKit.Rect("Texts", Safe, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Margin, -ListTop), new Vector2(Width, -ListTop - HintRoom));
        place.AnchorMin = Vector2.Zero;
        _list = MenuList.Create(place, 6f, 240f);
        _reader = ListReader.Create(_list);
        _reader.Completes = () =>
        {
            while (_waiting.Count > 0) LayNext();
        };
        Hints.Set(new KeyHintBar.Hint("SCROLL", "↑ ↓", "↑ ↓"), KeyHintBar.Back(Back));
        foreach (var block in Cut(Assets.Load<string>(Text) ?? Unpacked?.Invoke() ?? "@@H LICENCES\nThe licence texts are missing from this build.")) _waiting.Enqueue(block);
        Lay();
    }

    protected override void Animate() => Lay();

    private static IEnumerable<Block> Cut(string text)
    {
        var body = new StringBuilder();
        foreach (var line in text.ReplaceLineEndings("\n").Split('\n'))
        {
            var isMark = line.Length > 3 && line.StartsWith("@@", StringComparison.Ordinal) && line[3] == ' ';
            if ((isMark || body.Length + line.Length + 1 > BlockLength) && Take() is { } block) yield return block;
            if (isMark) yield return new(line[2] switch { 'H' => Kind.Heading, 'C' => Kind.Name, _ => Kind.Note }, line[4..]);
            else body.Append(line).Append('\n');
        }

        if (Take() is { } last) yield return last;

        Block? Take()
        {
            var taken = body.ToString().TrimEnd('\n');
            body.Clear();
            return string.IsNullOrWhiteSpace(taken) ? null : new Block(Kind.Body, taken);
        }
    }

    /// <summary>Makes the next blocks when the reader comes near them.</summary>
    private void Lay()
    {
        if (_waiting.Count > 0 && _list.Range - _list.Offset <= Ahead) LayNext();
    }

    private void LayNext()
    {
        var (kind, text) = _waiting.Dequeue();
        if (kind == Kind.Heading && _list.Content.Transform.Children.Count > 0) _list.Content.Gap(26f);
        var role = kind switch { Kind.Heading => UiTheme.TypeRole.Label, Kind.Name => UiTheme.TypeRole.Value, Kind.Note => UiTheme.TypeRole.Caption, _ => UiTheme.TypeRole.Body };
        var shown = _list.Content.Text(role, "", kind == Kind.Heading ? UiTheme.Accent : null);
        // These are words of others, in their language, and may hold any signs.
        (shown.Raw, shown.Rich, shown.Text) = (true, false, text);
    }
}
