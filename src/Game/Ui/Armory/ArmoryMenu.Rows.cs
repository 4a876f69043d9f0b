namespace Quellor;

// What can stand on a page, and how it stands for the player now.
public sealed partial class ArmoryMenu
{
    private abstract class Row(ArmoryMenu menu)
    {
        protected ArmoryMenu Menu => menu;

        public virtual bool Selectable => true;

        /// <summary>Leads to a page of its own.</summary>
        public virtual bool Drills => false;

        public MenuQuote Quote { get; private set; }

        public MenuRowState Shown { get; private set; }

        public string Label { get; private set; } = "";

        public string Right { get; private set; } = "";

        /// <summary>Where it is seen.</summary>
        public RowView View { get; set; } = null!;

        /// <summary>What it does, in a few words.</summary>
        public virtual string Line => menu._armory.Rule;

        /// <summary>What is missing, or good to know.</summary>
        public string? Note => Shown switch
        {
            MenuRowState.CantAfford => BuyRules.NeedText(Quote.price, menu.Money) + (Quote.note is null ? "" : $"  ·  {Quote.note}"),
            MenuRowState.Locked when Quote.kills > 0 => Quote.note,
            MenuRowState.Locked => Quote.lockText ?? $"RANK {Quote.rank}",
            MenuRowState.Upgrade or MenuRowState.Attached => null,
            _ => Quote.note,
        };

        public virtual WeaponData? Picture => null;

        /// <summary>Shown where there is no picture.</summary>
        public virtual string Icon => menu._armory.Icon;

        /// <summary>A copy of the player's gun as it would be with this.</summary>
        public virtual WeaponInstance Fitted(WeaponInstance gun) => GunStats.Imagine(gun, gun.Tier, Attachment.None);

        /// <summary>Looks at the price and all else that changes.</summary>
        /// <returns>False when it isn't offered any more.</returns>
        public abstract bool Ask();

        /// <summary>The player has chosen it.</summary>
        public abstract void Use();

        /// <param name="right">Instead of what the state says at the end of the row.</param>
        protected void Take(in MenuQuote quote, string label, string? right = null)
        {
            var shown = quote.state == MenuRowState.Buyable && menu.Money < quote.price ? MenuRowState.CantAfford : quote.state;
            Label = label;
            if (shown == Shown && quote == Quote) return;
            (Quote, Shown, Right) = (quote, shown, right ?? BuyRules.RightText(shown, quote));
        }
    }

    /// <summary>Words above a group of rows, or an empty row at the end of a short page.</summary>
    private sealed class Caption(ArmoryMenu menu, string text) : Row(menu)
    {
        public override bool Selectable => false;

        public bool Empty => text.Length == 0;

        public override bool Ask()
        {
            Take(default, text.ToUpperInvariant());
            return true;
        }

        public override void Use() { }
    }

    /// <summary>The gun's paint. Choosing the row turns to the next one that the gun has earned.</summary>
    private sealed class CamoRow(ArmoryMenu menu, WeaponData gun) : Row(menu)
    {
        private int Now => GunProgress.SelectedCamo(gun);

        public override string Line => Camos.Description(Now);

        public override string Icon => HudIcons.Mods;

        public override bool Ask()
        {
            var next = 1;
            while (next <= Camos.Count && Camos.IsUnlocked(next, gun)) next++;
            var note = next > Camos.Count ? null : $"{Camos.Name(next)}: {GunProgress.Kills(gun)} / {Camos.UnlockKills(next)} kills";
            Take(new MenuQuote { state = MenuRowState.Submenu, note = note, kills = Now }, "CAMOUFLAGE", Camos.Name(Now).ToUpperInvariant());
            return true;
        }

        public override void Use()
        {
            var next = Now + 1;
            if (!Camos.IsUnlocked(next, gun) || next > Camos.Count) next = 0;
            if (next == Now) Menu.Deny(this, $"{Camos.UnlockKills(1)} KILLS");
            else if (GunProgress.SelectCamo(gun, next)) MenuSound.Hover();
            Menu._infoShown = default;
            Menu.Refresh();
        }
    }

    /// <summary>Something that a station of the shelf sells.</summary>
    private sealed class OfferRow(ArmoryMenu menu, Interactable station) : Row(menu)
    {
        private const int MaxTier = 4;

        private readonly IMenuOffer _offer = (IMenuOffer)station;

        public override bool Drills => Shown == MenuRowState.Upgrade;

        public override string Line => BuyRules.Line(_offer);

        public override WeaponData? Picture => _offer.MenuWeapon;

        public override string Icon => _offer.MenuIcon;

        public override bool Ask()
        {
            var quote = _offer.GetMenuQuote(Menu._user);
            if (quote.state == MenuRowState.Hidden) return false;
            Take(quote, quote.label ?? _offer.MenuLabel);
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
                case MenuRowState.NotAvailable: Menu.Deny(this, "NOT AVAILABLE"); break;
                case MenuRowState.Upgrade when station is WeaponRack rack: Menu.Push(new GunPage(Menu, rack.weapon!)); break;
                case MenuRowState.Owned: Menu.Have(this, "ALREADY OWNED"); break;
                case MenuRowState.Full: Menu.Have(this, "ALREADY FULL"); break;
                case MenuRowState.Attached: Menu.Have(this, "ALREADY ATTACHED"); break;
                default: Menu.Buy(this, station); break;
            }
        }
    }
}
