namespace Quellor;

/// <summary>
/// Shows clients what the host has decided about a body: its hit points, armour, being down or dead, and each hit as it happens.
/// On a client the <see cref="Health"/> beside it becomes a mirror.
/// </summary>
public sealed class NetHealth : NetworkComponent
{
    private const byte Downed = 1, Dead = 2;

    private static readonly RemoteCall<NetHealth, HitWord> Hit = new(SendTo.Clients, static (body, hit) => body.ShowHit(hit.Info()));

    /// <summary>
    /// Ahead of everything that waits because a packet was lost: who still sees an enemy stand goes on shooting at him. The rest says it again.
    /// </summary>
    private static readonly RemoteCall<NetHealth, HitWord> Fall = new(SendTo.Clients, static (body, hit) => body.ShowFall(hit.Info()), Delivery.Unreliable);

    private static readonly RemoteCall<NetHealth> Fire = new(SendTo.Clients, body => Fx.Burn(body._health));

    private readonly Replicated<HitPoints> _max = new(100f);
    private readonly Replicated<HitPoints> _current = new(100f);
    private readonly Replicated<HitPoints> _armor = new();
    private readonly Replicated<byte> _flags = new();

    private Health? _health;

    /// <summary>On a client: fallen already, though older news of it may still be on their way.</summary>
    private bool _fell;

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
            _health.Died.Listen(this, TellFall);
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
        if (_health.Exists())
        {
            _health.Damaged.Forget(Tell);
            _health.Died.Forget(TellFall);
        }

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

    private void Pull()
    {
        _fell &= (_flags.Value & Dead) == 0;
        if (!_fell) _health.Live()?.Mirror(_max.Value, _current.Value, _armor.Value, (_flags.Value & Downed) != 0, (_flags.Value & Dead) != 0);
    }

    private void Tell(DamageInfo hit)
    {
        Push();
        if (Net.HasRemotePeers) Hit.Send(this, HitWord.Of(hit));
    }

    /// <summary>Enemies stay dead. Of whoever may come back, late news could be mistaken for older ones.</summary>
    private void TellFall(DamageInfo hit)
    {
        if (Net.HasRemotePeers && _health!.team == Team.Enemies) Fall.Send(this, HitWord.Of(hit));
    }

    private void ShowHit(DamageInfo hit)
    {
        if (!_health.Exists()) return;
        Pull();
        hit.attackerTeam = _health.team == Team.Enemies ? Team.Players : Team.Enemies;
        _health.MirrorDamage(hit);
    }

    private void ShowFall(DamageInfo hit)
    {
        if (!_health.Exists() || _health.IsDead || _health.team != Team.Enemies) return;
        _fell = true;
        hit.attackerTeam = Team.Players;
        _health.MirrorFall(hit);
    }

    /// <summary>What partners are told of a hit.</summary>
    internal readonly record struct HitWord(HitPoints Amount, HitPoints Worth, Vector3 Origin, Vector3 Point, Vector3 Direction, bool Headshot, DamageKind Kind, NetworkObject? Attacker, int Weapon, bool OnGround)
        : INetworkRecord<HitWord>
    {
        /// <summary>Only what somebody does to himself is on nobody's side: that comes from where it went off.</summary>
        public static HitWord Of(in DamageInfo hit) => new(
            hit.amount, hit.worth, hit.attacker.Exists() && hit.attackerTeam != Team.Neutral ? hit.attacker.Transform.Position : hit.origin,
            hit.point, hit.direction, hit.headshot, hit.kind, hit.attacker.Live()?.Get<NetworkObject>(), Ballistics.WeaponIndex(hit.weapon), hit.onGround);

        public static HitWord Read(NetReader from) => new(
            from.Take<HitPoints>(), from.Take<HitPoints>(), from.Take<Vector3>(), from.Take<Vector3>(), from.Take<Vector3>(), from.Take<bool>(), from.Take<DamageKind>(), from.Take<NetworkObject?>(), from.Take<int>(), from.Take<bool>());

        public void Write(NetWriter to)
        {
            to.Put(Amount);
            to.Put(Worth);
            to.Put(Origin);
            to.Put(Point);
            to.Put(Direction);
            to.Put(Headshot);
            to.Put(Kind);
            to.Put(Attacker);
            to.Put(Weapon);
            to.Put(OnGround);
        }

        public DamageInfo Info() => new()
        {
            amount = Amount, worth = Worth, origin = Origin, point = Point, direction = Direction, headshot = Headshot, kind = Kind, attacker = Attacker.Live()?.Object,
            weapon = Ballistics.WeaponByIndex(Weapon), onGround = OnGround,
        };
    }
}
