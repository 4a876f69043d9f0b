namespace Quellor.Content;

/// <summary>
/// Plays a match with the player's own hands: looks, walks, fires and reloads through the input that everybody uses. It sees no more than
/// a player would and aims like one. Trials, benchmarks and pictures put it on the local player.
/// </summary>
public class ScriptedPlayer : Component, IInputSource
{
    /// <summary>Metres from where he wants to stand.</summary>
    private const float Halt = 1.2f;

    private const float Reach = 60f;

    /// <summary>A dog with a charge on its back counts as so much nearer than it is.</summary>
    private const float BombsFirst = 0.4f;

    private const float FireWithin = 1.6f;
    private const float Shins = 0.3f;
    private const float BodyAtOneMetre = 15f;
    private const float KnifeReach = 1.4f;
    private const float ShopReach = 1.5f;
    private const float InTheWay = 2f;
    private const float WayAgain = 0.5f;
    private const float CornerReach = 0.3f;
    private const float HeldUp = 1.5f, Cornered = 15f;
    private const float BlastReach = 7f, StepsBack = 8f;
    private const float Highest = 60f;
    private const float SightsFrom = 8f;
    private const float Learns = 3f, ShieldNear = 5f;

    private readonly Dice _dice = new(7);
    private readonly NavigationPath _way = new();
    private EnemyAI? _target;
    private Vector2 _miss;
    private float _nextLook;
    private float _noticedAt;
    private float _nextPull;
    private bool _throws;
    private bool _pressesCrouch;
    private Vector3 _wayTo;
    private float _nextWay;
    private int _corner;
    private Vector3 _passed;
    private float _passedAt;

    /// <summary>The better of his guns, while it has no rounds.</summary>
    private WeaponInstance? _dry;

    /// <summary>Degrees a second that the view turns at most.</summary>
    public float TurnRate { get; set; } = 260f;

    /// <summary>Seconds from seeing somebody to aiming at him.</summary>
    public float Reaction { get; set; } = 0.35f;

    /// <summary>Seconds between two looks around for whom to shoot at.</summary>
    public float LooksEvery { get; set; } = 0.25f;

    /// <summary>Degrees by which the aim is off.</summary>
    public float Error { get; set; } = 0.7f;

    /// <summary>Lets go of the trigger now and then.</summary>
    public bool Bursts { get; set; } = true;

    /// <summary>Shoots below a riot shield once he has seen that nothing else helps, and goes around one that stands before him.</summary>
    public bool LearnsShields { get; set; }

    /// <summary>Takes whoever goes down for dead, so there is time to help him up.</summary>
    public bool SparesWounded { get; set; }

    /// <summary>Gets rounds also without money.</summary>
    public bool HasCredit { get; set; }

    /// <summary>Shots that the player has fired.</summary>
    public int Shots { get; private set; }

    protected PlayerCombat Hands { get; private set; } = null!;

    /// <summary>Whom the player shoots at.</summary>
    [Live]
    protected EnemyAI? Target => _target;

    /// <summary>Where the player wants to stand: at first where they were taken over.</summary>
    protected Vector3 Post { get; set; }

    /// <summary>Metres from there at which he stops.</summary>
    protected float StopsWithin { get; set; } = Halt;

    protected bool Crouches { get; set; }

    protected bool UsesSights { get; set; }

    /// <summary>From the hip one would miss him.</summary>
    protected bool TargetIsFar => Target is { } enemy && Vector3.Distance(enemy.Transform.Position, Transform.Position) > SightsFrom;

    /// <summary>Once: the launcher under the barrel, or other bolts.</summary>
    protected bool PressLauncher { get; set; }

    protected override void OnCreated()
    {
        Hands = Object.Get<PlayerCombat>()!;
        Post = Transform.Position;
        Hands.input!.extraSources.Add(this);
    }

    protected override void OnDestroyed() => Hands.input.Live()?.extraSources.Remove(this);

    /// <summary>Throws a grenade to where he looks. Credit buys those too.</summary>
    protected void ThrowFrag()
    {
        if (HasCredit) Object.Get<PlayerEquipment>()?.SetStartKit(2, 0, 0);
        _throws = true;
    }

    /// <summary>A few times a second: where to stand, and how.</summary>
    protected virtual void Decide() { }

    public void Fill(ref InputFrame frame)
    {
        if (Hands.health.Live() is not { IsAlive: true } || Hands.Current is not { } gun) return;
        if (Hands.DogPinned)
        {
            // One blow in time gets free.
            frame.meleePressed = (1f - Hands.DogPinLeft01) * HoundAttack.PinWindow > Reaction + 0.3f;
            return;
        }

        if (Clock.Time >= _nextLook)
        {
            _nextLook = Clock.Time + LooksEvery;
            Notice();
            Decide();
        }

        if (SetsUpSentry(ref frame)) return;
        (frame.grenadePressed, _throws) = (_throws, false);
        (frame.launcherPressed, PressLauncher) = (PressLauncher, false);
        frame.slotPressed = OtherGun(gun);
        if (frame.slotPressed > 0) return;
        if (IsDry(gun))
        {
            var blocker = Nearest();
            // A knife takes minutes on a boss, and one gets past him.
            var isBlocked = blocker is { IsBoss: false } && blocker.Exists() && Vector3.Distance(blocker.Transform.Position, Transform.Position) < InTheWay;
            // Whom somebody holds in a corner would stand there without a round for ever.
            if (HasCredit && Clock.Time - _passedAt > Cornered) Hands.RefillAllAmmo();
            else if (!isBlocked && (HasCredit || Shopping.CanBuyRounds(Hands)) && ShopFor(ArmoryKind.Weapons) is { } shop)
            {
                Walk(ref frame, shop, ShopReach);
                if (Maths.FlatDistance(shop, Transform.Position) >= ShopReach + 0.5f) return;
                if (HasCredit) Hands.RefillAllAmmo();
                else Shopping.BuyRounds(Hands);
                return;
            }

            // Nothing left to shoot, and no way to the shop: the knife, for whoever is nearest, or one would push against him on the way to another.
            if (blocker.Exists())
            {
                Charge(ref frame, blocker);
                return;
            }
        }

        Walk(ref frame, WayOut() ?? AroundShield() ?? Post, StopsWithin);
        frame.crouchPressed = _pressesCrouch = !_pressesCrouch && Crouches != Hands.motor!.IsCrouching;
        if (gun.IsEmpty || (!_target.Exists() && gun.Mag < gun.MagSize / 2)) frame.reloadPressed = !gun.IsReloading && gun.Reserve > 0;
        if (_target.Live() is not { IsDead: false } enemy || Spares(enemy) || Clock.Time - _noticedAt < Reaction) return;
        var off = Aim(ref frame, enemy);
        frame.aimHeld = UsesSights;
        // A rocket that has no hold of him yet would fly past.
        if (Hands.RewardLockTarget.Exists() && !RewardGunRules.Locked(Hands.RewardLockProgress)) return;
        if (off > Math.Max(FireWithin, BodyAtOneMetre / Vector3.Distance(enemy.Transform.Position, Transform.Position)) || Clock.Time < _nextPull) return;
        frame.fireHeld = frame.firePressed = true;
        Shots++;
        if (!gun.data.automatic) _nextPull = Clock.Time + Math.Max(0.18f, 60f / gun.data.rpm);
        else if (Bursts && _dice.Chance(0.12f)) _nextPull = Clock.Time + 0.25f;
    }

    /// <summary>The slot of the long gun that he takes instead: the second while the first has nothing left to fire, and the first again once it does. 0 for none.</summary>
    private int OtherGun(WeaponInstance gun)
    {
        var slot = 1 - Hands.LoadoutSlotOf(gun);
        if (slot is not (0 or 1) || Hands.InLoadout(slot) is not { } other || IsDry(other) || !PlayerCombat.IsPrimaryWeapon(other.data)) return 0;
        if (IsDry(gun)) _dry = gun;
        else if (other != _dry || other.data.price < gun.data.price) return 0;
        return slot + 1;
    }

    private static bool IsDry(WeaponInstance gun) => gun.IsEmpty && gun.Reserve == 0;

    /// <summary>A sentry that has been bought stands before the next wave comes, on the first side with room for it.</summary>
    private bool SetsUpSentry(ref InputFrame frame)
    {
        if (WaveDirector.I is not { Phase: WavePhase.Intermission } || Object.Get<PlayerEquipment>() is not { Sentries: > 0 } gear) return false;
        frame.lookDegrees = new Vector2(TurnRate * Clock.Delta, 0f);
        (frame.sentryPressed, frame.firePressed) = (!gear.IsCarryingSentry, gear.IsCarryingSentry && gear.CarrySpotValid);
        return true;
    }

    /// <summary>Something nearby that is about to go off, and that one hears beep or sees on the display.</summary>
    protected Vector3? AboutToBlow()
    {
        foreach (var charge in BombCorpse.All)
            if (IsNear(charge.Transform.Position)) return charge.Transform.Position;
        foreach (var grenade in EnemyGrenade.Live)
            if (grenade is { IsEnemy: true, Kind: EnemyGrenadeKind.Frag } && IsNear(grenade.Position)) return grenade.Position;
        foreach (var bomb in PlantedBomb.All)
            if (bomb is BossC4 { Done: false } && IsNear(bomb.Transform.Position)) return bomb.Transform.Position;
        return null;

        bool IsNear(Vector3 at) => Vector3.Distance(at, Transform.Position) < BlastReach;
    }

    protected Vector3 AwayFrom(Vector3 threat)
    {
        var (best, most) = (Transform.Position, 0f);
        for (var angle = 0f; angle < 360f; angle += 45f)
        {
            if (!Navigation.Sample(Transform.Position + Look.Yaw(angle).Forward() * StepsBack, 2f, out var spot) || Vector3.DistanceSquared(spot, threat) <= most) continue;
            (best, most) = (spot, Vector3.DistanceSquared(spot, threat));
        }

        return best;
    }

    /// <summary>Where to go to fight somebody who doesn't come: to him, or out from under the roof when he flies.</summary>
    protected Vector3 PlaceToMeet(EnemyAI enemy)
    {
        if (enemy.Archetype?.Is(EnemyTraits.Flies) != true) return enemy.Transform.Position;
        // High walls hide as much as roofs do.
        Vector3? open = null;
        for (var radius = 0f; radius <= 36f; radius += 4f)
            for (var angle = 0f; angle < 360f; angle += 45f)
            {
                if (UnderSky(Transform.Position + Look.Yaw(angle).Forward() * radius) is not { } spot) continue;
                // He stops a step short of it.
                var halt = spot + (Transform.Position - spot).Flat().Direction() * Halt;
                if (!SkyCheck.Covered(halt) && !Combatant.SightBlocked(halt + Vector3.UnitY * 1.6f, enemy.Transform.Position)) return spot;
                open ??= spot;
            }

        return open ?? Transform.Position;
    }

    /// <summary>Open ground here, at whatever height it lies.</summary>
    private static Vector3? UnderSky(Vector3 place) =>
        Physics.Ray(place with { Y = PlayArea.GroundY + Highest }, -Vector3.UnitY, 2f * Highest, Combatant.EnvMask, out var ground) && Navigation.Sample(ground.Point, 1f, out var spot) && !SkyCheck.Covered(spot) ? spot : null;

    /// <summary>The landing zone, once it is called.</summary>
    protected virtual Vector3? WayOut() =>
        WaveDirector.I is { Extraction: ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board } director ? director.ExtractionZone : null;

    /// <summary>Where to stand to buy goods of this kind.</summary>
    protected static Vector3? ShopFor(ArmoryKind kind) =>
        Interactable.All.Find(one => one is Armory { IsOpen: true } shop && shop.kind == kind) is { } shelf && Navigation.Sample(shelf.Transform.Position, 3f, out var ground) ? ground : null;

    /// <summary>Factor on how far away somebody seems when it is decided whom to shoot first.</summary>
    protected virtual float Nearness(EnemyAI enemy) => enemy.Variant == EnemyVariant.Bomb ? BombsFirst : 1f;

    private void Notice()
    {
        var eye = Object.Get<Combatant>()!.EyePoint;
        EnemyAI? nearest = null;
        var least = float.MaxValue;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (Spares(enemy)) continue;
            var distance = Vector3.Distance(enemy.Transform.Position, Transform.Position);
            var seems = distance * Nearness(enemy);
            // Whom one looks out for is noticed from farther away.
            if (Math.Min(distance, seems) >= Reach || seems >= least || enemy.Combatant!.ShownTo(eye) is null) continue;
            (nearest, least) = (enemy, seems);
        }

        if (nearest != _target) _noticedAt = Clock.Time;
        _target = nearest;
        _miss = _dice.InsideCircle() * Error;
    }

    private bool Spares(EnemyAI enemy) => SparesWounded && enemy.IsWounded;

    private EnemyAI? Nearest()
    {
        EnemyAI? nearest = null;
        foreach (var enemy in EnemyAI.Alive)
            if (!nearest.Exists() || Vector3.DistanceSquared(enemy.Transform.Position, Transform.Position) < Vector3.DistanceSquared(nearest.Transform.Position, Transform.Position)) nearest = enemy;
        return nearest;
    }

    /// <summary>What to aim at.</summary>
    protected virtual Vector3 PointOn(EnemyAI enemy, Vector3 eye) => (LearnsShields && Clock.Time - _noticedAt > Learns ? PastShield(enemy, eye) : null) ?? enemy.Combatant!.ShownTo(eye) ?? enemy.Combatant!.ChestPoint;

    protected static bool HasShield(EnemyAI enemy) => enemy.BossMove is SiegeShield || (enemy.Object.Get<ShieldBearer>() is not null && !enemy.ShieldDown);

    /// <summary>What shows of somebody with a shield: the shins below it, or the helmet over a wall; null when that can't be seen, or he has none.</summary>
    protected static Vector3? PastShield(EnemyAI enemy, Vector3 eye)
    {
        if (!HasShield(enemy)) return null;
        var shown = enemy.BossMove is SiegeShield ? enemy.Combatant!.EyePoint : enemy.Transform.Position + Vector3.UnitY * Shins;
        return Combatant.CanSee(eye, shown) ? shown : null;
    }

    /// <summary>The next step on the way around somebody whom nothing reaches from the front.</summary>
    protected static Vector3 Behind(EnemyAI enemy, Vector3 here)
    {
        const float Apart = 4f, Step = 60f;
        var (at, back) = (enemy.Transform.Position, enemy.Transform.Forward * -1f);
        var from = Look.YawOf(here - at);
        return at + Look.Yaw(from + Math.Clamp(Maths.DeltaAngle(from, Look.YawOf(back)), -Step, Step)).Forward() * Apart;
    }

    /// <summary>Whoever has a shield right before him goes around it.</summary>
    private Vector3? AroundShield() => LearnsShields && Target is { } enemy && HasShield(enemy) && Vector3.Distance(enemy.Transform.Position, Transform.Position) < ShieldNear ? Behind(enemy, Transform.Position) : null;

    /// <summary>Turns towards an enemy and returns the degrees that are left.</summary>
    private float Aim(ref InputFrame frame, EnemyAI enemy)
    {
        var motor = Hands.motor!;
        var eye = Hands.rig!.AimOrigin;
        var way = PointOn(enemy, eye) - eye;
        var yaw = Maths.DeltaAngle(motor.Yaw, Look.YawOf(way) + _miss.X);
        var pitch = -MathF.Asin(Math.Clamp(way.Direction().Y, -1f, 1f)) * Maths.RadiansToDegrees + _miss.Y - motor.Pitch;
        var most = TurnRate * Clock.Delta;
        frame.lookDegrees = new Vector2(Math.Clamp(yaw, -most, most), -Math.Clamp(pitch, -most, most));
        // Whoever looks straight up needn't turn for what is above him.
        return Math.Max(Math.Abs(yaw) * MathF.Cos(motor.Pitch * Maths.DegreesToRadians), Math.Abs(pitch));
    }

    private void Charge(ref InputFrame frame, EnemyAI enemy)
    {
        Aim(ref frame, enemy);
        Walk(ref frame, enemy.Transform.Position, KnifeReach);
        frame.meleePressed = Maths.FlatDistance(enemy.Transform.Position, Transform.Position) < KnifeReach;
    }

    private void Walk(ref InputFrame frame, Vector3 goal, float near)
    {
        var here = Transform.Position;
        if (Maths.FlatDistance(goal, here) < near)
        {
            _passedAt = Clock.Time;
            return;
        }

        if (Clock.Time >= _nextWay || Vector3.DistanceSquared(goal, _wayTo) > 1f)
        {
            (_nextWay, _wayTo, _corner) = (Clock.Time + WayAgain, goal, 1);
            if (!Navigation.FindPath(here, goal, _way)) _way.Corners.Clear();
        }

        if (_way.Corners.Count == 0)
        {
            // He stands on something that has no way down: off it, now on this side, now on that.
            var off = Look.Yaw((int)(Clock.Time / HeldUp) * 100f - Hands.motor!.Yaw).Forward();
            frame.move = new Vector2(off.X, off.Z);
            return;
        }

        while (_corner < _way.Corners.Count - 1 && (_way.Corners[_corner] - here).Flat().Length() < CornerReach) _corner++;
        if (_corner >= _way.Corners.Count) return;
        if (Vector3.DistanceSquared(here, _passed) > 0.25f) (_passed, _passedAt) = (here, Clock.Time);
        // Something is in the way that the ground knows nothing of: around it, now on this side, now on that.
        var aside = Clock.Time - _passedAt < HeldUp ? 0f : (int)(Clock.Time / HeldUp) % 2 == 0 ? 70f : -70f;
        var way = Vector3.Transform((_way.Corners[_corner] - here).Flat().Direction(), Look.Yaw(aside - Hands.motor!.Yaw));
        frame.move = new Vector2(way.X, way.Z);
    }
}
