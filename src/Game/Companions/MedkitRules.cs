namespace Quellor;

/// <summary>Whom a medkit heals, and how fast.</summary>
public static class MedkitRules
{
    /// <summary>Metres around it, and above or below.</summary>
    public const float Radius = 3f, Height = 2f;

    /// <summary>Health that is in it, and how much of that may go to others than players.</summary>
    public const float Pool = 80f, ForSquad = 30f;

    public const float Lifetime = 20f;

    /// <summary>Seconds between two doses.</summary>
    public const float Every = 0.25f;

    /// <summary>Players get so much a second, the squad this share of its health.</summary>
    public const float PlayerPerSecond = 12f;

    private const float SquadPerSecond = 0.08f;

    /// <summary>Shares of health below which somebody needs one of his own, and below which he counts as hurt.</summary>
    private const float PlayerNeeds = 0.6f, SquadNeeds = 0.5f, Hurt = 0.9f;

    public static bool Needs(bool human, float health) => health < (human ? PlayerNeeds : SquadNeeds);

    public static bool IsHurt(float health) => health < Hurt;

    public static bool Reaches(Vector3 kit, Vector3 feet) => (feet - kit).Flat().LengthSquared() <= Radius * Radius && Math.Abs(feet.Y - kit.Y) <= Height;

    /// <summary>What somebody gets at once.</summary>
    /// <param name="missing">What he lacks.</param>
    /// <param name="left">What is in the kit.</param>
    /// <param name="squadGot">What others than players have had of it.</param>
    public static float Dose(bool human, float full, float missing, float left, float squadGot)
    {
        var rate = human ? PlayerPerSecond : SquadPerSecond * full;
        return Math.Max(0f, Math.Min(Math.Min(rate * Every, missing), human ? left : Math.Min(left, ForSquad - squadGot)));
    }
}
