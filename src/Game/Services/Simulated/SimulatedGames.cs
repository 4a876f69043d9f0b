/*
 * Keeps one player's scores and achievements in the shared world, each call running when the line
 * delivers it. BoardRules checks scores and steps before they are stored, and what it doesn't
 * believe comes back as BadRequest.
 */
namespace Quellor;

internal sealed class SimulatedGames(SimulatedWorld world, string player, SimulatedLine line) : IGamesService
{
    public bool IsAvailable => true;

    public GamesPlayer? Player { get; private set; }

    /// <summary>
    /// Player is set when the call arrives, even if the line then loses the answer.
    /// </summary>
    public Task<Answer<GamesPlayer>> SignIn(bool ask) => line.Ask<GamesPlayer>(() => Player = new GamesPlayer(player, world.NameOf(player)));

    public Task<Answer<string>> AccountCode() => line.Ask<string>(() => world.NewCode(line.Joined ?? player));

    public Task<Answer<Done>> Send(string board, long score, TimeSpan age) => line.Ask<Done>(() =>
    {
        if (!BoardRules.Believes(board, score)) return OnlineError.BadRequest;
        world.PutScore(player, board, score);
        return default(Done);
    });

    public Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count) => line.Ask<BoardPage>(() => world.ReadBoard(player, board, around, count));

    public Task<Answer<Done>> Achieve(string achievement, int steps) => line.Ask<Done>(() =>
    {
        if (!BoardRules.BelievesDeed(achievement, steps)) return OnlineError.BadRequest;
        // Progress never falls: 3 steps after 5 leave 5.
        world.Achievements[(player, achievement)] = Math.Max(steps, world.Achievements.GetValueOrDefault((player, achievement)));
        return default(Done);
    });
}
