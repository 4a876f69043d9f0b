namespace Quellor;

/// <summary>
/// A machine gunner who stands for a second while his muzzle glows, then walks in and sweeps his fire across the target. After that his belt is
/// empty, and he kneels to load: that is the moment to hurt him. Bullets from the front do less.
/// </summary>
public sealed partial class MercenaryCaptain : BossMove
{
    private const byte Winds = 1, Sweeps = 2, Loads = 3;
    private const float WindFor = 1f, SweepFor = 6f, LoadFor = 4f, LowersFor = 0.2f;
    private const float FirstAfter = 5f, Pause = 12f, PauseWhenBroken = 3f;

    /// <summary>Metres to the target at which he begins, and to which he walks up.</summary>
    private const float Nearest = 5f, Farthest = 24f, WalksUpTo = 3f;

    private const float WalkShare = 0.6f;

    /// <summary>Seconds from one side to the other and back, metres to each side, and by how far he spares somebody who has taken enough.</summary>
    private const float SwingTime = 1.4f, SwingWidth = 1.6f, SparesBy = 2.8f;

    /// <summary>Degrees.</summary>
    private const float Spread = 1.2f;

    private const float FrontShare = 0.75f, InFront = 0.5f;
    private const float GlowChange = 25f;

    /// <summary>Golden ones, a second, while he winds up.</summary>
    private const float MuzzleSparks = 15f;

    private static readonly Color Glow = new(1f, 0.8f, 0.3f);

    /// <summary>The muzzle is above his head before he lets it down to the hip: that shows over walls that hide the rest of him.</summary>
    private static readonly Posture GunAloft = new() { GunUp = 80f, GunMoved = new Vector3(0.06f, 0.42f, 0.1f), Bend = -8f };

    private readonly DamageWindow _dealt = new(most: 40f, seconds: 1f);
    private float _nextAt;
    private float _side = 1f;
    private Light? _glow;
    private BossSign? _sign;

    /// <summary>Metres to the side of the target at which he fires, so many seconds into a sweep that goes towards this side first.</summary>
    public static float Swing(float time, float side)
    {
        var part = Maths.Repeat(time / SwingTime, 1f);
        return side * SwingWidth * (part < 0.5f ? 4f * part - 1f : 3f - 4f * part);
    }

    public override string StateWord => Phase == Loads ? "RELOADING" : "";

    public override bool IsDangerous => Phase != Loads;

    public override (int State, float Seconds) Ending => (BodyStates.BossLastOrder, 1.8f);

    public override Posture Posture => Phase == Winds && PhaseTime < WindFor - LowersFor ? GunAloft : base.Posture;

    public override void Begin(EnemyArchetype type)
    {
        _nextAt = Clock.Time + FirstAfter;
        Phase = 0;
    }

    public override bool Steer(float distance)
    {
        if (Phase == 0 && !MayBegin(distance)) return false;
        if (Phase == 0) Wind();
        else if (Phase == Sweeps) WalkUp();
        Enemy.Doing = EnemyAI.State.Engage;
        return true;
    }

    public override float Pace(float speed) => Phase == Sweeps ? Enemy.Archetype!.walkSpeed * WalkShare : speed;

    public override bool Act(float delta)
    {
        if (Phase is Winds or Sweeps && KnownAim(SweepFor) is { } aim) KeepUpWith(aim, delta);
        switch (Phase)
        {
            case Winds:
                Enemy.Walk.Halt();
                if (PhaseTime >= WindFor) Phase = Sweeps;
                return true;
            case Sweeps:
                if (PhaseTime >= SweepFor || Enemy.Gun is not { } gun) Load();
                else Sweep(gun);
                return true;
            case Loads:
                Enemy.Walk.Halt();
                if (PhaseTime < LoadFor) return true;
                StandUp();
                return false;
            default:
                return false;
        }
    }

    public override float HitScale(in DamageInfo hit)
    {
        if (hit.kind != DamageKind.Bullet) return 1f;
        var from = (hit.origin - Transform.Position).Flat();
        return from.Length() >= 0.1f && Vector3.Dot(from.Direction(), Transform.Forward.Flat().Direction()) >= InFront ? FrontShare : 1f;
    }

    /// <summary>A flash while he takes aim breaks it off; one while he fires sends him to his knees at once. With nobody left to hide from he needs no wall.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why >= Interruption.MatchOver || (why != Interruption.Blinded && Phase == Loads)) Ends.Send(this, false);
        if (Phase == Winds) EndIn(PauseWhenBroken);
        else if (Phase == Sweeps && why == Interruption.Blinded) Load();
        else if (Phase != 0 && why != Interruption.Blinded) StandUp();
    }

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Winds)
        {
            AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.WeaponSwap, GunPoint, 1f, 0.8f, 55f);
            Shout(Cry.Attack);
        }
        else if (now == Loads)
        {
            AudioPlayer.Cue3D("Weapons/heavygun__clank", Sfx.WeaponSwap, GunPoint, 0.9f, 0.9f, 45f);
            AudioPlayer.Cue3D("Foley/gear__rattle", Sfx.Pickup, Transform.Position + Vector3.UnitY * 0.5f, 0.7f, 0.9f, 35f);
        }
        else if (before == Loads && !Enemy.IsDead) AudioPlayer.Cue3D("GunMech/bolt__ar", Sfx.WeaponSwap, GunPoint, 0.9f, 0.85f, 40f, 0.8f);
    }

    protected override void ShowFrame(float delta)
    {
        if (!_glow.Exists())
        {
            _glow = new SceneObject("Muzzle glow", Transform).Add<Light>();
            (_glow.Range, _glow.Color, _glow.Intensity) = (3.5f, Glow, 0f);
        }

        var winds = Phase == Winds && !Enemy.IsDead;
        _sign ??= new BossSign(Transform, BossSign.Orange);
        _sign.Show(GunPoint, winds ? Maths.Clamp01(4f * PhaseTime) : 0f);
        var wanted = winds ? 2f + 2.5f * Maths.Clamp01(PhaseTime) * (0.7f + 0.3f * MathF.Sin(28f * Clock.Time)) : 0f;
        _glow.Transform.Position = GunPoint;
        _glow.Intensity = Maths.MoveTowards(_glow.Intensity, wanted, GlowChange * delta);
        _glow.Enabled = _glow.Intensity > 0.01f && FxQuality.MuzzleLights;
        if (!winds) return;
        Fx.BossGoldFlareHead(GunPoint, trail: false);
        if (Dice.Effects.Chance(MuzzleSparks * delta)) Fx.BossGoldSpark(GunPoint);
    }

    private bool MayBegin(float distance) => Clock.Time >= _nextAt && Enemy is { Gun: not null, SeesTarget: true, Target.IsTargetable: true } && distance is >= Nearest and <= Farthest;

    private void Wind()
    {
        Phase = Winds;
        _side = Dice.Rules.Chance(0.5f) ? 1f : -1f;
        _dealt.Clear();
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        Enemy.TelegraphSpecial(true);
        Fill();
        Enemy.Walk.Halt();
    }

    private void Sweep(WeaponInstance gun)
    {
        var eye = Enemy.EyePoint;
        var aim = KnownShot(SweepFor + 1.5f) ?? eye + Transform.Forward * 10f;
        var distance = Vector3.Distance(eye, aim);
        if (distance < 0.5f) return;
        var right = Vector3.Cross(Vector3.UnitY, aim - eye).Direction();
        var aside = Swing(PhaseTime, _side);
        var target = Enemy.Target.Live();
        if (target is not null && !_dealt.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(distance) * gun.damageScale))) aside = aside < 0f ? -SparesBy : SparesBy;
        gun.ReleaseTrigger();
        if (!gun.CanFireNow(Clock.PreciseTime)) return;
        if (Enemy.FireAt(gun, aim + right * aside + Vector3.UnitY * Dice.Rules.Range(-0.2f, 0.25f), Spread, out var report) && target is not null) _dealt.Add(target, report.damageDealt);
    }

    private void WalkUp()
    {
        var goal = Enemy.RecentlySeen(SweepFor) ?? Enemy.LastSeenPlace;
        if (Maths.FlatDistance(goal, Transform.Position) > WalksUpTo) Enemy.Walk.Go(goal, run: false);
        else Enemy.Walk.Halt();
    }

    private void Load()
    {
        Phase = Loads;
        Enemy.TelegraphSpecial(false);
        Enemy.Walk.Halt();
        Enemy.ShowWound(WoundSign.Tending);
        TakeCover();
        if (Enemy.Gun is not { } gun) return;
        gun.SetAmmo(0, Math.Max(gun.MagSize, gun.Reserve));
        gun.StartReload();
        Enemy.Bark(EnemyVoice.Line.Reloading);
    }

    private void StandUp()
    {
        Fill();
        EndIn(Rest(Pause));
    }

    private void EndIn(float pause)
    {
        (Phase, _nextAt) = (0, Clock.Time + pause);
        Enemy.TelegraphSpecial(false);
        if (Enemy.IsTending) Enemy.ShowWound(WoundSign.None);
    }

    private void Fill()
    {
        if (Enemy.Gun is not { } gun) return;
        gun.CancelReload();
        gun.SetAmmo(gun.MagSize, Math.Max(gun.MagSize, gun.Reserve));
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MercenaryCaptain>(EnemyRole.MercenaryCaptain);
}
