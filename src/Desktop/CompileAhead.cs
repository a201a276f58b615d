using System.Reflection;
using System.Runtime.CompilerServices;
using Corvane.Dravolin.Levels;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Desktop;

/// <summary>
/// Compiles the game's code in the background while the first screen is shown. Otherwise the runtime compiles it on first use, and the first shot
/// would stutter.
/// </summary>
internal static class CompileAhead
{
    private const BindingFlags All =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static void Begin() => new Thread(Compile) { IsBackground = true, Priority = ThreadPriority.Lowest, Name = "compile ahead" }.Start();

    private static void Compile()
    {
        try
        {
            CompileAll();
        }
        catch (Exception)
        {
            // This only saves time. Code that can't be compiled now is compiled when it is called, and reports its error then.
        }
    }

    private static void CompileAll()
    {
        foreach (Assembly assembly in (ReadOnlySpan<Assembly>)[typeof(World).Assembly, typeof(LevelEntry).Assembly])
            foreach (Type type in assembly.GetTypes())
            {
                if (type.ContainsGenericParameters || type.IsInterface || type.Namespace is { } room && Unplayed.Any(room.Contains)) continue;
                foreach (MethodBase method in type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All & ~BindingFlags.Static)))
                    if (!method.IsAbstract && !method.ContainsGenericParameters && !IsPlain(method) && method.GetMethodBody() != null)
                        RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
    }

    private static readonly string[] Unplayed = ["DevTools", "Checks"];

    /// <summary>
    /// Skips simple properties and the generated methods of records. They are a third of all methods, and hardly any is ever called.
    /// </summary>
    private static bool IsPlain(MethodBase method) => method.Name[0] != '<' && method.IsDefined(typeof(CompilerGeneratedAttribute));
}
