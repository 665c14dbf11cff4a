import { useState } from 'react';
import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { earnService, pageSize } from '@/earn/requests/olderService';
import { defineRecord, text } from '@/network/answer/fields';
import { named } from '@/network/named';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import type { Fields } from '@/network/request/ask';

// Spare: the servers know lotteries; no page offers them today.

export const LotteryInvestStatus = named('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED');
export const LotterySettleStatus = named('UNSETTLED', 'SETTLING', 'SETTLED', 'PAID');
export const LotteryType = { CALL: 'C', PUT: 'P', ALL: 'ALL' } as const;
export type LotteryType = (typeof LotteryType)[keyof typeof LotteryType];
/** Whether the user may trade at the outside exchange, as `getPermission` tells. */
export const LotteryDeribitPermissionStatus = named('ACCEPTED', 'REJECTED');
/** By which amount is bought. */
export const LotteryDeribitInvestType = named('QUOTE', 'BASE');
export type LotteryDeribitInvestType = keyof typeof LotteryDeribitInvestType;

export interface LotteryProduct extends Fields {
  product_id: string;
  lottery_type: LotteryType;
  expire_time: number;
  strike: string;
}

const { ask, send } = earnService('lottery');

/** Bets on a price at a day. */
export const LotteryApi = {
  getCoins: () => ask('coins/'),
  getProducts: (query: Fields) => ask('products/', query),
  getProductById: (query: Fields) => ask('product/', query),
  getProductPrizeRatio: (query: { base: string; best_ask_price: string; price: string; quantity: string }) =>
    ask('product/prizeratio/', query).pipe(map(defineRecord({ prize_ratio: text() }))),
  createLotteryOrder: (order: Fields, once?: string) => send('invest/', order, once),
  getLotteryOrderStatus: (order_id: string) => ask('invest/', { order_id }),
  getRunningLotteryOrders: (limit = pageSize, page_token?: string) =>
    ask('invest/records/', { limit, page_token }),
  collect: (order_id: string, once?: string) => send('invest/collect/', { order_id }, once),
  close: (order_id: string, once?: string) => send('invest/close/', { order_id }, once),
  getHistoryLotteryOrders: (limit = pageSize, page_token?: string) =>
    ask('invest/paids/', { limit, page_token }),
  getPermission: () => ask('deribit_application/'),
};

/** How many times its price a purchase can bring. What can't be asked about leaves the last answer. */
export const usePrizeRatio = (
  base: string,
  best_ask_price: string,
  price: string,
  quantity: string,
  investType: LotteryDeribitInvestType,
): [ratio: string] => {
  const isSome = Boolean(Number(quantity));
  const { data } = useQuery({
    key: ['lotteryPrizeRatio', base, best_ask_price, price, quantity],
    ask: () => LotteryApi.getProductPrizeRatio({ base, best_ask_price, price, quantity }),
    enabled: useIsLogin() && isSome && investType === LotteryDeribitInvestType.QUOTE,
    keepLast: true,
  });
  return [data?.prize_ratio ?? '--'];
};

/** The products of a type, the next to expire first; of one time, calls fall by their strike and puts rise. */
export const orderProducts = <
  Product extends Pick<LotteryProduct, 'lottery_type' | 'expire_time' | 'strike'>,
>(
  products: readonly Product[],
  type: LotteryType,
): Product[] => {
  const way = type === LotteryType.CALL ? -1 : 1;
  return products
    .filter(({ lottery_type }) => lottery_type === type)
    .toSorted(
      (a, b) =>
        a.expire_time - b.expire_time ||
        way * new SafeDecimal(a.strike).comparedTo(new SafeDecimal(b.strike)),
    );
};

/** The choice of a product: the first one until the user has chosen. */
export const useSelectProduct = (products: readonly LotteryProduct[], type: LotteryType) => {
  const [chosen, select] = useState<string>();
  const offered = orderProducts(products, type);
  return { offered, selected: offered.find(({ product_id }) => product_id === chosen) ?? offered[0], select };
};
