namespace Quellor;

// With a fifth of his health left he lights the vest he wears and runs at the players, out of reach of any bullet at first. Run from him, and
// he dies alone; killed on the way, he goes off where he falls.
public sealed partial class DemolitionChief
{
    public const float LastStandAt = 0.2f;

    /// <summary>Part of his body's model.</summary>
    public const string Vest = "BlastVest";

    /// <summary>Seconds: for which nothing hurts him, for which he runs, and after which he goes off beside somebody.</summary>
    private const float Unharmed = 3f, RunTime = 4f, TouchAfter = 2f;

    private const float TouchReach = 2.5f, RunShare = 1.25f, BlindedFor = 1.5f, DeathDelay = 0.5f;
    private const float BlastRadius = 6f, BlastDamage = 90f, BlastRim = 0.25f, FriendsShare = 0.5f;
    private const float FirstBeep = 0.5f, LastBeep = 0.08f, SparksEvery = 0.15f;

    private static readonly Color Red = new(1f, 0.1f, 0.06f);
    private static readonly Posture VestAlight = new() { LeftHand = new Vector3(-0.34f, 1.2f, 0.16f), InLeftHand = "BossRemote", Bend = 12f, GunMoved = new Vector3(0.1f, -0.2f, 0f) };

    private static readonly RemoteCall<DemolitionChief, Vector3> Burst = new(SendTo.Everyone, static (chief, at) => chief.ShowBurst(at));

    private bool _mustArm, _hasArmed, _burst;
    private float _blindUntil;
    private Light? _lamp;
    private Transform? _vest;
    private BossSign? _sign;
    private float _nextBeep, _litUntil, _nextSparks;

    public override bool IsInvincible => Phase == Runs && PhaseTime < Unharmed && !_burst && !Enemy.IsDead;

    private Vector3 VestPoint => Transform.Position + (Vector3.UnitY * 1.3f + Transform.Forward * 0.2f) * EnemySize.Visual(Enemy.Archetype);

    /// <summary>Whether the vest goes off now.</summary>
    /// <param name="time">Seconds since it was lit.</param>
    /// <param name="nearest">Metres to the nearest player.</param>
    public static bool GoesOff(float time, float nearest) => time >= RunTime || (time >= TouchAfter && nearest <= TouchReach);

    /// <summary>From here on nothing else matters to him, neither flashes nor grenades.</summary>
    public override bool Holds(float delta)
    {
        if (_mustArm && !_hasArmed && !Enemy.IsDead) ArmVest();
        if (Phase != Runs) return false;
        Run();
        return true;
    }

    public override void Died(DamageInfo hit)
    {
        if (Phase == Runs && !_burst) GoOffSoon(Transform.Position + Vector3.UnitY * 0.6f);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        _nextBeep = Clock.Time;
        if (now == Runs) Shout(Cry.Attack);
        if (now != Detonates) return;
        AudioPlayer.Cue3D("Device/claymore__press", Sfx.Beep, Enemy.EyePoint, 1f, 1.6f, 45f);
        AudioPlayer.Cue3D("Device/claymore__press", Sfx.Beep, Enemy.EyePoint, 1f, 1.8f, 45f, 1.15f);
    }

    protected override void ShowFrame(float delta)
    {
        if (Enemy.Health.Live() is { } health) health.Invulnerable.HoldWhile(this, IsInvincible);
        if (!_lamp.Exists())
        {
            _lamp = new SceneObject("Vest lamp", Transform).Add<Light>();
            _lamp.Color = Red;
            // Once he has fallen, his model is no longer below him.
            _vest = Transform.FindDeep(Vest);
        }

        var runs = Phase == Runs && !Enemy.IsDead;
        if (runs) Alarm();
        var vest = VestPoint + Transform.Forward * 0.3f;
        var (at, glow, range) = runs ? (vest, Clock.Time < _litUntil ? 5f : 0.3f, 3.5f)
            : Phase is Throws or Detonates ? (FistPoint, Phase == Detonates || Clock.Time % 0.2f < 0.1f ? 2.5f : 0.4f, 3.5f)
            // Once a second one is reminded of what he wears.
            : (vest, Clock.Time % 1f < 0.25f ? 0.8f : 0.1f, 1.2f);
        _lamp.Transform.Position = at;
        (_lamp.Intensity, _lamp.Range, _lamp.Enabled) = (glow, range, !Enemy.IsDead);
        (_sign ??= new BossSign(Transform, Red)).Show(at, Enemy.IsDead || Phase == 0 ? 0f : glow > 1f ? 1f : 0.3f);
    }

    private void RunInterrupted(Interruption why)
    {
        if (why == Interruption.Blinded) _blindUntil = Clock.Time + BlindedFor;
        else if (why is Interruption.MatchOver or Interruption.Removed) Phase = 0;
    }

    private void ArmVest()
    {
        _hasArmed = true;
        // Whatever he was doing, or was done to him, is over.
        Enemy.Interrupt(Interruption.Wounded);
        Phase = Runs;
    }

    private void Run()
    {
        if (Enemy.IsFlashed && Clock.Time >= _blindUntil) Enemy.Show(EnemySign.Flashed, false);
        var prey = NearestPlayer(out var distance);
        if (GoesOff(PhaseTime, distance))
        {
            GoOff(Transform.Position + Vector3.UnitY);
            return;
        }

        if (prey is null || Clock.Time < _blindUntil)
        {
            Enemy.Walk.Halt();
            return;
        }

        Enemy.Walk.TurnsBody = true;
        Enemy.Walk.Speed = Enemy.Archetype!.runSpeed * RunShare;
        Enemy.Walk.Go(prey.Transform.Position, run: true);
    }

    private Combatant? NearestPlayer(out float distance)
    {
        Combatant? nearest = null;
        distance = float.MaxValue;
        foreach (var body in Combatant.PlayerSide)
        {
            var away = Vector3.Distance(body.Transform.Position, Transform.Position);
            if (body.IsActive && !body.isStructure && away < distance) (nearest, distance) = (body, away);
        }

        return nearest;
    }

    private async void GoOffSoon(Vector3 at)
    {
        await Wait.Seconds(this, DeathDelay);
        GoOff(at);
    }

    /// <summary>He falls by his own hand, but it counts for whoever brought him so far.</summary>
    private void GoOff(Vector3 at)
    {
        if (_burst || EnemyAI.MatchOver) return;
        _burst = true;
        var health = Enemy.Health!;
        health.Invulnerable.Release(this);
        var victor = Victor();
        Burst.Send(this, at);
        if (EnemyAI.WaveLive)
        {
            Explosions.ServerDamage(at, BlastRadius, BlastDamage, Object, Team.Enemies, BlastRim);
            Explosions.ServerDamageStructures(at, BlastRadius, BlastDamage, Object, BlastRim);
        }

        EnemyAI.ServerDamageEnemies(at, BlastRadius, BlastDamage * FriendsShare, BlastRim, body => body == Enemy.Combatant, victor);
        if (health.IsDead) return;
        health.ApplyDamage(health.Deadly(new DamageInfo
        {
            amount = BlastDamage, point = at, direction = Vector3.UnitY, attacker = victor, origin = at, attackerTeam = Team.Players, kind = DamageKind.Explosion,
        }));
        PlayerEquipment.CreditExplosiveKills(victor, 1);
    }

    private SceneObject? Victor()
    {
        if (Enemy.Health!.LastDamage is { attackerTeam: Team.Players, attacker: { } last } && last.Exists()) return last;
        return Combatant.PlayerSide.Where(static body => body is { isHuman: true, IsActive: true }).MinBy(body => Vector3.DistanceSquared(body.Transform.Position, Transform.Position))?.Object;
    }

    private void Alarm()
    {
        var pause = Maths.Lerp(FirstBeep, LastBeep, Maths.Clamp01(PhaseTime / RunTime));
        if (Clock.Time >= _nextBeep)
        {
            (_nextBeep, _litUntil) = (Clock.Time + pause, Clock.Time + 0.5f * pause);
            AudioPlayer.Cue3D("Device/frag__beep", Sfx.Beep, VestPoint, 1f, 2.2f, 60f, 1f + 0.4f * Maths.Clamp01(PhaseTime / RunTime));
        }

        if (Clock.Time < _nextSparks) return;
        _nextSparks = Clock.Time + SparksEvery;
        Fx.Impact(VestPoint, Transform.Forward, SurfaceType.Metal, decal: false, -Transform.Forward, 1f, silent: true);
    }

    private void ShowBurst(Vector3 at)
    {
        // It throws him, if he was still falling.
        (Enemy.Body.Live() as SoldierBody)?.GiveWay();
        if (_vest.Exists()) _vest.Object.SetActive(false);
        Fx.Explosion(at, Fx.BlastKind.Mortar, 1.3f);
        AudioPlayer.Cue3D("Explosions/explosion__near", Sfx.Explosion, at, 1f, 0.8f, 140f);
        CamShake.At(at, 0.8f, 22f);
    }
}
