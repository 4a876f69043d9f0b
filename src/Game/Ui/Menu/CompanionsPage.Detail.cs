namespace Quellor;

// Beside the figure: what he is good for, and what for he isn't.
public sealed partial class CompanionsPage
{
    private const float DetailWidth = 540f;

    private readonly List<BriefingBar> _bars = [];
    private UiRect _detail = null!;
    private float _toldAt;

    private void BuildDetail(UiRect columns)
    {
        _detail = columns.Column(0f, DetailWidth).Card();
        _detail.Object.Get<UiStack>()!.FitSelf = false;
        _detail.Grow = 1f;
    }

    /// <summary>All about the one who is shown.</summary>
    private void Tell()
    {
        _figure.Show(_shown);
        _toldAt = Clock.UnscaledTime;
        _bars.Clear();
        _detail.Transform.Find("Words")?.Object.DestroyNow();
        var words = _detail.Column(4f);
        words.Object.Name = "Words";
        MenuSkin.OneLine(words.Text(UiTheme.TypeRole.Caption, _shown.roleName, _shown.accent));
        words.Text(UiTheme.TypeRole.Page, _shown.displayName.ToUpperInvariant());
        foreach (var stat in CompanionBriefs.Stats(_shown)) _bars.Add(BriefingBar.Create(words, stat, isChange: false, narrow: true));
        Fact("THE JOB", _shown.job);
        Fact("WEAK SPOT", _shown.weakness);
        Fact("WEAPON AND REVIVE", $"{_shown.weaponLine}\n{CompanionBriefs.ReviveLine(_shown)}");
        if (PrestigeWeb.Local is { } build) Fact("PRESTIGE", PrestigeWebData.EffectLine(PrestigePath.Squad, build.Levels));
        GrowBars();

        void Fact(string name, string text)
        {
            if (text.Length == 0) return;
            words.Gap(12f);
            words.Text(UiTheme.TypeRole.Caption, name, UiTheme.Accent).FontSize = 17f;
            words.Text(UiTheme.TypeRole.Caption, text, UiTheme.TypeInk(UiTheme.TypeRole.Body));
        }
    }

    private void GrowBars()
    {
        foreach (var bar in _bars) bar.Grow(Clock.UnscaledTime - _toldAt);
    }

    private void TogglePreview() => _figure.TogglePreview();
}
