/*
 * Turns the kits of a wave's themes into enemy groups, spread over four pushes and a separate list
 * of heavies, under limits on weight, bodies, damage, hounds and hornets. Build sets Room and
 * DpsRoom, buys fixed extras through Buy, then calls Spend for each theme with its order and its
 * share of the budget. Spend asks Live and Fits about a row before Buy places it. Place keeps the
 * running totals that the next Fits reads, so earlier purchases narrow what later themes can get.
 * Buy itself checks no limit.
 */
namespace Quellor;

// What the themes of a wave have bought so far, and how they buy.
public static partial class WaveThemes
{
    private const int MaxHornetsPerWave = 16;

    private sealed class Bag(int wave, bool noKite)
    {
        public const int Pushes = 4;

        private const int Passes = 8;

        /// <summary>Later maps get the kit of a later wave.</summary>
        private readonly int _kitWave = Math.Min(LastThemed, wave + 4 * MapDifficulty.SpecialLead);

        private float _dps;
        private int _hounds;
        private int _hornets;

        public List<GroupDef>[] Push { get; } = [[], [], [], []];

        /// <summary>Each gets an announced push of its own.</summary>
        public List<GroupDef> Heavies { get; } = [];

        public float Spent { get; private set; }

        public float Bodies { get; private set; }

        /// <summary>Bodies, and damage a second, that the kit may reach.</summary>
        public float Room { get; init; }

        public float DpsRoom { get; init; }

        public bool NoKite => noKite;

        /// <summary>
        /// Adds up the groups as they stand, with Scaled applied to each merged count, while _dps
        /// scales row by row; where scaling rounds, the two can differ. Build sizes the riflemen by
        /// this sum.
        /// </summary>
        public float PlacedDps => Push.Sum(groups => groups.Sum(group => Dps(group.role, group.elite) * Scaled(group.role, group.count)))
            + Heavies.Sum(group => Dps(group.role, group.elite) + GuardDps);

        public bool Has(EnemyRole role) => Array.Exists(Push, groups => groups.Exists(group => group.role == role));

        public void Buy(KitRow row, int pick = 0, int order = 0)
        {
            Place(row, pick, order);
            Spent += row.Cost;
        }

        /// <summary>A theme first brings what it can't do without, then goes round its kit until nothing more fits.</summary>
        public void Spend(ThemeDef theme, int order, int themes, float budget)
        {
            // Counts placements of a row, not enemies. The count also reaches Place as pick, which
            // moves repeats of a row to other pushes.
            var placed = new int[theme.kit.Length];
            void Take(int i)
            {
                Buy(theme.kit[i], placed[i]++, order);
                budget -= theme.kit[i].Cost;
            }

            for (var i = 0; i < placed.Length; i++)
            {
                var row = theme.kit[i];
                if (!Live(row, themes)) continue;
                // Must-haves ignore budget and room and stop only at the hound and hornet caps, so
                // budget can drop below zero here. A min of 3 means three placements for a lone
                // theme, but one when themes share the wave.
                var least = themes == 1 ? row.min : Math.Min(row.min, 1);
                while (placed[i] < least && Fits(row, atLeast: true)) Take(i);
            }

            var before = -1;
            // A pass tries each row once, so the budget spreads over the kit instead of draining
            // into its first row. Starting before at -1 lets the first pass run with nothing
            // placed; a pass that adds nothing ends the loop.
            for (var pass = 0; pass < Passes && budget > 0.5f && placed.Sum() is var now && now != before; pass++)
            {
                before = now;
                for (var i = 0; i < placed.Length; i++)
                {
                    var row = theme.kit[i];
                    // A row may overshoot a little: with 4 left, a cost of 4.75 still passes and
                    // leaves -0.75, which ends the loop after this pass.
                    if (!Live(row, themes) || placed[i] >= Math.Max(1, row.MaxAt(_kitWave)) || row.Cost > budget + 0.75f) continue;
                    if (row.push < 0 && themes > 1 && placed[i] > 0) continue;
                    if (Fits(row, atLeast: false)) Take(i);
                }
            }
        }

        private bool Live(KitRow row, int themes) => wave >= row.from && (row.fromOwnOrder < 1 || wave >= row.fromOwnOrder || !OwnOrder())
            && !(row.single && themes != 1) && !(row.role == EnemyRole.Kite && noKite);

        private bool Fits(KitRow row, bool atLeast)
        {
            if (row.role == EnemyRole.Hound && _hounds + Members(row) > MaxHoundsPerWave(wave)) return false;
            if (row is { role: EnemyRole.Hornet, Bomber: false } && _hornets + Members(row) > MaxHornetsPerWave) return false;
            return atLeast || (Bodies + BodiesOf(row) <= Room + 0.01f && _dps + Dps(row.role, row.elite) * Members(row) <= DpsRoom);
        }

        private void Place(KitRow row, int pick, int order)
        {
            Bodies += BodiesOf(row);
            _dps += Dps(row.role, row.elite) * Members(row) + (row.push < 0 ? GuardDps : 0f);
            if (row.role == EnemyRole.Hound) _hounds += Members(row);
            if (row is { role: EnemyRole.Hornet, Bomber: false }) _hornets += Members(row);
            if (row.push < 0)
            {
                Heavies.Add(row.Group());
                return;
            }

            // Later themes keep out of the first pushes, so that a wave unfolds.
            var first = Math.Min(order, 2);
            // Repeats step through the pushes open to this theme. For order 0, push 3 and pick 2
            // give (2 + 3) % 4 = 1; for order 2, push 3 and pick 0 give 2 + 3 % 2 = 3.
            var push = Push[first + (pick + row.push) % (Pushes - first)];
            // Hornets and hounds stay separate groups, one a placement; other rows join a group of
            // the same role, tactic, rank and variant in that push.
            var same = row.role is EnemyRole.Hornet or EnemyRole.Hound ? null
                : push.Find(group => group.role == row.role && group.tactic == row.tactic && group.elite == row.elite && group.variant == row.variant);
            if (same is null) push.Add(row.Group());
            else same.count += row.count;
        }

        private static int Members(KitRow row) => row.Bomber ? row.count : Scaled(row.role, row.count);

        private static float BodiesOf(KitRow row) => row.role switch
        {
            EnemyRole.Heavy or EnemyRole.Kite => 0f,
            EnemyRole.Hornet => Members(row) * 0.5f,
            _ => Members(row),
        };
    }

    /// <summary>Waves are weighed as they come to a lone player with a companion.</summary>
    private static int Scaled(EnemyRole role, int count) => SquadTuning.ScaleCount(SquadTuning.Solo, role, count);
}
