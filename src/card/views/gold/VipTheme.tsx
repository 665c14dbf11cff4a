import type { ReactNode } from 'react';
import { ThemeContext } from '@/base/theme/styles';
import { createThemeData, type Theme, ThemeName } from '@/base/theme/theme';
import { ColorMode } from '@/base/theme/tickerColors';
import { gold } from './gold';

const vipTheme: Theme = {
  // `false`: the colours of rising and falling prices aren't swapped.
  ...createThemeData(ThemeName.dark, false, ColorMode.modern),
  bg: gold.bg,
  bgSub: gold.box,
  bgInfo: gold.box,
  card: gold.box,
  divider: gold.line,
  frame: '#4A4034',
  secondary: gold.quiet,
  link: gold.button,
  action: gold.button,
  // Text on buttons, which have a light background here.
  whiteFont: gold.onButton,
};

/** Applies the design of VIP cards to its children, in light and dark mode. If `isOn` is false, they have the app's theme. */
export const VipTheme = ({ isOn = true, children }: { isOn?: boolean; children: ReactNode }) => (
  <ThemeContext value={isOn ? vipTheme : undefined}>{children}</ThemeContext>
);
