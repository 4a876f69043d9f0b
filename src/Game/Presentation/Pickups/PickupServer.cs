namespace Quellor;

/// <summary>
/// Host: now and then a fallen enemy leaves a box with armour. It alone knows which boxes lie there, and who was the first to get one; what
/// players see of them is <see cref="PickupVisuals"/>' business.
/// </summary>
public sealed class PickupServer
{
    /// <summary>In place of a taker: nobody got it.</summary>
    public const ulong NoTaker = ulong.MaxValue;

    public const float Amount = 40f;

    /// <summary>Game seconds that a box lies there.</summary>
    public const float Lies = 25f;

    /// <summary>Armour that is no more than this from full needs no box.</summary>
    public const float Spare = 0.5f;

    private const float Chance = 0.07f;
    private const int Most = 6;

    /// <summary>Metres from the fallen within which there has to be ground.</summary>
    private const float GroundWithin = 2f;

    /// <summary>Metres, level and up or down; a little more than the player's own peer asks from.</summary>
    private const float Reach = 3.2f, ReachUp = 2.5f;

    private readonly List<Box> _live = new(Most);
    private int _nextId = 1;

    public PickupServer() => Active = this;

    private static PickupServer? Active { get; set; }

    public readonly record struct Box(int Id, Vector3 Position, float Expires);

    public IReadOnlyList<Box> Live => _live;

    public static void Claim(int id, ulong client) => Active?.TryClaim(id, client);

    /// <summary>A new match.</summary>
    public void Clear() => _live.Clear();

    public void OnKilled(EnemyAI enemy, DamageInfo hit)
    {
        if (enemy.Archetype is null || enemy.Flies || hit.attackerTeam != Team.Players) return;
        if (_live.Count == Most || WaveDirector.I.Live() is not { Phase: WavePhase.Active }) return;
        if (Dice.Rules.Chance(Chance * PrestigeHooks.ArmorDropScale(hit.attacker))) Drop(enemy.Transform.Position);
    }

    public void Drop(Vector3 near)
    {
        if (!WeaponDrops.Ground(SpawnPockets.InReach(near), GroundWithin, out var spot)) return;
        _live.Add(new Box(_nextId++, spot, Clock.Time + Lies));
        PresentationNet.PickupSpawned(_live[^1]);
    }

    public void Tick()
    {
        for (var i = _live.Count - 1; i >= 0; i--)
            if (Clock.Time >= _live[i].Expires) Remove(i, NoTaker);
    }

    public void OnPhase(WavePhase phase)
    {
        if (phase != WavePhase.Halted) return;
        for (var i = _live.Count - 1; i >= 0; i--) Remove(i, NoTaker);
    }

    /// <summary>Tells who joins late what lies there.</summary>
    public void ShowTo(ulong newcomer)
    {
        foreach (var box in _live) PresentationNet.PickupSpawned(box, newcomer);
    }

    /// <summary>The first who can reach it and has a use for it gets it. Whatever can't be is passed over in silence.</summary>
    public void TryClaim(int id, ulong client)
    {
        if (_live.FindIndex(box => box.Id == id) is not (>= 0 and var index)) return;
        if (NetworkManager.Current?.PlayerOf(client).Live()?.Object.Get<PlayerCombat>() is not { health: { } health } player || !health.IsAlive) return;
        var way = PlayerEquipment.PlaceBeside(player.Object, _live[index].Position) - _live[index].Position;
        if (!(way.Flat().LengthSquared() <= Reach * Reach && Math.Abs(way.Y) <= ReachUp)) return;
        if (health.Armor >= PrestigeHooks.ArmorCap(player) - Spare) return;
        PrestigeHooks.ServerGainArmor(player, PrestigeHooks.ArmorPickup(player, Amount));
        Remove(index, client);
    }

    private void Remove(int index, ulong taker)
    {
        var id = _live[index].Id;
        _live.RemoveAt(index);
        PresentationNet.PickupRemoved(id, taker);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetActive() => Active = null;
}
