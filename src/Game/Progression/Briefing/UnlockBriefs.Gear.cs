/*
 * Fills in the cards for equipment and for support items. Build hands TellGear or TellSupport a
 * fresh card with the parsed kind, and both write into that card instead of returning one. Each
 * takes a row of texts from a switch and lays it out as the same three steps: where to buy it, how
 * to use it, what it does. Key names are read while the card is built, so a finished card doesn't
 * follow later changes to the settings.
 */
namespace Quellor;

// What is carried, thrown, placed and called: buy it, use it, know what it does.
public static partial class UnlockBriefs
{
    /// <summary>On the glass, the button that fires reads otherwise with these in the hands.</summary>
    private static (string Place, string Detonate) Trigger => GameSettings.Prompts == GameSettings.PromptScheme.Touch ? ("PLACE", "DETONATE") : ("FIRE", "FIRE");

    /// <summary>
    /// Leaves the title as the constructor took it from the unlock's name; TellSupport sets its
    /// own.
    /// </summary>
    private static void TellGear(Brief brief, EquipmentKind gear)
    {
        (brief.kind, brief.kicker) = (BriefKind.Equipment, "NEW EQUIPMENT");
        // The last arm takes whatever the others don't name, so a kind added to the enum reads as
        // the self-revive until it has an arm of its own. The sixth value is a number of pieces,
        // except for armor, where it is the cap.
        var (sub, model, how, use, effect, carry) = gear switch
        {
            EquipmentKind.Frags     => ("grenade", "FragGrenade", "THROW IT", $"{GameSettings.KeyText("Grenade", "key/g")}  ·  HOLD TO AIM", "HURTS YOU TOO", PlayerEquipment.MaxFrags),
            EquipmentKind.Flashbang => ("stun grenade", "StunGrenade", "THROW IT", GameSettings.KeyText("Flashbang", "key/q"), "BLINDS FOR 2-4 S  ·  NO DAMAGE", PlayerEquipment.MaxFlashbangs),
            EquipmentKind.Claymores => ("directional mine", "Claymore", "PLANT IT", $"{GameSettings.KeyText("Claymore", "key/h")}  ·  THEN {Trigger.Place}", "TRIPS ON ENEMIES ONLY", PlayerEquipment.MaxClaymores),
            EquipmentKind.C4        => ("remote charge", "C4Charge", $"THROW, THEN {Trigger.Detonate}", $"{GameSettings.KeyText("C4", "key/j")}  ·  THEN {Trigger.Detonate}", "STICKS ANYWHERE  ·  REMOTE BLAST", PlayerEquipment.MaxC4),
            EquipmentKind.Armor     => ("worn", "ArmorBox", "NOTHING TO PRESS", "ON RIGHT AWAY", $"+{EquipmentStation.ArmorAmount:0} ARMOR", (int)EquipmentStation.ArmorCap),
            _                       => ("self-revive", "MedkitCase", "NOTHING TO PRESS", "AUTOMATIC WHEN DOWN", $"FULL HEALTH  ·  {Downable.SecondWindShieldSeconds:0} S SHIELD", 1),
        };
        (brief.sub, brief.model) = ($"Equipment   ·   {sub}", Templates.Find(model));
        brief.steps = [("BUY IT", Shelf(ArmoryKind.Equipment)), (how, use), ("WHAT IT DOES", effect)];
        // Armor has a price constant of its own and is marked as growing, so At writes it through
        // BuyRules.FromPrice; the rest get a plain sum from PriceOf.
        brief.where = gear == EquipmentKind.Armor ? At(EquipmentArmory, EquipmentStation.ArmorPrice, $"MAX {carry}", grows: true) : At(EquipmentArmory, EquipmentStation.PriceOf(gear), $"CARRY {carry}");
    }

    private static void TellSupport(Brief brief, SupportKind support)
    {
        // Decides the armory, its opening wave and the wording together, so an item listed here
        // moves from the support armory to the equipment armory in all of them.
        var withGear = support is SupportKind.Sentry or SupportKind.GrenadeSentry or SupportKind.SentryArmor or SupportKind.RocketLauncher or SupportKind.RiotShield;
        var isTeam = SupportStation.IsTeamItem(support);
        brief.kind = BriefKind.Support;
        // The rocket launcher is asked for first because withGear holds for it too and would make
        // it NEW EQUIPMENT.
        brief.kicker = support == SupportKind.RocketLauncher ? "NEW SUPPORT WEAPON" : withGear ? "NEW EQUIPMENT" : isTeam ? "NEW ALLIED TEAM" : "NEW AIR SUPPORT";
        brief.title = SupportStation.NameOf(support).ToUpperInvariant();
        var call = Loc.Upper(GameSettings.SupportControlText(support));
        var landing = $"LANDS IN {Numbers.Of(Maths.RoundToInt(AlliedTeam.LandsAfter))} S";
        var share = $"{Numbers.Of(Maths.RoundToInt(100f * EconomyTuning.TeamShare))}%";
        var place = $"{GameSettings.KeyText("Sentry", "key/3")}  ·  THEN {Trigger.Place}";
        // An empty model name means that no template is looked up. The last arm is for the mixed
        // team, and takes a kind without an arm as well.
        var (sub, model, how, use, effect, note) = support switch
        {
            SupportKind.Sentry         => ("automated turret", SentryView.ModelOf(grenade: false), "CARRY AND PLACE", place, "GUARDS A SPOT BY ITSELF", $"MAX {PlayerEquipment.SentryLimit} PLACED"),
            SupportKind.GrenadeSentry  => ("automated launcher", SentryView.ModelOf(grenade: true), "CARRY AND PLACE", place, "SPLASH  ·  NO USE UP CLOSE", $"MAX {PlayerEquipment.SentryLimit} PLACED"),
            SupportKind.SentryArmor    => ("sentry upgrade", SentryView.ArmorOf(grenade: false), "FIT IT", "PLACE A SENTRY FIRST", "DOUBLE HEALTH  ·  FRONT SHIELD", "ONE PER SENTRY"),
            SupportKind.RocketLauncher => ("two rockets", "", "AIM AND FIRE", "TAKES THE PRIMARY SLOT", "UNGUIDED  ·  LEAD TARGETS", "PRIMARY SLOT"),
            SupportKind.RiotShield     => ("carried shield", "", "RAISE IT", PlayerEquipment.ShieldBlockText, "STOPS FRONTAL FIRE", "PRIMARY SLOT"),
            SupportKind.AirStrike      => ("bombing run", "SignalGrenade", "THROW THE MARKER", call, "OPEN SKY ONLY", "ONE AT A TIME"),
            SupportKind.CarePackage    => ("supply crate", SupportArt.Crate, "THROW THE SMOKE", call, "AMMO, ARMOR, GEAR", "ONE AT A TIME"),
            SupportKind.GuidedMissile  => ("you steer it", SupportArt.Missile, "LAUNCH AND STEER", call, "LAUNCH FROM COVER", "ONE AT A TIME"),
            SupportKind.RifleTeam      => ("three riflemen", "", "NOTHING TO PRESS", landing, $"THEIR KILLS PAY {share}", "ONE TEAM AT A TIME"),
            SupportKind.ShieldTeam     => ("three shield soldiers", "", "NOTHING TO PRESS", landing, $"SOAK UP FIRE  ·  KILLS PAY {share}", "ONE TEAM AT A TIME"),
            _                          => ("assault, medic, anti-air", "", "NOTHING TO PRESS", landing, $"MEDIC REVIVES  ·  KILLS PAY {share}", "ONE TEAM AT A TIME"),
        };
        brief.sub = $"{(withGear ? "Equipment" : isTeam ? "Allied team" : "Air support")}   ·   {sub}";
        // The shield comes from the art registry and not from the templates; without a registry
        // the card has no model.
        brief.model = support == SupportKind.RiotShield ? ArtRegistry.I?.riotShield : model.Length > 0 ? Templates.Find(model) : null;
        // Its model name is empty, so the gun is what the card has to turn.
        if (support == SupportKind.RocketLauncher) brief.gun = RocketLauncherWeapon.Data;
        brief.steps = [("BUY IT", Shelf(withGear ? ArmoryKind.Equipment : ArmoryKind.Support)), (how, use), ("WHAT IT DOES", effect)];
        brief.where = At(withGear ? EquipmentArmory : SupportArmory, SupportStation.PriceOf(support), note, grows: isTeam);
    }

    /// <summary>As the first map has it; harder ones open theirs at other times.</summary>
    private static string Shelf(ArmoryKind kind) => $"{(kind == ArmoryKind.Equipment ? EquipmentArmory : SupportArmory)}  ·  AFTER WAVE {MapCatalog.All[0].stations.For(kind)}";
}
