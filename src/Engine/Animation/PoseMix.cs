using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>
/// Where the shares of several clips add up to one pose. Bones that no clip drives have no weight.
/// One mix serves all bodies in turn.
/// </summary>
internal sealed class PoseMix
{
    private static readonly Vector4 Mirrored = new(1f, -1f, -1f, 1f);

    private Vector4[] _turns = [];
    private float[] _turnWeights = [];
    private Vector3[] _moves = [];
    private float[] _moveWeights = [];

    public void Begin(int bones)
    {
        if (_turns.Length < bones)
        {
            _turns = new Vector4[bones];
            _turnWeights = new float[bones];
            _moves = new Vector3[bones];
            _moveWeights = new float[bones];
        }

        Array.Clear(_turns, 0, bones);
        Array.Clear(_turnWeights, 0, bones);
        Array.Clear(_moves, 0, bones);
        Array.Clear(_moveWeights, 0, bones);
    }

    /// <summary>A turn and its opposite quaternion are the same turn: each is added on the side of what is there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Turn(int bone, Quaternion from, Quaternion to, float part, float weight, bool mirrored)
    {
        var a = Unsafe.BitCast<Quaternion, Vector4>(from);
        var b = Unsafe.BitCast<Quaternion, Vector4>(to);
        var turn = a + (b - a) * part;
        if (mirrored) turn *= Mirrored;
        var sum = _turns[bone];
        _turns[bone] = Vector4.Dot(sum, turn) < 0f ? sum - turn * weight : sum + turn * weight;
        _turnWeights[bone] += weight;
    }

    public void Move(int bone, Vector3 move, float weight)
    {
        _moves[bone] += move * weight;
        _moveWeights[bone] += weight;
    }

    /// <summary>How much of the mix drives this bone; 0 leaves it alone.</summary>
    public float Weight(int bone) => Math.Max(_turnWeights[bone], _moveWeights[bone]);

    public Quaternion Turn(int bone, BoneLayout layout) =>
        _turnWeights[bone] > 0f ? Unsafe.BitCast<Vector4, Quaternion>(Vector4.Normalize(_turns[bone])) : layout.RestRotations[bone];

    /// <summary>Metres from the bone's rest place, for a body of scale 1. A clip that only turns a bone holds it in its place.</summary>
    public Vector3 Move(int bone) => _moveWeights[bone] > 0f ? _moves[bone] / Weight(bone) : Vector3.Zero;
}
