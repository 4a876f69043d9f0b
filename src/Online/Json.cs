using System.Text.Json;
using Orleans.Storage;

namespace Quellor.Service;

/// <summary>
/// One way of writing for calls, events and what is kept. Old fields are passed over. Older games and older files lack a new one: what a record is made of
/// needs a default then, or they are refused.
/// </summary>
internal static class Json
{
    public static readonly JsonSerializerOptions Options = Configure(new JsonSerializerOptions(JsonSerializerDefaults.Web));

    /// <summary>A call that lacks what it must have is refused before anybody works with it.</summary>
    public static JsonSerializerOptions Configure(JsonSerializerOptions options)
    {
        options.RespectNullableAnnotations = options.RespectRequiredConstructorParameters = true;
        options.MaxDepth = 16;
        // What the rules of gift codes and invitations keep is made of them.
        options.IncludeFields = true;
        return options;
    }
}

internal sealed class JsonStates : IGrainStorageSerializer
{
    public BinaryData Serialize<T>(T? input) => new(JsonSerializer.SerializeToUtf8Bytes(input, Json.Options));

    public T? Deserialize<T>(BinaryData input) => JsonSerializer.Deserialize<T>(input, Json.Options);
}
