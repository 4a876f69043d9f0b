using System.Globalization;
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>In the process of a player: somebody with files of his own, who fights. In a match his time runs faster, so that an evening fits into minutes.</summary>
internal sealed class CoopFriend
{
    public const string Rejoin = "rejoin", GoOn = "go on", Resume = "resume";

    /// <summary>The break behind the one wave lasts until <see cref="GoOn"/>, behind the other until everybody has gone home.</summary>
    public const int LineLostAfter = 5, BossWave = 25;

    private const float Pace = 4f, LongestFrame = 1f / 30f, MostBehind = 0.5f, Break = 5f, LongBreak = 60f;

    private const int FirstPurchaseAfter = 3;

    /// <summary>Before the wave with this number, everybody gets that gun.</summary>
    private static readonly (int Wave, string Gun)[] Guns = [(6, "Kestrel"), (12, "Goshawk"), (18, "Warthog")];

    private readonly string _name;
    private readonly int _rank;
    private bool _goesOn, _rejoins;

    private CoopFriend(string name, int rank) => (_name, _rank) = (name, rank);

    /// <param name="owner">Name, rank at the first start, and folder.</param>
    public static CoopFriend? Opens(string owner)
    {
        if (owner.Split('|') is not [var name, var rank, var folder]) return null;
        Preferences.Open(DataFolder.Claim(folder));
        return new CoopFriend(name, int.Parse(rank, CultureInfo.InvariantCulture));
    }

    /// <summary>Name, friend's name, rank, experience, kills, best wave, runs; of this match: waves cleared, money, guns, rewards to choose from.</summary>
    public static string Tells()
    {
        var own = PlayerCombat.Local.Live();
        var friend = Scenes.FindAll<PlayerNet>().FirstOrDefault(player => player.IsSpawned && !player.IsOwner);
        return string.Join('|', GameSettings.Callsign, friend?.Object.Get<Combatant>()?.callsign, Profile.Rank, Profile.XP, Profile.D.kills, Profile.BestWave(CoopPlayer.Map), Profile.D.runs,
            WaveDirector.I.Live()?.WavesCleared ?? 0, own?.wallet.Live()?.Money ?? 0, string.Join(' ', own?.slots.Select(static gun => gun.data.Name) ?? []), WaveRewardOffer.Choices.Count);
    }

    public void Begins()
    {
        if (Profile.XP > 0 || GameSettings.Callsign == _name) return;
        GameSettings.SetCallsign(_name);
        if (_rank > 1) Profile.AddXP(Profile.XpForRank(_rank));
        Profile.Save();
    }

    public void Lives(float seconds)
    {
        var left = PlayerCombat.Local.Exists() ? Math.Min(seconds * Pace, MostBehind) : seconds;
        while (left > LongestFrame)
        {
            Loop.Step(LongestFrame, DateTime.UtcNow);
            left -= LongestFrame;
        }

        Loop.Step(left, DateTime.UtcNow);
        // A dialog that has only just come takes no press.
        if (_rejoins) Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        _rejoins &= ConfirmDialog.IsOpen;
    }

    public bool Obeys(string order)
    {
        switch (order)
        {
            case Rejoin:
                return _rejoins = true;
            case GoOn:
                return _goesOn = true;
            case Resume:
                _goesOn = RunSave.BeginResume(MatchCatalogId);
                NetSession.I!.LoadMatch(CoopPlayer.Map);
                return true;
            default:
                return false;
        }
    }

    /// <summary>A few times a second.</summary>
    public void Acts()
    {
        if (GameSession.I.Live() is not { IsDecided: false } match || PlayerCombat.Local.Live() is not { } own || WaveDirector.I.Live() is not { } director) return;
        if (own.Object.Get<ClimbingPlayer>() is null) MatchBench.Tough(own.Object.Add<ClimbingPlayer>());
        var isBreak = director.Phase == WavePhase.Intermission;
        var gun = Array.FindLast(Guns, each => each.Wave <= director.WavesCleared + 1).Gun;
        if (Array.Find(GameAssets.I!.weapons, one => one.Name == gun) is { } better && isBreak && !own.Owns(better, out _)) own.AddWeapon(better, equip: true);
        if (!Net.IsServer)
        {
            // What he can pay, where the host has led him.
            if (isBreak && director.WavesCleared == FirstPurchaseAfter && Rack(own) is { } near && Vector3.Distance(near.Transform.Position, own.Transform.Position) < 2f) own.Object.Get<PlayerNet>()!.RequestInteract(near);
            return;
        }

        foreach (var guest in match.players)
        {
            if (guest == own || guest.Object.Get<PlayerNet>() is not { } player) continue;
            player.Guns.FillAll();
            if (Array.Find(GameAssets.I.weapons, one => one.Name == gun) is { } same) player.Guns.Fill(same);
            if (isBreak && director.WavesCleared == FirstPurchaseAfter && Rack(guest) is { } rack) player.ServerTeleport(rack.Transform.Position + rack.Transform.Forward, 0f);
        }

        if (isBreak) director.ServerSetBreak(director.WavesCleared == BossWave || (director.WavesCleared == LineLostAfter && !_goesOn) ? LongBreak : Math.Min(director.IntermissionTimeLeft, Break));
    }

    private static WeaponRack? Rack(PlayerCombat player) =>
        Scenes.FindAll<WeaponRack>().Where(rack => rack.weapon is { price: > 0 } gun && gun.price <= player.wallet!.Money && Profile.IsUnlocked(rack.UnlockId) && !player.Owns(gun, out _)).MinBy(static rack => rack.weapon!.price);

    private static string MatchCatalogId => MapCatalog.ForScene(CoopPlayer.Map)!.id;
}
