namespace Quellor;

/// <summary>
/// He shoots like any soldier, while his dogs circle. Then a flag goes up and he whistles: a second later they leap, all at once. When none
/// is left he calls for more, which takes him longer; one hit from a player is enough to stop him.
/// </summary>
public sealed class Houndmaster : BossMove
{
    private const byte Whistles = 1, Calls = 2;

    private const float WhistleTime = 1f, PointsFor = 0.3f, CallTime = 1.5f;
    private const float FirstAfter = 6f, LeastPause = 13f, MostPause = 16f, SpoiltPause = 4f, KnowsFor = 5f;

    /// <summary>Seconds after the death of the last dog, and in which the new ones must have come.</summary>
    private const float MournsFor = 3f, ComeWithin = 12f;

    private const int NewDogs = 2;

    /// <summary>Metres at which a dog still hears him.</summary>
    private const float Heard = 35f;

    private const string Flag = "BossFlag";

    /// <summary>Seen before sand and sky alike.</summary>
    private static readonly Color Violet = new(0.72f, 0.16f, 1f);

    private static readonly Posture FlagAloft = new() { LeftHand = new Vector3(-0.24f, 1.24f, 0.06f), InLeftHand = Flag, Bend = -8f };
    private static readonly Posture Points = new() { LeftHand = new Vector3(-0.18f, 0.66f, 0.66f), InLeftHand = Flag, Bend = 12f, Turn = 12f };

    private float _nextWhistle, _packDeadAt;
    private SoundSource? _call;
    private Light? _lamp;
    private BossSign? _sign;

    public override string StateWord => Phase == Calls ? "CALLING DOGS" : "";

    public override (int State, float Seconds) Ending => (BodyStates.BossCalls, 2f);

    /// <summary>On one knee, a hand on the neck of a dog that is held back.</summary>
    protected override Posture Greeting => new() { Kneels = true, Bend = 10f, GunUp = 20f, LeftHand = new Vector3(-0.46f, 0.12f, 0.30f) };

    public override Posture Posture => Phase switch
    {
        Whistles => PhaseTime < WhistleTime - PointsFor ? FlagAloft : Points,
        // The arm goes around over his head.
        Calls => new Posture { LeftHand = new Vector3(-0.2f + 0.22f * MathF.Cos(9f * PhaseTime), 1.14f, 0.04f + 0.22f * MathF.Sin(9f * PhaseTime)), InLeftHand = Flag, Bend = -6f },
        _ => base.Posture,
    };

    public override void Begin(EnemyArchetype type)
    {
        (_nextWhistle, _packDeadAt) = (Clock.Time + FirstAfter, -1f);
        Phase = 0;
    }

    public override bool Steer(float distance)
    {
        if (Phase == 0)
        {
            if (Dogs().Any()) _packDeadAt = -1f;
            else if (_packDeadAt < 0f) _packDeadAt = Clock.Time;
            if (_packDeadAt >= 0f && Clock.Time - _packDeadAt >= MournsFor) Phase = Calls;
            else if (Clock.Time >= _nextWhistle && KnownAim(KnowsFor) is not null && Dogs().Any(Hears)) Whistle();
            else return false;
            Enemy.ReleaseCover();
        }

        return KeepsAtIt();
    }

    public override bool Act(float delta)
    {
        if (Phase == 0) return false;
        Enemy.Walk.Halt();
        if (Phase == Whistles && PhaseTime >= WhistleTime) (Phase, _nextWhistle) = (0, Clock.Time + Rest(Dice.Rules.Range(LeastPause, MostPause)));
        else if (Phase == Calls && PhaseTime >= CallTime)
        {
            (Phase, _packDeadAt, _nextWhistle) = (0, Clock.Time + ComeWithin, Math.Max(_nextWhistle, Clock.Time + FirstAfter));
            WaveDirector.I.Live()?.ServerBossReinforce(Enemy, EnemyRole.Hound, NewDogs, ComeWithin, EnemyVariant.Bomb);
        }

        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (Phase == Calls && hit.attackerTeam == Team.Players && BossTop.SpoilAmount(1f, BossTopLive.IsFromPlayer(hit), BossTopLive.Pressure) > 0f) FallSilent();
    }

    /// <summary>A whistle is too short for a flash to stop it.</summary>
    public override void Interrupted(Interruption why)
    {
        if (Phase == Calls) FallSilent();
        if (Phase != Whistles || why == Interruption.Blinded) return;
        (Phase, _nextWhistle) = (0, Clock.Time + SpoiltPause);
        foreach (var dog in Dogs()) dog.HoldBack();
    }

    protected internal override void Orphans(EnemyAI escort) => escort.Object.Get<HoundAttack>()?.Flee();

    protected override void ShowPhase(byte before, byte now)
    {
        if (now == Whistles) AudioPlayer.Cue3D("Boss/houndmaster__whistle", Sfx.Beep, Enemy.EyePoint, 1f, 1.6f, 110f, by: Transform);
        if (before == Calls && _call.Exists()) _call.Stop();
        if (now != Calls) return;
        Shout(Cry.Attack);
        if (!_call.Exists()) _call = Object.Add<SoundSource>(static voice => (voice.SpatialBlend, voice.RollOff, voice.MinDistance, voice.MaxDistance) = (1f, RollOff.Linear, 3f, 110f));
        (_call.Clip, _call.Volume) = (SoundBank.Named("Boss/houndmaster__recall"), GameSettings.EffectsVolume);
        _call.Play();
    }

    protected override void ShowFrame(float delta)
    {
        if (!_lamp.Exists())
        {
            _lamp = new SceneObject("Signal", Transform).Add<Light>();
            (_lamp.Range, _lamp.Color, _lamp.Intensity) = (3f, Violet, 0f);
        }

        var signals = Phase != 0 && !Enemy.IsDead;
        _lamp.Transform.Position = FistPoint;
        _lamp.Intensity = Maths.MoveTowards(_lamp.Intensity, signals ? 4f : 0f, 25f * delta);
        _lamp.Enabled = _lamp.Intensity > 0.01f;
        (_sign ??= new BossSign(Transform, Violet)).Show(FistPoint, signals ? 1f : 0f);
    }

    private void Whistle()
    {
        Phase = Whistles;
        foreach (var dog in Dogs()) dog.Release(Clock.Time + WhistleTime);
    }

    private void FallSilent() => (Phase, _packDeadAt) = (0, Clock.Time);

    private IEnumerable<HoundAttack> Dogs() => Enemy.BossEscort.Where(static dog => dog is { IsDead: false, IsSpawned: true }).Select(static dog => dog.Object.Get<HoundAttack>()).OfType<HoundAttack>();

    private bool Hears(HoundAttack dog) => Vector3.Distance(dog.Transform.Position, Transform.Position) <= Heard;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Houndmaster>(EnemyRole.Houndmaster);
}
