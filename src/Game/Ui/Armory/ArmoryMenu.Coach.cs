/*
 * Frames the row that a first-time buyer is advised to take. TickCoachRow asks SuggestedRow for
 * advice at intervals and lays a pulsing outline over the row it names; AdvisedFirst uses the same
 * advice for the starting selection. SuggestedRow describes the guns on offer to
 * TutorialRules.Suggest and turns the answer back into a row of the open page. The advice applies
 * only on the weapons shelf while TutorialCoach.SuggestBuy holds.
 */
namespace Quellor;

// Whoever buys for the first time is shown the row to begin with.
public sealed partial class ArmoryMenu
{
    private const float AdviseEvery = 0.25f;

    /// <summary>
    /// Runs parallel to _coachRacks: the index that Suggest returns for a gun has to mean the same
    /// one in both lists.
    /// </summary>
    private readonly List<TutGunOffer> _coachGuns = new(24);
    private readonly List<WeaponRack> _coachRacks = new(24);
    private UiRect? _coachEdge;
    private CanvasGroup _coachGlow = null!;
    private Row? _coachRow;
    /// <summary>
    /// When the current row was first advised, from which the pulse is timed, and when advice is
    /// due again.
    /// </summary>
    private float _coachSince, _coachQuoteAt;

    /// <summary>Which shelf the player looks at; null while the menu is closed.</summary>
    internal ArmoryKind? OpenKind => IsOpen ? _armory.kind : null;

    /// <summary>The row that is advised now, by its words.</summary>
    internal string? Advised => _coachRow?.Label;

    private void TickCoachRow()
    {
        var now = Clock.UnscaledTime;
        if (!TutorialCoach.SuggestBuy || _armory.kind != ArmoryKind.Weapons)
        {
            // Only the row is dropped; the outline stays built and is made invisible below.
            _coachRow = null;
        }
        else if (now >= _coachQuoteAt || !_rows.Contains(_coachRow!))
        {
            // Between two askings the advice stands, but a row that has left the list is replaced
            // at once. _coachSince moves only with the row, so the pulse doesn't start over at
            // each asking.
            _coachQuoteAt = now + AdviseEvery;
            var row = SuggestedRow();
            if (row != _coachRow) (_coachRow, _coachSince) = (row, now);
        }

        // The outline is built when there is first something to advise, and again should it no
        // longer exist.
        if (!_coachEdge.Exists())
        {
            if (_coachRow is null) return;
            MakeCoachEdge();
        }

        // With a Halo of 0 the glow is 0.35, with 0.5 it is 0.675 and with 1 it is full, so an
        // advised row never loses its frame between pulses.
        _coachGlow.Alpha = _coachRow is null ? 0f : 0.35f + 0.65f * TutorialRules.Halo(now - _coachSince);
        if (_coachRow is null) return;
        // Copied at each tick, so that the frame follows its row; anchors and pivot come along
        // because the position is measured from them.
        var place = _coachRow.View.Place;
        (_coachEdge!.AnchorMin, _coachEdge.AnchorMax, _coachEdge.Pivot) = (place.AnchorMin, place.AnchorMax, place.Pivot);
        (_coachEdge.Position, _coachEdge.SizeDelta) = (place.Position, place.SizeDelta);
    }

    /// <summary>Where the keys stand when a page opens: Enter buys what the frame is around.</summary>
    private Row? AdvisedFirst() => TutorialCoach.SuggestBuy && _armory.kind == ArmoryKind.Weapons && SuggestedRow() is { Selectable: true } row ? row : null;

    private Row? SuggestedRow()
    {
        if (Front is not (RootPage or CategoryPage)) return null;
        _coachGuns.Clear();
        _coachRacks.Clear();
        foreach (var offer in _armory.Offers)
        {
            // Skips other offers, other modes and hidden guns before either list grows, which
            // keeps the two in step.
            if (offer is not WeaponRack { mode: RackMode.Gun, weapon: { } gun } rack || rack.GetMenuQuote(_user) is not { state: not MenuRowState.Hidden } quote) continue;
            _coachRacks.Add(rack);
            _coachGuns.Add(new TutGunOffer(
                quote.price, unlocked: quote.state is not (MenuRowState.Locked or MenuRowState.NotAvailable),
                owned: quote.state is MenuRowState.Upgrade or MenuRowState.Owned || _user.Owns(gun, out _), gun.automatic,
                sidearm: gun.Category is WeaponCategory.Handgun or WeaponCategory.MachinePistol));
        }

        // Null when no row here sells ammunition, so it isn't suggested then. A suggested gun that
        // the open page doesn't list gives null too.
        var ammunition = Selling(null);
        return TutorialRules.Suggest(_coachGuns, Money, ammunition is not null, out var index) switch
        {
            TutSuggest.Gun => Selling(_coachRacks[index]),
            TutSuggest.Ammo => ammunition,
            _ => null,
        };
    }

    /// <param name="gun">Null for ammunition.</param>
    private Row? Selling(WeaponRack? gun)
    {
        foreach (var row in _rows)
            if (row.Sells(gun)) return row;
        return null;
    }

    private void MakeCoachEdge()
    {
        _coachEdge = UiKit.Rect("CoachEdge", _list.Content, Above, Above, Vector2.Zero, new(Width, RowHeight));
        _coachEdge.Floats = true;
        MenuSkin.Outline(_coachEdge, UiKit.Accent, 3f);
        _coachGlow = _coachEdge.Object.Add<CanvasGroup>();
        // The frame lies over the row and must not catch the pointer in its place.
        _coachGlow.BlocksPointer = false;
    }
}
