namespace Engine.Ui;

/// <summary>A component that changes the text of a label before it is laid out.</summary>
public interface ITextPreprocessor
{
    string PreprocessText(string text);
}
