/*
 * Builds the whole tree anew from a list of boxes. Build resets the counters and hands a list of
 * box indices to Divide, which cuts it into up to Width parts, stores each as a child and calls
 * itself for parts of more than one box. Split chooses each cut by reordering the indices in
 * place, so a part is just a range of that list. On the way back up, each call returns the box
 * around its items for the parent to store.
 */
using System.Buffers;

namespace Quellor.Engine;

// Sorts boxes into a tree in which a ray passes few of them.
internal sealed unsafe partial class BoxTree
{
    private const int Bins = 12;

    public void Build(ReadOnlySpan<Bounds> boxes)
    {
        Count = boxes.Length;
        _count = 0;
        _stale = false;
        // Both arrays are made with the same length, so checking one is enough. The spare quarter
        // saves new arrays when the count grows a little.
        if (_nodeOf.Length < Count)
        {
            _nodeOf = new int[Count + Count / 4 + Width];
            _slotOf = new int[_nodeOf.Length];
        }

        var items = ArrayPool<int>.Shared.Rent(Count + 1);
        for (var i = 0; i < Count; i++) items[i] = i;
        // Divide starts at node 0, so the root has to be the first node added after the reset. It
        // exists even without boxes.
        AddNode(-1, 0);
        if (Count > 0) Divide(0, boxes, items.AsSpan(0, Count));
        ArrayPool<int>.Shared.Return(items);
    }

    private Bounds Divide(int node, ReadOnlySpan<Bounds> boxes, Span<int> items)
    {
        // Cut the most expensive part in two until there are eight.
        Span<(int Start, int End, float Cost)> parts = stackalloc (int, int, float)[Width];
        var count = 1;
        parts[0] = (0, items.Length, 1f);
        while (count < Width)
        {
            var worst = -1;
            // Only parts with two or more boxes can be cut; if none is left, the node keeps fewer
            // children.
            for (var i = 0; i < count; i++)
                if (parts[i].End - parts[i].Start > 1 && (worst < 0 || parts[i].Cost > parts[worst].Cost)) worst = i;
            if (worst < 0) break;
            var (start, end, _) = parts[worst];
            // Split moves indices within this range alone, so the other parts stay valid.
            var middle = start + Split(boxes, items[start..end]);
            parts[worst] = (start, middle, Around(boxes, items[start..middle]).Area());
            parts[count++] = (middle, end, Around(boxes, items[middle..end]).Area());
        }

        var all = Bounds.Empty;
        for (var i = 0; i < count; i++)
        {
            var part = items[parts[i].Start..parts[i].End];
            Bounds box;
            if (part.Length == 1)
            {
                box = boxes[part[0]];
                // The complement marks a box: index 0 becomes -1 and 5 becomes -6, while child
                // nodes keep their plain number. The two arrays below lead from a box back to its
                // place.
                _nodes[node].Children[i] = ~part[0];
                _nodeOf[part[0]] = node;
                _slotOf[part[0]] = i;
            }
            else
            {
                var child = AddNode(node, i);
                _nodes[node].Children[i] = child;
                box = Divide(child, boxes, part);
            }

            Put(_nodes + node, i, box);
            all = all.With(box);
        }

        return all;
    }

    /// <summary>Orders the items so that the first part and the rest are cheap to search; returns where the rest begins.</summary>
    private static int Split(ReadOnlySpan<Bounds> boxes, Span<int> items)
    {
        // Must return more than 0 and less than the length, or Divide would get an empty part and
        // never finish.
        if (items.Length == 2) return 1;
        var centers = Bounds.Empty;
        foreach (var item in items) centers = centers.With(boxes[item].Center);
        var size = centers.Size;
        var longest = Math.Max(size.X, Math.Max(size.Y, size.Z));
        Span<Bounds> bins = stackalloc Bounds[Bins];
        Span<int> counts = stackalloc int[Bins];
        Span<float> right = stackalloc float[Bins];
        var best = float.MaxValue;
        var bestAxis = -1;
        var bestBin = 0;
        for (var axis = 0; axis < 3; axis++)
        {
            // An axis on which the centres hardly differ can't part them and would divide by
            // almost zero. Small sets try only the longest axis, to save time.
            if (size[axis] < 1e-5f || (items.Length < 64 && size[axis] < longest)) continue;
            // Slightly under 12 bins, so that the highest centre lands at 11.9988, in bin 11, and
            // not past the end.
            var scale = Bins * 0.9999f / size[axis];
            bins.Fill(Bounds.Empty);
            counts.Clear();
            foreach (var item in items)
            {
                var bin = (int)((boxes[item].Center[axis] - centers.Min[axis]) * scale);
                bins[bin] = bins[bin].With(boxes[item]);
                counts[bin]++;
            }

            var sum = Bounds.Empty;
            var count = 0;
            for (var i = Bins - 1; i > 0; i--)
            {
                sum = sum.With(bins[i]);
                count += counts[i];
                // Cost of everything from bin i upwards, kept so that the loop below can price
                // each cut in one pass.
                right[i] = sum.Area() * count;
            }

            sum = Bounds.Empty;
            count = 0;
            for (var i = 0; i < Bins - 1; i++)
            {
                sum = sum.With(bins[i]);
                count += counts[i];
                // Area times count on both sides: large boxes are met more often, and full ones
                // cost more to search.
                var cost = sum.Area() * count + right[i + 1];
                if (count == 0 || count == items.Length || cost >= best) continue;
                best = cost;
                bestAxis = axis;
                bestBin = i;
            }
        }

        // No axis was fit to cut, as when all centres coincide; halving by order still makes
        // progress.
        if (bestAxis < 0) return items.Length / 2;
        var factor = Bins * 0.9999f / size[bestAxis];
        var left = 0;
        for (var i = 0; i < items.Length; i++)
        {
            // Has to compute the bin just as above, or boxes near a border would land on the other
            // side than the one priced.
            if ((int)((boxes[items[i]].Center[bestAxis] - centers.Min[bestAxis]) * factor) > bestBin) continue;
            (items[i], items[left]) = (items[left], items[i]);
            left++;
        }

        // Keeps both sides filled, whatever the partition gave.
        return left == 0 || left == items.Length ? items.Length / 2 : left;
    }

    private static Bounds Around(ReadOnlySpan<Bounds> boxes, ReadOnlySpan<int> items)
    {
        var all = Bounds.Empty;
        foreach (var item in items) all = all.With(boxes[item]);
        return all;
    }
}
