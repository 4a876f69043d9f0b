using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Twenty waves on each map after the port, once against a player who holds and once against one who roams: nobody may get stuck anywhere.</summary>
public sealed class SiegeBench : Bench
{
    private const int Waves = 20;

    public override string Name => "siege";

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        foreach (var map in MapCatalog.All.Skip(1).Select(map => map.sceneName).Where(name => Scenes.IsDefined(name) && (Only is null || Only == name)))
        {
            var watch = new IdleWatch();
            var waves = Trial.Play<HoldingPlayer>(map, 3, Waves, prepare: Tough, eachSecond: watch.Look).Wave;
            waves += Trial.Play<RoamingPlayer>(map, 5, Waves, prepare: Tough, eachSecond: watch.Look).Wave;
            foreach (var finding in watch.Findings) Console.WriteLine($"{map}, idle: {finding}");
            report.AtLeast($"{map}, waves played", waves, "", 2 * Waves);
            report.AtMost($"{map}, soldiers who did nothing for 5 s", watch.Findings.Count, "", 0);
        }
    }

    private static void Tough(ScriptedPlayer hand) => hand.Object.Get<Health>()!.Invulnerable.Hold(hand.Object);
}
