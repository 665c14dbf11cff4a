/*
 * Asks the prediction host for markets and single orders, and turns the raw answers into typed
 * records. The API object only builds requests; the questions below add a cache key to each and
 * pass the answer through a reader.
 */
import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import {
  type Data,
  defineRecord,
  figure,
  list,
  optionalAmount,
  recordsOf,
  text,
} from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';
import { TPredictOnChain } from './TPredictOnChain';

/** Anybody may ask, so nobody is told who does. */
const open = { authType: AuthType.None };

export const PredictOnChainAPI = {
  // The host is looked up with each call, not once when the module loads.
  getPredictMarkets: () => question<Data>(`${hosts().predictHost}/markets_noauth`, {}, open),
  getOrder: (order_id: string) => question<Data>(`${hosts().predictHost}/order`, { order_id }, open),
};

const readMarket = defineRecord({
  conditionAlias: text(),
  title: text(),
  endTime: optionalAmount(),
  url: text(),
  tokens: list(
    defineRecord({
      tokenAlias: text(),
      outcome: text(),
      /** What is paid for one: it is worth 1 USDT if it comes true. */
      price: figure(),
    }),
  ),
});
export type PredictMarket = ReturnType<typeof readMarket>;

const statuses = Object.values(TPredictOnChain.OrderStatus);
/**
 * A status that isn't among the known ones is read as undefined, so users of an order must handle
 * that case.
 */
const readOrder = defineRecord({
  tokenAlias: text(),
  status: { read: (value) => statuses.find((status) => status === value) },
  amount: figure(),
  shares: figure(),
  price: figure(),
  profit: figure(),
  createTime: optionalAmount(),
});

export const predictMarkets: Question<PredictMarket[]> = {
  key: ['prediction', 'markets'],
  // The markets are nested under `list`, whereas an order is read from the answer itself.
  ask: () => PredictOnChainAPI.getPredictMarkets().pipe(map((data) => recordsOf(data.list).map(readMarket))),
};

/**
 * The id is part of the key, so that each order has its own cache entry.
 */
export const predictOrder = (id: string): Question<ReturnType<typeof readOrder>> => ({
  key: ['prediction', 'order', id],
  ask: () => PredictOnChainAPI.getOrder(id).pipe(map(readOrder)),
});
