/*
 * Sells perks to a player, either stepping through the whole list or offering the one set in
 * fixedPerk. Decide works out the offer from the player's step count, unlocks and held perks and
 * changes nothing; price, prompt, menu row and availability are all read from its Quote.
 * CanInteract also latches that Quote, and Apply grants it if the same player comes back in time,
 * or decides afresh if not. When the grant can't be made, Apply refunds the purchase.
 */
namespace Quellor;

/// <summary>Trains perks. A rack in the world offers all of them, one after another; one in an armory's menu trains one.</summary>
public sealed class PerkStation : Interactable, IMenuOffer
{
    private const string Label = "Conditioning rack";

    /// <summary>
    /// Counts the turns a player has made. The number only grows; Decide wraps it to the length of
    /// the list, and a player without an entry stands at 0.
    /// </summary>
    private readonly Dictionary<PlayerCombat, int> _steps = [];
    /// <summary>
    /// The offer last accepted by CanInteract, for whom and when. There is one latch for the whole
    /// station, so a later player's check overwrites an earlier one's.
    /// </summary>
    private (PlayerCombat? User, Quote Decided, float At) _latch = (null, default, -1f);

    /// <summary>None steps through all.</summary>
    public Perk fixedPerk;

    public enum Offer { None, NoPerks, Locked, Owned, Buy, Swap }

    /// <param name="Held">How many the player has now.</param>
    public readonly record struct Quote(Offer Offer, Perk Perk, Perk Replaces, int Price, int Index, int Count, int Held);

    public static string RuleText { get; } = $"MAX {PlayerPerks.MaxHeld} PERKS · LOST ON DEATH";

    public string MenuLabel => Perks.Name(fixedPerk).ToUpperInvariant();

    public string MenuDescription => Perks.Effect(fixedPerk).ToUpperInvariant();

    public string MenuIcon => Perks.Icon(fixedPerk);

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    public override string ClosedLabel => Label;

    public override bool OneAtATime => true;

    /// <summary>
    /// Only Buy and Swap carry a charge; a missing player, a locked perk or an owned one costs 0.
    /// </summary>
    public override int Cost(PlayerCombat? user) => Decide(user) is { Offer: Offer.Buy or Offer.Swap, Price: var price } ? price : 0;

    /// <summary>
    /// A fixed perk's own price counts only where it is above Perks.MinPrice, so the result never
    /// falls below that.
    /// </summary>
    public override int MinCost(PlayerCombat? user) => fixedPerk == Perk.None ? Perks.MinPrice : Math.Max(Perks.MinPrice, Perks.Price(fixedPerk));

    /// <summary>Turns to the next perk.</summary>
    public void Cycle(PlayerCombat user)
    {
        // Leaves the latch alone: a turn made after CanInteract doesn't change which perk Apply
        // grants while the latch is fresh.
        _steps[user] = _steps.GetValueOrDefault(user) + 1;
        user.OwnerSound(Sfx.WeaponSwap, 0.35f, 1.3f);
    }

    public Quote Decide(PlayerCombat? user)
    {
        // The default quote has Offer.None and Count 0. Prompt relies on that zero: it skips the
        // "next" hint and so never passes a missing user to StepControl.
        if (!user.Exists()) return default;
        if (user.perks.Live() is not { } perks) return new Quote { Offer = Offer.NoPerks };
        var alone = fixedPerk != Perk.None;
        // With a list of five, seven turns give index 2, which Prompt shows as 3/5.
        var index = alone ? 0 : _steps.GetValueOrDefault(user) % Perks.All.Length;
        var perk = alone ? fixedPerk : Perks.All[index];
        // Starts as Locked at price 0; the returns below change only what differs. The unlock test
        // comes before the ownership test, so a held perk that isn't unlocked still reads as
        // locked.
        var quote = new Quote(Offer.Locked, perk, Perk.None, 0, index, alone ? 1 : Perks.All.Length, perks.Count);
        if (!Profile.IsUnlocked(Perks.UnlockId(perk))) return quote;
        if (perks.Has(perk)) return quote with { Offer = Offer.Owned };
        return perks.IsFull ? quote with { Offer = Offer.Swap, Price = Perks.Price(perk), Replaces = perks.Oldest } : quote with { Offer = Offer.Buy, Price = Perks.Price(perk) };
    }

    public override string Prompt(PlayerCombat? user)
    {
        var quote = Decide(user);
        var (name, effect) = (Perks.Name(quote.Perk), Perks.Effect(quote.Perk));
        var next = quote.Count < 2 ? "" : $"   |   {AttachmentStation.StepControl(user!)} next ({quote.Index + 1}/{quote.Count})";
        return quote.Offer switch
        {
            Offer.Locked => $"{name}  - unlocks at rank {Profile.UnlockRank(Perks.UnlockId(quote.Perk))}{next}",
            Offer.Owned => $"{name} active  - {effect}  ({quote.Held}/{PlayerPerks.MaxHeld}){next}",
            Offer.Swap => $"Train {name}  {MenuText.Money(quote.Price)} (replaces {Perks.Name(quote.Replaces)}, oldest)  - {effect}{next}",
            Offer.Buy => $"Train {name}  {MenuText.Money(quote.Price)}  - {effect}  ({quote.Held}/{PlayerPerks.MaxHeld}){next}",
            _ => Label,
        };
    }

    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        var quote = Decide(user);
        return quote.Offer switch
        {
            Offer.Buy => MenuQuote.Buy(quote.Price),
            Offer.Swap => MenuQuote.Buy(quote.Price) with { note = MenuText.Replaces(Perks.Name(quote.Replaces)) },
            Offer.Locked => MenuQuote.Lock(Profile.UnlockRank(Perks.UnlockId(quote.Perk))),
            Offer.Owned => MenuQuote.Of(MenuRowState.Owned),
            _ => MenuQuote.Of(MenuRowState.NotAvailable),
        };
    }

    public override bool HasOffer(PlayerCombat? user) => Decide(user).Offer is Offer.Buy or Offer.Swap;

    public override bool CanInteract(PlayerCombat? user)
    {
        var quote = Decide(user);
        if (quote.Offer is not (Offer.Buy or Offer.Swap)) return false;
        _latch = (user, quote, Clock.UnscaledTime);
        return true;
    }

    public override void Apply(PlayerCombat user)
    {
        // Honours what was decided at the check, even if the player's perks or step have changed
        // since. The latch is then cleared, so it serves one purchase at most.
        var quote = _latch.User == user && Clock.UnscaledTime - _latch.At < LatchLifetime ? _latch.Decided : Decide(user);
        _latch = (null, default, -1f);
        // Grant stands last because it changes the player's perks: it runs only for a purchasable
        // offer and a live perk component. Any failure on the way leads to the refund.
        if (quote.Offer is not (Offer.Buy or Offer.Swap) || user.perks.Live() is not { } perks || !perks.Grant(quote.Perk, quote.Replaces, out var replaced, exact: true))
        {
            user.RefundPurchase();
            return;
        }

        user.OwnerSound(Sfx.Buy, 0.7f);
        user.OwnerSound(Sfx.BoltRack, 0.5f, 1.25f);
        // Names the perk that Grant reports as replaced, not the one in the quote.
        user.ShowToast(replaced == Perk.None ? $"{Perks.Name(quote.Perk)} trained  - {Perks.Effect(quote.Perk)}" : $"{Perks.Name(quote.Perk)} trained (replaced {Perks.Name(replaced)})");
    }

    /// <summary>
    /// A longer configured hold is kept; a shorter one is raised to half a second.
    /// </summary>
    protected override void OnStarted() => holdTime = Math.Max(holdTime, 0.5f);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Players start again from the first perk, and the dictionary keeps no references to them.
        _steps.Clear();
    }
}
