import { stringEnum } from '@/network/stringEnum';

/** Colour schemes for rising and falling prices. Don't rename: the names are stored. */
export const ColorMode = stringEnum('classic', 'modern');
export type ColorMode = keyof typeof ColorMode;

/** Two shades of a colour. The light theme uses the darker one, the dark theme the lighter one. */
interface Shades {
  darker: string;
  lighter: string;
}
const green: Shades = { darker: '#0A7853', lighter: '#2DBE8B' };
const red: Shades = { darker: '#C42A34', lighter: '#F0616B' };
const teal: Shades = { darker: '#09737D', lighter: '#2BC0CC' };
const amber: Shades = { darker: '#A84D09', lighter: '#F58A3C' };

/**
 * Colours of rising and of falling prices, unless they are `reversed`. The app reverses `classic` by default, so that rising
 * prices are green.
 */
const conventions: Record<ColorMode, [rising: Shades, falling: Shades]> = {
  [ColorMode.classic]: [red, green],
  [ColorMode.modern]: [teal, amber],
};

export interface TickerColors {
  /** Text and icons for rising prices. */
  increase: string;
  /** Text and icons for falling prices. */
  decrease: string;
  /** Background of white text, for rising prices and "Buy". */
  c_increase_1: string;
  /** Background of white text, for falling prices and "Sell". */
  c_decrease_1: string;
  /** Pale background of text in `increase`. */
  c_increase_2: string;
}

/** Colours of price changes. `reversed` swaps them. */
export const createTickerColors = (
  isLight: boolean,
  reversed: boolean,
  colorMode: ColorMode,
): TickerColors => {
  const [first, second] = conventions[colorMode];
  const [rising, falling] = reversed ? [second, first] : [first, second];
  const increase = isLight ? rising.darker : rising.lighter;
  return {
    increase,
    decrease: isLight ? falling.darker : falling.lighter,
    // White text needs the darker shade, also in the dark theme.
    c_increase_1: rising.darker,
    c_decrease_1: falling.darker,
    c_increase_2: `${increase}1F`,
  };
};
