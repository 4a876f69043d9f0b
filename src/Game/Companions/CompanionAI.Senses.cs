/*
 * Keeps the list of enemies a companion knows of, from which SelectTarget picks. Perceive ages the
 * list, spends its looks first on the target, then on tracks seen before, then on other enemies,
 * and settles who counts as visible. CheckSight tests one enemy and opens a track for whoever is
 * seen or felt; HearComrades and HearHit open tracks without setting visible. Track objects are
 * reused, so they leave the list through Forget, which also clears the fields pointing at them.
 */
namespace Quellor;

// Who is out there: a few looks with every thought, and what he hears, feels and is told. A crowd costs no more than a few.
public sealed partial class CompanionAI
{
    private const int MostTracks = 40;

    /// <summary>Looks in one thought.</summary>
    private const int Looks = 6;

    /// <summary>
    /// The full angle in degrees, so 70 to either side of where he aims.
    /// </summary>
    private const float FieldOfView = 140f;

    /// <summary>Nearer than this he notices people behind him, and through a wall he feels them.</summary>
    private const float CloseAwareness = 6f, Feels = 4f;

    private const float HeadWithin = 40f, Remembers = 6f, StaysSeen = 0.3f, HearsHits = 25f, HearsOfWithin = 40f, FocusLasts = 25f;

    private readonly List<Track> _tracks = new(MostTracks);
    private readonly Stack<Track> _spare = new(MostTracks);
    /// <summary>
    /// _lookCount numbers the thoughts and is matched against checkedStamp; the cursors hold where
    /// a round of looks broke off, so the next goes on from there.
    /// </summary>
    private int _lookCount, _sightCursor, _seenCursor;

    /// <summary>Where he sees and shoots from.</summary>
    public Vector3 Eye
    {
        get
        {
            if (_prone) return Place + Transform.Forward * 0.3f + Vector3.UnitY * 0.38f;
            return Place + Vector3.UnitY * (_reviving ? 1.1f : IsCrouched ? 1f : 1.6f);
        }
    }

    private void Perceive()
    {
        _lookCount++;
        // Has to run before the first look: it copies visible into wasVisible, and CheckSight then
        // overwrites visible.
        ForgetOld();
        var eye = Eye;
        var left = Looks;
        if (_target is { } target) CheckSight(target.enemy, target, eye, ref left);
        var visited = 0;
        // Half the looks stay reserved for LookForOthers. A target in plain view takes 6 down to
        // 5, two more seen in full make it 3, and this round ends.
        for (; visited < _tracks.Count && left > Looks / 2; visited++)
        {
            var track = _tracks[(_seenCursor + visited) % _tracks.Count];
            if (track.wasVisible && track.checkedStamp != _lookCount) CheckSight(track.enemy, track, eye, ref left);
        }

        _seenCursor = _tracks.Count == 0 ? 0 : (_seenCursor + visited) % _tracks.Count;
        LookForOthers(eye, ref left);
        foreach (var track in _tracks)
        {
            // Whoever got no turn stays visible until 0.3 s after his last check, else a crowd
            // would flicker in and out of sight.
            if (track.checkedStamp != _lookCount) track.visible = track.wasVisible && Clock.Time - track.lastCheck < StaysSeen;
            if (track.visible) track.lastKnown = track.body.Transform.Position;
        }

        MindFocus();
    }

    private void LookForOthers(Vector3 eye, ref int left)
    {
        var enemies = EnemyAI.Alive;
        if (enemies.Count == 0) return;
        var visited = 0;
        for (; visited < enemies.Count && left > 0; visited++)
        {
            var enemy = enemies[(_sightCursor + visited) % enemies.Count];
            if (enemy.IsDead || !enemy.Combatant.Exists()) continue;
            var track = FindTrack(enemy);
            // An enemy without a track gives null here, which never equals the stamp, so he gets
            // his look too.
            if (track?.checkedStamp != _lookCount) CheckSight(enemy, track, eye, ref left);
        }

        _sightCursor = (_sightCursor + visited) % enemies.Count;
    }

    /// <summary>Looks for one enemy. What is too far, or behind him, costs no look.</summary>
    private void CheckSight(EnemyAI enemy, Track? track, Vector3 eye, ref int left)
    {
        var body = enemy.Combatant!;
        var way = body.ChestPoint - eye;
        var distance = way.Length();
        // Stamped before the early returns, so an enemy out of range or behind him is lost at
        // once, without the grace of StaysSeen.
        if (track is not null) (track.visible, track.checkedStamp, track.lastCheck) = (false, _lookCount, Clock.Time);
        if (distance > Def.sightRange || body.Hidden) return;
        // For whom he was told to shoot at he turns round.
        if (distance > CloseAwareness && Look.Angle(_aimDirection, way) > FieldOfView / 2f && enemy != _focus && !ListensFor(enemy)) return;
        left--;
        var whole = Combatant.CanSee(eye, body.ChestPoint);
        var head = !whole && distance < HeadWithin && left > -2 && Combatant.CanSee(eye, body.EyePoint);
        // A hidden chest costs a second look within 40 m. The last look can thus leave -1, which
        // is why callers test for more than 0.
        if (!whole && distance < HeadWithin) left--;
        if (whole || head)
        {
            track ??= Add(enemy);
            (track.headOnly, track.visible, track.lastSeen, track.lastKnown) = (head, true, Clock.Time, body.Transform.Position);
            (track.checkedStamp, track.lastCheck) = (_lookCount, Clock.Time);
            // SelectTarget ranks such a track far lower, as bullets would only meet the shield.
            track.onlyShield = !Def.launcher && HidesBehindShield(track) && !Combatant.CanSee(eye, BelowShield(body));
        }
        else if (distance < Feels)
        {
            // Felt but not seen: visible isn't set, so he may become _looksFor but not _target.
            track ??= Add(enemy);
            (track.lastHeard, track.lastKnown) = (Clock.Time, body.Transform.Position);
        }
    }

    private bool ListensFor(EnemyAI enemy)
    {
        foreach (var kit in _kits)
            if (kit.ListensFor(enemy)) return true;
        return false;
    }

    private Track? FindTrack(EnemyAI? enemy)
    {
        foreach (var track in _tracks)
            if (track.enemy == enemy) return track;
        return null;
    }

    private Track Add(EnemyAI enemy)
    {
        // When full, the track with the oldest news makes room.
        if (_tracks.Count >= MostTracks)
        {
            var oldest = 0;
            for (var i = 1; i < _tracks.Count; i++)
                if (_tracks[i].LastKnownTime < _tracks[oldest].LastKnownTime) oldest = i;
            Forget(oldest);
        }

        if (!_spare.TryPop(out var track)) track = new Track();
        track.Reset(enemy);
        _tracks.Add(track);
        return track;
    }

    private void ForgetOld()
    {
        // Backwards, because Forget removes the entry at i and shifts those after it.
        for (var i = _tracks.Count - 1; i >= 0; i--)
        {
            var track = _tracks[i];
            if (!track.enemy.Exists() || track.enemy.IsDead || !track.body.Exists() || !track.enemy.Object.Active || Clock.Time - track.LastKnownTime > Remembers) Forget(i);
            else track.wasVisible = track.visible;
        }
    }

    private void Forget(int index)
    {
        var track = _tracks[index];
        // The object will later stand for another enemy, so a reference left here would silently
        // switch to that one.
        if (_target == track) ClearTarget();
        if (_looksFor == track) _looksFor = null;
        if (_heavy == track) _heavy = null;
        if (_behindLeader == track) _behindLeader = null;
        _tracks.RemoveAt(index);
        (track.enemy, track.body) = (null!, null!);
        _spare.Push(track);
    }

    private void ListenToFight()
    {
        GameEvents.Damaged.Listen(this, HearHit);
        PlayerCombat.GunshotHeard.Listen(this, HearLeader);
        CompanionCommandBus.Issued.Listen(this, Obey);
    }

    /// <summary>Whom a comrade nearby has in his sights, the others know of.</summary>
    private void HearComrades()
    {
        foreach (var mate in All)
        {
            // Only a target the comrade sees himself is passed on, so hearsay doesn't travel
            // further. The distance runs from the listener to the enemy, not to the comrade.
            if (!IsComrade(mate) || !mate.Health.IsAlive || mate._target is not { visible: true, enemy.IsDead: false } seen || Vector3.Distance(seen.lastKnown, Place) > HearsOfWithin) continue;
            var track = FindTrack(seen.enemy) ?? Add(seen.enemy);
            if (!track.visible) (track.lastKnown, track.lastHeard) = (seen.lastKnown, Clock.Time);
        }
    }

    /// <summary>A hit on a friend nearby shows where the enemy is, roughly.</summary>
    private void HearHit(Health body, DamageInfo hit)
    {
        if (hit.attackerTeam != Team.Enemies || body.team != Team.Players || !Health.IsAlive || !hit.attacker.Exists()) return;
        var mine = body == Health;
        // A hit on himself counts at any distance.
        if (!mine && Vector3.Distance(body.Transform.Position, Place) > HearsHits) return;
        if (hit.attacker.GetInParents<EnemyAI>() is not { IsDead: false } enemy || !enemy.Combatant.Exists()) return;
        var track = FindTrack(enemy) ?? Add(enemy);
        // The guess scatters half as wide when he was hit himself; an enemy in sight keeps his
        // exact place.
        if (!track.visible) track.lastKnown = enemy.Transform.Position + Dice.Rules.InsideSphere().Flat() * (mine ? 1.5f : 3f);
        // For 2 s lastHitAlly lets SelectTarget drop a visible enemy he can't hit in favour of
        // this one.
        track.lastHeard = track.lastHitAlly = Clock.Time;
        if (mine && _target is null) ThinkSoon();
    }
}
