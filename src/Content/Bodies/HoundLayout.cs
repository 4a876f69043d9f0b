namespace Quellor.Content;

/// <summary>
/// The skeleton of a dog, 0.66 m high at the withers, facing +z. At rest all bones look along the model's own axes. A leg is three
/// bones and the toes; the front ones hang on a shoulder blade that swings along.
/// </summary>
public static class HoundLayout
{
    /// <summary>Height of the last joint of a leg while its paw is flat on the ground.</summary>
    public const float Toes = 0.03f;

    public static BoneLayout Hound { get; } = Build();

    /// <summary>The bones of a leg from the top. Front: blade, upper arm, forearm, wrist, toes. Hind: none, thigh, shin, hock, toes.</summary>
    public static string[] Leg(bool front, bool left)
    {
        var side = left ? "_L" : "_R";
        return front ? ["Blade" + side, "UpperArm" + side, "Forearm" + side, "Wrist" + side, "Fingers" + side] : ["Pelvis", "Thigh" + side, "Shin" + side, "Hock" + side, "Toes" + side];
    }

    private static BoneLayout Build()
    {
        var bones = new List<BoneRest>();
        void Add(string name, string? parent, float x, float y, float z) => bones.Add(new BoneRest(name, parent, new Vector3(x, y, z), Quaternion.Identity));

        Add("Pelvis", null, 0f, 0.585f, -0.255f);
        Add("Loin", "Pelvis", 0f, 0.600f, -0.110f);
        Add("Chest", "Loin", 0f, 0.590f, 0.040f);
        Add("Neck", "Chest", 0f, 0.600f, 0.205f);
        Add("Throat", "Neck", 0f, 0.690f, 0.300f);
        Add("Head", "Throat", 0f, 0.770f, 0.385f);
        Add("Jaw", "Head", 0f, 0.742f, 0.435f);
        Add("Tail1", "Pelvis", 0f, 0.600f, -0.385f);
        Add("Tail2", "Tail1", 0f, 0.545f, -0.475f);
        Add("Tail3", "Tail2", 0f, 0.460f, -0.540f);
        for (var side = -1; side <= 1; side += 2)
        {
            var (left, end) = (side < 0, side < 0 ? "_L" : "_R");
            Add("Ear" + end, "Head", 0.045f * side, 0.838f, 0.385f);
            var front = Leg(front: true, left);
            Add(front[0], "Chest", 0.050f * side, 0.625f, 0.105f);
            Add(front[1], front[0], 0.088f * side, 0.475f, 0.200f);
            Add(front[2], front[1], 0.092f * side, 0.355f, 0.100f);
            Add(front[3], front[2], 0.086f * side, 0.130f, 0.112f);
            Add(front[4], front[3], 0.086f * side, Toes, 0.140f);
            var hind = Leg(front: false, left);
            Add(hind[1], hind[0], 0.068f * side, 0.560f, -0.300f);
            Add(hind[2], hind[1], 0.088f * side, 0.365f, -0.205f);
            Add(hind[3], hind[2], 0.082f * side, 0.185f, -0.385f);
            Add(hind[4], hind[3], 0.084f * side, Toes, -0.352f);
        }

        return new BoneLayout("Hound", [.. bones]);
    }
}
