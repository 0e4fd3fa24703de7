namespace Engine.Graphics;

/// <summary>A texture that cameras and batchers can draw into.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height)
{
    private uint _framebuffer;
    private uint _depthStencil;

    internal override bool HasMipmaps => false;

    private protected override bool IsUploadPending => false;

    /// <summary>Moves the picture to a new texture without copying it. This texture is empty when it is used again.</summary>
    public Texture2D TakePicture()
    {
        Framebuffer();
        ReleaseTarget();
        return new Texture2D(Width, Height, Detach()) { Name = Name };
    }

    internal unsafe uint Framebuffer()
    {
        if (_framebuffer != 0)
            return _framebuffer;

        GraphicsDevice.BindTexture(0, this);
        uint framebuffer, depthStencil;
        Gl.GenFramebuffers(1, &framebuffer);
        Gl.BindFramebuffer(Gl.Framebuffer, framebuffer);
        Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, Gl.Texture2D, Handle, 0);
        Gl.GenRenderbuffers(1, &depthStencil);
        Gl.BindRenderbuffer(Gl.Renderbuffer, depthStencil);
        Gl.RenderbufferStorage(Gl.Renderbuffer, Gl.Depth24Stencil8, Width, Height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, Gl.DepthStencilAttachment, Gl.Renderbuffer, depthStencil);
        // Set before restoring the target, which calls this method again if the target is this texture.
        (_framebuffer, _depthStencil) = (framebuffer, depthStencil);
        GraphicsDevice.RestoreTarget();
        return framebuffer;
    }

    private protected override unsafe void Upload(bool isNew) =>
        Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, Width, Height, 0, Gl.Rgba, Gl.UnsignedByte, null);

    private protected override void Release(uint handle)
    {
        ReleaseTarget();
        base.Release(handle);
    }

    private unsafe void ReleaseTarget()
    {
        GraphicsDevice.ForgetTarget(this);
        uint framebuffer = _framebuffer, depthStencil = _depthStencil;
        Gl.DeleteFramebuffers(1, &framebuffer);
        Gl.DeleteRenderbuffers(1, &depthStencil);
        _framebuffer = _depthStencil = 0;
    }
}
