using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Teams;

/// <summary>A row of the editor with a player's position, first name, surname and number.</summary>
public sealed class TeamCustomizationCustomPlayer : Row
{
    public const float RowHeight = 74, FirstWidth = 300, SurnameWidth = 360, NumberWidth = 112, PlaceWidth = 66, Between = 12;
    private const float Apart = 10;
    private const int LongestName = 18;

    private readonly InputFieldCustom firstNameField, surnameField, numberField;
    private readonly InputFieldCustom[] fields;
    private readonly Text place = new("", Theme.Name(26, 800), Theme.Aqua) { Width = PlaceWidth, Align = Align.Center };
    private SquadEditor editor = null!;

    /// <param name="changed">Called when he is selected or renamed.</param>
    public TeamCustomizationCustomPlayer(int index, Action<TeamCustomizationCustomPlayer> changed) : base(Between)
    {
        firstNameField = Field("first name", FirstWidth, LongestName, (e, text) => editor.FirstNameCheck(e, text));
        surnameField = Field("surname", SurnameWidth, LongestName, (e, text) => editor.SurnameCheck(e, text));
        numberField = Field("number", NumberWidth, 2, (e, text) => editor.NumberCheck(e, text));
        Children.Add(place);
        foreach (InputFieldCustom field in fields = [firstNameField, surnameField, numberField]) Children.Add(field);

        InputFieldCustom Field(string what, float width, int longest, Func<SquadEditor.Entry, string, string?> accept)
        {
            var field = new InputFieldCustom($"{what} {index + 1}", width, longest, what == "number");
            field.Clicked += () =>
            {
                changed(this);
                if (Canvas?.Root?.World.Input.LastSource == InputSource.Gamepad) Told?.Invoke(Refusal.HowToWrite); // nobody would guess how
            };
            field.Finished = text =>
            {
                Told?.Invoke(accept(Entry, text));
                Write();
                changed(this);
            };
            field.Changed = _ =>
            {
                if (field.IsEditing) Typed?.Invoke(this);
            };
            field.Refused = _ => Told?.Invoke(what == "number" ? SquadEditor.NumberRule : SquadEditor.LettersRule);
            return field;
        }
    }

    /// <summary>The surname takes the remaining width.</summary>
    public bool Stretches { init => (surnameField.Grow, surnameField.Width) = value ? (1, Auto) : (0, SurnameWidth); }

    /// <summary>Called with the key of a text that says why an input was refused, or how to write. Null after a valid input.</summary>
    public Action<string?>? Told { get; init; }

    /// <summary>Called with each letter.</summary>
    public Action<TeamCustomizationCustomPlayer>? Typed { get; init; }

    /// <summary>What the shirt would say now.</summary>
    public (string Name, string Number) Print => (surnameField.Value, numberField.Value);

    public float High
    {
        set
        {
            Height = value;
            foreach (InputFieldCustom words in fields) words.Height = value - Apart;
        }
    }

    public SquadEditor.Entry Entry { get; private set; } = null!;

    public void Setup(SquadEditor editor, SquadEditor.Entry entry, string called)
    {
        place.Value = called;
        (this.editor, Entry) = (editor, entry);
        Write();
    }

    /// <summary>Shows the last valid texts, which replace refused ones.</summary>
    public void Write() => (firstNameField.Value, surnameField.Value, numberField.Value) = (Entry.FirstName, Entry.Surname, Entry.Number);

    /// <summary>Sets the order of the fields, which continues with the next player.</summary>
    public void LeadTo(TeamCustomizationCustomPlayer next) =>
        (firstNameField.Next, surnameField.Next, numberField.Next) = (surnameField, numberField, next.firstNameField);

    public void InputFieldsState(bool active, bool isCaptain)
    {
        foreach (InputFieldCustom field in fields) field.SetStateCaptain(active, isCaptain);
    }
}
