using Corvane.Dravolin;
using Corvane.Dravolin.Checks;
using Corvane.Dravolin.Desktop;
using Corvane.Dravolin.DevTools.Workshop;
using Corvane.Dravolin.Levels;
using Corvane.Engine.Content;
using Corvane.Engine.Desktop;

// Exit codes: 0 success, 1 error, 2 wrong option or no window.
StartOptions options;
try
{
    options = StartOptions.Parse(args);
}
catch (FormatException e)
{
    bool help = args is ["--help" or "-h"];
    if (help) Console.WriteLine(e.Message); else Notice.Show(Session.Title, e.Message);
    return help ? 0 : 2;
}

try
{
    return options.CheckContent ? CheckContent() : options.List is { } what ? PrintNames(what) : Play(options, args);
}
catch (Exception e) when (e is NoWindowException or WrongOptionException)
{
    Notice.Show(Session.Title, e.Message);
    return 2;
}
catch (Exception e) when (e is IOException or FormatException)
{
    Notice.Show(Session.Title, e.Message);
    return 1;
}
catch (Exception e)
{
    Notice.Show(Session.Title, $"Dravolin has stopped: {e.Message} ({WriteDown(e, options)})");
    return 1;
}

// Writes the error to the progress folder, or to the temporary folder if that fails. If neither works, the caller prints all of it.
static string WriteDown(Exception fault, StartOptions options)
{
    foreach (Func<string> folder in (Func<string>[])[() => DesktopPlatform.DataFolderFor(options.Data), Path.GetTempPath])
        try
        {
            string log = Path.Combine(Directory.CreateDirectory(folder()).FullName, "crash.log");
            File.WriteAllText(log, fault.ToString());
            return $"details in {log}";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    return fault.ToString();
}

static int CheckContent()
{
    IReadOnlyList<ContentProblem> problems = ContentCheck.Run(ContentFolder.Beside, isMade: true);
    foreach (ContentProblem problem in problems) Console.Error.WriteLine(problem);
    Console.WriteLine(problems.Count switch
    {
        0 => "The content is sound.",
        1 => "The content has a fault.",
        var n => $"The content has {n} faults.",
    });
    return problems.Count == 0 ? 0 : 1;
}

static int PrintNames(string what)
{
    IEnumerable<string> names = what switch
    {
        "screens" => GameScenes.Screens.Select(s => s.Name),
        "workshops" => Workbench.Tools.Select(t => $"{t.Name,-14}{t.Answers}"),
        _ => LevelEntry.Names(ContentFolder.Beside),
    };
    foreach (string name in names) Console.WriteLine(name);
    return 0;
}

static int Play(StartOptions options, string[] args)
{
    ErrorOutput errors = ErrorOutput.Install();
    using var progress = new ProgressFolder(options);
    using var session = new Session(options, progress.Path, args);
    session.Run(errors);
    return 0;
}
