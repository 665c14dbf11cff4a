import { $st } from '@/base/texts/translate';
import { isClosing } from '@/bot/card/botState';
import { PairedInfoTag, type TradePair } from '@/bot/detail/records/tradePairs';
import type { Trade } from '@/bot/detail/records/trades';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

// A grid earns by pairs of trades: it buys at one price and sells at the next higher one. While only one of them has taken place,
// the list of pairs shows a text in place of the other.

/**
 * Coin-margined grids trade the inverted pair: their purchases are sales to the user. The trades and the `trend` in their records are
 * those of the traded pair.
 */
export const isInverted = (bot: ExchangeOrder) =>
  bot.exchangeGridV4FuturesOrder?.mode === GridFuturesMode.coin_m;

/**
 * Whether a running bot no longer holds what a trade has bought, or the position that it has opened. For example, a grid has bought
 * 1 ETH, but then the user has changed its price range, for which it has sold all coins.
 */
const isClosedAgain = (bot: ExchangeOrder, opening: Trade): boolean => {
  // The end of the bot has cancelled the missing trade, which has a text of its own.
  if (!bot.isRunning) return false;
  const futures = bot.exchangeGridV4FuturesOrder;
  const heldAmount = futures ? Math.abs(futures.position) : Number(gridOf(bot)?.baseAmount);
  // After a purchase of 1 ETH, the bot holds at least 0.999 ETH, as fees are deducted, or nothing if the coins were sold. Half of
  // the amount distinguishes the two.
  return heldAmount < Number(opening.amount) / 2;
};

/** Whether the missing trade of a pair will never follow. */
const staysIncomplete = (bot: ExchangeOrder, { buy, sell }: TradePair): boolean => {
  const futures = bot.exchangeGridV4FuturesOrder;
  if (!futures) {
    // A spot grid that has sold coins still waits to buy them again.
    if (!buy) return false;
    return isClosedAgain(bot, buy);
  }
  // Purchases and sales of a neutral grid offset each other, so its position doesn't say whether one of them is still open.
  if (futures.trend === 'no_trend') return false;
  // The pairs of a futures grid start with the trade that opens a position. Without it, the other one has reduced the grid's initial
  // position, so nothing is left to close.
  const opening = futures.trend === 'short' ? sell : buy;
  if (!opening) return true;
  return isClosedAgain(bot, opening);
};

/** Text in place of a pair's missing trade: it is still to come, or was cancelled with the bot. "--" if none belongs there. */
export const getTobeSoldText = (bot: ExchangeOrder, pair: TradePair): string => {
  const { buy, sell, tag } = pair;
  if (tag === PairedInfoTag.INIT_SELL || tag === PairedInfoTag.BALANCE_ORDER) return '--';
  const isUnpaired = Boolean(buy) !== Boolean(sell);
  if (!isUnpaired) return '--';
  if (staysIncomplete(bot, pair)) return '--';
  const isSaleMissing = Boolean(buy);
  const isSale = isInverted(bot) ? !isSaleMissing : isSaleMissing;
  if (bot.isRunning && !isClosing(bot))
    return $st(isSale ? 'grid_transaction_to_be_sold' : 'grid_transaction_to_be_bought');
  return $st(isSale ? 'grid_transaction_cancel' : 'grid_transaction_cancel_buy');
};
