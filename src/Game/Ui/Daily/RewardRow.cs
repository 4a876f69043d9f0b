namespace Quellor;

/// <summary>
/// Something that one works for, on a row of its own: what is asked, how far it has come, what it brings, and a plate that says whether it can be taken.
/// The whole row is the control, so whoever takes one thing after another never loses his place.
/// </summary>
public sealed class RewardRow : Component
{
    private ProgressBar _bar = null!;
    private TakePlate _take = null!;

    public LocText Title { get; private set; } = null!;

    /// <summary>A line below the title.</summary>
    public LocText About { get; private set; } = null!;

    /// <summary>On the right, below the bar.</summary>
    public LocText Reward { get; private set; } = null!;

    public static RewardRow Create(UiRect parent, string name, float height, Action clicked)
    {
        var tile = parent.Tile(name, height, clicked);
        var row = tile.Object.Add<RewardRow>();
        var card = tile.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.Padding = new Vector4(22f, 12f, 22f, 12f);
        var line = card.Line(gap: 24f);
        var words = line.Column(6f);
        words.Gap();
        row.Title = words.Text(UiTheme.TypeRole.Label);
        MenuSkin.OneLine(row.Title);
        row._bar = ProgressBar.Create(words);
        var facts = words.Line(1.3f * UiTheme.TypeSize(UiTheme.TypeRole.Caption));
        row.About = facts.Text(UiTheme.TypeRole.Caption);
        row.Reward = facts.Text(UiTheme.TypeRole.Caption, ink: UiTheme.Accent, align: TextAlign.Right);
        MenuSkin.OneLine(row.About);
        (row.About.Rect.Grow, row.Reward.Wrap) = (1f, false);
        words.Gap();
        row._take = TakePlate.Create(line);
        return row;
    }

    /// <param name="part">Of the way, from 0 to 1.</param>
    /// <param name="state">On the plate.</param>
    public void Show(string title, string about, string reward, float part, string state, TakeState how)
    {
        (Title.Text, About.Text, Reward.Text, _bar.Part) = (title, about, reward, part);
        Title.Color = how == TakeState.Taken ? UiTheme.InkFaint : UiKit.Ink;
        _take.Show(state, how);
    }
}

/// <summary>Whether a reward can be had.</summary>
public enum TakeState
{
    /// <summary>Not earned yet.</summary>
    Open,

    /// <summary>A press takes it.</summary>
    Ready,

    /// <summary>Earned, but something else has to happen first.</summary>
    Waits,

    Taken,
}

/// <summary>Looks like a button where a press takes something, and like plain words where it doesn't.</summary>
public sealed class TakePlate : Component
{
    public const float Width = 236f;

    private const float Height = 56f;

    private UiImage _plate = null!;
    private LocText _word = null!;

    /// <summary>A press takes something.</summary>
    public bool IsReady => _plate.Enabled;

    public static TakePlate Create(UiRect line)
    {
        var place = line.Column(0f, Width);
        place.Gap();
        var top = new Vector2(0f, 1f);
        var plate = UiKit.Image("Take", place, top, top, Vector2.Zero, new Vector2(0f, Height), Color.White);
        place.Gap();
        var word = UiKit.Text("Word", plate.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 22, TextAlign.Center, UiKit.Ink, bold: true);
        word.Rect.Stretch(10f, 0f, 10f, 0f);
        word.Object.Get<UiShadow>()!.Enabled = false;
        MenuSkin.OneLine(word);
        return plate.Object.Add<TakePlate>(made => (made._plate, made._word) = (plate, word));
    }

    public void Show(string word, TakeState how)
    {
        _word.Text = word;
        _plate.Enabled = how == TakeState.Ready;
        if (how == TakeState.Ready) ButtonSkin.Paint(_plate, ButtonLook.Primary, down: false, alpha: 1f);
        _word.Color = how switch { TakeState.Ready => ButtonSkin.DarkInk, TakeState.Waits => UiKit.Ink, TakeState.Taken => UiTheme.AccentA(0.75f), _ => UiTheme.InkFaint };
    }
}
