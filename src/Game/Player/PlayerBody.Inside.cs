namespace Quellor;

// Friends walk through one another and kneel over one another: whoever has his eye inside a body doesn't see it.
public sealed partial class PlayerBody
{
    private static readonly List<Renderer> Parts = [];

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
        if (inside) Hide();
        else if (_hasEyeInside) ShowAgain();
    }

    /// <summary>In each frame anew, as he may have taken another gun in hand.</summary>
    private void Hide()
    {
        _hasEyeInside = true;
        Object.GetInChildren(Parts);
        foreach (var part in Parts)
        {
            if (part.Hidden) continue;
            part.Hidden = true;
            _unseen.Add(part);
        }

        Parts.Clear();
    }

    private void ShowAgain()
    {
        foreach (var part in _unseen)
            if (part.Exists()) part.Hidden = false;
        _unseen.Clear();
        _hasEyeInside = false;
    }
}
