using System.Globalization;

namespace Quellor;

/// <summary>
/// Money that days have brought. A match takes some of it along. Until the run that got it is saved, or has gone on without a save, a receipt is kept:
/// if the game breaks off before, the money comes back.
/// </summary>
public sealed class SupplyCash
{
    public const int PerMatch = 2500, Most = 1_000_000;

    public int cash;

    /// <summary>On its way into a run: how much, which run, and where that would be saved.</summary>
    public int taken;

    public ulong run;
    public string map = "";

    /// <summary>Counts payments. The last one's number is the receipt.</summary>
    public int receipt;

    /// <summary>Behind what the player has just taken.</summary>
    public string Use => cash > PerMatch ? " FOR NEXT MATCHES" : " FOR NEXT MATCH";

    public string Receipt => receipt.ToString(CultureInfo.InvariantCulture);

    public void Add(int amount) => cash = (int)Math.Clamp((long)cash + amount, 0, Most);

    /// <returns>What there is for this match.</returns>
    public int Take(ulong forRun, string onMap)
    {
        if (cash < 1) return 0;
        (taken, run, map) = (Math.Min(cash, PerMatch), forRun, onMap);
        cash -= taken;
        receipt++;
        return taken;
    }

    /// <summary>The run has it for good.</summary>
    public void Settle() => taken = 0;

    public void GiveBack()
    {
        Add(taken);
        taken = 0;
    }

    public void Repair() => (cash, taken, map) = (Math.Clamp(cash, 0, Most), Math.Clamp(taken, 0, PerMatch), map ?? "");
}

/// <summary>The receipt lies in the file of the run, beside the money.</summary>
public sealed class SupplyCashSection : IRunSaveSection
{
    public const string Key = "supply";

    public string SaveKey => Key;

    public string? CaptureRunState() => LiveRuz.D.supply is { taken: > 0 } supply ? supply.Receipt : null;

    public void RestoreRunState(string text) { }

    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void Install() => RunSave.Register(new SupplyCashSection());
}
