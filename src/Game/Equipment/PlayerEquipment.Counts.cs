namespace Quellor;

// How much of each a player carries. The owner counts, and the host keeps its own count of what a client can have.
public sealed partial class PlayerEquipment
{
    public const int MaxFrags = 4, MaxFlashbangs = 4, MaxClaymores = 4, MaxC4 = 4;

    private readonly Dictionary<EquipmentUse, int> _stock = [];

    /// <summary>Host: what a client has of the support armory's goods. Of each he can hold one.</summary>
    private readonly HashSet<SupportKind> _bought = [];

    /// <summary>Host: rockets that a client can still fire.</summary>
    private int _rocketsLeft;

    public int Frags { get; private set; } = 2;

    public int Flashbangs { get; private set; } = 2;

    public int Claymores { get; private set; }

    /// <summary>In the pouch; see <see cref="C4OutCount"/> for those that stick somewhere.</summary>
    public int C4 { get; private set; }

    public int FragCap => MaxFrags + ExtraCarry + PrestigeHooks.ExtraCarry(this, EquipmentUse.Frag);

    public int FlashCap => MaxFlashbangs + ExtraCarry;

    public int ClaymoreCap => MaxClaymores + ExtraCarry + PrestigeHooks.ExtraCarry(this, EquipmentUse.Claymore);

    public int C4Cap => MaxC4 + ExtraCarry + PrestigeHooks.ExtraCarry(this, EquipmentUse.C4);

    public bool CanAddFrags => Frags < FragCap;

    public bool CanAddFlashbangs => Flashbangs < FlashCap;

    public bool CanAddClaymores => Claymores < ClaymoreCap;

    public bool CanAddC4 => C4 < C4Cap;

    /// <summary>Why no armory sells this player one now, whatever he could pay: nobody should walk there in vain. Null when one does.</summary>
    internal string? RefusedAtArmory(GadgetSlot slot) => Armory.ClosedText(slot == GadgetSlot.Support ? ArmoryKind.Support : ArmoryKind.Equipment) ?? slot switch
    {
        GadgetSlot.Claymore when !MayPlantClaymore => TeamGearRules.LimitToast(sentry: false),
        GadgetSlot.Sentry when !MayDeploySentry => TeamGearRules.LimitToast(sentry: true),
        // Care packages are sold all the time, from a rank on.
        GadgetSlot.Support when SupportStation.LockedText(SupportKind.CarePackage) is not null => SupportStation.RearmingText(this),
        GadgetSlot.Rocket when HasShield => SupportStation.SlotOfShield,
        _ => null,
    };

    private int ExtraCarry => _combat.Live()?.perks.Live()?.ExtraCarry ?? 0;

    public void AddFrags(int more) => Frags = Added(Frags, more, FragCap);

    public void AddFlashbangs(int more) => Flashbangs = Added(Flashbangs, more, FlashCap);

    public void AddClaymores(int more) => Claymores = Added(Claymores, more, ClaymoreCap);

    public void AddC4(int more) => C4 = Added(C4, more, C4Cap);

    public void SetStartKit(int frags, int flashbangs, int claymores) =>
        (Frags, Flashbangs, Claymores) = (Math.Clamp(frags, 0, FragCap), Math.Clamp(flashbangs, 0, FlashCap), Math.Clamp(claymores, 0, ClaymoreCap));

    /// <summary>Never above the cap, and never less than there is: who has lost a perk keeps what is in the pouch.</summary>
    private static int Added(int now, int more, int cap) => Math.Max(now, Math.Min(cap, now + more));

    /// <summary>Host: a client has got more. Beside a full pouch he may have one in the hand, or on its way here.</summary>
    public void ServerStock(EquipmentUse use, int more) => _stock[use] = Math.Min(_stock.GetValueOrDefault(use) + more, MaxFrags + PlayerPerks.MostExtraCarry + PrestigeHooks.ExtraCarry(this, use) + 1);

    /// <summary>Host: a client has got one. A rocket that he had before may be on its way here.</summary>
    public void ServerStock(SupportKind kind)
    {
        if (kind == SupportKind.RocketLauncher) _rocketsLeft = RocketLauncherWeapon.Rounds + Math.Min(_rocketsLeft, 1);
        else _bought.Add(kind);
    }

    private void ServerSetStock(int frags, int flashbangs, int claymores, int c4)
    {
        (_stock[EquipmentUse.Frag], _stock[EquipmentUse.Flashbang], _stock[EquipmentUse.Claymore], _stock[EquipmentUse.C4]) = (frags, flashbangs, claymores, c4);
        _bought.Clear();
        _rocketsLeft = 0;
    }

    private void ResetCarried(int left)
    {
        (Frags, Flashbangs, Claymores, C4, Sentries, CarriedSentryIsGrenade) = (left, left, 0, 0, 0, false);
        ClearSupportSlot();
        LosePrimaryGear();
        // A guest who dies as the wave is over stands again before he has heard of it.
        Object.Get<PlayerPerks>()?.Lose();
    }
}
