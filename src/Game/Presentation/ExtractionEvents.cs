namespace Quellor;

/// <summary>How the way out is shown.</summary>
[Pending("Extraction presenter")]
public static class ExtractionEvents
{
    /// <summary>The helicopter leaves, and the camera with it.</summary>
    public static bool OutroActive => false;
}
