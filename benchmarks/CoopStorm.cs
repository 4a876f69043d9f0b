/*
 * Drives a host and a guest through randomly drawn troubles and collects whatever no longer fits
 * between them. Run starts the game and seeds the dice; Play then repeats a round: note what both
 * own, let one or two troubles act, have Settle bring both back into a match, and have Compare and
 * Same judge it. The troubles call back into For, Roll, Hurt and Tell, so they share its random
 * source, its clock and its list of findings. Code given to the guest's Get and Do sees his own
 * static state, such as his GameSession.I.
 */
using Quellor.Content;

namespace Quellor.Benchmarks;

/// <summary>
/// Two players to whom everything happens when it suits least, see <see cref="CoopTroubles"/>. After each trouble whoever was cut off comes back as his screen
/// offers it, and then both have to see the same match, with all they had. <c>./bench coop storm 7 40</c>: the seed, and how many troubles.
/// </summary>
internal sealed class CoopStorm
{
    private const float Frame = 1f / 30f, Rests = 1.5f;
    private const int FirstWave = 5, LastWave = 30, LooksAgain = 4;

    /// <summary>
    /// Troubles, their lengths and the moments of TakeOver are drawn from here, so one more draw
    /// anywhere shifts all later ones and the same seed plays another storm.
    /// </summary>
    private readonly Random _chance;
    private readonly List<string> _errors = [], _done = [];
    private Partner _guest = null!;
    /// <summary>
    /// Host time the guest has not played yet. For carries the rest over, so a switch of GuestFrame
    /// from 0.3 back to 1/30 can leave eight or nine steps to make up at once.
    /// </summary>
    private float _guestOwes;
    private int _linesRead;

    private CoopStorm(int seed) => _chance = new Random(seed);

    public Partner Guest => _guest;

    /// <summary>Seconds of a frame, of each machine.</summary>
    public float HostFrame { get; set; } = Frame;

    public float GuestFrame { get; set; } = Frame;

    /// <summary>What was wrong, each with the troubles before it.</summary>
    private List<string> Found { get; } = [];

    public static void Run(Report report, int seed, int troubles)
    {
        ContentRoot.AddGame();
        Loop.Begin();
        Loop.Start("");
        Dice.Rules.Seed(seed);
        Dice.Effects.Seed(seed + 1);
        var storm = new CoopStorm(seed);
        // Errors are only gathered here; Compare tells them once the match has settled.
        Log.Written += (level, text) =>
        {
            if (level == LogLevel.Error) storm._errors.Add(text);
        };
        storm.Play(troubles);
        report.AtMost($"storm {seed}: wrong after {storm._done.Count} troubles", storm.Found.Count, "", 0);
        foreach (var line in storm.Found) Console.WriteLine($"  {line}");
    }

    public void Tell(string what) => Found.Add($"after {string.Join(", ", _done.TakeLast(3))} in wave {WaveDirector.I.Live()?.CurrentWave}: {what}");

    /// <summary>
    /// Next leaves out its upper end, hence the one added: Roll(1, 12) gives 1 to 12.
    /// </summary>
    public int Roll(int least, int most) => _chance.Next(least, most + 1);

    /// <summary>Both play, each with frames of his own.</summary>
    public void For(float seconds)
    {
        for (var left = seconds; left > 0f; left -= HostFrame)
        {
            Loop.Step(HostFrame);
            // He takes as many whole frames as fit into the time owed: with a host frame of 1/30,
            // a guest frame of 0.3 comes about once in nine host frames, and one of 0.004 eight or
            // nine times in each.
            for (_guestOwes += HostFrame; _guestOwes >= GuestFrame; _guestOwes -= GuestFrame) _guest.StepAlone(GuestFrame);
            // About every 3 seconds at the usual frame. It has to recur, because a body that came
            // after the last time is not yet held invulnerable and has no ClimbingPlayer.
            if (_chance.Next(90) == 0) TakeOver();
        }
    }

    /// <summary>Nobody falls but by a trouble.</summary>
    public void Hurt(int who, bool dies)
    {
        if (GameSession.I.Live() is not { IsGameOver: false } match || match.players.Count <= who) return;
        var health = match.players[who].health!;
        // Lifts only the hold that TakeOver placed with this same storm as its key. The next
        // TakeOver places it again if he is alive then.
        health.Invulnerable.Release(this);
        if (dies) health.Kill(default);
        else health.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
    }

    private void Play(int troubles)
    {
        GameSettings.SetCallsign("ANN");
        _guest = TwoPlayers.Match(CoopPlayer.Map, static () =>
        {
            GameSettings.SetCallsign("ZOE");
            Preferences.Set("quellor.coop.player", "Zoe");
            Preferences.Set("zorvik.prestige.owner", "zoe");
        });
        For(3f);
        var all = new CoopTroubles(this).All;
        // The count is looked at between rounds, so a pair can exceed it by one: 39 done of 40,
        // then two more, makes 41.
        while (_done.Count < troubles)
        {
            var (host, guest, keeps, run) = (Kit(), _guest.Get(static () => Kit()), true, RunSave.RunId);
            // A second one sometimes comes at once.
            for (var more = _chance.Next(3) == 0 ? 2 : 1; more > 0; more--)
            {
                var trouble = all[_chance.Next(all.Length)];
                // Noted before it acts, so that whatever the trouble itself tells already carries
                // its name.
                _done.Add(trouble.Name);
                // One trouble that may change belongings is enough to spare the whole round the
                // comparison of kits.
                keeps &= trouble.Keeps;
                trouble.Do();
            }

            if (!Settle()) continue;
            Compare();
            // When the last one who stood has left, they have begun anew.
            if (!keeps || RunSave.RunId != run) continue;
            Same("host", host, Kit());
            Same("guest", guest, _guest.Get(static () => Kit()));
        }

        _guest.Dispose();
    }

    /// <summary>False when there is nothing to compare.</summary>
    private bool Settle()
    {
        For(Rests);
        // A lost match can't be compared, so a new one is begun at a wave from 5 to 30.
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            For(5f);
            GameSession.I!.Restart();
            For(4f);
            WaveDirector.I.Live()?.StartWave(Roll(FirstWave, LastWave));
            For(Rests);
        }

        // A host outside a match counts as a finding. The map is loaded again for the next round,
        // and this one is not compared.
        if (!GameSession.I.Exists())
        {
            Tell($"the host is in {Scenes.Active.Name}: {NetSession.I!.Status}");
            NetSession.I.LoadMatch(CoopPlayer.Map);
            For(4f);
            return false;
        }

        // Each try takes 6 seconds, so he has up to 48 to be in and synchronised.
        for (var tries = 8; tries > 0 && !_guest.Get(static () => PlayerCombat.Local.Exists() && NetworkManager.Current is { IsSynchronised: true }); tries--)
        {
            var pressed = _guest.Get(static () =>
            {
                if (ConfirmDialog.IsOpen) Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
                // Tells whether a dialog is still open after the click, not whether one was
                // clicked. While one is, he is not joined by hand below.
                return ConfirmDialog.IsOpen;
            });
            For(3f);
            if (!pressed && _guest.Get(static () => Scenes.Active.Name == "MainMenu" && NetworkManager.Current is not { IsListening: true })) TwoPlayers.Join(_guest);
            For(3f);
        }

        var isIn = _guest.Get(static () => PlayerCombat.Local.Exists());
        if (!isIn) Tell($"the guest doesn't get in: {string.Join(" / ", _guest.Lines.TakeLast(8))}");
        return isIn;
    }

    /// <summary>A difference counts when it lasts.</summary>
    private void Compare()
    {
        HashSet<string>? lasting = null;
        var differs = new HashSet<string>();
        // Up to four looks, 0.7 seconds apart, ended early once nothing is left. Only the names
        // before "=" are intersected, so a value that keeps changing but differs each time still
        // counts.
        for (var left = LooksAgain; left > 0 && lasting is not { Count: 0 }; left--)
        {
            For(0.7f);
            differs = [.. World().Select(static line => $"host {line}")];
            // Equal lines cancel out, which needs the same prefix on both sides. Wave 5 against
            // wave 6 leaves two lines with one name; a body only one side has leaves a single
            // line.
            differs.SymmetricExceptWith(_guest.Get(static () => string.Join('\n', World())).Split('\n').Select(static line => $"host {line}"));
            var about = differs.Select(static line => line.Split('=')[0]);
            if (lasting is null) lasting = [.. about];
            else lasting.IntersectWith(about);
        }

        foreach (var what in lasting!) Tell($"not the same for both: {string.Join(" and ", differs.Where(line => line.StartsWith(what + "=", StringComparison.Ordinal)))}");
        // Only lines that came since the last comparison are searched, so that an old error isn't
        // told again.
        _errors.AddRange(_guest.Lines.Skip(_linesRead).Where(static line => line.StartsWith(nameof(LogLevel.Error), StringComparison.Ordinal)));
        _linesRead = _guest.Lines.Count;
        foreach (var error in _errors) Tell(error);
        _errors.Clear();
    }

    private void Same(string who, string before, string now)
    {
        // An empty kit means he wasn't standing at one of the two moments, so there is nothing to
        // hold against the other.
        if (before != now && before.Length > 0 && now.Length > 0) Tell($"the {who} had {before}, and has {now}");
    }

    private void TakeOver()
    {
        foreach (var player in GameSession.I.Live()?.players ?? [])
        {
            if (!player.Exists()) continue;
            if (player.health is { IsAlive: true }) player.health.Invulnerable.Hold(this);
            if (player != PlayerCombat.Local) player.Object.Get<PlayerNet>()!.Guns.FillAll();
        }

        Fight();
        _guest.Do(static () => Fight());
    }

    private static void Fight()
    {
        // Added once to each body, so calling this again does no harm.
        if (PlayerCombat.Local.Live() is { } own && own.Object.Get<ClimbingPlayer>() is null) own.Object.Add<ClimbingPlayer>().HasCredit = true;
    }

    /// <summary>All that both have to agree on, as "what=how".</summary>
    private static string[] World()
    {
        if (WaveDirector.I.Live() is not { } director || GameSession.I.Live() is not { } match) return ["match=none"];
        var own = PlayerCombat.Local.Live();
        var lines = new List<string>
        {
            $"wave={director.CurrentWave} {director.WavesCleared} {director.Phase} {director.Modifier} {match.IsGameOver}",
            $"time={Clock.Scale}",
            $"has a view={Camera.Main is not null}",
            $"looks at a menu={ConfirmDialog.IsOpen || MenuScreen.HasHands || match.IsPaused}",
            $"is free={own is { health: { IsAlive: false } } or { Disabled.Value: false }}",
            $"sentries={SentryView.All.Count}",
            $"crates={Scenes.FindAll<CarePackage>().Count()}",
        };
        foreach (var one in Scenes.FindAll<NetworkObject>())
        {
            if (!one.IsSpawned) continue;
            var health = one.Object.Get<Health>().Live();
            // The name holds the object and its owner, the value his condition and money. Dead is
            // asked before downed, and a body without Health has an empty condition.
            lines.Add($"body {one.ObjectId} of {one.OwnerId}={(health is null ? "" : health.IsDead ? "dead" : health.IsDowned ? "down" : "well")} {one.Object.Get<Wallet>().Live()?.Money}");
            if (one.Object.Get<PlayerNet>() is not null) lines.Add($"name of {one.OwnerId}={one.Object.Get<Combatant>()!.callsign}");
        }

        return [.. lines];
    }

    /// <summary>What no broken line may take or give; empty for the dead, and for whoever is down with a lent gun.</summary>
    private static string Kit()
    {
        if (PlayerCombat.Local.Live() is not { health: { IsAlive: true } } own) return "";
        var gear = own.Object.Get<PlayerEquipment>()!;
        // Guns and perks keep their order, so a swapped slot counts as a difference; companions
        // are sorted, so theirs doesn't.
        return string.Join(' ', [
            .. own.slots.Select(static gun => $"{gun.data.Name}:{gun.Tier}:{gun.AttachmentMask}"), .. own.perks!.Held.Select(static perk => $"{perk}"),
            $"{gear.HasSelfRevive}/{gear.Claymores}/{gear.C4}/{gear.Flashbangs}/{SentryView.All.Count}",
            .. CompanionAI.SquadOf(own).Select(static one => $"{one.kind}:{one.UpgradeTier}").Order()]);
    }
}
