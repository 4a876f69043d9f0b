namespace Quellor;

/// <summary>The fight steps back behind the report, and its own music begins.</summary>
public sealed partial class GameOverPanel
{
    private void BeginMusic()
    {
        if (_data.extracted) MenuMusic.PlayWin();
        else MenuMusic.PlayGameOver();
    }

    private void EndSound()
    {
        if (Showing) AudioFocusPause.ReportUp = false;
    }
}
