namespace Quellor;

// Lying down: what the movements are told, and the volumes that replace the upright ones.
public sealed partial class SoldierBody
{
    private const float ProneChestHeight = 0.24f;

    private bool _proneHitsOn;

    /// <summary>How hard it has just been firing, 0 to 1.</summary>
    private float _proneFire;

    /// <summary>Where others aimed before it lay down.</summary>
    private float _chestSaved;

    /// <summary>Whether it is posed in this frame. Whoever hosts a partner poses all, as his shots are tested against them; else phones leave out what nobody sees.</summary>
    private bool DrawnHere => Preview is not null || !Device.IsMobile || Net.HasRemotePeers || _puppet!.Visible;

    private void ResetProne() => (_proneHitsOn, _proneFire) = (false, 0f);

    private void ApplyProneIntent(ref LocomotionDriver.Intent intent, float delta)
    {
        intent.prone = Preview?.prone ?? Mind.Live()?.IsProne == true;
        if (intent.prone) intent.crouch = false;
        var fire = Preview?.fire ?? (Recoil > 0.05f ? 1f : 0f);
        _proneFire = Maths.MoveTowards(_proneFire, fire, (fire > _proneFire ? 8f : 1.5f) * delta);
        intent.fire = intent.prone ? _proneFire : 0f;
    }

    private void UpdateProneBody()
    {
        var down = _loco is { ProneWeight: > 0.5f };
        if (down == _proneHitsOn || HitVolumes.Count == 0) return;
        _proneHitsOn = down;
        if (_uprightHits == 0)
        {
            _uprightHits = HitVolumes.Count;
            BuildProneHits();
        }

        for (var i = 0; i < HitVolumes.Count; i++)
            if (HitVolumes[i].Exists()) HitVolumes[i].Enabled = i < _uprightHits != down;

        if (Object.Get<Combatant>() is not { } target) return;
        if (down) (_chestSaved, target.chestHeight) = (target.chestHeight, ProneChestHeight);
        else if (Math.Abs(target.chestHeight - ProneChestHeight) < 0.001f) target.chestHeight = _chestSaved;
    }

    private void BuildProneHits()
    {
        AddHitVolume<CapsuleCollider>("ProneBody", _root!, _root!.TransformPoint(new Vector3(0f, 0.22f, -0.575f)), 1f, body =>
            (body.Axis, body.Radius, body.Height) = (CapsuleAxis.Z, 0.22f, 1.99f));
        AddHitVolume<SphereCollider>("ProneHead", _root, _root.TransformPoint(new Vector3(0f, 0.36f, 0.3f)), 1f, head => head.Radius = 0.13f, isHead: true);
    }
}
