namespace Quellor;

public enum ArmoryKind { Weapons, Equipment, Support }

/// <summary>A shelf that sells one kind of goods through the buy menu.</summary>
[Pending("Armory")]
public class Armory : Interactable
{
    public ArmoryKind kind;

    public override string ClosedLabel => kind switch { ArmoryKind.Weapons => "WEAPON ARMORY", ArmoryKind.Equipment => "EQUIPMENT ARMORY", _ => "SUPPORT ARMORY" };

    public override string Prompt(PlayerCombat? user) => "";

    public override bool CanInteract(PlayerCombat? user) => false;

    public override void Apply(PlayerCombat user) { }
}
