/*
 * Lists what can be done to one gun that the player holds: a better tier, ammunition, attachments
 * and its finish. List picks the fitting racks and benches from the armory's offers and points
 * each bench at this gun, and End releases the benches again. The page is over once the player has
 * lost the gun.
 */
namespace Quellor;

public sealed partial class ArmoryMenu
{
    private static readonly AttachmentSlot[] Slots = Enum.GetValues<AttachmentSlot>();

    private WeaponInstance? Held(WeaponData gun) => _user.Owns(gun, out var held) ? held : null;

    /// <summary>The gunsmith's page of a gun that the player holds.</summary>
    private sealed class GunPage(ArmoryMenu menu, WeaponData gun) : Page(menu)
    {
        private static readonly Phrases<string> Titles = new(static name => $"{name.ToUpperInvariant()}  ·  GUNSMITH");

        /// <summary>
        /// The player's copy names itself; the gun's data fill in when he has lost it.
        /// </summary>
        public override string Title => Titles[Gun?.DisplayName ?? gun.displayName];

        public override WeaponInstance? Gun => Menu.Held(gun);

        public override bool Over => Gun is null;

        public override IEnumerable<Row> List()
        {
            yield return new Caption(Menu, "Weapon");
            // The outer loop goes by mode, so the tier stands above the ammunition whatever the
            // order of the offers.
            foreach (var mode in (RackMode[])[RackMode.Tier, RackMode.Ammo])
                foreach (var offer in Menu._armory.Offers)
                    if (offer is WeaponRack rack && rack.weapon == gun && rack.mode == mode) yield return new OfferRow(Menu, rack);
            // What maps pay is finished as it is.
            if (gun.IsRewardGun) yield break;
            foreach (var slot in Slots)
            {
                var first = true;
                foreach (var bench in Benches())
                {
                    if (Attachments.SlotOf(bench.fixedAttachment) != slot) continue;
                    // The bench is told which gun is meant before its row exists, so that the row
                    // can't ask about another one.
                    bench.SetMenuGun(Menu._user, Gun);
                    // The caption waits for a slot's first bench: two benches for a slot give one
                    // caption and two rows, and a slot without any gives nothing.
                    if (first) yield return new Caption(Menu, $"{MenuText.SlotName(slot)} attachment");
                    first = false;
                    yield return new OfferRow(Menu, bench);
                }
            }

            yield return new Caption(Menu, "Finish");
            yield return new CamoLink(Menu, gun);
        }

        public override void End()
        {
            // Goes through all benches, not just the listed ones; for the others null changes
            // nothing that List had set.
            foreach (var bench in Benches()) bench.SetMenuGun(Menu._user, null);
        }

        private IEnumerable<AttachmentStation> Benches() => Menu._armory.Offers.OfType<AttachmentStation>().Where(static bench => bench.Exists());
    }
}
