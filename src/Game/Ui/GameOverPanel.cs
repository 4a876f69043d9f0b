namespace Quellor;

/// <summary>The report at the end of a run.</summary>
[Pending("End-of-run report")]
public sealed partial class GameOverPanel : Component
{
    public enum Choice { None, PlayAgain, Leave, ChangeMap }

    public static GameOverPanel Create(Transform parent) => new SceneObject("GameOverPanel", parent).Add<GameOverPanel>();

    /// <param name="host">May play again and change the map.</param>
    public void Show(RunSummary? summary, bool host, bool skipBeat, bool pad) { }

    /// <summary>Called each frame. Answers once with what the player chose.</summary>
    public Choice Tick(bool confirm, bool cancel) => confirm ? Choice.PlayAgain : cancel ? Choice.Leave : Choice.None;
}
