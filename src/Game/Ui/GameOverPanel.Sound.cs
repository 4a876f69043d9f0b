namespace Quellor;

/// <summary>The fight steps back behind the report, and its own music begins.</summary>
public sealed partial class GameOverPanel
{
    private void TickSound()
    {
        var up = Clock.RealTime - _t0 >= Beat;
        if (up && !AudioFocusPause.ReportUp)
        {
            if (_data.extracted) MenuMusic.PlayWin();
            else MenuMusic.PlayGameOver();
        }

        AudioFocusPause.ReportUp = up;
    }

    private void EndSound()
    {
        if (IsShown) AudioFocusPause.ReportUp = false;
    }
}
