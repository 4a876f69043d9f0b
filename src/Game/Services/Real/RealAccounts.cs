namespace Quellor;

internal sealed class RealAccounts(ServiceCalls calls, ServiceEvents events) : IAccounts
{
    public string Player => calls.Player;

    public string Device => calls.Identity?.Device ?? "";

    public bool IsRemembered => calls.Identity?.Secret.Length > 0;

    public Signal SignedOut { get; } = new();

    public async Task<Answer<Account>> SignIn() => await After(await calls.SignIn());

    public async Task<Answer<Account>> SignInWith(string code) => await After(await calls.SignInWith(code));

    public Task<Answer<Account>> Link(string code) => calls.Put<Account>("me/link", new Link(code));

    public Task<Answer<Account>> Read() => calls.Get<Account>("me");

    public Task<Answer<Account>> Rename(string name) => calls.Put<Account>("me/name", new NewName(name));

    public void SignOut()
    {
        calls.Identity?.ForgetPlayer();
        calls.SignOut();
        events.End();
        SignedOut.Raise();
    }

    public async Task<Answer<Done>> Delete()
    {
        var deleted = await calls.Delete("me");
        if (deleted.Ok) SignOut();
        return deleted;
    }

    private async Task<Answer<Account>> After(OnlineError signedIn)
    {
        if (signedIn != OnlineError.None) return signedIn;
        events.Begin();
        return await Read();
    }
}
