using System.Globalization;
using System.Text;

namespace Quellor;

/// <summary>
/// JSON as values: <see cref="Obj"/>, list, <see cref="Num"/>, string, bool and null. Members keep their order and numbers their exact text, so
/// what was read can be written back letter by letter.
/// </summary>
public static partial class MiniJson
{
    public const int MaxDepth = 48;

    /// <summary>A number as it was written.</summary>
    public sealed record Num(string raw);

    /// <summary>Members in the order in which they came.</summary>
    public sealed class Obj
    {
        /// <summary>Most have a handful, which is found as quickly without. But a text from elsewhere may have tens of thousands.</summary>
        private const int Many = 32;

        private readonly List<KeyValuePair<string, object?>> _items = [];
        private Dictionary<string, int>? _places;

        public IReadOnlyList<KeyValuePair<string, object?>> Items => _items;

        public object? Get(string key) => Find(key) is >= 0 and var at ? _items[at].Value : null;

        /// <summary>A known key keeps its place.</summary>
        public void Set(string key, object? value)
        {
            var at = Find(key);
            if (at >= 0)
            {
                _items[at] = new(key, value);
                return;
            }

            _places?.Add(key, _items.Count);
            _items.Add(new(key, value));
            if (_items.Count == Many) _places = _items.Index().ToDictionary(static item => item.Item.Key, static item => item.Index);
        }

        private int Find(string key) => _places is null ? _items.FindIndex(item => item.Key == key) : _places.GetValueOrDefault(key, -1);
    }

    /// <exception cref="FormatException">Says what is wrong, and where.</exception>
    public static object? Parse(string? text) => new Parser(text ?? throw new FormatException("null")).Whole();

    /// <summary>Without blanks, in plain letters only.</summary>
    /// <exception cref="FormatException">The values lie too deep in each other.</exception>
    public static string Write(object? value)
    {
        var text = new StringBuilder();
        WriteValue(text, value, 0);
        return text.ToString();
    }

    public static bool TryLong(object? value, out long number)
    {
        number = 0;
        return value is Num { raw: var raw } && long.TryParse(raw, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number);
    }

    public static bool TryDouble(object? value, out double number)
    {
        number = 0;
        return value is Num { raw: var raw } && double.TryParse(raw, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
    }

    private static void WriteValue(StringBuilder text, object? value, int depth)
    {
        if (depth > MaxDepth) throw new FormatException("too deep");
        switch (value)
        {
            case null: text.Append("null"); break;
            case string letters: WriteString(text, letters); break;
            case bool yes: text.Append(yes ? "true" : "false"); break;
            case Num number: text.Append(number.raw); break;
            case int or long: text.Append(CultureInfo.InvariantCulture, $"{value}"); break;
            case Obj members:
                WriteAll(text, '{', members.Items, '}', item =>
                {
                    WriteString(text, item.Key);
                    text.Append(':');
                    WriteValue(text, item.Value, depth + 1);
                });
                break;
            case List<object?> list:
                WriteAll(text, '[', list, ']', item => WriteValue(text, item, depth + 1));
                break;
            default: WriteString(text, Convert.ToString(value, CultureInfo.InvariantCulture)); break;
        }
    }

    private static void WriteAll<T>(StringBuilder text, char open, IReadOnlyList<T> items, char close, Action<T> write)
    {
        text.Append(open);
        for (var i = 0; i < items.Count; i++)
        {
            if (i > 0) text.Append(',');
            write(items[i]);
        }

        text.Append(close);
    }

    private static void WriteString(StringBuilder text, string? letters)
    {
        text.Append('"');
        foreach (var letter in letters ?? "")
            switch (letter)
            {
                case '\t': text.Append("\\t"); break;
                case '\n': text.Append("\\n"); break;
                case '\r': text.Append("\\r"); break;
                case '"' or '\\': text.Append('\\').Append(letter); break;
                case < ' ' or > '~': text.Append(CultureInfo.InvariantCulture, $"\\u{(int)letter:x4}"); break;
                default: text.Append(letter); break;
            }

        text.Append('"');
    }
}
