global using Tessivar.Common;
global using Tessivar.Common.Collections;
