namespace Quellor;

/// <summary>Carries a jammer: while he lives, radars near him show nothing but noise.</summary>
public sealed class Jamming : EnemyAct
{
    private static readonly List<Jamming> Live = new(4);

    /// <summary>On every peer: nothing electronic works here.</summary>
    public static bool Reaches(Vector3 point)
    {
        if (SignalJamField.PulseNow) return true;
        foreach (var jammer in Live)
            if (!jammer.Enemy.IsDead && LateEnemyRules.Jams(Vector3.Distance(jammer.Transform.Position, point))) return true;
        return false;
    }

    protected override void OnSpawned() => Live.Add(this);

    protected override void OnDespawned() => Live.Remove(this);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Jamming>(EnemyRole.Jammer);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
