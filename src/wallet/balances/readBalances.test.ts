import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { isRecord } from '@/network/values';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { AssetAPILib } from './AssetAPILib';
import type { BalanceGroup, FullBalanceSnapshot } from './balanceRecords';
import { combineDisplayList } from './displayRows';
import { readGroup } from './readBalances';
import { spotRowsOf, toTradeRow } from './spotRows';

let sandbox: Sandbox;
let balances: FullBalanceSnapshot;
beforeAll(async () => {
  sandbox = await startSandbox();
  // Stops the sandbox's clock, so that its balances stay the same.
  sandbox.clock.set(sandbox.clock.now(), true);
  setDependenciesForTests(sandbox.origin, signedIn);
  balances = await firstValueFrom(AssetAPILib.getBalancesFull('en'));
});
afterAll(() => sandbox.close());

/** Fields with amounts, such as `totalAmount` and `available`. The others are names, prices and settings. */
const isAmountField = (name: string) => /amount|value|available|frozen$|balance$|free|assets/i.test(name);

/** All amounts that the app shows for a group's first row: in lists of balances and, for coins, in forms. */
const displayedAmountsOf = (group: BalanceGroup): [string, number][] => {
  const [row] = readGroup(group).list ?? [];
  const [listRow] = combineDisplayList(group.type, balances.prices, row && [row]);
  const formRow = row && 'coin' in row ? toTradeRow(String(row.coin), row as never) : {};
  return Object.entries({ ...listRow, ...formRow })
    .filter(([name, value]) => value !== undefined && isAmountField(name))
    .map(([name, value]) => [name, Number(value)]);
};

test.each(['spot', 'trading_bot', 'copy_trade', 'lending'])(
  'treats omitted numbers in the group %s as unknown, not 0, also in calculated amounts',
  (type) => {
    // Despite its name, `bot_account` contains all balances except the futures account.
    const group = balances.bot_account?.detail?.find((candidate) => candidate.type === type);
    const [row] = group?.list ?? [];
    if (!group || !isRecord(row)) throw new Error('The sandbox has no such rows');
    const known = new Map(displayedAmountsOf(group));
    expect([...known.values()].filter(Number.isNaN)).toEqual([]);
    for (const missing of Object.keys(row).filter((name) => Number.isFinite(Number(row[name])))) {
      const { [missing]: _, ...rest } = row;
      // Amounts that depend on the missing number must be `NaN`, and all others unchanged.
      const wrong = displayedAmountsOf({ ...group, list: [rest] }).filter(
        ([name, amount]) => !Number.isNaN(amount) && amount !== known.get(name),
      );
      // `missing` is only included to name the field if the test fails.
      expect([missing, wrong]).toEqual([missing, []]);
    }
  },
);

// Variants of the sandbox's responses, see `responseVariants.ts`: "swappedTypes" swaps numbers and texts, "missing" omits
// optional fields, "unknownValues" replaces types and states, and "empty" removes all content.
test.each([
  ['swappedTypes', true],
  ['missing', true],
  ['nullNumbers', true],
  ['numericIds', true],
  // The spot account can't be identified then, and "Available 0 USDT" would be wrong.
  ['unknownValues', false],
  ['empty', false],
])('with "%s" responses, whether available balances are known: %s', async (kind, isKnown) => {
  await sandbox.simulate('responses', { kind });
  const readValues = await firstValueFrom(AssetAPILib.getBalancesFull('en'));
  // Restores the usual responses.
  await sandbox.simulate('responses', { kind: 'unchanged' });
  const amountsIn = (snapshot: FullBalanceSnapshot) =>
    spotRowsOf(snapshot)?.map(({ coin, free }) => [coin, Number(free)]);
  expect(amountsIn(readValues)).toEqual(isKnown ? amountsIn(balances) : undefined);
});
