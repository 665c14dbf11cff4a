import { $num, type WriteNumber } from '@/base/texts/numbers';
import { $st, type Translate } from '@/base/texts/translate';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { isFuturesCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { priceFormat } from '@/market/pair/priceFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Waiting {
  price: string;
  amount: number;
}

interface Cell {
  /** "Buy 1": the nearest to the market is the first. */
  index: string;
  price: string;
  quantity: string;
}
export interface OrderPair {
  buyInfo?: Cell;
  sellInfo?: Cell;
}

/** Whether its orders are of interest: one that is being closed takes them back. */
export const hasOrders = ({ state, exchangeGridV4FuturesOrder: grid }: ExchangeOrder) =>
  state === ExchangeOrderStatus.submitted || grid?.tpsl_close_pending === true;

/** Prices are written as all of their pair are; of one that nobody knows any more, with what its orders need. */
const cellsOf = (
  orders: readonly Waiting[],
  action: string,
  num: WriteNumber,
  pair: ExchangeSymbol | undefined,
): Cell[] => {
  const own = Math.max(0, ...orders.map(({ price }) => new SafeDecimal(price).decimalPlaces()));
  const { precision = own, ...format } = priceFormat(pair);
  return orders.map(({ price, amount }, i) => ({
    index: `${action} ${i + 1}`,
    price: num(price, { ...format, precision }),
    quantity: amount ? num(amount, { precision: 8 }) : '',
  }));
};

/**
 * What a grid has at the market, row by row: its purchases beside its sales, the nearest to the price first. A
 * coin-margined one trades at 1 ÷ the shown price, so that its sales are the user's purchases.
 */
export const getBuySellInfoData = (
  bot: ExchangeOrder,
  orders: readonly ExchangeOrder[],
  st: Translate = $st,
  num: WriteNumber = $num,
): OrderPair[] => {
  if (!hasOrders(bot)) return [];
  const isInverted = isFuturesCMModeByOrder(bot);
  const { mode, symbolForUI } = bot.exchangeGridV4FuturesOrder ?? {};
  const pair = symbolForUI ?? SymbolDataProvider.getSymbol(bot.base, bot.quote);
  // The nearest price, as that of the range is: a cut one can be a step below its end.
  const shown = (price: number) =>
    (isInverted && parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode)) || String(price);
  /** In the coin that the user knows as the traded one: the orders themselves count in dollars. */
  const sizeOf = ({ amount, price }: { amount: number; price: number }) =>
    isInverted ? new SafeDecimal(amount).times(price).toDecimalPlaces(8).toNumber() : amount;
  const sideOf = (wanted: 'buy' | 'sell', nearest: 1 | -1) =>
    orders
      .flatMap(({ exchangeCustomOrder: order }) =>
        order?.side === wanted ? [{ price: shown(order.price), amount: sizeOf(order) }] : [],
      )
      .toSorted((a, b) => nearest * new SafeDecimal(a.price).comparedTo(b.price));
  const buys = cellsOf(sideOf(isInverted ? 'sell' : 'buy', -1), st('grid_detail_buy_action'), num, pair);
  const sells = cellsOf(sideOf(isInverted ? 'buy' : 'sell', 1), st('grid_detail_sell_action'), num, pair);
  return Array.from({ length: Math.max(buys.length, sells.length) }, (_, i) => ({
    buyInfo: buys[i],
    sellInfo: sells[i],
  }));
};
