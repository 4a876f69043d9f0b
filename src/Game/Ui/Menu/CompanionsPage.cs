/*
 * Runs the squad page: the places of the squad at the top, a row for each companion, the figure in
 * the middle and the details beside it. What all of it turns on is _shown, the companion looked
 * at; Show changes it and then has Tell write the details and Refresh repaint the rest. Press and
 * Choose change the squad through CompanionRoster, whose Changed event also leads to Refresh.
 * Animate follows the selected row and moves on whatever depends on time or on the size of the
 * screen.
 */
namespace Quellor;

/// <summary>Who there is to take along, what each of them is good for, and who comes.</summary>
public sealed partial class CompanionsPage : MenuScreen
{
    private const float RosterWidth = 430f, FaceWidth = 84f, TallestFace = 112f, RosterStep = 240f, PlaceWidth = 292f;

    /// <summary>
    /// Goes by the index of the slot, both for the captions of the places and for the tags on the
    /// rows.
    /// </summary>
    private static readonly string[] PlaceNames = ["FIRST", "SECOND", "THIRD"];

    /// <summary>
    /// RowOf takes the number of a kind as an index, so rows have to be added in that order.
    /// </summary>
    private readonly List<Row> _rows = [];
    /// <summary>
    /// Refresh writes one place for each slot that the roster returns, so there must be no more
    /// slots than SquadSlots.Max.
    /// </summary>
    private readonly Place[] _places = new Place[SquadSlots.Max];

    private UiButton _take = null!;
    private LocText _status = null!;
    /// <summary>
    /// Begins with the selected companion. OpenOutfits sets it from outside when it brings the
    /// player back here, so that he finds the one he left.
    /// </summary>
    private CompanionDef _shown = CompanionDefs.Get(CompanionRoster.Selected);

    /// <summary>Why the last press changed nothing; until the next one.</summary>
    private string _refusal = "";

    private sealed record Row(CompanionDef Def, UiButton Tile, UiRawImage Face, LocText Name, LocText Role, LocText Tag, UiImage Stripe);

    private sealed record Place(UiRawImage Face, UiImage Lock, LocText Caption, LocText Who);

    protected override string Title => "SQUAD";

    private static float PlaceHeight => MenuKit.TouchUnits(108f, MenuKit.FingerMm);

    protected override UiSelectable? First => RowOf(_shown).Tile;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Squad, 10, "SQUAD", static () => Open<CompanionsPage>())
    {
        Name = "Squad", Icon = HudIcons.Squad, Raw = true, Detail = static () => SquadSlots.Label(CompanionRoster.Slots()),
    });

    protected override void Build()
    {
        // Three places of 292 make 876, and the two gaps between them are added.
        var places = Safe.Line().Place(Vector2.One, Vector2.One, new Vector2(-Margin, -52f), new Vector2(3f * PlaceWidth + 2f * MenuParts.UsualGap, PlaceHeight));
        for (var i = 0; i < _places.Length; i++) _places[i] = BuildPlace(places, i);
        var columns = Body.Line(gap: 28f);
        var roster = columns.Column(10f, RosterWidth);
        // Fingers need rows so high that not all find room.
        if (MenuKit.ForFingers) roster = MenuList.OfCards(roster, RosterStep, 8f);
        foreach (var def in CompanionDefs.All) _rows.Add(BuildRow(roster, def));

        var middle = columns.Column();
        BuildFigure(middle);
        _status = middle.Text(UiTheme.TypeRole.Caption, " ", align: TextAlign.Center);
        var buttons = middle.Line(UiTheme.ButtonH(primary: true));
        _take = buttons.Button("EQUIP", () => Press(_shown), primary: true);
        _preview = buttons.Button("PREVIEW", TogglePreview);
        foreach (var button in (ReadOnlySpan<UiButton>)[_take, _preview]) button.Object.Get<UiRect>()!.Grow = 1f;
        BuildDetail(columns);
        CompanionRoster.Changed.Listen(this, Refresh);
        // From here on the order counts: NamePreview needs the preview button, Tell the details,
        // and Refresh the places, rows, status line and both buttons.
        NamePreview("PREVIEW");
        Tell();
        Refresh();
    }

    protected override void Animate()
    {
        // Keys and pads show whom they come to. A mouse has to cross others on its way to a button.
        if (!ByPointer && _rows.Find(static row => row.Tile.IsSelected) is { } chosen) Show(chosen.Def);
        GrowBars();
        FitWords();
        FitFaces();
        // Comes after the selection has been followed, so that a change in this frame has already
        // ended the old preview and set the new wait.
        FollowFigure();
    }

    /// <summary>
    /// A preview may still be running when the page closes, and would leave the music turned down.
    /// </summary>
    protected override void OnClosed() => MenuMusic.Duck = 1f;

    private Row RowOf(CompanionDef def) => _rows[(int)def.kind];

    /// <summary>
    /// The parameter belongs to this one call, so each tile keeps its own index for Choose.
    /// </summary>
    private Place BuildPlace(UiRect line, int place)
    {
        var tile = line.Column(0f, PlaceWidth).Tile($"Place{place + 1}", PlaceHeight, () => Choose(place));
        var card = tile.Object.Get<UiRect>()!;
        card.Object.Get<UiStack>()!.Padding = new Vector4(12f);
        var content = card.Line(gap: 16f);
        var frame = content.AddChild("Portrait");
        frame.SizeDelta = new Vector2(FaceWidth, 0f);
        var face = MenuArt.Cover("Face", frame);
        var padlock = frame.Icon(HudIcons.Get(HudIcons.Lock), 34f, UiTheme.InkFaint);
        var words = content.Column(0f);
        words.Gap(8f);
        var caption = words.Text(UiTheme.TypeRole.Caption, PlaceNames[place]);
        var who = words.Text(UiTheme.TypeRole.Label);
        MenuSkin.OneLine(caption);
        MenuSkin.OneLine(who);
        return new Place(face, padlock, caption, who);
    }

    private Row BuildRow(UiRect roster, CompanionDef def)
    {
        // Without fingers the rows ask for no height of their own and grow to share the column;
        // with fingers each keeps a height of 112.
        var tile = roster.Tile(def.displayName, MenuKit.ForFingers ? TallestFace : 0f, () =>
        {
            // A click looks at him, and the button below him takes him. Keys are on him already.
            if (ByPointer) Show(def);
            else Press(def);
        });
        var card = tile.Object.Get<UiRect>()!;
        var stack = card.Object.Get<UiStack>()!;
        (stack.FitSelf, stack.Padding, card.Grow) = (false, new Vector4(12f), MenuKit.ForFingers ? 0f : 1f);
        var stripe = UiKit.Image("Stripe", card, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(5f, 0f), def.accent);
        (stripe.Rect.Floats, stripe.Rect.AnchorMax) = (true, new Vector2(0f, 1f));
        var line = card.Line(gap: 16f);
        var frame = line.AddChild("Portrait");
        frame.SizeDelta = new Vector2(FaceWidth, 0f);
        // The picture has a rectangle of its own inside the frame, because FitFaces measures the
        // frame and shrinks only what is in it.
        var face = MenuArt.Cover("Face", UiKit.Stretch("Picture", frame));
        var words = line.Column(0f);
        words.Gap();
        var name = words.Text(UiTheme.TypeRole.Value, def.displayName.ToUpperInvariant());
        var role = words.Text(UiTheme.TypeRole.Caption, def.roleName, def.accent);
        MenuSkin.OneLine(role);
        words.Gap();
        return new Row(def, tile, face, name, role, card.Tag(" "), stripe);
    }

    /// <summary>On an upright screen rows are so high that a face which filled them would be a strip of one.</summary>
    private void FitFaces()
    {
        foreach (var row in _rows)
        {
            var picture = row.Face.Rect.Parent!;
            // The size counts as a difference from the frame. In a frame 200 high it is 112 - 200
            // = -88, which leaves a face of 112; in one 90 high it would be +22, which Min cuts to
            // 0, so the face just fills the frame.
            picture.SizeDelta = new Vector2(0f, Math.Min(0f, TallestFace - picture.Parent!.Height));
        }
    }

    private void Show(CompanionDef def)
    {
        // Animate calls this in each frame while a row is selected. Without the return the bars
        // would start again each time, a refusal would vanish at once and the figure would never
        // come.
        if (def == _shown) return;
        (_shown, _refusal, _comesAt) = (def, "", Clock.RealTime + ComesAfter);
        if (Previews) EndPreview();
        Tell();
        Refresh();
    }

    /// <summary>Somebody stands there. If he has to stay at home, he comes now, and another one stays.</summary>
    private void Choose(int place)
    {
        var slot = CompanionRoster.Slots()[place];
        // An empty place and a locked one both end here, with nothing but the sound.
        if (!slot.filled)
        {
            MenuSound.Refuse();
            return;
        }

        if (slot.cappedOff) CompanionRoster.SwapCappedSlot(place);
        MenuSound.Confirm();
        Show(CompanionDefs.Get(slot.kind));
    }

    /// <summary>Into the squad, or out of it.</summary>
    private void Press(CompanionDef def)
    {
        // Comes first so that details and buttons are about the one pressed. It does nothing if he
        // is shown already, which is why the refusal is cleared once more below.
        Show(def);
        var slots = CompanionRoster.Slots();
        _refusal = "";
        // The order decides: locked is refused, one in the squad leaves, one outside takes a free
        // slot, and only a full squad leads to the question whom to replace. RoomFor gives null
        // when there is none, so slot 0 still counts as free.
        if (!CompanionRoster.IsUnlocked(def)) MenuSound.Refuse();
        else if (Array.Exists(slots, slot => slot.filled && slot.kind == def.kind)) Say(CompanionRoster.Leave(def.kind));
        else if (SquadSlots.RoomFor(slots) is { } free) Say(CompanionRoster.AssignSlot(free, def.kind));
        else ReplaceQuestion.Ask(def);
        // A refusal needn't change the roster, so the status line can't wait for the Changed
        // event.
        Refresh();
    }

    private void Say(bool changed)
    {
        if (changed)
        {
            // The same button would send him away again.
            UiEvents.TurnPage();
            MenuSound.Confirm();
            return;
        }

        MenuSound.Refuse();
        // Stays on the status line until the next press, or until another companion is shown.
        _refusal = "EQUIP ANOTHER FIRST";
    }

    private void Refresh()
    {
        // Read once and used for places, rows and buttons, so that all three tell the same.
        var slots = CompanionRoster.Slots();
        for (var i = 0; i < slots.Length; i++) ShowPlace(_places[i], slots[i], PlaceNames[i]);
        foreach (var row in _rows)
        {
            var locked = !CompanionRoster.IsUnlocked(row.Def);
            // -1 if he isn't in the squad. The kind of a slot that isn't filled says nothing,
            // hence the first test.
            var at = Array.FindIndex(slots, slot => slot.filled && slot.kind == row.Def.kind);
            MenuArt.Show(row.Face, CompanionPortraits.Get(row.Def, locked), UiTheme.HeaderFill);
            row.Name.Color = locked ? UiTheme.InkFaint : at >= 0 ? UiTheme.Accent : UiKit.Ink;
            row.Role.Color = locked ? UiTheme.InkFaint : row.Def.accent;
            // For somebody outside the squad Max turns -1 into 0, which keeps the index valid; the
            // next line hides his tag anyway.
            row.Tag.Mute(locked).Text = locked ? CompanionRules.LockTag(row.Def, Profile.Rank) : PlaceNames[Math.Max(0, at)];
            row.Tag.Rect.Parent!.Object.SetActive(locked || at >= 0);
            row.Stripe.Enabled = at >= 0;
        }

        RefreshButtons(slots);
    }

    private static void ShowPlace(Place place, SquadSlots.Entry slot, string name)
    {
        var def = CompanionDefs.Get(slot.kind);
        // One who stays at home gets the picture that a locked one has.
        MenuArt.Show(place.Face, slot.filled ? CompanionPortraits.Get(def, slot.cappedOff) : null, UiTheme.HeaderFill);
        place.Lock.Enabled = !slot.open;
        (place.Caption.Text, place.Caption.Color) = (slot.cappedOff ? "STAYS HOME" : name, slot.cappedOff ? UiTheme.Accent : UiTheme.InkDim);
        // A name if somebody is there, NOBODY if the place is open but empty, else the rank that
        // opens it, such as RANK 12.
        place.Who.Text = slot.filled ? def.displayName.ToUpperInvariant() : slot.open ? "NOBODY" : $"RANK {slot.unlockRank}";
        place.Who.Color = slot.Comes ? UiKit.Ink : UiTheme.InkFaint;
    }

    private void RefreshButtons(SquadSlots.Entry[] slots)
    {
        var locked = !CompanionRoster.IsUnlocked(_shown);
        var at = Array.FindIndex(slots, slot => slot.filled && slot.kind == _shown.kind);
        MenuKit.LabelOf(_take).Text = locked ? CompanionRules.LockTag(_shown, Profile.Rank) : $"{(at >= 0 ? "UNEQUIP" : "EQUIP")} {_shown.displayName.ToUpperInvariant()}";
        _take.Interactable = !locked;
        _take.Object.Get<RaisedButton>()!.SetLook(at >= 0 ? ButtonLook.Secondary : ButtonLook.Primary);
        // The first that applies wins: a refusal, then the lock, then the limit, then the general
        // line.
        _status.Text = _refusal.Length > 0 ? _refusal
            : locked ? CompanionRules.LockLine(_shown, Profile.Rank)
            : at >= 0 && slots[at].cappedOff ? "STAYS HOME  ·  PHONE LIMIT"
            : "In co-op, only your first companion comes along.";
        _status.Color = _refusal.Length > 0 ? UiTheme.Accent : UiTheme.InkDim;

        // Whoever comes back from a button comes back to the one whom it was about.
        var tile = RowOf(_shown).Tile;
        (_take.Left, _preview.Left) = (tile, _take);
        // EQUIP can't be pressed for a locked companion, so the way to the right leads past it to
        // PREVIEW.
        foreach (var row in _rows) row.Tile.Right = locked ? _preview : _take;
    }
}
