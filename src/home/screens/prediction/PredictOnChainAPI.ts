import { map } from 'rxjs';
import {
  defineRecord,
  knownEnumValue,
  list,
  numberOrNaN,
  requireList,
  text,
  time,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { TPredictOnChain } from './TPredictOnChain';

/** These requests are public, so they are sent without a token. */
const withoutAuth = { authType: AuthType.None };

export const PredictOnChainAPI = {
  getPredictMarkets: () => sendQuery(`${hosts().predictHost}/markets_noauth`, {}, withoutAuth),
  getOrder: (order_id: string) => sendQuery(`${hosts().predictHost}/order`, { order_id }, withoutAuth),
};

const readMarket = defineRecord({
  /** Id of the market. Each of its outcomes has a token, with the id `tokenAlias`. */
  conditionAlias: text(),
  title: text(),
  endTime: time(),
  url: text(),
  tokens: list(
    defineRecord({
      tokenAlias: text(),
      outcome: text(),
      /** Price of a share, which pays 1 USDT if the outcome occurs. */
      price: numberOrNaN(),
    }),
  ),
});
export type PredictMarket = ReturnType<typeof readMarket>;

/** An order for shares of one outcome, identified by its token. Amount paid, price of a share and profit are in USDT. */
const readOrder = defineRecord({
  tokenAlias: text(),
  status: knownEnumValue(TPredictOnChain.OrderStatus),
  amount: numberOrNaN(),
  shares: numberOrNaN(),
  price: numberOrNaN(),
  profit: numberOrNaN(),
  createTime: time(),
});

export const predictMarkets: ServerQuery<PredictMarket[]> = {
  key: ['prediction', 'markets'],
  queryFn: () =>
    PredictOnChainAPI.getPredictMarkets().pipe(map((data) => requireList(data, 'list').map(readMarket))),
};

export const predictOrder = (id: string): ServerQuery<ReturnType<typeof readOrder>> => ({
  key: ['prediction', 'order', id],
  queryFn: () => PredictOnChainAPI.getOrder(id).pipe(map(readOrder)),
});
