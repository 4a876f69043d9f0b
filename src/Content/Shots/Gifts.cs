namespace Quellor.Content;

/// <summary>What the player is given, and where he sees it.</summary>
public sealed partial class Gifts : Shot
{
    public override string Name => "gifts";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        foreach (var picture in Invites()) yield return picture;
    }
}
