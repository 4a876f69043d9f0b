/*
 * Holds the numbers and card texts of each companion, which spawning, rating and briefs read. The
 * order in All is a rule: Get uses the kind's number as an index, and the rating takes row 0 for
 * Wren, so a new entry goes where its enum number says. All must also stay below the entries,
 * because static fields are filled from top to bottom and it would otherwise collect nulls. A kind
 * past the end gives Wren from Get, while ById gives null for an unknown id.
 */
namespace Quellor;

/// <summary>Who may come along: the one table of companions.</summary>
public static partial class CompanionDefs
{
    public static int Count => All.Length;
    /// <summary>
    /// Divided by an entry's reviveScale, so a larger scale is faster: 0.8 gives 3.5 / 0.8 = 4.375
    /// seconds.
    /// </summary>
    public const float BaseReviveSeconds = 3.5f;

    /// <summary>
    /// The measure for the rest: each index divides by this row, so a change here moves everybody's
    /// rating. Reviving is rated at 3.5 s plus 6.5 m at 0.9 × 6.8 m/s, about 4.56 s, and Problems
    /// reports whoever is as fast. Health, speeds and distances come from the defaults in
    /// CompanionDef, so changing those changes Wren too.
    /// </summary>
    public static readonly CompanionDef Wren = new()
    {
        kind = CompanionKind.Wren, id = "wren", displayName = "Wren", roleName = "RIFLEMAN",
        roleLine = "All-rounder. Fights beside you and gets you up faster than anyone.",
        job = "Stays at your shoulder, shoots what you shoot, revives you first.",
        weakness = "No specialty: average armor, average reach.",
        weaponLine = "SMG, then an assault rifle",
        ladder = ["Wasp SMG", "Kestrel AR"], ladderFromWave = [2, 5], heavyFloor = "Kestrel AR", flanksHeavies = true,
        modelGun = new("Kestrel AR", 33f, 23f, 22f, 50f, 640f, 2.2f, 1.8f, 30, automatic: true),
    };

    /// <summary>
    /// Rated as (100 + 50) / (1 - 0.45), about 273 points of health, since the shield's share
    /// divides the sum. Standing only 3.6 m away shortens his run to about 0.7 s, so a reviveScale
    /// much above 0.9 would make him as fast as Wren in the rating, and Problems would say so.
    /// </summary>
    public static readonly CompanionDef Shield = new()
    {
        kind = CompanionKind.Shield, id = "rook", displayName = "Rook", roleName = "SHIELD CARRIER",
        roleLine = "Walks in front of you behind a ballistic shield and takes the fire.",
        job = "Stands between you and the enemy; kneels on the enemy's side of you when he revives.",
        weakness = "A pistol: low damage. Blasts, gas and anything behind him ignore the shield. Slow.",
        weaponLine = "Pistol behind a ballistic shield",
        unlockId = "ally.Shield",
        armor = 50f, walkSpeed = 3f, runSpeed = 4.4f, sprintSpeed = 5.8f,
        followMin = 2.6f, followPreferred = 3.6f, followMax = 7f, leash = 12f, combatLeash = 8f, front = true,
        ladder = ["Dirk-6", "Glaive-10"], ladderFromWave = [2, 5], heavyFloor = "Glaive-10", pistolOnly = true, damageScale = 0.7f,
        reviveScale = 0.8f, staysPut = true, canProne = false, retreatScale = 0.35f,
        accent = new(0.95f, 0.78f, 0.35f),
        modelGun = new("Glaive-10", 36f, 24f, 14f, 34f, 360f, 1.7f, 2f, 8, automatic: false), engageRange = 14f, uptime = 0.5f, shieldBlock = 0.45f, drawFire = 1.7f,
    };

    /// <summary>
    /// In the rating shotPause sets the pace, not rpm: the gun and finger need 0.4 + 0.105 + 34 ×
    /// 0.004 = 0.641 s, less than the pause of 0.8 s. With 10 rounds and a reload of 2.6 s that
    /// makes about 57 shots a minute.
    /// </summary>
    public static readonly CompanionDef Marksman = new()
    {
        kind = CompanionKind.Marksman, id = "finch", displayName = "Finch", roleName = "MARKSMAN",
        roleLine = "Hangs back and picks off the dangerous ones with slow, aimed shots.",
        job = "Shoots Bulwarks, sharpshooters, spotters and gas throwers first, from well behind you.",
        weakness = "One shot at a time: poor against a rush, weak up close, and a long way from you when you go down.",
        weaponLine = "Bolt rifle, then a scoped marksman rifle",
        unlockId = "ally.Marksman",
        sightRange = 90f, followMin = 8f, followPreferred = 11f, followMax = 18f, leash = 26f, combatLeash = 22f,
        ladder = ["Homestead Bolt", "Longreach DMR", "Keeneye DMR"], ladderFromWave = [2, 5, 9], mounted = Attachment.Scope, heavyFloor = "Longreach DMR",
        damageScale = 1.2f, aimError = 0.45f, singleShots = true, shotPause = 0.8f, headAim = 0.6f,
        reviveScale = 0.75f, staysPut = true, closeRetreatRange = 9f, closeRetreatBonus = 0.45f,
        picksTargets = true,
        voiceFemale = true, accent = new(0.62f, 0.86f, 0.42f),
        modelGun = new("Keeneye DMR", 60f, 50f, 45f, 100f, 150f, 2.6f, 2.2f, 10, automatic: false), engageRange = 34f,
    };

    /// <summary>
    /// With a launcher the gun is rated at 9 m, so engageRange doesn't count there. Launches are
    /// rated at 60 / 1.8 × 0.4, about 13 a minute, well under the supply of 30 / 1.25 + 60 / 6 =
    /// 34, so more rounds alone wouldn't raise the index. The job text quotes launchMinRange and
    /// the default launchMaxRange, and must change with them.
    /// </summary>
    public static readonly CompanionDef Grenadier = new()
    {
        kind = CompanionKind.Grenadier, id = "brant", displayName = "Brant", roleName = "ARMORED GRENADIER",
        roleLine = "Heavy armor and a grenade launcher for groups. Slow.",
        job = "Lobs a grenade at anything 5 to 45 m away: groups first, and Bulwarks and shield troops. Closer than 5 m he draws a heavy magnum.",
        weakness = "The slowest mover and the slowest reviver. The launcher never fires inside 5 m or near friends; up close it is one slow magnum round at a time.",
        weaponLine = "Grenade launcher, a heavy magnum up close",
        paid = true, health = 500f, armor = 160f, walkSpeed = 2.6f, runSpeed = 3.8f, sprintSpeed = 4.8f,
        ladder = ["Poleaxe-44"], ladderFromWave = [1], heavyFloor = "Poleaxe-44", ownLadder = true, damageScale = 0.8f,
        reviveScale = 0.6f, canProne = false,
        launcher = true, launchInterval = 1.8f, launchMinRange = 5f, blastDamage = 200f, roundsPerWave = 30, launcherRestockSeconds = 6f,
        closeGun = "Poleaxe-44", closeGunShotPause = 0.75f,
        accent = new(1f, 0.58f, 0.22f),
        modelGun = new("Poleaxe-44", 69f, 57f, 25f, 60f, 240f, 1.6f, 1.9f, 6, automatic: false), engageRange = 20f, uptime = 0.4f,
    };

    /// <summary>
    /// Repairing makes him a Specialist, so Problems holds his index near those whom one earns. His
    /// rated health is 550 with the paid body, but 100 + 50 / 2 = 125 in the plain table. The 70%
    /// in the job text is repairCeiling.
    /// </summary>
    public static readonly CompanionDef Engineer = new()
    {
        kind = CompanionKind.Engineer, id = "dunlin", displayName = "Dunlin", roleName = "COMBAT ENGINEER",
        roleLine = "Machine gunner who repairs your sentries between waves.",
        job = "Between waves he repairs your damaged sentries, nearest first, up to 70% of their health. In a wave he fights with his machine gun.",
        weakness = "Never repairs during a wave. A weaker gun than Wren's with long reloads, slower on his feet, and a slower reviver.",
        weaponLine = "Light machine gun (his own kit)",
        paid = true, health = 500f, armor = 50f, walkSpeed = 3f, runSpeed = 4.6f, sprintSpeed = 6.2f, followPreferred = 7f, followMax = 13f,
        ladder = ["Bison LMG"], ladderFromWave = [1], heavyFloor = "Bison LMG", ownLadder = true, damageScale = 0.8f, reviveScale = 0.85f,
        repairsSentries = true, repairPerSecond = 150f, repairCeiling = 0.7f,
        accent = new(0.55f, 0.66f, 1f),
        modelGun = new("Bison LMG", 34f, 25f, 25f, 55f, 620f, 3.4f, 1.6f, 60, automatic: true), engageRange = 24f,
    };

    /// <summary>
    /// The id differs from the displayed name, and saves go by the id. At 18 m the rated gun is
    /// already 2 m into its falloff of 16 m, so a hit does 30 - 0.125 × 11, about 28.6, before
    /// damageScale. The card texts repeat medkitsPerWave in words.
    /// </summary>
    public static readonly CompanionDef Harrier = new()
    {
        kind = CompanionKind.Harrier, id = "harrier", displayName = "Rey", roleName = "AIR DEFENCE",
        roleLine = "Suppressed SMG. A homing launcher for aircraft, medkits for the squad.",
        job = "Shoots down drones and the gunship with a homing launcher, and drops two medkits a wave where the squad is hurt.",
        weakness = "The launcher does nothing to ground troops, only two medkits a wave, an SMG that fades past 25 m, and a slower reviver than Wren.",
        weaponLine = "Suppressed SMG, anti-air launcher, medkits",
        paid = true, health = 500f, armor = 60f, sprintSpeed = 6.6f,
        ladder = ["Mantis SMG"], ladderFromWave = [1], mounted = Attachment.Suppressor, heavyFloor = "Mantis SMG", ownLadder = true, damageScale = 0.72f, aimError = 0.85f, reviveScale = 0.85f,
        antiAir = true, medkitsPerWave = 2,
        voiceFemale = true, accent = new(0.7f, 0.9f, 0.08f),
        modelGun = new("Mantis SMG", 30f, 19f, 16f, 32f, 700f, 2f, 1.7f, 30, automatic: true), engageRange = 18f,
    };

    /// <summary>By kind.</summary>
    public static readonly CompanionDef[] All = [Wren, Shield, Marksman, Grenadier, Engineer, Harrier];

    /// <summary>Whoever isn't known is Wren.</summary>
    public static CompanionDef Get(CompanionKind kind) => (byte)kind < All.Length ? All[(byte)kind] : Wren;

    /// <summary>
    /// Matches the id without regard to case, not the displayed name: "ROOK" finds Shield, "Rey"
    /// finds nobody.
    /// </summary>
    public static CompanionDef? ById(string? id) => string.IsNullOrEmpty(id) ? null : Array.Find(All, def => def.id.Equals(id, StringComparison.OrdinalIgnoreCase));
}
