namespace Quellor;

/// <summary>The cover that somebody keeps free for himself while he runs there.</summary>
public sealed class CoverSeat
{
    [Live]
    public CoverPoint? Taken { get => field.Live(); private set; }

    public void Take(CoverPoint cover, Component who)
    {
        Leave(who);
        (Taken, cover.occupant) = (cover, who);
    }

    public void Leave(Component who)
    {
        if (Taken is { } cover && cover.occupant == who) cover.occupant = null;
        Taken = null;
    }
}
