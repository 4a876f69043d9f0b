namespace Quellor;

/// <summary>Gifts, in words. All are time in which matches pay five times the experience.</summary>
public static class GiftWords
{
    public const string NoService = "NO SERVICE";

    /// <summary>The line is well, but nobody has set a service.</summary>
    private static bool IsAlone => InviteService.Net == InviteNet.Off;

    public static string Offline => Unless("OFFLINE");

    public static string Reward(int hours) => $"{hours} H 5X XP";

    /// <param name="slot">Which friend brings it: 1 to 5.</param>
    public static string OfFriend(int slot) => Reward(InviteRules.Hours(slot)) + (InviteRules.UnlocksRecruit(slot) ? " + RECRUIT" : "");

    /// <summary>Tells of what was paid.</summary>
    /// <param name="slot">Which friend brought it, or 0 for the welcome.</param>
    public static (string Title, string Body) Notice(int slot) => slot == 0 ? ("WELCOME BONUS", Got(InviteRules.WelcomeHours))
        : InviteRules.UnlocksRecruit(slot) ? ("INVITES COMPLETE", Profile.AtMaxLevel ? "RECRUIT UNLOCKED" : $"{OfFriend(slot)}  ·  RECRUIT UNLOCKED")
        : ($"FRIEND REACHED RANK {InviteRules.GoalRank}", Got(InviteRules.Hours(slot)));

    public static string Progress(int done) => done >= InviteRules.MaxRewards ? $"{InviteRules.MaxRewards}/{InviteRules.MaxRewards}  ·  COMPLETE"
        : $"{done}/{InviteRules.MaxRewards} FRIENDS  ·  NEXT: {(Profile.AtMaxLevel ? "RECRUIT" : OfFriend(done + 1))}";

    public static string Of(InviteFriend friend) => friend.counted ? "DONE"
        : friend.at15 > 0 ? $"RANK {InviteRules.GoalRank}"
        : $"RANK {InviteRules.Clamp(friend.rank, 1, InviteRules.GoalRank)}/{InviteRules.GoalRank}";

    public static string Of(CodeResult result, int hours) => result switch
    {
        CodeResult.Ok => Got(hours),
        CodeResult.Used => "CODE ALREADY USED",
        CodeResult.Expired => "CODE EXPIRED",
        CodeResult.Wrong => "WRONG CODE",
        CodeResult.Locked => "TOO MANY TRIES - TRY AGAIN IN 1 HOUR",
        CodeResult.NotSignedIn => "SIGN IN WITH THE GAMES SERVICE TO REDEEM CODES",
        CodeResult.TryLater => Unless("TRY AGAIN LATER"),
        // With a network, it is only the service that doesn't answer.
        _ => IsAlone ? NoService : Device.Profile.Network == NetworkReach.None ? "NO INTERNET" : CoopOnline.FailedLine,
    };

    public static string Of(InviteRefusal refusal) => refusal switch
    {
        InviteRefusal.None => $"JOINED  ·  +{Reward(InviteRules.WelcomeHours)}",
        InviteRefusal.BadCode => "CODE NOT FOUND",
        InviteRefusal.Self => "THAT'S YOUR OWN CODE",
        InviteRefusal.DeviceUsed => Device.IsMobile ? "ALREADY USED ON THIS PHONE" : "ALREADY USED ON THIS MACHINE",
        InviteRefusal.Already => "ALREADY JOINED",
        InviteRefusal.NotNew => "NEW PLAYERS ONLY",
        InviteRefusal.Rate => "TRY AGAIN LATER",
        _ => IsAlone ? NoService : Offline,
    };

    /// <summary>At the last level nobody can use it.</summary>
    private static string Got(int hours) => Profile.AtMaxLevel ? "NO MORE XP TO EARN" : $"+{Reward(hours)}";

    /// <summary>It would help nobody whose game is too old for his service.</summary>
    private static string Unless(string advice) => UpdateHub.IsTooOld ? "UPDATE THE GAME" : advice;
}
