import { stringEnum } from '@/network/stringEnum';

/** Colour schemes for rising and falling prices. Don't rename: the names are stored. */
export const ColorMode = stringEnum('classic', 'modern');
export type ColorMode = keyof typeof ColorMode;

// Each for the light theme first, then for the dark one.
const greens = ['#0A7853', '#2DBE8B'];
const reds = ['#C42A34', '#F0616B'];
const teals = ['#09737D', '#2BC0CC'];
const ambers = ['#A84D09', '#F58A3C'];

/**
 * Colours of rising and of falling prices, unless they are `reversed`. The app reverses `classic` by default, so that rising
 * prices are green: see `isReversedByDefault`.
 */
const conventions = {
  [ColorMode.classic]: [reds, greens],
  [ColorMode.modern]: [teals, ambers],
};

/** Views use `increase` and `decrease`. Other names without `c_` have the same colours, those with `c_` are for backgrounds. */
export interface TickerColors {
  increase: string;
  decrease: string;
  colorIncrease: string;
  colorDecrease: string;
  kLineIncrease: string;
  kLineDecrease: string;
  c_increase_1: string;
  c_increase_2: string;
  c_decrease_1: string;
}

/** Colours of price changes. `reversed` swaps them. */
export const createTickerColors = (
  isLight: boolean,
  reversed: boolean,
  colorMode: ColorMode,
): TickerColors => {
  const shades = (shade: 0 | 1) => {
    const colors = conventions[colorMode].map((pair) => pair[shade] ?? '');
    return reversed ? colors.toReversed() : colors;
  };
  const [increase = '', decrease = ''] = shades(isLight ? 0 : 1);
  // Backgrounds of white text need the dark shades in both themes.
  const [risen = '', fallen = ''] = shades(0);
  return {
    increase,
    decrease,
    colorIncrease: increase,
    colorDecrease: decrease,
    kLineIncrease: increase,
    kLineDecrease: decrease,
    c_increase_1: risen,
    // Pale background for numbers in the same colour.
    c_increase_2: `${increase}1F`,
    c_decrease_1: fallen,
  };
};
