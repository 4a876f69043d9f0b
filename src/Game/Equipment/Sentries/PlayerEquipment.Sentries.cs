using System.Runtime.InteropServices;

namespace Quellor;

// Sentries: one in the pouch, and those that stand. The host's records decide; every peer has a view of each.
public sealed partial class PlayerEquipment
{
    private const int MaxSentries = 1;

    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 at, Degrees yaw, bool grenade, bool armored, RunTotal hp)> SentryStands =
        new(SendTo.Everyone, (gear, stands) => gear.ShowSentry(stands.id, stands.at, stands.yaw, stands.grenade, stands.armored, stands.hp));

    private static readonly RemoteCall<PlayerEquipment, (int id, bool destroyed)> SentryGone = new(SendTo.Everyone, (gear, gone) => gear.RemoveSentry(gone.id, gone.destroyed));
    private static readonly RemoteCall<PlayerEquipment, SentryNews> SentryState = new(SendTo.Clients, (gear, news) => gear.FollowSentry(news), Delivery.Unreliable);

    private readonly List<SentryView> _sentryViews = new(SentryLimit);

    /// <summary>One has just made room for the next.</summary>
    private bool _replacedSentry;

    /// <summary>Owner: until when the host is waited for to set one up. Should it refuse, that one comes back to the pouch.</summary>
    private float _sentryDueBy = -1f;

    /// <summary>How many of one player may stand.</summary>
    public static int SentryLimit => 2;

    /// <summary>Of this player's.</summary>
    public int SentryRoom => SentryLimit + PrestigeHooks.ExtraSentries(this);

    /// <summary>In the pouch.</summary>
    public int Sentries { get; private set; }

    /// <summary>The one in the pouch lobs grenades.</summary>
    public bool CarriedSentryIsGrenade { get; private set; }

    /// <summary>False when the partners' own are all that a squad may have standing.</summary>
    public bool MayDeploySentry => TeamGearRules.MayPlace(Players, TeamSentryViews, ActiveSentryCount, TeamGearRules.TeamSentries);

    public bool CanAddSentry => Sentries < MaxSentries && Clock.Time >= _sentryDueBy;

    /// <summary>Those that stand or are carried, on every peer, in the order in which they were set up.</summary>
    public ReadOnlySpan<SentryView> SentryViews => CollectionsMarshal.AsSpan(_sentryViews);

    public int ActiveSentryCount => _sentryViews.Count;

    /// <summary>The one with the least health.</summary>
    public SentryView? WeakestSentry
    {
        get
        {
            SentryView? weakest = null;
            foreach (var sentry in _sentryViews)
                if (weakest is null || sentry.Fraction < weakest.Fraction) weakest = sentry;
            return weakest;
        }
    }

    public void AddSentries(int more)
    {
        if (more > 0 && Sentries >= MaxSentries) return;
        (Sentries, CarriedSentryIsGrenade) = (Math.Clamp(Sentries + more, 0, MaxSentries), CarriedSentryIsGrenade && more <= 0 && Sentries + more > 0);
    }

    public void AddGrenadeSentry()
    {
        if (Sentries < MaxSentries) (Sentries, CarriedSentryIsGrenade) = (1, true);
    }

    /// <summary>Its number among those of the player; 0 when there is only one.</summary>
    public int SentryNumber(SentryView? sentry) => _sentryViews.Count < 2 || sentry is null ? 0 : _sentryViews.IndexOf(sentry) + 1;

    private static int TeamSentryViews => CountOf(static gear => gear._sentryViews.Count);

    /// <summary>How many stand of how many may. A squad shares its limit, whatever each of them could have alone.</summary>
    private string StandingOfLimit => Players > 1 ? $"{TeamSentryViews}/{TeamGearRules.TeamSentries}" : $"{ActiveSentryCount}/{SentryRoom}";

    private static string NameOf(bool grenade) => grenade ? "Grenade sentry" : "Sentry gun";

    private static string ShortName(bool grenade) => grenade ? "Grenade sentry" : "Sentry";

    /// <summary>It is one of this player's sentries.</summary>
    public bool HasSetUp(Combatant built)
    {
        foreach (var sentry in _sentryViews)
            if (sentry.Object == built.Object) return true;
        return false;
    }

    private SentryView? FindSentry(int id) => _sentryViews.Find(sentry => sentry.SentryId == id);

    private void ShowSentry(int id, Vector3 at, float yaw, bool grenade, bool armored, int hp)
    {
        var view = FindSentry(id);
        var isNew = view is null;
        if (view is null)
        {
            view = SentryView.Create(id, at, yaw, IsServer, grenade);
            view.Health.IncomingScale.Hold(this, PrestigeHooks.SentryDamageTakenScale(this));
            view.Health.ResetFull(MathF.Ceiling(SentryView.MaxHealth * PrestigeHooks.SentryHealthScale(this)));
            _sentryViews.Add(view);
        }
        else
        {
            view.PutDown(at, yaw);
        }

        if (armored) view.FitArmor(heard: false);
        view.MirrorHp(hp);
        if (!IsOwner || !_combat.Exists()) return;
        if (!isNew)
        {
            _carry.Placed(id, grenade);
            return;
        }

        _sentryDueBy = -1f;
        _combat.ShowToast(_replacedSentry ? $"{NameOf(grenade)} deployed - your weakest sentry was replaced" : $"{NameOf(grenade)} deployed ({StandingOfLimit})");
        _replacedSentry = false;
    }

    private void RemoveSentry(int id, bool destroyed)
    {
        if (IsOwner) _carry.Lost(id);
        if (FindSentry(id) is not { } view) return;
        _sentryViews.Remove(view);
        view.Remove(destroyed);
        if (!IsOwner) return;
        _replacedSentry = !destroyed;
        if (destroyed && _combat.Exists()) Deny($"{ShortName(view.Grenade).ToUpperInvariant()} DESTROYED", 0.45f);
    }

    private void FollowSentry(in SentryNews news)
    {
        if (FindSentry(news.Id) is not { Carried: false } view) return;
        view.Follow(news.Yaw, news.Pitch, news.Locked, news.Hp);
        view.SetHeat(news.Heat, news.Busy);
    }

    private void ClearSentries()
    {
        _carry.Destroy();
        _sentries.Clear();
        foreach (var view in _sentryViews)
            if (view.Exists()) view.Remove(destroyed: false);
        _sentryViews.Clear();
    }
}
