// Spare: the servers support lotteries, but no page offers them. A lottery is a call or put option with a
// strike price and an expiry. Users need a permission for the external exchange to buy one.

import { useState } from 'react';
import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { earnService, pageSize } from '@/earn/requests/olderService';
import { defineRecord, text } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import type { Fields } from '@/network/request/requests';
import { stringEnum } from '@/network/stringEnum';

export const LotteryInvestStatus = stringEnum('SUBMITTED', 'CONFIRMED', 'FILLED', 'CANCELLED', 'REJECTED');
export const LotterySettleStatus = stringEnum('UNSETTLED', 'SETTLING', 'SETTLED', 'PAID');
/** `orderProducts` compares types exactly, so it returns no calls or puts for `ALL`. */
export const LotteryType = { CALL: 'C', PUT: 'P', ALL: 'ALL' } as const;
export type LotteryType = (typeof LotteryType)[keyof typeof LotteryType];
/** Result of `getPermission`. */
export const LotteryDeribitPermissionStatus = stringEnum('ACCEPTED', 'REJECTED');
/** Whether the amount of a purchase is in the quote or the base currency. */
export const LotteryDeribitInvestType = stringEnum('QUOTE', 'BASE');
export type LotteryDeribitInvestType = keyof typeof LotteryDeribitInvestType;

export interface LotteryProduct extends Fields {
  product_id: string;
  lottery_type: LotteryType;
  expire_time: number;
  strike: string;
}

const { ask: queryLottery, send: sendLotteryChange } = earnService('lottery');

export const LotteryApi = {
  getCoins: () => queryLottery('coins/'),
  getProducts: (query: Fields) => queryLottery('products/', query),
  getProductById: (query: Fields) => queryLottery('product/', query),
  getProductPrizeRatio: (query: { base: string; best_ask_price: string; price: string; quantity: string }) =>
    queryLottery('product/prizeratio/', query).pipe(map(defineRecord({ prize_ratio: text() }))),
  createLotteryOrder: (order: Fields, requestId?: string) => sendLotteryChange('invest/', order, requestId),
  getLotteryOrderStatus: (order_id: string) => queryLottery('invest/', { order_id }),
  getRunningLotteryOrders: (limit = pageSize, page_token?: string) =>
    queryLottery('invest/records/', { limit, page_token }),
  collect: (order_id: string, requestId?: string) =>
    sendLotteryChange('invest/collect/', { order_id }, requestId),
  close: (order_id: string, requestId?: string) =>
    sendLotteryChange('invest/close/', { order_id }, requestId),
  getHistoryLotteryOrders: (limit = pageSize, page_token?: string) =>
    queryLottery('invest/paids/', { limit, page_token }),
  getPermission: () => queryLottery('deribit_application/'),
};

/**
 * Maximum payout as a multiple of the price, or "--" while unknown. Requested only for amounts in the quote currency. Keeps the
 * last response while a new one is loading, or after an error.
 */
export const usePrizeRatio = (
  base: string,
  best_ask_price: string,
  price: string,
  quantity: string,
  investType: LotteryDeribitInvestType,
): [ratio: string] => {
  const hasQuantity = Boolean(Number(quantity));
  const { data } = useQuery({
    key: ['lotteryPrizeRatio', base, best_ask_price, price, quantity],
    queryFn: () => LotteryApi.getProductPrizeRatio({ base, best_ask_price, price, quantity }),
    enabled: useIsLogin() && hasQuantity && investType === LotteryDeribitInvestType.QUOTE,
    keepPreviousData: true,
  });
  return [data?.prize_ratio ?? '--'];
};

/** Products of a type, soonest expiry first. With the same expiry, calls are sorted by descending strike, puts by ascending. */
export const orderProducts = <
  Product extends Pick<LotteryProduct, 'lottery_type' | 'expire_time' | 'strike'>,
>(
  products: readonly Product[],
  type: LotteryType,
): Product[] => {
  const direction = type === LotteryType.CALL ? -1 : 1;
  return products
    .filter(({ lottery_type }) => lottery_type === type)
    .toSorted(
      (a, b) =>
        a.expire_time - b.expire_time ||
        direction * new SafeDecimal(a.strike).comparedTo(new SafeDecimal(b.strike)),
    );
};

/** The selected product. Default: the first one. */
export const useSelectProduct = (products: readonly LotteryProduct[], type: LotteryType) => {
  const [selectedId, select] = useState<string>();
  const offered = orderProducts(products, type);
  return {
    offered,
    selected: offered.find(({ product_id }) => product_id === selectedId) ?? offered[0],
    select,
  };
};
