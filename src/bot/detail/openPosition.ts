import { $num } from '@/base/texts/numbers';
import type { Figure } from '@/bot/card/BotPresentation';
import { profitFigure } from '@/bot/card/figureTexts';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { isFuturesCopy } from '@/bot/read/portfolioRecord';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { readableProfit } from './records/readableAmounts';
import type { Round } from './records/rounds';
import { positionOfRound } from './roundLadder';

/** Position opened by a signal. */
export interface OpenPosition extends Pick<Round, 'round' | 'base' | 'quote'> {
  /** Negative for short positions. */
  amount: number;
  /** Average price; 0 if unknown. */
  average: number;
  /** Unrealized profit in the quote coin, after fees. */
  gain: number;
  /** Only set for perpetuals, like the fields below. */
  leverage?: number;
  /** In the quote coin. */
  margin?: number;
  /** Liquidation price. Undefined if there is none. */
  liquidation?: number;
}

/** Small profits are shown with more decimals. */
export const positionProfitOf = ({ gain: amount, quote }: OpenPosition, title = ''): Figure => ({
  ...profitFigure(title, amount, quote),
  value: readableProfit($num, amount, quote),
});

/** Position of copied signals, derived from the latest round. Undefined between two signals. */
export const copiedPosition = (
  { exchangeSCOrder: record, isRunning }: BotOf<'smart_copy'>,
  latest: Round | undefined,
): OpenPosition | undefined => {
  if (!isRunning || !latest || latest.isFinished) return undefined;
  const { round, base, quote, leverage } = latest;
  const commonFields = { round, base, quote, gain: record.unRealizedProfit };
  const coin =
    // Leveraged tokens (`isLeverage`) only count if the signal trades them.
    record.coins.find((entry) => entry.base === base) ?? record.coins.find((entry) => !entry.isLeverage);
  if (!isFuturesCopy(record)) {
    const amount = coin?.currentBaseAmount ?? Number.NaN;
    // The investment isn't the cost of the position: a part may be unspent, or sold again.
    return { ...commonFields, amount, average: amount ? positionOfRound(latest).average : 0 };
  }
  const amount = coin ? coin.qty_long + coin.qty_short : Number.NaN;
  // Purchases have negative amounts.
  const cashFlow = coin ? SafeDecimal.sum(coin.amount_long, coin.amount_short, coin.amount_settle) : 0;
  return {
    ...commonFields,
    amount,
    average: amount ? new SafeDecimal(cashFlow).negated().div(amount).toNumber() : 0,
    leverage,
    margin: record.currentQuoteAmount,
    liquidation: coin?.maint_price || undefined,
  };
};
