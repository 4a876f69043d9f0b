namespace Quellor;

// A hit is seen on the body: it flinches, and lights up for a moment.
public sealed partial class PlayerBody
{
    /// <summary>Share of the health that a hit has to take, how much brighter the body gets, and how fast that fades, a second.</summary>
    private const float Scratch = 0.004f, FlashLight = 2.2f, FlashFades = 7f;

    private float _healthSeen = 1f, _flash;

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
