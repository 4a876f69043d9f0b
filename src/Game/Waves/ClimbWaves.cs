/*
 * Builds the waves of the climb and the milestones, with Build choosing between Climb, Milestone
 * and Final. The three follow one order: gather the pushes, add the late specials, cap the bodies,
 * turn a share into elites, then wrap and pace the wave. Additions come before the cap so that
 * they count towards it, and elites come after it so that their share is taken from the numbers
 * that remain. The groups are changed in place along the way, so a build needs groups of its own.
 */
using static Quellor.EnemyRole;
using static Quellor.SpawnTactic;
using static Quellor.WaveDefinitions;

namespace Quellor;

/// <summary>Something that the climb adds to its waves.</summary>
public enum ClimbExtra : byte { Bulwark, RiotShield, Warden, Gunship }

/// <summary>From a wave on, waves of one pattern carry an extra; pattern -1 means all.</summary>
public readonly record struct ClimbMixStep(int fromWave, int shape, ClimbExtra extra);

/// <summary>The waves of the climb themselves.</summary>
public static partial class ClimbTuning
{
    private const int BodyCap = 30;
    private const int FinalBodyCap = 25;
    /// <summary>
    /// Climb waves reuse the patterns of waves 46 to 51, one full cycle of six.
    /// </summary>
    private const int FrozenCycleStart = 46;
    private const int Shapes = 6;

    /// <summary>
    /// A step starts at the first wave from fromWave on that has its shape, which may be later: the
    /// step at 64 wants shape 4 and first shows at wave 68.
    /// </summary>
    private static readonly ClimbMixStep[] MixSteps =
    [
        new(58, 0, ClimbExtra.Bulwark), new(64, 4, ClimbExtra.RiotShield), new(70, 2, ClimbExtra.Warden), new(76, 2, ClimbExtra.Bulwark),
        new(82, 1, ClimbExtra.Warden), new(88, 4, ClimbExtra.Gunship), new(94, 1, ClimbExtra.RiotShield),
    ];

    /// <summary>
    /// Does not ask Handles, so callers do that first. Waves past 100 get the final one as well.
    /// </summary>
    public static WaveDef Build(int wave) => wave >= FinalWave ? Final() : IsMilestone(wave) ? Milestone(wave) : Climb(wave);

    /// <summary>Which authored pattern the wave follows, 0 to 5.</summary>
    public static int Shape(int wave) => ((wave - 22) % Shapes + Shapes) % Shapes;

    /// <summary>
    /// Adds one for each step that has begun and fits the wave's shape, so two steps with the same
    /// extra and shape would give two. Wave 95 has shape 1 and gets one Warden and one RiotShield.
    /// </summary>
    public static int Extra(int wave, ClimbExtra extra)
    {
        var count = 0;
        foreach (var step in MixSteps)
            if (step.extra == extra && step.fromWave <= wave && (step.shape == -1 || step.shape == Shape(wave))) count++;
        return count;
    }

    private static WaveDef Climb(int wave)
    {
        // Wave 58 is 12 past 46, and 12 % 6 is 0, so it takes pattern 46, which has the same Shape
        // as 58.
        var template = Repeat(FrozenCycleStart + Math.Max(wave - FrozenCycleStart, 0) % Shapes);
        // Copies only the list. Its groups are still those of the template and are changed below,
        // so Repeat must hand out a fresh wave.
        var pushes = template.pushes.ToList();
        if (Extra(wave, ClimbExtra.RiotShield) is > 0 and var shields) AddGroup(pushes, 1, Riot(shields, Assault));
        if (Extra(wave, ClimbExtra.Warden) is > 0 and var wardens) AddGroup(pushes, -1, G(Armored, wardens, Assault));
        if (Extra(wave, ClimbExtra.Gunship) is > 0 and var gunships) AddGroup(pushes, -1, G(Kite, gunships, Assault));
        ApplySlots(pushes, wave, ClimbSlotWhen.NormalWaves);
        // Inserts whole pushes, so it follows the steps that pick a push by index; earlier it
        // would shift their targets.
        AddHeavyPushes(pushes, Extra(wave, ClimbExtra.Bulwark));
        CapBodies(pushes, BodyCap);
        MakeElites(pushes, EliteShare(wave));
        return Pace(W("CLIMB", template.modifier, template.maxAliveSolo, template.maxAliveCoop, template.gap, template.spawnInterval, [.. pushes]), wave);
    }

    private static WaveDef Milestone(int wave)
    {
        var slots = LateSpecials.Count(slot => slot.Active(wave, ClimbSlotWhen.MilestoneWaves));
        // Each active late special takes the place of one heavy, but one always stays for the
        // second push.
        var heavies = Math.Max(MilestoneHeavies(wave) - slots, 1);
        var gunships = MilestoneKites(wave);
        var elite = MilestoneEliteHeavy(wave) && heavies > 1;
        // What is left after the plain heavy and the elite one. Wave 90 without specials has 3
        // heavies: one plain, one elite, one explosive.
        var explosive = heavies - 1 - (elite ? 1 : 0);

        var third = new List<GroupDef>();
        if (gunships > 1) third.Add(G(Kite, 1, Assault));
        third.AddRange([Bomb(3), G(Sapper, 1, Flank), G(Standard, 2, Assault)]);
        if (wave >= 40) third.Add(G(Censer, 1, Assault));

        List<PushDef> pushes =
        [
            P(2, G(Kite, 1, Assault), G(Standard, 3, Assault), G(Rusher, 2, Rush)),
            HeavyPush(1, G(Heavy, 1, Assault), Riot(1, Escort), G(Standard, 2, Escort)),
            P(2, [.. third]),
        ];
        if (explosive >= 1) pushes.Add(HeavyPush(2, ExHeavy(explosive), G(Armored, 1, Escort), G(Standard, 2, Escort)));
        if (elite)
        {
            GroupDef[] guard = [G(Heavy, 1, Assault, elite: true), Riot(1, Escort)];
            pushes.Add(HeavyPush(1, gunships > 2 ? [.. guard, G(Kite, 1, Assault)] : guard));
        }

        // Repeats the conditions under which gunships were added above, and the climax takes the
        // rest. Wave 90 wants 4 and has placed 3, so one is left; a change to either side needs
        // the other changed too.
        var placed = 1 + (gunships > 1 ? 1 : 0) + (elite && gunships > 2 ? 1 : 0);
        GroupDef[] last =
        [
            G(Standard, 3, Assault), G(Rusher, 1, Rush), G(Flanker, 1, Flank), G(Armored, 1, Assault), G(Shroud, 1, Assault), G(Marksman, 1, Overwatch),
        ];
        pushes.Add(Climax(3, placed < gunships ? [.. last, G(Kite, gunships - placed, Assault)] : last));

        ApplySlots(pushes, wave, ClimbSlotWhen.MilestoneWaves);
        CapBodies(pushes, BodyCap);
        MakeElites(pushes, EliteShare(wave));
        // Gives alive caps of 14 and 17 at wave 30, rising to 17 and 20 from wave 60, just under
        // the ceilings that Pace enforces.
        var size = Math.Clamp(wave / 10, 3, 6);
        return Pace(W("MILESTONE", WaveModifier.Boss, size + 11, size + 14, 7f, 0.5f, [.. pushes]), wave);
    }

    private static WaveDef Final()
    {
        List<PushDef> pushes =
        [
            P(2, G(Kite, 1, Assault), G(Standard, 4, Assault), G(Rusher, 2, Rush), G(Flanker, 1, Flank)),
            HeavyPush(1, G(Heavy, 1, Assault), Riot(1, Escort), G(Standard, 2, Escort)),
            P(2, G(Kite, 1, Assault), Bomb(3), G(Sapper, 2, Flank), G(Censer, 1, Assault), G(Standard, 2, Assault)),
            HeavyPush(2, ExHeavy(2), G(Armored, 1, Escort), G(Standard, 2, Escort)),
            P(3, G(Standard, 3, Assault), G(Shroud, 1, Assault), G(Observer, 1, Overwatch), G(Marksman, 1, Overwatch), G(Hornet, 4, Assault)),
            Climax(3, G(Heavy, 1, Assault, elite: true), G(Kite, 1, Assault), G(Standard, 4, Assault), G(Rusher, 2, Rush), G(Armored, 1, Assault)),
        ];
        ApplySlots(pushes, FinalWave, ClimbSlotWhen.FinalWave);
        CapBodies(pushes, FinalBodyCap);
        // EliteShare would give the same at wave 100, as 0.04 + 0.0045 * 49 is 0.2605 and is cut
        // to 0.26.
        MakeElites(pushes, EliteShareCap);
        return Extraction(pushes);
    }

    /// <summary>
    /// Pace still tightens these values: 50 waves past the start, the gap of 6 becomes 5.25 and the
    /// interval of 0.45 becomes 0.405.
    /// </summary>
    private static WaveDef Extraction(List<PushDef> pushes) =>
        Pace(W("EXTRACTION", WaveModifier.Boss, MaxAliveSolo, MaxAliveCoop, 6f, 0.45f, [.. pushes]), FinalWave);
}
