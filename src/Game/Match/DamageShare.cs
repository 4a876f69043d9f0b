namespace Quellor;

/// <summary>Who dealt how much to the enemy, and with what, for the report.</summary>
[Pending("Squad tallies and damage shares")]
public static class DamageShare
{
    public static void Record(DamageInfo hit, float applied) { }
}
