namespace Quellor;

/// <summary>
/// What opens by itself over the first page of the menu: one after another, only while nothing else is in the way, and no more than
/// <see cref="MaxPerVisit"/> each time that the menu starts. The rest waits for another visit.
/// </summary>
public static class HubPopups
{
    public const int MaxPerVisit = 2;

    private static readonly List<(int Order, Func<bool> Due, Action Open, bool Must, Action? Prepare)> Added = [];

    /// <summary>In this visit.</summary>
    public static int Shown { get; private set; }

    /// <summary>A turn is kept for the saved run that the player may want to go on with.</summary>
    public static bool ContinueReserved { get; private set; }

    /// <summary>For each run of the program, when the code is loaded.</summary>
    /// <param name="order">Who comes first when several are due.</param>
    /// <param name="due">Asked about once a second.</param>
    /// <param name="open">Sees to it that it isn't due again at once.</param>
    /// <param name="must">It can't wait for another visit.</param>
    /// <param name="prepare">Makes what would hold up the menu as it opens; done behind the game's name.</param>
    public static void Add(int order, Func<bool> due, Action open, bool must = false, Action? prepare = null)
    {
        var at = Added.FindIndex(other => other.Order > order);
        Added.Insert(at < 0 ? Added.Count : at, (order, due, open, must, prepare));
    }

    /// <summary>For all that are due now.</summary>
    internal static void Prepare()
    {
        foreach (var popup in Added)
            if (popup.Prepare is { } prepare && popup.Due()) prepare();
    }

    public static void NewVisit(bool continueDue) => (Shown, ContinueReserved) = (0, continueDue);

    /// <summary>Asks for a turn, and counts it.</summary>
    public static bool TryTake()
    {
        if (!Allows(Shown, ContinueReserved)) return false;
        Shown++;
        return true;
    }

    public static void TakePriority() => Shown++;

    /// <summary>Whether there was a saved run to go on with is known now.</summary>
    public static void ContinueDone(bool offered)
    {
        ContinueReserved = false;
        if (offered) Shown++;
    }

    public static bool Allows(int shownSoFar, bool continueReserved) => shownSoFar < MaxPerVisit - (continueReserved ? 1 : 0);

    /// <summary>Opens the first that is due. Called only while the first page has the player's hands.</summary>
    internal static void OpenNext()
    {
        foreach (var (_, due, open, must, _) in Added)
        {
            if (!due()) continue;
            if (must) TakePriority();
            else if (!TryTake()) continue;
            open();
            return;
        }
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Added.Clear();
        NewVisit(continueDue: false);
    }
}
