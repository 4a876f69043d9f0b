/*
 * Adds a saved run's RESUME button and the strip of later starts to the card, and wires the focus
 * between them, START and the rows. BuildSavedRuns creates both once; RefreshSavedRuns, called
 * from RefreshCard, shows or hides them for the focused map.
 */
namespace Quellor;

// What the card offers where a run waits, or later waves may be begun at.
public sealed partial class MapPage
{
    private UiButton _resume = null!;
    private CheckpointStrip _checkpoints = null!;

    private void BuildSavedRuns(UiRect card)
    {
        CheckpointUnlocks.BackfillOnce();
        var right = new Vector2(1f, 0f);
        // START's width and a gap of 16 put it 380 from the right edge.
        _resume = MenuKit.Button(card, "Resume", "RESUME", right, right, new Vector2(-24f - StartWidth - 16f, 24f), 360f, primary: true, () => MainMenu.RunSaveResume(_focused.id));
        _resume.Walk = UiWalk.Explicit;
        _checkpoints = CheckpointStrip.Create(card, Vector2.Zero, new Vector2(CardWidth, StripHeight));
        _checkpoints.Chosen.Listen(this, wave => MainMenu.StartNewRun(_focused.id, wave));
    }

    /// <summary>What the card offers beside a new run from wave 1, and how keys and pads get there.</summary>
    private void RefreshSavedRuns()
    {
        // Null for a locked map or in a lobby, where neither a saved run nor a checkpoint is
        // offered.
        var map = _focused.Unlocked && !_forLobby ? _focused : null;
        var run = RunSave.Peek(map?.id);
        _resume.Object.SetActive(run is not null);
        if (run is not null) MenuKit.LabelOf(_resume).Text = RunSaveRules.ResumeLabel(run.wavesCleared);
        _start.Object.Get<RaisedButton>()!.SetLook(run is null ? ButtonLook.Primary : ButtonLook.Secondary);
        _checkpoints.Show(map);

        var row = _mapRows.Find(other => other.Map == _focused)!.Button;
        // Up leads to the last row and down to the first, so the walk closes into a ring.
        var (above, below) = (_mapRows[^1].Button, _mapRows[0].Button);
        UiButton[] cards = _checkpoints.Shown ? [.. _checkpoints.Buttons] : [];
        foreach (var other in _mapRows) other.Button.Right = run is null ? _start : _resume;
        (_start.Left, _start.Up, _start.Down) = (run is null ? row : _resume, cards.Length > 0 ? cards[^1] : above, below);
        (_resume.Left, _resume.Right, _resume.Up, _resume.Down) = (row, _start, cards.Length > 0 ? cards[0] : above, below);
        // With a saved run, the left half leads down to RESUME: of 5 cards the first 2, the others
        // to START.
        for (var i = 0; i < cards.Length; i++)
        {
            (cards[i].Left, cards[i].Right) = (i > 0 ? cards[i - 1] : row, i + 1 < cards.Length ? cards[i + 1] : null);
            (cards[i].Up, cards[i].Down) = (above, run is not null && i < cards.Length / 2 ? _resume : _start);
        }
    }
}
