namespace Quellor;

/// <summary>The steps of the first lesson, in their order.</summary>
public enum TutStep : byte { Move, Look, Shoot, Cash, Aim, Reload, Armory, Buy, Ready, Count }

/// <summary>Hints that come once, when they are of use.</summary>
public enum TutJit : byte { Grenade, Revive, Health, Armor, Equipment, Support, Reward, Swap }

public enum TutState { Pending, Done, Skipped }

/// <summary>When the first lesson is given, and when each step of it is due. Times are seconds that the player could see it.</summary>
public static class TutorialRules
{
    /// <summary>Who has got this far needs no lesson.</summary>
    public const int AutoRunBelowRank = 3, LastWave = 2;

    /// <summary>So much is walking, and so much is looking around.</summary>
    public const float MoveMeters = 2.5f, LookDegrees = 120f;

    /// <summary>After this long a step counts as done, or its chip gives up.</summary>
    public const float MoveAutoDone = 20f, LookAutoDone = 20f, ShootAutoDone = 40f, ChipGone = 8f, TimedChip = 2f;

    public const float ShootRange = 45f;

    /// <summary>Seconds left of a break whose hold ends.</summary>
    public const float FirstBreakLeft = 5f, SecondBreakLeft = 15f;

    /// <summary>Metres.</summary>
    public const float GrenadeNear = 8f, GrenadeFar = 30f, GrenadeGroup = 6f;

    private const float FirstHold = 40f, SecondHold = 60f;
    private const float ReloadShare = 0.35f, ReloadQuiet = 0.6f;
    private const float SquadWaits = 15f, SquadWaitsAtMost = 60f;
    private const float HaloBeats = 3f, HaloSteady = 0.4f;

    public static bool Has(int set, int item) => (set & 1 << item) != 0;

    public static int With(int set, int item) => set | 1 << item;

    /// <param name="forced">The player has asked for it.</param>
    public static bool ShouldRun(bool solo, TutState state, int rank, bool onFirstMap, int startWave, bool forced) =>
        solo && (forced || (state == TutState.Pending && rank < AutoRunBelowRank && onFirstMap && startWave <= LastWave));

    /// <summary>The first step that is left for a run that begins with this wave; Count for none.</summary>
    public static TutStep FirstPending(int steps, int startWave)
    {
        for (var step = TutStep.Move; step < TutStep.Count; step++)
            if (!Has(steps, (int)step) && startWave <= (step < TutStep.Armory ? 1 : LastWave)) return step;
        return TutStep.Count;
    }

    /// <summary>A break waits for its lesson, but not for ever.</summary>
    public static bool HoldsBreak(int wave, int steps, float heldFor) => wave switch
    {
        1 => heldFor < FirstHold && !(Has(steps, (int)TutStep.Move) && Has(steps, (int)TutStep.Look)),
        2 => heldFor < SecondHold && !Has(steps, (int)TutStep.Buy),
        _ => false,
    };

    public static bool ReloadMoment(int mag, int magSize, float sinceShot, bool reloading) =>
        reloading || (magSize > 0 && mag < magSize && mag <= magSize * ReloadShare && sinceShot >= ReloadQuiet);

    /// <summary>The squad leaves a new player the first shot.</summary>
    /// <param name="sinceSeen">Since he could see an enemy; negative before that.</param>
    public static bool SquadHoldsFire(bool firstKill, float sinceSeen, float sinceWave) => !firstKill && sinceWave < SquadWaitsAtMost && sinceSeen < SquadWaits;

    /// <summary>How strongly a frame around something glows: three beats, then a steady light.</summary>
    public static float Halo(float shownFor) =>
        shownFor < 0f ? 0f : shownFor >= HaloBeats ? HaloSteady : 0.35f + 0.65f * (0.5f - 0.5f * MathF.Cos(MathF.Tau * shownFor));

    /// <summary>Two stand together where a grenade reaches them, but not its thrower.</summary>
    public static bool WorthGrenade(ReadOnlySpan<(Vector3 Place, float Distance)> enemies)
    {
        for (var i = 0; i < enemies.Length; i++)
            for (var j = 0; j < i; j++)
                if (InBand(enemies[i].Distance) && InBand(enemies[j].Distance) && (enemies[i].Place - enemies[j].Place).Flat().Length() <= GrenadeGroup) return true;
        return false;

        static bool InBand(float distance) => distance is >= GrenadeNear and <= GrenadeFar;
    }

    /// <summary>Which chip comes first when several wait.</summary>
    public static int Priority(TutStep step) => step switch { TutStep.Cash => 60, TutStep.Shoot => 50, TutStep.Reload => 40, TutStep.Aim => 30, _ => 20 };
}
