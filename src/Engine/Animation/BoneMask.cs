namespace Quellor.Engine;

/// <summary>How much of each bone a layer may move: a bone's share holds for all below it, but for those that have a row of their own.</summary>
public sealed class BoneMask(params (string Bone, float Share)[] rows)
{
    private BoneLayout? _layout;
    private float[] _shares = [];

    /// <summary>One share a bone of the layout.</summary>
    internal float[] For(BoneLayout layout)
    {
        if (ReferenceEquals(layout, _layout)) return _shares;
        var shares = new float[layout.Count];
        for (var i = 0; i < layout.Count; i++)
        {
            if (layout.Parents[i] >= 0) shares[i] = shares[layout.Parents[i]];
            foreach (var row in rows)
                if (row.Bone == layout.Bones[i].Name) shares[i] = row.Share;
        }

        _layout = layout;
        return _shares = shares;
    }
}
