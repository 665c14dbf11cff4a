import { $num } from '@/base/texts/numbers';
import type { Figure } from '@/bot/card/BotFace';
import { gain } from '@/bot/card/figureTexts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { readableGain } from './records/readableMoney';
import type { Round } from './records/rounds';
import { heldInRound } from './roundLadder';

/** What a bot holds since its signal has told it to. */
export interface OpenPosition extends Pick<Round, 'round' | 'base' | 'quote'> {
  /** Below 0 for what it owes. */
  amount: number;
  /** What one coin has cost; 0 where that isn't known. */
  average: number;
  /** In the quote coin, fees included. */
  gain: number;
  /** Those of a perpetual, as far as they are told. */
  leverage?: number;
  margin?: number;
  liquidation?: number;
}

/** A small gain keeps the decimals that tell it from nothing. */
export const gainOfPosition = ({ gain: amount, quote }: OpenPosition, title = ''): Figure => ({
  ...gain(title, amount, quote),
  value: readableGain($num, amount, quote),
});

/** The position that copied signals have opened, out of the latest round; nothing between two signals. */
export const copiedPosition = (
  { exchangeSCOrder: record, isRunning }: ExchangeOrder,
  latest: Round | undefined,
): OpenPosition | undefined => {
  if (!record || !isRunning || !latest || latest.isFinished) return undefined;
  const { round, base, quote, leverage } = latest;
  const about = { round, base, quote, gain: record.unRealizedProfit };
  const coin = record.coins.find((one) => one.base === base) ?? record.coins.find((one) => !one.isLeverage);
  if (record.market !== 'perpFutures') {
    const amount = coin?.currentBaseAmount ?? Number.NaN;
    // The investment of the bot says nothing of the price: a part of it may have been sold again, or never spent.
    return { ...about, amount, average: amount ? heldInRound(latest).average : 0 };
  }
  const amount = coin ? coin.qty_long + coin.qty_short : Number.NaN;
  const paid = coin ? SafeDecimal.sum(coin.amount_long, coin.amount_short, coin.amount_settle) : 0;
  return {
    ...about,
    amount,
    average: amount ? new SafeDecimal(paid).negated().div(amount).toNumber() : 0,
    leverage,
    margin: record.currentQuoteAmount,
    liquidation: coin?.maint_price || undefined,
  };
};
