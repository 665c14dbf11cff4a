import type { Exchange } from '../../sandbox/exchange/exchange';

const statesOf = (records: readonly { id: string; status: string }[]) =>
  records.map(({ id, status }) => [id, status]);

/** Serializes everything that the user has created or changed in the sandbox. Leaves out values that follow the market. */
export const recordsOf = (exchange: Exchange, userId: string): string => {
  const { holdings, spot, futures, ledger, movements, onchain } = exchange;
  const bots = holdings
    .of(userId)
    .map(({ id, status, names, changes, share }) => [id, status, names, changes.length, share?.settings]);
  const orders = statesOf(spot.all().filter((order) => order.userId === userId));
  const { mode, leverages, isolated } = futures.settings.of(userId);
  const { triggers } = futures;
  const ofFutures = [
    [mode, ...leverages, ...isolated],
    ...[futures.of(userId), triggers.of(userId), triggers.atLines(userId)].map(statesOf),
  ];
  const outside = statesOf([...movements.of(userId), ...onchain.historyOf(userId)]);
  const moved = ledger.journal.filter(({ from, to }) => [from, to].includes(`${userId}/spot`)).length;
  return JSON.stringify([bots, orders, ofFutures, outside, moved]);
};
