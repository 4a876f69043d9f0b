namespace Quellor;

// Lying down: what the movements are told, and the volumes that replace the upright ones.
public sealed partial class EnemyBody
{
    private const float ProneChestHeight = 0.24f;

    private Transform? _proneHits;
    private bool _proneHitsOn;

    /// <summary>How hard it has just been firing, 0 to 1.</summary>
    private float _proneFire;

    /// <summary>Where others aimed before it lay down.</summary>
    private float _chestSaved;

    /// <summary>Whether it is posed in this frame. Whoever hosts a partner poses all, as his shots are tested against them; else phones leave out what nobody sees.</summary>
    private bool DrawnHere => Preview is not null || !Device.IsMobile || Net.HasRemotePeers || _puppet!.Visible;

    private void ResetProne() => (_proneHits, _proneHitsOn, _proneFire) = (null, false, 0f);

    private void ApplyProneIntent(ref LocomotionDriver.Intent intent, float delta)
    {
        intent.prone = Preview?.prone ?? _ai.Live()?.IsProne == true;
        if (intent.prone) intent.crouch = false;
        var fire = Preview?.fire ?? (_kick > 0.05f ? 1f : 0f);
        _proneFire = Maths.MoveTowards(_proneFire, fire, (fire > _proneFire ? 8f : 1.5f) * delta);
        intent.fire = intent.prone ? _proneFire : 0f;
    }

    private void UpdateProneBody()
    {
        var down = _loco is { ProneWeight: > 0.5f };
        if (down == _proneHitsOn || _colliders.Count == 0) return;
        _proneHitsOn = down;
        foreach (var volume in _colliders)
            if (volume.Exists()) volume.Enabled = !down;
        if (down && !_proneHits.Exists()) BuildProneHits();
        if (_proneHits.Exists()) _proneHits.Object.SetActive(down);

        if (Object.Get<Combatant>() is not { } target) return;
        if (down) (_chestSaved, target.chestHeight) = (target.chestHeight, ProneChestHeight);
        else if (Math.Abs(target.chestHeight - ProneChestHeight) < 0.001f) target.chestHeight = _chestSaved;
    }

    private void BuildProneHits()
    {
        var uprights = _colliders.Count;
        _proneHits = Pivot("ProneHits", _root!, Vector3.Zero);
        AddHit<CapsuleCollider>("ProneBody", _proneHits, _root!.TransformPoint(new Vector3(0f, 0.22f, -0.575f)), 1f, body =>
            (body.Axis, body.Radius, body.Height) = (CapsuleAxis.Z, 0.22f, 1.99f));
        AddHit<SphereCollider>("ProneHead", _proneHits, _root.TransformPoint(new Vector3(0f, 0.36f, 0.3f)), 1f, head => head.Radius = 0.13f, isHead: true);
        // They come and go with their own holder.
        _colliders.RemoveRange(uprights, _colliders.Count - uprights);
    }
}
