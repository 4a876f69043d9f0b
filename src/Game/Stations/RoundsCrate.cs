/*
 * Sells a refill of one kind of special rounds for the guns in a player's loadout. Wants decides
 * whether a gun is to be filled, and Cost adds up the prices of those guns; prompt, menu row and
 * availability follow from that sum. CanInteract latches the wanted guns by slot, and Apply loads
 * those that are still in the loadout. Without a fresh latch for the same player, Apply tests the
 * current guns instead.
 */
namespace Quellor;

/// <summary>Loads special rounds into both guns; each that takes them is paid for.</summary>
public sealed class RoundsCrate : Interactable, IMenuOffer
{
    /// <summary>
    /// Indexed by loadout slot. Null means that nothing is to be loaded there.
    /// </summary>
    private readonly WeaponInstance?[] _latch = new WeaponInstance?[PlayerCombat.MaxSlots];
    private PlayerCombat? _latchUser;
    private float _latchTime = -1f;

    public RoundsKind kind = RoundsKind.ArmorPiercing;

    public string MenuLabel => RoundsRules.Name(kind);

    /// <summary>
    /// The switch binds tighter than the plus, so it picks only the text added after the
    /// description. With a count of 1, Takers has set the gun, which is why the null-forgiving use
    /// holds. The text is for the local player.
    /// </summary>
    public string MenuDescription => RoundsRules.Description(kind) + Takers(PlayerCombat.Local, out var gun) switch
    {
        0 => "",
        1 => $"\n{gun!.DisplayName.ToUpperInvariant()}  ·  REFILLS THIS GUN",
        _ => "\nREFILLS BOTH GUNS",
    };

    public string MenuIcon => kind == RoundsKind.ArmorPiercing ? HudIcons.ItemRoundsAp : HudIcons.ItemRoundsInc;

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => false;

    /// <summary>
    /// With no gun it falls back to the usual ammo price. The economy scaling comes first, then the
    /// rule for special rounds.
    /// </summary>
    public static int LoadPrice(WeaponInstance? gun) => RoundsRules.LoadPrice(EconomyTuning.ScaledAmmoPrice(gun?.data.ammoPrice ?? AmmoCrate.UsualPrice));

    /// <summary>
    /// Differs from Takes by the last test: a gun can take the rounds and yet not want them because
    /// it is full.
    /// </summary>
    public bool Wants(PlayerCombat user, WeaponInstance? gun) => gun is not null && Takes(user, gun) && !gun.RoundsFull(kind);

    /// <summary>Launchers and the guns that maps pay have rounds of their own.</summary>
    private static bool Takes(PlayerCombat user, WeaponInstance gun) => !user.IsLoan(gun) && !gun.data.IsRewardGun;

    /// <summary>How many of the player's guns take them.</summary>
    /// <param name="taker">The last of these.</param>
    private static int Takers(PlayerCombat? user, out WeaponInstance? taker)
    {
        taker = null;
        var count = 0;
        // A missing user ends the loop before the first slot is read, so the count is 0 and the
        // taker null.
        for (var slot = 0; user.Exists() && slot < PlayerCombat.MaxSlots; slot++)
            if (user.InLoadout(slot) is { } gun && Takes(user, gun)) (count, taker) = (count + 1, gun);
        return count;
    }

    public override int Cost(PlayerCombat? user)
    {
        var sum = 0;
        for (var slot = 0; user.Exists() && slot < PlayerCombat.MaxSlots; slot++)
            if (Wants(user, user.InLoadout(slot))) sum += LoadPrice(user.InLoadout(slot));
        // The adjustment is made once, on the sum. If one of two guns is full, only the other
        // one's price goes in.
        return PrestigeHooks.AmmoPrice(sum, user);
    }

    /// <summary>One gun with the cheapest rounds.</summary>
    public override int MinCost(PlayerCombat? user) => PrestigeHooks.AmmoPrice(RoundsRules.LoadPrice(AmmoCrate.LeastPrice), user);

    public override string Prompt(PlayerCombat? user) =>
        Cost(user) is > 0 and var cost ? $"Load {RoundsRules.Name(kind).ToLowerInvariant()} into both guns  {MenuText.Money(cost)}" : "Full";

    public override bool HasOffer(PlayerCombat? user) => Cost(user) > 0;

    public override bool CanInteract(PlayerCombat? user)
    {
        if (!user.Exists() || !HasOffer(user)) return false;
        (_latchUser, _latchTime) = (user, Clock.UnscaledTime);
        // Writes every slot, nulls included, so no gun from an earlier check remains.
        for (var slot = 0; slot < _latch.Length; slot++) _latch[slot] = Wants(user, user.InLoadout(slot)) ? user.InLoadout(slot) : null;
        return true;
    }

    /// <summary>
    /// A price of 0 has two meanings here: guns that take the rounds but are full, or no gun that
    /// takes them at all. Takers tells them apart.
    /// </summary>
    public MenuQuote GetMenuQuote(PlayerCombat? user) => Cost(user) is > 0 and var cost ? MenuQuote.Buy(cost)
        : Takers(user, out _) > 0 ? MenuQuote.Of(MenuRowState.Full)
        : MenuQuote.Of(MenuRowState.NotAvailable) with { note = "DOESN'T FIT THIS GUN" };

    public override void ServerConfirmed(PlayerNet buyer, int paid) => buyer.Guns.FillAll();

    public override void Apply(PlayerCombat user)
    {
        // The latch counts only for the player who made it and only within LatchLifetime.
        var decided = _latchUser.Exists() && _latchUser == user && Clock.UnscaledTime - _latchTime < LatchLifetime;
        var loaded = 0;
        for (var slot = 0; slot < _latch.Length; slot++)
        {
            var gun = decided ? _latch[slot] : user.InLoadout(slot);
            _latch[slot] = null;
            // A latched gun must still be in the loadout, but isn't asked again whether it wants
            // rounds, since that was settled when the price was. Without a latch, Wants is asked
            // now.
            if (gun is null || user.LoadoutSlotOf(gun) < 0 || (!decided && !Wants(user, gun))) continue;
            gun.LoadRounds(kind);
            loaded++;
        }

        (_latchUser, _latchTime) = (null, -1f);
        // Reached with 0 when the latched guns have left the loadout, or when without a latch none
        // wants rounds.
        if (loaded == 0)
        {
            user.RefundPurchase();
            return;
        }

        user.OwnerSound(Sfx.Buy, 0.7f);
        user.ShowToast($"{(loaded == 1 ? "Loaded" : "Both guns loaded")} with {RoundsRules.Name(kind).ToLowerInvariant()}");
    }
}
