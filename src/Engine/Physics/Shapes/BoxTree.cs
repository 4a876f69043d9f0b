using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Quellor.Engine;

/// <summary>Tests the content of one box of a <see cref="BoxTree"/> against a ray and returns how far the ray still reaches.</summary>
internal interface IRayVisitor
{
    float Visit(int content, float reach);
}

/// <summary>Looks at the content of one box that overlaps; returns false to stop.</summary>
internal interface IBoxVisitor
{
    bool Visit(int content);
}

/// <summary>
/// A tree of boxes in which eight are tested at once. Built in one go; afterwards single boxes may move,
/// and the boxes above them are fitted again before the next query.
/// </summary>
internal sealed unsafe partial class BoxTree : IDisposable
{
    private const int Width = 8;

    // Offsets of the six rows of eight numbers in a node.
    private const int MinX = 0, MinY = 8, MinZ = 16, MaxX = 24, MaxY = 32, MaxZ = 40;

    private Node* _nodes;
    private int _count;
    private int _capacity;
    private int[] _nodeOf = [];
    private int[] _slotOf = [];
    private bool _stale;

    [StructLayout(LayoutKind.Sequential)]
    private struct Node
    {
        public fixed float Boxes[6 * Width];

        /// <summary>A node when 0 or above, a box's content as its complement when below.</summary>
        public fixed int Children[Width];

        public int Parent;
        public int Slot;
        private fixed int _padding[6];
    }

    ~BoxTree() => Free();

    public int Count { get; private set; }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    /// <summary>Moves one box, by its place in the list that the tree was built from. An empty one is never visited.</summary>
    public void Move(int place, in Bounds box)
    {
        Put(_nodes + _nodeOf[place], _slotOf[place], box);
        _stale = true;
    }

    /// <summary>Changes what visitors are told of a box; at first it is its place.</summary>
    public void Fill(int place, int content) => _nodes[_nodeOf[place]].Children[_slotOf[place]] = ~content;

    /// <summary>
    /// Visits the items whose boxes, grown by <paramref name="grown"/>, are crossed by the ray, near ones first.
    /// Returns the reach that the last visitor left.
    /// </summary>
    [SkipLocalsInit]
    public float Ray<T>(Vector3 origin, Vector3 direction, Vector3 grown, float reach, ref T visitor)
        where T : struct, IRayVisitor, allows ref struct
    {
        if (Count == 0) return reach;
        Settle();

        // A direction without one of its parts would divide by zero.
        direction = new Vector3(NotZero(direction.X), NotZero(direction.Y), NotZero(direction.Z));
        var inverse = Vector3.One / direction;
        var side = new Vector3(
            direction.X < 0f ? -grown.X : grown.X, direction.Y < 0f ? -grown.Y : grown.Y, direction.Z < 0f ? -grown.Z : grown.Z);
        var nearShift = -(origin + side) * inverse;
        var farShift = -(origin - side) * inverse;
        int nearX = direction.X < 0f ? MaxX : MinX, farX = MaxX - nearX;
        int nearY = direction.Y < 0f ? MaxY : MinY, farY = MaxY + MinY - nearY;
        int nearZ = direction.Z < 0f ? MaxZ : MinZ, farZ = MaxZ + MinZ - nearZ;
        var inverseX = Vector256.Create(inverse.X);
        var inverseY = Vector256.Create(inverse.Y);
        var inverseZ = Vector256.Create(inverse.Z);
        var nearShiftX = Vector256.Create(nearShift.X);
        var nearShiftY = Vector256.Create(nearShift.Y);
        var nearShiftZ = Vector256.Create(nearShift.Z);
        var farShiftX = Vector256.Create(farShift.X);
        var farShiftY = Vector256.Create(farShift.Y);
        var farShiftZ = Vector256.Create(farShift.Z);

        // Entries hold the distance at which a box is entered above the child's number: comparing them compares distances.
        var stack = stackalloc ulong[128];
        var near = stackalloc uint[Width];
        var top = 1;
        stack[0] = 0;
        while (top > 0)
        {
            var entry = stack[--top];
            if (BitConverter.UInt32BitsToSingle((uint)(entry >> 32)) > reach) continue;
            var id = (int)(uint)entry;
            if (id < 0)
            {
                reach = visitor.Visit(~id, reach);
                continue;
            }

            var node = _nodes + id;
            var boxes = node->Boxes;
            var enter = Vector256.MaxNative(
                Vector256.MaxNative(
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + nearX), inverseX, nearShiftX),
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + nearY), inverseY, nearShiftY)),
                Vector256.MaxNative(
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + nearZ), inverseZ, nearShiftZ),
                    Vector256<float>.Zero));
            var leave = Vector256.MinNative(
                Vector256.MinNative(
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + farX), inverseX, farShiftX),
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + farY), inverseY, farShiftY)),
                Vector256.MinNative(
                    Vector256.MultiplyAddEstimate(Vector256.Load(boxes + farZ), inverseZ, farShiftZ),
                    Vector256.Create(reach)));
            var crossed = Vector256.LessThanOrEqual(enter, leave * 1.000001f + Vector256.Create(1e-6f)).ExtractMostSignificantBits();
            if (crossed == 0) continue;
            enter.AsUInt32().Store(near);
            var bottom = top;
            do
            {
                // Nearest on top of the stack.
                var child = NextChild(node, near, ref crossed);
                var at = top++;
                while (at > bottom && stack[at - 1] < child)
                {
                    stack[at] = stack[at - 1];
                    at--;
                }

                stack[at] = child;
            }
            while (crossed != 0);
        }

        return reach;
    }

    /// <summary>Visits the items whose boxes overlap this one; false when a visitor stopped.</summary>
    [SkipLocalsInit]
    public bool Overlap<T>(Vector3 min, Vector3 max, ref T visitor)
        where T : struct, IBoxVisitor, allows ref struct
    {
        if (Count == 0) return true;
        Settle();
        var stack = stackalloc int[128];
        var top = 1;
        stack[0] = 0;
        while (top > 0)
        {
            var node = _nodes + stack[--top];
            var boxes = node->Boxes;
            var touching =
                Vector256.LessThanOrEqual(Vector256.Load(boxes + MinX), Vector256.Create(max.X))
                & Vector256.LessThanOrEqual(Vector256.Load(boxes + MinY), Vector256.Create(max.Y))
                & Vector256.LessThanOrEqual(Vector256.Load(boxes + MinZ), Vector256.Create(max.Z))
                & Vector256.GreaterThanOrEqual(Vector256.Load(boxes + MaxX), Vector256.Create(min.X))
                & Vector256.GreaterThanOrEqual(Vector256.Load(boxes + MaxY), Vector256.Create(min.Y))
                & Vector256.GreaterThanOrEqual(Vector256.Load(boxes + MaxZ), Vector256.Create(min.Z));
            var bits = touching.ExtractMostSignificantBits();
            while (bits != 0)
            {
                var slot = BitOperations.TrailingZeroCount(bits);
                bits &= bits - 1;
                var child = node->Children[slot];
                if (child < 0)
                {
                    if (!visitor.Visit(~child)) return false;
                }
                else
                {
                    stack[top++] = child;
                }
            }
        }

        return true;
    }

    /// <summary>
    /// Fits the upper boxes again after moves. Queries do it themselves; call it before querying from several threads.
    /// Children always come after their parents, so one walk backwards is enough.
    /// </summary>
    public void Settle()
    {
        if (!_stale) return;
        for (var i = _count - 1; i > 0; i--)
        {
            var node = _nodes + i;
            var parent = (_nodes + node->Parent)->Boxes + node->Slot;
            parent[MinX] = Lowest(node->Boxes + MinX);
            parent[MinY] = Lowest(node->Boxes + MinY);
            parent[MinZ] = Lowest(node->Boxes + MinZ);
            parent[MaxX] = Highest(node->Boxes + MaxX);
            parent[MaxY] = Highest(node->Boxes + MaxY);
            parent[MaxZ] = Highest(node->Boxes + MaxZ);
        }

        _stale = false;
    }

    private int AddNode(int parent, int slot)
    {
        if (_count == _capacity) Grow();
        var node = _nodes + _count;
        // Boxes that nothing meets.
        for (var i = 0; i < 3 * Width; i++)
        {
            node->Boxes[i] = 1e30f;
            node->Boxes[3 * Width + i] = -1e30f;
        }

        node->Parent = parent;
        node->Slot = slot;
        return _count++;
    }

    private void Grow()
    {
        var capacity = Math.Max(16, _capacity * 2);
        var nodes = (Node*)NativeMemory.AlignedAlloc((nuint)(capacity * sizeof(Node)), 64);
        if (_nodes != null)
        {
            Buffer.MemoryCopy(_nodes, nodes, capacity * sizeof(Node), _count * sizeof(Node));
            NativeMemory.AlignedFree(_nodes);
        }

        _nodes = nodes;
        _capacity = capacity;
    }

    private void Free()
    {
        if (_nodes != null) NativeMemory.AlignedFree(_nodes);
        _nodes = null;
        _capacity = 0;
    }

    private static void Put(Node* node, int slot, in Bounds box)
    {
        var empty = box.IsEmpty;
        node->Boxes[MinX + slot] = empty ? 1e30f : box.Min.X;
        node->Boxes[MinY + slot] = empty ? 1e30f : box.Min.Y;
        node->Boxes[MinZ + slot] = empty ? 1e30f : box.Min.Z;
        node->Boxes[MaxX + slot] = empty ? -1e30f : box.Max.X;
        node->Boxes[MaxY + slot] = empty ? -1e30f : box.Max.Y;
        node->Boxes[MaxZ + slot] = empty ? -1e30f : box.Max.Z;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong NextChild(Node* node, uint* near, ref uint crossed)
    {
        var slot = BitOperations.TrailingZeroCount(crossed);
        crossed &= crossed - 1;
        return ((ulong)near[slot] << 32) | (uint)node->Children[slot];
    }

    private static float NotZero(float part) => MathF.Abs(part) < 1e-9f ? 1e-9f : part;

    private static float Lowest(float* row)
    {
        var half = Vector128.MinNative(Vector128.Load(row), Vector128.Load(row + 4));
        half = Vector128.MinNative(half, Vector128.Shuffle(half, Vector128.Create(2, 3, 0, 1)));
        return MathF.Min(half[0], half[1]);
    }

    private static float Highest(float* row)
    {
        var half = Vector128.MaxNative(Vector128.Load(row), Vector128.Load(row + 4));
        half = Vector128.MaxNative(half, Vector128.Shuffle(half, Vector128.Create(2, 3, 0, 1)));
        return MathF.Max(half[0], half[1]);
    }
}
