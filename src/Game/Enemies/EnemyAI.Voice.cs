namespace Quellor;

// What it shouts.
public sealed partial class EnemyAI
{
    private const float SpotsAgainAfter = 10f, ManDownWithin = 20f;

    /// <summary>Metres between two ways around that are the same to whoever hears of it, and to one worth a word.</summary>
    private const float SameFlank = 4f, LeastFlank = 6f;

    private static readonly RemoteCall<EnemyAI, (EnemyVoice.Line line, byte variant)> Shout = new(SendTo.Everyone, (who, said) => EnemyVoice.Play(who, said.line, said.variant));

    private Vector3? _flankAnnounced;
    private State _didBefore;

    /// <summary>A player who still stands is this near.</summary>
    public static bool HumanWithin(Vector3 point, float metres)
    {
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && Vector3.DistanceSquared(body.Transform.Position, point) < metres * metres) return true;
        return false;
    }

    /// <summary>Host: calls out, if it is a person and may speak now. Returns whether it did.</summary>
    /// <param name="take">Which recording, where others of the line would say too much; null for any.</param>
    public bool Bark(EnemyVoice.Line line, byte? take = null)
    {
        if (!IsServer || !IsSpawned || IsDead || Body.Live() is not SoldierBody || !EnemyVoice.ServerAllow(line, Transform.Position)) return false;
        Shout.Send(this, (line, take ?? (byte)Dice.Effects.Range(0, 256)));
        return true;
    }

    /// <summary>The same, now and then.</summary>
    public bool Bark(EnemyVoice.Line line, float chance) => Dice.Effects.Chance(chance) && Bark(line);

    /// <summary>After each thought about somebody.</summary>
    /// <param name="seenBefore">When it had last seen him until then.</param>
    private void TellThoughts(EnemyArchetype type, float seenBefore)
    {
        if (SeesTarget && Clock.Time - seenBefore > SpotsAgainAfter) Bark(EnemyVoice.Line.TargetSpotted, 0.7f);
        if (type.role != EnemyRole.Heavy && _hasLastKnown && (_didBefore, Doing) == (State.Engage, State.Advance)) Bark(EnemyVoice.Line.MovingUp, 0.35f);
        _didBefore = Doing;
    }

    /// <summary>On its way around somebody: on which side, as the others see it who look at him.</summary>
    internal void TellFlank(Vector3 point)
    {
        if (!_target.Exists() || (_flankAnnounced is { } told && Vector3.Distance(told, point) < SameFlank)) return;
        var (way, target) = ((point - Transform.Position).Flat(), (_target.Transform.Position - Transform.Position).Flat());
        if (target.Length() < 0.1f || way.Length() < LeastFlank) return;
        if (Bark(target.Z * way.X - target.X * way.Z > 0f ? EnemyVoice.Line.FlankRight : EnemyVoice.Line.FlankLeft)) _flankAnnounced = point;
    }

    /// <summary>It has fallen: the nearest comrade may cry out. Drones, hounds and helicopters are no men.</summary>
    internal void TellManDown()
    {
        if (Body.Live() is not SoldierBody) return;
        var (nearest, least) = ((EnemyAI?)null, ManDownWithin * ManDownWithin);
        foreach (var mate in Alive)
        {
            if (mate == this || mate is not { IsSpawned: true, IsDead: false, WoundedActive: false } || mate.Body.Live() is not SoldierBody) continue;
            var away = Vector3.DistanceSquared(mate.Transform.Position, Transform.Position);
            if (away < least) (nearest, least) = (mate, away);
        }

        nearest?.Bark(EnemyVoice.Line.ManDown, 0.75f);
    }
}
