namespace Quellor.Content;

/// <summary>Whom players take along and what they wear, on the pages where they choose it.</summary>
public sealed class Squad : Shot
{
    public override string Name => "squad";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        // One place, then two, then three.
        foreach (var (rank, who) in ((int, int)[])[(12, 1), (40, 3), (80, 5)])
        {
            Profile.AddXP(Math.Max(0, Profile.XpForRank(rank) - Profile.XP));
            var page = MenuScreen.Open<CompanionsPage>();
            Look(CompanionDefs.All[who]);
            yield return $"page-rank{rank}";
            if (rank == 40)
            {
                Look(CompanionDefs.Wren);
                InputDevices.Tap("key/enter");
                Run(0.6f);
                yield return "replace";
                InputDevices.Tap("key/escape");
                Run(0.4f);
            }

            page.Close();
        }

        MenuScreen.Open<CompanionPicker>();
        Run(0.6f);
        yield return "picker";
        MenuScreen.Top!.Close();
    }

    /// <summary>As keys do.</summary>
    private static void Look(CompanionDef who)
    {
        Run(0.4f);
        UiEvents.Select(Scenes.FindObject(who.displayName));
        Run(1.2f);
    }
}
