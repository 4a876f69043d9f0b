using System.Text.Json;

namespace Quellor;

/// <summary>What is kept of a player: readable text, one record under each key of <see cref="Preferences"/>.</summary>
public static class Records
{
    internal static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    /// <summary>The record under a key, or a new one. A text that can't be read is kept aside.</summary>
    public static T Load<T>(string key) where T : class, new()
    {
        var text = Preferences.GetString(key);
        if (Read<T>(text) is { } record)
        {
            // The first time that one is written takes several frames. A player would notice when his first wave is over.
            Write(new T());
            return record;
        }

        Profile.KeepDamaged(key, text);
        return new T();
    }

    public static void Store<T>(string key, T record)
    {
        Preferences.Set(key, Write(record));
        Preferences.Flush();
    }

    public static string Write<T>(T record) => JsonSerializer.Serialize(record, Json);

    /// <summary>No text is a new record. Null for what can't be read.</summary>
    public static T? Read<T>(string text) where T : class, new()
    {
        try
        {
            return text.Length > 0 && JsonSerializer.Deserialize<T>(text, Json) is { } record ? record : new T();
        }
        catch (Exception fault) when (fault is JsonException or ArgumentException)
        {
            // No file holds half a letter, but a copy from elsewhere may.
            return null;
        }
    }
}
