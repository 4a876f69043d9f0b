/*
 * Builds the screen on which a lobby player picks the one companion who comes along. Build lays
 * out a card for each entry of CompanionDefs.All, with three columns of facts below and a status
 * line above. Animate sees which card is selected and has Tell write the facts and the status;
 * pressing a card runs Take, which asks CompanionRoster for slot 0. The roster's Changed event
 * brings Refresh, which repaints the cards but not the status line, so a change of choice needs
 * Tell as well.
 */
namespace Quellor;

/// <summary>In a lobby each player brings one companion: a card for each, and what the one that the player looks at is good and bad at.</summary>
public sealed class CompanionPicker : MenuScreen
{
    private const float FaceSize = 92f, CardHeight = 296f, FactsHeight = 150f, BarLine = 20f, BarNames = 150f;

    /// <summary>
    /// Tell fills the columns by fixed index, 0 to 2, so order and number here have to match what
    /// it writes there.
    /// </summary>
    private static readonly string[] FactNames = ["THE JOB", "WEAK SPOT", "WEAPON AND REVIVE"];

    private readonly LocText[] _facts = new LocText[FactNames.Length];
    /// <summary>
    /// Card n has to belong to the companion whose kind has the number n, since First looks a card
    /// up by that number. The order of CompanionDefs.All decides it.
    /// </summary>
    private readonly List<Card> _cards = [];

    private LocText _status = null!;
    /// <summary>
    /// The one whose facts stand there now. Animate compares with it, so that the texts aren't
    /// written anew in each frame.
    /// </summary>
    private CompanionDef? _told;

    private sealed record Card(CompanionDef Def, UiButton Tile, UiImage Stripe, UiRawImage Face, LocText Name, LocText Tag);

    protected override string Title => "COMPANION";

    protected override UiSelectable? First => _cards[(int)CompanionRoster.Selected].Tile;

    protected override void Build()
    {
        var place = Body.AddChild("Cards");
        place.Grow = 1f;
        var grid = MenuList.OfCards(place, CardHeight).Grid(3);
        var bars = CompanionBalance.Table();
        foreach (var def in CompanionDefs.All) _cards.Add(BuildCard(grid, def, bars[(int)def.kind].Bars));
        var facts = Body.Line(FactsHeight, 36f);
        for (var i = 0; i < _facts.Length; i++)
        {
            var column = facts.Column(2f);
            column.Text(UiTheme.TypeRole.Caption, FactNames[i], UiTheme.Accent).FontSize = UiTheme.Readable(17);
            _facts[i] = column.Text(UiTheme.TypeRole.Caption, " ");
        }

        _status = UiKit.Text("Status", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -100f), new Vector2(900f, 34f), 24, TextAlign.Right, UiKit.Ink, bold: true);
        var kicker = UiKit.Text("Kicker", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -64f), new Vector2(900f, 30f), 20, TextAlign.Right, UiTheme.Accent, bold: true);
        (kicker.Tracking, kicker.Text) = (0.1f, "ONE FIGHTS AT YOUR SIDE  ·  CO-OP");
        CompanionRoster.Changed.Listen(this, Refresh);
        Refresh();
        // Tell writes into the facts and the status line, which have to exist by then.
        Tell(CompanionDefs.Get(CompanionRoster.Selected));
    }

    protected override void Animate()
    {
        // With no card selected, the last facts stay.
        if (_cards.Find(static card => card.Tile.IsSelected) is { } chosen && chosen.Def != _told) Tell(chosen.Def);
    }

    private Card BuildCard(UiRect grid, CompanionDef def, (float Damage, float Toughness, float Revive) bars)
    {
        var tile = grid.Tile(def.displayName, CardHeight, () => Take(def));
        var card = tile.Object.Get<UiRect>()!;
        var stripe = UiKit.Image("Stripe", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), def.accent);
        (stripe.Rect.Floats, stripe.Rect.AnchorMax) = (true, new Vector2(0f, 1f));
        var head = card.Line(FaceSize, 18f);
        var frame = head.AddChild("Portrait");
        frame.SizeDelta = new Vector2(FaceSize, 0f);
        var face = MenuArt.Cover("Face", frame);
        var words = head.Column(0f);
        words.Gap(16f);
        var who = words.Fact(def.roleName, def.displayName.ToUpperInvariant());
        card.Text(UiTheme.TypeRole.Caption, def.roleLine);
        card.Gap();
        foreach (var (name, part) in (ReadOnlySpan<(string, float)>)[("DAMAGE", bars.Damage), ("TOUGHNESS", bars.Toughness), ("REVIVE SPEED", bars.Revive)])
        {
            var line = card.Line(BarLine);
            line.Column(0f, BarNames).Text(UiTheme.TypeRole.Caption, name).FontSize = UiTheme.Readable(17);
            var bar = line.Column(0f);
            // 0.4 times 20 puts a gap of 8 before the bar.
            bar.Gap(0.4f * BarLine);
            ProgressBar.Create(bar).Part = part;
        }

        return new Card(def, tile, stripe, face, who, card.Tag(" "));
    }

    private void Take(CompanionDef def)
    {
        // The result only decides the sound. Tell follows in either case: the card is often the
        // one already told about, and Animate would then leave the status line as it was.
        if (CompanionRoster.AssignSlot(0, def.kind)) MenuSound.Confirm();
        else MenuSound.Refuse();
        Tell(def);
    }

    private void Tell(CompanionDef def)
    {
        _told = def;
        (_facts[0].Text, _facts[1].Text, _facts[2].Text) = (def.job, def.weakness, $"{def.weaponLine}\n{CompanionBriefs.ReviveLine(def)}");
        var (locked, comes) = (!CompanionRoster.IsUnlocked(def), def.kind == CompanionRoster.Selected);
        // Locked goes before chosen, and chosen before ready to pick.
        _status.Text = locked ? CompanionRules.LockLine(def, Profile.Rank) : comes ? $"{def.displayName.ToUpperInvariant()} IS YOUR COMPANION" : $"READY  ·  PICK TO BRING {def.displayName.ToUpperInvariant()}";
        _status.Color = comes ? UiTheme.Accent : UiTheme.InkDim;
    }

    private void Refresh()
    {
        foreach (var card in _cards)
        {
            var (locked, comes) = (!CompanionRoster.IsUnlocked(card.Def), card.Def.kind == CompanionRoster.Selected);
            MenuArt.Show(card.Face, CompanionPortraits.Get(card.Def, locked), UiTheme.HeaderFill);
            card.Name.Color = locked ? UiTheme.InkFaint : UiTheme.Accent;
            // An unlocked companion who doesn't come gets these words too, but the next line hides
            // his tag.
            card.Tag.Mute(locked).Text = locked ? CompanionRules.LockTag(card.Def, Profile.Rank) : "YOUR COMPANION";
            card.Tag.Rect.Parent!.Object.SetActive(locked || comes);
            card.Stripe.Enabled = comes;
        }
    }
}
