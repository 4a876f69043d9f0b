using System.Globalization;

namespace Quellor.Content;

/// <summary>Where one of many small things stands: its middle, the axis along which it lies ('x' or 'z'), and how many are piled up.</summary>
internal readonly record struct Place(float X, float Z, char Along, int High)
{
    /// <summary>Reads a row of a plan: "15.5,-27z 38,-33x2 4,6" is one along z, two on one another along x, and one that doesn't care.</summary>
    public static Place[] Read(string row) => [.. row.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Select(ReadOne)];

    private static Place ReadOne(string text)
    {
        var axis = text.AsSpan().IndexOfAny('x', 'z');
        var numbers = (axis < 0 ? text : text[..axis]).Split(',');
        if (numbers.Length != 2) throw new FormatException($"\"{text}\" is no place.");
        return new Place(Number(numbers[0]), Number(numbers[1]), axis < 0 ? 'x' : text[axis], axis < 0 || axis == text.Length - 1 ? 1 : (int)Number(text[(axis + 1)..]));
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
