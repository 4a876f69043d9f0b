namespace Quellor;

// What is listed: pages of rows, and how each row stands for the player now.
public sealed partial class ArmoryMenu
{
    private const int MinRows = 8;

    private static readonly WeaponCategory[] Categories =
        [WeaponCategory.Handgun, WeaponCategory.MachinePistol, WeaponCategory.SMG, WeaponCategory.Rifle, WeaponCategory.Shotgun, WeaponCategory.Marksman, WeaponCategory.LMG];

    private readonly List<Page> _pages = new(4);
    private readonly List<Row> _rows = new(24);
    private readonly Stack<Row> _spare = new(32);
    private int _selected = -1;
    private int _scroll;

    private enum PageKind { Root, Category, Gun }

    private enum RowKind { Blank, Section, Offer, Category }

    /// <param name="Selected">Where the player was when the page was last shown.</param>
    private readonly record struct Page(PageKind Kind, WeaponCategory Category = default, WeaponData? Gun = null, int Selected = -1, int Scroll = 0);

    private sealed class Row
    {
        public RowKind Kind;
        public Interactable? Station;
        public IMenuOffer? Offer;
        public WeaponCategory Category;
        public MenuQuote Quote;
        public MenuRowState Shown;
        public string Label = "", Right = "";

        public bool Selectable => Kind > RowKind.Section;

        /// <summary>Leads to a page of its own.</summary>
        public bool Drills => Kind == RowKind.Category || Shown == MenuRowState.Upgrade;
    }

    private Page Top => _pages[^1];

    private Row? SelectedRow => _selected >= 0 && _selected < _rows.Count ? _rows[_selected] : null;

    private IEnumerable<WeaponRack> GunRacks => _armory!.Offers.OfType<WeaponRack>().Where(static rack => rack is { mode: RackMode.Gun } && rack.weapon.Exists());

    private void BuildPage()
    {
        while (Top.Kind == PageKind.Gun && !_user.Owns(Top.Gun, out _)) DropPage();
        ReleaseRows();
        switch (Top.Kind)
        {
            case PageKind.Root when _armory!.kind == ArmoryKind.Weapons: ListShelf(); break;
            case PageKind.Root: foreach (var offer in _armory!.Offers) AddOffer(offer); break;
            case PageKind.Category: foreach (var rack in GunRacks.Where(rack => rack.weapon!.Category == Top.Category)) AddOffer(rack); break;
            default: ListGun(Top.Gun!); break;
        }

        while (_rows.Count < MinRows) NewRow(RowKind.Blank);
        QuoteRows();
        Layout(card: Top.Kind == PageKind.Gun);
        (_selected, _scroll) = (Top.Selected, Top.Scroll);
        if (SelectedRow is not { Selectable: true }) (_selected, _scroll) = (_rows.FindIndex(static row => row.Selectable), 0);
        EnsureVisible(Math.Max(_selected, 0));
        Paint();
    }

    private void ListShelf()
    {
        foreach (var offer in _armory!.Offers)
            if (offer is AmmoCrate or RoundsCrate) AddOffer(offer);
        foreach (var category in Categories)
            if (GunRacks.Any(rack => rack.weapon!.Category == category)) NewRow(RowKind.Category).Category = category;
    }

    /// <summary>The gunsmith's page of a gun that the player holds.</summary>
    private void ListGun(WeaponData gun)
    {
        _user.Owns(gun, out var held);
        AddSection("Weapon");
        foreach (var mode in (ReadOnlySpan<RackMode>)[RackMode.Tier, RackMode.Ammo])
            foreach (var offer in _armory!.Offers)
                if (offer is WeaponRack rack && rack.weapon == gun && rack.mode == mode) AddOffer(rack);
        foreach (var slot in Enum.GetValues<AttachmentSlot>())
        {
            var first = true;
            foreach (var offer in _armory!.Offers)
            {
                if (offer is not AttachmentStation bench || Attachments.SlotOf(bench.fixedAttachment) != slot) continue;
                bench.SetMenuGun(_user, held);
                if (first) AddSection($"{MenuText.SlotName(slot)} attachment");
                first = false;
                AddOffer(bench);
            }
        }
    }

    private void AddOffer(Interactable station)
    {
        var offer = (IMenuOffer)station;
        var quote = offer.GetMenuQuote(_user);
        if (quote.state == MenuRowState.Hidden) return;
        var row = NewRow(RowKind.Offer);
        (row.Station, row.Offer, row.Quote) = (station, offer, quote);
    }

    private void AddSection(string text) => NewRow(RowKind.Section).Label = text.ToUpperInvariant();

    private Row NewRow(RowKind kind)
    {
        var row = _spare.TryPop(out var spare) ? spare : new Row();
        (row.Kind, row.Station, row.Offer, row.Quote, row.Shown, row.Label, row.Right) = (kind, null, null, default, default, "", "");
        _rows.Add(row);
        return row;
    }

    private void ReleaseRows()
    {
        foreach (var row in _rows) _spare.Push(row);
        _rows.Clear();
    }

    private void Refresh()
    {
        _quotedMoney = Money;
        if ((Top.Kind == PageKind.Gun && !_user.Owns(Top.Gun, out _)) || !QuoteRows()) BuildPage();
        else Paint();
    }

    /// <returns>False when an offer is no longer made.</returns>
    private bool QuoteRows()
    {
        var money = Money;
        foreach (var row in _rows)
        {
            if (row.Kind == RowKind.Offer)
            {
                row.Quote = row.Offer!.GetMenuQuote(_user);
                if (row.Quote.state == MenuRowState.Hidden) return false;
                row.Shown = row.Quote.state == MenuRowState.Buyable && money < row.Quote.price ? MenuRowState.CantAfford : row.Quote.state;
                row.Label = row.Quote.label ?? row.Offer.MenuLabel;
                row.Right = RightText(row.Shown, row.Quote);
            }
            else if (row.Kind == RowKind.Category)
            {
                row.Quote = QuoteCategory(row.Category);
                (row.Shown, row.Label, row.Right) = (row.Quote.state, MenuText.Category(row.Category), RightText(row.Quote.state, row.Quote));
            }
        }

        return true;
    }

    /// <summary>Open as soon as one of its guns is; else locked until the first of them opens.</summary>
    private MenuQuote QuoteCategory(WeaponCategory category)
    {
        var lowest = int.MaxValue;
        foreach (var rack in GunRacks)
        {
            if (rack.weapon!.Category != category) continue;
            var quote = rack.GetMenuQuote(_user);
            if (quote.state != MenuRowState.Locked) return MenuQuote.Of(MenuRowState.Submenu);
            lowest = Math.Min(lowest, quote.rank);
        }

        return MenuQuote.Lock(lowest);
    }

    private static string RightText(MenuRowState state, in MenuQuote quote) => state switch
    {
        MenuRowState.Buyable or MenuRowState.CantAfford => quote.price == 0 ? "FREE" : MenuText.Money(quote.price),
        MenuRowState.Locked => quote.lockText ?? (quote.kills > 0 ? $"{quote.kills} kills" : Profile.RankShort(quote.rank)),
        MenuRowState.NotAvailable => "N/A",
        MenuRowState.Submenu => ">",
        MenuRowState.Upgrade => "UPGRADE  >",
        MenuRowState.Owned => "OWNED",
        MenuRowState.Full => "FULL",
        MenuRowState.Attached => "ATTACHED",
        _ => "",
    };

    private string PageTitle() => Top.Kind switch
    {
        PageKind.Category => MenuText.Category(Top.Category),
        PageKind.Gun => $"{(_user.Owns(Top.Gun, out var held) ? held!.DisplayName : Top.Gun!.displayName).ToUpperInvariant()}  ·  GUNSMITH",
        _ => _armory!.Title,
    };

    private void Push(Page page)
    {
        SaveCursor();
        _pages.Add(page);
        AudioPlayer.PlayUi("UI/ui__nav", 0.45f, Sfx.HitMarker, 0.14f, 0.7f);
        BuildPage();
    }

    private void Back()
    {
        AudioPlayer.PlayUi("UI/ui__back", 0.45f, Sfx.WeaponSwap, 0.2f, 1.5f);
        if (_pages.Count < 2)
        {
            Close();
            return;
        }

        DropPage();
        BuildPage();
    }

    private void DropPage()
    {
        if (Top.Kind == PageKind.Gun) ForgetMenuGun();
        _pages.RemoveAt(_pages.Count - 1);
    }

    private void ForgetMenuGun()
    {
        if (!_armory.Exists()) return;
        foreach (var offer in _armory!.Offers)
            if (offer.Exists() && offer is AttachmentStation bench) bench.SetMenuGun(_user, null);
    }

    private void SaveCursor() => _pages[^1] = Top with { Selected = _selected, Scroll = _scroll };
}
