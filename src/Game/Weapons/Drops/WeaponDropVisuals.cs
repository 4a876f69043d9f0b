namespace Quellor;

/// <summary>
/// The guns on the ground as this peer sees them. The host says what lies where (<see cref="WeaponDropServer"/>); here it becomes a model that
/// falls out of somebody's hands, and the local player's way to it: what he is offered, asks for, and gets.
/// </summary>
public sealed partial class WeaponDropVisuals
{
    private readonly Dictionary<int, View> _views = new(8);

    private readonly Stack<WeaponData> _toPrepare = new(16);

    public WeaponDropVisuals() => Local = this;

    public static WeaponDropVisuals? Local { get; private set; }

    /// <summary>Where guns lie.</summary>
    public IEnumerable<Vector3> Places => _views.Values.Select(static view => view.Model.Center);

    private sealed class View
    {
        public required int Id;
        public required WeaponData Gun;
        public required DroppedGun Model;
        public required int Ammo;
        public required ulong Dropper;
        public required int Token;
        public float LastAmmoClaim = -9f;

        /// <summary>Rounds asked for then, until the host answers.</summary>
        public int Claimed;
    }

    public void Spawn(int id, int weapon, Vector3 at, float yaw, int ammo, ulong dropper, int token, ulong corpse)
    {
        if (_views.ContainsKey(id) || Ballistics.WeaponByIndex(weapon) is not { } gun) return;
        var model = DroppedGun.Take(gun);
        model.Lie(at, yaw, HeldBefore(gun, dropper, corpse));
        _views[id] = new View { Id = id, Gun = gun, Model = model, Ammo = ammo, Dropper = dropper, Token = token };
    }

    /// <param name="taken">By somebody; otherwise it sinks into the ground.</param>
    public void Remove(int id, bool taken = false)
    {
        if (!_views.Remove(id, out var view)) return;
        if (taken) view.Model.PutAway();
        else view.Model.Sink();
        if (view.Dropper == Net.LocalClientId && view.Token != 0) _ownDrops.Remove(view.Token);
        if (id == _pendingId) _pendingId = -1;
    }

    /// <summary>The host's word on what a wave's end removes may come later than the wave's end itself.</summary>
    public void OnPhase(WavePhase phase)
    {
        if (phase == WavePhase.Active) return;
        var clears = GunDropRules.ClearsAll(phase);
        foreach (var (id, view) in _views)
            if (clears || view.Dropper == GunDropRules.Enemy) Remove(id);
        foreach (var (token, own) in _ownDrops)
            if (clears || (!LiesThere(token) && Clock.Time - own.At > ForgetsAfter)) _ownDrops.Remove(token);
        _pendingId = -1;
    }

    /// <summary>A new match.</summary>
    /// <param name="mayFall">Guns that soldiers will drop in it. They are made one by one, while nobody dies yet.</param>
    public void Clear(IEnumerable<WeaponData> mayFall)
    {
        _toPrepare.Clear();
        foreach (var gun in mayFall) _toPrepare.Push(gun);
        _views.Clear();
        _ownDrops.Clear();
        DroppedGun.Clear();
        (_pendingId, Offered) = (-1, null);
    }

    /// <summary>Out of whose hands it falls; null when nobody sees that.</summary>
    private static (Vector3 Place, Quaternion Turn)? HeldBefore(WeaponData gun, ulong dropper, ulong corpse)
    {
        if (corpse != WeaponDrops.NoOne) return NetworkObject.Find(corpse).Live()?.Object.Get<EnemyBody>()?.HideHeldGun();
        if (dropper == GunDropRules.Enemy || NetworkManager.Current?.PlayerOf(dropper).Live()?.Object.Get<Combatant>() is not { } player) return null;
        // Whoever crouches or lies has his hands lower, and it would come down before his eyes.
        var height = player.chestHeight * (gun.weaponClass == WeaponClass.Sidearm ? 0.68f : 0.8f);
        return (player.Transform.Position + Vector3.UnitY * height + player.Transform.Forward * 0.35f, player.Transform.Rotation);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Local = null;
}
