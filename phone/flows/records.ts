import type { Exchange } from '../../sandbox/exchange/exchange';

/** What a user has done so far, by the sandbox's own records: without what prices change by themselves. */
export const recordsOf = ({ holdings, spot, futures, ledger }: Exchange, userId: string): string => {
  const bots = holdings
    .of(userId)
    .map(({ id, status, names, changes, share }) => [id, status, names, changes.length, share?.settings]);
  const orders = spot
    .all()
    .filter((order) => order.userId === userId)
    .map(({ id, status }) => [id, status]);
  const ofFutures = futures.of(userId).map(({ id, status }) => [id, status]);
  const moved = ledger.journal.filter(({ from, to }) => [from, to].includes(`${userId}/spot`)).length;
  return JSON.stringify([bots, orders, ofFutures, moved]);
};
