namespace Quellor;

// Whose build counts for whom: a companion and a sentry are as strong as their player has made them.
public static partial class PrestigeWeb
{
    /// <summary>Of the other players, by client.</summary>
    private static readonly Dictionary<ulong, (PrestigeBuild Build, PrestigeNetBuild Sent)> Others = new(4);

    private static PrestigeBuild? _matchBuild;
    private static GameSession? _matchFor;

    /// <summary>The build that the current match was begun with, when it isn't the player's own. It ends with the match.</summary>
    public static PrestigeBuild? MatchBuild
    {
        get
        {
            if (_matchBuild is not null && (!_matchFor.Exists() || _matchFor != GameSession.I || _matchFor.IsGameOver)) ClearMatchBuild();
            return _matchBuild;
        }
    }

    /// <summary>What this player tells the others.</summary>
    public static PrestigeNetBuild NetBuild
    {
        get
        {
            var (low, high) = Local?.ToWire() ?? default;
            return new PrestigeNetBuild(low, high, (byte)Level, (byte)PrestigeWebData.MilestonePoints(BestWave), ExclusiveRules.PointsRemoved ? ExclusiveRules.NoLevels : ExclusiveRules.Pack(Data.exclusive));
        }
    }

    /// <summary>Host: a mean of what everybody has spent, 0 to 1.</summary>
    public static float SquadBuildPower
    {
        get
        {
            var (sum, count) = (Local?.Power ?? 0f, 1);
            foreach (var (build, _) in Others.Values) (sum, count) = (sum + build.Power, count + 1);
            return sum / count;
        }
    }

    /// <summary>Host: a mean of how far everybody has come, up to 100.</summary>
    public static int SquadLevel
    {
        get
        {
            var (sum, count) = (Capped(Level), 1);
            foreach (var (_, sent) in Others.Values) (sum, count) = (sum + Capped(sent.level), count + 1);
            return Maths.RoundToInt(sum / (float)count);

            static int Capped(int level) => Math.Min(level, PrestigeWebData.LevelCap);
        }
    }

    /// <summary>A run that goes on is played with what its player had when it began.</summary>
    public static PrestigeBuild SetMatchBuild(GameSession session, PrestigeNetBuild saved)
    {
        var build = new PrestigeBuild();
        if (!build.LoadWire(saved.low, saved.high, saved.Ceiling)) Log.Warn($"[PrestigeWeb] The saved build of the resumed run breaks the rules: {build.Spent} points kept.");
        (_matchBuild, _matchFor) = (build, session);
        return build;
    }

    public static void ClearMatchBuild() => (_matchBuild, _matchFor) = (null, null);

    /// <summary>Of a player, or of whoever fights for one. Null without prestige.</summary>
    public static PrestigeBuild? BuildFor(SceneObject? who)
    {
        if (PlayerOf(who) is not { } player) return null;
        return player.Object.Get<NetworkObject>() is { IsSpawned: true } body ? BuildFor(body.OwnerId) : Net.IsRunning ? null : Local;
    }

    private static PlayerCombat? PlayerOf(SceneObject? who) =>
        !who.Exists() ? null : who.GetInParents<ICompanionCredit>() is { } companion ? companion.CreditTo.Live() : who.GetInParents<PlayerCombat>().Live();

    public static PrestigeBuild? BuildFor(ulong client) => client == Net.LocalClientId ? Local : Others.TryGetValue(client, out var other) && other.Build.Spent > 0 ? other.Build : null;

    /// <summary>Takes over what another player has told, as far as his level allows it.</summary>
    public static PrestigeBuild SetRemoteBuild(ulong client, PrestigeNetBuild told)
    {
        var build = new PrestigeBuild();
        if (!build.LoadWire(told.low, told.high, told.Ceiling))
            Log.Warn($"[PrestigeWeb] client {client} sent a build this version cannot use in full (an older game version, or past their points): {build.Spent} points kept (ceiling {told.Ceiling})");
        var (low, high) = build.ToWire();
        Others[client] = (build, told with { low = low, high = high, cards = ExclusiveRules.Mended(told.cards, ExclusiveRules.Ceiling(told.level, told.milestones)) });
        return build;
    }

    /// <summary>Null before he has told anything.</summary>
    public static PrestigeNetBuild? RemoteBuild(ulong client) => Others.TryGetValue(client, out var other) ? other.Sent : null;

    public static void ClearRemoteBuild(ulong client) => Others.Remove(client);

    private static void Forget()
    {
        Others.Clear();
        ClearMatchBuild();
    }
}
