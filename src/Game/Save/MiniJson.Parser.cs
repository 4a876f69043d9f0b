/*
 * Reads JSON text by recursive descent, with one cursor that all methods share and that only moves
 * forward, so a parser serves for one text. Whole starts it, Value picks a reader by the next
 * character, and Items and Members call Value again for what they hold. Bad input ends in a
 * FormatException, never in a partial result.
 */
using System.Globalization;
using System.Text;

namespace Quellor;

public static partial class MiniJson
{
    private sealed class Parser(string text)
    {
        private int _at;

        /// <summary>
        /// Beyond the end this gives '\0', so callers can look ahead without a bounds check. A real
        /// '\0' in the text looks the same, which is why the end is tested by length.
        /// </summary>
        private char Next => _at < text.Length ? text[_at] : '\0';

        public object? Whole()
        {
            var value = Value(0);
            SkipBlanks();
            return _at == text.Length ? value : throw At("trailing text");
        }

        private object? Value(int depth)
        {
            // Bounds the recursion, and so the stack. The outermost value has depth 0.
            if (depth > MaxDepth) throw new FormatException("too deep");
            SkipBlanks();
            if (_at == text.Length) throw new FormatException("end");
            switch (Next)
            {
                case '"': return Letters();
                case '[': return Items(depth);
                case '{': return Members(depth);
                case '-' or (>= '0' and <= '9'): return Number();
            }

            // Only the prefix is compared: in "truex" this returns true, and Whole then rejects
            // the x as trailing text.
            if (Word("true")) return true;
            if (Word("false")) return false;
            return Word("null") ? null : throw At("value");
        }

        private List<object?> Items(int depth)
        {
            var list = new List<object?>();
            if (Empty(']')) return list;
            // After a comma a value must follow, so "[1,]" fails with "value at 3".
            do list.Add(Value(depth + 1));
            while (More(']'));
            return list;
        }

        private Obj Members(int depth)
        {
            var members = new Obj();
            if (Empty('}')) return members;
            do
            {
                SkipBlanks();
                if (Next != '"') throw At("key");
                var key = Letters();
                SkipBlanks();
                if (!Take(':')) throw At(":");
                // A repeated key keeps its first place but takes the last value.
                members.Set(key, Value(depth + 1));
            }
            while (More('}'));
            return members;
        }

        private bool Empty(char close)
        {
            // Steps over the opening bracket, which Value has only looked at.
            _at++;
            SkipBlanks();
            return Take(close);
        }

        private bool More(char close)
        {
            SkipBlanks();
            if (Take(',')) return true;
            return Take(close) ? false : throw At(close.ToString());
        }

        private string Letters()
        {
            var letters = new StringBuilder();
            // The step skips the opening quote first, then each letter just read. Escape must
            // therefore stop on its last letter, not behind it.
            for (_at++; ; _at++)
            {
                if (_at == text.Length) throw new FormatException("unterminated string");
                if (Next < ' ') throw new FormatException("control character in string");
                if (Take('"')) return letters.ToString();
                letters.Append(Next == '\\' ? Escape() : Next);
            }
        }

        /// <summary>Ends on the escape's last letter.</summary>
        private char Escape()
        {
            if (++_at == text.Length) throw new FormatException("escape at end");
            switch (Next)
            {
                case '"' or '/' or '\\': return Next;
                case 'b': return '\b';
                case 'f': return '\f';
                case 'n': return '\n';
                case 'r': return '\r';
                case 't': return '\t';
                case 'u':
                    // With >= the four digits must have at least one more character behind them,
                    // as the closing quote is still due.
                    if (_at + 4 >= text.Length || !ushort.TryParse(text.AsSpan(_at + 1, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var unit))
                        throw new FormatException(@"bad \u escape");
                    _at += 4;
                    return (char)unit;
                default: throw new FormatException("bad escape");
            }
        }

        private Num Number()
        {
            var start = _at;
            Take('-');
            Digits("number", start);
            if (Take('.')) Digits("fraction", start);
            if (Take('e') || Take('E'))
            {
                if (!Take('+')) Take('-');
                Digits("exponent", start);
            }

            // The slice keeps the spelling, so 1.50 stays 1.50 when written back.
            return new Num(text[start.._at]);
        }

        private void Digits(string of, int start)
        {
            // Names where the number starts, not the cursor: "1.x" gives "fraction at 0".
            if (!char.IsAsciiDigit(Next)) throw new FormatException(string.Create(CultureInfo.InvariantCulture, $"{of} at {start}"));
            while (char.IsAsciiDigit(Next)) _at++;
        }

        private bool Word(string word)
        {
            if (string.CompareOrdinal(text, _at, word, 0, word.Length) != 0) return false;
            _at += word.Length;
            return true;
        }

        private bool Take(char wanted)
        {
            if (_at == text.Length || text[_at] != wanted) return false;
            _at++;
            return true;
        }

        private void SkipBlanks()
        {
            while (Next is ' ' or '\t' or '\n' or '\r') _at++;
        }

        private FormatException At(string what) => new(string.Create(CultureInfo.InvariantCulture, $"{what} at {_at}"));
    }
}
