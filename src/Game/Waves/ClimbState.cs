using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quellor;

/// <summary>Where a saved run stood.</summary>
public struct ClimbState
{
    public const int CurrentVersion = 1;

    public int version;
    public int wave;
    public int wavesCleared;
    public int wavePhase;
    public int extractPhase;
    public float extractSecondsLeft;
    public bool extractZoneSet;

    [JsonConverter(typeof(PlaceText))]
    public Vector3 extractZone;

    public float extractHeading;

    /// <summary>Bit i: milestone i (wave 30 + 10 i) was reached.</summary>
    public int milestoneMask;

    public float runSeconds;

    [JsonIgnore]
    public readonly bool IsValid => version == CurrentVersion && wave is >= 1 and <= 100 && wavesCleared is >= 0 and <= 99;

    [JsonIgnore]
    public readonly int ResumeWave => wavesCleared >= 99 ? ClimbTuning.FinalWave : Math.Max(wavesCleared + 1, 1);

    /// <summary>Written with small letters; older files have large ones.</summary>
    private sealed class PlaceText : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            using var place = JsonDocument.ParseValue(ref reader);
            return new Vector3(Part("x", "X"), Part("y", "Y"), Part("z", "Z"));

            float Part(string name, string older) =>
                place.RootElement.ValueKind == JsonValueKind.Object && (place.RootElement.TryGetProperty(name, out var part) || place.RootElement.TryGetProperty(older, out part)) && part.TryGetSingle(out var value) ? value : 0f;
        }

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            writer.WriteNumber("x", value.X);
            writer.WriteNumber("y", value.Y);
            writer.WriteNumber("z", value.Z);
            writer.WriteEndObject();
        }
    }
}
