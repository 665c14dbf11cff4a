import { $st } from '@/base/texts/translate';
import type { ChangeTools } from '@/change/change';
import { createFollowUp } from '@/change/recovery/followUps';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { hasEndedUnfilled } from '@/spot/orders/orderRequests';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { OrderNotFilledError } from '@/wallet/conversion/findTrade';
import { amountOn, type PairMap, pairToSellOn } from './coinsToSell';
import { saleFollowUp } from './saleFollowUp';
import {
  isCompletelyFilled,
  receivedFrom,
  type SaleStep,
  sellAtMarket,
  type Sold,
  soldBy,
  toStoredPair,
} from './saleOrders';

/** Error codes of `MoveUSSellCoin`. */
const errorCodes = {
  noMarket: -1,
  /** The first of two orders was accepted, but can't be loaded. `reportSales` recognizes this code. */
  orderNotFound: -2,
  /** The coin that the first order brought has no USDT pair. It stays in the account. */
  noUsdtPair: -3,
  /** The first order brought too little for a second one, or an unknown amount. */
  nothingToSell: -4,
} as const;

/**
 * Sells a coin for another one first, such as ETH, and then that for USDT. Returns how much was sold. If the app is closed between
 * the two orders, `saleFollowUp` offers the second one at the next start.
 */
const sellThroughOtherCoin = async (
  first: SaleStep,
  pairs: PairMap,
  send: ChangeTools['send'],
): Promise<Sold> => {
  const { coin, pair } = first;
  const symbol = `${pair.quote}/USDT`;
  const usdtPair = pairs.get(symbol);
  const firstFollowUp =
    usdtPair && createFollowUp(saleFollowUp, { ...first, nextPair: toStoredPair(usdtPair) });
  const { orderId } = await sellAtMarket(first, send, firstFollowUp);
  const firstOrder = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!firstOrder) throw { code: errorCodes.orderNotFound, message: 'order not found' };
  if (hasEndedUnfilled(firstOrder)) throw new OrderNotFilledError();
  if (!usdtPair) throw { code: errorCodes.noUsdtPair, message: `not found changed symbol: ${symbol}` };
  const received = amountOn(usdtPair, receivedFrom(firstOrder).toFixed());
  const canSellReceived = Number(received) > 0;
  if (!canSellReceived)
    throw {
      code: errorCodes.nothingToSell,
      message: `not found filled_value: ${JSON.stringify(firstOrder.exchangeCustomOrder)}`,
    };
  const isFirstPartial = !isCompletelyFilled(firstOrder, first.amount);
  const second = { coin, pair: toStoredPair(usdtPair), amount: received, isFirstPartial };
  // `replacedFollowUp`: once the second order is accepted, the follow-up of the first one is no longer needed.
  const secondFollowUp = createFollowUp(saleFollowUp, second, { replacedFollowUp: firstFollowUp });
  const trade = await sellAtMarket(second, send, secondFollowUp);
  const sold = await soldBy(second, trade.orderId);
  // Only the first order was filled.
  if (sold === 'not') throw new OrderNotFilledError();
  return isFirstPartial ? 'part' : sold;
};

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
  if (!pair) throw { code: errorCodes.noMarket, message: `${coin} not support trade` };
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
  const first = { coin, pair: toStoredPair(pair), amount: quantity };
  if (pair.quote !== 'USDT') return sellThroughOtherCoin(first, pairs, send);
  const { orderId } = await sellAtMarket(first, send);
  return soldBy(first, orderId);
};
