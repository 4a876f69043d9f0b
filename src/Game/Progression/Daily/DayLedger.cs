namespace Quellor;

/// <summary>
/// What comes once a day, or once a week, whatever the player does to his clock. A date pays once, and there are never more payments than dates since
/// the first one, as the clock that counts now says. Whoever turns his clock ahead borrows from his own days to come.
/// Dates are plain numbers, one up with each.
/// </summary>
public sealed class DayLedger
{
    /// <summary>Dates kept. More than that long ago nobody goes back.</summary>
    private const int Kept = 100;

    private const int LongestWait = 1000;

    /// <summary>0 before the first payment.</summary>
    public int first;

    /// <summary>A clock that said 2099 at the first payment is put right, and counting begins here until 2099 is reached.</summary>
    public int since;

    public int count;

    public List<int> paid = [];

    public bool Allows(int date) => date > 0 && !paid.Contains(date) && count < Entitled(date);

    /// <summary>How many dates later the next one pays. Those that a clock has borrowed while it stood ahead bring nothing more.</summary>
    /// <param name="pays">Where more has to be true of a date than that the ledger allows it.</param>
    public int Wait(int date, Func<int, bool>? pays = null)
    {
        pays ??= Allows;
        var wait = 1;
        while (wait < LongestWait && !pays(date + wait)) wait++;
        return wait;
    }

    /// <returns>False when this date brings nothing.</returns>
    public bool Take(int date)
    {
        Note(date);
        if (!Allows(date)) return false;
        if (count++ == 0) first = date;
        paid.Add(date);
        if (paid.Count > Kept) paid.RemoveAt(0);
        return true;
    }

    /// <summary>It was paid elsewhere. Of dates from before those that are kept, nobody knows.</summary>
    public bool Lacks(int date) => date > 0 && !paid.Contains(date) && (count <= paid.Count || date > paid.FirstOrDefault(int.MaxValue));

    /// <summary>Another ledger of the same player has paid it.</summary>
    public void Add(int date)
    {
        first = count++ == 0 ? date : Math.Min(first, date);
        paid.Add(date);
        paid.Sort();
        if (paid.Count > Kept) paid.RemoveAt(0);
    }

    /// <summary>More was taken than this date allows: the clock stood ahead.</summary>
    public bool Owes(int date) => count > Entitled(date);

    /// <summary>Tells the ledger what the date is, so that a first one far ahead doesn't stop everything until then.</summary>
    /// <returns>True when it has learned something.</returns>
    public bool Note(int date)
    {
        if (count == 0 || date <= 0 || date >= first || since > 0 && since <= date) return false;
        since = date;
        return true;
    }

    public void Repair()
    {
        paid ??= [];
        (first, since, count) = (Math.Max(0, first), Math.Max(0, since), Math.Max(0, count));
    }

    private int Entitled(int date) => count == 0 ? 1 : date >= first ? date - first + 1 : since > 0 ? Math.Max(0, date - since + 1) : 0;
}
