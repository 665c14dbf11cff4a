import { $num, type FormatNum } from '@/base/texts/numbers';
import { $st, type Translate } from '@/base/texts/translate';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { isFuturesCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { priceFormat } from '@/market/pair/priceFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { SpotOrder } from '@/spot/orders/SpotOrder';

// Coin-margined grids trade dollars for a coin: at a price of 50,000 dollars, they trade one dollar at 1 ÷ 50,000 bitcoin. Users
// see the price and the quantity of the bitcoin instead, so a sale of dollars is displayed as a purchase.

/** An open order with its displayed values. */
interface OpenOrder {
  price: string;
  amount: number;
}

interface Cell {
  /** Such as "Buy 1". Numbers start with the order nearest to the price. */
  index: string;
  price: string;
  quantity: string;
}
export interface OrderPair {
  buyInfo?: Cell;
  sellInfo?: Cell;
}

/**
 * Whether a bot has open orders. `submitted` means that it is running. Closing bots have cancelled their orders, unless a
 * triggered stop still waits for its limit price.
 */
export const hasOrders = ({ state, exchangeGridV4FuturesOrder: grid }: ExchangeOrder) =>
  state === ExchangeOrderStatus.submitted || grid?.tpsl_close_pending === true;

/** Uses the precision of the pair, or as many decimals as the orders need if the pair is delisted. */
const cellsOf = (
  orders: readonly OpenOrder[],
  action: string,
  num: FormatNum,
  pair: ExchangeSymbol | undefined,
): Cell[] => {
  const neededDecimals = Math.max(0, ...orders.map(({ price }) => new SafeDecimal(price).decimalPlaces()));
  const { precision = neededDecimals, ...format } = priceFormat(pair);
  return orders.map(({ price, amount }, i) => ({
    index: `${action} ${i + 1}`,
    price: num(price, { ...format, precision }),
    quantity: amount ? num(amount, { precision: 8 }) : '',
  }));
};

/**
 * Open orders of a grid in rows of a purchase and a sale, those nearest to the price first.
 */
export const getBuySellInfoData = (
  bot: ExchangeOrder,
  orders: readonly SpotOrder[],
  st: Translate = $st,
  num: FormatNum = $num,
): OrderPair[] => {
  if (!hasOrders(bot)) return [];
  const isInverted = isFuturesCMModeByOrder(bot);
  const { mode, symbolForUI } = bot.exchangeGridV4FuturesOrder ?? {};
  const pair = symbolForUI ?? SymbolDataProvider.getSymbol(bot.base, bot.quote);
  const toDisplayPrice = (price: number) => {
    // Rounded in the same way as the displayed range of the grid: otherwise an order could appear outside of it.
    const invertedPrice = isInverted && parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
    return invertedPrice || String(price);
  };
  /** Quantity of the displayed coin. For coin-margined grids, `amount` is in dollars, and `price` that of a dollar. */
  const sizeOf = ({ amount, price }: { amount: number; price: number }) =>
    isInverted ? new SafeDecimal(amount).times(price).toDecimalPlaces(8).toNumber() : amount;
  /** `sortDirection`: 1 for the lowest price first, -1 for the highest. */
  const ordersOn = (tradedSide: 'buy' | 'sell', sortDirection: 1 | -1) =>
    orders
      .flatMap(({ exchangeCustomOrder: order }) =>
        order.side === tradedSide ? [{ price: toDisplayPrice(order.price), amount: sizeOf(order) }] : [],
      )
      .toSorted((a, b) => sortDirection * new SafeDecimal(a.price).comparedTo(b.price));
  const buys = cellsOf(ordersOn(isInverted ? 'sell' : 'buy', -1), st('grid_detail_buy_action'), num, pair);
  const sells = cellsOf(ordersOn(isInverted ? 'buy' : 'sell', 1), st('grid_detail_sell_action'), num, pair);
  return Array.from({ length: Math.max(buys.length, sells.length) }, (_, i) => ({
    buyInfo: buys[i],
    sellInfo: sells[i],
  }));
};
