namespace Quellor;

// A dead partner lies where he fell until he is back.
public sealed partial class PlayerBody
{
    /// <summary>Seconds in which he takes the pose of somebody who has lain there for long, when he is dead already as one first sees him.</summary>
    private const float LiesFirst = 0.3f;

    /// <summary>Share of the way to the ground from which on he only slumps. A run is lost a frame after its last one has gone down, who still stands then.</summary>
    private const float LiesFrom = 0.2f;

    private Ragdoll? _corpse;
    private bool _fell;
    private float _limpFrom;

    private void Fall()
    {
        ShowAgain();
        var body = _body!;
        (_fell, _body, TendsSomebody) = (true, null, false);
        BodyTint.Rest(body.Puppet.renderers, Color.White);
        // What hung on his back falls, too.
        if (_slung) body.Take(_gun);
        if (_hits is not null)
            foreach (var volume in _hits.All) volume.Object.DestroyNow();
        _hits = null;
        if (_room.Exists()) _room.Enabled = false;
        if (_health.Exists())
        {
            _corpse = body.Fall(Vector3.Zero, priority: true);
            if (_corpse.Exists())
            {
                _corpse.Pinned = true;
                foreach (var prop in _props) prop.Fall(_corpse);
                var hit = DeathRagdoll.Read(_health.LastDamage, _health, -Transform.Forward);
                if ((_wasDown && (_lies > LiesFrom || _pair.Part == RevivePairBody.Role.Downed)) || body.Legs.ProneWeight > LiesFrom) DeathRagdoll.Slump(_corpse, hit, body.ChestPoint);
                else DeathRagdoll.Throw(_corpse, hit, body.ChestPoint);
            }
        }

        body.Root.Object.Destroy();
    }

    /// <summary>In a fresh body: the old one is the corpse, which sinks away.</summary>
    private void GetUp()
    {
        _fell = false;
        if (_corpse.Exists()) _corpse.Retire();
        _corpse = null;
        Dress();
        _body?.Legs.PlayDownedStandUp();
    }

    /// <summary>Whoever is out of sight doesn't lie there dead either. Whoever lies on him sinks away.</summary>
    private void TakeCorpseAway()
    {
        if (!_corpse.Exists()) return;
        _corpse.Retire();
        _corpse.Object.Destroy();
    }
}
