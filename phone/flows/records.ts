import type { Exchange } from '../../sandbox/exchange/exchange';
import { formatMoney } from '../../sandbox/exchange/money';

/** Fields that the market can change without the user, or that repeat others. */
const ignoredFields: ReadonlySet<string> = new Set([
  'confirmations',
  'cost',
  'endTime',
  'fee',
  'filled',
  'lastTradeTime',
  'pair',
  'peak',
  'placedId',
  'state',
  'userId',
]);

const toText = (record: object) =>
  JSON.stringify(record, (name, value: unknown) => {
    if (ignoredFields.has(name)) return undefined;
    return typeof value === 'bigint' ? formatMoney(value) : value;
  });

/** Serializes each record that the user has created or changed in the sandbox. Leaves out values that follow the market. */
export const recordsOf = (exchange: Exchange, userId: string): string[] => {
  const { holdings, spot, futures, movements, onchain, packets } = exchange;
  const bots = holdings
    .of(userId)
    .flatMap((bot) => [bot, ...bot.parts])
    .flatMap(({ id, kind, status, names, request, changes, share }) => [
      { ...request, id, type: kind.type, status, names, share: share?.settings },
      ...changes.map((change) => ({ id, ...change })),
    ]);
  const { mode, leverages, isolated } = futures.settings.of(userId);
  const { triggers } = futures;
  return [
    ...bots,
    ...spot.all().filter((order) => order.userId === userId),
    { mode, leverages: [...leverages], isolated: [...isolated] },
    // `atLines`: triggers at lines that the user has drawn in the chart. `triggers.of` omits them.
    ...[futures.of(userId), triggers.of(userId), triggers.atLines(userId)].flat(),
    ...[movements.of(userId), onchain.historyOf(userId)].flat(),
    ...packets.of(userId).map(({ token, shares, total }) => ({ id: token, count: shares.length, total })),
  ].map(toText);
};

/** Serializes the journal entries of the user's spot account, beginning with the entry at `firstIndex` of the journal. */
export const transfersOf = ({ ledger }: Exchange, userId: string, firstIndex: number): string[] =>
  ledger.journal
    .slice(firstIndex)
    .filter(({ from, to }) => [from, to].includes(`${userId}/spot`))
    .map(toText);

/**
 * Returns the steps such as "fill:Price=60000" whose typed value is missing in all records. Percentages are stored as fractions,
 * and losses as negative numbers. A typed number of orders counts as stored if there are as many records.
 */
export const findMissingInput = (steps: readonly string[], records: readonly string[]) => {
  // Matches numbers that are whole JSON values, also within texts that contain JSON themselves.
  const values = records.flatMap((record) => record.match(/(?<=[",:[]-?)\d+(\.\d+)?(?=[",\\\]}])/g) ?? []);
  const numbers = new Set([...values.map(Number), records.length]);
  return steps.filter((step) => {
    const [, text = ''] = step.match(/^fill:[^=]*=(.+)$/) ?? [];
    // Phone numbers are stored with their country code, so they are compared as texts.
    const isStored = /^[\d.]{1,8}$/.test(text)
      ? [Number(text), Number((Number(text) / 100).toPrecision(12))].some((number) => numbers.has(number))
      : records.some((record) => record.includes(text));
    return text && !isStored;
  });
};

/** Whether one of the records has all these fields. Text that ends in "…" matches any longer one. */
export const hasFields = (records: readonly string[], fields: Readonly<Record<string, unknown>>) => {
  const texts = Object.entries(fields).map(([name, value]) =>
    JSON.stringify({ [name]: value })
      .slice(1, -1)
      .replace(/…"$/, ''),
  );
  return records.some((record) => texts.every((text) => record.includes(text)));
};
