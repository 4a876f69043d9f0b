/*
 * Lets the player fill the squad's places from a grid of companion cards. Build makes the tiles
 * once; Choose picks the place to fill and Take puts a companion in or out of it. Both change
 * CompanionRoster, which holds the squad, and then call Refresh to read it again. The page itself
 * keeps only the chosen place and _told, the companion whose facts are shown, which Animate
 * updates as the selection moves.
 */
using System.Globalization;

namespace Quellor;

/// <summary>Who comes along: three places on the left, and beside them the six who may stand there.</summary>
public sealed class SquadPage : MenuScreen
{
    private const float FaceSize = 92f, CardHeight = 304f, FactsHeight = 150f, BarLine = 20f, BarNames = 150f;

    /// <summary>
    /// Used for the headings of the places and for the tags on the cards, both by slot index, so
    /// there must be a name for each of SquadSlots.Max places.
    /// </summary>
    private static readonly string[] Names = ["FIRST", "SECOND", "THIRD"];

    /// <summary>Below the cards, about one of them.</summary>
    private static readonly string[] FactNames = ["THE JOB", "WEAK SPOT", "WEAPON AND REVIVE"];

    private readonly LocText[] _facts = new LocText[3];
    private readonly Place[] _places = new Place[SquadSlots.Max];
    private readonly List<Candidate> _candidates = [];

    private LocText _lock = null!, _revive = null!;
    /// <summary>
    /// Kept so that Animate writes the facts only when another companion is selected.
    /// </summary>
    private CompanionDef? _told;

    /// <summary>The place that is being filled.</summary>
    private int _chosen;

    /// <summary>
    /// The parts of a place's tile that Refresh rewrites; the tile itself is never rebuilt.
    /// </summary>
    private sealed record Place(UiButton Tile, LocText Who, LocText Role, UiImage Mark);

    /// <summary>
    /// Ring is the accent stripe at the card's left edge, lit while the companion holds a place.
    /// </summary>
    private sealed record Candidate(CompanionDef Def, UiButton Tile, UiImage Ring, UiRawImage Face, LocText Name, LocText Tag);

    protected override string Title => "SQUAD";

    protected override UiSelectable? First => _places[_chosen].Tile;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Squad, 10, "SQUAD", static () => Open<SquadPage>())
    {
        Name = "Squad", Icon = HudIcons.Squad, Raw = true, Says = static () => SquadSlots.Label(CompanionRoster.Slots()),
    });

    protected override void Build()
    {
        var halves = Body.Line(gap: 56f);
        var left = halves.Column(width: 400f);
        for (var i = 0; i < _places.Length; i++)
        {
            // A copy for each turn. The action would otherwise capture the loop's own i, which is
            // past the end by the time anyone presses.
            var place = i;
            var tile = left.Tile($"Place{i + 1}", 148f, () => Choose(place));
            var card = tile.Object.Get<UiRect>()!;
            _places[i] = new Place(tile, card.Fact(Names[i]), card.Text(UiTheme.TypeRole.Caption), card.NewDot());
        }

        left.Gap(8f);
        left.Text(UiTheme.TypeRole.Caption, "With a partner, each of you brings the first.");
        var right = halves.Column();
        var grid = right.Grid(3);
        var bars = CompanionBalance.Table();
        // The table is indexed by the number of the kind, not by the order of All, so it needs an
        // entry for each kind listed there.
        foreach (var def in CompanionDefs.All) _candidates.Add(BuildCandidate(grid, def, bars[(int)def.kind].Bars));
        var facts = right.Line(FactsHeight);
        for (var i = 0; i < _facts.Length; i++)
        {
            var column = facts.Column(2f);
            column.Text(UiTheme.TypeRole.Caption, FactNames[i], UiTheme.Accent).FontSize = 17;
            _facts[i] = column.Text(UiTheme.TypeRole.Caption, " ");
            // Only the last column goes on, to get the lines for revive time and lock under its
            // fact.
            if (i < _facts.Length - 1) continue;
            _revive = column.Text(UiTheme.TypeRole.Caption, " ");
            _lock = column.Text(UiTheme.TypeRole.Caption, " ", UiKit.Ink);
        }

        // Needs all places and candidates to be there, so it comes after both loops.
        Refresh();
        // Until a card is selected, the facts are about the kind in the first slot.
        Tell(CompanionDefs.Get(CompanionRoster.Slots()[0].kind));
    }

    /// <summary>The one whom the player looks at: what he is good and bad at.</summary>
    protected override void Animate()
    {
        // A selected place matches no candidate, so the facts last told stay while the player is
        // on the left.
        foreach (var one in _candidates)
            if (one.Tile.IsSelected && one.Def != _told) Tell(one.Def);
    }

    private void Tell(CompanionDef def)
    {
        _told = def;
        (_facts[0].Text, _facts[1].Text, _facts[2].Text) = (def.job, def.weakness, def.weaponLine);
        // Others are measured against Wren's time; for Wren the comparison would only repeat the
        // same number.
        _revive.Text = def == CompanionDefs.Wren
            ? string.Create(CultureInfo.InvariantCulture, $"Gets you up in {def.ReviveSeconds:0.0} s.")
            : string.Create(CultureInfo.InvariantCulture, $"Gets you up in {def.ReviveSeconds:0.0} s (Wren: {CompanionDefs.Wren.ReviveSeconds:0.0} s).");
        // An unlocked companion gets a blank here, which also clears the line left by a locked
        // one.
        _lock.Text = CompanionRules.IsUnlocked(def, Profile.Rank) ? " " : $"{def.displayName}: unlocks at rank {def.unlockRank} (you are rank {Profile.Rank}).";
    }

    private Candidate BuildCandidate(UiRect grid, CompanionDef def, (float Damage, float Toughness, float Revive) bars)
    {
        var tile = grid.Tile(def.displayName, CardHeight, () => Take(def));
        var card = tile.Object.Get<UiRect>()!;
        var stripe = UiKit.Image("Stripe", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), def.accent);
        (stripe.Rect.Floats, stripe.Rect.AnchorMax) = (true, new Vector2(0f, 1f));
        var head = card.Line(FaceSize, 18f);
        var frame = head.AddChild("Portrait");
        frame.SizeDelta = new Vector2(FaceSize, 0f);
        var face = MenuArt.Cover("Face", frame);
        MenuArt.Show(face, Assets.Load<Texture>($"Companions/Portrait_{def.id}"), UiTheme.HeaderFill);
        var words = head.Column(0f);
        words.Gap(16f);
        var who = words.Fact(def.roleName, def.displayName.ToUpperInvariant());
        card.Text(UiTheme.TypeRole.Caption, def.roleLine);
        card.Gap();
        foreach (var (name, part) in (ReadOnlySpan<(string, float)>)[("DAMAGE", bars.Damage), ("TOUGHNESS", bars.Toughness), ("REVIVE SPEED", bars.Revive)])
        {
            var line = card.Line(BarLine);
            line.Column(0f, BarNames).Text(UiTheme.TypeRole.Caption, name).FontSize = 17;
            var bar = line.Column(0f);
            bar.Gap(0.4f * BarLine);
            ProgressBar.Create(bar).Part = part;
        }

        return new Candidate(def, tile, stripe, face, who, card.Tag(" "));
    }

    /// <summary>
    /// A place that isn't open is refused and the choice stays as it was. Otherwise the place
    /// becomes the one that Take fills.
    /// </summary>
    private void Choose(int place)
    {
        if (!CompanionRoster.Slots()[place].open)
        {
            MenuSound.Refuse();
            return;
        }

        // Where not all may come, a second press on a place says who does.
        if (place == _chosen) CompanionRoster.SwapCappedSlot(place);
        // Set only after the comparison, or every press would count as a second one.
        _chosen = place;
        MenuSound.Confirm();
        Refresh();
    }

    /// <summary>Into the chosen place; whoever stands there already leaves it.</summary>
    private void Take(CompanionDef def)
    {
        // True only when the chosen place is filled with this very companion; the press then takes
        // him out. In another place he doesn't count as there, and AssignSlot is called.
        var there = CompanionRoster.Slots()[_chosen] is { filled: true } entry && entry.kind == def.kind;
        // Rank is not checked here. The roster's answer decides which sound is played, and a
        // refusal leaves the page showing what it holds.
        if (there ? CompanionRoster.ClearSlot(_chosen) : CompanionRoster.AssignSlot(_chosen, def.kind)) MenuSound.Confirm();
        else MenuSound.Refuse();
        Refresh();
    }

    private void Refresh()
    {
        var slots = CompanionRoster.Slots();
        // One index serves slots and tiles, so the roster may not give more slots than
        // SquadSlots.Max.
        for (var i = 0; i < slots.Length; i++)
        {
            var (slot, place) = (slots[i], _places[i]);
            var def = CompanionDefs.Get(slot.kind);
            // Filled is tested first, then open; only an empty, closed place shows the rank that
            // opens it.
            place.Who.Text = slot.filled ? def.displayName.ToUpperInvariant() : slot.open ? "NOBODY" : $"RANK {slot.unlockRank}";
            // Being capped off goes before the role: such a place keeps the companion's name
            // above, with STAYS AT HOME in place of the role.
            place.Role.Text = slot.cappedOff ? "STAYS AT HOME" : slot.filled ? def.roleName : "";
            place.Who.Color = slot.Comes ? UiKit.Ink : UiTheme.InkFaint;
            place.Mark.Enabled = i == _chosen;
        }

        foreach (var one in _candidates)
        {
            // Gives -1 for a companion without a place. Filled has to be tested too, because an
            // empty slot still carries a kind.
            var at = Array.FindIndex(slots, slot => slot.filled && slot.kind == one.Def.kind);
            var locked = CompanionRules.LockTag(one.Def, Profile.Rank);
            // The lock goes before the place: a locked companion shows the lock's words, one in
            // slot 1 shows SECOND, and the others nothing.
            var word = locked.Length > 0 ? locked : at >= 0 ? Names[at] : "";
            one.Tag.Mute(locked.Length > 0).Text = word;
            one.Face.Color = locked.Length > 0 ? new Color(0.35f, 0.35f, 0.36f) : Color.White;
            one.Name.Color = locked.Length > 0 ? UiTheme.InkFaint : UiTheme.Accent;
            // Hides the box around the tag as well, which would otherwise stand there empty.
            one.Tag.Rect.Parent!.Object.SetActive(word.Length > 0);
            one.Ring.Enabled = at >= 0;
        }
    }
}
