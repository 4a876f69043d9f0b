namespace Quellor;

// The pages of a shelf, before a gun is in the player's hands.
public sealed partial class ArmoryMenu
{
    private static readonly WeaponCategory[] Categories =
        [WeaponCategory.Handgun, WeaponCategory.MachinePistol, WeaponCategory.SMG, WeaponCategory.Rifle, WeaponCategory.Shotgun, WeaponCategory.Marksman, WeaponCategory.LMG];

    private const string Conditioning = "PERKS", PartnerKit = "PARTNER KIT";

    /// <param name="category">Null for the guns that maps pay.</param>
    private IEnumerable<WeaponRack> GunsOf(WeaponCategory? category)
    {
        foreach (var offer in _armory.Offers)
            if (offer is WeaponRack { mode: RackMode.Gun } rack && rack.weapon.Exists() && category == (rack.weapon.IsRewardGun ? null : rack.weapon.Category)) yield return rack;
    }

    /// <summary>Of the cheapest that the player could buy now; empty when there is none.</summary>
    private string FromPrice(IEnumerable<IMenuOffer> offers)
    {
        var prices = offers.Select(offer => offer.GetMenuQuote(_user)).Where(static quote => quote.state == MenuRowState.Buyable).Select(static quote => quote.price).ToArray();
        return prices.Length > 0 ? BuyRules.FromPrice(prices.Min()) : "";
    }

    private static string TitleOf(WeaponCategory? category) => category is { } kind ? MenuText.Category(kind) : "MAP GUNS";

    private sealed class RootPage(ArmoryMenu menu) : Page(menu)
    {
        public override string Title => Menu._armory.Title;

        public override IEnumerable<Row> List()
        {
            var (offers, kind) = (Menu._armory.Offers, Menu._armory.kind);
            foreach (var offer in offers)
                if (kind == ArmoryKind.Equipment || offer is AmmoCrate or RoundsCrate || (kind == ArmoryKind.Support && offer is SupportStation)) yield return new OfferRow(Menu, offer);
            if (kind == ArmoryKind.Support)
            {
                yield return new LinkRow(Menu, Conditioning, HudIcons.Perks, () => new OffersPage<PerkStation>(Menu, Conditioning, PerkStation.RuleText), PerkStation.RuleText, Menu.FromPrice(offers.OfType<PerkStation>()));
                yield return new PartnerRow(Menu);
                yield break;
            }

            foreach (var category in Categories)
                if (Menu.GunsOf(category).Any()) yield return new CategoryRow(Menu, category);
            if (Menu.GunsOf(null).Any()) yield return new CategoryRow(Menu, null);
        }
    }

    /// <summary>There as soon as somebody follows the player.</summary>
    private sealed class PartnerRow(ArmoryMenu menu) : LinkRow(menu, PartnerKit, HudIcons.PartnerKit, () => new OffersPage<CompanionUpgradeStation>(menu, PartnerKit))
    {
        public override bool Ask() => base.Ask() && CompanionUpgradeStation.Serves(Menu._user);
    }

    /// <summary>All of one kind that the shelf sells.</summary>
    private sealed class OffersPage<T>(ArmoryMenu menu, string title, string rule = "") : Page(menu) where T : Interactable
    {
        public override string Title => title;

        public override string Rule => rule;

        public override IEnumerable<Row> List() => Menu._armory.Offers.OfType<T>().Select(offer => new OfferRow(Menu, offer));
    }

    private sealed class CategoryPage(ArmoryMenu menu, WeaponCategory? category) : Page(menu)
    {
        public override string Title => TitleOf(category);

        public override IEnumerable<Row> List() => Menu.GunsOf(category).Select(rack => new OfferRow(Menu, rack));
    }

    private sealed class CategoryRow(ArmoryMenu menu, WeaponCategory? category) : Row(menu)
    {
        private readonly WeaponRack[] _racks = [.. menu.GunsOf(category)];
        private string _gist = "";

        public override bool Drills => Shown != MenuRowState.Locked;

        /// <summary>The cheapest gun that the player could buy now.</summary>
        public override string Gist => _gist;

        /// <summary>The first gun of its kind that the player may buy, or else the first at all.</summary>
        public override WeaponData? Picture => (Array.Find(_racks, static rack => Profile.IsUnlocked(rack.UnlockId)) ?? _racks[0]).weapon;

        public override bool Sells(WeaponRack? gun) => Drills && Array.IndexOf(_racks, gun) >= 0;

        public override bool Ask()
        {
            Take(Quoted(), TitleOf(category));
            return true;
        }

        public override void Use()
        {
            if (Drills) Menu.Push(new CategoryPage(Menu, category));
            else Menu.Deny(this, $"RANK {Quote.rank}");
        }

        /// <summary>Open as soon as one of its guns is; else locked until the first of them opens.</summary>
        private MenuQuote Quoted()
        {
            var (rank, price, open) = (int.MaxValue, int.MaxValue, false);
            foreach (var rack in _racks)
            {
                var quote = rack.GetMenuQuote(Menu._user);
                open |= quote.state is not (MenuRowState.Locked or MenuRowState.Hidden);
                if (quote.state == MenuRowState.Locked) rank = Math.Min(rank, quote.rank);
                else if (quote.state == MenuRowState.Buyable) price = Math.Min(price, quote.price);
            }

            var earned = category is null;
            _gist = price < int.MaxValue ? BuyRules.FromPrice(price) : earned && !open ? "EARNED ON THE MAPS" : "";
            // Their page tells how each is earned.
            return open || earned ? MenuQuote.Of(MenuRowState.Submenu) : MenuQuote.Lock(rank);
        }
    }
}
