namespace Quellor;

/// <summary>One player, signed in from the start. No other identity stands for him.</summary>
internal sealed class SimulatedAccounts(SimulatedWorld world, string player, SimulatedLine line) : IAccounts
{
    public string Player => line.IsSignedIn ? player : "";

    public string Device => ServiceIdentity.DeviceAt("simulated");

    public bool IsRemembered => line.IsSignedIn;

    public Signal SignedOut { get; } = new();

    public Task<Answer<Account>> SignIn() => line.Ask<Account>(() =>
    {
        line.IsSignedIn = true;
        return Now;
    }, ofAnybody: true);

    public Task<Answer<Account>> SignInWith(string code) => line.Ask<Account>(() => OnlineError.PlayerNotFound, ofAnybody: true);

    public Task<Answer<Account>> Link(string code) => line.Ask<Account>(() => OnlineError.PlayerNotFound);

    public Task<Answer<Account>> Read() => line.Ask<Account>(() => Now);

    public Task<Answer<Account>> Rename(string name) => line.Ask<Account>(() =>
    {
        return world.Rename(player, name);
    });

    public void SignOut()
    {
        if (!line.IsSignedIn) return;
        line.IsSignedIn = false;
        SignedOut.Raise();
    }

    public Task<Answer<Done>> Delete() => line.Ask<Done>(() =>
    {
        world.Forget(player);
        SignOut();
        return default(Done);
    });

    private Account Now => new(player, world.NameOf(player), "");
}
