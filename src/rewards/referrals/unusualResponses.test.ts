import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { RebateApi } from './rebateRequests';

/** `simulate('responses', …)` changes the format of the sandbox's responses. */
const { simulate } = exchangeForTests();
const fetchRebates = () =>
  firstValueFrom(RebateApi().commissionRebatesGet({ commission_type: 'rebate', limit: 500 }));

test.each(['lastCursor0', 'lastCursorBlank', 'lastCursorNull'])(
  'the last page of rebates has no next page: %s',
  async (kind) => {
    await simulate('responses', { kind });
    const { rows, next } = await fetchRebates();
    expect(rows.length).toBeGreaterThan(0);
    expect(next).toBeUndefined();
  },
);

test('accepts an empty list, and entries without their optional fields', async () => {
  // Sends all lists without their entries.
  await simulate('responses', { kind: 'empty' });
  await expect(fetchRebates()).resolves.toMatchObject({ rows: [] });
  // Leaves out optional fields, but never a list with entries.
  await simulate('responses', { kind: 'missing' });
  expect((await fetchRebates()).rows.length).toBeGreaterThan(0);
});
