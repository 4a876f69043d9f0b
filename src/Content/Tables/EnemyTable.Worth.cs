/*
 * Sets what an enemy costs a wave and what it pays, on the rows in Types: price, budget, caps on
 * the living, rewards and the chance to leave a gun. FillWorth goes from the named roles to a loop
 * that gives bosses one common worth, and then to exceptions that overwrite parts of it, so the
 * order of these steps matters. The loop asks BossDefs about type.role, which must therefore be
 * set before this runs. Join hangs a slot on a role, and Build later writes the role into that
 * slot.
 */
using static Quellor.EnemyGroup;

namespace Quellor.Content;

// What they cost a wave, and what they pay. Bosses are all worth the same.
internal static partial class EnemyTable
{
    /// <summary>
    /// A cap no count of enemies can exceed. Don't do sums with it: adding one wraps round to a
    /// negative number in unchecked code.
    /// </summary>
    private const int Any = int.MaxValue;

    private static void FillWorth()
    {
        //                         worth   in themed waves: one, elite                   how many   alive   pays  head  leaves
        //   role              riflemen    weight      damage/s  health                  come       of one  kill  shot  its gun
        Worth(EnemyRole.Standard,   1f,   new(3.4f, 6.8f,  17f, 21f, 206f),               Ranks,       Any, Any,  40,  20, 1f);
        // The 165 is the budget's own figure for health and is not derived from the 80 in
        // FillBodies, so changing one leaves the other as it was. The elite weight of 13.8 is
        // twice the 6.9 of a plain one.
        Worth(EnemyRole.Rusher,     1f,   new(6.9f, 13.8f, 42f, 52f, 165f),               Ranks,       Any, Any,  45,  20, 1f);
        Worth(EnemyRole.Flanker,    1.4f, new(3.6f, 7.2f,  20f, 25f, 188f),               Ranks,       Any, Any,  55,  25, 1f);
        Worth(EnemyRole.Marksman,   2f,   new(3f,   6f,    14f, 14f, 188f),               Specialists, Any, Any,  75,  35, 1f);
        Worth(EnemyRole.Armored,    3.5f, new(8.8f, 8.8f,  20f, 20f, 436f),               Specialists, Any, Any, 120,  60, 0.3f);
        Worth(EnemyRole.Heavy,     14f,   new(50f,  100f,  30f, 37f, 1683f),              Heavies,     Any, Any, 500,   0, 0f);
        Worth(EnemyRole.Hornet,     0.5f, new(0.6f, 0.6f,  7f,  7f,  60f,   grows: false), Swarm,      Any, Any,  25,   0, 0f);
        Worth(EnemyRole.Sapper,     2.5f, new(3f,   3f,    6f,  6f,  188f),               Specialists, Any, Any,  90,  40, 1f);
        Worth(EnemyRole.Censer,     3f,   new(3.5f, 3.5f,  5f,  5f,  242f),               Specialists, Any, Any, 100,  50, 0f);
        // The first cap goes to mostAlive and the second to mostAliveCoop, so 3 Bastions may live
        // at once alone and 4 in coop.
        Worth(EnemyRole.Bastion,    4f,   new(8.8f, 16f,   20f, 23f, 444f),               Specialists, 3,   4,   110,  50, 0f);
        Worth(EnemyRole.Kite,      12f,   new(25f,  25f,   0f,  0f,  1725f, grows: false), Exact,      2,   2,   400,   0, 0f);
        Worth(EnemyRole.Hound,      0.8f, new(1.5f, 1.5f,  15f, 15f, 75f,   grows: false), Pack,       6,   8,    40,  10, 0f);
        Worth(EnemyRole.Observer,   3f,   new(5f,   5f,    4f,  4f,  154f),               Rare,        1,   2,    90,  45, 0f);
        Worth(EnemyRole.Shroud,     2.5f, new(10f,  10f,   42f, 42f, 239f),               Specialists, 2,   3,    85,  40, 1f);
        Worth(EnemyRole.Medic,      2.5f, new(3f,   3f,    4f,  4f,  154f),               Rare,        1,   2,    90,  40, 0f);
        Worth(EnemyRole.Jammer,     3f,   new(3f,   3f,    12f, 12f, 188f),               Rare,        1,   1,   100,  45, 0f);
        Worth(EnemyRole.Leader,     4f,   new(6f,   6f,    16f, 16f, 222f),               Rare,        1,   1,   130,  55, 0f);
        Worth(EnemyRole.MortarCrew, 3f,   new(4f,   4f,    0f,  0f,  171f),               Exact,       2,   2,   140,  50, 0f);
        Worth(EnemyRole.GunCrew,    6f,   new(15f,  15f,   20f, 20f, 300f),               Exact,       2,   2,   220,  60, 0f);
        // Worth changes fields of the rows and not the dictionary itself, so it may be called
        // while Types.Values is being walked. Rows from Own are not in Types yet and get nothing
        // from this loop.
        foreach (var type in Types.Values.Where(static type => BossDefs.IsBoss(type.role)))
            Worth(type.role, 14f, new(60f, 60f, 35f, 35f, 1500f, grows: false), Exact, 1, 1, 750, 0, 0f);
        // Has to follow the loop, which would otherwise put the common 35 back in place of 23. The
        // whole budget is replaced, so grows must be given again.
        Types[EnemyRole.GunTrio].budget = new(60f, 60f, 23f, 23f, 1500f, grows: false);
        (Types[EnemyRole.MacheteBerserker].killReward, Types[EnemyRole.MacheteBerserker].headshotBonus) = (750, 0);

        // Boss has already set shownScale to 1 for those it handles; the Machete Berserker goes
        // through Body instead and needs it here. The cast gives the list a type, without which
        // foreach could not walk it.
        foreach (var role in (ReadOnlySpan<EnemyRole>)[EnemyRole.Heavy, EnemyRole.Hornet, EnemyRole.Kite, EnemyRole.Hound, EnemyRole.MacheteBerserker]) Types[role].shownScale = 1f;
        (Types[EnemyRole.Armored].shownScale, Types[EnemyRole.Bastion].shownScale) = (1.0648148f, 1.0666667f);

        // These join waves without a theme only. All from 22 to 99 have one, so they bring nobody now: WaveThemes says when these four come.
        Join(EnemyRole.Medic,   new() { label = "medic",   fromWave = 44, push = 1, tactic = SpawnTactic.Assault, oneMorePerWaves = 40, maxCount = 2 });
        Join(EnemyRole.Jammer,  new() { label = "jammer",  fromWave = 41, push = 2, tactic = SpawnTactic.Flank, every = 2, maxCount = 1 });
        Join(EnemyRole.Leader,  new() { label = "leader",  fromWave = 32, push = 1, tactic = SpawnTactic.Assault, every = 3, maxCount = 1 });
        Join(EnemyRole.GunCrew, new() { label = "guncrew", fromWave = 70, toWave = 90, every = 20, push = -1, when = ClimbSlotWhen.MilestoneWaves, tactic = SpawnTactic.Escort, count = 2, maxCount = 2 });

        static void Worth(EnemyRole role, float cost, EnemyBudget budget, EnemyGroup group, int alone, int together, int kill, int headshot, float gun)
        {
            var type = Types[role];
            (type.cost, type.budget, type.group, type.mostAlive, type.mostAliveCoop) = (cost, budget, group, alone, together);
            (type.killReward, type.headshotBonus, type.dropChance) = (kill, headshot, gun);
        }

        // Replaces the list, so a second Join for the same role would drop the first slot. The
        // slot's own role stays unset until the last loop in Build.
        static void Join(EnemyRole role, LateSpecialSlot slot) => Types[role].joins = [slot];
    }
}
