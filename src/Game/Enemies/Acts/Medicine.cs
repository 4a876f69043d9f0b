namespace Quellor;

/// <summary>A medic goes to every wounded comrade he can reach in time, and needs half as long as others to bring him round.</summary>
public sealed class Medicine : EnemyAct
{
    private const float LooksEvery = 0.4f, Rests = 3f, KneelSeconds = 1.5f, ApproachTimeout = 10f;

    /// <summary>Metres around the wounded in which no player may stand.</summary>
    private const float HumanClearance = 2.5f;

    private Helping _helping = null!;
    private float _nextLook;
    private bool _wasOut;

    /// <summary>Somebody who is hit has better hopes: one of them is on his feet.</summary>
    public static bool IsAtHand
    {
        get
        {
            foreach (var enemy in EnemyAI.Alive)
                if (enemy is { Archetype.role: EnemyRole.Medic, IsDead: false, WoundedActive: false }) return true;
            return false;
        }
    }

    public override void Begin(EnemyArchetype type)
    {
        _helping = Object.Get<Helping>()!;
        _nextLook = Clock.Time + Dice.Rules.Range(0.5f, 1.5f);
    }

    public override void Think(float distance)
    {
        // While he helps there are no other thoughts: he is back.
        if (_wasOut) (_wasOut, _nextLook) = (false, Clock.Time + Rests);
        if (Clock.Time < _nextLook) return;
        _nextLook = Clock.Time + LooksEvery;
        if (EnemyAI.MatchOver || Enemy.IsBusy || FindPatient() is not { } patient) return;
        (patient.Helper, _wasOut) = (_helping, true);
        _helping.GoTo(patient, KneelSeconds, ApproachTimeout);
    }

    private Wounds? FindPatient()
    {
        Wounds? nearest = null;
        var least = float.MaxValue;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy == Enemy || !enemy.IsWounded || enemy.Object.Get<Wounds>() is not { } wounds) continue;
            var way = enemy.Transform.Position - Transform.Position;
            var away = way.Flat().Length();
            if (away >= least || !LateEnemyRules.MedicCanRevive(true, enemy.WoundTended, wounds.Helper.Exists(), away, way.Y, Helping.HumanWithin(enemy.Transform.Position, HumanClearance), wounds.BleedLeft)) continue;
            (nearest, least) = (wounds, away);
        }

        return nearest;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Medicine>(EnemyRole.Medic);
}
