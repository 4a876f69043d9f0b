namespace Quellor;

public enum DronePhase : byte
{
    // Those that ram.
    Orbit, Lock, Dive, Spent,

    // Those that drop grenades.
    Transit, Tell, Climb,
}

/// <summary>What a drone may do when. It knows nothing but the time; whoever flies the drone asks it, and says what has happened.</summary>
public sealed class DroneBrain
{
    private float _phaseStart, _orbitReadyAt, _lockoutUntil, _nextDropAt;
    private Combatant? _target;
    private bool _holdsToken;

    public DronePhase Phase { get; private set; }

    public bool Bomber { get; private set; }

    /// <summary>Whom it has locked on to. Only he has been warned.</summary>
    public Combatant? Target => _target;

    /// <summary>A bomber's grenade is ready.</summary>
    public bool DropDue(float now) => now >= _nextDropAt;

    /// <summary>The next grenade has to wait until then.</summary>
    public void HoldDrop(float until) => _nextDropAt = Math.Max(_nextDropAt, until);

    public void InitKamikaze(float now, float orbitDelay) => (_target, Bomber, Phase, _phaseStart, _lockoutUntil, _orbitReadyAt) = (null, false, DronePhase.Orbit, now, 0f, now + orbitDelay);

    public void InitBomber(float now) => (_target, Bomber, Phase, _phaseStart, _lockoutUntil, _nextDropAt) = (null, true, DronePhase.Transit, now, 0f, now + DroneRules.BomberFirstDelay);

    public bool WantsLock(float now) => !Bomber && Phase == DronePhase.Orbit && now >= _orbitReadyAt && now >= _lockoutUntil;

    public bool TryLock(Combatant target, float now)
    {
        if (!WantsLock(now) || !DroneTokens.Take(target, now)) return false;
        (_target, _holdsToken) = (target, true);
        Enter(DronePhase.Lock, now);
        return true;
    }

    public bool LockDone(float now) => Phase == DronePhase.Lock && now - _phaseStart >= DroneRules.LockTime;

    public bool BeginDive(float now)
    {
        if (!LockDone(now)) return false;
        Enter(DronePhase.Dive, now);
        return true;
    }

    /// <summary>True once: now it blows up.</summary>
    public bool Detonate(float now)
    {
        if (Phase != DronePhase.Dive) return false;
        LetGo(now, blasted: true);
        Enter(DronePhase.Spent, now);
        return true;
    }

    /// <param name="lockout">Seconds without an attack.</param>
    public void Abort(float now, float lockout, float orbitDelay)
    {
        if (Phase is DronePhase.Lock or DronePhase.Dive)
        {
            LetGo(now, blasted: false);
            _orbitReadyAt = now + orbitDelay;
            Enter(DronePhase.Orbit, now);
        }
        else if (Phase == DronePhase.Tell) Enter(DronePhase.Transit, now);

        _lockoutUntil = Math.Max(_lockoutUntil, now + lockout);
    }

    public void Flashed(float now, float blind) => Abort(now, Math.Max(blind, 1f), 1f);

    public void Died(float now)
    {
        if (Phase == DronePhase.Spent) return;
        LetGo(now, Phase == DronePhase.Dive);
        Enter(DronePhase.Spent, now);
    }

    public bool CanTell(float now, bool overhead, bool clearSky) => Bomber && Phase == DronePhase.Transit && DropDue(now) && now >= _lockoutUntil && overhead && clearSky;

    public void BeginTell(float now)
    {
        if (Phase == DronePhase.Transit) Enter(DronePhase.Tell, now);
    }

    /// <summary>True once, when the warning has lasted long enough: the grenade falls.</summary>
    public bool Drop(float now)
    {
        if (Phase != DronePhase.Tell || now - _phaseStart < DroneRules.BomberTell) return false;
        _nextDropAt = now + DroneRules.BomberCooldown;
        Enter(DronePhase.Climb, now);
        return true;
    }

    /// <summary>True when it comes back for more.</summary>
    public bool ClimbStep(float now)
    {
        if (Phase != DronePhase.Climb || now - _phaseStart < DroneRules.BomberClimbTime) return false;
        Enter(DronePhase.Transit, now);
        return true;
    }

    private void Enter(DronePhase phase, float now) => (Phase, _phaseStart) = (phase, now);

    private void LetGo(float now, bool blasted)
    {
        if (_holdsToken) DroneTokens.Release(_target!, now, blasted);
        (_holdsToken, _target) = (false, null);
    }
}

/// <summary>Who is being rammed, and who has just been: shared by all drones.</summary>
public static class DroneTokens
{
    private const int MostRemembered = 64;

    private static readonly Dictionary<Combatant, (int Divers, float NextLock)> Slots = [];
    private static readonly Dictionary<Combatant, float> LastBlast = [];

    public static bool Take(Combatant target, float now)
    {
        var (divers, next) = Slots.GetValueOrDefault(target, (0, float.MinValue));
        if (divers >= DroneRules.MaxDiversPerTarget || now < next) return false;
        Slots[target] = (divers + 1, next);
        return true;
    }

    /// <param name="blasted">One has just blown up on him: he is left alone for a while.</param>
    public static void Release(Combatant target, float now, bool blasted)
    {
        if (!Slots.TryGetValue(target, out var slot)) return;
        var next = blasted ? Math.Max(slot.NextLock, now + DroneRules.TargetGap) : slot.NextLock;
        if (slot.Divers <= 1 && now >= next) Slots.Remove(target);
        else Slots[target] = (Math.Max(slot.Divers - 1, 0), next);
    }

    public static bool BlastMayHurt(Combatant body, float now) => now - LastBlast.GetValueOrDefault(body, float.MinValue) >= DroneRules.PlayerBlastGap;

    public static void NoteBlast(Combatant body, float now)
    {
        LastBlast[body] = now;
        if (LastBlast.Count > MostRemembered) LastBlast.Clear();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void Reset()
    {
        Slots.Clear();
        LastBlast.Clear();
    }
}
