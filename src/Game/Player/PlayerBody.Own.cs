namespace Quellor;

// The player behind the eyes sees no more of his own body than its shadow, unless he looks at himself from outside.
public sealed partial class PlayerBody
{
    private readonly List<Renderer> _ownParts = [];
    private bool _showsOwn;

    /// <summary>A camera shows the player to himself.</summary>
    public Held<bool> SeenFromOutside { get; } = Held.Flag();

    /// <summary>The middle of the body, also where it lies dead.</summary>
    public Vector3 Resting => _corpse.Live()?.ChestBone.Live()?.Position ?? _body?.Chest.Position ?? Transform.Position + Vector3.UnitY * 0.3f;

    private void ShowToOwner()
    {
        if (!IsOwn || _showsOwn == SeenFromOutside) return;
        _showsOwn = SeenFromOutside;
        foreach (var part in _ownParts)
            if (part.Exists()) part.Shadows = OwnShadows;
    }

    private ShadowMode OwnShadows => _showsOwn ? ShadowMode.On : ShadowMode.Only;

    /// <summary>Body and gun come one after the other, and a gun again with every new attachment or skin.</summary>
    private void LeaveShadow(Transform model)
    {
        _ownParts.RemoveAll(part => !part.Exists() || part.Transform.IsBelow(model));
        var known = _ownParts.Count;
        model.Object.GetInChildren(_ownParts, includeInactive: true);
        for (var i = known; i < _ownParts.Count; i++) _ownParts[i].Shadows = OwnShadows;
    }
}
