/*
 * Lobs grenades in volleys, driven by two counters. Think waits out the cooldown, picks the spot
 * where somebody was lately seen, tests that a throw can reach it, and starts the windup. Act then
 * counts the windup down and fires the shots one by one at that fixed spot, so a target that moves
 * on isn't followed. IsBusy spans both phases and keeps Think from starting a second volley
 * meanwhile.
 */
namespace Quellor;

/// <summary>A heavy with a launcher lobs two grenades at a time, also to where it saw somebody last. It is packed with explosives, and fears them.</summary>
public sealed class LauncherVolley : EnemyAct
{
    private const float Windup = 0.8f;

    /// <summary>Metres to the target.</summary>
    private const float Nearest = 8f, Farthest = 30f;

    private const float FirstDelay = 5f, CooldownMin = 8f, CooldownMax = 11f;
    private const int Volley = 2;
    private const float ShotGap = 0.45f, Scatter = 2.2f, Fuse = 2f, FastestShot = 24f, RemembersFor = 3f, NoWay = 2f;
    private const float BlastWorth = 2f;

    /// <summary>Metres from a player at which he lets himself be heard, with a launcher or without.</summary>
    private const float AnnouncedWithin = 35f;

    /// <summary>
    /// Only the direction is sent; each peer places flash and sound at the tube of its own copy of
    /// the body.
    /// </summary>
    private static readonly RemoteCall<LauncherVolley, Vector3> Fired = new(SendTo.Everyone, static (heavy, way) => heavy.ShowShot(way));

    private bool _announced;
    private float _nextVolley;
    private float _windupLeft;
    private int _shotsLeft;
    private float _nextShot;
    private Vector3 _aim;

    private bool HasLauncher => Enemy.Variant == EnemyVariant.Explosive;

    public override bool IsBusy => _windupLeft > 0f || _shotsLeft > 0;

    public override void Begin(EnemyArchetype type) => _nextVolley = Clock.Time + FirstDelay;

    public override void Think(float distance)
    {
        // Stands before the launcher check, which returns early for the other variants.
        if (!_announced && EnemyAI.HumanWithin(Transform.Position, AnnouncedWithin))
        {
            _announced = true;
            Enemy.Bark(EnemyVoice.Line.HeavyOnStation);
        }

        if (!HasLauncher || IsBusy || Clock.Time < _nextVolley || Enemy.MeleeWindingUp || Enemy.HeavyFiring) return;
        // Out of range sets no new wait, so the next Think tries again.
        if (Enemy.RecentlySeen(RemembersFor) is not { } at || Vector3.Distance(at, Transform.Position) is < Nearest or > Farthest) return;
        // A trial without scatter. Its velocity is dropped, because each shot is planned afresh in
        // Act; a failure costs 2 seconds, not a whole cooldown.
        if (!Enemy.PlanGrenade(Muzzle, at, Fuse, hurts: true, out _))
        {
            _nextVolley = Clock.Time + NoWay;
            return;
        }

        (_aim, _windupLeft) = (at, Windup);
        Enemy.TelegraphSpecial(true);
    }

    public override bool Act(float delta)
    {
        if (_windupLeft > 0f)
        {
            Enemy.Walk.Halt();
            _windupLeft -= delta;
            if (_windupLeft > 0f) return true;
            Enemy.TelegraphSpecial(false);
            (_shotsLeft, _nextShot) = (Volley, Clock.Time);
            return true;
        }

        if (_shotsLeft == 0) return false;
        if (Clock.Time < _nextShot) return true;
        var from = Muzzle;
        var aside = Dice.Rules.InsideCircle() * Scatter;
        // A scattered spot that can't be reached still uses up its shot, so the volley always
        // ends.
        if (Enemy.PlanGrenade(from, _aim + new Vector3(aside.X, 0f, aside.Y), Fuse, hurts: true, out var velocity))
        {
            Enemy.LaunchGrenade(EnemyGrenadeKind.Frag, from, velocity, Fuse, FastestShot);
            Fired.Send(this, velocity.Direction());
        }

        _nextShot = Clock.Time + ShotGap;
        // Only the last shot starts the cooldown: with shots at 10.0 and 10.45, the next volley
        // may begin between 18.45 and 21.45.
        if (--_shotsLeft == 0) _nextVolley = Clock.Time + Dice.Rules.Range(CooldownMin, CooldownMax);
        return true;
    }

    public override float HitScale(in DamageInfo hit) => HasLauncher && hit.kind == DamageKind.Explosion ? BlastWorth : 1f;

    /// <summary>A flash only delays the volley.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why == Interruption.Blinded) return;
        // After the windup Act has already ended the telegraph. _nextVolley stays as it was, so a
        // broken volley costs no cooldown.
        if (_windupLeft > 0f) Enemy.TelegraphSpecial(false);
        (_windupLeft, _shotsLeft) = (0f, 0);
    }

    /// <summary>That of the tube on his shoulder, unless it pokes into a wall.</summary>
    private Vector3 Muzzle => EnemyGrenade.ClearOf(Enemy.EyePoint, Tube);

    /// <summary>
    /// Falls back to the hand where the body is no SoldierBody or has no live launcher muzzle.
    /// </summary>
    private Vector3 Tube => (Enemy.Body.Live() as SoldierBody)?.LauncherMuzzle.Live()?.Position ?? Enemy.HandPoint();

    private void ShowShot(Vector3 way)
    {
        Fx.WorldMuzzleFlash(Tube, way, null, false);
        AudioPlayer.Cue3D("Weapons/mortar__launch", Sfx.Land, Tube, 0.9f, 1.5f, 90f);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<LauncherVolley>(EnemyRole.Heavy);
}
