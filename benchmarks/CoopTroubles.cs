/*
 * Holds the troubles a CoopStorm draws from, each with a name, a promise about belongings and an
 * action. An action changes the host directly and the guest through Guest.Do, and lets time pass
 * with the storm's For, or without the guest in HostAlone. Most leave their mess as it is, since
 * the storm afterwards settles the match and brings back whoever is out. Actions have to bear an
 * unsuitable moment, because a second trouble may follow the first without any settling between;
 * many therefore look at the match first and do nothing if it doesn't suit.
 */
namespace Quellor.Benchmarks;

/// <summary>What happens to two players in a <see cref="CoopStorm"/>.</summary>
internal sealed class CoopTroubles
{
    /// <summary>
    /// Seconds of a frame: Slow is nine usual frames of 1/30 in one, Fast about an eighth of one.
    /// </summary>
    private const float Slow = 0.3f, Fast = 0.004f;

    private readonly CoopStorm _storm;

    /// <param name="Keeps">Both have afterwards what they had before.</param>
    public sealed record Trouble(string Name, bool Keeps, Action Do);

    public CoopTroubles(CoopStorm storm)
    {
        _storm = storm;
        // The storm draws by index, so a trouble listed twice comes twice as often, and a new or
        // moved entry changes what a seed plays.
        All =
        [
            new("a pause of the host",        true,  () => HostPauses(R(1, 12))),
            new("a pause of the guest",       true,  () => GuestPauses(R(1, 12))),
            new("a line cut for moments",     true,  () => Cut(R(1, 8))),
            new("a line cut for long",        true,  () => Cut(R(11, 20))),
            new("a line cut one way",         true,  () => Cut(R(2, 16), bothWays: false)),
            new("a bad line",                 true,  BadLine),
            new("a guest who leaves",         true,  GuestLeaves),
            new("a guest who sleeps",         true,  () => HostAlone(R(1, 7))),
            new("slow frames of the guest",   true,  () => Frames(_storm.HostFrame, Slow)),
            new("slow frames of the host",    true,  () => Frames(Slow, _storm.GuestFrame)),
            new("fast frames of the guest",   true,  () => Frames(_storm.HostFrame, Fast)),
            new("a saved run",                true,  SaveAndResume),
            new("a guest on the ground",      false, () => _storm.Hurt(1, dies: false)),
            new("a dead guest",               false, () => _storm.Hurt(1, dies: true)),
            new("a host on the ground",       false, () => _storm.Hurt(0, dies: false)),
            new("a dead host",                false, () => _storm.Hurt(0, dies: true)),
            new("both dead",                  false, BothDie),
            new("a guest who helps",          false, () => Help(0)),
            new("a host who helps",           false, () => Help(1)),
            new("a guest who helps, cut off", false, () => Help(0, thenCut: true)),
            new("a host who helps, cut off",  false, () => Help(1, thenCut: true)),
            new("a cleared wave",             false, NextWave),
            new("a cleared wave",             false, NextWave),
            new("a break that ends",          false, static () => WaveDirector.I.Live()?.ServerSetBreak(0.5f)),
            new("a purchase of the guest",    false, GuestBuys),
            new("a purchase of the guest",    false, GuestBuys),
            new("a purchase of both",         false, BothBuy),
            new("a crate that both open",     false, BothOpen),
            new("a wave that ends as he comes", false, EndsAsHeComes),
            new("both leave at once",         false, BothLeave),
            new("a reward of the guest",      false, GuestChooses),
            new("gear of the guest",          false, GuestUsesGear),
            new("a restart",                  false, Restart),
        ];
    }

    public Trouble[] All { get; }

    private int R(int least, int most) => _storm.Roll(least, most);

    private void HostPauses(float seconds)
    {
        GameSession.I!.SetPaused(true);
        _storm.For(seconds);
        // The match may have ended or gone on by itself meanwhile, so the pause is lifted only
        // where there still is one.
        if (GameSession.I.Live() is { IsPaused: true } match) match.SetPaused(false);
    }

    private void GuestPauses(float seconds)
    {
        _storm.Guest.Do(static () => GameSession.I.Live()?.SetPaused(true));
        _storm.For(seconds);
        _storm.Guest.Do(static () =>
        {
            if (GameSession.I.Live() is { IsPaused: true } match) match.SetPaused(false);
        });
    }

    private void Cut(float seconds, bool bothWays = true)
    {
        // Each side has a transport of its own. Cut one way, only the guest's is set, while the
        // host's stays as it was.
        if (bothWays) Set(true);
        _storm.Guest.Do(static () => Set(true));
        _storm.For(seconds);
        Set(false);
        _storm.Guest.Do(static () => Set(false));

        static void Set(bool cut) => ((LocalTransport)NetworkManager.Current!.Transport).Cut = cut;
    }

    private void BadLine()
    {
        _storm.Guest.Spoil(delay: 0.15f, jitter: 0.06f, loss: 0.06f);
        _storm.For(R(4, 14));
        // Without values the defaults of Spoil apply again, so the bad line lasts no longer than
        // this trouble.
        _storm.Guest.Spoil();
    }

    private void GuestLeaves()
    {
        // Players press buttons within a frame, when all that has come is read.
        _storm.For(0.1f);
        _storm.Guest.Do(static () => GameSession.I.Live()?.Leave());
        // With 0 no frame passes here, and a second trouble or the settling starts right after he
        // left.
        _storm.For(R(0, 6));
    }

    private void HostAlone(float seconds)
    {
        // Steps the host past For, so the guest gets no frames and isn't owed any either: after 7
        // seconds he goes on where he stopped, about 210 host frames behind.
        for (var left = seconds; left > 0f; left -= _storm.HostFrame) Loop.Step(_storm.HostFrame);
    }

    private void Frames(float host, float guest)
    {
        // Both are put back afterwards, or every later trouble would run with these frames.
        var usual = (_storm.HostFrame, _storm.GuestFrame);
        (_storm.HostFrame, _storm.GuestFrame) = (host, guest);
        // Fast frames get only 2 seconds, which already are 500 steps of the guest; 12 seconds
        // would be 3000.
        _storm.For(guest == Fast ? 2f : R(3, 12));
        (_storm.HostFrame, _storm.GuestFrame) = usual;
    }

    private void SaveAndResume()
    {
        // Acts only between waves and after at least one was cleared. That number is kept in
        // cleared, to be held against the resumed match.
        if (!RunSaveRuntime.BetweenWaves || GameSession.I.Live() is not { IsGameOver: false } match || WaveDirector.I!.WavesCleared is not (> 0 and var cleared)) return;
        match.Leave();
        _storm.For(2f);
        _storm.Guest.Do(static () => ConfirmDialog.CloseAll());
        // The host has to be listening before the guest joins, and the resume has to be begun
        // before the map is loaded.
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        Content.TwoPlayers.Join(_storm.Guest);
        _storm.For(1f);
        if (!RunSave.BeginResume(MapCatalog.ForScene(CoopPlayer.Map)!.id)) _storm.Tell("the run wasn't saved");
        NetSession.I!.LoadMatch(CoopPlayer.Map);
        _storm.For(4f);
        if (WaveDirector.I.Live()?.WavesCleared != cleared) _storm.Tell($"{cleared} waves were cleared, {WaveDirector.I.Live()?.WavesCleared} are after the resume");
    }

    private void BothDie()
    {
        // No frame passes between the two. If the first death already decided the match, Hurt
        // leaves the second one out.
        _storm.Hurt(0, dies: true);
        _storm.Hurt(1, dies: true);
    }

    /// <summary>
    /// Here who is the one on the ground, and the other helps: Help(0) downs the host and has the
    /// guest, players[1], hold.
    /// </summary>
    private void Help(int who, bool thenCut = false)
    {
        if (GameSession.I.Live() is not { IsGameOver: false, players: [_, _] players }) return;
        _storm.Hurt(who, dies: false);
        players[1 - who].Object.Get<PlayerNet>()!.ServerTeleport(players[who].Transform.Position + Vector3.UnitX, 0f);
        // Gives the guest's side time to learn of the fall and of his new place before he asks to
        // hold.
        _storm.For(0.4f);
        if (who == 1) Hold();
        else _storm.Guest.Do(static () => Hold());
        _storm.For(R(0, 5));
        // The line breaks up to 5 seconds after the hold was asked for, so the help may be barely
        // begun, under way or over.
        if (thenCut) Cut(R(1, 15));

        static void Hold()
        {
            if (PlayerCombat.Local.Live() is { } own && SquadStatus.HumanPartner(own) is { } other) own.Object.Get<PlayerNet>()!.RequestHold(other.Object.Get<ReviveInteractable>()!, true);
        }
    }

    private static void NextWave()
    {
        if (WaveDirector.I.Live() is not { } director) return;
        // A break is first turned into a wave, of number 1 at least, because only an active one is
        // completed below. The phase is read anew for that.
        if (director.Phase == WavePhase.Intermission) director.StartWave(Math.Max(1, director.CurrentWave));
        EnemyPool.DespawnAll();
        if (director.Phase == WavePhase.Active) director.CompleteWave();
    }

    private void GuestBuys()
    {
        if (GameSession.I.Live() is not { IsGameOver: false, players: [_, { wallet: { } wallet } guest] }) return;
        // Raises to 9000 and never lowers: 400 becomes 9000, 12000 stays.
        wallet.SetMoney(Math.Max(wallet.Money, 9_000));
        var offers = Interactable.All.FindAll(static one => one.IsOpen && one is not (Armory or ReviveInteractable) && one.Object.Get<NetworkObject>() is null);
        var offer = offers[R(0, offers.Count - 1)];
        guest.Object.Get<PlayerNet>()!.ServerTeleport(offer.Transform.Position + offer.Transform.Forward, 0f);
        _storm.For(0.4f);
        // The guest has objects of his own, so the offer is handed over by its key and looked up
        // on his side, where he also checks whether he can use it.
        var key = offer.Key;
        _storm.Guest.Do(() =>
        {
            if (PlayerCombat.Local.Live() is { } own && Interactable.FindByKey(key) is { } near && near.CanInteract(own)) own.Object.Get<PlayerNet>()!.RequestInteract(near);
        });
        // From 0 to 0.8 seconds, so the next trouble can come while the purchase is still on its
        // way.
        _storm.For(0.2f * R(0, 4));
    }

    /// <summary>The same thing, in the same frame.</summary>
    private void BothBuy()
    {
        if (GameSession.I.Live() is not { IsGameOver: false, players: [{ wallet: { } own }, { wallet: { } his }] players }) return;
        own.SetMoney(Math.Max(own.Money, 9_000));
        his.SetMoney(Math.Max(his.Money, 9_000));
        // The "or" belongs to the pattern after "is", so IsOpen is asked of all four kinds.
        var offers = Interactable.All.FindAll(static one => one.IsOpen && one is SupportStation or EquipmentStation or CompanionUpgradeStation or PerkStation);
        if (offers.Count > 0) BothUse(players, offers[R(0, offers.Count - 1)]);
    }

    private void BothOpen()
    {
        if (GameSession.I.Live() is not { IsGameOver: false, players: [_, _] players }) return;
        PlayerEquipment.ServerSupplyEverybody();
        _storm.For(CarePackage.LandsAfter + 0.5f);
        // Takes the last crate dropped, and only unopened; with none, nobody does anything.
        if (CarePackage.Dropped is [.., { Opened: false } crate]) BothUse(players, crate);
    }

    private void BothUse(List<PlayerCombat> players, Interactable what)
    {
        // Both are put on the same spot, one step in front of the thing, and get 0.4 seconds for
        // that to arrive.
        foreach (var player in players) player.Object.Get<PlayerNet>()!.ServerTeleport(what.Transform.Position + what.Transform.Forward, 0f);
        _storm.For(0.4f);
        var key = what.Key;
        _storm.Guest.Do(() => Use(Interactable.FindByKey(key)));
        // The guest has asked just before, and no frame was stepped since, so both requests are
        // out before either side goes on.
        Use(what);
        _storm.For(0.2f * R(0, 4));

        static void Use(Interactable? near)
        {
            if (PlayerCombat.Local.Live() is { } own && near.Exists() && near.CanInteract(own)) own.Object.Get<PlayerNet>()!.RequestInteract(near);
        }
    }

    private void EndsAsHeComes()
    {
        _storm.For(0.1f);
        _storm.Guest.Do(static () => GameSession.I.Live()?.Leave());
        _storm.For(R(1, 3));
        Content.TwoPlayers.Join(_storm.Guest);
        // Between 0 and 2.5 seconds after he joins, so the wave ends at another stage of his
        // coming each time.
        _storm.For(0.1f * R(0, 25));
        NextWave();
    }

    private void BothLeave()
    {
        _storm.For(0.1f);
        _storm.Guest.Do(static () => GameSession.I.Live()?.Leave());
        GameSession.I.Live()?.Leave();
        _storm.For(2f);
        _storm.Guest.Do(static () => ConfirmDialog.CloseAll());
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        Content.TwoPlayers.Join(_storm.Guest);
        _storm.For(1f);
        // The answer is left aside, unlike in SaveAndResume: they may have left at a moment
        // without a saved run, and the map is loaded either way.
        RunSave.BeginResume(MapCatalog.ForScene(CoopPlayer.Map)!.id);
        NetSession.I!.LoadMatch(CoopPlayer.Map);
        _storm.For(4f);
    }

    private void GuestChooses() => _storm.Guest.Do(static () =>
    {
        // Without an offer on his side nothing happens; otherwise he takes the first choice.
        if (WaveRewardOffer.Choices is { Count: > 0 } offer) PlayerCombat.Local.Live()?.Object.Get<PlayerEquipment>()!.ChooseWaveReward(offer[0]);
    });

    private void GuestUsesGear()
    {
        string[] actions = ["Grenade", "Flashbang", "Claymore", "C4", "Sentry", "AirStrike"];
        var action = actions[R(0, actions.Length - 1)];
        // The key is looked up on the guest's side, so his own settings decide which one is
        // tapped. The click half a second later follows whichever action was drawn.
        _storm.Guest.Do(() => InputDevices.Tap(GameSettings.KeyFor(action, "")));
        _storm.For(0.5f);
        _storm.Guest.Do(static () => InputDevices.Tap("mouse/leftButton"));
        _storm.For(0.5f);
    }

    private void Restart()
    {
        GameSession.I!.Restart();
        // Up to 3 seconds into the new match, so a second trouble can hit it while it is just
        // beginning.
        _storm.For(R(0, 3));
    }
}
