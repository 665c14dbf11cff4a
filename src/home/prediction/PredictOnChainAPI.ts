/*
 * Describes the prediction requests as questions: a key that identifies the answer, and an `ask`
 * that sends the request and converts it. Raw answers pass through the record readers below, so
 * callers work with typed fields only.
 */
import { map } from 'rxjs';
import { defineRecord, figure, knownWord, list, requireList, text, time } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { TPredictOnChain } from './TPredictOnChain';

/** These requests are public, so they are sent without a token. */
const withoutAuth = { authType: AuthType.None };

export const PredictOnChainAPI = {
  // `hosts()` is read on each call, not once when the module loads.
  getPredictMarkets: () => question(`${hosts().predictHost}/markets_noauth`, {}, withoutAuth),
  getOrder: (order_id: string) => question(`${hosts().predictHost}/order`, { order_id }, withoutAuth),
};

const readMarket = defineRecord({
  conditionAlias: text(),
  title: text(),
  endTime: time(),
  url: text(),
  tokens: list(
    defineRecord({
      tokenAlias: text(),
      outcome: text(),
      /** Price of a share, which pays 1 USDT if the outcome occurs. */
      price: figure(),
    }),
  ),
});
/**
 * Derived from the reader, so a field added there appears in the type too.
 */
export type PredictMarket = ReturnType<typeof readMarket>;

const readOrder = defineRecord({
  tokenAlias: text(),
  status: knownWord(TPredictOnChain.OrderStatus),
  amount: figure(),
  shares: figure(),
  price: figure(),
  profit: figure(),
  createTime: time(),
});

export const predictMarkets: Question<PredictMarket[]> = {
  key: ['prediction', 'markets'],
  ask: () =>
    PredictOnChainAPI.getPredictMarkets().pipe(map((data) => requireList(data, 'list').map(readMarket))),
};

/**
 * The ID is part of the key, so answers for different orders are kept apart.
 */
export const predictOrder = (id: string): Question<ReturnType<typeof readOrder>> => ({
  key: ['prediction', 'order', id],
  ask: () => PredictOnChainAPI.getOrder(id).pipe(map(readOrder)),
});
