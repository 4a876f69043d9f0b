namespace Quellor.Engine;

/// <summary>
/// Clips whose weights and times code sets by hand; <see cref="Evaluate"/> poses the skeleton from those that have weight.
/// Bones that none of them drives keep the pose they had.
/// </summary>
public sealed class ClipMixer(Skeleton skeleton)
{
    private static readonly PoseMix Mix = new();

    private readonly List<Input> _inputs = [];

    private struct Input
    {
        public Clip Clip;
        public float Weight;
        public float Time;
    }

    /// <summary>The index of the new input, whose weight is 0.</summary>
    public int Add(Clip clip)
    {
        _inputs.Add(new Input { Clip = clip });
        return _inputs.Count - 1;
    }

    /// <summary>Weights count against one another; they need not add up to 1.</summary>
    public void SetWeight(int input, float weight) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_inputs)[input].Weight = weight;

    /// <summary>Seconds into the clip.</summary>
    public void SetTime(int input, float time) => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_inputs)[input].Time = time;

    public void Evaluate()
    {
        if (!skeleton.Exists()) return;
        var layout = skeleton.Layout;
        Mix.Begin(layout.Count);
        foreach (var input in _inputs)
            if (input.Weight > 0f) input.Clip.AddTo(Mix, layout, input.Time, input.Weight);
        for (var i = 0; i < layout.Count; i++)
        {
            if (Mix.Weight(i) > 0f)
                skeleton.Bones[i].SetLocalPose(layout.RestPositions[i] + Mix.Move(i) * layout.Scale, Mix.Turn(i, layout));
        }

        skeleton.Posed();
    }
}
