/*
 * Sells one kind of support per station, chosen by the kind field, with names, prices and icons
 * from a shared table. Blocked gives the reason why a player can't buy, and the prompt, the menu
 * row and CanInteract all rest on it after the unlock test. Delivery is split: Apply puts
 * sentries, shield, launcher and air support into the player's equipment through Take, while
 * ServerApply fits armor kits and calls in teams. ServerRefuses makes its own, narrower test
 * before such a sale, and ServerRefused settles a team's refusal.
 */
namespace Quellor;

/// <summary>Sells one kind of support: sentries and their plates, what comes from the sky, and what takes the place of the long gun.</summary>
public sealed class SupportStation : Interactable, IMenuOffer
{
    /// <summary>
    /// Needs an entry for every SupportKind: NameOf, IconOf and MenuClosesOnBuy index it directly
    /// and throw on a missing key. Only PriceOf tolerates a gap, returning 0.
    /// </summary>
    private static readonly Dictionary<SupportKind, Goods> Table = new()
    {
        //                              name                 price  icon                         closes the menu
        [SupportKind.Sentry]         = new("Sentry Gun",        2500, HudIcons.ItemSentry,         false),
        [SupportKind.GrenadeSentry]  = new("Grenade Sentry",    3000, HudIcons.ItemGrenadeSentry,  false),
        [SupportKind.SentryArmor]    = new("Sentry Armor Kit",  1500, HudIcons.ItemSentryArmor,    false),
        [SupportKind.AirStrike]      = new("Air Strike",        1600, HudIcons.ItemAirStrike,      true),
        [SupportKind.RifleTeam]      = new("Rifle Team",        3000, HudIcons.ItemTeamRifle,      true),
        [SupportKind.ShieldTeam]     = new("Shield Team",       4000, HudIcons.ItemTeamShield,     true),
        [SupportKind.SupportTeam]    = new("Support Team",      6000, HudIcons.ItemTeamSupport,    true),
        [SupportKind.CarePackage]    = new("Care Package",      1150, HudIcons.ItemCarePackage,    true),
        [SupportKind.GuidedMissile]  = new("Guided Missile",    1600, HudIcons.ItemMissile,        true),
        [SupportKind.RocketLauncher] = new("Rocket Launcher",   1250, HudIcons.ItemRocket,         true),
        [SupportKind.RiotShield]     = new("Riot Shield",       2000, HudIcons.RiotShield,         true),
    };

    internal const string SlotOfShield = "Riot shield holds your primary slot";

    /// <summary>
    /// The builders in this group are static lambdas that see nothing but their key. Whatever a
    /// text shows must therefore be part of the key.
    /// </summary>
    private static readonly Phrases<string> Stows = new(static gun => $"STOWS {gun.ToUpperInvariant()}");
    /// <summary>
    /// Alive and Size are in the key along with the team, so a fallen soldier leads to a different
    /// text.
    /// </summary>
    private static readonly Phrases<(SupportKind Team, int Alive, int Size)> Fighting = new(static team => $"{NameOf(team.Team).ToUpperInvariant()} ({team.Alive} OF {team.Size} ALIVE)");
    private static readonly Phrases<SupportKind> Busy = new(static team => $"{NameOf(team).ToUpperInvariant()} - AIRSPACE BUSY");
    private static readonly Phrases<SupportKind> UseFirst = new(static held => $"USE {NameOf(held).ToUpperInvariant()} FIRST"), AlreadyHeld = new(static held => $"{NameOf(held)} already in your air-support slot");
    private static readonly Phrases<int> Rearming = new(static seconds => $"RE-ARMING {seconds} S"), RearmingPrompt = new(static seconds => $"Air support re-arming: {seconds} s");
    /// <summary>
    /// A number of 0 or less is left out. (false, 2, 75) reads "SENTRY 2  ·  75% HEALTH", and
    /// (true, 0, 40) reads "GRENADE SENTRY  ·  40% HEALTH".
    /// </summary>
    private static readonly Phrases<(bool Grenade, int Number, int Percent)> ToArmor = new(static sentry =>
        $"{(sentry.Grenade ? "GRENADE SENTRY" : "SENTRY")}{(sentry.Number > 0 ? $" {sentry.Number}" : "")}  ·  {sentry.Percent}% HEALTH");
    /// <summary>
    /// Built from the enum member's name, as in "support.AirStrike". Renaming a member changes its
    /// unlock id, so the unlock data must change with it.
    /// </summary>
    private static readonly Phrases<SupportKind> UnlockIds = new(static kind => $"support.{kind}");

    public SupportKind kind;

    private readonly record struct Goods(string Name, int Price, string Icon, bool Closes);

    public string UnlockId => UnlockIdOf(kind);

    public string MenuLabel => kind == SupportKind.RocketLauncher ? "ROCKET LAUNCHER x2" : NameOf(kind).ToUpperInvariant();

    public string MenuIcon => IconOf(kind);

    public WeaponData? MenuWeapon => null;

    public bool MenuClosesOnBuy => Table[kind].Closes;

    public override string ClosedLabel => "Support uplink";

    public override bool OneAtATime => true;

    /// <summary>
    /// Must name the same kinds that ServerApply handles and that Take lets through without
    /// touching the equipment. A kind added to just one of the three would be charged without
    /// delivery, or delivered by the wrong side.
    /// </summary>
    public override bool ServerDelivers => kind == SupportKind.SentryArmor || IsTeamItem(kind);

    /// <summary>
    /// The last arm is the riot shield's, as every other kind has its own; a new kind without an
    /// arm would show the shield's text. Controls, limits and timings are read on each call, so the
    /// text follows the current settings.
    /// </summary>
    public string MenuDescription => kind switch
    {
        SupportKind.Sentry => "Automated turret that guards a spot across waves until enemies destroy it (they shoot it like a soldier). "
            + $"Overheats after ~{GunSentry.OverheatTime} s of constant fire and vents for {GunSentry.VentTime} s. "
            + $"{PlacingText} Carry one at a time, keep two deployed (a third replaces the weakest).{TeamGearRules.LimitNote(PlayerEquipment.Players, sentry: true)}",
        SupportKind.GrenadeSentry => $"A sentry that lobs grenades until enemies destroy it: splash for crowds and cover, nothing inside {GrenadeSentry.Nearest} m, can't hit the gunship. "
            + $"Reloads its {GrenadeSentry.Drum}-round drum ({GrenadeSentry.ReloadTime} s). "
            + $"{PlacingText} Carry one sentry of either kind, keep two deployed (a third replaces the weakest).{TeamGearRules.LimitNote(PlayerEquipment.Players, sentry: true)}",
        SupportKind.SentryArmor => "A steel gun shield and side plates for one of your placed sentries (gun or grenade): double health, same damage and fire rate. "
            + "The shield stops most bullets from the front; fire from the sides, the back or above, and explosions, still hurt it. "
            + "Each kit goes on your most damaged unarmored sentry and stays on when you move it. When you place one too many, the most damaged sentry is replaced.",
        SupportKind.AirStrike => $"Throw the marker with {GameSettings.SupportControlText(kind)}: a bombing run hits the area a few seconds later.",
        SupportKind.CarePackage => $"Throw the smoke with {GameSettings.SupportControlText(kind)}: a crate drops in ~6 s. Ammo for the squad, armor, gear or air support.",
        SupportKind.GuidedMissile => $"Launch with {GameSettings.SupportControlText(kind)}, then fly the missile down from high above and steer it in. Your body stands exposed.",
        SupportKind.RocketLauncher => "Two unguided rockets against heavies and the gunship; a launcher heavy takes double damage. "
            + $"Takes your primary slot until both are fired; {GameSettings.ShieldSwitchText(rocket: true)} switches.",
        SupportKind.RifleTeam => "Three riflemen fast-rope in near you and fight until they fall, across waves. They follow the nearest of you; their kills pay you 25%. One team at a time.",
        SupportKind.ShieldTeam => "Three riot-shield soldiers with SMGs fast-rope in near you and hold the line until they fall, across waves. Their kills pay you 25%. One team at a time.",
        SupportKind.SupportTeam => "Assault, Medic and Anti-Air. The medic heals and revives your squad; anti-air hunts gunships and drones.",
        _ => $"Takes your primary slot. Worn on your arm with your sidearm in the other hand: {(PlayerEquipment.ShieldIsHeld ? "hold" : "press")} {PlayerEquipment.ShieldBlockText} to raise it and block bullets from the front, "
            + $"fire shoots from the hip{(MobileControlSettings.MayStrike ? ", melee bashes" : "")}. Slung, it covers your back.",
    };

    /// <summary>
    /// Shared by both sentry descriptions. The wording depends on whether the prompts are set to
    /// touch.
    /// </summary>
    private static string PlacingText =>
        $"Press {GameSettings.ControlText("Sentry", "key/3")} to carry it out as a ghost, then {(GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "tap PLACE to set it down" : "fire to place it")}; hold {MovingControl} on it to move it (it keeps its health).";

    /// <summary>Before a sentry, the button for using reads so on the glass.</summary>
    private static string MovingControl =>
        GameSettings.Prompts == GameSettings.PromptScheme.Touch ? Loc.T($"the {Loc.Sense("MOVE", "THING")} button") : GameSettings.ControlText("Interact", "key/e");

    public static string UnlockIdOf(SupportKind kind) => UnlockIds[kind];

    /// <summary>
    /// Throws for a kind without a table entry, unlike PriceOf.
    /// </summary>
    public static string NameOf(SupportKind kind) => Table[kind].Name;

    public static string IconOf(SupportKind kind) => Table[kind].Icon;

    /// <summary>From which rank on it is sold; null for what this player can buy already.</summary>
    public static string? LockedText(SupportKind kind) => Profile.IsUnlocked(UnlockIdOf(kind)) ? null : $"{NameOf(kind)} unlocks at rank {Profile.UnlockRank(UnlockIdOf(kind))}";

    /// <summary>Until when no strike or missile is sold to this player; null when they are.</summary>
    internal static string? RearmingText(PlayerEquipment gear) => gear.AirSupportRearmLeft > 0f ? RearmingPrompt[Seconds(gear)] : null;

    /// <summary>0 for what isn't sold.</summary>
    public static int PriceOf(SupportKind kind) => Table.GetValueOrDefault(kind).Price;

    /// <summary>Shares the one slot for what comes from the sky.</summary>
    public static bool IsSlotItem(SupportKind kind) => kind is SupportKind.AirStrike or SupportKind.CarePackage or SupportKind.GuidedMissile;

    /// <summary>Calls in a team of soldiers.</summary>
    public static bool IsTeamItem(SupportKind kind) => kind is SupportKind.RifleTeam or SupportKind.ShieldTeam or SupportKind.SupportTeam;

    /// <summary>
    /// The squad scaling, which only teams get, is applied first; the prestige adjustment then
    /// works on the scaled price.
    /// </summary>
    public override int Cost(PlayerCombat? user) => PrestigeHooks.SupportPrice(kind, SquadPrice(user), user);

    /// <summary>
    /// Tests in the same order as CanInteract, unlock first and then Blocked, so a price is shown
    /// just when the purchase is allowed.
    /// </summary>
    public override string Prompt(PlayerCombat? user) =>
        !Profile.IsUnlocked(UnlockId) ? $"{NameOf(kind)}  - unlocks at rank {Profile.UnlockRank(UnlockId)}" : Blocked(user) ?? $"Buy {NameOf(kind)}  {MenuText.Money(Cost(user))}";

    public override bool CanInteract(PlayerCombat? user) => Profile.IsUnlocked(UnlockId) && Blocked(user) is null;

    /// <summary>
    /// Lock, then Buy, then the reason for a refusal. Each refusal becomes one of three states:
    /// Owned, Full, or NotAvailable with a text.
    /// </summary>
    public MenuQuote GetMenuQuote(PlayerCombat? user)
    {
        if (!Profile.IsUnlocked(UnlockId)) return MenuQuote.Lock(Profile.UnlockRank(UnlockId));
        var gear = Gear(user);
        // Gear may still be null here, because Blocked lets a player without equipment pass for
        // all but the armor kit. Note has to cope with that.
        if (Blocked(user) is null) return MenuQuote.Buy(Cost(user)) with { note = Note(user, gear) };
        // From here on gear is null only for the armor kit, the one kind that Blocked refuses
        // without equipment. That is what the null-forgiving marks below rest on.
        if (IsTeamItem(kind)) return TeamQuote(user, gear!);
        // If another sentry could be carried, the refusal must come from the deployment limit, so
        // that limit is the note. Otherwise the player already carries one, and the row is Full.
        if (kind is SupportKind.Sentry or SupportKind.GrenadeSentry)
            return gear!.CanAddSentry ? MenuQuote.Of(MenuRowState.NotAvailable) with { note = TeamGearRules.LimitToast(sentry: true).ToUpperInvariant() } : MenuQuote.Of(MenuRowState.Full);
        // Null stands for "already has it". The armor arm compares the exact texts of
        // ArmorKitBlocked, so rewording them there sends the case to "ALREADY ARMORED". The last
        // three arms serve air support: an empty slot means re-arming, the same item means owned,
        // another item must be used first. With Air Strike on sale and a Care Package held, the
        // note is "USE CARE PACKAGE FIRST".
        var why = kind switch
        {
            SupportKind.SentryArmor => gear?.ArmorKitBlocked switch { "Place your sentry first" => "PLACE SENTRY FIRST", null or "No sentry deployed" => "NO SENTRY PLACED", _ => "ALREADY ARMORED" },
            SupportKind.RiotShield when gear!.HasRocketLauncher => "SLOT HELD BY ROCKETS",
            SupportKind.RocketLauncher when gear!.HasShield => "SLOT HELD BY SHIELD",
            SupportKind.RiotShield or SupportKind.RocketLauncher => null,
            _ when gear!.HeldSupport is null => Rearming[Seconds(gear)],
            _ when gear.HeldSupport == kind => null,
            _ => UseFirst[gear.HeldSupport!.Value],
        };
        // Only the shield, the launcher and air support can arrive with a null reason; the armor
        // arm always gives a text.
        return MenuQuote.Of(why is null ? MenuRowState.Owned : MenuRowState.NotAvailable) with { note = why };
    }

    /// <summary>
    /// Stricter than Blocked about equipment: without it, every kind is refused. Shield and
    /// launcher exclude each other and themselves, as both use the primary slot. Sentries and air
    /// support aren't refused here; for them Take makes the test.
    /// </summary>
    public override bool ServerRefuses(PlayerCombat? user) => Gear(user) is not { } gear || kind switch
    {
        SupportKind.SentryArmor => !gear.ServerCanFitArmor,
        SupportKind.RiotShield or SupportKind.RocketLauncher => gear.HasShield || gear.HasRocketLauncher,
        _ => IsTeamItem(kind) && AlliedTeams.Blocked(user, out _) is not null,
    };

    /// <summary>His partner was faster. The shelf has closed as if he had bought it, and he would take that one's team for his own.</summary>
    public override void ServerRefused(PlayerCombat user)
    {
        // Acts only while no member of his own team is alive. It passes 0 as the sum, whereas
        // ServerApply passes what was paid.
        if (IsTeamItem(kind) && Gear(user) is { TeamAlive: 0 } gear) gear.ServerTeamRefused(0);
    }

    /// <summary>
    /// Does nothing for kinds other than the armor kit and the teams; Take delivers those.
    /// </summary>
    public override void ServerApply(PlayerCombat user)
    {
        if (kind == SupportKind.SentryArmor) Gear(user)?.ServerFitArmor();
        if (!IsTeamItem(kind)) return;
        // A recorded charge of 0 counts as a real one. A negative value, or a player without
        // PlayerNet, falls back to the current price.
        var paid = user.Object.Get<PlayerNet>() is { ServerChargedNow: >= 0 } net ? net.ServerChargedNow : Cost(user);
        // The call-in can still fail after the charge, and then the paid sum goes to
        // ServerTeamRefused.
        if (!AlliedTeams.ServerCallIn(user, TeamOf(kind), paid)) Gear(user)?.ServerTeamRefused(paid);
    }

    public override void ServerConfirmed(PlayerNet buyer, int paid) => buyer.Object.Get<PlayerEquipment>()?.ServerStock(kind);

    public override void Apply(PlayerCombat user)
    {
        // Take changes the equipment as part of this test, so it must run once only, and a false
        // result means nothing was handed over.
        if (Gear(user) is not { } gear || !Take(gear))
        {
            user.RefundPurchase();
            return;
        }

        user.OwnerSound(Sfx.Buy, 0.7f);
        var key = GameSettings.SupportControlText(kind);
        // Shield, launcher and teams give null and so show no toast here. WouldReplace is read
        // after Take, when the new sentry is already counted as carried.
        if (kind switch
        {
            SupportKind.Sentry or SupportKind.GrenadeSentry =>
                $"{NameOf(kind)} acquired - deploy with {GameSettings.ControlText("Sentry", "key/3")}{(gear.WouldReplace ? " (replaces your weakest sentry)" : "")}",
            SupportKind.SentryArmor => "Sentry armor fitted - double health, a shield against frontal fire",
            SupportKind.CarePackage => $"Care Package acquired - throw the smoke with {key}",
            SupportKind.AirStrike => $"Air Strike acquired - throw the marker with {key}",
            SupportKind.GuidedMissile => $"Guided Missile acquired - launch with {key}",
            _ => null,
        } is { } said) user.ShowToast(said);
    }

    /// <summary>
    /// Anything that isn't a shield or support team becomes Rifle, so callers must test IsTeamItem
    /// first, as ServerApply does.
    /// </summary>
    private static TeamKind TeamOf(SupportKind kind) => kind switch { SupportKind.ShieldTeam => TeamKind.Shield, SupportKind.SupportTeam => TeamKind.Support, _ => TeamKind.Rifle };

    /// <summary>
    /// The reverse of TeamOf for the three team kinds; keep the two in step.
    /// </summary>
    internal static SupportKind ItemOf(TeamKind team) => team switch { TeamKind.Shield => SupportKind.ShieldTeam, TeamKind.Support => SupportKind.SupportTeam, _ => SupportKind.RifleTeam };

    /// <summary>Whoever leads a whole squad already pays more for a team.</summary>
    private int SquadPrice(PlayerCombat? user) => !IsTeamItem(kind) || !user.Exists() ? PriceOf(kind) : SquadRules.ScalePrice(PriceOf(kind), SquadRules.TeamPriceScale(CompanionAI.CountOf(CompanionAI.ClientIdOf(user))));

    /// <summary>
    /// Called only after Blocked has refused a team. The out value tells whether the player's own
    /// team is the reason or something else is.
    /// </summary>
    private MenuQuote TeamQuote(PlayerCombat? user, PlayerEquipment gear)
    {
        AlliedTeams.Blocked(user, out var owned);
        // The larger of size and living members is shown as the total, so the text can't claim
        // more alive than there are. Size 0 with 3 alive reads "RIFLE TEAM (3 OF 3 ALIVE)".
        return owned
            ? MenuQuote.Of(MenuRowState.Owned) with { label = Fighting[(kind, gear.TeamAlive, Math.Max(gear.TeamSize, gear.TeamAlive))] }
            : MenuQuote.Of(MenuRowState.NotAvailable) with { label = Busy[kind] };
    }

    /// <summary>
    /// Null when there is no live player or when his object has no equipment component.
    /// </summary>
    private static PlayerEquipment? Gear(PlayerCombat? user) => user.Live()?.Object.Get<PlayerEquipment>();

    /// <summary>
    /// Rounds up, so a wait that is still running never reads 0: 0.2 gives 1 and 12.4 gives 13.
    /// </summary>
    private static int Seconds(PlayerEquipment gear) => (int)MathF.Ceiling(gear.AirSupportRearmLeft);

    /// <summary>False when it doesn't fit any more.</summary>
    private bool Take(PlayerEquipment gear)
    {
        // A case whose condition fails falls to the default, where IsSlotItem is false for it, so
        // the result is false. A second sentry while one is carried ends that way, and Apply
        // refunds it.
        switch (kind)
        {
            case SupportKind.Sentry when gear.CanAddSentry: gear.AddSentries(1); return true;
            case SupportKind.GrenadeSentry when gear.CanAddSentry: gear.AddGrenadeSentry(); return true;
            // True without any change: ServerApply delivers these, and a false here would make
            // Apply refund them.
            case SupportKind.SentryArmor or SupportKind.RifleTeam or SupportKind.ShieldTeam or SupportKind.SupportTeam: return true;
            case SupportKind.RiotShield when gear is { HasShield: false, HasRocketLauncher: false }: gear.OwnerTakeShield(); return true;
            case SupportKind.RocketLauncher when gear is { HasShield: false, HasRocketLauncher: false }: gear.OwnerTakeRocketLauncher(); return true;
            // For air support, TryGiveSupport has the last word on whether the item fits.
            default: return IsSlotItem(kind) && gear.TryGiveSupport(kind);
        }
    }

    /// <summary>Why this player can't buy now; null when nothing is in the way.</summary>
    private string? Blocked(PlayerCombat? user)
    {
        // Without equipment only the armor kit is blocked, so the others can still show a price.
        // Apply refunds in that state, as it finds no equipment either.
        if (Gear(user) is not { } gear) return kind == SupportKind.SentryArmor ? "No sentry deployed" : null;
        // The order of the last arms matters. Teams are taken out first, then any held item blocks
        // all three kinds of air support, the same one or another. Only with an empty slot is the
        // Care Package let through, exempt from the re-arming wait that holds back strike and
        // missile.
        return kind switch
        {
            SupportKind.Sentry or SupportKind.GrenadeSentry => SentryBlocked(gear),
            SupportKind.SentryArmor => gear.ArmorKitBlocked,
            SupportKind.RiotShield => gear.HasShield ? "Riot shield already carried" : gear.HasRocketLauncher ? "Rocket launcher holds your primary slot" : null,
            SupportKind.RocketLauncher => gear.HasRocketLauncher ? "Rocket launcher already carried" : gear.HasShield ? SlotOfShield : null,
            _ when IsTeamItem(kind) => AlliedTeams.Blocked(user, out _),
            _ when gear.HeldSupport is { } held => AlreadyHeld[held],
            SupportKind.CarePackage => null,
            _ => RearmingText(gear),
        };
    }

    /// <summary>
    /// A sentry already in hand is reported before the deployment limit. GetMenuQuote relies on the
    /// same split when it chooses between Full and the limit's note.
    /// </summary>
    private static string? SentryBlocked(PlayerEquipment gear) =>
        !gear.CanAddSentry ? gear.CarriedSentryIsGrenade ? "Grenade sentry already carried" : "Sentry gun already carried"
        : gear.MayDeploySentry ? null : TeamGearRules.LimitToast(sentry: true);

    /// <summary>
    /// Says what a purchase would do, and is used only when nothing blocks it.
    /// </summary>
    private string? Note(PlayerCombat? user, PlayerEquipment? gear)
    {
        // Slot 0 is the primary. When it is empty, neither shield nor launcher displaces a gun,
        // and their note stays null.
        var primary = user.Live()?.InLoadout(0)?.DisplayName;
        return kind switch
        {
            SupportKind.Sentry or SupportKind.GrenadeSentry => null,
            SupportKind.SentryArmor when gear?.ArmorKitTarget.Live() is { } sentry => ToArmor[(sentry.Grenade, gear.SentryNumber(sentry), sentry.Percent)],
            SupportKind.RiotShield => primary is null ? null : MenuText.Replaces(primary),
            SupportKind.RocketLauncher => primary is null ? null : Stows[primary],
            _ => IsTeamItem(kind) ? null : "AIR SUPPORT SLOT",
        };
    }
}
