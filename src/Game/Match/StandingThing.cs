namespace Quellor;

/// <summary>
/// Something that stands about on every peer without being an object of the net: each has made its own from an announcement. Who joins
/// late hears of it from the host.
/// </summary>
public abstract class StandingThing : NetworkComponent
{
    protected override void OnCreated()
    {
        if (IsServer) GameSession.Newcomer.Listen(this, ShowTo);
    }

    /// <summary>Host: says to this client alone what stands here, and how long it has.</summary>
    protected abstract void ShowTo(ulong newcomer);
}
