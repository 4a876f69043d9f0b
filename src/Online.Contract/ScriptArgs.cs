using System.Text.Json;

namespace Quellor.Contract;

/// <summary>What a game says to a script, or a script to a game. Whatever is missing or of another kind is empty.</summary>
public readonly struct ScriptArgs(JsonElement args)
{
    private const int LongestText = 200, MostTexts = 100;

    public static ScriptArgs Read(string json) => new(JsonSerializer.Deserialize<JsonElement>(json));

    public string Text(string name) => Find(name, JsonValueKind.String) is { } found && Letters(found) is { Length: <= LongestText } text ? text : "";

    public int Number(string name) => Find(name, JsonValueKind.Number) is { } found && found.TryGetInt32(out var number) ? number : 0;

    public long Time(string name) => Find(name, JsonValueKind.Number) is { } found && found.TryGetInt64(out var time) ? time : 0;

    public bool Flag(string name) => Find(name, JsonValueKind.True) is not null;

    public string[] Texts(string name) => Find(name, JsonValueKind.Array) is { } found
        ? [.. found.EnumerateArray().Where(each => each.ValueKind == JsonValueKind.String).Take(MostTexts).Select(Letters)]
        : [];

    public ScriptArgs[] All(string name) => Find(name, JsonValueKind.Array) is { } found ? [.. found.EnumerateArray().Take(MostTexts).Select(static each => new ScriptArgs(each))] : [];

    public int[] Numbers(string name) => Find(name, JsonValueKind.Array) is { } found
        ? [.. found.EnumerateArray().Take(MostTexts).Select(static each => each.ValueKind == JsonValueKind.Number && each.TryGetInt32(out var number) ? number : 0)]
        : [];

    /// <summary>Half a letter can be written, but nobody can read it.</summary>
    private static string Letters(JsonElement text)
    {
        try
        {
            return text.GetString()!;
        }
        catch (InvalidOperationException)
        {
            return "";
        }
    }

    private JsonElement? Find(string name, JsonValueKind kind)
    {
        try
        {
            return args.ValueKind == JsonValueKind.Object && args.TryGetProperty(name, out var found) && found.ValueKind == kind ? found : null;
        }
        catch (InvalidOperationException)
        {
            // Names can be broken off in the same way.
            return null;
        }
    }
}
