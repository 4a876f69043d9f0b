/*
 * Builds the enemy rows in one static table, Types, and hands them out as an array. Build empties
 * the table and runs the Fill methods, each of which looks rows up by role and sets one group of
 * fields, with helpers such as Body, Habit and Melee turning a line of numbers into assignments.
 * Then it adds the rows that Define has stored in Own, and last come corrections and links on
 * finished rows. The order of the steps matters, because some overwrite what others set. Build
 * works in shared static state, so two runs must not overlap.
 */
using static Quellor.EnemyFire;
using static Quellor.EnemyTactics;
using static Quellor.EnemyTraits;

namespace Quellor.Content;

/// <summary>
/// The enemies, as a designer reads them: one sheet a subject, one row a role, in the order in which the net numbers them.
/// What the numbers come to in a wave stands in docs/balance.md.
/// </summary>
internal static partial class EnemyTable
{
    /// <summary>
    /// The workbench of Build. Rows are objects, so setting a field through Types[role] changes the
    /// row in place, and the array that Build returns holds these same objects.
    /// </summary>
    private static readonly Dictionary<EnemyRole, EnemyArchetype> Types = [];

    /// <summary>Enemies whose rows stand in files of their own, in the order of their roles.</summary>
    private static readonly SortedDictionary<EnemyRole, Func<Dictionary<string, WeaponData>, EnemyArchetype>> Own = [];

    /// <summary>An enemy in a file of its own calls this in a load hook.</summary>
    /// <param name="build">Makes its row; the guns are those of <see cref="EnemyGunTable"/>.</param>
    public static void Define(EnemyRole role, Func<Dictionary<string, WeaponData>, EnemyArchetype> build) => Own[role] = build;

    /// <summary>
    /// Own is read only here, so Define has to be called before this to have any effect on the
    /// result. A second Define for a role replaces the first, and Own is kept between runs, so its
    /// builders are called again each time.
    /// </summary>
    public static EnemyArchetype[] Build()
    {
        // Without this a second run would fail at Types.Add below, which throws for a role that is
        // already there.
        Types.Clear();
        // Must come first and leave a row for every role the later tables name. They all go
        // through Types[role], which throws for a missing key and never adds one.
        FillRegard();
        FillBodies();
        FillNatures();
        FillHabits();
        // Has to follow FillBodies, because Body sets meleeDamage to 0 for each role it is given.
        // The other way round, nobody in this table would do melee damage.
        FillMelee();
        // Made once per run, so that FillGuns and the builders in Own pick from the same set of
        // guns.
        var guns = EnemyGunTable.Build();
        FillGuns(guns);
        FillWorth();
        FillWords();
        // These rows come after the tables on purpose of order: FillWorth's loop would otherwise
        // overwrite the worth of any boss among them. It follows that such a row must bring
        // everything the Fill methods give the others. Own is sorted by role, so the order in
        // which load hooks call Define does not change the order of the rows.
        foreach (var (role, build) in Own)
        {
            // Add, unlike the indexer, throws if the role already has a row, so an enemy cannot
            // stand both in the tables and in Own.
            Types.Add(role, build(guns));
            // The builder need not set the role itself. It has to be right by the last loop, which
            // picks the template by it.
            Types[role].role = role;
        }

        // His pack is his weak spot, the plate before his chest his best protection.
        (Types[EnemyRole.Heavy].frontPlateMultiplier, Types[EnemyRole.Heavy].backPackMultiplier) = (0.8f, 2f);
        Types[EnemyRole.Heavy].sentryGrudge = Types[EnemyRole.Bastion].sentryGrudge = 22f;
        // What flies has its origin in its middle.
        foreach (var role in (ReadOnlySpan<EnemyRole>)[EnemyRole.Hornet, EnemyRole.Kite, EnemyRole.AttackHelicopter, EnemyRole.DoorGunChopper, EnemyRole.RocketHeli]) (Types[role].eyeHeight, Types[role].chestHeight) = (0f, 0f);
        (Types[EnemyRole.Hound].eyeHeight, Types[EnemyRole.Hound].chestHeight) = (0.62f, 0.55f);
        // Runs from the deepest voice, 0.78, to the highest, 1.08. A role that is not listed keeps
        // the pitch its row came with, and a listed one must have a row by now.
        foreach (var (role, pitch) in (ReadOnlySpan<(EnemyRole, float)>)
            [(EnemyRole.Heavy, 0.78f), (EnemyRole.Bastion, 0.88f), (EnemyRole.Armored, 0.9f), (EnemyRole.Censer, 0.92f), (EnemyRole.Marksman, 0.96f), (EnemyRole.Flanker, 1.05f), (EnemyRole.Rusher, 1.08f)])
            Types[role].voicePitch = pitch;
        // Stands after the loop over Own so that those rows get their template and their slots'
        // role too. A row's joins may be empty but not null, since foreach would throw on it.
        foreach (var type in Types.Values)
        {
            type.template = EnemyTemplates.Of(type.role);
            foreach (var slot in type.joins) slot.role = type.role;
        }
        // A new array of references, so the next Clear does not empty what a caller holds. The
        // rows come in the order in which Types lists them, which puts those from Own behind the
        // others and sorted by role.
        return [.. Types.Values];
    }

    /// <summary>
    /// Ordinary enemies give all their numbers here through Body. Bosses go through Boss, which
    /// takes name, health, size and head multiplier from BossDefs, so those four are to be changed
    /// there and not in this table.
    /// </summary>
    private static void FillBodies()
    {
        //   role                  shown as          health armour size   walk run  turn    head pinned
        Body(EnemyRole.Standard,   "Rifleman",          100,   0, 1f,     2.2f, 4.4f, 360,  2f,   1f);
        // The last number goes into suppressionScale: 0 here against the rifleman's 1, with the
        // Stalker's 0.7 between them.
        Body(EnemyRole.Rusher,     "Breacher",           80,   0, 0.98f,  3.4f, 5.6f, 480,  2f,   0f);
        Body(EnemyRole.Flanker,    "Stalker",            91,   0, 0.97f,  2.8f, 5.2f, 420,  2f,   0.7f);
        Body(EnemyRole.Marksman,   "Spotter",            91,   0, 1f,     2f,   4.2f, 300,  2.2f, 1f);
        Body(EnemyRole.Armored,    "Warden",            130,  80, 1.04f,  1.9f, 3.4f, 260,  1.6f, 0.3f);
        Body(EnemyRole.Heavy,      "Bulwark",           420,   0, 1.16f,  1.5f, 2.1f, 140,  1.5f, 0f);
        Body(EnemyRole.Hornet,     "Hornet",             29,   0, 1f,     4.5f, 7f,   420,  1f,   0f);
        Body(EnemyRole.Sapper,     "Sapper",             91,   0, 1f,     2.4f, 4.8f, 360,  2f,   0.6f);
        Body(EnemyRole.Censer,     "Censer",            117,   0, 1.02f,  2f,   3.8f, 320,  2f,   0.5f);
        Body(EnemyRole.Bastion,    "Bastion",           135,  80, 1.04f,  1.7f, 3f,   220,  1.8f, 0f);
        Body(EnemyRole.Kite,       "Gunship",           900,   0, 1f,     8f,  14f,    60,  1f,   0f);
        Body(EnemyRole.Hound,      "Hound",              60,   0, 1f,     3.5f, 8f,   540,  1.5f, 0f);
        Body(EnemyRole.Observer,   "Observer",           75,   0, 1f,     2f,   4.2f, 320,  2f,   1f);
        Body(EnemyRole.Shroud,     "Shroud",            116,   0, 1f,     3f,   5.2f, 440,  2f,   0.3f);
        Body(EnemyRole.Medic,      "Medic",              75,   0, 1f,     2.6f, 5f,   380,  2f,   0.6f);
        Body(EnemyRole.Jammer,     "Jammer",             91,   0, 1f,     2.2f, 4.4f, 340,  2f,   0.8f);
        Body(EnemyRole.Leader,     "Squad leader",      108,   0, 1.02f,  2.4f, 4.8f, 380,  2f,   0.5f);
        Body(EnemyRole.MortarCrew, "Mortar team",        83,   0, 1f,     2f,   4f,   300,  2f,   0.8f);
        Body(EnemyRole.GunCrew,    "Heavy gun crew",    146,   0, 1.02f,  1.8f, 3.6f, 260,  2f,   0.3f);
        // What bosses take of each hit decides how long a good squad needs: ./bench bosses.
        Boss(EnemyRole.SniperAce,                                2.4f, 6f,   320,        0f, takes: 0.36f);
        Boss(EnemyRole.GunTrio,                                  2.1f, 4f,   280,        0f, takes: 0.54f);
        Boss(EnemyRole.Warlord,                                  1.8f, 3.8f, 240,        0f, takes: 0.3f);
        Boss(EnemyRole.MercenaryCaptain,                         2f,   3.8f, 260,        0f, takes: 0.35f);
        // A hit of 100 costs him 19.5, so his health lasts about 5.1 times as long as its number
        // says (1 / 0.195). Halving this share doubles the length of the fight just as doubling
        // his health would.
        Boss(EnemyRole.DemolitionChief,                          2.3f, 4.4f, 300,        0f, takes: 0.195f);
        // No wave brings him, so he has no place among the bosses.
        Body(EnemyRole.MacheteBerserker, "Machete Berserker", 900, 0, 1.2f, 3.4f, 5.4f, 420, 2f,   0f);
        Boss(EnemyRole.FlameJuggernaut,                          1.7f, 2.4f, 220,        0f, takes: 0.19f);
        Boss(EnemyRole.Houndmaster,                              2.2f, 4.2f, 320,        0f, takes: 0.23f);
        Boss(EnemyRole.PlagueDoctor,                             1.9f, 1.9f, 260,        0f, takes: 0.38f);
        Boss(EnemyRole.SiegeShield,                              1.9f, 1.9f,  70,        0f, takes: 0.2f);
        Boss(EnemyRole.ShadowCell,                               2.4f, 5.4f, 400,        0f, takes: 0.51f);
        Boss(EnemyRole.MercMedic,                                2.2f, 4.4f, 300,        0f, takes: 0.5f);
        Boss(EnemyRole.CombatMedic,                              2.4f, 5f,   380,        0f, takes: 1f);
        Boss(EnemyRole.MinigunBrute,                             1.65f, 2.6f, 55,        0f, takes: 0.4f);
        Boss(EnemyRole.ShotgunTwins,                             2.2f, 6.3f, 420,        0f, takes: 0.45f);
        // The same numbers as his twin's, here as in FillNatures, FillHabits and FillGuns. Change
        // both rows together, or the pair becomes unequal.
        Boss(EnemyRole.ShotgunTwinB,                             2.2f, 6.3f, 420,        0f, takes: 0.45f);
        Boss(EnemyRole.DroneOperator,                            2.1f, 4.4f, 300,        0f, takes: 0.36f);
        Boss(EnemyRole.AttackHelicopter,                         8f,  14f,  60,          0f, takes: 0.26f);
        // The smallest share of all: at 0.08 his health counts 12.5 times over, so a change of
        // 0.01 already weighs heavily.
        Boss(EnemyRole.DoorGunChopper,                           7f,  13f,  60,          0f, takes: 0.08f);
        // No share is given, so the default of 1 holds and each hit counts in full, as it does for
        // the Combat Medic, who has it written out.
        Boss(EnemyRole.RocketHeli,                               7f,  13f,  60,          0f);
        Boss(EnemyRole.SignalJammerBoss,                         2.4f, 5f,   340,        0f, takes: 0.29f);
        Boss(EnemyRole.MortarCommander,                          2f,   4f,   280,        0f, takes: 0.43f);
    }

    /// <summary>A column for each trait, so that one sees who lacks it.</summary>
    private static void FillNatures()
    {
        // The common start of most rows, so a trait added to it reaches all who name it. Those who
        // do without it are the flyers, the Hound and the Siege Shield.
        const EnemyTraits soldier = Reacts;
        //   role                      in a fight  its gun      frags/stuns/smokes traits
        Nature(EnemyRole.Standard,         HoldsRange, Bursts,      1, 0, 0, soldier | LiesDown | Crawls | Helps);
        Nature(EnemyRole.Rusher,           Storms,     Bursts,      0, 0, 0, soldier            | Crawls | Helps | Charges);
        Nature(EnemyRole.Flanker,          Flanks,     Bursts,      0, 1, 0, soldier            | Crawls | Helps);
        // The only one with AimedShots, as the Heavy is the only one with Rotary. All others have
        // Bursts, even those whose burst of 0 in FillHabits means that they fire nothing.
        Nature(EnemyRole.Marksman,         Snipes,     AimedShots,  0, 0, 0, soldier | LiesDown | Crawls);
        Nature(EnemyRole.Armored,          HoldsRange, Bursts,      1, 0, 0, soldier                     | Helps | FacesTarget | Plated);
        // Plated is set by hand and does not follow from armour: he has it with an armour of 0 in
        // FillBodies, while the Warden and the Bastion have 80. His plate and pack get their
        // multipliers at the end of Build.
        Nature(EnemyRole.Heavy,            Advances,   Rotary,      0, 0, 0, soldier | Lumbers                   | FacesTarget | Big | Plated);
        Nature(EnemyRole.Hornet,           HoldsRange, Bursts,      0, 0, 0, Flies                               | SparesStructures);
        Nature(EnemyRole.Sapper,           HoldsRange, Bursts,      0, 0, 0, soldier                             | SparesStructures | LaysMines);
        Nature(EnemyRole.Censer,           HoldsRange, Bursts,      0, 0, 0, soldier | HoldsPistol               | SparesStructures);
        // HoldsPistol is not worked out from the weapon. Whoever gives him another gun in FillGuns
        // has to look at this row as well.
        Nature(EnemyRole.Bastion,          HoldsRange, Bursts,      0, 0, 0, soldier | HoldsPistol               | FacesTarget | Plated);
        Nature(EnemyRole.Kite,             HoldsRange, Bursts,      0, 0, 0, Flies | ComesFromAfar | Big);
        Nature(EnemyRole.Hound,            Storms,     Bursts,      0, 0, 0, SparesStructures);
        Nature(EnemyRole.Observer,         HoldsRange, Bursts,      0, 0, 0, soldier | HoldsPistol               | SparesStructures | Artillery | PointedOut);
        // The three numbers are frags, stuns and smokes in that order, so he carries no frags, two
        // stuns and two smokes.
        Nature(EnemyRole.Shroud,           Storms,     Bursts,      0, 2, 2, soldier);
        Nature(EnemyRole.Medic,            HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.Jammer,           HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.Leader,           HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.MortarCrew,       HoldsRange, Bursts,      0, 0, 0, soldier | Artillery);
        Nature(EnemyRole.GunCrew,          HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.SniperAce,        Snipes,     Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.GunTrio,          HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.Warlord,          HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.DemolitionChief,  HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.MacheteBerserker, Storms,     Bursts,      0, 0, 0, soldier | Lumbers);
        Nature(EnemyRole.FlameJuggernaut,  Advances,   Bursts,      0, 0, 0, soldier | Lumbers | FacesTarget);
        Nature(EnemyRole.Houndmaster,      HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.MercenaryCaptain, HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.PlagueDoctor,     HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.SiegeShield,      Advances,   Bursts,      0, 0, 0, HoldsPistol | Lumbers | FacesTarget);
        Nature(EnemyRole.ShadowCell,       HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.MercMedic,        HoldsRange, Bursts,      0, 0, 0, soldier | FacesTarget);
        Nature(EnemyRole.CombatMedic,      HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.MinigunBrute,     Advances,   Bursts,      0, 0, 0, soldier | Lumbers | FacesTarget);
        Nature(EnemyRole.ShotgunTwins,     Storms,     Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.ShotgunTwinB,     Storms,     Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.DroneOperator,    HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.AttackHelicopter, HoldsRange, Bursts,      0, 0, 0, Flies | ComesFromAfar);
        Nature(EnemyRole.DoorGunChopper,   HoldsRange, Bursts,      0, 0, 0, Flies | ComesFromAfar);
        Nature(EnemyRole.RocketHeli,       HoldsRange, Bursts,      0, 0, 0, Flies | ComesFromAfar);
        Nature(EnemyRole.SignalJammerBoss, HoldsRange, Bursts,      0, 0, 0, soldier);
        Nature(EnemyRole.MortarCommander,  HoldsRange, Bursts,      0, 0, 0, soldier | HoldsPistol);

        // He is ready, but no wave is planned with him.
        Types[EnemyRole.MacheteBerserker].keptBack = true;

        // Sets traits as a whole and does not add to what is there, so a trait given to a row
        // before this call is lost. One that is to be added elsewhere has to come later and be
        // joined with |.
        static void Nature(EnemyRole role, EnemyTactics tactics, EnemyFire fire, int frags, int stuns, int smokes, EnemyTraits traits)
        {
            var type = Types[role];
            (type.tactics, type.fire, type.traits) = (tactics, fire, traits);
            (type.fragGrenades, type.stunGrenades, type.smokeGrenades) = (frags, stuns, smokes);
        }
    }

    private static void FillHabits()
    {
        // Whoever fires in a way of his own has the numbers for it in his act. The Bulwark (EnemyAI.HeavyFire) asks for no burst or pause here,
        // helicopters for no burst; the Gun Trio, Shadow Cell, Shotgun Twins, Minigun Brute and Siege Shield for neither, nor for aim and reaction.
        // But a burst of 0 means for everybody that he fires no bullets.
        //                          holds at   shoots aim  sees to        pause   steps  fires
        //   role                  from  to    up to  err. fires  burst   from to aside  moving
        Habit(EnemyRole.Standard,   10,  26,    45,  3.8f, 0.7f,  3, 5, 1.2f, 2.4f, 3.2f, true);
        // Read across: he holds between 2 and 7 away, shoots up to 14, has an aim error of 4 and a
        // reaction time of 0.35, fires bursts of 1 or 2 with pauses from 0.5 to 0.9, has a strafe
        // interval of 2 and fires while moving.
        Habit(EnemyRole.Rusher,      2,   7,    14,  4f,   0.35f, 1, 2, 0.5f, 0.9f, 2f,   true);
        Habit(EnemyRole.Flanker,     8,  20,    38,  3.1f, 0.5f,  3, 6, 0.7f, 1.3f, 2.4f, true);
        Habit(EnemyRole.Marksman,   28,  50,    90,  1f,   0.9f,  1, 1, 1.6f, 2.6f, 6f,   false);
        Habit(EnemyRole.Armored,    12,  28,    48,  2.6f, 0.6f,  4, 7, 0.8f, 1.4f, 5f,   true);
        // The burst of 9 is not asked for, but it must stay above 0, or he would count as one who
        // fires no bullets.
        Habit(EnemyRole.Heavy,       8,  22,    60,  3.6f, 0.7f,  9, 9, 0.1f, 0.1f, 9f,   true);
        Habit(EnemyRole.Hornet,      3,  10,    20,  4f,   0.5f,  1, 1, 1f,   1.5f, 2f,   true);
        Habit(EnemyRole.Sapper,      6,  16,    30,  4f,   0.7f,  2, 4, 1f,   1.8f, 3f,   true);
        Habit(EnemyRole.Censer,     10,  22,    32,  4f,   0.7f,  2, 4, 1.1f, 2f,   4f,   true);
        Habit(EnemyRole.Bastion,     3,  10,    26,  3.8f, 0.6f,  1, 3, 0.8f, 1.4f, 6f,   true);
        // A gunship's pause is the time between two attacks.
        Habit(EnemyRole.Kite,       24,  34,    80,  0.6f, 0.8f,  6, 9, 6f,   9f,   9f,   true);
        // With a burst of 0 it fires nothing, and FillGuns gives it no weapon. It has no row in
        // FillMelee either, so meleeDamage stays at the 0 from Body.
        Habit(EnemyRole.Hound,       0,   1,     2,  9f,   0.2f,  0, 0, 1f,   1f,   2f,   false);
        // The far edge of the band he holds is also the limit of his fire, both 45, so he is
        // within range wherever he stands in it. Raising the first alone would let him stand too
        // far off to shoot.
        Habit(EnemyRole.Observer,   24,  45,    45,  3.6f, 0.8f,  2, 3, 1.2f, 2f,   6f,   false);
        Habit(EnemyRole.Shroud,      2,   8,    16,  3.8f, 0.4f,  1, 2, 0.5f, 0.9f, 2f,   true);
        Habit(EnemyRole.Medic,      14,  30,    36,  4f,   0.7f,  2, 4, 1.1f, 1.9f, 3f,   true);
        Habit(EnemyRole.Jammer,     16,  34,    40,  3.4f, 0.6f,  3, 5, 0.9f, 1.6f, 4f,   true);
        Habit(EnemyRole.Leader,     14,  30,    48,  2.4f, 0.45f, 3, 6, 0.7f, 1.2f, 3f,   true);
        Habit(EnemyRole.MortarCrew, 14,  30,    34,  4f,   0.8f,  2, 4, 1.2f, 2f,   5f,   false);
        Habit(EnemyRole.GunCrew,    14,  34,    60,  3.2f, 0.8f,  6, 9, 0.8f, 1.4f, 8f,   false);
        Habit(EnemyRole.SniperAce,  24,  48,    60,  4.5f, 0.5f,  1, 3, 0.5f, 1f,   4f,   true);
        Habit(EnemyRole.GunTrio,    18,  32,    38,  4f,   0.6f,  4, 7, 0.9f, 1.6f, 4f,   true);
        Habit(EnemyRole.Warlord,    18,  32,    50,  4f,   0.6f,  3, 5, 0.9f, 1.5f, 4f,   true);
        Habit(EnemyRole.MercenaryCaptain, 14, 23, 50, 4f,  0.6f,  3, 5, 1.4f, 2.2f, 4f,   true);
        Habit(EnemyRole.DemolitionChief, 10, 19, 40, 5f,   0.6f, 3, 5, 1.5f, 2.6f, 3f,   true);
        // Those who fire nothing only want to be near.
        Habit(EnemyRole.MacheteBerserker, 0,  1,  0, 0f,   0.2f, 0, 0, 1f,   1f,   9f,   false);
        // The burst of 0 rules out bullets, which is why the aim error can be 0 too without making
        // him a perfect shot. The same goes for the Plague Doctor and the Siege Shield.
        Habit(EnemyRole.FlameJuggernaut,  2,  6, 22, 0f,   0.4f, 0, 0, 1f,   1f,   9f,   true);
        Habit(EnemyRole.Houndmaster,     18,  30, 60, 3.5f, 0.7f, 1, 2, 1.3f, 2.2f, 4f,   false);
        Habit(EnemyRole.PlagueDoctor,    10,  22, 35, 0f,   0.6f, 0, 0, 1f,   1f,   5f,   false);
        Habit(EnemyRole.SiegeShield,      2,  20, 38, 0f,   0.6f, 0, 0, 1f,   1f,   9f,   true);
        Habit(EnemyRole.ShadowCell,      10,  22, 40, 3f,   0.4f, 3, 6, 0.8f, 1.4f, 3f,   true);
        Habit(EnemyRole.MercMedic,       12,  24, 50, 4f,   0.6f, 3, 5, 1.2f, 2.2f, 4f,   true);
        Habit(EnemyRole.CombatMedic,     14,  30, 36, 4f,   0.7f, 2, 4, 1.3f, 2.2f, 4f,   true);
        // As with the Bulwark, 9 and 0.1 only fill their places, and what counts is that the burst
        // is not 0.
        Habit(EnemyRole.MinigunBrute,     6,  20, 60, 1.3f, 0.6f, 9, 9, 0.1f, 0.1f, 9f,   true);
        Habit(EnemyRole.ShotgunTwins,     2,   9, 12, 3f,   0.4f, 3, 3, 1.8f, 1.8f, 9f,   true);
        Habit(EnemyRole.ShotgunTwinB,     2,   9, 12, 3f,   0.4f, 3, 3, 1.8f, 1.8f, 9f,   true);
        Habit(EnemyRole.DroneOperator,   22,  38, 50, 5f,   0.6f, 3, 5, 1.2f, 2.2f, 4f,   true);
        // The same numbers as the Kite's. The two helicopters below differ from it only in the
        // band they hold: 22 to 32 and 26 to 36 against 24 to 34.
        Habit(EnemyRole.AttackHelicopter, 24, 34, 80, 0.6f, 0.8f, 6, 9, 6f,   9f,   9f,   true);
        Habit(EnemyRole.DoorGunChopper,  22,  32, 80, 0.6f, 0.8f, 6, 9, 6f,   9f,   9f,   true);
        Habit(EnemyRole.RocketHeli,      26,  36, 80, 0.6f, 0.8f, 6, 9, 6f,   9f,   9f,   true);
        Habit(EnemyRole.SignalJammerBoss, 5,  14, 40, 3.4f, 0.5f, 3, 5, 0.7f, 1.1f, 3f,   true);
        Habit(EnemyRole.MortarCommander, 24,  48, 24, 5f,   0.5f, 2, 4, 0.7f, 1.2f, 4f,   true);
    }

    /// <summary>
    /// Only the roles listed here strike by way of these fields. The others named in FillBodies
    /// keep a meleeDamage of 0, and Melee must run after Body for the numbers to last.
    /// </summary>
    private static void FillMelee()
    {
        //   role                damage reach wind-up rest  around
        Melee(EnemyRole.Standard,   20, 1.7f, 0.42f, 1.3f);
        Melee(EnemyRole.Rusher,     22, 1.9f, 0.35f, 1f);
        Melee(EnemyRole.Flanker,    24, 1.8f, 0.36f, 1.1f);
        Melee(EnemyRole.Armored,    30, 1.9f, 0.5f,  1.4f);
        // The only one with a radius around the blow. At 3.6 it is wider than his reach of 2.6, so
        // someone too far off to set the blow off can still stand inside the circle.
        Melee(EnemyRole.Heavy,      55, 2.6f, 0.75f, 2.4f, around: 3.6f);
        // The longest wind-up in the table, 1 against the Bulwark's 0.75, which gives the most
        // time to get out of the way.
        Melee(EnemyRole.Bastion,    34, 2f,   1f,    1.5f);
        Melee(EnemyRole.Shroud,     28, 1.9f, 0.35f, 1f);
        Melee(EnemyRole.SniperAce,  26, 1.8f, 0.5f,  1.5f);
        Melee(EnemyRole.Warlord,    40, 2.1f, 0.6f,  1.6f);
        Melee(EnemyRole.DemolitionChief,  32, 1.9f, 0.5f,  1.5f);
        Melee(EnemyRole.MacheteBerserker, 34, 2.1f, 0.35f, 0.9f);
        Melee(EnemyRole.Houndmaster,      34, 1.9f, 0.5f,  1.5f);
        Melee(EnemyRole.PlagueDoctor,     30, 1.9f, 0.55f, 1.6f);
        Melee(EnemyRole.MercMedic,        18, 2f,   0.55f, 1.8f);
        Melee(EnemyRole.CombatMedic,      14, 1.8f, 0.5f,  1.8f);
        Melee(EnemyRole.MercenaryCaptain, 36, 2f, 0.55f, 1.6f);
        Melee(EnemyRole.DroneOperator,    16, 1.9f, 0.5f, 1.5f);
        Melee(EnemyRole.SignalJammerBoss, 30, 1.9f, 0.5f, 1.5f);
        Melee(EnemyRole.MortarCommander,  28, 1.9f, 0.5f, 1.5f);
    }

    /// <summary>
    /// Each row names one to five guns, from recruits to elite. The Hornet and the Hound have no
    /// row, so their weapon fields stay as their rows came.
    /// </summary>
    private static void FillGuns(Dictionary<string, WeaponData> guns)
    {
        //   role                  recruits     regulars          hardened          veterans            elite
        Gun(EnemyRole.Standard,   "E_Rifle",   "E_Rifle",        "E_Rifle",        "E_RifleHeavy",     "E_RifleHeavy");
        Gun(EnemyRole.Rusher,     "E_Scatter", "E_Scatter",      "E_RaiderScatter", "E_RaiderScatter", "E_AutoScatter");
        Gun(EnemyRole.Flanker,    "E_SmgLight", "E_Smg",         "E_Smg",          "E_RaiderSmg",      "E_RaiderSmg");
        Gun(EnemyRole.Marksman,   "E_Marksman");
        Gun(EnemyRole.Armored,    "E_Rifle",   "E_Rifle",        "E_RifleHeavy",   "E_RifleHeavy",     "E_Lmg");
        Gun(EnemyRole.Heavy,      "E_Rotary");
        Gun(EnemyRole.Kite,       "E_Chain");
        // Two names make a list of two, which is not filled up to five. Whoever picks from
        // tierWeapons by tier has to mind its length.
        Gun(EnemyRole.Sapper,     "E_Pistol",  "E_SmgLight");
        Gun(EnemyRole.Censer,     "E_Pistol");
        Gun(EnemyRole.Bastion,    "E_Pistol");
        Gun(EnemyRole.Observer,   "E_Pistol");
        Gun(EnemyRole.Shroud,     "E_Scatter", "E_Scatter",      "E_RaiderScatter", "E_RaiderScatter", "E_AutoScatter");
        Gun(EnemyRole.Medic,      "E_Pistol",  "E_SmgLight");
        Gun(EnemyRole.Jammer,     "E_SmgLight", "E_Smg");
        Gun(EnemyRole.Leader,     "E_Rifle",   "E_RifleHeavy");
        Gun(EnemyRole.MortarCrew, "E_Pistol");
        Gun(EnemyRole.GunCrew,    "E_Lmg");
        Gun(EnemyRole.SniperAce,  "E_Hunter");
        Gun(EnemyRole.GunTrio,    "E_Drum");
        Gun(EnemyRole.Warlord,    "E_Marshal");
        Gun(EnemyRole.MercenaryCaptain, "E_Belt");
        // The Combat Medic and the Drone Operator name this gun too, so tuning it in the gun table
        // changes all three.
        Gun(EnemyRole.DemolitionChief,  "E_Stinger");
        Gun(EnemyRole.MacheteBerserker, "E_Machete");
        Gun(EnemyRole.FlameJuggernaut,  "E_Flamer");
        Gun(EnemyRole.Houndmaster,      "E_Carbine");
        Gun(EnemyRole.PlagueDoctor,     "E_Fumigator");
        Gun(EnemyRole.SiegeShield,      "E_Bombard");
        Gun(EnemyRole.ShadowCell,       "E_Quiet");
        Gun(EnemyRole.MercMedic,        "E_Contract");
        Gun(EnemyRole.CombatMedic,      "E_Stinger");
        Gun(EnemyRole.MinigunBrute,     "E_Thunderer");
        Gun(EnemyRole.ShotgunTwins,     "E_Breacher");
        Gun(EnemyRole.ShotgunTwinB,     "E_Breacher");
        Gun(EnemyRole.DroneOperator,    "E_Stinger");
        Gun(EnemyRole.AttackHelicopter, "E_Chain");
        Gun(EnemyRole.DoorGunChopper,   "E_DoorGun");
        Gun(EnemyRole.RocketHeli,       "E_Chain");
        Gun(EnemyRole.SignalJammerBoss, "E_Static");
        Gun(EnemyRole.MortarCommander,  "E_Pistol");

        // Not static like the other local helpers, because it uses the guns handed to FillGuns.
        void Gun(EnemyRole role, params string[] tiers)
        {
            // The first name is also the plain weapon: the rifleman gets E_Rifle here, though his
            // list ends in E_RifleHeavy. A row must name at least one gun, or tiers[0] throws.
            Types[role].weapon = guns[tiers[0]];
            // Keeps the order and the length of the names. One that is not in the gun table throws
            // here, so a misspelt gun stops Build instead of giving an enemy nothing to shoot
            // with. The cast makes it an array of WeaponData?.
            Types[role].tierWeapons = Array.ConvertAll(tiers, name => (WeaponData?)guns[name]);
        }
    }

    /// <summary>
    /// Shared by ordinary enemies and, through Boss, by bosses. It also sets meleeDamage to 0, so
    /// that a role strikes only if FillMelee says so.
    /// </summary>
    private static void Body(EnemyRole role, string name, float health, float armour, float size, float walk, float run, float turn, float head, float pinned)
    {
        var type = Types[role];
        (type.displayName, type.health, type.armor, type.scale, type.headMultiplier, type.suppressionScale) = (name, health, armour, size, head, pinned);
        (type.walkSpeed, type.runSpeed, type.turnRate, type.meleeDamage) = (walk, run, turn, 0f);
    }

    /// <summary>Health and size stand beside his name, in the roster of bosses.</summary>
    private static void Boss(EnemyRole role, float walk, float run, float turn, float pinned, float takes = 1f)
    {
        // The exclamation mark only quiets the compiler. A role passed to Boss must be known to
        // BossDefs, or reading boss.name on the next line fails.
        var boss = BossDefs.For(role)!;
        // Armour is always 0 for a boss; what makes him tough is his health together with the
        // share he takes of each hit.
        Body(role, boss.name, boss.health, 0f, boss.scale, walk, run, turn, boss.headMultiplier, pinned);
        // Body does not touch this field, so roles that are set up by Body alone keep the value
        // their rows came with.
        Types[role].damageTaken = takes;
        // Set apart from the scale that Body has just written, so a boss's size in BossDefs does
        // not change it.
        Types[role].shownScale = 1f;
    }

    private static void Habit(
        EnemyRole role, float near, float far, float reach, float error, float reaction, int least, int most, float shortest, float longest, float aside, bool moving)
    {
        // Three pairs here are lower and upper bounds: distance, burst and pause. They are stored
        // as given and not sorted or checked, so each row must put the smaller number first; equal
        // ones, such as 1 and 1, leave no spread.
        var type = Types[role];
        (type.preferredRangeMin, type.preferredRangeMax, type.engageRange) = (near, far, reach);
        (type.aimError, type.reactionTime) = (error, reaction);
        (type.burstMin, type.burstMax, type.burstPauseMin, type.burstPauseMax) = (least, most, shortest, longest);
        (type.strafeInterval, type.fireWhileMoving) = (aside, moving);
    }

    private static void Melee(EnemyRole role, float damage, float reach, float windUp, float rest, float around = 0f)
    {
        // Replaces all five melee fields at once. Whoever leaves out around gets a radius of 0, as
        // all but the Bulwark do.
        var type = Types[role];
        (type.meleeDamage, type.meleeRange, type.meleeWindup, type.meleeCooldown, type.meleeAoeRadius) = (damage, reach, windUp, rest, around);
    }
}
