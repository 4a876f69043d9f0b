namespace Quellor;

/// <summary>
/// The host's list of the guns that lie on the ground. It alone says what a soldier drops, who gets a gun, and when one is gone; what
/// players see of it is <see cref="WeaponDropVisuals"/>' business.
/// </summary>
public sealed partial class WeaponDropServer
{
    private const int MostDrops = 8;

    /// <summary>Metres beside a fallen soldier, and how far from there ground is searched.</summary>
    private const float Aside = 0.55f, Lifted = 0.1f, GroundWithin = 1.5f;

    /// <summary>Oldest first.</summary>
    private readonly List<Drop> _live = new(MostDrops + 1);

    private readonly List<ulong> _droppers = new(MostDrops + 1);

    /// <summary>Soldiers who went down wounded in this wave, and what they dropped; 0 for nothing.</summary>
    private readonly Dictionary<EnemyAI, int> _woundDrops = new(4);

    /// <summary>Who got up again, but not his gun.</summary>
    private readonly HashSet<EnemyAI> _disarmed = [];

    private int _nextId = 1;
    private bool _waveLive;

    public WeaponDropServer() => Active = this;

    private static WeaponDropServer? Active { get; set; }

    /// <param name="Dropper">The client, or <see cref="GunDropRules.Enemy"/>.</param>
    /// <param name="Token">The client's own number for it.</param>
    /// <param name="Tier">As the host knows it; it is the dropper's own.</param>
    /// <param name="Shots">That a client may fire with these rounds: see <see cref="GunLedger"/>.</param>
    public readonly record struct Drop(int Id, WeaponData Gun, Vector3 Position, float Yaw, int Mag, int Reserve, int Shots, ulong Dropper, int Token, int Tier, int WaveEnds);

    /// <summary>A gun lies within so many metres.</summary>
    public static bool AnyNear(Vector3 point, float radius) => Active?._live.Exists(drop => Vector3.Distance(drop.Position, point) < radius) == true;

    public static void EnemyWounded(EnemyAI enemy, DamageInfo hit) => Active?.OnWounded(enemy, hit);

    /// <summary>He is on his feet again, and takes his gun if it is still there.</summary>
    public static void EnemyRevived(EnemyAI enemy) => Active?.OnRevived(enemy);

    /// <summary>A new match.</summary>
    public void Clear()
    {
        _live.Clear();
        _permits.Clear();
        ForgetWounded();
    }

    public void OnPhase(WavePhase phase)
    {
        if (phase == WavePhase.Active)
        {
            _waveLive = true;
            return;
        }

        var clears = GunDropRules.ClearsAll(phase);
        if (!clears && !_waveLive) return;
        _waveLive = false;
        for (var i = _live.Count - 1; i >= 0; i--)
        {
            var seen = _live[i].WaveEnds + 1;
            if (clears || !GunDropRules.KeepsAtWaveEnd(_live[i].Dropper, seen)) Remove(i);
            else _live[i] = _live[i] with { WaveEnds = seen };
        }

        if (clears) _permits.Clear();
        ForgetWounded();
    }

    public void OnKilled(EnemyAI enemy, DamageInfo hit)
    {
        if (_woundDrops.Remove(enemy) | _disarmed.Remove(enemy)) return;
        var corpse = enemy.Object.Get<NetworkObject>() is { IsSpawned: true } body ? body.ObjectId : WeaponDrops.NoOne;
        DropGunOf(enemy, hit, corpse);
    }

    /// <summary>Host: tells who joins late what lies there.</summary>
    public void ShowTo(ulong newcomer)
    {
        foreach (var drop in _live) PresentationNet.GunSpawned(drop, WeaponDrops.NoOne, newcomer);
    }

    private void OnWounded(EnemyAI enemy, DamageInfo hit)
    {
        // From now on he has dropped his gun, whether one lies there or not.
        _woundDrops[enemy] = 0;
        if (DropGunOf(enemy, hit, WeaponDrops.NoOne)) _woundDrops[enemy] = _live[^1].Id;
    }

    private void OnRevived(EnemyAI enemy)
    {
        if (!_woundDrops.Remove(enemy, out var id) || id == 0) return;
        if (IndexOf(id) is not (>= 0 and var index))
        {
            _disarmed.Add(enemy);
            return;
        }

        PresentationNet.GunTaken(_live[index], GunDropRules.Enemy);
        _live.RemoveAt(index);
    }

    private bool DropGunOf(EnemyAI enemy, DamageInfo hit, ulong corpse)
    {
        // With the last one the wave is over, which no soldier's gun outlasts: his would vanish as it leaves his hands.
        if (WaveDirector.I.Live() is not { Phase: WavePhase.Active, WaveClearDue: false } || hit.attackerTeam != Team.Players) return false;
        if (WeaponDropTable.For(enemy) is not { } gun) return false;
        var feet = SpawnPockets.InReach(enemy.Transform.Position);
        if (!WeaponDrops.Beside(feet, feet + enemy.Transform.Right * Aside + Vector3.UnitY * Lifted, GroundWithin, out var spot)) return false;
        WeaponDropTable.Ammo(gun, out var mag, out var reserve);
        reserve = PrestigeHooks.DropReserve(hit.attacker, reserve);
        return Add(new Drop(0, gun, spot, Dice.Rules.Range(0f, 360f), mag, reserve, GunLedger.ShotsOf(mag + reserve), GunDropRules.Enemy, 0, 1, 0), corpse);
    }

    private bool Add(Drop drop, ulong corpse)
    {
        while (true)
        {
            _droppers.Clear();
            foreach (var lying in _live) _droppers.Add(lying.Dropper);
            var evicted = GunDropRules.EvictFor(_droppers, drop.Dropper, MostDrops);
            if (evicted == GunDropRules.Refuse) return false;
            if (evicted == GunDropRules.Room) break;
            Remove(evicted);
        }

        drop = drop with { Id = _nextId++ };
        _live.Add(drop);
        PresentationNet.GunSpawned(drop, corpse);
        return true;
    }

    private void Remove(int index)
    {
        var id = _live[index].Id;
        _live.RemoveAt(index);
        PresentationNet.GunRemoved(id);
    }

    private int IndexOf(int id) => _live.FindIndex(drop => drop.Id == id);

    private void ForgetWounded()
    {
        _woundDrops.Clear();
        _disarmed.Clear();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetActive() => Active = null;
}
