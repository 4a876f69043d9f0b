namespace Quellor.Engine;

/// <summary>Lists that hold engine objects in the order in which they were made, which is also the order of their ids.</summary>
internal static class IdOrder
{
    /// <summary>Takes one out without looking at all others, so that large scenes can clear away a menu in one frame.</summary>
    public static void Remove<T>(List<T> list, T item) where T : EngineObject
    {
        int low = 0, high = list.Count - 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            var id = list[middle].Id;
            if (id == item.Id)
            {
                list.RemoveAt(middle);
                return;
            }

            if (id < item.Id) low = middle + 1;
            else high = middle - 1;
        }

        // Something that was made while another was being set up stands out of order.
        list.Remove(item);
    }
}
