namespace Quellor;

// Lying down: what the movements are told, and the volumes that replace the upright ones.
public sealed partial class SoldierBody
{
    private const float ProneChestHeight = 0.24f;

    private bool _proneHitsOn;

    /// <summary>Of all volumes, the first so many are those of somebody who is up; 0 until he has lain down once.</summary>
    private int _uprightHits;

    /// <summary>How hard it has just been firing, 0 to 1.</summary>
    private float _proneFire;

    /// <summary>Where others aimed before it lay down.</summary>
    private float _chestSaved;

    private void ResetProne() => (_proneHitsOn, _uprightHits, _proneFire) = (false, 0, 0f);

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
        var down = _body.Legs.ProneWeight > 0.5f;
        if (down == _proneHitsOn || Volumes.Count == 0) return;
        _proneHitsOn = down;
        if (_uprightHits == 0)
        {
            _uprightHits = Volumes.Count;
            BuildProneHits();
        }

        for (var i = 0; i < Volumes.Count; i++)
            if (Volumes[i].Exists()) Volumes[i].Enabled = i < _uprightHits != down;

        if (Object.Get<Combatant>() is not { } target) return;
        if (down) (_chestSaved, target.chestHeight) = (target.chestHeight, ProneChestHeight);
        else if (Math.Abs(target.chestHeight - ProneChestHeight) < 0.001f) target.chestHeight = _chestSaved;
    }

    public override bool PoseSlackHit(Vector3 origin, Vector3 direction, float limit, out RayHit hit)
    {
        hit = default;
        return !IsFallen && !_proneHitsOn && _hits is not null && _hits.AlmostHit(origin, direction, limit, out hit);
    }

    private void BuildProneHits()
    {
        AddVolume<CapsuleCollider>("ProneBody", _body.Root, _body.Root.TransformPoint(new Vector3(0f, 0.22f, -0.575f)), 1f, body =>
            (body.Axis, body.Radius, body.Height) = (CapsuleAxis.Z, 0.22f, 1.99f));
        AddVolume<SphereCollider>("ProneHead", _body.Root, _body.Root.TransformPoint(new Vector3(0f, 0.36f, 0.3f)), 1f, head => head.Radius = 0.13f, isHead: true);
    }
}
