namespace Quellor;

// What can stand on a page, and how it stands for the player now.
public sealed partial class ArmoryMenu
{
    private abstract class Row(ArmoryMenu menu)
    {
        private string? _given;
        private int _money = -1;

        protected ArmoryMenu Menu => menu;

        public virtual bool Selectable => true;

        /// <summary>Leads to a page of its own.</summary>
        public virtual bool Drills => false;

        public MenuQuote Quote { get; private set; }

        public MenuRowState Shown { get; private set; }

        public string Label { get; private set; } = "";

        public string Right { get; private set; } = "";

        /// <summary>How much money is missing, which rank, or what else is in the way; null when there is nothing to say.</summary>
        public string? Need { get; private set; }

        /// <summary>What is missing, or good to know.</summary>
        public string? Note { get; private set; }

        /// <summary>Where it is seen.</summary>
        public RowView View { get; set; } = null!;

        public virtual BuyRules.Look Look => BuyRules.LookOf(Shown);

        /// <summary>What one gets, in a few words beside the label.</summary>
        public virtual string Gist => "";

        /// <summary>What there is to know about it.</summary>
        public virtual string Line => menu._armory.Rule;

        public virtual WeaponData? Picture => null;

        /// <summary>Shown where there is no picture.</summary>
        public virtual string Icon => menu._armory.Icon;

        /// <summary>A copy of the player's gun as it would be with this.</summary>
        public virtual WeaponInstance Fitted(WeaponInstance gun) => GunStats.Imagine(gun, gun.Tier, Attachment.None);

        /// <summary>How the gun would be painted.</summary>
        public virtual int Paint(WeaponInstance gun) => GunProgress.CamoShown(gun.data, gun.Scavenged);

        /// <summary>Looks at the price and all else that changes.</summary>
        /// <returns>False when it isn't offered any more.</returns>
        public abstract bool Ask();

        /// <summary>The player has chosen it.</summary>
        public abstract void Use();

        /// <summary>It can be bought here now, or behind this row.</summary>
        /// <param name="gun">Null for ammunition.</param>
        public virtual bool Sells(WeaponRack? gun) => false;

        /// <param name="right">Instead of what the state says at the end of the row.</param>
        protected void Take(in MenuQuote quote, string label, string? right = null)
        {
            var money = menu.Money;
            var shown = quote.state == MenuRowState.Buyable && money < quote.price ? MenuRowState.CantAfford : quote.state;
            Label = label;
            if (shown == Shown && quote == Quote && right == _given && (shown != MenuRowState.CantAfford || money == _money)) return;
            (Quote, Shown, _given, _money) = (quote, shown, right, money);
            Right = right ?? BuyRules.RightText(shown, quote);
            Need = shown switch
            {
                MenuRowState.CantAfford => BuyRules.NeedText(quote.price, money),
                MenuRowState.Locked when quote is { lockText: null, kills: < 1 } => BuyRules.RankText(quote.rank, Profile.Rank),
                MenuRowState.NotAvailable => quote.note,
                _ => null,
            };
            Note = shown switch
            {
                MenuRowState.CantAfford => quote.note is null ? Need : $"{Need}  ·  {quote.note}",
                MenuRowState.Locked when quote.kills > 0 && quote.note is not null => quote.note,
                MenuRowState.Locked => quote.lockText ?? $"RANK {quote.rank}",
                _ => quote.note,
            };
        }
    }

    /// <summary>Words above a group of rows, or an empty row at the end of a short page.</summary>
    private sealed class Caption(ArmoryMenu menu, string text) : Row(menu)
    {
        private readonly string _text = text.ToUpperInvariant();

        public override bool Selectable => false;

        public bool Empty => _text.Length == 0;

        public override bool Ask()
        {
            Take(default, _text);
            return true;
        }

        public override void Use() { }
    }

    /// <summary>Leads to a page that needs no rank.</summary>
    private class LinkRow(ArmoryMenu menu, string label, string icon, Func<Page> leadsTo, string? note = null, string gist = "") : Row(menu)
    {
        public override bool Drills => true;

        public override string Gist => gist;

        public override string Line => "";

        public override string Icon => icon;

        public override bool Ask()
        {
            Take(MenuQuote.Of(MenuRowState.Submenu) with { note = note }, label);
            return true;
        }

        public override void Use() => Menu.Push(leadsTo());
    }

    /// <summary>Something that a station of the shelf sells.</summary>
    private sealed class OfferRow(ArmoryMenu menu, Interactable station) : Row(menu)
    {
        private const int MaxTier = 4;

        private readonly IMenuOffer _offer = (IMenuOffer)station;
        private readonly string _label = ((IMenuOffer)station).MenuLabel;

        /// <summary>Guns that maps pay say their idea in the label.</summary>
        private readonly string _gist = station is WeaponRack { mode: RackMode.Gun, weapon: { IsRewardGun: true } } ? "" : BuyRules.ShortLine((IMenuOffer)station);

        public override bool Drills => Shown == MenuRowState.Upgrade;

        /// <summary>No two refills need bring the same, and a gun gets better.</summary>
        public override string Gist => station is WeaponRack { mode: RackMode.Ammo or RackMode.Gun } && _gist.Length > 0 ? BuyRules.ShortLine(_offer) : _gist;

        public override string Line => HowToUse is { } how ? $"{_offer.MenuDescription}  ·  {how}" : _offer.MenuDescription;

        public override WeaponData? Picture => _offer.MenuWeapon;

        public override string Icon => _offer.MenuIcon;

        private string? HowToUse => station switch
        {
            // Its button on the glass has a name of its own.
            AttachmentStation { fixedAttachment: Attachment.Shotgun } when Shown != MenuRowState.NotAvailable && GameSettings.Prompts == GameSettings.PromptScheme.Touch => "TOGGLE 12G",
            AttachmentStation { fixedAttachment: Attachment.Launcher or Attachment.Shotgun } when Shown != MenuRowState.NotAvailable =>
                $"{(Menu._user.input.Live() is { LauncherIsHeld: true } ? "HOLD" : "TOGGLE")} {GameSettings.KeyText("Launcher", "key/5")}",
            WeaponRack { mode: RackMode.Ammo } when Menu.Front.Gun is { HasUnderbarrelWeapon: true } gun => gun.HasUnderShotgun ? "+ 12G SHELLS" : "+ 40MM ROUNDS",
            _ => null,
        };

        public override bool Sells(WeaponRack? gun) => Shown == MenuRowState.Buyable && (gun is null ? station is AmmoCrate : station == gun);

        public override bool Ask()
        {
            var quote = _offer.GetMenuQuote(Menu._user);
            if (quote.state == MenuRowState.Hidden) return false;
            Take(quote, quote.label ?? _label);
            return true;
        }

        public override WeaponInstance Fitted(WeaponInstance gun) => station switch
        {
            AttachmentStation bench when Shown is not (MenuRowState.NotAvailable or MenuRowState.Attached) => GunStats.Imagine(gun, gun.Tier, bench.fixedAttachment),
            WeaponRack { mode: RackMode.Tier } when Shown != MenuRowState.Full => GunStats.Imagine(gun, Math.Min(gun.Tier + 1, MaxTier), Attachment.None),
            _ => base.Fitted(gun),
        };

        public override void Use()
        {
            switch (Shown)
            {
                case MenuRowState.CantAfford:
                    Menu._user.wallet.Live()?.RaiseDenied();
                    Menu.NoMoney(this);
                    break;
                case MenuRowState.Locked: Menu.Deny(this, Quote.lockText ?? (Quote.kills < 1 ? $"RANK {Quote.rank}" : $"{Quote.kills} KILLS")); break;
                case MenuRowState.NotAvailable: Menu.Deny(this, Quote.note ?? "NOT AVAILABLE"); break;
                case MenuRowState.Upgrade when station is WeaponRack rack: Menu.Push(new GunPage(Menu, rack.weapon!)); break;
                case MenuRowState.Owned: Menu.Have(this, "ALREADY OWNED"); break;
                case MenuRowState.Full: Menu.Have(this, "ALREADY FULL"); break;
                case MenuRowState.Attached: Menu.Have(this, "ALREADY ATTACHED"); break;
                default: Menu.Buy(this, station); break;
            }
        }
    }
}
