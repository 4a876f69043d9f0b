namespace Quellor;

// A hit is seen on the body: it flinches, and lights up for a moment.
public sealed partial class PlayerBody
{
    /// <summary>Share of the health that a hit has to take, how much brighter the body gets, and how fast that fades, a second.</summary>
    private const float Scratch = 0.004f, FlashLight = 2.2f, FlashFades = 7f;

    /// <summary>Metres: the radius of the capsule in which a player walks, and how fast it gets lower, a second.</summary>
    private const float RoomRadius = 0.35f, RoomSinks = 6f;

    private float _healthSeen = 1f, _flash;
    private CapsuleCollider? _room;

    /// <summary>Follows what all peers know. Who goes down or gets up has another measure of health from then on.</summary>
    private void ShowHits(bool downed, float delta)
    {
        var health = _health.Live()?.Fraction ?? 1f;
        if (health < _healthSeen - Scratch && downed == _wasDown && !IsOwn) _flash = 1f;
        _healthSeen = health;
        if (_flash <= 0f) return;
        _flash = Maths.MoveTowards(_flash, 0f, FlashFades * delta);
        BodyTint.Rest(_body!.Puppet.renderers, Color.White.Times(1f + FlashLight * _flash));
    }

    /// <summary>
    /// A host on his feet is hit wherever the capsule is in which he walks. His partner has one like it there: if only what is seen of him counted, every
    /// third shot that hits a host would go past him. Nor is he hit elsewhere, unless he leans out: he looks taller than he is when he crouches.
    /// </summary>
    private void TakeRoom(in State now, float delta)
    {
        if (_net.Live() is not { IsOwner: false, IsServer: true } || Object.Get<PlayerMotor>() is not { } motor) return;
        var height = now.Is(PlayerNet.StanceCrouch) ? motor.crouchHeight : motor.standHeight;
        if (!_room.Exists())
        {
            _room = HitVolumes.Add<CapsuleCollider>("Room", Transform, Transform.Position, Transform.Rotation, new(_health, GameLayers.Player), static room => (room.Radius, room.LetsWalkersThrough) = (RoomRadius, true));
            _room.Height = height;
        }

        _room.Enabled = !now.Downed && !now.Is(PlayerNet.StanceProne);
        // Whoever gets up from the ground is no taller than his host would be.
        _room.Height = _room.Enabled ? Maths.MoveTowards(_room.Height, Maths.Lerp(height, motor.proneHeight, _body!.Legs.ProneWeight), RoomSinks * delta) : motor.proneHeight;
        _room.Center = Vector3.UnitY * (_room.Height * 0.5f);
        if (_hits is null) return;
        foreach (var volume in _hits.All) volume.Enabled = !_room.Enabled || now.Lean != 0f;
    }

    private void Flinch(DamageInfo hit)
    {
        if (_body is null || hit.kind == DamageKind.Fall || hit.amount <= 0f || _health.Live() is not { IsAlive: true } health) return;
        var way = DeathRules.Direction(hit);
        if (way == Vector3.Zero) return;
        var blow = _body.Feel(hit, way, health);
        if (!blow.Singes) _body.Shock.Hit(blow.Travel, blow.Point, blow.Severity, hit.headshot, blow.Big, 0.8f);
        _body.Flinch(hit, blow, scale: 1f, leg: false);
    }
}
