namespace Quellor;

/// <summary>
/// The service's own boards and achievements, at the service that the player has chosen: what he has reached isn't told to whoever answers.
/// The identity behind them is a passport that this machine keeps.
/// </summary>
internal sealed class RealGames(ServiceCalls calls) : IGamesService
{
    private GamesPlayer? _player;

    public bool IsAvailable => calls.Place.IsConfirmed;

    /// <summary>At another service he is somebody else.</summary>
    public GamesPlayer? Player => _player is { } known && known.Id == calls.Player && calls.Address == calls.Place.Known ? known : null;

    public async Task<Answer<GamesPlayer>> SignIn(bool ask)
    {
        var account = await calls.Get<Account>("me");
        if (!account.Ok) return account.Error;
        return _player = new GamesPlayer(account.Value.Player, account.Value.Name);
    }

    public async Task<Answer<string>> AccountCode()
    {
        var signedIn = await calls.SignIn();
        if (signedIn != OnlineError.None) return signedIn;
        for (var again = false; ; again = true)
        {
            if (calls.Identity!.Passport.Split('.') is not [var id, var secret])
            {
                var made = await calls.Ask<Passport>(HttpMethod.Post, "passports", null);
                if (!made.Ok) return made.Error;
                (id, secret) = (made.Value.Id, made.Value.Secret);
                calls.Identity!.Passport = $"{id}.{secret}";
            }

            var code = await calls.Ask<PassportCode>(HttpMethod.Post, "passports/codes", new Passport(id, secret));
            if (code.Ok) return code.Value.Code;
            // Another machine of the player has got a newer one since, which replaced it.
            if (code.Error != OnlineError.SignedOut || again) return code.Error;
            calls.Identity!.Passport = "";
        }
    }

    public Task<Answer<Done>> Send(string board, long score, TimeSpan age) =>
        IsAvailable ? calls.Put<Done>($"boards/{Uri.EscapeDataString(board)}", new NewScore(score, (long)age.TotalSeconds)) : None<Done>();

    public Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count) =>
        IsAvailable ? calls.Get<BoardPage>($"boards/{Uri.EscapeDataString(board)}?span={span}&around={(around ? "true" : "false")}&count={count}") : None<BoardPage>();

    public Task<Answer<Done>> Achieve(string achievement, int steps) =>
        IsAvailable ? calls.Put<Done>($"achievements/{Uri.EscapeDataString(achievement)}", new AchievementSteps(steps)) : None<Done>();

    private static Task<Answer<T>> None<T>() => Task.FromResult<Answer<T>>(OnlineError.NoService);
}
