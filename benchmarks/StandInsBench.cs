using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>Ten waves without one of the models, and again without the next: whoever takes its place plays its part, and no error is logged. <c>./bench stand-ins MortarPit</c> takes one away.</summary>
public sealed class StandInsBench : Bench
{
    /// <summary>By then everybody comes, the gunship too.</summary>
    private const int First = 41, Last = 50;

    private static readonly string[] Maps = ["Zirodidez", "Redline", "Emberloft", "Stillcrane"];

    /// <summary>What enemies leave, throw, carry and fire from in those waves, and what comes from the sky.</summary>
    private static readonly string[] Gear = ["EnemyMine", "SapperCharge", "MortarPit", "HeavyGun", "BossCharge", "BossBottle", "SiegeShell", "PlagueShell", "PlagueCan", "TowerShield", SupportArt.Crate];

    public override string Name => "stand-ins";

    public override bool MindsNobody => true;

    public override void Run(Report report)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        var models = Templates.All.Select(static model => model.Name).Where(static name => name.StartsWith("Enemy_", StringComparison.Ordinal) || name.StartsWith("Body_", StringComparison.Ordinal))
            .Concat([.. AircraftArt.Helicopters, AircraftArt.Hornet, AircraftArt.Bomber, AircraftArt.Rocket, .. Gear]).Distinct().Order(StringComparer.Ordinal).ToArray();
        if (Only is null) SideBySide.Run(report, Name, models);
        else if (Array.IndexOf(models, Only) is >= 0 and var i) Play(report, models[i], Maps[i % Maps.Length], i);
        else Console.WriteLine($"The models are: {string.Join(", ", models)}");
    }

    private static void Play(Report report, string model, string map, int seed)
    {
        var errors = new HashSet<string>();
        void Hear(LogLevel level, string text)
        {
            if (level == LogLevel.Error) errors.Add(text.Split('\n')[0]);
        }

        Log.Written += Hear;
        var climb = new SquadClimb(map, [CompanionKind.Wren, CompanionKind.Shield, CompanionKind.Engineer], hasPartner: false, First, Last);
        // A map that is loaded already holds its models.
        climb.Play(seed + 1, beforeLoading: () => Templates.Remove(model));
        Log.Written -= Hear;
        report.AtLeast($"without {model}: waves cleared on {map}", climb.Cleared, "", Last);
        report.AtMost($"without {model}: errors", errors.Count, "", 0);
        foreach (var error in errors) Console.WriteLine($"  {error}");
    }
}
