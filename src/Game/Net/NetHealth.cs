namespace Quellor;

/// <summary>
/// Shows clients what the host has decided about a body: its hit points, armour, being down or dead, and each hit as it happens.
/// On a client the <see cref="Health"/> beside it becomes a mirror.
/// </summary>
public sealed class NetHealth : NetworkComponent
{
    private const byte Downed = 1, Dead = 2;

    private static readonly RemoteCall<NetHealth, (HitPoints amount, Vector3 origin, Vector3 point, Vector3 direction, bool headshot, DamageKind kind, NetworkObject? attacker, int weapon)> Hit = new(
        SendTo.Clients, (body, hit) => body.ShowHit(new DamageInfo
        {
            amount = hit.amount, origin = hit.origin, point = hit.point, direction = hit.direction, headshot = hit.headshot, kind = hit.kind,
            attacker = hit.attacker.Live()?.Object, weapon = Ballistics.WeaponByIndex(hit.weapon),
        }));

    private static readonly RemoteCall<NetHealth> Fire = new(SendTo.Clients, body => Fx.Burn(body._health));

    private readonly Replicated<HitPoints> _max = new(100f);
    private readonly Replicated<HitPoints> _current = new(100f);
    private readonly Replicated<HitPoints> _armor = new();
    private readonly Replicated<byte> _flags = new();

    private Health? _health;

    /// <summary>Partners see it burn for a while.</summary>
    public void ShowFire() => Fire.Send(this);

    protected override void OnCreated() => _health = Object.Get<Health>();

    protected override void OnSpawned()
    {
        if (!_health.Exists()) return;
        _health.IsMirror = !IsServer;
        if (IsServer)
        {
            _health.Damaged.Listen(this, Tell);
            Push();
            return;
        }

        _max.Changed += OnNumber;
        _current.Changed += OnNumber;
        _armor.Changed += OnNumber;
        _flags.Changed += OnFlags;
        Pull();
    }

    protected override void OnDespawned()
    {
        if (_health.Exists()) _health.Damaged.Forget(Tell);
        _max.Changed -= OnNumber;
        _current.Changed -= OnNumber;
        _armor.Changed -= OnNumber;
        _flags.Changed -= OnFlags;
    }

    protected override void OnLateUpdate()
    {
        if (IsServer && IsSpawned) Push();
    }

    private void OnNumber(HitPoints before, HitPoints now) => Pull();

    private void OnFlags(byte before, byte now) => Pull();

    private void Push()
    {
        if (!_health.Exists()) return;
        _max.Value = _health.max;
        _current.Value = _health.Current;
        _armor.Value = _health.Armor;
        _flags.Value = (byte)((_health.IsDowned ? Downed : 0) | (_health.IsDead ? Dead : 0));
    }

    private void Pull() => _health.Live()?.Mirror(_max.Value, _current.Value, _armor.Value, (_flags.Value & Downed) != 0, (_flags.Value & Dead) != 0);

    private void Tell(DamageInfo hit)
    {
        Push();
        if (!Net.HasRemotePeers) return;
        var origin = hit.attacker.Exists() ? hit.attacker.Transform.Position : hit.origin;
        Hit.Send(this, (hit.amount, origin, hit.point, hit.direction, hit.headshot, hit.kind, hit.attacker.Live()?.Get<NetworkObject>(), Ballistics.WeaponIndex(hit.weapon)));
    }

    private void ShowHit(DamageInfo hit)
    {
        if (!_health.Exists()) return;
        Pull();
        hit.attackerTeam = _health.team == Team.Enemies ? Team.Players : Team.Enemies;
        _health.MirrorDamage(hit);
    }
}
