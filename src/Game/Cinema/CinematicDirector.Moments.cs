namespace Quellor;

// The turns of a match are marked without taking the view: a wave begins, its last enemy falls, somebody mighty arrives, one is down.
public sealed partial class CinematicDirector
{
    /// <summary>Seconds for which whoever fell last is known as that.</summary>
    private const float FreshKill = 1.5f;

    /// <summary>Degrees within which the view leans towards him, and how far.</summary>
    private const float PushYaw = 35f, PushPitch = 30f, PushShare = 0.22f, MostPush = 1.6f;

    private const float DownRoll = 7.5f, BeatEvery = 0.85f;

    private CameraRig? _moved;
    private float _waveAt = -1f, _killAt = -1f;

    /// <summary>Moves with each frame of a pause, which a float would round away after hours.</summary>
    private double _arrowAt = -1;

    private Vector2 _killAim;
    private Combatant? _arrowTarget;
    private Vector3? _arrowPlace;
    private float _down, _pulse, _nextBeat;

    /// <summary>Points at somebody for a few seconds.</summary>
    public void ArrowAt(Combatant? target)
    {
        if (target.Exists() && GameSettings.Cinematics != GameSettings.CinematicsOff) (_arrowTarget, _arrowPlace, _arrowAt) = (target, null, Now);
    }

    /// <summary>Points at a place for a few seconds, also for whoever wants no films: it is advice.</summary>
    public void ArrowAt(Vector3 place) => (_arrowTarget, _arrowPlace, _arrowAt) = (null, place, Now);

    /// <summary>For whoever is about to tell something greater.</summary>
    public void CancelWaveMoments()
    {
        _waveAt = _killAt = -1f;
        HoldPace();
    }

    private void OnPhase(WavePhase phase)
    {
        if (GameSettings.Cinematics == GameSettings.CinematicsOff || IsOver) return;
        if (phase == WavePhase.Active) _waveAt = Now;
        // The way out has a film of its own.
        if (phase == WavePhase.WaveComplete && WaveDirector.I.Live() is not { Extracted: true }) FinalKill();
    }

    private void FinalKill()
    {
        (_killAt, _killAim) = (Now, Vector2.Zero);
        if (LastFallen() is { } fallen && !ViewTaken && _player.Live()?.rig.Live()?.cam.Live() is { } eyes) _killAim = PushTowards(fallen, eyes.Transform);
        if (!BossKillMoment.StingRecent) CinematicAudio.LastKill(0.55f);
    }

    /// <summary>Degrees of pitch and yaw; none towards what lies far aside.</summary>
    internal static Vector2 PushTowards(Vector3 point, Transform eyes)
    {
        var seen = Vector3.Transform(point - eyes.Position, Quaternion.Conjugate(eyes.Rotation));
        var yaw = Look.YawOf(seen);
        var pitch = -MathF.Atan2(seen.Y, seen.Flat().Length()) * Maths.RadiansToDegrees;
        if (seen.Z <= 0.5f || Math.Abs(yaw) >= PushYaw || Math.Abs(pitch) >= PushPitch) return Vector2.Zero;
        var push = new Vector2(pitch, yaw) * PushShare;
        return push.Length() is > MostPush and var length ? push * (MostPush / length) : push;
    }

    private static Vector3? LastFallen()
    {
        Vector3? place = null;
        var latest = Clock.Time - FreshKill;
        foreach (var enemy in Combatant.EnemySide)
        {
            if (enemy.health.Live() is not { IsDead: true } health || health.LastDamageTime <= latest) continue;
            (place, latest) = (enemy.Transform.Position + Vector3.UnitY * 1.1f, health.LastDamageTime);
        }

        return place;
    }

    private void TickMoments()
    {
        if (Now - _waveAt > CinematicMoments.WaveLength) _waveAt = -1f;
        if (Now - _killAt > CinematicMoments.LastKillLength) _killAt = -1f;
        // Behind a pause, a film or what a missile sees nobody sees where it points.
        if (_arrowAt >= 0 && (Clock.Scale <= 0f || IsCovered)) _arrowAt += Clock.UnscaledDelta;
        if (Now - _arrowAt > CinematicMoments.ArrowLength) _arrowAt = -1;
        TickDown(Clock.SteadyDelta);
        MoveView();
        HoldPace();
    }

    private void EndMoments()
    {
        (_waveAt, _killAt, _arrowAt, _arrowTarget, _down, _pulse) = (-1f, -1f, -1, null, 0f, 0f);
        MoveView();
        HoldPace();
    }

    /// <summary>Whoever plays alone sees the last one fall slowly; with a partner it grows quiet instead.</summary>
    private void HoldPace()
    {
        var since = Now - _killAt;
        var scale = !PlaysAlone || GameSettings.Cinematics != GameSettings.CinematicsFull ? 1f : IsOver ? _final.Pace : _killAt >= 0f ? LastKillMoment.Scale(since) : 1f;
        if (scale < 1f) TimeScale.Hold(this, scale);
        else TimeScale.Release(this);
        var volume = _killAt >= 0f && !PlaysAlone ? CinematicMoments.Duck(since) : 1f;
        if (volume < 1f) SoundListener.Duck.Hold(this, volume);
        else SoundListener.Duck.Release(this);
    }

    /// <summary>The heart of somebody who lies on the ground. Later falls have a heart of their own, on the display.</summary>
    private void TickDown(float delta)
    {
        var down = _player.Live() is { health: { IsDowned: true, IsDead: false } } && !ViewTaken && !IsOver;
        _down = Maths.MoveTowards(_down, down ? 1f : 0f, delta / (down ? 0.7f : 0.35f));
        _pulse = Maths.MoveTowards(_pulse, 0f, 2.2f * delta);
        if (!down) _nextBeat = 0.2f;
        if (!down || SoundListener.Paused || _player!.Object.Get<Downable>() is { IsCritical: true } or { IsWounded: true } || (_nextBeat -= delta) > 0f) return;
        (_nextBeat, _pulse) = (BeatEvery, 1f);
        CinematicAudio.Heartbeat(0.42f);
    }

    /// <summary>Only what one sees moves, never where the shots go; and as much as the player likes.</summary>
    private void MoveView()
    {
        var rig = _player.Live()?.rig.Live();
        if (_moved != rig && _moved.Exists()) (_moved.cinematicEuler, _moved.cinematicFov) = (default, 0f);
        _moved = rig;
        if (rig is null) return;
        var (turn, fov) = (Vector3.Zero, 0f);
        if (_waveAt >= 0f)
        {
            turn.X = CinematicMoments.WavePunchPitch(Now - _waveAt);
            fov = CinematicMoments.WavePunchFov(Now - _waveAt);
        }

        if (_killAt >= 0f)
        {
            var push = LastKillMoment.Push(Now - _killAt);
            turn += new Vector3(_killAim, 0f) * push;
            fov += LastKillMoment.PushFov * push;
        }

        turn *= GameSettings.CameraShake;
        turn.X += GameSettings.HeadBob * _down * 0.6f * MathF.Sin(0.9f * Now + 1f);
        turn.Z += GameSettings.HeadBob * _down * (DownRoll + 1.2f * MathF.Sin(1.3f * Now));
        (rig.cinematicEuler, rig.cinematicFov) = (turn, fov * GameSettings.CameraShake);
    }
}
