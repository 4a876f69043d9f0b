using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Two players over a bad line: ten waves, after which both see the same world, and the guest has hit as well as over a perfect one. Its parts: waves; meets, in which they find one another without a code; friends, who play to the first boss and come back another day; storm, in which everything happens at once; cuts, with
/// one moment of them if one likes: <c>./bench coop cuts fight</c>.
/// </summary>
public sealed class CoopBench : Bench
{
    private const int Waves = 10, Matches = 3;
    private const float Delay = 0.12f, Jitter = 0.03f, Loss = 0.03f;

    /// <summary>Metres by which a place may differ on the way.</summary>
    private const float Near = 1f;

    public override string Name => "coop";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        var words = Only?.Split(' ') ?? [];
        if (words is [] or ["waves", ..]) PlayWaves(report);
        if (words is [] or ["meets", ..]) Await(() => CoopMeets.Run(report));
        if (words is [] or ["friends", ..]) Await(() => CoopFriends.Run(report));
        if (words is [] or ["cuts", ..]) Await(() => CoopCuts.Run(report, words.ElementAtOrDefault(1)));
        if (words is ["storm", ..]) CoopStorm.Run(report, Number(1, 7), Number(2, 40));

        // On another thread: what waits on this one goes on with the game's next frame, and after the waves there is none.
        static void Await(Func<Task> part) => Task.Run(part).GetAwaiter().GetResult();

        int Number(int word, int usual) => words.Length > word ? int.Parse(words[word], System.Globalization.CultureInfo.InvariantCulture) : usual;
    }

    private static void PlayWaves(Report report)
    {
        ContentRoot.AddGame();
        var errors = 0;
        Log.Written += (level, text) =>
        {
            if (level != LogLevel.Error) return;
            errors++;
            Console.WriteLine(text);
        };
        var good = Hits(report, "perfect line", 0f, 0f, 0f);
        var bad = Hits(report, "bad line", Delay, Jitter, Loss);
        report.Row("guest's hits over a perfect line", good, "of his shots");
        report.Row("guest's hits over a bad line", bad, "of his shots");
        report.AtLeast("of the hits over a perfect line", bad / good, "", 0.9);
        report.AtMost("errors of the host", errors, "", 0);
    }

    /// <returns>The share of the guest's shots that hit, in a few matches: in one of them it is also a matter of luck.</returns>
    private static double Hits(Report report, string line, float delay, float jitter, float loss)
    {
        var (fired, hit) = (0, 0);
        for (var match = 1; match <= Matches; match++)
        {
            var shots = Play(report, $"{line}, match {match}", match, delay, jitter, loss);
            (fired, hit) = (fired + shots.Fired, hit + shots.Hit);
        }

        report.Row($"{line}: shots of the guest", fired, "");
        return hit / (double)Math.Max(1, fired);
    }

    /// <returns>Of the guest's shots.</returns>
    private static (int Fired, int Hit) Play(Report report, string line, int seed, float delay, float jitter, float loss)
    {
        var climb = new SquadClimb(CoopPlayer.Map, companions: null, hasPartner: true, last: Waves);
        var (fired, hit, listens) = (0, 0, false);
        climb.Play(seed, () =>
        {
            if (!listens)
            {
                climb.Partner!.Spoil(delay, jitter, loss);
                Ballistics.ServerShotResolved.ListenAlways((owner, _, hits) =>
                {
                    if (GameSession.I!.players.Find(player => player != PlayerCombat.Local) is not { } guest || owner != guest.Object) return;
                    fired++;
                    hit += hits ? 1 : 0;
                });
            }

            listens = true;
            if (WaveDirector.I is not { Phase: WavePhase.Intermission } director || director.WavesCleared != Waves) return;
            // What was on its way arrives, and whoever walks stands still at some time.
            for (var tries = 4; tries > 0; tries--)
            {
                climb.StepFor(1.5f);
                if (Unlike(World(), climb.Partner!.Get(static () => World())) == 0) break;
            }

            Compare(report, line, World(), climb.Partner!.Get(static () => World()));
            director.ServerSetBreak(0f);
        });
        report.AtLeast($"{line}: waves cleared", climb.Cleared, "", Waves);
        report.AtMost($"{line}: errors of the guest", climb.PartnersErrors.Count, "", 0);
        foreach (var error in climb.PartnersErrors) Console.WriteLine($"  {error}");
        return (fired, hit);
    }

    /// <summary>All that both have to agree on: a line for each object, with its health and place, and what the match has come to.</summary>
    private static string[] World()
    {
        var lines = new List<string> { $"wave {WaveDirector.I!.CurrentWave} {WaveDirector.I.WavesCleared} {WaveDirector.I.Phase}" };
        foreach (var one in Scenes.FindAll<NetworkObject>())
        {
            if (!one.IsSpawned) continue;
            var (at, health) = (one.Transform.Position, one.Object.Get<Health>().Live());
            lines.Add(FormattableString.Invariant($"{one.ObjectId} {one.OwnerId} {health?.Current ?? 0f:0} {one.Object.Get<Wallet>().Live()?.Money ?? 0}|{at.X:0.00}|{at.Z:0.00}"));
        }

        return [.. lines.Order(StringComparer.Ordinal)];
    }

    private static void Compare(Report report, string line, string[] host, string[] guest)
    {
        report.AtMost($"{line}: things that aren't the same for both (of {host.Length})", Unlike(host, guest), "", 0);
        foreach (var one in Differing(host, guest)) Console.WriteLine($"  host: {one}   guest: {Array.Find(guest, seen => seen.Split(' ')[0] == one.Split(' ')[0])}");
    }

    /// <summary>What differs, and what only the guest still has.</summary>
    private static int Unlike(string[] host, string[] guest) => Differing(host, guest).Length + Math.Max(0, guest.Length - host.Length);

    private static string[] Differing(string[] host, string[] guest)
    {
        var other = guest.Select(static one => one.Split('|')).ToDictionary(static one => one[0]);
        return [.. host.Where(one => one.Split('|') is var said && (!other.TryGetValue(said[0], out var seen) || Apart(said, seen) > Near))];
    }

    private static float Apart(string[] one, string[] other) =>
        one.Length < 3 ? 0f : new Vector2(Number(one[1]) - Number(other[1]), Number(one[2]) - Number(other[2])).Length();

    private static float Number(string text) => float.Parse(text, System.Globalization.CultureInfo.InvariantCulture);
}
