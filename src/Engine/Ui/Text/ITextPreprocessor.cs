namespace Engine.Ui;

/// <summary>Changes a text before its label lays it out.</summary>
public interface ITextPreprocessor
{
    string PreprocessText(string text);
}
