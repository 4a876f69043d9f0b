namespace Quellor;

// The colours of his clothes, and the light of a hit.
public sealed partial class SoldierBody
{
    /// <summary>Colours of ordinary soldiers are a little darker than their clothes, so that they stand out less than players.</summary>
    private static readonly Color EnemyGrade = new(0.82f, 0.82f, 0.86f);

    /// <summary>How much brighter than usual a body is that has just been hit.</summary>
    private const float FlashLight = 1.8f;

    /// <summary>White from a hit, 1 to 0.</summary>
    private float _flash;

    private Color Tint => _role switch
    {
        EnemyRole.Heavy => Color.White,
        EnemyRole.Armored => new(0.58f, 0.6f, 0.64f),
        EnemyRole.Bastion => new(0.64f, 0.68f, 0.74f),
        EnemyRole.Sapper => new(0.42f, 0.42f, 0.46f),
        EnemyRole.Censer => new(0.52f, 0.57f, 0.58f),
        _ => EnemyGrade,
    };

    private void ApplyTint() => BodyTint.Rest(_body.Puppet.renderers, Tint.Times(1f + FlashLight * _flash));

    /// <summary>The light of a hit fades within a seventh of a second.</summary>
    private void UpdateFlash(float delta)
    {
        if (_flash <= 0f) return;
        _flash = Maths.MoveTowards(_flash, 0f, 7f * delta);
        ApplyTint();
    }
}
