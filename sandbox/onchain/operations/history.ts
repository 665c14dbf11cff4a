import { Refusal } from '../../account/Refusal';
import type { Asked } from '../../exchange/services/forTrader';
import { transactionToWire } from '../chain/transactions';

type Answer = (asked: Asked) => unknown;

const history: Answer = ({ exchange: { onchain }, userId, query, origin }) => {
  const all = onchain
    .historyOf(userId)
    .filter((one) => query.include_pending === 'true' || !onchain.isWaiting(one));
  // New ones come in front meanwhile: a page goes on after the last one that was seen.
  const start = all.findIndex(({ id }) => id === query.cursor) + 1;
  const entries = all.slice(start, start + (Number(query.limit) || 20));
  const isLast = start + entries.length >= all.length;
  return {
    history: entries.map((one) => transactionToWire(one, origin)),
    ...(!isLast && { next: entries.at(-1)?.id }),
  };
};

const historyDetail: Answer = ({ exchange: { onchain }, userId, query, origin }) => {
  const { tx_id, client_order_id } = query;
  const found = onchain
    .historyOf(userId)
    .find(({ id, clientId }) =>
      tx_id ? id === tx_id : clientId !== undefined && clientId === client_order_id,
    );
  if (!found) throw new Refusal(40011100, 'no such transaction');
  return transactionToWire(found, origin);
};

export const historyReads: Record<string, Answer> = { history, history_detail: historyDetail };
