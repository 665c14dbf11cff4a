import { $num } from '@/base/texts/numbers';
import type { Figure } from '@/bot/card/BotPresentation';
import { profitFigure } from '@/bot/card/figureTexts';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { isFuturesCopy, type SmartCopyOrder } from '@/bot/read/portfolioRecord';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { readableProfit } from './records/readableAmounts';
import { currentRoundProfit, type Round } from './records/rounds';
import { positionOfRound } from './roundLadder';

// Some bots follow the signals of an expert: a signal opens a position in a coin, and a later one closes it. Here, such a bot is
// called a copy, and the time from opening to closing a round.

/** Position that a copy has opened after a signal. */
export interface OpenPosition extends Pick<Round, 'round' | 'base' | 'quote'> {
  /** Negative for short positions. */
  amount: number;
  /** Average price; 0 if unknown. */
  average: number;
  /** Unrealized profit in the quote coin, after fees. */
  profit: number;
  /** Only set for perpetuals, like the fields below. */
  leverage?: number;
  /** In the quote coin. */
  margin?: number;
  /** Liquidation price. Undefined if there is none. */
  liquidation?: number;
}

/** Small profits are shown with more decimals. */
export const positionProfitOf = ({ profit: amount, quote }: OpenPosition, title = ''): Figure => ({
  ...profitFigure(title, amount, quote),
  value: readableProfit($num, amount, quote),
});

type Copy = Pick<SmartCopyOrder, 'coins' | 'market' | 'trade_type'>;

/** Open position in one of the coins of a copy. Negative for shorts, like `qty_short`. */
const amountIn = (copy: Copy, { qty_long, qty_short, currentBaseAmount }: Copy['coins'][number]): number =>
  isFuturesCopy(copy) ? qty_long + qty_short : currentBaseAmount;

/**
 * Coins in which a copy has an open position, but whose latest round isn't among the loaded `rounds`, so that more have to be
 * loaded. A position of unknown amount (`NaN`) counts as open.
 */
export const coinsWithoutRound = (copy: Copy, rounds: readonly Pick<Round, 'base'>[]): string[] =>
  copy.coins
    .filter((coin) => amountIn(copy, coin) !== 0 && !rounds.some(({ base }) => base === coin.base))
    .map(({ base }) => base);

/** Position of copied signals, derived from the latest round. Undefined between two signals. `price`: latest price of its coin. */
export const copiedPosition = (
  { exchangeSCOrder: record, isRunning }: BotOf<'smart_copy'>,
  latest: Round | undefined,
  price?: Numeric,
): OpenPosition | undefined => {
  if (!isRunning || !latest || latest.isFinished) return undefined;
  const { round, base, quote, leverage } = latest;
  const coin =
    // Leveraged tokens (`isLeverage`) only count if the signal trades them.
    record.coins.find((entry) => entry.base === base) ?? record.coins.find((entry) => !entry.isLeverage);
  const isFutures = isFuturesCopy(record);
  const amount = coin ? amountIn(record, coin) : Number.NaN;
  const hasOtherPositions = record.coins.some(
    (entry) => entry !== coin && Math.abs(amountIn(record, entry)) > 0,
  );
  // The record only has the total profit of all open positions.
  const profit = hasOtherPositions ? currentRoundProfit(latest, price).toNumber() : record.unRealizedProfit;
  const commonFields = { round, base, quote, profit, amount };
  if (!isFutures)
    // The investment isn't the cost of the position: a part may be unspent, or sold again.
    return { ...commonFields, average: amount ? positionOfRound(latest).average : 0 };
  // Purchases have negative amounts.
  const cashFlow = coin ? SafeDecimal.sum(coin.amount_long, coin.amount_short, coin.amount_settle) : 0;
  return {
    ...commonFields,
    average: amount ? new SafeDecimal(cashFlow).negated().div(amount).toNumber() : 0,
    leverage,
    margin: record.currentQuoteAmount,
    liquidation: coin?.maint_price || undefined,
  };
};
