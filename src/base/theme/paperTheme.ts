import { Constants } from '@/platform/build/constants';

interface PaperColors {
  isDark: boolean;
  colorPrimary: string;
  bg: string;
  warning: string;
  accent: string;
  secondarySub: string;
}

/**
 * The theme in the format of a Material Design library, so that its components would get the colours of the app. The library isn't
 * installed at present: pages only use `colors.backdrop`, which dims the page behind a dialog.
 */
export const convertToPaperTheme = (theme: PaperColors) => ({
  dark: theme.isDark,
  mode: 'exact' as const,
  roundness: 5,
  version: 2 as const,
  fonts: {
    regular: { fontFamily: Constants.MiSans_R },
    medium: { fontFamily: Constants.MiSans_D },
    bold: { fontFamily: Constants.MiSans_S },
  },
  colors: {
    primary: theme.colorPrimary,
    // In the library, `accent` is a highlight color. In this app's theme, it is the color of texts.
    accent: theme.colorPrimary,
    background: theme.bg,
    surface: theme.bg,
    onSurface: theme.bg,
    error: theme.warning,
    text: theme.accent,
    notification: theme.accent,
    disabled: theme.secondarySub,
    placeholder: theme.secondarySub,
    backdrop: '#00000059',
  },
});

export type PaperTheme = ReturnType<typeof convertToPaperTheme>;
