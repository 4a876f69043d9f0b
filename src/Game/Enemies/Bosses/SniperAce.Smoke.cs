namespace Quellor;

// Smoke at his own feet. He sees out of it, and nobody sees in.
public sealed partial class SniperAce
{
    private const float SmokeRadius = 4.5f, SmokeLasts = 9f, SmokesAgainAfter = 12f, ClearsWithin = 1f;

    /// <summary>Metres to somebody in sight, or seconds since he was hurt, that make him hide.</summary>
    private const float HidesWithin = 22f, HidesFor = 1.5f;

    /// <summary>Seconds in it before he shoots, and seconds of it that are left when he goes.</summary>
    private const float SettlesFor = 1.2f, LeavesSmokeAt = 3.5f;

    /// <summary>Smoke that thins out hides nobody any more.</summary>
    private const float Thin = 1.1f;

    private readonly Replicated<bool> _inSmoke = new();
    private SmokeScreen? _smoke;
    private float _cloudUntil = -1f, _threwAt = -99f;
    private Vector3 _cloudAt;

    private bool InSmoke => _inSmoke.Value && !Enemy.IsDead;

    private float CloudLeft => Math.Max(0f, _cloudUntil - Clock.Time);

    private bool InCloud => CloudLeft > Thin && (Transform.Position - _cloudAt) is var way && way.Flat().Length() <= 2f && Math.Abs(way.Y) < 2.5f;

    private void NoteSmoke() => _inSmoke.Value = InCloud;

    private bool WantsSmoke(float distance)
    {
        if (distance is < PistolRange or > Farthest || CloudLeft > Thin || Clock.Time - _threwAt < SmokesAgainAfter || Enemy.Target is not { IsTargetable: true }) return false;
        return (distance <= HidesWithin && Enemy.SeesTarget) || Clock.Time - _hurtAt <= HidesFor;
    }

    private void ThrowSmoke()
    {
        Phase = Smokes;
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.Bark(EnemyVoice.Line.SmokeOut);
    }

    private void OpenSmoke()
    {
        _cloudAt = Physics.Ray(Transform.Position + Vector3.UnitY * 0.5f, -Vector3.UnitY, 3f, Combatant.EnvMask, out var ground) ? ground.Point : Transform.Position;
        (_threwAt, _cloudUntil, _nextShotAt) = (Clock.Time, Clock.Time + SmokeLasts, Math.Max(_nextShotAt, Clock.Time + SettlesFor));
        SmokeScreen.Open(_cloudAt, SmokeRadius, SmokeLasts);
        _smoke = SmokeScreen.Active[^1];
        Enemy.OwnSmoke = _smoke;
        NoteSmoke();
    }

    private void ClearSmoke()
    {
        if (CloudLeft <= Thin) return;
        _cloudUntil = Clock.Time;
        Clears.Send(this, _cloudAt);
        NoteSmoke();
    }

    private static readonly RemoteCall<SniperAce, Vector3> Clears = new(SendTo.Everyone, static (_, at) =>
    {
        foreach (var screen in SmokeScreen.Active)
            if (Vector3.DistanceSquared(screen.Transform.Position, at) < 0.25f) screen.Disperse(ClearsWithin);
    });
}
