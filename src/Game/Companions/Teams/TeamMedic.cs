namespace Quellor;

/// <summary>
/// The medic of a support team: treats players and their companions with his own hands, puts a medkit down now and then, and helps somebody up
/// once a wave.
/// </summary>
public sealed class TeamMedic : CompanionKit
{
    /// <summary>How much he wants to help: more than to fight, less than to fetch somebody who is down.</summary>
    private const float GoesWish = 0.9f, TreatsWish = 0.92f;

    /// <summary>Metres beside the patient where he stands, from which he begins to run, and beyond which a treatment ends.</summary>
    private const float StandsOff = 1.4f, RunsBeyond = 6f, FollowsBeyond = 4f, LosesBeyond = 6f;

    /// <summary>Metres up or down to which his hands reach. Farther than that he has to climb, if a way leads there.</summary>
    private const float HandsRise = 2.5f;

    /// <summary>A treatment that gave less was none.</summary>
    private const float GaveNothing = 0.5f;

    // Medkits: seconds until the first and between two; who counts as hurt, and how far from him.
    private const float FirstKitAfter = 15f, KitEvery = 40f, KitLooksEvery = 1f, KitFor = 0.9f, KitWithin = 12f, KitReach = 2.5f;

    /// <summary>Seconds for which a fight goes on that nobody sees.</summary>
    private const float FightFresh = 8f;

    private const int MostPatients = 16;

    private static readonly RemoteCall<TeamMedic, ulong> Treats = new(SendTo.Everyone, (_, patient) =>
    {
        if (NetworkObject.Find(patient).Live() is { } body) HealGlow.On(body.Transform, SupportTeamRules.HealSeconds);
    });

    private static readonly Health?[] Bodies = new Health?[MostPatients];

    private readonly Replicated<bool> _treats = new();
    private Health? _patient;
    private float _readyAt, _pickedAt, _since, _given, _mayReviveAt, _nextKit;
    private int _revived;
    private Medkit? _kit;

    /// <summary>His hands are on a patient.</summary>
    public bool IsTreating => _treats.Value;

    public override CompanionGoal Trade => CompanionGoal.Heal;

    public override bool HoldsGun => IsTreating;

    public override Vector3? LooksAt => IsTreating && _patient.Live() is { } patient ? patient.Transform.Position + Vector3.UnitY : null;

    public override bool MayRevive => Companion.IsReviving || (_revived < SupportTeamRules.RevivesPerWave && Clock.Time >= _mayReviveAt);

    public override void Begin() => _nextKit = Clock.Time + FirstKitAfter;

    public override void WaveStarted() => _revived = 0;

    public override void HelpedUp() => (_revived, _mayReviveAt) = (_revived + 1, Clock.Time + SupportTeamRules.ReviveCooldown);

    public override void Broken(CompanionBreak why) => End();

    public override float Wish()
    {
        if (Companion.HasWounded) return 0f;
        if (IsTreating) return TreatsWish;
        if (Clock.Time < _readyAt) return 0f;
        var patient = FindPatient();
        // While something else keeps him, he isn't on his way yet.
        if (patient != _patient || !Companion.IsAbout(CompanionGoal.Heal)) (_patient, _pickedAt) = (patient, Clock.Time);
        return patient is null ? 0f : GoesWish;
    }

    public override void Pursue()
    {
        if (_patient.Live() is not { IsAlive: true } patient)
        {
            End();
            return;
        }

        var at = patient.Transform.Position;
        var away = (Transform.Position - at).Flat();
        var distance = away.Length();
        var beside = at + (distance > 0.1f ? away / distance : -Transform.Forward.Flat().Direction()) * StandsOff;
        var found = Navigation.Sample(beside, 1.5f, out var spot);
        var isThere = distance <= SupportTeamRules.HealTouch && (Math.Abs(at.Y - Transform.Position.Y) <= HandsRise || Companion.Walk.FindsOnlyPart);
        if (IsTreating ? distance <= FollowsBeyond || !found : isThere)
        {
            Companion.Halt();
            if (!IsTreating && !Companion.RisesTogether) Treat(patient);
        }
        else if (!IsTreating && Clock.Time - _pickedAt > SupportTeamRules.HealGiveUp) End();
        else Companion.MoveTo(found ? spot : at, distance > RunsBeyond ? Companion.Def.sprintSpeed : Companion.Def.runSpeed);
    }

    /// <summary>Health flows while he is beside the patient.</summary>
    public override void Act(float delta)
    {
        if (!IsTreating) return;
        if (!Companion.IsAbout(CompanionGoal.Heal) || _patient.Live() is not { IsAlive: true } patient || Maths.FlatDistance(patient.Transform.Position, Transform.Position) > LosesBeyond)
        {
            End();
            return;
        }

        var step = SupportTeamRules.HealStep(_given, patient.max - patient.Current, delta);
        if (step > 0f) patient.Heal(step);
        _given += step;
        if (!SupportTeamRules.HealDone(_given, patient.max - patient.Current, Clock.Time - _since)) return;
        End();
        Companion.ThinkSoon();
    }

    public override void Think()
    {
        if (Clock.Time < _nextKit || _kit.Exists() || Companion.IsReviving || Companion.HasWounded) return;
        var hurt = MostHurt();
        if (hurt is null && !IsFighting())
        {
            _nextKit = Clock.Time + KitLooksEvery;
            return;
        }

        _nextKit = Clock.Time + KitEvery;
        _kit = Medkit.Place(SpotTowards(hurt.Live()?.Transform.Position ?? Transform.Position + Transform.Forward));
    }

    private void Treat(Health patient)
    {
        (_treats.Value, _since, _given) = (true, Clock.Time, 0f);
        Companion.HoldFire();
        if (patient.Object.Get<NetworkObject>() is { IsSpawned: true } body) Treats.Send(this, body.ObjectId);
    }

    private void End()
    {
        if (IsTreating || _patient.Exists()) _readyAt = Math.Max(_readyAt, Clock.Time + (_given > GaveNothing ? SupportTeamRules.HealCooldown : SupportTeamRules.HealRetry));
        (_treats.Value, _patient, _given) = (false, null, 0f);
    }

    /// <summary>Among players and their companions, however many others stand on the field. Soldiers of the team help themselves.</summary>
    private Health? FindPatient()
    {
        Span<SupportTeamRules.Patient> patients = stackalloc SupportTeamRules.Patient[MostPatients];
        var (count, kept) = (0, -1);
        foreach (var body in Combatant.PlayerSide)
        {
            if (count == MostPatients || body.isHired || body.health.Live() is not { IsAlive: true } health) continue;
            if (health == _patient) kept = count;
            Bodies[count] = health;
            patients[count++] = new(health.Current, health.max, Maths.FlatDistance(body.Transform.Position, Transform.Position));
        }

        var picked = SupportTeamRules.PickHealTarget(patients[..count], kept) is >= 0 and var best ? Bodies[best] : null;
        Array.Clear(Bodies);
        return picked;
    }

    /// <summary>Only on his own floor: a medkit below or above somebody does nothing for him.</summary>
    private Health? MostHurt()
    {
        var (worst, least) = ((Health?)null, KitFor);
        foreach (var body in Combatant.PlayerSide)
        {
            var way = body.Transform.Position - Transform.Position;
            if (body == Companion.Combatant || way.Flat().Length() > KitWithin || Math.Abs(way.Y) > MedkitRules.Height) continue;
            if (body.health.Live() is { IsAlive: true } health && health.Fraction < least) (worst, least) = (health, health.Fraction);
        }

        return worst;
    }

    private bool IsFighting() => WaveDirector.I.Live() is { Phase: WavePhase.Active } && Companion.Tracks.Exists(static track => track.lastSeen > Clock.Time - FightFresh);

    private Vector3 SpotTowards(Vector3 patient)
    {
        var way = (patient - Transform.Position).Flat();
        var spot = Transform.Position + way.Direction() * Math.Clamp(way.Length() - 0.8f, 0.6f, KitReach);
        if (Navigation.Ray(Transform.Position, spot, out var end)) spot = end.Position;
        return Navigation.Sample(spot, 1.2f, out var ground) ? ground : Transform.Position;
    }
}
