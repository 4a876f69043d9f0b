namespace Quellor;

/// <summary>Goes where people will pass, kneels there for two seconds, and leaves a mine. Hit or blinded, he breaks off.</summary>
public sealed class MineLaying : EnemyAct
{
    private const int MinesEach = 2;
    private const float PlantSeconds = 2f, FirstMin = 1f, FirstMax = 3f;

    /// <summary>Seconds until he tries again: after a mine, a place that was taken, a heavy hit, a flash, and where no place was good.</summary>
    private const float AfterMine = 3f, AfterNone = 14f, AfterHit = 5f, AfterFlash = 3f, NoPlace = 4f;

    /// <summary>Metres at which he is there, and seconds after which he gives a place up.</summary>
    private const float Arrives = 1.4f, GivesUpAfter = 25f;

    /// <summary>Metres up or down from which a place is on another floor.</summary>
    private const float Storey = 2.5f;

    /// <summary>Metres before him at which he puts it down, and that it is kept from others.</summary>
    private const float Ahead = 0.4f, AheadAtMost = 0.7f, Apart = 3f;

    private const float DisturbedBy = 0.2f;

    private Vector3? _place;
    private float _placeUntil;
    private float _next;
    private float _plantLeft;
    private int _laid;

    public override bool IsBusy => _plantLeft > 0f;

    /// <summary>Whoever is sent to find somebody has no time for it.</summary>
    private bool MayLay => !Enemy.StallHunting && _laid < MinesEach && EnemyMine.ThisWaveCount < EnemyMine.MostOfWave;

    public override void Begin(EnemyArchetype type) => _next = Clock.Time + Dice.Rules.Range(FirstMin, FirstMax);

    public override bool ThinkFirst() => IsBusy && KeepsAtIt();

    public override bool Steer(float distance)
    {
        if (Clock.Time < _next || !MayLay) return false;
        if (_place is null || Clock.Time > _placeUntil)
        {
            _place = MineSpots.Pick(Transform.Position, Enemy.ThreatPos()) ?? MineSpots.OnRoute(Transform.Position, Enemy.ThreatPos());
            _placeUntil = Clock.Time + GivesUpAfter;
            if (_place is null) _next = Clock.Time + NoPlace;
        }

        if (_place is not { } place) return false;
        Enemy.ReleaseCover();
        if (Maths.FlatDistance(place, Transform.Position) < Arrives && Math.Abs(place.Y - Transform.Position.Y) < Storey)
        {
            _plantLeft = PlantSeconds;
            Enemy.TelegraphSpecial(true);
            Enemy.Walk.Halt();
            Enemy.Bark(EnemyVoice.Line.PlantingCharge);
            return true;
        }

        Enemy.Doing = EnemyAI.State.Flank;
        Enemy.Walk.Go(place, run: true);
        return true;
    }

    /// <summary>He doesn't look up from it.</summary>
    public override bool ActAlone(float delta)
    {
        if (!IsBusy) return false;
        Enemy.Walk.Halt();
        if (_plantLeft > delta)
        {
            _plantLeft -= delta;
            return true;
        }

        var place = _place;
        End(AfterNone);
        Lay(place);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (IsBusy && hit.amount >= DisturbedBy * Enemy.Health!.max) End(AfterHit);
    }

    public override void Interrupted(Interruption why)
    {
        // Somebody waits for him there, and he would run back to a place far behind him.
        if (why == Interruption.Moved) End(AfterNone);
        else if (IsBusy && why != Interruption.NoTarget) End(why == Interruption.Blinded ? AfterFlash : 0f);
    }

    private void End(float wait)
    {
        (_plantLeft, _place, _next) = (0f, null, Clock.Time + wait);
        Enemy.TelegraphSpecial(false);
    }

    private void Lay(Vector3? wanted)
    {
        if (!MayLay) return;
        var at = Transform.Position;
        var way = wanted is { } place ? (place - at).Flat() : default;
        var spot = at + (way.Length() > 0.1f ? way.Direction() * Math.Min(way.Length(), AheadAtMost) : Transform.Forward * Ahead);
        if (!Navigation.Sample(spot, 1f, out spot) || MineSpots.OnSlope(spot)) spot = at;
        if (MineSpots.OnSlope(spot) || EnemyMine.AnyNear(spot, Apart)) return;
        if (ShownGround.Below(spot + Vector3.UnitY * 0.6f, 1f, out var ground)) spot = ground.Point;
        _laid++;
        _next = Clock.Time + AfterMine;
        EnemyMine.Plant(Enemy, spot, Dice.Rules.Range(0f, 360f));
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MineLaying>(EnemyRole.Sapper);
}
