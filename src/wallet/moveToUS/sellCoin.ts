import { firstValueFrom, map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { reportOutcome } from '@/change/reportOutcome';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { hasEndedUnfilled, querySalesSince } from '@/spot/orders/orderRequests';
import { placeSpotOrder } from '@/spot/orders/placeSpotOrder';
import { feeIn, type SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { findTrade, OrderNotFilledError, type Trade } from '@/wallet/swap/findTrade';
import { amountOn, type PairMap, pairToSellOn } from './coinsToSell';

/** Locked while several coins are being sold one after another. Each coin has its own lock, too: `coinLockKey`. */
export const saleLockKey = 'move';
export const coinLockKey = (coin: string) => `${saleLockKey}/${coin}`;

interface Pair {
  base: string;
  quote: string;
  /** Decimals of its amounts. */
  amount?: number;
}

const plainPair = ({ base, quote, amount }: Pair): Pair => ({ base, quote, amount });

/** One of the two orders that sell a coin for USDT through another coin. It is stored on the device. */
interface SaleStep {
  /** The coin that the user chose to sell. */
  coin: string;
  pair: Pair;
  amount: string;
  /** Pair on which the received coins are sold next. Undefined for the second order. */
  nextPair?: Pair;
  /** The first order sold only a part of the coin. */
  isFirstPartial?: boolean;
}

const orderOf = ({ pair: { base, quote }, amount }: Pick<SaleStep, 'pair' | 'amount'>) =>
  ({ base, quote, side: 'sell', type: ExchangeOrderType.market, amount }) as const;

const sellAtMarket = async (
  step: Pick<SaleStep, 'pair' | 'amount'>,
  send: ChangeTools['send'],
  followUp?: FollowUp,
) => {
  const order = orderOf(step);
  const trade = await send<Trade>(
    (requestId) =>
      placeSpotOrder({ marketParam: order }, requestId).pipe(map(({ orderId }) => ({ orderId }))),
    (sent) => findTrade(sent, order),
    { createsRecord: true, followUp },
  );
  if (trade.isUntraded) throw new OrderNotFilledError();
  return trade;
};

/** How much of a coin was sold for USDT. 'unknown' if the order can't be loaded. */
export type Sold = 'all' | 'part' | 'not' | 'unknown';

const isWhole = ({ exchangeCustomOrder: { filled_amount } }: SpotOrder, amount: string) =>
  new SafeDecimal(filled_amount).greaterThanOrEqualTo(amount);

/** Reads what an order has sold: if the order book is thin, a market order ends partially filled or unfilled. */
const soldBy = async (
  { pair, amount }: Pick<SaleStep, 'pair' | 'amount'>,
  orderId: string,
): Promise<Sold> => {
  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!order) return 'unknown';
  if (hasEndedUnfilled(order)) return 'not';
  return isWhole(order, amount) ? 'all' : 'part';
};

/** Text about the sale of a coin, of whose last order `sold` is the result. */
const soldText = ({ coin, pair, isFirstPartial }: SaleStep, sold: Sold): string => {
  const isCoinLeft = sold === 'all' && isFirstPartial === true;
  const coins = SymbolDataProvider.getCoinDisplay(isCoinLeft ? coin : pair.base);
  return {
    all: $st('move_sold'),
    part: $st('move_sold_part', { coins }),
    not: $st('move_sold_not', { coins }),
    unknown: $st('move_sold_unknown', { coins }),
  }[isCoinLeft ? 'part' : sold];
};

/** Amount of the quote coin that a sale has brought. */
const receivedFrom = ({ quote, exchangeCustomOrder: sold }: SpotOrder) =>
  // An unknown fee counts as 0: the exchange rejects to sell more than the balance.
  new SafeDecimal(sold.filled_value).minus(toNumberOrZero(feeIn(quote, sold)));

/** Received coins that the user has neither sold nor put on sale since. The rest of the balance isn't part of the sale. */
const loadUnsold = (sale: SpotOrder, pair: Pair): Observable<string> =>
  querySalesSince(pair, sale.timestamp).pipe(
    map((sales) => {
      const soldSince = sales.map(({ isRunning, exchangeCustomOrder: order }) =>
        isRunning ? order.amount : order.filled_amount,
      );
      return amountOn(
        pair,
        receivedFrom(sale)
          .minus(SafeDecimal.sum(0, ...soldSince))
          .toFixed(),
      );
    }),
  );

/**
 * Asks whether to sell the received coins, after the app was closed between the two orders. `carriesOut`: the stored follow-up
 * that this completes. Returns `false` if the app must ask again.
 */
const sellReceived = async (
  { coin, amount: firstAmount, nextPair: pair }: SaleStep & { nextPair: Pair },
  sale: SpotOrder,
  carriesOut: FollowUp,
): Promise<boolean> => {
  const amount = await firstValueFrom(loadUnsold(sale, pair));
  if (!(Number(amount) > 0)) return true;
  const step: SaleStep = { coin, pair, amount, isFirstPartial: !isWhole(sale, firstAmount) };
  const followUp = createFollowUp(saleFollowUp, step, { carriesOut });
  const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
  const outcome = await change({
    lockKey: coinLockKey(coin),
    kind: 'wallet.sell/received',
    choice: step,
    precondition: expectUnchanged({ displayed: amount, load: () => loadUnsold(sale, pair) }),
    steps: async (choice, { askUser, check, send }) => {
      await askUser(
        confirmDelayedOrder({
          pair: { ...pair, baseDisplay },
          side: 'SELL',
          amount,
          text: $st('move_sell_rest', {
            coin: SymbolDataProvider.getCoinDisplay(coin),
            other: baseDisplay,
          }),
        }),
      );
      await check(() =>
        checkSlippageWithWarning({
          pair,
          side: 'SELL',
          quantity: amount,
          quantityType: 'base',
          tradeType: 'spot',
        }),
      );
      const { orderId } = await sellAtMarket(choice, send, followUp);
      return soldBy(choice, orderId);
    },
    onOutcome: (result) =>
      reportOutcome(soldText(step, result.status === 'accepted' ? result.reply : 'unknown'))(result),
  });
  RefreshBalancesFull();
  void queries.refresh(['spotOrders']);
  // After a rejection, the app asks again at its next start.
  return outcome.status === 'accepted';
};

const loadSale = async ({ pair }: SaleStep, orderId: string): Promise<SpotOrder> => {
  const sale = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!sale) throw new Error('The order is not filled yet');
  return sale;
};

/** Runs if an order of a sale was found after a lost response, or the app was closed before the coins were sold for USDT. */
export const saleFollowUp = defineFollowUp({
  kind: 'wallet.sell',
  find: (step: SaleStep, sent) => findTrade(sent, orderOf(step)),
  nameOf: ({ pair, amount }) => {
    const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
    const quoteDisplay = SymbolDataProvider.getCoinDisplay(pair.quote);
    return orderNameOf({ symbol: { baseDisplay, quoteDisplay }, side: 'SELL', amount });
  },
  remaining: async (step, { reply }) => {
    if (!step.nextPair) return 'nothing';
    const sale = await loadSale(step, reply.orderId);
    return Number(await firstValueFrom(loadUnsold(sale, step.nextPair))) > 0 ? 'risky' : 'nothing';
  },
  stateOf: async (step, { orderId }, isDue) =>
    isDue && step.nextPair
      ? $st('move_sell_rest', {
          coin: SymbolDataProvider.getCoinDisplay(step.coin),
          other: SymbolDataProvider.getCoinDisplay(step.nextPair.base),
        })
      : soldText(step, await soldBy(step, orderId)),
  run: async ({ nextPair, ...step }, { reply, followUp }) =>
    !nextPair || sellReceived({ ...step, nextPair }, await loadSale(step, reply.orderId), followUp),
});

/**
 * Sells a coin for USDT, for users who move to the edition for the United States. Without a USDT pair, sells it for another coin
 * first, and then sells that. Returns how much was sold.
 */
export const MoveUSSellCoin = async (
  { coin, amount }: { coin: string; amount: string },
  pairs: PairMap,
  { check, send }: ChangeTools,
): Promise<Sold> => {
  const pair = pairToSellOn(coin, pairs);
  if (!pair) throw { code: -1, message: `${coin} not support trade` };
  const quantity = amountOn(pair, amount);
  await check(() =>
    checkSlippageWithWarning({
      title: $st('move_slippage', { coin: SymbolDataProvider.getCoinDisplay(coin) }),
      pair: { base: pair.base, quote: pair.quote },
      side: 'SELL',
      quantity,
      quantityType: 'base',
      tradeType: 'spot',
    }),
  );
  const first = { coin, pair: plainPair(pair), amount: quantity };
  if (pair.quote === 'USDT') return soldBy(first, (await sellAtMarket(first, send)).orderId);

  const symbol = `${pair.quote}/USDT`;
  const usdtPair = pairs.get(symbol);
  const firstFollowUp = usdtPair && createFollowUp(saleFollowUp, { ...first, nextPair: plainPair(usdtPair) });
  const { orderId } = await sellAtMarket(first, send, firstFollowUp);
  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!order) throw { code: -2, message: 'order not found' };
  if (hasEndedUnfilled(order)) throw new OrderNotFilledError();
  // The received coins stay in the account, such as ETH.
  if (!usdtPair) throw { code: -3, message: `not found changed symbol: ${symbol}` };
  const rest = amountOn(usdtPair, receivedFrom(order).toFixed());
  if (!(Number(rest) > 0))
    throw { code: -4, message: `not found filled_value: ${JSON.stringify(order.exchangeCustomOrder)}` };
  const isFirstPartial = !isWhole(order, quantity);
  const second = { coin, pair: plainPair(usdtPair), amount: rest, isFirstPartial };
  const secondFollowUp = createFollowUp(saleFollowUp, second, { carriesOut: firstFollowUp });
  const trade = await sellAtMarket(second, send, secondFollowUp);
  const sold = await soldBy(second, trade.orderId);
  // Only the first order was filled.
  if (sold === 'not') throw new OrderNotFilledError();
  return isFirstPartial ? 'part' : sold;
};
