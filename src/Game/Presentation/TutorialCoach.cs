namespace Quellor;

/// <summary>Walks a new player through the first match.</summary>
[Pending("Tutorial")]
public static class TutorialCoach
{
    /// <summary>Enemies hit a new player less hard until the first wave is cleared.</summary>
    public static bool SoftenWave1 => false;
}
