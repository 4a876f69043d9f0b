/*
 * Lets the player paint a gun he holds with camos that its kills have unlocked. CamoLink is the
 * row that sums up the progress and pushes a CamoPage, which lists one CamoRow for each camo. Each
 * row's Ask derives its state from GunProgress, Camos and GunSkins, and its Use acts on the state
 * last shown. Selecting goes straight to GunProgress and not through a purchase, so neither money
 * nor the purchase lock is involved.
 */
namespace Quellor;

// The paint of a gun: earned by its kills, and free.
public sealed partial class ArmoryMenu
{
    private sealed class CamoPage(ArmoryMenu menu, WeaponData gun) : Page(menu)
    {
        public override string Title { get; } = $"{gun.displayName.ToUpperInvariant()}  ·  CAMO";

        public override WeaponInstance? Gun => Menu.Held(gun);

        /// <summary>
        /// Gun is looked up anew at each call, so the page is over as soon as the player no longer
        /// holds the gun.
        /// </summary>
        public override bool Over => Gun is null;

        public override bool Compares => false;

        public override IEnumerable<Row> List()
        {
            // The upper bound is inclusive: camo 0 comes on top of the numbered ones, which makes
            // Count + 1 rows.
            for (var camo = 0; camo <= Camos.Count; camo++) yield return new CamoRow(Menu, gun, camo);
        }
    }

    /// <summary>What the gun wears, and what its kills will bring next.</summary>
    private sealed class CamoLink(ArmoryMenu menu, WeaponData gun) : Row(menu)
    {
        public override bool Drills => true;

        public override string Line => "";

        public override bool Ask()
        {
            // Finds the first camo from 1 on that the kills don't reach, which relies on rising
            // thresholds. If camos 1 and 2 needed 10 and 50 kills, 20 kills would stop at 2. Past
            // the last one, next is Count + 1, which Progress reads as all camos earned.
            var (kills, next) = (GunProgress.Kills(gun), 1);
            while (next <= Camos.Count && Camos.UnlockKills(next) <= kills) next++;
            Take(MenuQuote.Of(MenuRowState.Submenu) with { note = Progress[(kills, next)] }, "CAMO", Wears[GunSkins.IsWorn(gun) ? -1 : GunProgress.SelectedCamo(gun)]);
            return true;
        }

        public override void Use() => Menu.Push(new CamoPage(Menu, gun));

        /// <summary>
        /// The key -1 stands for a worn skin, which hides the selected camo.
        /// </summary>
        private static readonly Phrases<int> Wears = new(static camo => $"{(camo < 0 ? "Skin" : Camos.Name(camo))}  >");
        private static readonly Phrases<(int Kills, int Next)> Progress = new(static done =>
            $"{done.Kills} {(done.Kills == 1 ? "KILL" : "KILLS")}  ·  {(done.Next > Camos.Count ? "ALL CAMOS" : $"{Camos.Name(done.Next).ToUpperInvariant()} AT {Camos.UnlockKills(done.Next)}")}");
    }

    private sealed class CamoRow(ArmoryMenu menu, WeaponData gun, int camo) : Row(menu)
    {
        private readonly string _label = Camos.Name(camo).ToUpperInvariant();

        /// <summary>Nothing here has a price.</summary>
        public override BuyRules.Look Look => base.Look with { Price = false };

        public override string Line => Camos.Description(camo);

        /// <summary>
        /// Compare takes the picture with this paint, so even a locked camo can be seen on the gun
        /// before it is earned.
        /// </summary>
        public override int Paint(WeaponInstance held) => camo;

        public override bool Ask()
        {
            // The lock is tested first. A selected camo under a worn skin doesn't count as
            // equipped, so its row stays selectable.
            if (!Camos.IsUnlocked(camo, gun)) Take(MenuQuote.Of(MenuRowState.Locked) with { kills = Camos.UnlockKills(camo), note = Progress[(GunProgress.Kills(gun), Camos.UnlockKills(camo))] }, _label);
            else if (GunProgress.SelectedCamo(gun) == camo && !GunSkins.IsWorn(gun)) Take(MenuQuote.Of(MenuRowState.Owned) with { note = "EQUIPPED" }, _label, "Selected");
            else Take(MenuQuote.Of(MenuRowState.Buyable) with { note = "FREE" }, _label, "Select");
            return true;
        }

        public override void Use()
        {
            if (Shown == MenuRowState.Owned) Menu.Deny(this, "EQUIPPED");
            else if (Shown == MenuRowState.Locked) Menu.Deny(this, $"{Quote.kills} KILLS");
            else if (!GunProgress.SelectCamo(gun, camo)) Menu.Deny(this, "NOT AVAILABLE");
            else
            {
                View.Flash(Green);
                Menu._status.Say("");
                MenuSound.Hover();
                // The row that was equipped before has to change its state as well, so the whole
                // menu is refreshed.
                Menu.Refresh();
            }
        }

        private static readonly Phrases<(int Kills, int Needed)> Progress = new(static done => $"{done.Kills}/{done.Needed} KILLS");
    }
}
