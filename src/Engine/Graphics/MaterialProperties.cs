/*
 * Keeps vectors and textures in two unsorted arrays, each with a count of the entries in use, and
 * finds an id by searching from the start. Floats, integers and colours all end up in SetVector as
 * four floats. An id occurs at most once per array, because the setters look for an existing entry
 * before they append. Each change ends in OnChanged, through which Material discards its derived
 * stencil state.
 */
using System.Numerics;

namespace Engine.Graphics;

/// <summary>Named values for a shader. <see cref="Shader.PropertyToId"/> converts names to ids, which are faster.</summary>
public class MaterialProperties
{
    private (int Id, Vector4 Value)[] _values = [];
    private (int Id, Texture Texture)[] _textures = [];
    private int _valueCount;
    private int _textureCount;

    /// <summary>
    /// A view of the live array without its unused tail. Adding a value can replace the array, so
    /// get the span again after a change.
    /// </summary>
    internal ReadOnlySpan<(int Id, Vector4 Value)> Values => _values.AsSpan(0, _valueCount);

    internal ReadOnlySpan<(int Id, Texture Texture)> Textures => _textures.AsSpan(0, _textureCount);

    public bool IsEmpty => _valueCount == 0 && _textureCount == 0;

    public void SetFloat(string name, float value) => SetFloat(Shader.PropertyToId(name), value);

    public void SetFloat(int id, float value) => SetVector(id, new Vector4(value, 0f, 0f, 0f));

    public void SetInt(string name, int value) => SetFloat(Shader.PropertyToId(name), value);

    public void SetInt(int id, int value) => SetFloat(id, value);

    public void SetColor(string name, Color value) => SetVector(Shader.PropertyToId(name), value);

    public void SetColor(int id, Color value) => SetVector(id, value);

    public void SetVector(int id, Vector4 value)
    {
        for (var i = 0; i < _valueCount; i++)
        {
            if (_values[i].Id == id)
            {
                _values[i].Value = value;
                OnChanged();
                return;
            }
        }
        if (_valueCount == _values.Length)
            Array.Resize(ref _values, Math.Max(4, _valueCount * 2));
        _values[_valueCount++] = (id, value);
        OnChanged();
    }

    public void SetTexture(string name, Texture? value) => SetTexture(Shader.PropertyToId(name), value);

    /// <summary>Sets a texture, or removes it if the value is null.</summary>
    public void SetTexture(int id, Texture? value)
    {
        var i = 0;
        // Stops at the entry with this id, or at _textureCount if there is none.
        while (i < _textureCount && _textures[i].Id != id)
            i++;
        if (value is null)
        {
            if (i < _textureCount)
            {
                // The last entry fills the gap, so order isn't kept: removing the first of three
                // moves the third to index 0. The freed slot is cleared so that it doesn't keep
                // the texture alive.
                _textures[i] = _textures[--_textureCount];
                _textures[_textureCount] = default;
            }
        }
        else
        {
            if (i == _textures.Length)
                Array.Resize(ref _textures, _textures.Length + 2);
            _textures[i] = (id, value);
            // Replacing leaves the count as it is, since i + 1 can't exceed it; appending raises
            // it by one.
            _textureCount = Math.Max(_textureCount, i + 1);
        }
        OnChanged();
    }

    public bool TryGetVector(int id, out Vector4 value)
    {
        foreach (var (key, stored) in Values)
        {
            if (key == id)
            {
                value = stored;
                return true;
            }
        }
        value = default;
        return false;
    }

    public Vector4 GetVector(string name) => GetVector(Shader.PropertyToId(name));

    /// <summary>
    /// A missing value reads as zeros; only TryGetVector tells it from a stored zero.
    /// </summary>
    public Vector4 GetVector(int id) => TryGetVector(id, out var value) ? value : default;

    public Color GetColor(string name) => GetVector(name);

    public Color GetColor(int id) => GetVector(id);

    public float GetFloat(string name) => GetVector(name).X;

    public Texture? GetTexture(string name) => GetTexture(Shader.PropertyToId(name));

    public Texture? GetTexture(int id)
    {
        foreach (var (key, texture) in Textures)
        {
            if (key == id)
                return texture;
        }
        return null;
    }

    public void Clear()
    {
        _valueCount = 0;
        // Vectors can stay behind the count, but leftover references would keep textures from
        // being collected.
        Array.Clear(_textures);
        _textureCount = 0;
        OnChanged();
    }

    public void CopyFrom(MaterialProperties other)
    {
        if (_values.Length < other._valueCount)
            _values = new (int, Vector4)[other._valueCount];
        other.Values.CopyTo(_values);
        _valueCount = other._valueCount;
        Array.Clear(_textures);
        if (_textures.Length < other._textureCount)
            _textures = new (int, Texture)[other._textureCount];
        other.Textures.CopyTo(_textures);
        _textureCount = other._textureCount;
        OnChanged();
    }

    /// <summary>
    /// Runs once the new values are in place, even if they equal the old ones or there was no
    /// texture to remove.
    /// </summary>
    private protected virtual void OnChanged()
    {
    }
}
