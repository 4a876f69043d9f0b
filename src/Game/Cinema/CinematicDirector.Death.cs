namespace Quellor;

// Whoever dies sees himself lie there, then follows a squad mate until he is back. When all is lost, the last film begins.
public sealed partial class CinematicDirector
{
    private enum DeathMode { None, PullBack, Spectate, GameOver }

    /// <summary>Seconds beside one's own body before one follows somebody else.</summary>
    private const float StaysFor = 2.4f;

    /// <summary>Degrees that the camera goes around the fallen, for those who like it to move.</summary>
    private const float Orbit = 40f;

    private const float ReviveFlash = 0.5f, FreshPlayer = 1f;

    private DeathMode _death;
    private float _deathFor, _deathYaw, _deathOrbit;
    private CinematicMoments.Pose _deathFrom, _seen;
    private Combatant? _mate;
    private float _revivedAt = -1f, _playerSince;

    /// <summary>The squad mate beside whom the dead player looks on.</summary>
    [Live]
    public static Combatant? Followed => I is { _death: DeathMode.Spectate } director ? director._mate.Live() : null;

    private void TickDeath()
    {
        if (_player is not { health: { } health, rig.cam: { } own })
        {
            EndDeath(revived: false);
            return;
        }

        var films = GameSettings.Cinematics != GameSettings.CinematicsOff;
        if (IsOver)
        {
            if (films && _death != DeathMode.GameOver && _intro < 0f && RunEndRules.RunLostNow) BeginGameOver(own);
            return;
        }

        if (!health.IsDead)
        {
            EndDeath(revived: true);
            return;
        }

        var living = LivingMate();
        if (_death == DeathMode.None && films) BeginPullBack(own);
        else if (_death == DeathMode.None ? living is not null : _death == DeathMode.PullBack ? _deathFor > StaysFor && living is not null : _mate is not { IsActive: true } && living is not null) Spectate(living!, own);
    }

    /// <summary>Somebody who plays and isn't dead; being down counts as living.</summary>
    private Combatant? LivingMate()
    {
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && body.Object != _player!.Object) return body;
        return null;
    }

    private void BeginPullBack(Camera own)
    {
        _deathFrom = CinematicMoments.Pose.Of(own);
        _deathOrbit = Orbit * Math.Max(GameSettings.CameraShake, GameSettings.HeadBob) * (Dice.Effects.Chance(0.5f) ? 1f : -1f);
        // He is about to fall there.
        _deathYaw = CinematicMoments.RoomyYaw(_player!.Transform.Position + Vector3.UnitY * 0.3f, Look.YawOf(_deathFrom.Rotation.Forward()), _deathOrbit);
        (_death, _deathFor) = (DeathMode.PullBack, 0f);
        _overlay.ForgetMate();
    }

    /// <summary>From wherever the view is now, the camera glides to him.</summary>
    private void Spectate(Combatant mate, Camera own)
    {
        _seen = CinematicMoments.Pose.Of(ViewCamera ?? own);
        (_mate, _death) = (mate, DeathMode.Spectate);
    }

    private void BeginGameOver(Camera own)
    {
        var view = ViewCamera ?? own;
        var focus = _death == DeathMode.Spectate && _mate.Exists() ? _mate : _player!.Object.Get<Combatant>()!;
        _final.Begin(new GameOverCinematic.Setup(focus, CinematicMoments.Pose.Of(view), FromEyes: view == own, Late: Now - _playerSince < FreshPlayer));
        (_death, _mate) = (DeathMode.GameOver, null);
    }

    private void EndDeath(bool revived)
    {
        if (_death == DeathMode.None) return;
        _final.End();
        (_death, _mate, _drain) = (DeathMode.None, null, 0f);
        if (revived) _revivedAt = _hudBackAt = Now;
    }

    private void ShowDeath(float delta)
    {
        if (_death == DeathMode.None || _eye.Live() is not { Running: true } eye) return;
        _deathFor += delta;
        eye.Near = Near;
        if (_death == DeathMode.GameOver)
        {
            _final.Tick(delta, eye);
            return;
        }

        if (_death == DeathMode.PullBack) _seen = CinematicMoments.PullBack(_deathFor, _deathFrom, BodyPoint(_player!.Object.Get<Combatant>()!), _deathYaw, _deathOrbit);
        else if (_mate.Live() is { } mate)
        {
            // The way from one mate to the next is a glide, too.
            var pose = CinematicMoments.Spectate(mate, out var head);
            _seen = CinematicMoments.Pose.Between(_seen, pose, Maths.Approach(6f, delta), Maths.Approach(5f, delta));
            _seen = _seen with { Position = CinematicMoments.Clear(head, _seen.Position) };
        }

        _seen.Apply(eye);
    }

    /// <summary>The middle of somebody, wherever he has fallen.</summary>
    internal static Vector3 BodyPoint(Combatant who) => who.Object.Get<PlayerBody>()?.Resting ?? who.Transform.Position + Vector3.UnitY * 0.3f;
}
