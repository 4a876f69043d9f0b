namespace Quellor;

/// <summary>What the wheel knows of the player's pouches, and what its commands press.</summary>
public static class GadgetInput
{
    /// <summary>An empty slot is locked until the first of these may be bought.</summary>
    private static readonly string[][] Unlocks =
    [
        ["equip.Frags"], ["equip.Flashbang"], ["equip.C4"], ["equip.Claymores"], ["support.Sentry", "support.GrenadeSentry"],
        ["support.AirStrike", "support.CarePackage", "support.GuidedMissile"], ["support.RocketLauncher"],
    ];

    private static readonly GadgetEntry[] Entries = new GadgetEntry[GadgetWheelRules.SlotCount];
    private static int[]? _ranks;

    public static int UnlockRank(GadgetSlot slot) => (_ranks ??= Array.ConvertAll(Unlocks, static ids => ids.Min(Profile.UnlockRank)))[(int)slot];

    /// <summary>Tells the wheel what there is. What has left the pouch but not yet the hand still counts, or nobody could hold the last one and aim it.</summary>
    public static void Refresh(GadgetWheelModel wheel, PlayerEquipment gear)
    {
        if (!gear.HasPendingRelease) wheel.SetEntries(Read(gear));
    }

    /// <summary>Filled anew with each call.</summary>
    private static ReadOnlySpan<GadgetEntry> Read(PlayerEquipment gear)
    {
        Set(GadgetSlot.Frag, gear.Frags);
        Set(GadgetSlot.Flash, gear.Flashbangs);
        // A guest hears of his charge a little later than he throws it.
        Set(GadgetSlot.C4, gear.C4, gear.C4Out || gear.IsHoldingDetonator);
        Set(GadgetSlot.Claymore, gear.Claymores);
        Set(GadgetSlot.Sentry, gear.Sentries, gear.CarriedSentryIsGrenade);
        Set(GadgetSlot.Support, gear.SupportSlotFull ? 1 : 0, support: gear.HeldSupport);
        Set(GadgetSlot.Rocket, gear.HasRocketLauncher ? Math.Max(1, gear.RocketsLeft) : 0);
        return Entries;

        static void Set(GadgetSlot slot, int count, bool alt = false, SupportKind? support = null) =>
            Entries[(int)slot] = new GadgetEntry(count, alt, count == 0 && !alt && Profile.Rank < UnlockRank(slot), support);
    }

    /// <summary>Adds to what other controls have pressed.</summary>
    public static void Apply(in GadgetCommand command, ref InputFrame frame, PlayerEquipment gear)
    {
        if (!command.Any) return;
        switch (command.Slot)
        {
            case GadgetSlot.Frag:
                frame.grenadePressed |= command.Pressed;
                frame.grenadeHeld |= command.Held;
                break;
            case GadgetSlot.Flash:
                frame.flashPressed |= command.Pressed;
                frame.flashHeld |= command.Held;
                break;
            case GadgetSlot.C4:
                frame.c4Pressed |= command.Pressed;
                frame.c4Held |= command.Held;
                break;
            case GadgetSlot.Claymore: frame.claymorePressed |= command.Pressed && !gear.IsHoldingClaymore; break;
            case GadgetSlot.Sentry: frame.sentryPressed |= command.Pressed && !gear.IsCarryingSentry; break;
            case GadgetSlot.Support:
                frame.strikePressed |= command.Pressed;
                frame.strikeHeld |= command.Held;
                break;
            default:
                if (!command.Pressed || !gear.HasRocketLauncher) break;
                // A mine or a remote in the hand would take the press for itself.
                gear.PutAway();
                if (!gear.RocketIsRaised) frame.slotPressed = 1;
                break;
        }
    }

    public static void Deny(PlayerCombat player, GadgetSlot slot, in GadgetEntry entry)
    {
        player.OwnerSound(Sfx.Deny, 0.45f);
        player.Toast.Raise((entry.Locked ? null : player.Object.Get<PlayerEquipment>()?.RefusedAtArmory(slot)) ?? GadgetWheelRules.DenyText(slot, entry, UnlockRank(slot)));
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _ranks = null;
}
