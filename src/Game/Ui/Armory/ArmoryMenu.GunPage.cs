namespace Quellor;

public sealed partial class ArmoryMenu
{
    /// <summary>The gunsmith's page of a gun that the player holds.</summary>
    private sealed class GunPage(ArmoryMenu menu, WeaponData gun) : Page(menu)
    {
        public override string Title => $"{(Gun?.DisplayName ?? gun.displayName).ToUpperInvariant()}  ·  GUNSMITH";

        public override WeaponInstance? Gun => Menu._user.Owns(gun, out var held) ? held : null;

        public override bool Over => Gun is null;

        public override IEnumerable<Row> List()
        {
            yield return new Caption(Menu, "Weapon");
            foreach (var mode in (RackMode[])[RackMode.Tier, RackMode.Ammo])
                foreach (var offer in Menu._armory.Offers)
                    if (offer is WeaponRack rack && rack.weapon == gun && rack.mode == mode) yield return new OfferRow(Menu, rack);
            yield return new CamoRow(Menu, gun);
            foreach (var slot in Enum.GetValues<AttachmentSlot>())
            {
                var first = true;
                foreach (var bench in Benches())
                {
                    if (Attachments.SlotOf(bench.fixedAttachment) != slot) continue;
                    bench.SetMenuGun(Menu._user, Gun);
                    if (first) yield return new Caption(Menu, $"{MenuText.SlotName(slot)} attachment");
                    first = false;
                    yield return new OfferRow(Menu, bench);
                }
            }
        }

        public override void End()
        {
            foreach (var bench in Benches()) bench.SetMenuGun(Menu._user, null);
        }

        private IEnumerable<AttachmentStation> Benches() => Menu._armory.Offers.OfType<AttachmentStation>().Where(static bench => bench.Exists());
    }
}
