import type { BotKind } from '@/bot/create/BotKind';
import type { BotType } from '@/bot/kinds/kinds';
import type { kinds } from './kind';

/** Differences between the forms of spot grids. */
interface Variant {
  /**
   * - `pair`: suggests ranges for the pair
   * - `moon`: has a single preset range, so wide that the grid can run for years
   *
   * Undefined if the user has to enter the range.
   */
  suggestions: 'pair' | 'moon' | undefined;
  /** The grid is always short. */
  isShort: boolean;
  /** Invests the base coin by default, instead of the quote coin. */
  investsBase: boolean;
  /** Server type of the short version, if it has its own. */
  typeOfShort: BotType | undefined;
}

const customOnly: Variant = {
  suggestions: undefined,
  isShort: false,
  investsBase: false,
  typeOfShort: undefined,
};
const withSuggestions: Variant = { ...customOnly, suggestions: 'pair' };
const moon: Variant = { ...customOnly, suggestions: 'moon' };
const variants: Partial<Record<string, Variant>> = {
  grid_v5: withSuggestions,
  btcUsdt: moon,
  ethUsdt: moon,
  ethBtc: moon,
  ig: customOnly,
  // Sells the user's base coins first, and buys them back later.
  gridShort: { ...withSuggestions, isShort: true, investsBase: true },
  // Only trades with the loan, and the user's own coins are the collateral. It is meant for users who want to keep their base
  // coins.
  gridLoan: { ...customOnly, investsBase: true },
  gridLeverage: { ...customOnly, typeOfShort: 'gridLeverageShort' },
} satisfies Record<(typeof kinds)[number]['key'], Variant>;
export const variantOf = ({ key }: Pick<BotKind, 'key'>): Variant => variants[key] ?? customOnly;
