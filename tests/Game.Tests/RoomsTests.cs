using System.Reflection;
using Corvane.Dravolin.Match;

namespace Corvane.Dravolin.Tests;

public class RoomsTests
{
    /// <summary>From the ground up. Who stands on one storey knows those below, and not his neighbours; only on the ground all know each other.</summary>
    private static readonly string[][] Storeys =
    [
        ["Foundation", "Data", "Progress", "Economy", "Translations", "Audio"],
        ["Pitch", "UI"], ["Control", "Ai"], ["Match"], ["Practice"], ["Levels"], ["Menu"], ["Screens", "RealCareer", "Meta"], ["DevTools", "Startup", "Checks"],
    ];

    private const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    [Fact]
    public void Nobody_knows_the_rooms_above_him()
    {
        var upwards = from type in typeof(Game).Assembly.GetTypes().Where(t => Room(t) != "")
                      from known in KnownTo(type).Distinct()
                      where Room(known) != Room(type) && Storey(known) >= Math.Max(1, Storey(type)) && Storey(type) >= 0
                      select $"{type.FullName} knows {known.FullName}";
        Assert.Empty(upwards);
    }

    private static string Room(Type type) => type.Namespace?.Split('.') is ["Corvane", "Dravolin", var room, ..] ? room : "";
    private static int Storey(Type type) => Array.FindIndex(Storeys, rooms => rooms.Contains(Room(type)));

    private static IEnumerable<Type> KnownTo(Type type)
    {
        IEnumerable<MethodBase> methods = [.. type.GetMethods(All), .. type.GetConstructors(All)];
        return [
            .. type.GetInterfaces(), .. type.BaseType is { } parent ? [parent] : Type.EmptyTypes,
            .. type.GetFields(All).Select(f => f.FieldType),
            .. methods.SelectMany(m => m.GetParameters()).Select(p => p.ParameterType),
            .. methods.OfType<MethodInfo>().Select(m => m.ReturnType),
            .. methods.SelectMany(m => m.GetMethodBody()?.LocalVariables ?? []).Select(v => v.LocalType),
        ];
    }
}
