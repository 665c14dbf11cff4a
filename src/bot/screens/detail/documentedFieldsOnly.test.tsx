import { render, screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { hedgeGridMarginSettingCheckAPI } from '@/bot/change/money/hedgeTransfers';
import { transferMargin } from '@/bot/change/money/margin';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { lockFunds } from '@/bot/published/lockFund/lockFunds';
import { publishedBot } from '@/bot/published/publishedBot';
import { getHotBotRankList, getRatioRankList } from '@/bot/published/rankings/rankings';
import { MarginRecord } from './records/funds/transferRecords';

// Starts the sandbox. After `simulate('responses', { kind: 'noAssumedFields' })`, responses contain only the documented fields,
// until the end of the test.
const { simulate } = exchangeForTests();

const first = async (type: string) => {
  const { orders } = await firstValueFrom(queryAllBotOrdersV5({ status: 'running', orderTypes: [type] }));
  const [bot] = orders;
  if (!bot) throw new Error(`No ${type} runs`);
  return bot;
};

test('treats ranked bots without a kind as grids, and rejects other lists instead of returning empty ones', async () => {
  await simulate('responses', { kind: 'noAssumedFields' });
  // The first call sets the filter, the second one loads a page.
  const { rows } = await firstValueFrom(getRatioRankList()());
  expect(new Set(rows.map(({ type }) => type))).toEqual(new Set(['grid_v5', 'future_grid_v4']));
  for (const { base, type } of rows) expect(type === 'future_grid_v4').toBe(base.endsWith('.PERP'));
  // In these two lists, not even the ids of the bots are documented.
  await expect(firstValueFrom(from(lockFunds.queryFn()))).rejects.toBeDefined();
  await expect(firstValueFrom(getHotBotRankList())).rejects.toBeDefined();
  const [{ id, type } = { id: '', type: 'grid_v5' as const }] = rows;
  // The name of the leader isn't documented, so a general word replaces it.
  expect(await firstValueFrom(from(publishedBot({ id, type }).queryFn()))).toMatchObject({
    leader: 'Leader',
  });
});

test('the preview of added margin allows a change of a hedge if the response has no verdict', async () => {
  const { id } = await first('future_hedge_grid');
  await simulate('responses', { kind: 'noAssumedFields' });
  const request = { type: 'in', extra_margin: '5', long_open_price: '70000', short_open_price: '70000' };
  const check = await firstValueFrom(hedgeGridMarginSettingCheckAPI(id, request));
  expect(check.check_result).toBe(true);
});

test('does not show added margin as withdrawn if its record has no direction', async () => {
  const bot = await first('future_grid_v4');
  expect(await transferMargin(bot, { direction: 'in', amount: '5' })).toMatchObject({ status: 'accepted' });
  await simulate('responses', { kind: 'noAssumedFields' });
  render(<MarginRecord bot={bot} isVisible />);
  await screen.findByText(/^5\.00\sUSDT$/);
  expect(screen.queryByText(/taken out/)).toBeNull();
});
