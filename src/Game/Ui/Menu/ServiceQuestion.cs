namespace Quellor;

/// <summary>Asks the player before the game trusts another service that answers at a known address.</summary>
public static class ServiceQuestion
{
    /// <returns>False when there is nothing to ask.</returns>
    public static bool Ask(Action again)
    {
        if (RealServices.Identity is not { HasChanged: true } identity) return false;
        ConfirmDialog.Ask("ANOTHER SERVICE ANSWERS", "It isn't the one that this machine knows at this address. Use it only if its owner has set it up anew.", "USE IT", "NO", () =>
        {
            identity.AcceptChange();
            again();
        }, null, danger: true);
        return true;
    }
}
