namespace Quellor;

// Several moments may want bars, colours and a flash at once. Each layer is written once a frame, with the strongest wish.
public sealed partial class CinematicDirector
{
    /// <summary>Of a sun; one that is weaker is the moon.</summary>
    private const float Daylight = 0.8f;

    private static readonly Color Blood = new(0.3f, 0f, 0f);

    /// <summary>How much colour his death takes out of the picture.</summary>
    private float _drain;

    private void Compose()
    {
        var (look, edge, bars, flash, noise) = (GradeLook.None, Color.Clear, CutActive ? CutLetterbox : 0f, 0f, 0f);
        if (_waveAt >= 0f)
        {
            var since = Now - _waveAt;
            bars = Math.Max(bars, CinematicMoments.WaveLetterbox(since));
            flash = CinematicMoments.WaveFlash(since);
            edge = CinematicMoments.WaveEdge(since);
            look = GradeLook.WaveHit(CinematicMoments.WaveGrade(since));
        }

        if (_killAt >= 0f)
        {
            var since = Now - _killAt;
            edge = Stronger(edge, Color.White.WithAlpha(CinematicMoments.KillEdge(since)));
            look = GradeLook.Strongest(look, GradeLook.Drain(0.85f * CinematicMoments.KillDrain(since)));
        }

        // Both light up the edges for a moment.
        if (GameSettings.AvoidsFlashes) edge = Color.Clear;
        if (_intro >= 0f)
        {
            (flash, noise) = (Math.Max(flash, MatchIntro.FlashAt(_intro)), MatchIntro.StaticAt(_intro));
            if (_jumpedAt >= 0f) noise = Math.Max(noise, 0.9f * (1f - Maths.Clamp01((_intro - _jumpedAt) / 0.3f)));
            if (IntroHasView) look = GradeLook.Satellite(MatchIntro.SatelliteWeight(_intro), IsNight);
        }

        if (_death == DeathMode.GameOver && _final.Active)
        {
            // For whoever lay dead already, colours are gone, and don't flash up before the film takes them.
            look = GradeLook.Strongest(look, GradeLook.Drain(_drain));
            (bars, edge, look) = (Math.Max(bars, _final.Letterbox), Stronger(edge, _final.Edge), GradeLook.Strongest(look, _final.Grade));
        }
        else if (_death != DeathMode.None)
        {
            _drain = _death == DeathMode.Spectate ? Maths.MoveTowards(_drain, 0.3f, 0.8f * Clock.SteadyDelta) : 0.9f * Maths.Rise(0f, 2.5f, _deathFor);
            look = GradeLook.Strongest(look, GradeLook.Drain(_drain));
        }

        if (_revivedAt >= 0f)
        {
            flash = Math.Max(flash, 0.6f * (1f - (Now - _revivedAt) / ReviveFlash));
            if (Now - _revivedAt > ReviveFlash) _revivedAt = -1f;
        }

        if (_down > 0f) edge = Stronger(edge, Blood.WithAlpha(_down * (0.22f + 0.3f * _pulse)));
        PointAtArrival();
        _overlay.Letterbox(bars);
        _overlay.Edge(edge);
        // Whoever wants no flashes gets none.
        var calm = FxQuality.BlastScreenFx ? 1f : 0f;
        _overlay.Flash(flash * calm);
        _overlay.Static(noise * calm);
        var follows = _death == DeathMode.Spectate && !IsOver;
        // Whoever dies while his partner loads the map again has nobody to follow yet. With films off, no camera goes out to him.
        var lies = GameSettings.Cinematics == GameSettings.CinematicsOff && _death == DeathMode.None && _player.Live() is { health.IsDead: true };
        var waits = (lies || (_death == DeathMode.PullBack && _deathFor > StaysFor)) && !IsOver;
        _overlay.Spectating(follows ? _mate : null, away: (follows || waits) && !_mate.Exists() && GameSession.PartnerLoads, last: WaveDirector.I.Live() is { Extraction: not ExtractPhase.None });
        _grade.Apply(look);
    }

    private void PointAtArrival()
    {
        var place = _arrowPlace ?? (_arrowTarget.Live() is { IsActive: true } target ? target.ChestPoint + Vector3.UnitY * 0.8f : null);
        if (_arrowAt < 0 || ViewTaken || CutActive || IsCovered || place is not { } at || ViewCamera is not { } view || !_player.Exists()) _overlay.Arrow.Hide();
        else _overlay.Arrow.Show(view, at, CinematicMoments.ArrivalArrow((float)(Now - _arrowAt)), Vector3.Distance(_player.Transform.Position, _arrowTarget.Live()?.Transform.Position ?? at));
    }

    internal static bool IsNight => !Light.All.Exists(static light => light is { Kind: LightKind.Sun, Running: true, Intensity: >= Daylight });

    private static Color Stronger(Color one, Color other) => other.A > one.A ? other : one;
}
