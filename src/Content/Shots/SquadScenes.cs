namespace Quellor.Content;

/// <summary>The little scenes on the squad's pages, as they lie on a dark page and on a light one.</summary>
public sealed class SquadScenes : Shot
{
    public override string Name => "squad-scenes";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    private static UiRect Place(UiRect parent, float x, float width)
    {
        var place = parent.AddChild("Place");
        place.Place(Vector2.Zero, Vector2.Zero, new Vector2(x, 140f), new Vector2(width, 800f));
        return place;
    }

    public override IEnumerable<string> Play()
    {
        var canvas = Canvas.Create("Page", 0);
        MenuKit.FillImage("Back", canvas.Rect, Color.Hex("#14171b"));
        var stage = CineStage.Create(Place(canvas.Rect, 0f, 640f));
        stage.Watch(new Vector3(0f, 1.2f, -5.6f), new Vector3(0f, 0.94f, 0f), 24f);
        stage.Ground(Vector3.Zero, new Vector2(2.6f, 1.9f));
        CineFigure.Companion(stage, CompanionKind.Wren).Stand(Vector3.Zero, 165f);
        var lobby = LobbyStage.Create(Place(canvas.Rect, 660f, 1260f), LobbyStage.Layout.Pair);
        lobby.Set(LobbyStage.You, new(Present: true, Outfit: OutfitDefs.Standard, Gun: EnemyLoadout.W("Kestrel")));
        lobby.Set(LobbyStage.YourCompanion, new(Present: true, Companion: CompanionKind.Shield));
        lobby.Set(LobbyStage.Partner, new(Present: true, Outfit: OutfitDefs.Founder, Gun: EnemyLoadout.W("Kestrel"), Ready: true));
        lobby.Set(LobbyStage.PartnerCompanion, new(Present: true, Companion: CompanionKind.Harrier));
        Run(4f);
        yield return "figures";
    }
}
