namespace Quellor;

/// <summary>Asks the player before the game trusts another service that answers at a known address.</summary>
public static class ServiceQuestion
{
    public const string Title = "ANOTHER SERVICE ANSWERS";

    /// <summary>He has said yes. He may be somebody else there.</summary>
    public static Signal Agreed { get; } = new();

    /// <summary>Nothing goes there before he has said yes.</summary>
    public static bool IsOpen => RealServices.Identity is { HasChanged: true };

    /// <summary>As soon as he is free to answer.</summary>
    /// <param name="refused">He wants nothing to do with it.</param>
    /// <param name="page">Once he has left it, he isn't asked any more.</param>
    /// <returns>False when there is nothing to ask.</returns>
    public static bool Ask(Action again, Action? refused = null, MenuScreen? page = null)
    {
        if (!IsOpen) return false;
        ConfirmDialog.WhenFree(() =>
        {
            if (page is { Showing: false }) return;
            // He may have said yes to somebody else meanwhile.
            if (RealServices.Identity is { HasChanged: true } identity) Ask(identity, again, refused);
            else again();
        });
        return true;
    }

    private static void Ask(ServiceIdentity identity, Action again, Action? refused)
    {
        var machines = RealServices.Visited is null && CloudSync.Supported ? $"\n{CloudSync.OtherMachines}" : "";
        ConfirmDialog.Ask(Title, $"It isn't the one this machine knows at this address. Use it only if its owner has set it up again.{machines}", "USE IT", "NO", () =>
        {
            identity.AcceptChange();
            if (RealServices.Visited is null) Agreed.Raise();
            again();
        }, refused, danger: true);
    }
}
