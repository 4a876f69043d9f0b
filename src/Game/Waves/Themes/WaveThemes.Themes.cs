/*
 * Holds the table of themes that themed waves are composed from, and the small factories that
 * write a kit row in one line. Build gets a wave's themes through Def, averages most of their
 * factors, such as rifles, scale, gap and interval, and hands each kit to Bag.Spend, which buys
 * its rows under the limits of the wave. The static usings let the rows name roles, variants and
 * tactics without their types. The wave numbers here are thresholds that Bag.Live checks, and
 * CommandEliteFrom is also read by Build, so changing it moves both places.
 */
using static Quellor.EnemyRole;
using static Quellor.EnemyVariant;
using static Quellor.SpawnTactic;

namespace Quellor;

// The themes of waves 22 to 99.
public static partial class WaveThemes
{
    /// <summary>From this wave on drones carry bombs.</summary>
    private const int BomberFrom = 40;

    /// <summary>From this wave on officers come at full strength also on maps with a plan of their own.</summary>
    private const int CommandEliteFrom = 36;

    /// <summary>
    /// The order of rows in a kit is a priority: Spend goes from top to bottom, so upper rows get
    /// budget, bodies and damage first. The least and most columns count placements, not enemies.
    /// In DRONE SWARM the first row demands three placements of 4 hornets when the theme is alone,
    /// 12 before scaling, in pushes 0, 1 and 2; its six at wave 99 would be 24, so the cap of 16
    /// hornets can stop it earlier. A noGunship or noWardens in one theme holds for the whole wave,
    /// even when the other themes don't set it.
    /// </summary>
    public static ThemeDef[] Themes { get; } =
    [
        //  role     count tactic     from min most push, then what sets them apart: most placements at wave 22 and at wave 99
        new(WaveTheme.Blitz, "BLITZ")
        {
            // Traced alone at wave 22, on a plain beat without bosses: 0.6 * 14 gives 8 planned
            // riflemen, and the body cap is 30 + 4 = 34, which leaves the kit 26 bodies. Spend
            // first takes the must-haves, two placements of 3 rushers in pushes 0 and 1 and one of
            // 2 bomb hounds in push 1. It then goes round the rows for shrouds and elite rushers
            // as far as the limits allow; the hornet row stays out until wave 30. As noWardens is
            // set, FillHp adds no armored soldiers and has only promotions to reach the health
            // goal.
            threat = "Breachers sprint at you with shotguns, bomb dogs ahead, short gaps",
            counter = "Hold a chokepoint, shotgun / LMG, back up and frag the stack",
            std = 0.6f, rsh = 0.15f, flk = 0.25f, rifles = 0.6f, aliveDelta = 1, gap = 4.5f, interval = 0.45f, bodyCapExtra = 4, modifier = WaveModifier.Rush, heliFrom = 76, noWardens = true,
            kit =
            [
                K(Rusher,   3, Rush,       22, 2, 2, 4,  0),
                K(Hound,    2, Rush,       22, 1, 1, 3,  1, variant: Bomb),
                K(Shroud,   1, Assault,    22, 0, 2, 4,  2),
                K(Rusher,   1, Rush,       22, 0, 1, 4,  3, elite: true),
                K(Hornet,   3, Rush,       30, 0, 1, 2,  1),
            ],
        },
        new(WaveTheme.SniperNest, "SNIPER NEST")
        {
            threat = "Spotters on the long lanes, a mortar observer, a mortar team in a pit",
            counter = "Break line of sight when a laser paints you, move cover to cover, push the nests",
            std = 0.7f, flk = 0.3f, rifles = 0.8f, aliveDelta = -1, gap = 8f, interval = 0.55f, scale = 0.75f, mortarFrom = 31, mortarInMix = false,
            kit =
            [
                K(Marksman, 1, Overwatch,  22, 2, 4, 7,  0),
                K(Observer, 1, Overwatch,  22, 1, 1, 2,  1),
                K(Flanker,  2, Flank,      22, 0, 1, 2,  2),
                K(Armored,  1, Assault,    22, 0, 1, 3,  3),
            ],
        },
        new(WaveTheme.ShieldWall, "SHIELD WALL")
        {
            threat = "Riot shields walk in a line with Wardens behind them",
            counter = "Flank the line, throw explosives over it, never trade face to face",
            std = 0.55f, rsh = 0.15f, flk = 0.3f, rifles = 0.9f,
            kit =
            [
                K(Bastion,  1, Assault,    22, 2, 2, 3,  1, elite: true),
                K(Armored,  1, Escort,     22, 0, 1, 3,  2),
                K(Heavy,    1, Assault,    38, 0, 1, 1, -1),
                K(Bastion,  1, Assault,    22, 0, 1, 3,  3),
                K(Rusher,   2, Rush,       22, 0, 1, 2,  0),
            ],
        },
        new(WaveTheme.GasAttack, "GAS ATTACK")
        {
            threat = "Gas grenadiers lob canisters on anyone who stays put; Stalkers wait for you to move",
            counter = "Keep moving, leave the cloud early, shoot the grenadier at the hiss",
            std = 0.6f, flk = 0.4f, rifles = 0.9f,
            kit =
            [
                K(Censer,   1, Assault,    22, 2, 4, 7,  0),
                K(Shroud,   1, Assault,    22, 0, 1, 3,  2),
                K(Flanker,  2, Flank,      22, 0, 1, 3,  1),
                K(Flanker,  1, Flank,      22, 0, 1, 4,  3, elite: true),
            ],
        },
        new(WaveTheme.AirRaid, "AIR RAID")
        {
            threat = "Gunships strafe, drone packs dive, bombers drop frags on campers",
            counter = "Rockets / LMG on the gunships, a roof for the bombers, sidestep the dives",
            std = 0.8f, flk = 0.2f,
            kit =
            [
                K(Kite,     1, Assault,    22, 1, 1, 3,  0),
                K(Hornet,   4, Assault,    22, 0, 1, 3,  1),
                Bomber(                            0, 1, 2,  2),
                K(Marksman, 1, Overwatch,  22, 0, 1, 2,  3),
                K(Armored,  1, Assault,    22, 0, 1, 2,  2),
            ],
        },
        new(WaveTheme.Stealth, "STEALTH")
        {
            threat = "Stalkers flank from three sides under smoke; a jammer kills your radar",
            counter = "Check flanks, hold a corner, hunt the jammer when the minimap goes to static",
            std = 0.5f, flk = 0.5f, rifles = 0.5f, climaxDirections = 3, scale = 0.7f, noGunship = true, noWardens = true,
            kit =
            [
                K(Flanker,  2, Flank,      22, 2, 3, 6,  0),
                K(Shroud,   1, Assault,    22, 0, 1, 3,  1),
                K(Jammer,   1, Flank,      41, 0, 1, 1,  2),
                K(Flanker,  1, Flank,      22, 0, 2, 6,  3, elite: true),
            ],
        },
        new(WaveTheme.HeavyArmour, "HEAVY ARMOUR")
        {
            threat = "Announced Bulwarks (launcher, then the minigun Sentinel) behind Wardens",
            counter = "Rockets from the crate, keep moving away from the minigun",
            std = 0.8f, rsh = 0.2f, rifles = 0.9f, aliveDelta = -1, gap = 7.5f,
            kit =
            [
                K(Heavy,    1, Assault,    22, 1, 1, 1, -1, variant: Explosive),
                K(Armored,  1, Assault,    22, 1, 2, 3,  1),
                K(Heavy,    1, Assault,    22, 0, 1, 1, -1),
                Single(K(Heavy,    1, Assault,    56, 1, 1, 1, -1, elite: true)),
            ],
        },
        new(WaveTheme.DogHunt, "DOG HUNT")
        {
            threat = "Hound packs lunge from every gate, bomb dogs blow beside you",
            counter = "High ground, sidestep the crouch-lunge, shotgun the pack, drop bomb dogs early",
            std = 0.7f, flk = 0.3f, rifles = 0.8f, modifier = WaveModifier.Pack,
            kit =
            [
                K(Hound,    3, Rush,       22, 2, 3, 4,  0),
                K(Hound,    2, Rush,       22, 0, 1, 3,  2, variant: Bomb),
                K(Flanker,  1, Flank,      22, 0, 1, 2,  1),
                K(Flanker,  1, Flank,      22, 0, 1, 4,  3, elite: true),
                K(Armored,  1, Assault,    22, 0, 1, 2,  2),
            ],
        },
        new(WaveTheme.Horde, "THE HORDE")
        {
            threat = "Wave after wave of light troops, a medic keeping them up",
            counter = "Hold one line together, LMG and grenades, kill the medic",
            std = 0.75f, rsh = 0.1f, flk = 0.15f, rifles = 1.5f, aliveDelta = 1, gap = 6f, interval = 0.4f, bodyCapExtra = 6, modifier = WaveModifier.Swarm, scale = 1.15f, noWardens = true,
            kit =
            [
                K(Rusher,   3, Rush,       22, 1, 2, 3,  1),
                K(Medic,    1, Assault,    44, 1, 1, 2,  2),
                K(Hornet,   3, Rush,       22, 0, 1, 1,  3),
            ],
        },
        new(WaveTheme.Siege, "SIEGE")
        {
            threat = "A mortar team shells the open ground and your exits; sappers blow your sentries; a gunship spots",
            counter = "Find a roof or keep moving, shoot the charges, hunt the mortar pit",
            std = 0.8f, flk = 0.2f, mortarFrom = 31,
            kit =
            [
                K(Observer, 1, Overwatch,  22, 1, 2, 2,  0),
                K(Sapper,   1, Flank,      22, 1, 2, 4,  1),
                K(Kite,     1, Assault,    31, 0, 1, 1,  2),
                Bomber(                            0, 1, 1,  2),
                K(Armored,  1, Assault,    22, 0, 1, 3,  3),
                K(Marksman, 1, Overwatch,  22, 0, 1, 2,  2),
            ],
        },
        new(WaveTheme.Command, "COMMAND")
        {
            threat = "Officers: medics get the fallen up, squad leaders call air strikes on red smoke and a gunship",
            counter = "Kill the officers first, leave the red smoke or get under a roof",
            std = 0.7f, rsh = 0.15f, flk = 0.15f, rifles = 0.9f, heliFrom = 76,
            kit =
            [
                K(Leader,   1, Assault,    32, 1, 1, 2,  2),
                K(Medic,    1, Assault,    44, 1, 1, 2,  1),
                K(Kite,     1, Assault,    46, 0, 1, 1,  3),
                OwnOrderFrom(CommandEliteFrom, K(Standard, 1, Assault,    22, 1, 2, 5,  3, elite: true)),
                K(Armored,  1, Escort,     22, 0, 1, 3,  2),
                K(Marksman, 1, Overwatch,  22, 0, 1, 2,  0),
            ],
        },
        new(WaveTheme.Demolition, "DEMOLITION")
        {
            threat = "Sappers plant charges, mine layers block the routes, a launcher heavy shells cover",
            counter = "Shoot charges and mines at the beep, watch doorways, rockets on the launcher",
            std = 0.7f, rsh = 0.3f, rifles = 0.9f,
            kit =
            [
                K(Sapper,   1, Flank,      22, 2, 3, 5,  0),
                K(Sapper,   2, Flank,      22, 1, 1, 1,  1, variant: Mines),
                K(Hound,    2, Rush,       22, 0, 1, 3,  2, variant: Bomb),
                Bomber(                            0, 1, 1,  3),
                K(Heavy,    1, Assault,    33, 0, 1, 1, -1, variant: Explosive),
                K(Armored,  1, Assault,    22, 0, 1, 2,  3),
            ],
        },
        new(WaveTheme.NightRaid, "NIGHT RAID")
        {
            threat = "Low visibility: dogs and Stalkers come out of the fog, drones dive, smoke and flash",
            counter = "Stay together, short-range guns, listen for the pack, flash back",
            std = 0.5f, rsh = 0.2f, flk = 0.3f, rifles = 0.8f, modifier = WaveModifier.Haze, climaxDirections = 3, noGunship = true, noWardens = true,
            kit =
            [
                K(Hound,    3, Rush,       22, 1, 1, 3,  1),
                K(Flanker,  2, Flank,      22, 1, 2, 3,  0),
                K(Shroud,   1, Assault,    22, 0, 1, 2,  2),
                K(Hornet,   3, Rush,       30, 0, 1, 2,  3),
                K(Flanker,  1, Flank,      22, 0, 1, 4,  3, elite: true),
            ],
        },
        new(WaveTheme.CombinedArms, "COMBINED ARMS")
        {
            threat = "One of everything: shield, Warden, gunship, sapper, gas, spotter, bomb dogs (officers from 61)",
            counter = "Pick the priority target each push: everything you have learned",
            std = 0.6f, rsh = 0.2f, flk = 0.2f, heliFrom = 76,
            kit =
            [
                K(Armored,  1, Assault,    22, 1, 1, 2,  0),
                K(Bastion,  1, Assault,    22, 0, 1, 1,  1, elite: true),
                K(Kite,     1, Assault,    22, 0, 1, 1,  2),
                K(Sapper,   1, Flank,      22, 0, 1, 1,  1),
                K(Censer,   1, Assault,    22, 0, 1, 1,  2),
                K(Marksman, 1, Overwatch,  22, 0, 1, 1,  0),
                K(Hound,    2, Rush,       22, 0, 1, 1,  3, variant: Bomb),
                K(Shroud,   1, Assault,    22, 0, 1, 1,  3),
                K(Leader,   1, Assault,    61, 0, 1, 1,  2),
                K(Medic,    1, Assault,    61, 0, 1, 1,  1),
                K(Heavy,    1, Assault,    49, 0, 1, 1, -1),
            ],
        },
        new(WaveTheme.DroneSwarm, "DRONE SWARM")
        {
            threat = "Red kamikaze packs lock on and dive, blue bombers hover and drop frags",
            counter = "Shotgun / SMG the packs, let sentries shred them, a roof against bombers",
            std = 0.7f, flk = 0.3f, rifles = 0.45f, aliveDelta = 2, gap = 6f, bodyCapExtra = 4, scale = 0.6f, noGunship = true, noWardens = true,
            kit =
            [
                K(Hornet,   4, Rush,       22, 3, 3, 6,  0),
                Bomber(                            1, 1, 2,  2),
                K(Marksman, 1, Overwatch,  22, 0, 1, 1,  3),
                K(Standard, 1, Assault,    22, 0, 2, 4,  3, elite: true),
            ],
        },
    ];

    /// <summary>
    /// Takes its numbers in the order of the table's columns. From is the first wave in which the
    /// row can be bought, min the placements taken before anything optional, and max22 and max99
    /// the limits that MaxAt works from; Spend allows one placement even where that limit is lower.
    /// Push is the index, 0 to 3, where the first placement goes for the first theme, and later
    /// themes have it shifted by Bag.Place. A negative push sends the group to Heavies, where it
    /// gets an announced push with a guard, and at most one placement when themes share the wave.
    /// </summary>
    private static KitRow K(
        EnemyRole role, int count, SpawnTactic tactic, int from, int min, int max22, int max99, int push, bool elite = false, EnemyVariant variant = None) => new()
    {
        role = role, count = count, tactic = tactic, from = from, min = min, max22 = max22, max99 = max99, push = push, elite = elite, variant = variant,
    };

    /// <summary>
    /// A row of one drone, closed before BomberFrom however early the theme itself can come. Bag
    /// leaves bomber rows out of the hornet cap and takes their count without scaling, but they
    /// still use half a body each and count as damage. The variant is written with its type because
    /// the bare name would mean this method.
    /// </summary>
    private static KitRow Bomber(int min, int max22, int max99, int push) => K(Hornet, 1, Assault, BomberFrom, min, max22, max99, push, variant: EnemyVariant.Bomber);

    /// <summary>
    /// Returns a copy marked for waves with a single theme; Live turns it down as soon as a second
    /// theme is present, and its min then has no effect. In HEAVY ARMOUR this makes the elite heavy
    /// a must-have from wave 56 on when the theme is alone, next to the explosive one, while a
    /// shared wave never gets it from this row.
    /// </summary>
    private static KitRow Single(KitRow row) => row with { single = true };

    /// <summary>
    /// Returns a copy with a second, later threshold that counts only while OwnOrder() is true;
    /// elsewhere the row's own from decides alone. The elite soldiers of COMMAND thus come from
    /// wave 22 on, or from 36 where OwnOrder() holds. Build's lightCommand ends at the same wave,
    /// and until then it also lowers the damage goal to 0.9 and skips the leftover elites, the
    /// escort gunship and FillHp, so the two have to move together.
    /// </summary>
    private static KitRow OwnOrderFrom(int wave, KitRow row) => row with { fromOwnOrder = wave };
}
