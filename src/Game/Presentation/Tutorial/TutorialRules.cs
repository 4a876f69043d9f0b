using System.Globalization;

namespace Quellor;

/// <summary>The steps of the first lesson, in their order.</summary>
public enum TutStep : byte { C1Move, C2Look, C3Shoot, C3aAutoFire, C3bCash, C4Aim, C5Reload, C6Armory, C7Buy, C8Ready, Count }

/// <summary>Hints that come once, when they are of use.</summary>
public enum TutJit : byte { J1Grenade, J2Revive, J3Health, J3Armor, J4Equipment, J4Support, J5Reward, J6Swap, J7AutoFire }

public enum TutState { Pending, Done, Skipped }

/// <summary>What a new player is advised to buy first.</summary>
public enum TutSuggest : byte { None, Gun, Ammo }

/// <summary>A gun on the shelf, as the advice looks at it.</summary>
public readonly record struct TutGunOffer(int price, bool unlocked, bool owned, bool automatic, bool sidearm);

/// <summary>When the first lesson is given, and when each step of it is due. Times are seconds that the player could see it.</summary>
public static class TutorialRules
{
    /// <summary>Whoever has this rank needs no lesson; it ends with the break before this wave.</summary>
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
    private const string Furthest = "f";

    private static readonly string[] Tags = ["C1", "C2", "C3", "C3a", "C3b", "C4", "C5", "C6", "C7", "C8"];
    private static readonly string[] HintTags = ["J1", "J2", "J3h", "J3a", "J4e", "J4s", "J5", "J6", "J7"];

    public static bool Has(int set, int item) => (set & 1 << item) != 0;

    public static int With(int set, int item) => set | 1 << item;

    /// <param name="forced">The player has asked for it.</param>
    public static bool ShouldAutoRun(bool solo, TutState state, int rank, bool onFirstMap, int startWave, bool forced) =>
        solo && (forced || (state == TutState.Pending && rank < AutoRunBelowRank && onFirstMap && startWave <= LastWave));

    /// <summary>The first step that is left for a run that begins with this wave; Count for none.</summary>
    public static TutStep FirstPending(int steps, int startWave)
    {
        for (var step = TutStep.C1Move; step < TutStep.Count; step++)
            if (!Has(steps, (int)step) && startWave <= (step < TutStep.C6Armory ? 1 : LastWave)) return step;
        return TutStep.Count;
    }

    /// <summary>A break waits for its lesson, but not for ever.</summary>
    public static bool HoldsBreak(int wave, int steps, float heldFor) => wave switch
    {
        1 => heldFor < FirstHold && !(Has(steps, (int)TutStep.C1Move) && Has(steps, (int)TutStep.C2Look)),
        2 => heldFor < SecondHold && !Has(steps, (int)TutStep.C7Buy),
        _ => false,
    };

    public static bool ReloadMoment(int mag, int magSize, float sinceShot, bool reloading) =>
        reloading || (magSize > 0 && mag < magSize && mag <= magSize * ReloadShare && sinceShot >= ReloadQuiet);

    /// <summary>The squad leaves a new player the first shot.</summary>
    /// <param name="sinceSeen">Since he could see an enemy; negative before that.</param>
    public static bool WrenHolds(bool firstKill, float sinceSeen, float sinceWave) => !firstKill && sinceWave < SquadWaitsAtMost && sinceSeen < SquadWaits;

    /// <summary>How strongly a frame around something glows: three beats, then a steady light.</summary>
    public static float Halo(float shownFor) =>
        shownFor < 0f ? 0f : shownFor >= HaloBeats ? HaloSteady : 0.35f + 0.65f * (0.5f - 0.5f * MathF.Cos(MathF.Tau * shownFor));

    /// <summary>Two stand together where a grenade reaches them, but not its thrower.</summary>
    public static bool GrenadeCluster(ReadOnlySpan<(Vector3 Place, float Distance)> enemies)
    {
        for (var i = 0; i < enemies.Length; i++)
            for (var j = 0; j < i; j++)
                if (InBand(enemies[i].Distance) && InBand(enemies[j].Distance) && (enemies[i].Place - enemies[j].Place).Flat().Length() <= GrenadeGroup) return true;
        return false;

        static bool InBand(float distance) => distance is >= GrenadeNear and <= GrenadeFar;
    }

    /// <summary>Which chip comes first when several wait.</summary>
    public static int Priority(TutStep step) =>
        step switch { TutStep.C3bCash => 60, TutStep.C3aAutoFire => 55, TutStep.C3Shoot => 50, TutStep.C5Reload => 40, TutStep.C4Aim => 30, _ => 20 };

    /// <summary>The cheapest gun that fires by itself, if it can be paid; otherwise ammunition.</summary>
    /// <param name="index">Of the gun; -1 for none.</param>
    public static TutSuggest Suggest(IReadOnlyList<TutGunOffer> offers, int money, bool ammoBuyable, out int index)
    {
        index = -1;
        for (var i = 0; i < offers.Count; i++)
            if (offers[i] is { unlocked: true, owned: false, automatic: true, sidearm: false, price: >= 0 } && (index < 0 || offers[i].price < offers[index].price)) index = i;
        if (index >= 0 && offers[index].price <= money) return TutSuggest.Gun;
        index = -1;
        return ammoBuyable ? TutSuggest.Ammo : TutSuggest.None;
    }

    /// <summary>What logs and the kept times call a step.</summary>
    public static string Tag(TutStep step) => step < TutStep.Count ? Tags[(int)step] : "done";

    public static string Tag(TutJit hint) => HintTags[(int)hint];

    /// <summary>Adds how long a step took to a record such as "f=C2;C1=4.2;C2=6.0", which begins with the furthest step. The first time counts.</summary>
    public static string FunnelSet(string record, TutStep step, float seconds)
    {
        var entries = record.Split(';').Select(static entry => entry.Split('=', 2)).Where(static entry => entry.Length == 2 && entry[0].Length > 0).Select(static entry => (Key: entry[0], Value: entry[1])).ToList();
        var furthest = Array.IndexOf(Tags, entries.LastOrDefault(static entry => entry.Key == Furthest).Value);
        if (!entries.Exists(entry => entry.Key == Tag(step))) entries.Add((Tag(step), Math.Max(0f, seconds).ToString("0.0", CultureInfo.InvariantCulture)));
        if (furthest < (int)step)
        {
            entries.RemoveAll(static entry => entry.Key == Furthest);
            entries.Insert(0, (Furthest, Tag(step)));
        }

        return string.Join(';', entries.Select(static entry => $"{entry.Key}={entry.Value}"));
    }
}
