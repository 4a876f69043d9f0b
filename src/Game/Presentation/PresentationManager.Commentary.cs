namespace Quellor;

// What the commander makes of a wave, and the news of those who fall in it.
public sealed partial class PresentationManager
{
    /// <summary>Seconds before a wave in which it is spoken of.</summary>
    private const float BriefingAt = 5f;

    /// <summary>So many are hunted down with marks, after they had this long to come by themselves.</summary>
    private const int LastEnemies = 2;
    private const float MarkAfter = 10f;

    private const int Passing = 1, Telling = 2;

    private static readonly string[] WonLines =
        ["Area secure. Resupply while you can.", "That's the wave. Reload, restock, reset.", "Contacts neutralised. Next group is already forming up."];

    private readonly List<string> _places = new(3);
    private int _briefedWave = -1;

    /// <summary>Nobody has come in this wave yet. Whoever joins in the middle of one has missed that.</summary>
    private bool _firstPushDue;

    private float _tailTime;
    private bool _marksLast;

    /// <summary>On every peer: a line of news, and what is said about it.</summary>
    /// <param name="outdated">Whether it has become untrue before anybody could read it.</param>
    internal void OnCallout(string title, string sub, CalloutStyle style, Func<bool>? outdated = null)
    {
        Feed(title, sub, style, outdated);
        if (style == CalloutStyle.Boss && KillNews.IsKill(title)) _radio.Say(KillNews.Praise(title), Telling);
    }

    private void ForgetMatch() => (_briefedWave, _firstPushDue, _tailTime, _marksLast) = (-1, false, 0f, false);

    private void Feed(string title, string sub, CalloutStyle style, Func<bool>? outdated = null)
    {
        if (_hud.Exists()) _feed.Push(title, sub, style, outdated);
        RadioVoice.OnCallout(title);
    }

    /// <param name="director">Of the match that is on, or null.</param>
    private void Comment(WaveDirector? director)
    {
        if (director is { Phase: WavePhase.Intermission, IntermissionTimeLeft: > 0f and <= BriefingAt } && director.CurrentWave != _briefedWave)
        {
            _briefedWave = director.CurrentWave;
            _radio.Say(Briefings.For(director.CurrentWave, director.Modifier, director.EnemiesRemaining), Telling);
        }

        WatchLast(director);
    }

    private void CommentOn(WavePhase phase)
    {
        (_tailTime, _marksLast) = (0f, false);
        _firstPushDue = phase == WavePhase.Active;
        // Whoever is out needs no advice for the next wave.
        if (phase == WavePhase.WaveComplete && WaveDirector.I.Live() is not { Extracted: true }) _radio.Say(Dice.Effects.Pick(WonLines), Passing);
    }

    private void CommentOnPush(string directions, bool climax)
    {
        Landmarks.FromDirections(directions, _places);
        var isFirst = _firstPushDue;
        _firstPushDue = false;
        if (!isFirst)
        {
            if (climax) _radio.Say(_places.Count == 0 ? "This is their final push. Hold on." : $"This is their final push. Everything they have, from the {Landmarks.Join(_places)}.", Telling);
        }
        else if (_places.Count > 0)
        {
            _radio.Say(_places.Count == 1 ? $"Contact. Heaviest from the {_places[0]}." : $"Contacts at the {Landmarks.Join(_places)}. They're splitting us.", Passing);
        }
    }

    /// <summary>The last of a wave are named and marked when they don't come by themselves.</summary>
    private void WatchLast(WaveDirector? director)
    {
        if (director is not { Phase: WavePhase.Active, EnemiesRemaining: >= 1 and <= LastEnemies })
        {
            (_tailTime, _marksLast) = (0f, false);
            return;
        }

        _tailTime += Clock.Delta;
        if (_marksLast || _tailTime < MarkAfter) return;
        FindLast();
        if (_lastEnemies.Count == 0) return;
        _marksLast = true;
        TellLast(director.EnemiesRemaining);
    }

    /// <param name="left">One of them may still be on his way.</param>
    private void TellLast(int left)
    {
        var (alone, place) = (left == 1, Landmarks.Nearest(_lastEnemies[0].Transform.Position));
        Feed(alone ? "LAST ENEMY" : $"LAST {left} ENEMIES", place.ToUpperInvariant(), CalloutStyle.Alert, IsOver);
        // Nobody can mark anything while the display is jammed.
        if (SignalJamField.IsUp) return;
        _radio.Say($"{(alone ? "One hostile left" : "Two hostiles left")}{(place.Length > 0 ? ", near the " + place : "")}. {(alone ? "Marking it now." : "Marking them.")}", Telling, IsOver);

        bool IsOver() => WaveDirector.I.Live()?.EnemiesRemaining != left;
    }

    /// <summary>Host: tells everybody of a fallen enemy worth the words.</summary>
    private static void TellOf(EnemyAI enemy, DamageInfo hit)
    {
        if (enemy.Archetype is not { } type || hit.attackerTeam != Team.Players) return;
        if (KillNews.Of(type.role, WaveTitleCard.Name(enemy), enemy.BossMove?.BrothersStanding ?? 0) is var (title, style)) PresentationNet.Callout(title, NamedKiller(hit.attacker), style);
    }

    /// <summary>Who did it; null for a player who is the only one.</summary>
    private static Combatant? NamedKiller(SceneObject? killer) =>
        killer.Live()?.GetInParents<Combatant>() is { } body && (!body.isHuman || WaveDirector.I.Live() is { HumansConnected: >= 2 }) ? body : null;
}
