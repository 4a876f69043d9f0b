/*
 * Runs a volley in two methods: Think starts the wind-up when a target was seen lately at a
 * fitting distance, and Act counts it down and then throws, one grenade a call. The aim is fixed
 * when the wind-up starts, so a target that moves on can leave it behind. Act returns true for as
 * long as a volley is under way and false when there is none.
 */
namespace Quellor;

/// <summary>A heavy that lobs two grenades at a time, also to where it saw somebody last.</summary>
public sealed class LauncherHeavy(EnemyAI enemy) : EnemySpecial(enemy)
{
    private const float Windup = 0.8f;

    /// <summary>Metres to the target.</summary>
    private const float Nearest = 8f, Farthest = 30f;

    private const float FirstDelay = 5f, CooldownMin = 8f, CooldownMax = 11f;
    private const int Volley = 2;
    private const float ShotGap = 0.45f, Scatter = 2.2f, Fuse = 2f, FastestShot = 24f, RemembersFor = 3f;

    private float _nextVolley = Clock.Time + FirstDelay;
    private float _windupLeft;
    private int _shotsLeft;
    private float _nextShot;
    private Vector3 _aim;

    public override void Think(float distance)
    {
        if (_windupLeft > 0f || _shotsLeft > 0 || Clock.Time < _nextVolley || Enemy.MeleeWindingUp || Enemy.HeavyFiring) return;
        if (Enemy.RecentlySeen(RemembersFor) is not { } at || Vector3.Distance(at, Enemy.Transform.Position) is < Nearest or > Farthest) return;
        (_aim, _windupLeft) = (at, Windup);
        Enemy.TelegraphSpecial(true);
    }

    public override bool Act(float delta)
    {
        if (_windupLeft > 0f)
        {
            Enemy.Halt();
            _windupLeft -= delta;
            if (_windupLeft > 0f) return true;
            Enemy.TelegraphSpecial(false);
            (_shotsLeft, _nextShot) = (Volley, Clock.Time);
            return true;
        }

        if (_shotsLeft == 0) return false;
        if (Clock.Time < _nextShot) return true;
        var from = Enemy.HandPoint();
        var aside = Dice.Rules.InsideCircle() * Scatter;
        EnemyAI.PlanThrow(from, _aim + new Vector3(aside.X, 0f, aside.Y), out var velocity);
        Enemy.LaunchGrenade(EnemyGrenadeKind.Frag, from, velocity, Fuse, FastestShot);
        NetFxRelay.PlayForAll(Sfx.Land, from, 0.9f, 0.55f);
        _nextShot = Clock.Time + ShotGap;
        // The cooldown counts from the last shot: with throws at 10 s and 10.45 s, the next
        // wind-up can begin between 18.45 s and 21.45 s at the earliest.
        if (--_shotsLeft == 0) _nextVolley = Clock.Time + Dice.Rules.Range(CooldownMin, CooldownMax);
        return true;
    }

    public override void Cancel()
    {
        // The telegraph is on only during the wind-up, so it is taken back only then. _nextVolley
        // stays as it is: a volley that is cut short starts no cooldown.
        if (_windupLeft > 0f) Enemy.TelegraphSpecial(false);
        (_windupLeft, _shotsLeft) = (0f, 0);
    }
}
