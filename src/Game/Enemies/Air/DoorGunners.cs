namespace Quellor;

/// <summary>
/// No gun runs: the chopper circles wide and low with one flank to the squad, and the men in its doors pick people off. A green laser rests
/// on whoever is next; he breaks the line of sight, or shoots the man out of his seat.
/// </summary>
internal class DoorGunners(KiteFlight flight) : KiteArms(flight)
{
    private const float SlotMin = 11f, SlotMax = 15f, LooksEvery = 0.2f, PicksEvery = 0.25f, AfterLoss = 1.2f;

    /// <summary>Metres by which somebody seems nearer: people before all others, sentries last.</summary>
    private const float PrefersPeople = 25f, AvoidsStructures = 10f;

    private const float AimScale = 1.25f * 1.06f, Scatter = 0.1f;

    /// <summary>Whom somebody aims at, of whichever chopper, and when somebody was last shot at.</summary>
    private static readonly Dictionary<Combatant, DoorGunners> Marked = [];
    private static readonly Dictionary<Combatant, float> ShotAt = [];

    private readonly Place[] _places = [new(), new(), new(), new()];

    /// <summary>1 shows the right flank, -1 the left one.</summary>
    private float _flank = Dice.Rules.Chance(0.5f) ? 1f : -1f;

    private float _slotUntil = float.MaxValue;
    private bool _armed;
    private EnemyScaling _scaling = EnemyScaling.Default;

    private sealed class Place
    {
        /// <summary>A laser is out. Whom it rests on may be gone by now.</summary>
        public bool Aims;

        public Combatant? Target;

        /// <summary>Rounds that have left since he began to fire at him.</summary>
        public int Fired;

        public float Left, NextAim = float.MaxValue, NextLook;
    }

    public override (float From, float To) Circle => (32f, 42f);

    public override (float From, float To) Height => (18f, 24f);

    public override float Pace => 6f;

    public override bool WantsNewSlot => Clock.Time >= _slotUntil;

    public override bool IsFighting => Array.Exists(_places, static place => place.Aims);

    /// <summary>Seconds for which somebody is aimed at before he is fired at.</summary>
    protected virtual float AimsFor => AirUnitRules.SeatWindup;

    /// <summary>Seconds between two of them, for one man.</summary>
    protected virtual float RestsFor => Dice.Rules.Range(AirUnitRules.SeatPauseMin, AirUnitRules.SeatPauseMax);

    private DoorGunner[] Men => (Flight.Craft.Body.Live() as KiteGunship)?.Gunners ?? [];

    private static EnemyArchetype? Rifleman => GameAssets.I?.Enemy(EnemyRole.Marksman);

    public override Vector3 Face(Vector3 toSquad, Vector3 velocity) => toSquad.LengthSquared() < 1f ? velocity : -_flank * new Vector3(toSquad.Z, 0f, -toSquad.X).Direction();

    public override void Arrived()
    {
        for (var i = 0; i < _places.Length; i++) _places[i].NextAim = Clock.Time + AirUnitRules.SeatFirstDelay + AirUnitRules.SeatStagger * i;
        _slotUntil = Clock.Time + Dice.Rules.Range(SlotMin, SlotMax);
    }

    /// <summary>Turns the other flank now and then, and whenever nobody is left on this one.</summary>
    public override void SlotChosen()
    {
        if (Dice.Rules.Chance(0.5f) || !Array.Exists(Men, man => man.IsAlive && man.Side * _flank > 0f)) _flank = -_flank;
        _slotUntil = Clock.Time + Dice.Rules.Range(SlotMin, SlotMax);
    }

    public override void Step(float delta, bool mayAct)
    {
        var men = Men;
        if (!_armed) Arm(men);
        for (var i = 0; i < men.Length && i < _places.Length; i++)
        {
            var (man, place) = (men[i], _places[i]);
            if (!man.IsAlive) Stop(place, i);
            else if (place.Aims) Hold(man, place, i, delta, mayAct);
            else if (mayAct && Clock.Time >= place.NextAim && Clock.Time >= place.NextLook) Choose(man, place, i);
        }
    }

    public override void End()
    {
        for (var i = 0; i < _places.Length; i++) Stop(_places[i], i);
    }

    /// <summary>They are as tough as the marksmen of this wave.</summary>
    private void Arm(DoorGunner[] men)
    {
        _armed = true;
        var director = WaveDirector.I.Live();
        var wave = director?.CurveWave ?? 1;
        _scaling = ScalingTuning.ForWave(Math.Max(wave, 1), director?.Modifier ?? WaveModifier.None, false, EnemyRole.Marksman);
        var health = Rifleman?.health ?? 90f;
        health *= ScalingTuning.SpawnHealthScale(EnemyRole.Marksman, EnemyVariant.None, Math.Max(wave, 1), _scaling.health, 1f, PrestigeHooks.EnemyToughness(wave), MapBadges.EnemyHealthMult, 1f, health, 100f) * NightmareRules.Mult(director?.CurrentWave ?? 1);
        foreach (var man in men) man.Arm(health, Killed);
    }

    private void Killed(DamageInfo hit)
    {
        if (!Flight.Craft.IsDead) Economy.I.Live()?.ServerSeatKill(hit, WaveDirector.I.Live()?.RewardMultiplier(Flight.Craft) ?? 1f);
    }

    private void Choose(DoorGunner man, Place place, int seat)
    {
        place.NextLook = Clock.Time + PicksEvery;
        var (muzzle, least) = (man.Muzzle, float.MaxValue);
        Combatant? best = null;
        foreach (var body in Combatant.PlayerSide) Weigh(body, body.isHuman ? -PrefersPeople : 0f);
        if (!Flight.Craft.BossSparesSentries)
            foreach (var built in Combatant.Structures) Weigh(built, AvoidsStructures);
        if (best is null) return;
        (place.Aims, place.Target, place.Fired, place.Left) = (true, best, 0, AimsFor);
        Marked[best] = this;
        Flight.SeatAims(seat, best);

        void Weigh(Combatant body, float bias)
        {
            if (!body.IsTargetable) return;
            var distance = Vector3.Distance(muzzle, body.ChestPoint);
            if (distance > AirUnitRules.SeatRange || distance + bias >= least) return;
            var others = Marked.TryGetValue(body, out var by) && by.Flight.Exists() && !by.Flight.Craft.IsDead;
            if (!AirUnitRules.SeatMayAim(others, Clock.Time - ShotAt.GetValueOrDefault(body, -999f)) || !man.Sees(body)) return;
            (best, least) = (body, distance + bias);
        }
    }

    private void Hold(DoorGunner man, Place place, int seat, float delta, bool mayAct)
    {
        place.Left -= delta;
        var lost = !mayAct || place.Target.Live() is not { IsTargetable: true };
        if (!lost && place.Left > 0f && Clock.Time >= place.NextLook)
        {
            place.NextLook = Clock.Time + LooksEvery;
            lost = !man.Sees(place.Target!);
        }

        if (!lost && (place.Left > 0f || !Fires(man, place.Target!, seat, -place.Left, ref place.Fired))) return;
        // A burst whose target falls in the middle of it counts like a whole one.
        var fired = place.Fired > 0;
        if (fired) ShotAt[place.Target!] = Clock.Time;
        Stop(place, seat);
        place.NextAim = Clock.Time + (fired ? RestsFor : AfterLoss);
    }

    private void Stop(Place place, int seat)
    {
        if (!place.Aims) return;
        if (Marked.GetValueOrDefault(place.Target!) == this) Marked.Remove(place.Target!);
        (place.Aims, place.Target) = (false, null);
        Flight.SeatAims(seat, null);
    }

    /// <summary>Each frame from the moment on at which he has aimed for long enough.</summary>
    /// <param name="since">Seconds since then.</param>
    /// <param name="fired">Rounds at him so far.</param>
    /// <returns>Whether he is done with him.</returns>
    protected virtual bool Fires(DoorGunner man, Combatant target, int seat, float since, ref int fired)
    {
        fired++;
        Flight.SeatFires(seat);
        if (Rifleman is not { weapon: { } gun } type) return true;
        var muzzle = man.Muzzle;
        var way = (Combatant.CanSee(muzzle, target.ChestPoint) ? target.ChestPoint : target.HeadPoint) + Dice.Rules.InsideSphere() * Scatter - muzzle;
        var spread = MathF.Sqrt(Math.Max(way.Length() / 20f, 0.4f)) * type.aimError * AimScale / Math.Max(_scaling.accuracy, 0.2f) * (1f + 0.12f * target.Velocity.Length());
        var aimed = new ShotAim(muzzle, way.Direction(), Vector3.UnitY, spread, muzzle);
        Ballistics.FireShot(new Gunshot(gun, aimed, ShotMake.Plain, Flight.Object, Team.Enemies, Gunshot.AnySeed(), Math.Min(_scaling.damage, AirUnitRules.WaveDamageCap)));
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Marked.Clear();
        ShotAt.Clear();
    }
}
