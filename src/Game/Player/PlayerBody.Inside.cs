namespace Quellor;

// Friends walk through one another and kneel over one another: whoever has his eye inside a body doesn't see it.
public sealed partial class PlayerBody
{
    private readonly List<Renderer> _unseen = [];
    private bool _hasEyeInside;
    private float _insideFor;

    private void HideFromEyeInside(ArmedBody body, float delta)
    {
        if (IsOwn || !_health.Exists() || Camera.Main is not { } eye) return;
        var nearest = float.MaxValue;
        foreach (var part in (ReadOnlySpan<HumanBone>)[HumanBone.Head, HumanBone.Chest, HumanBone.Hips])
            if (body.Puppet.Bone(part) is { } bone) nearest = Math.Min(nearest, Vector3.Distance(bone.Position, eye.Transform.Position));
        var inside = ReviveFramingRules.HideStep(_hasEyeInside, nearest, ref _insideFor, delta);
        if (inside == _hasEyeInside) return;
        if (!inside)
        {
            ShowAgain();
            return;
        }

        _hasEyeInside = true;
        Object.GetInChildren(_unseen);
        _unseen.RemoveAll(static part => part.Hidden);
        foreach (var part in _unseen) part.Hidden = true;
    }

    private void ShowAgain()
    {
        foreach (var part in _unseen)
            if (part.Exists()) part.Hidden = false;
        _unseen.Clear();
        _hasEyeInside = false;
    }
}
