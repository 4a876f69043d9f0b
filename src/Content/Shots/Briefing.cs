/*
 * Opens briefing cards over the menu and yields a picture of each. Play first raises the profile,
 * then shows the unlocks, then the prestige and reward cards, each for long enough to be complete.
 * Last it takes three cards again as film strips, to show how they build up. Show and Close form a
 * pair around each card, so that one is gone before the next opens.
 */
using System.Globalization;

namespace Quellor.Content;

/// <summary>A card of each kind, as it looks when all of it is there, and how a gun, a map and the first prestige point appear.</summary>
public sealed class Briefing : Shot
{
    private static readonly string[] Unlocks =
    [
        "weapon.Osprey", "weapon.Longreach", "attach.Scope", "attach.Foregrip", "upgrade.Mk3", "equip.Claymores", "equip.Armor", "support.Sentry", "support.GuidedMissile",
        "support.RocketLauncher", "support.RifleTeam", "perk.FleetFoot", "ally.Shield", "companion.T2", "mode.Coop", "map.rimeyard",
    ];

    public override string Name => "briefing";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Profile.AddXP(Profile.XpForRank(62));
        GunProgress.AddKills(EnemyLoadout.W("Kestrel"), 812);
        Run(1f);
        foreach (var id in Unlocks)
        {
            // Map and ally cards get 6 seconds, the others 3.2.
            Show(Unlock(id), id.StartsWith("map", StringComparison.Ordinal) || id.StartsWith("ally", StringComparison.Ordinal) ? 6f : 3.2f);
            // The id becomes the picture's name: "weapon.Osprey" gives "weapon-osprey".
            yield return id.Replace('.', '-').ToLowerInvariant();
            Close();
        }

        (string, Brief)[] rest =
        [
            ("prestige", UnlockBriefs.Moment()), ("points", UnlockBriefs.Points(3)), ("reward-steel", UnlockBriefs.Reward(1, gold: false)), ("reward-gold", UnlockBriefs.Reward(1, gold: true)),
        ];
        foreach (var (name, card) in rest)
        {
            Show(card, 6f);
            yield return name;
            Close();
        }

        foreach (var (name, card, step) in ((string, Brief, float)[])[("gun", Unlock("weapon.Osprey"), 0.22f), ("map", Unlock("map.rimeyard"), 0.6f), ("moment", UnlockBriefs.Moment(), 0.45f)])
        {
            var film = new Filmstrip();
            Show(card, 0.1f);
            // The frame is taken before time moves on, so the first one shows the 0.1 s that Show
            // has run. With a step of 0.22 the twelfth is at 0.1 + 11 * 0.22 = 2.52 s.
            for (var i = 0; i < 12; i++)
            {
                film.Take(string.Create(CultureInfo.InvariantCulture, $"{0.1f + i * step:0.00} s"));
                Run(step);
            }

            Close();
            film.Show();
            yield return $"film-{name}";
            // The strip must be gone and the screen back at its own size before the next card is
            // filmed.
            Scenes.FindObject("Filmstrip")!.DestroyNow();
            Screen.Resize(Width, Height);
        }
    }

    private static Brief Unlock(string id) => UnlockBriefs.Build(UnlockKinds.Describe(id) with { rank = Profile.UnlockRank(id) });

    private static void Show(Brief card, float seconds)
    {
        UnlockBriefing.OpenOn(card);
        Run(seconds);
    }

    private static void Close()
    {
        // Needs an open briefing, and runs a moment afterwards so that the closing takes effect.
        MenuScreen.Find<UnlockBriefing>()!.Close();
        Run(0.1f);
    }
}
