namespace Quellor.Analysers.Tests;

public sealed class AskTheRowTests
{
    private const string Code = """
        namespace Quellor
        {
            public enum EnemyRole { Standard, Heavy, Kite }
            public class Row { public EnemyRole role; public bool big; }
        }
        class Radar
        {
            Quellor.Row? _seen;

            static float Size(Quellor.EnemyRole role) => role switch
            {
                Quellor.EnemyRole.Heavy => 2f,                                               //!
                _ => 1f,
            };

            void Asks(Quellor.Row row)
            {
                _ = row.role == Quellor.EnemyRole.Heavy;                                     //!
                _ = row.role >= Quellor.EnemyRole.Heavy;                                     //!
                _ = row is { role: not (Quellor.EnemyRole.Heavy or Quellor.EnemyRole.Kite) }; //!
                _ = _seen is { role: Quellor.EnemyRole.Kite };                               //!
                switch (row.role)
                {
                    case Quellor.EnemyRole.Kite: break;                                      //!
                }
            }

            void Fine(Quellor.Row row)
            {
                var rifleman = Quellor.EnemyRole.Standard;
                _ = row.role == rifleman;
                _ = Size(Quellor.EnemyRole.Heavy) + (row.big ? 1f : 0f);
                _seen = new Quellor.Row { role = Quellor.EnemyRole.Kite };
            }
        }
        """;

    [Fact]
    public Task Whoever_asks_for_a_role_by_name_is_reported() => Sample.Check(Code, new AskTheRow());
}
