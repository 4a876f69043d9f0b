namespace Quellor;

// A player whom the dog has thrown itself upon. He can kill it with one blow, his friends can shoot it; else it mauls him.
public sealed partial class HoundAttack
{
    /// <summary>Seconds in which the pinned player may strike back, and those that the host adds. A slow line adds its own, up to a limit.</summary>
    public const float PinWindow = 1.4f;

    private const float PinGrace = 0.15f, SlowestLine = 0.6f, PinStandOff = 0.75f;

    /// <summary>Metres at which it goes after whom it holds: a blow may throw him off, and a guest has run on before he hears of it.</summary>
    private const float PinReach = 1.5f;

    private const float MaulDamage = 60f, MostScale = 1.15f;

    private static readonly Announcement<(ulong hound, ulong victim)> Pins = new(SendTo.Everyone, it =>
    {
        if (NetworkObject.Find(it.hound)?.Object.Get<EnemyAI>() is { } hound) VictimOf(it.victim)?.BeginPin(hound, PinWindow);
    });

    private static readonly Announcement<(ulong victim, Vector3 shove)> Frees = new(SendTo.Everyone, it =>
    {
        var mauled = it.shove != Vector3.Zero;
        if (mauled) BashShove.Apply(NetworkObject.Find(it.victim), it.shove);
        VictimOf(it.victim)?.EndPin(mauled);
    });

    private Combatant? _pinned;

    /// <summary>Host: the dog that holds somebody, or null.</summary>
    public static HoundAttack? PinnerOf(Combatant? body)
    {
        if (!body.Exists()) return null;
        foreach (var hound in Pack)
            if (hound._pinned == body) return hound;
        return null;
    }

    /// <summary>Host: the pinned player strikes. One blow is enough.</summary>
    public bool ServerStruckBack(SceneObject attacker, Vector3 origin)
    {
        if (Doing != Phase.Pin || Enemy.Health is not { IsDead: false } health) return false;
        var chest = Transform.Position + Vector3.UnitY * 0.55f;
        var way = (chest - origin).Direction();
        health.ApplyDamage(health.Deadly(new DamageInfo { point = chest, direction = way, attacker = attacker, origin = origin, attackerTeam = Team.Players, kind = DamageKind.Melee }));
        return health.IsDead;
    }

    private static PlayerCombat? VictimOf(ulong id) => NetworkObject.Find(id)?.Object.Get<PlayerCombat>() is { Running: true } player ? player : null;

    private bool TryPin(Combatant body)
    {
        if (!body.isHuman || body.health is not { IsAlive: true } || PinnerOf(body) is not null || !body.Object.Get<PlayerCombat>().Exists()) return false;
        (_pinned, _timer) = (body, PinWindow + PinGrace + LineTo(body));
        _phase.Value = Phase.Pin;
        StandBefore(body);
        NetFxRelay.PlayForAll(Sfx.FleshHit, body.ChestPoint, 0.9f, 0.7f);
        Pins.Send((ObjectId, body.Object.Get<NetworkObject>()?.ObjectId ?? 0));
        return true;
    }

    /// <summary>A guest hears later that he is held, and his blow is as late here.</summary>
    private static float LineTo(Combatant body) =>
        body.Object.Get<NetworkObject>() is { IsOwner: false } guest ? Math.Clamp(NetworkManager.Current!.RoundTrip(guest.OwnerId) / 1000f, 0f, SlowestLine) : 0f;

    private void StandBefore(Combatant body)
    {
        var away = -Away(body);
        if (Navigation.Sample(body.Transform.Position + away * PinStandOff, 1f, out var place)) Enemy.Walk.PutAt(place);
        Enemy.Walk.Stop();
        Transform.Rotation = Look.Along(-away);
    }

    private void Hold(float delta)
    {
        Enemy.Walk.Halt();
        if (_pinned.Live() is not { health.IsAlive: true } victim)
        {
            LetGo(Vector3.Zero);
            EndLeap();
            return;
        }

        if (Vector3.Distance(victim.Transform.Position, Transform.Position) > PinReach) StandBefore(victim);
        Enemy.Walk.TurnTo(victim.Transform.Position - Transform.Position, TurnRate * delta);
        if ((_timer -= delta) > 0f) return;
        var way = Away(victim);
        Hurt(victim, MaulDamage * Math.Min(Enemy.Scaling.damage, MostScale), way);
        NetFxRelay.PlayForAll(Sfx.FleshHit, victim.ChestPoint, 1f, 0.75f);
        LetGo(way * Knock);
        EndLeap();
    }

    /// <param name="shove">Metres; none when he was freed.</param>
    private void LetGo(Vector3 shove)
    {
        var victim = _pinned.Live();
        _pinned = null;
        if (victim is not null && victim.Object.Get<NetworkObject>() is { } body) Frees.Send((body.ObjectId, shove));
    }
}
