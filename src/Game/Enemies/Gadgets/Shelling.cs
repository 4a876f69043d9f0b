namespace Quellor;

/// <summary>
/// Shells that are on their way here. Red smoke and a red ring show where, and nobody outside the ring is hurt. Each peer works out the same
/// places and times from one seed; the host's shells hurt.
/// </summary>
public abstract class Shelling : StandingThing
{
    private const float SmokeOutlasts = 0.3f, RingFades = 0.8f, StaysFor = 3f;

    /// <summary>Share of its damage that the enemy's own people take.</summary>
    private const float FriendsShare = 0.5f;

    /// <summary>Metres from a shell's place within which its whistle matters most, for how many seconds, and by how much it is louder there.</summary>
    private const float WarnsWithin = 18f, WhistleFor = 1.2f, WhistleAbove = 1.5f;

    private float _endedAt = -1f;
    private SignalSmoke _smoke = null!;
    private GroundRing _ring = null!;
    private DangerZone _danger = null!;

    /// <summary>Shells are still to land.</summary>
    public bool IsPending => _endedAt < 0f;

    protected override bool RunsOut => true;

    /// <summary>Metres around the middle in which anybody is hurt.</summary>
    protected abstract float RingRadius { get; }

    /// <summary>That of the ring.</summary>
    protected virtual Vector3 Middle => Transform.Position;

    protected internal Shell[] Shells { get; private set; } = [];

    /// <summary>Seconds since it was called.</summary>
    protected float Age { get; set; }

    /// <param name="At">Seconds after the call.</param>
    /// <param name="Harmless">It bursts on a roof.</param>
    protected internal readonly record struct Shell(Vector3 Point, float At, bool Harmless = false);

    /// <param name="Edge">Share of the damage at the rim.</param>
    protected readonly record struct Charge(float Radius, float Damage, float Edge);

    protected override void OnUpdate()
    {
        var before = Age;
        Age += Clock.Delta;
        // In the last film they would burst among those who run to the helicopter.
        if (IsPending && WaveDirector.I.Live() is { Extracted: true }) Stop();
        if (IsPending) Fall(before);
        else _danger.End();
        Pulse();
        if (!IsPending && Age > _endedAt + StaysFor) Object.Destroy();
    }

    protected void Mark(Shell[] shells)
    {
        Shells = shells;
        _smoke = SignalSmoke.Create(Transform.Position, shells[^1].At + SmokeOutlasts - Age);
        _smoke.FadeFast = true;
        _ring = GroundRing.Create("ShellingRing", Transform).SetDisc(RingRadius);
        (_ring.Tint, _ring.Fill, _ring.Glow) = (new Color(1f, 0.16f, 0.08f), 0.12f, 0.45f);
        _ring.Place(Middle);
        _danger = DangerZone.Mark(this, RingRadius + DangerZone.Margin, Middle);
    }

    protected override void MakeWay()
    {
        Stop();
        base.MakeWay();
    }

    /// <summary>No further shell lands.</summary>
    protected void Stop()
    {
        _endedAt = Age;
        _smoke.Live()?.Stop();
    }

    protected void Tell(float within, string text)
    {
        var warns = IsPending;
        if (PlayerCombat.Local.Live() is { } player && Maths.FlatDistance(player.Transform.Position, Transform.Position) < within) PlayerHud.Local.Live()?.ShowToast(text, outdated: () => warns && !IsPending);
    }

    /// <summary>What of it is heard and seen until the last shell has landed.</summary>
    /// <param name="before">Its age in the last frame.</param>
    protected virtual void Fall(float before)
    {
        foreach (var shell in Shells)
            if (before < shell.At && Age >= shell.At) Land(shell);
        if (Age >= Shells[^1].At) _endedAt = Age;
    }

    protected abstract void Land(in Shell shell);

    /// <summary>Whoever is near hears it above everything else.</summary>
    protected static void Whistle(Vector3 over, float reach)
    {
        var louder = AudioPlayer.ListenerDistance(over) < WarnsWithin ? WhistleAbove * AudioPlayer.MakeRoom(WhistleFor) : 1f;
        AudioPlayer.Play3D(SoundBank.Named("Weapons/mortar__whistle"), over + Vector3.UnitY * 5f, louder, Dice.Effects.Range(0.96f, 1.04f), reach);
    }

    protected void Burst(in Shell shell, SceneObject? caller, float scale, in Charge charge, Func<Combatant, float, float>? eases = null)
    {
        AudioPlayer.Play3D(Sfx.Explosion, shell.Point, 1f, Dice.Effects.Range(0.8f, 0.92f), 140f);
        CamShake.At(shell.Point, 0.5f, 16f);
        if (!IsServer || shell.Harmless || EnemyAI.MatchOver) return;
        Explosions.ServerDamage(shell.Point, charge.Radius, charge.Damage * scale, caller, Team.Enemies, out _, charge.Edge, spares: IsOutside, eases: eases);
        EnemyAI.ServerDamageEnemies(shell.Point, charge.Radius, FriendsShare * charge.Damage * scale, charge.Edge, IsOutside);
    }

    private bool IsOutside(Combatant body) => (body.Transform.Position - Middle).Flat().LengthSquared() > RingRadius * RingRadius;

    /// <summary>The ring flickers faster until the first shell lands, and another closes in it again and again.</summary>
    private void Pulse()
    {
        var nears = Maths.Clamp01(Age / Shells[0].At);
        _ring.Opacity = IsPending ? 0.95f : 0.95f * Maths.Clamp01(1f - (Age - _endedAt) / RingFades);
        _ring.EdgeGlow = 1.1f * (0.7f + 0.3f * MathF.Sin(Age * (10f + 16f * nears)));
        _ring.SecondRing = (RingRadius * (1f - 0.85f * Maths.Repeat(0.9f * Age, 1f)), 0.6f, 0, 0f);
    }
}
