/*
 * Runs care packages from the host's roll to the opener's pouch. ServerDrop picks a place and
 * content, enters the crate in _drops and announces it, upon which each machine builds its own
 * copy in _crates under the same id. ServerTickCrates then lands it, crushes what stands below and
 * at last lets it expire. Opening goes through ServerOpenCrate, which books on the host what the
 * opener may now use, and comes back as ShowOpened, where the opener's own machine fills his pouch
 * through ReceiveCare. Only the host's _drops decides whether a crate can still be opened; _crates
 * is what is seen.
 */
namespace Quellor;

// Crates from the sky: the host chooses the place and what is inside, and hands it over to whoever opens one.
public sealed partial class PlayerEquipment
{
    /// <summary>
    /// The lifetime counts from the landing, not from the call: a crate goes CarePackage.LandsAfter
    /// + 150 seconds after CalledAt.
    /// </summary>
    private const float CrateLifetime = 150f, CrushRadius = 1.7f, CrushDamage = 400f, CrushEdge = 0.75f;

    /// <summary>Seconds of smoke where the crate lands, and at a marker that lies elsewhere; and from how many metres that is elsewhere.</summary>
    private const float CrateSmoke = 10f, LeftSmoke = 1.5f, SmokeMoves = 4f;

    private const float SupplyAhead = 6f;

    /// <summary>
    /// The age is 0 for a crate just called; a newcomer gets the true one, so that his copy starts
    /// where the others' copies are by now.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, (int id, Vector3 land, Vector3 heading, CareContent content, RunTotal cash, Seconds age, bool supply)> CrateInbound =
        new(SendTo.Everyone, (gear, crate) => gear.ShowCrate(crate.id, new CareDropSpot.Spot(crate.land, crate.heading), crate.content, crate.cash, crate.age, crate.supply));

    private static readonly RemoteCall<PlayerEquipment, (int id, ulong opener)> CrateOpened = new(SendTo.Everyone, (gear, opened) => gear.ShowOpened(opened.id, opened.opener));

    /// <summary>
    /// The entry goes even if its object is gone already, and an id that isn't known here is passed
    /// over.
    /// </summary>
    private static readonly RemoteCall<PlayerEquipment, int> CrateExpired = new(SendTo.Everyone, (gear, id) =>
    {
        if (gear._crates.Remove(id, out var crate) && crate.Exists()) crate.Vanish(opened: false);
    });

    /// <summary>On the host, those that nobody has opened.</summary>
    private readonly List<CrateDrop> _drops = [];

    /// <summary>
    /// On each machine, the crates it shows, by the id that the host gave them in _drops.
    /// </summary>
    private readonly Dictionary<int, CarePackage> _crates = [];
    /// <summary>
    /// The content rolled last, null before the first. Each roll is handed it, be it for a marker
    /// or for supplies.
    /// </summary>
    private CareContent? _lastCare;

    /// <summary>
    /// A value that can't be changed in place: whoever alters a drop has to write the copy back
    /// into _drops.
    /// </summary>
    private readonly record struct CrateDrop(int Id, CareDropSpot.Spot Spot, CareContent Content, int Cash, float CalledAt, bool Landed, bool Supply);

    /// <summary>Host: a crate for each player, at the start of a wave that needs what is in it.</summary>
    public static void ServerSupplyEverybody()
    {
        // Goes through everybody's gear; on a machine that isn't the host the check leaves nothing
        // to do.
        foreach (var gear in Everybody)
            if (gear.IsServer) gear.ServerSupply();
    }

    /// <summary>Host: his supply crate is on its way, or nobody has opened it.</summary>
    internal bool HasSupply => _drops.Exists(static drop => drop.Supply);

    internal void ServerSupply() => ServerDrop(Transform.Position + Ahead * SupplyAhead, Ahead, CareDropRules.LauncherTable, supply: true);

    /// <summary>
    /// ReceiveCare hands this to CareDropRules.Resolve as its test. Munitions fit if either frags
    /// or claymores do. Air strike and missile fall under the default and pass even with a full
    /// support slot, which is why ReceiveCare also looks at what TryGiveSupport answers.
    /// </summary>
    public bool HasCareRoom(CareContent content) => content switch
    {
        CareContent.Munitions  => CanAddFrags || CanAddClaymores,
        CareContent.Rockets    => HasRoomForRockets,
        CareContent.Flashbangs => CanAddFlashbangs && Profile.IsUnlocked(EquipmentStation.UnlockIdOf(EquipmentKind.Flashbang)),
        CareContent.C4         => CanAddC4 && Profile.IsUnlocked(EquipmentStation.UnlockIdOf(EquipmentKind.C4)),
        CareContent.Claymores  => CanAddClaymores && Profile.IsUnlocked(EquipmentStation.UnlockIdOf(EquipmentKind.Claymores)),
        _ => true,
    };

    internal void ServerOpenCrate(CarePackage crate, PlayerCombat opener)
    {
        // A negative index means that the crate is unknown, still falling, expired or already
        // opened. Of two players who open it at once, the second ends here.
        if (!IsServer || _drops.FindIndex(drop => drop.Id == crate.PackageId && drop.Landed) is not (>= 0 and var index)) return;
        // Taken off the list before anything is given, so that no later request finds it and is
        // paid again.
        _drops.RemoveAt(index);
        ServerGive(crate, opener);
        CrateOpened.Send(this, (crate.PackageId, opener.Object.Get<NetworkObject>()?.ObjectId ?? 0));
    }

    /// <summary>What the host itself hands over; the rest is up to the opener's machine.</summary>
    private static void ServerGive(CarePackage crate, PlayerCombat opener)
    {
        switch (crate.Content)
        {
            // Fills everybody's guns as the host counts them; ShowOpened does the same for the
            // real guns on each player's machine.
            case CareContent.SquadAmmo:
                foreach (var gear in Everybody) gear.Object.Get<PlayerNet>()?.Guns.FillAll();
                foreach (var companion in CompanionAI.All) companion.RefillAmmo();
                break;
            case CareContent.Armor: PrestigeHooks.ServerGainArmor(opener, PrestigeHooks.ArmorPickup(opener, CareDropRules.Armor)); break;
            case CareContent.SecondWind: opener.Object.Get<PlayerEquipment>()?.ServerGrantSelfRevive(); break;
            case CareContent.Cash: opener.wallet.Live()?.Add(crate.Cash, new PayReason(PayKind.Other, "care package")); break;
        }

        // A client may use whichever of them he has room for, and gets ammunition if he has none.
        opener.Object.Get<PlayerNet>()?.Guns.FillAll();
        if (opener.Object.Get<PlayerEquipment>() is not { } theirs) return;
        // These go into a set, so a second one of a kind that the opener still has adds nothing to
        // the host's count.
        if (crate.Content is CareContent.AirStrike) theirs.ServerStock(SupportKind.AirStrike);
        if (crate.Content is CareContent.GuidedMissile) theirs.ServerStock(SupportKind.GuidedMissile);
        // What the opener has room for is found out on his own machine, so the host books each
        // content that the rolled one may turn into. The cap in ServerStock keeps the sum in
        // bounds.
        foreach (var content in CareDropRules.Chain(crate.Content))
        {
            if (content is CareContent.Munitions) theirs.ServerStock(EquipmentUse.Frag, 2);
            if (content is CareContent.Munitions or CareContent.Claymores) theirs.ServerStock(EquipmentUse.Claymore, CareDropRules.ThrowableCount);
            if (content is CareContent.Flashbangs) theirs.ServerStock(EquipmentUse.Flashbang, CareDropRules.ThrowableCount);
            if (content is CareContent.Rockets) theirs.ServerStock(SupportKind.RocketLauncher);
            if (content is CareContent.C4) theirs.ServerStock(EquipmentUse.C4, CareDropRules.ThrowableCount);
        }
    }

    private void ServerCallCrate(StrikeMarker marker, Vector3 at)
    {
        // The crate may come down away from the marker, so the smoke is shared out by the
        // distance. At 3 metres the marker itself smokes for 10 seconds; at 5 it gives 1.5
        // seconds, and a second smoke of 10 seconds rises where the crate lands.
        var land = ServerDrop(at, marker.Direction, CareDropRules.MarkerTable, supply: false);
        var elsewhere = Maths.FlatDistance(land, at) > SmokeMoves;
        ServerSmoke(marker.ThrownId, at, marker.Direction, marker.Kind, elsewhere ? LeftSmoke : CrateSmoke);
        // Needs a number of its own: the marker's id already stands for the smoke at the old
        // place, and MarkerSmokes makes a new marker for an id it doesn't know.
        if (elsewhere) ServerSmoke(++_lastId, land, marker.Direction, marker.Kind, CrateSmoke);
    }

    /// <summary>
    /// Returns the ground where the crate will really land, which can differ from the place wanted.
    /// </summary>
    private Vector3 ServerDrop(Vector3 wanted, Vector3 heading, CareDropRules.Entry[] table, bool supply)
    {
        var spot = CareDropSpot.Find(wanted, Transform.Position, heading);
        var content = CareDropRules.Roll(table, _lastCare, Dice.Rules.Value);
        _lastCare = content;
        // Without a wave director the cash is that of wave 1.
        var cash = CareDropRules.CashFor(WaveDirector.I.Live()?.CurrentWave ?? 1);
        // The number is drawn here and read again in the next line, so nothing may raise _lastId
        // in between.
        _drops.Add(new CrateDrop(++_lastId, spot, content, cash, Clock.Time, Landed: false, supply));
        CrateInbound.Send(this, (_lastId, spot.Ground, spot.Heading, content, cash, 0f, supply));
        // Nobody threw a marker for supplies, so they bring their own smoke. It draws a further
        // number and therefore has to come after the crate's announcement.
        if (supply) ServerSmoke(++_lastId, spot.Ground, spot.Heading, SupportKind.CarePackage, CrateSmoke);
        return spot.Ground;
    }

    private void ServerTickCrates()
    {
        // Backwards, because RemoveAt moves all later drops down by one and a forward loop would
        // skip the next.
        for (var i = _drops.Count - 1; i >= 0; i--)
        {
            var drop = _drops[i];
            var age = Clock.Time - drop.CalledAt;
            // The flag lets the crush strike just once, in the first tick at or after the landing
            // time. Expiry is the other branch, so a crate lands in one tick and can go in a later
            // one at the earliest.
            if (!drop.Landed && age >= CarePackage.LandsAfter)
            {
                _drops[i] = drop with { Landed = true };
                Explosions.ServerDamage(drop.Spot.Ground + Vector3.UnitY * 0.3f, CrushRadius, CrushDamage, CreditProxy, Team.Players, out var kills, CrushEdge);
                CreditExplosiveKills(kills);
            }
            else if (age >= CarePackage.LandsAfter + CrateLifetime)
            {
                _drops.RemoveAt(i);
                CrateExpired.Send(this, drop.Id);
            }
        }
    }

    private void ShowCratesTo(ulong newcomer)
    {
        // Falling and landed crates both go out with their present age. Supply can be false for
        // all of them: ShowCrate reads it only for the news, and returns before that when the age
        // is above zero.
        foreach (var drop in _drops) CrateInbound.Send(this, (drop.Id, drop.Spot.Ground, drop.Spot.Heading, drop.Content, drop.Cash, Clock.Time - drop.CalledAt, false), only: newcomer);
    }

    private void ShowCrate(int id, in CareDropSpot.Spot spot, CareContent content, int cash, float age, bool supply)
    {
        // A crate announced twice isn't built twice; the copy that stands here only takes over the
        // host's age.
        if (_crates.TryGetValue(id, out var known))
        {
            known.Live()?.SetAge(age);
            return;
        }

        var crate = _crates[id] = CarePackage.Create(id, spot, content, cash, this, age);
        // Whoever joins later sees the crate, but hears no whistle and reads no news of something
        // called long ago.
        if (age > 0f) return;
        Whistle(spot.Ground + Vector3.UnitY * 30f, 0.9f, 0.9f);
        AudioPlayer.Cue2D("Radio/roger__beep", Sfx.Beep, 0.45f, 1.1f);
        if (PlayerHud.Local.Live() is not { } display) return;
        var news = $"{(supply ? "SUPPLY CRATE" : "CARE PACKAGE")} INBOUND: {CareDropRules.ShortName(content, crate.Cash)}";
        // Supplies come as a wave begins: behind its title, and what may still stand there from the break, plain news would be dropped. Each player has a crate, and reads of his own.
        if (supply && IsOwner) display.ShowReward(news, icon: null, outdated: () => crate.Landed);
        else display.ShowToast(news, outdated: () => crate.Landed);
    }

    private void ShowOpened(int id, ulong openerId)
    {
        // Runs on each machine. The entry is taken out first, so a repeated message has no effect.
        if (!_crates.Remove(id, out var crate) || !crate.Exists()) return;
        crate.Vanish(opened: true);
        if (PlayerCombat.Local.Live() is not { } player) return;
        var ammo = crate.Content == CareContent.SquadAmmo;
        // Squad ammunition is for all, so each machine refills its local player, whoever opened
        // the crate.
        if (ammo) player.RefillAllAmmo();
        var opener = NetworkObject.Find(openerId);
        // The goods go to the gear of the local player, not to this one: this gear belongs to
        // whoever the crate was dropped for, and anybody may open it.
        if (opener.Exists() && opener.Object == player.Object) player.Object.Get<PlayerEquipment>()?.ReceiveCare(crate.Content, crate.Cash);
        else if (ammo) TellCare("CARE PACKAGE: " + CareDropRules.RewardLine(crate.Content, crate.Cash, 0), crate.Content);
        else TellCare($"{(opener.Live()?.Object.Get<Combatant>() is { } mate ? GameSettings.CallsignInText(mate.callsign.ToUpperInvariant()) : "TEAMMATE")} GOT: {CareDropRules.ContentName(crate.Content, crate.Cash)}", crate.Content);
    }

    /// <summary>Owner: what there is no room for is made good with ammunition, and the player is told.</summary>
    internal void ReceiveCare(CareContent rolled, int cash)
    {
        // May differ from what was rolled when HasCareRoom turns that down; the text at the end
        // needs both.
        var gets = CareDropRules.Resolve(rolled, HasCareRoom);
        // Only a support item can turn given to false, when the slot is full or a marker is still
        // leaving the hand.
        var (added, frags, given) = (0, 0, true);
        switch (gets)
        {
            case CareContent.Munitions:
                (frags, added) = (-Frags, -Claymores);
                // The counts before are taken off and those after added, which leaves what really
                // fitted. With 3 frags and a cap of 4, -3 + 4 reports 1, not 2.
                AddFrags(2);
                AddClaymores(2);
                (frags, added) = (frags + Frags, added + Claymores);
                break;
            case CareContent.AirStrike: given = TryGiveSupport(SupportKind.AirStrike); break;
            case CareContent.GuidedMissile: given = TryGiveSupport(SupportKind.GuidedMissile); break;
            case CareContent.Rockets: OwnerRocketCrate(); break;
            case CareContent.Flashbangs:
                added = -Flashbangs;
                AddFlashbangs(CareDropRules.ThrowableCount);
                added += Flashbangs;
                break;
            case CareContent.C4:
                added = -C4;
                AddC4(CareDropRules.ThrowableCount);
                added += C4;
                break;
            case CareContent.Claymores:
                added = -Claymores;
                AddClaymores(CareDropRules.ThrowableCount);
                added += Claymores;
                break;
        }

        // True if the support slot took nothing, or if the roll was turned into ammunition for
        // lack of room. Squad ammunition that was rolled as such isn't a substitute: ShowOpened
        // has filled the guns already, and the player reads the usual reward.
        var refilled = !given || (gets == CareContent.SquadAmmo && rolled != CareContent.SquadAmmo);
        if (refilled) _combat!.RefillAllAmmo();
        _combat!.OwnerSound(Sfx.Buy, 0.7f, 1.1f);
        TellCare("CARE PACKAGE: " + (refilled ? $"{CareDropRules.ShortName(rolled, cash)} full - your guns refilled instead" : CareDropRules.RewardLine(gets, cash, added, frags)), refilled ? CareContent.SquadAmmo : gets);
    }

    private static void TellCare(string line, CareContent content) => PlayerHud.Local.Live()?.ShowReward(line, HudIcons.Get(CareDropRules.Icon(content)));

    /// <summary>
    /// Empties the host's list as well as the copies, so that no crate still in the air lands and
    /// crushes anybody afterwards.
    /// </summary>
    private void ClearCrates()
    {
        _drops.Clear();
        DestroyAll(_crates);
    }
}
