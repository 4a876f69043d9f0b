namespace Quellor;

public enum ArmoryKind { Weapons, Equipment, Support }

/// <summary>
/// A shelf that sells one kind of goods through the buy menu. Each row of the menu is a station of its own, hidden below the ground on a grid,
/// so that peers know it by its place and it is bought like anything else.
/// </summary>
public sealed class Armory : Interactable
{
    private const float Spacing = 0.25f, Depth = -3f;
    private const int Columns = 8;

    private static readonly EquipmentKind[] Gear = [EquipmentKind.Frags, EquipmentKind.Flashbang, EquipmentKind.Claymores, EquipmentKind.C4, EquipmentKind.Armor];
    private static readonly SupportKind[] Carried = [SupportKind.Sentry, SupportKind.GrenadeSentry, SupportKind.SentryArmor, SupportKind.RocketLauncher, SupportKind.RiotShield], FromTheSky = [SupportKind.AirStrike, SupportKind.GuidedMissile, SupportKind.RifleTeam, SupportKind.ShieldTeam, SupportKind.SupportTeam, SupportKind.CarePackage];

    private readonly List<Interactable> _offers = [];
    private string? _prompt;

    public ArmoryKind kind;

    /// <summary>Before it rises with the waves.</summary>
    public int ammoRefillPrice = AmmoCrate.RefillPrice;

    /// <summary>In the order in which the menu lists them.</summary>
    public IReadOnlyList<Interactable> Offers => _offers;

    public string Title => kind switch { ArmoryKind.Weapons => "WEAPON ARMORY", ArmoryKind.Equipment => "EQUIPMENT ARMORY", _ => "SUPPORT ARMORY" };

    /// <summary>What to know before buying.</summary>
    public string Rule => kind switch { ArmoryKind.Weapons => "CARRY TWO GUNS", ArmoryKind.Support => "ONE AIR SUPPORT ITEM", _ => "" };

    public string Icon => kind switch { ArmoryKind.Weapons => HudIcons.Handgun, ArmoryKind.Equipment => HudIcons.Equipment, _ => HudIcons.Support };

    public override string ClosedLabel => Title;

    /// <summary>From which wave on this map has goods of a kind; null when they are sold already.</summary>
    public static string? ClosedText(ArmoryKind kind)
    {
        foreach (var station in All)
            if (station is Armory { IsOpen: false } shelf && shelf.kind == kind) return shelf.ClosedPrompt;
        return null;
    }

    public override string Prompt(PlayerCombat? user) => _prompt ??= $"Open {Title.ToLowerInvariant()}";

    public override void Apply(PlayerCombat user) { }

    protected override void OnStarted()
    {
        holdTime = Math.Max(holdTime, 0.45f);
        EnsureOffers();
    }

    /// <summary>Builds the rows, once.</summary>
    public void EnsureOffers()
    {
        if (_offers.Count > 0) return;
        if (kind == ArmoryKind.Weapons) StockGuns();
        else if (kind == ArmoryKind.Equipment) StockGear();
        else StockSupport();
    }

    private void StockGear()
    {
        foreach (var gear in Gear) Add<EquipmentStation>(gear.ToString(), offer => offer.kind = gear);
        foreach (var support in Carried) Add<SupportStation>(support.ToString(), offer => offer.kind = support);
        Add<EquipmentStation>("SelfRevive", static offer => offer.kind = EquipmentKind.SelfRevive);
    }

    private void StockGuns()
    {
        Add<AmmoCrate>("AmmoRefill", offer => offer.price = ammoRefillPrice);
        Add<RoundsCrate>("RoundsAp", offer => offer.kind = RoundsKind.ArmorPiercing);
        Add<RoundsCrate>("RoundsInc", offer => offer.kind = RoundsKind.Incendiary);
        foreach (var gun in GameAssets.I?.weapons ?? [])
            foreach (var mode in (ReadOnlySpan<RackMode>)[RackMode.Gun, RackMode.Tier, RackMode.Ammo])
                Add<WeaponRack>($"{gun.Name}_{mode}", offer => (offer.weapon, offer.mode) = (gun, mode));
        // They grow with kills instead of tiers.
        foreach (var gun in GameAssets.I?.mapRewardWeapons ?? [])
            foreach (var mode in (ReadOnlySpan<RackMode>)[RackMode.Gun, RackMode.Ammo])
                Add<WeaponRack>($"{gun.Name}_{mode}", offer => (offer.weapon, offer.mode) = (gun, mode));
        foreach (var attachment in Attachments.All) Add<AttachmentStation>($"Attach_{attachment}", offer => offer.fixedAttachment = attachment);
    }

    private void StockSupport()
    {
        foreach (var support in FromTheSky) Add<SupportStation>(support.ToString(), offer => offer.kind = support);
        foreach (var perk in Perks.All) Add<PerkStation>($"Perk_{perk}", offer => offer.fixedPerk = perk);
        for (var tier = 1; tier <= CompanionAI.MaxUpgradeTier; tier++)
        {
            var sold = tier;
            Add<CompanionUpgradeStation>($"Partner_T{tier}", offer => offer.fixedTier = sold);
        }

        Add<CompanionUpgradeStation>("Partner_Armor", offer => offer.armorPlates = true);
    }

    private void Add<T>(string name, Action<T> fill) where T : Interactable, new()
    {
        var index = _offers.Count;
        var offer = new SceneObject($"Offer_{name}", Transform);
        offer.Transform.LocalPosition = new Vector3(index % Columns * Spacing, Depth, index / Columns * Spacing);
        _offers.Add(offer.Add<T>(made =>
        {
            (made.menuOwner, made.menuOnly) = (this, true);
            fill(made);
        }));
    }
}
