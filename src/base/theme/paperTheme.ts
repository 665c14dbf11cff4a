import { Constants } from '@/platform/constants';

interface PaperColors {
  isDark: boolean;
  colorPrimary: string;
  c_FFFFFF_1: string;
  warning: string;
  accent: string;
  c_AEB2BD_1: string;
}

/** The theme as views in the material design take it. */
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
    accent: theme.colorPrimary,
    background: theme.c_FFFFFF_1,
    surface: theme.c_FFFFFF_1,
    onSurface: theme.c_FFFFFF_1,
    error: theme.warning,
    text: theme.accent,
    notification: theme.accent,
    disabled: theme.c_AEB2BD_1,
    placeholder: theme.c_AEB2BD_1,
    backdrop: '#00000059',
  },
});

export type PaperTheme = ReturnType<typeof convertToPaperTheme>;
