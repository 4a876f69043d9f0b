/*
 * Turns account requests into calls on the shared ServiceCalls and keeps the event connection in
 * step with them. A successful sign-in begins the events, and SignOutHere ends them before it
 * raises SignedOut. SignOut and DeleteAt both go through SignOutHere, but only SignOut first tells
 * the stored identity to forget the player.
 */
namespace Quellor;

internal sealed class RealAccounts(ServiceCalls calls, ServiceEvents events) : IAccounts
{
    public string Player => calls.Player;

    public string Device => calls.Identity?.Device ?? "";

    public Signal SignedOut { get; } = new();

    public async Task<Answer<Account>> SignIn()
    {
        var signedIn = await calls.SignIn();
        if (signedIn != OnlineError.None) return signedIn;
        events.Begin();
        return await calls.Get<Account>("me");
    }

    public async Task<Answer<Account>> SignInWith(string code)
    {
        // Kept before the call, since a successful one may put another player in its place.
        var before = calls.Player;
        var signedIn = await calls.SignInWith(code);
        if (signedIn != OnlineError.None) return signedIn;
        // Who asked for the old player's friends and rooms asks anew.
        if (before.Length > 0 && before != calls.Player) SignedOut.Raise();
        events.Begin();
        // The code is used up. A further call that failed would tell him that he isn't signed in.
        return new Account(calls.Player, "", "");
    }

    public Task<Answer<Account>> Link(string code) => calls.Put<Account>("me/link", new Link(code));

    public Task<Answer<Account>> Rename(string name) => calls.Put<Account>("me/name", new NewName(name));

    public void SignOut()
    {
        calls.Identity?.ForgetPlayer();
        SignOutHere();
    }

    public string[] KnownAt() => ServiceIdentity.KnownAt(calls.Seat);

    public async Task<Answer<Done>> DeleteAt(string address)
    {
        if (ServiceAddress.Parse(address) is not { } place) return OnlineError.BadRequest;
        // Only deleting at the address in use signs the player out; for any other address the
        // session here stays.
        if (place == calls.Address) SignOutHere();
        // Has its own calls for the same seat, disposed with the method, so the shared ones keep
        // their address.
        using var there = new ServiceCalls(new ServicePlace(place), calls.Seat);
        var forgotten = await there.Forget();
        return forgotten == OnlineError.None ? default(Done) : forgotten;
    }

    private void SignOutHere()
    {
        calls.SignOut();
        events.End();
        SignedOut.Raise();
    }
}
