import { $st } from '@/base/texts/translate';
import { isClosing } from '@/bot/card/botState';
import { PairedInfoTag, type TradePair } from '@/bot/detail/records/tradePairs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';

// A grid earns by pairs of trades: it buys at one price and sells at the next higher one. While only one of them has taken place,
// the list of pairs shows a text in place of the other.

/** Coin-margined grids trade the inverted pair: their purchases are sales to the user. */
export const isInverted = (bot: ExchangeOrder) =>
  bot.exchangeGridV4FuturesOrder?.mode === GridFuturesMode.coin_m;

/**
 * Whether the coins of a single trade are gone already, so that the second trade will never follow. For example, a grid sells coins
 * when the user changes its price range. Always false for neutral grids (`no_trend`): their purchases and sales offset each other,
 * so it can't be determined.
 */
const wasClosedWithoutOrder = (bot: ExchangeOrder, { buy, sell }: TradePair): boolean => {
  const futures = bot.exchangeGridV4FuturesOrder;
  if (futures?.trend === 'no_trend') return false;
  const opening = futures?.trend === 'short' ? sell : buy;
  // A trade against the direction has reduced the position.
  if (futures && !opening) return true;
  if (!bot.isRunning) return false;
  const openAmount = futures ? Math.abs(futures.position) : Number(gridOf(bot)?.baseAmount);
  // Half of the amount is enough, as fees can have reduced the coins a little.
  return openAmount < Number(opening?.amount) / 2;
};

/** Text in place of a pair's missing trade: it is still to come, or was cancelled with the bot. "--" if none belongs there. */
export const getTobeSoldText = (bot: ExchangeOrder, pair: TradePair): string => {
  const { buy, sell, tag } = pair;
  if (tag === PairedInfoTag.INIT_SELL || tag === PairedInfoTag.BALANCE_ORDER) return '--';
  const isUnpaired = Boolean(buy) !== Boolean(sell);
  if (!isUnpaired) return '--';
  if (wasClosedWithoutOrder(bot, pair)) return '--';
  const isSaleMissing = Boolean(buy);
  const isSale = isInverted(bot) ? !isSaleMissing : isSaleMissing;
  if (bot.isRunning && !isClosing(bot))
    return $st(isSale ? 'grid_transaction_to_be_sold' : 'grid_transaction_to_be_bought');
  return $st(isSale ? 'grid_transaction_cancel' : 'grid_transaction_cancel_buy');
};
