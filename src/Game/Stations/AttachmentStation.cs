/*
 * Works out for each player which attachment is on offer for which gun, and mounts it once it is
 * bought. Prompt, price, menu row and CanInteract all come from the quote that Decide makes.
 * CanInteract also latches a quote that can be bought, and Apply uses it up, or decides anew when
 * it is too old or another player's. The turn of the offers and the gun open in a menu are
 * remembered per player until the station is disabled.
 */
namespace Quellor;

/// <summary>Mounts attachments on a gun. A bench in the world offers all that fit, one after another; one in an armory's menu sells one.</summary>
public sealed class AttachmentStation : Interactable, IMenuOffer
{
    private const int CheapestPrice = 400;

    /// <summary>
    /// With 12 kills of 50 and rank 8 it reads "12/50 KILLS OR RANK 8"; rank 0 leaves out the
    /// second half.
    /// </summary>
    private static readonly Phrases<(int Kills, int Goal, int Rank)> LockNotes = new(static way => $"{way.Kills}/{way.Goal} KILLS{(way.Rank > 0 ? $" OR RANK {way.Rank}" : "")}");

    /// <summary>
    /// How often each player has turned on. It only counts up; Decide wraps it to the options that
    /// fit.
    /// </summary>
    private readonly Dictionary<PlayerCombat, int> _steps = [];
    private readonly Dictionary<PlayerCombat, WeaponInstance> _menuGuns = [];
    /// <summary>
    /// Scratch list that Decide refills on each call; nothing in it may be relied on between calls.
    /// </summary>
    private readonly List<Attachment> _options = new(8);
    /// <summary>
    /// The last quote that CanInteract approved, with its player and time. There is one for the
    /// whole station, so a later approval replaces it.
    /// </summary>
    private (PlayerCombat? User, Quote Decided, float At) _latch = (null, default, -1f);

    /// <summary>None offers everything that fits.</summary>
    public Attachment fixedAttachment;

    public enum Offer { None, NoGun, NothingFits, Locked, Mounted, Buy }

    /// <param name="Replaces">What sits there now.</param>
    public readonly record struct Quote(Offer Offer, WeaponInstance? Gun, Attachment Attachment, Attachment Replaces, int Price, int Index, int Count);

    public string MenuLabel => Attachments.Name(fixedAttachment).ToUpperInvariant();

    public string MenuDescription => Attachments.Effect(fixedAttachment, PlayerCombat.Local.Live() is { } user ? GunFor(user)?.data : null).ToUpperInvariant();

    public string MenuIcon => HudIcons.Mods;

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    public override string ClosedLabel => "Gunsmith bench";

    /// <summary>
    /// Anything that can't be bought just now costs 0.
    /// </summary>
    public override int Cost(PlayerCombat? user) => Decide(user) is { Offer: Offer.Buy, Price: var price } ? price : 0;

    public override int MinCost(PlayerCombat? user) => fixedAttachment == Attachment.None ? CheapestPrice : Attachments.Price(fixedAttachment);

    /// <summary>The gun whose page the player has open in a menu; null when it is closed.</summary>
    public void SetMenuGun(PlayerCombat user, WeaponInstance? gun)
    {
        // Without an entry, GunFor falls back to the gun in hand.
        if (gun is null) _menuGuns.Remove(user);
        else _menuGuns[user] = gun;
    }

    /// <summary>Turns to the next offer.</summary>
    public void Cycle(PlayerCombat user)
    {
        _steps[user] = _steps.GetValueOrDefault(user) + 1;
        user.OwnerSound(Sfx.WeaponSwap, 0.35f, 1.5f);
    }

    /// <summary>
    /// Tests run from the broadest obstacle to the narrowest, and the first that applies decides.
    /// Mounted comes before Locked, so an attachment that already sits on the gun shows as mounted
    /// whether or not it is unlocked. Without a user the quote is the default one, with Offer.None
    /// and a count of 0.
    /// </summary>
    public Quote Decide(PlayerCombat? user)
    {
        if (!user.Exists()) return default;
        if (GunFor(user) is not { } gun) return new Quote { Offer = Offer.NoGun };
        _options.Clear();
        foreach (var attachment in Attachments.All)
            if ((fixedAttachment == Attachment.None || fixedAttachment == attachment) && Attachments.Fits(attachment, gun.data)) _options.Add(attachment);
        if (_options.Count == 0) return new Quote { Offer = Offer.NothingFits, Gun = gun };
        // The remainder keeps the step valid when another gun has fewer or more options: step 5 is
        // index 2 of three, but index 1 of four. The empty list has to be ruled out first, or this
        // would divide by zero.
        var index = _steps.GetValueOrDefault(user) % _options.Count;
        var chosen = _options[index];
        // The base for the results below; it already says Mounted, at price 0, and the others
        // change only what differs.
        var quote = new Quote(Offer.Mounted, gun, chosen, Attachment.None, 0, index, _options.Count);
        if (gun.Has(chosen)) return quote;
        if (!Attachments.IsUnlocked(chosen, gun.data)) return quote with { Offer = Offer.Locked };
        return quote with { Offer = Offer.Buy, Price = Attachments.Price(chosen), Replaces = gun.Mounted(Attachments.SlotOf(chosen)) };
    }

    public override string Prompt(PlayerCombat? user)
    {
        var quote = Decide(user);
        var name = Attachments.Name(quote.Attachment);
        var gun = quote.Gun?.DisplayName;
        // A missing user gives a count of 0 and so never reaches StepControl, which needs one.
        var next = quote.Count < 2 ? "" : $"   |   {StepControl(user!)} next ({quote.Index + 1}/{quote.Count})";
        return quote.Offer switch
        {
            Offer.NothingFits => $"Gunsmith: no attachments fit the {gun}",
            Offer.Mounted => $"{name} mounted on {gun}{next}",
            Offer.Locked => $"{name}  - {LockText(quote.Attachment, quote.Gun!.data)}{next}",
            Offer.Buy => $"Mount {name} on {gun}  {MenuText.Money(quote.Price)}"
                + $"{(quote.Replaces == Attachment.None ? "" : $" (replaces {Attachments.Name(quote.Replaces)})")}  - {Attachments.Effect(quote.Attachment, quote.Gun!.data)}{next}",
            _ => "Gunsmith bench",
        };
    }

    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        var quote = Decide(user);
        return quote.Offer switch
        {
            Offer.NoGun => MenuQuote.Of(MenuRowState.NotAvailable),
            Offer.NothingFits => MenuQuote.Of(MenuRowState.NotAvailable) with { note = "DOESN'T FIT THIS GUN" },
            Offer.Locked => MenuQuote.Lock(Attachments.UnlockRank(quote.Attachment)) with { kills = Attachments.UnlockKills(quote.Attachment), note = LockNote(quote.Attachment, quote.Gun!.data) },
            Offer.Mounted => MenuQuote.Of(MenuRowState.Attached),
            Offer.Buy => MenuQuote.Buy(quote.Price) with { note = quote.Replaces == Attachment.None ? null : MenuText.Replaces(Attachments.Name(quote.Replaces)) },
            _ => default,
        };
    }

    public override bool HasOffer(PlayerCombat? user) => Decide(user).Offer == Offer.Buy;

    public override bool CanInteract(PlayerCombat? user)
    {
        var quote = Decide(user);
        if (quote.Offer != Offer.Buy) return false;
        // Latched here so that Apply can mount what was approved, at the approved price.
        _latch = (user, quote, Clock.UnscaledTime);
        return true;
    }

    public override void Apply(PlayerCombat user)
    {
        // A fresh latch of this very player wins over a new decision, so a Cycle in between
        // changes neither the attachment nor the price.
        var quote = _latch.User == user && Clock.UnscaledTime - _latch.At < LatchLifetime ? _latch.Decided : Decide(user);
        // Cleared before anything can fail, so one approval serves one Apply.
        _latch = (null, default, -1f);
        // The gun may have changed since it was latched, so the loan is tested again.
        // MountAttachment stands last because it acts, and runs only when the other tests have
        // passed; any failure leads to the refund.
        if (quote.Offer != Offer.Buy || quote.Gun is not { } gun || user.IsLoan(gun) || !user.MountAttachment(gun, quote.Attachment, quote.Price))
        {
            user.RefundPurchase();
            return;
        }

        user.OwnerSound(Sfx.Buy, 0.7f);
        user.OwnerSound(Sfx.BoltRack, 0.6f, 1.1f);
        user.ShowToast($"{Attachments.Name(quote.Attachment)} mounted on {gun.DisplayName}");
    }

    /// <summary>A bench sells everything, and the host can't see which offer the client has turned to; the price tells enough.</summary>
    public override void ServerConfirmed(PlayerNet buyer, int paid)
    {
        // Only these two are mounted through the buyer's Guns. A station with a fixed attachment
        // considers that one alone, and a payment below a tube's price rules the tube out.
        foreach (var tube in (ReadOnlySpan<Attachment>)[Attachment.Launcher, Attachment.Shotgun])
            if ((fixedAttachment == Attachment.None || fixedAttachment == tube) && paid >= Attachments.Price(tube)) buyer.Guns.Mount(tube);
    }

    /// <summary>
    /// Raises a shorter hold to 0.45 and keeps a longer one.
    /// </summary>
    protected override void OnStarted() => holdTime = Math.Max(holdTime, 0.45f);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Both maps are keyed by player, so clearing them lets go of players and guns, and offers
        // start from the first again.
        _steps.Clear();
        _menuGuns.Clear();
    }

    internal static string StepControl(PlayerCombat user)
    {
        var key = GameSettings.KeyText("Reload", "key/r");
        // Touch players and those who last used a gamepad read "tap" before the key's name; others
        // see the name alone.
        return GameSettings.Prompts == GameSettings.PromptScheme.Touch || user.input.Live() is { UsingGamepadLast: true } ? $"tap {key}" : key;
    }

    private static string LockText(Attachment attachment, WeaponData gun)
    {
        var rank = Attachments.UnlockRank(attachment);
        return $"unlocks at {Attachments.UnlockKills(attachment)} kills with this gun ({GunProgress.Kills(gun)} so far){(rank > 0 ? $" or at rank {rank}" : "")}";
    }

    private static string LockNote(Attachment attachment, WeaponData gun) => LockNotes[(GunProgress.Kills(gun), Attachments.UnlockKills(attachment), Attachments.UnlockRank(attachment))];

    /// <summary>
    /// The menu's gun counts only at a station with a fixed attachment, and only while the player
    /// still carries it and it isn't on loan. Otherwise the gun in hand is taken, unless that is a
    /// loan; null then makes Decide answer NoGun.
    /// </summary>
    private WeaponInstance? GunFor(PlayerCombat user)
    {
        if (fixedAttachment != Attachment.None && _menuGuns.TryGetValue(user, out var chosen) && user.Carries(chosen) && !user.IsLoan(chosen)) return chosen;
        return user.Current is { } held && !user.IsLoan(held) ? held : null;
    }
}
