namespace Quellor;

// Lying down: what the movements are told, and where others aim then. Shots hit the same volumes, as these hang on the bones.
public sealed partial class SoldierBody
{
    private const float ProneChestHeight = 0.24f;

    private bool _liesLow;

    /// <summary>How hard it has just been firing, 0 to 1.</summary>
    private float _proneFire;

    /// <summary>Where others aimed before it lay down.</summary>
    private float _chestSaved;

    private void ResetProne() => (_liesLow, _proneFire) = (false, 0f);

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
        var low = _body.Legs.ProneWeight > 0.5f;
        if (low == _liesLow) return;
        _liesLow = low;
        _hits?.HoldArmsBeforeFace(low);
        if (Object.Get<Combatant>() is not { } target) return;
        if (low) (_chestSaved, target.chestHeight) = (target.chestHeight, ProneChestHeight);
        else if (Math.Abs(target.chestHeight - ProneChestHeight) < 0.001f) target.chestHeight = _chestSaved;
    }

    public override bool PoseSlackHit(Vector3 origin, Vector3 direction, float limit, out RayHit hit)
    {
        hit = default;
        return !IsFallen && !_liesLow && _hits is not null && _hits.AlmostHit(origin, direction, limit, out hit);
    }
}
