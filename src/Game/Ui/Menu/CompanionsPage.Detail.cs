namespace Quellor;

// Beside the figure: what he is good for, and what for he isn't.
public sealed partial class CompanionsPage
{
    private const float DetailWidth = 540f, Inset = 22f, SmallestWords = 0.6f;

    private readonly List<BriefingBar> _bars = [];
    private UiRect _detail = null!, _words = null!, _stats = null!, _prestigeHead = null!;
    private LocText _role = null!, _name = null!, _job = null!, _weakness = null!, _kit = null!, _standing = null!, _prestige = null!, _against = null!;
    private float _toldAt;

    /// <summary>The room that the words have been fitted into; none after they have changed.</summary>
    private Vector2 _fitted;

    private void BuildDetail(UiRect columns)
    {
        // The large letters of phones take half of what the list leaves.
        _detail = columns.Column(0f, MenuKit.Compact ? 0f : DetailWidth).Card();
        _detail.Object.Get<UiStack>()!.FitSelf = false;
        _detail.Grow = 1f;
        var card = _words = _detail.Column(4f);
        _words.Place(new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Inset, -Inset), Vector2.Zero).Floats = true;
        _role = card.Text(UiTheme.TypeRole.Caption);
        MenuSkin.OneLine(_role);
        _name = card.Text(UiTheme.TypeRole.Page);
        _stats = card.Column(4f);
        _against = card.Text(UiTheme.TypeRole.Caption, $"VS {CompanionDefs.Wren.displayName.ToUpperInvariant()}", align: TextAlign.Right);
        (_job, _) = Fact("THE JOB");
        (_weakness, _) = Fact("WEAK SPOT");
        (_kit, _) = Fact("WEAPON AND REVIVE");
        (_standing, _) = Fact("STATUS");
        (_prestige, _prestigeHead) = Fact("PRESTIGE");

        (LocText Text, UiRect Whole) Fact(string name)
        {
            var fact = card.Column(4f);
            fact.Gap(8f);
            fact.Text(UiTheme.TypeRole.Caption, name, UiTheme.Accent).FontSize = UiTheme.Readable(17);
            return (fact.Text(UiTheme.TypeRole.Caption, ink: UiTheme.TypeInk(UiTheme.TypeRole.Body)), fact);
        }
    }

    /// <summary>All about the one who is shown.</summary>
    private void Tell()
    {
        (_toldAt, _fitted) = (Clock.UnscaledTime, Vector2.Zero);
        (_role.Text, _role.Color, _name.Text) = (_shown.roleName, _shown.accent, _shown.displayName.ToUpperInvariant());
        (_job.Text, _weakness.Text, _kit.Text) = (_shown.job, _shown.weakness, $"{_shown.weaponLine}\n{CompanionBriefs.ReviveLine(_shown)}");
        _standing.Text = CompanionRules.IsUnlocked(_shown, rank: 1) ? "STARTER" : CompanionRoster.IsUnlocked(_shown) ? "UNLOCKED" : CompanionRules.LockTag(_shown, Profile.Rank);
        _prestige.Text = PrestigeWeb.Local is { } build ? PrestigeWebData.EffectLine(PrestigePath.Squad, build.Levels) : "";
        _prestigeHead.Object.SetActive(_prestige.Text.Length > 0);
        foreach (var bar in _bars) bar.Object.DestroyNow();
        _bars.Clear();
        foreach (var stat in CompanionBriefs.Stats(_shown)) _bars.Add(BriefingBar.Create(_stats, stat, isChange: false, narrow: true));
        // Nobody is measured against himself.
        _against.Object.SetActive(_shown != CompanionDefs.Wren);
        GrowBars();
    }

    /// <summary>In some languages and on small phones there is more to say than there is room for. Smaller letters have longer lines.</summary>
    private void FitWords()
    {
        var room = _detail.Size - new Vector2(2f * Inset);
        if (room == _fitted) return;
        _fitted = room;
        for (var scale = 1f; scale >= SmallestWords; scale -= 0.04f)
        {
            (_words.SizeDelta, _words.Scale) = (new Vector2(room.X / scale, 0f), new Vector2(scale));
            if (_words.Height * scale <= room.Y) return;
        }
    }

    private void GrowBars()
    {
        foreach (var bar in _bars) bar.Grow(Clock.UnscaledTime - _toldAt);
    }
}
