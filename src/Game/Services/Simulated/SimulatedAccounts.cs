/*
 * Signs one simulated player in and out and ties this machine to another account by code. Requests
 * go through the line's Ask, so they take effect only when the answer is due. The signed-in flag
 * and the joined player live on the line, where the other simulated services see them too.
 */
namespace Quellor;

/// <summary>One player, signed in from the start. No other identity stands for him.</summary>
internal sealed class SimulatedAccounts(SimulatedWorld world, string player, SimulatedLine line) : IAccounts
{
    public string Player => line.IsSignedIn ? Whom : "";

    public string Device => ServiceIdentity.DeviceAt("simulated");

    public Signal SignedOut { get; } = new();

    public Task<Answer<Account>> SignIn() => line.Ask<Account>(() =>
    {
        line.IsSignedIn = true;
        return Now;
    }, ofAnybody: true);

    /// <summary>
    /// Joined outlives SignOut, so a later plain SignIn comes back as the joined player.
    /// </summary>
    public Task<Answer<Account>> SignInWith(string code) => line.Ask<Account>(() =>
    {
        if (world.UseCode(code) is not { } joined) return OnlineError.PlayerNotFound;
        (line.Joined, line.IsSignedIn) = (joined, true);
        return Now;
    }, ofAnybody: true);

    /// <summary>
    /// Leaves line.Joined alone, so the account answered is still the current one.
    /// </summary>
    public Task<Answer<Account>> Link(string code) => line.Ask<Account>(() => world.UseCode(code) is null ? OnlineError.PlayerNotFound : Now);

    public Task<Answer<Account>> Rename(string name) => line.Ask<Account>(() => world.Rename(Whom, name));

    public void SignOut()
    {
        // SignedOut is raised once per sign-in; a second call does nothing.
        if (!line.IsSignedIn) return;
        line.IsSignedIn = false;
        SignedOut.Raise();
    }

    public Task<Answer<Done>> DeleteAt(string address) => line.Ask<Done>(() =>
    {
        world.Forget(Whom);
        SignOut();
        return default(Done);
    });

    public string[] KnownAt() => line.IsSignedIn ? ["simulated"] : [];

    private string Whom => line.Joined ?? player;

    private Account Now => new(Whom, world.NameOf(Whom), "");
}
