/*
 * Pins down how MiniJson reads and writes: text survives a round trip, faults carry fixed
 * messages, depth is limited, and numbers stay as written until a caller asks for a value.
 */
namespace Quellor.Game.Tests;

public sealed class MiniJsonTests
{
    /// <summary>
    /// Numbers keep their spelling, even 1.50, -0 and 007, because they are not converted on
    /// reading.
    /// </summary>
    [Theory]
    [InlineData("""{"a":1,"b":[true,null,"x"]}""")]
    [InlineData("[1.50,-0,007,2E+3,[],{}]")]
    [InlineData("""["\u00e9\u007f\t\"\\/",false]""")]
    public void What_is_read_is_written_back_letter_by_letter(string text) => Assert.Equal(text, MiniJson.Write(MiniJson.Parse(text)));

    /// <summary>
    /// Positions count from zero, after blanks are skipped: in [1 2] the 2 stands at 3. Faults in a
    /// number give the place where it starts.
    /// </summary>
    [Theory]
    [InlineData("[1,]", "value at 3"), InlineData("{a:1}", "key at 1"), InlineData("[1 2]", "] at 3"), InlineData("""{"a" 1}""", ": at 5"), InlineData("""{"a":1 2}""", "} at 7")]
    [InlineData("1.", "fraction at 0"), InlineData("-", "number at 0"), InlineData("1e", "exponent at 0"), InlineData("  ", "end"), InlineData("1 x", "trailing text at 2"), InlineData("truex", "trailing text at 4")]
    [InlineData("\"a", "unterminated string"), InlineData("\"\n\"", "control character in string"), InlineData("\"\\", "escape at end"), InlineData("\"\\x\"", "bad escape")]
    [InlineData("\"\\u12\"", "bad \\u escape"), InlineData("\"\\u+123\"", "bad \\u escape"), InlineData(null, "null")]
    public void Faults_are_named(string? text, string fault) => Assert.Equal(fault, Assert.Throws<FormatException>(() => MiniJson.Parse(text)).Message);

    [Fact]
    public void Values_lie_48_deep_at_most()
    {
        var deepest = new string('[', 48) + 1 + new string(']', 48);
        Assert.Equal(deepest, MiniJson.Write(MiniJson.Parse(deepest)));
        // An empty list may be the 49th, as it takes the place of the 1 above; anything inside it
        // would be too deep.
        MiniJson.Parse(new string('[', 49) + new string(']', 49));
        Assert.Equal("too deep", Assert.Throws<FormatException>(() => MiniJson.Parse($"[{deepest}]")).Message);
        Assert.Throws<FormatException>(() => MiniJson.Write(new List<object?> { MiniJson.Parse(deepest) }));
    }

    [Fact]
    public void Numbers_are_turned_on_request()
    {
        Assert.True(MiniJson.TryLong(new MiniJson.Num("5000000000"), out var large) && large == 5_000_000_000);
        // Fractions and plain strings are refused, even when the string holds digits.
        Assert.False(MiniJson.TryLong(new MiniJson.Num("1.5"), out large) || MiniJson.TryLong("5", out large));
        Assert.True(MiniJson.TryDouble(new MiniJson.Num("-1.5e1"), out var real) && real == -15);
        var twice = (MiniJson.Obj)MiniJson.Parse("""{"k":1,"j":0,"k":2}""")!;
        // A repeated key keeps its first place but takes the last value.
        Assert.Equal(("k", new MiniJson.Num("2"), 2), (twice.Items[0].Key, twice.Items[0].Value, twice.Items.Count));
    }
}
