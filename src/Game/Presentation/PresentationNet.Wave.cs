namespace Quellor;

// Challenges and boxes with armour: what the host announces, and what players ask it for.
public sealed partial class PresentationNet
{
    private static readonly Announcement<(int slot, ChallengeKind kind, ChallengeState state, RunTotal progress, RunTotal goal, RunTotal reward)> ChallengeChanged =
        new(SendTo.Everyone, static it => PresentationManager.I?.OnChallenge(new ChallengeUpdate(it.slot, it.kind, it.state, it.progress, it.goal, it.reward)));

    private static readonly Announcement<(int id, Vector3 at)> BoxDropped = new(SendTo.Everyone, static it => PickupVisuals.Local?.Spawn(it.id, it.at));

    private static readonly Announcement<(int id, ulong taker)> BoxGone = new(SendTo.Everyone, static it => PickupVisuals.Local?.Remove(it.id, it.taker));

    private static readonly Announcement<int> BoxClaim = new(SendTo.Host, static id => PickupServer.Claim(id, RemoteCall.Caller));

    /// <param name="only">The one client that has to hear it.</param>
    public static void Challenge(in ChallengeUpdate now, ulong? only = null) =>
        ChallengeChanged.Send((now.slot, now.kind, now.state, now.progress, now.goal, now.reward), only);

    /// <inheritdoc cref="Challenge"/>
    public static void PickupSpawned(in PickupServer.Box box, ulong? only = null) => BoxDropped.Send((box.Id, box.Position), only);

    /// <param name="taker">Whose it is, or <see cref="PickupServer.NoTaker"/>.</param>
    public static void PickupRemoved(int id, ulong taker) => BoxGone.Send((id, taker));

    public static void Claim(int id) => BoxClaim.Send(id);
}
