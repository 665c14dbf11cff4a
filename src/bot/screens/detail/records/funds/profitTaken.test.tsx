import { render, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { withdrawProfit } from '@/bot/change/money/withdrawProfit';
import { canBeCopied } from '@/bot/change/publish/copyRules';
import { createOrder } from '@/bot/create/createOrder';
import { followersQuery } from '@/bot/detail/followers';
import { queryGridOrderBasicByIdWithRestApi } from '@/bot/list/listRequests';
import { SharedProfits } from '@/bot/screens/detail/records/Followers';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { ProfitRecord } from './transferRecords';

const { simulate } = exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });
const type = 'future_grid_v4';
const grid = {
  type,
  base: 'BTC.PERP',
  quote: 'USDT',
  bottom: '30000',
  top: '200000',
  row: 100,
  grid_type: 'geometric',
  trend: 'long',
  leverage: '3',
  quote_investment: '3000',
};

test("shows the profit withdrawn from a copy without its leader's share", async () => {
  const createGrid = async (copyFrom?: string) => {
    const { orderId = '' } = await firstValueFrom(
      createOrder({ gridProParam: grid, ...(copyFrom && { copyFrom, copyType: 'copy_trade' }) }),
    );
    return orderId;
  };
  const read = async (id: string) =>
    (await firstValueFrom(queryGridOrderBasicByIdWithRestApi(id, type))).gridOrder;
  const leader = await createGrid();
  // The request contains all settings except these two.
  const {
    shared_id: _id,
    enable_share_ratio: _,
    ...settings
  } = await firstValueFrom(GridV4FuturesShareRatio.getOrderShareInfo(leader, type));
  const reference = { hm_order_id: leader, hm_order_type: type };
  await firstValueFrom(
    GridV4FuturesShareRatio.submitOrderShareInfo({ ...settings, ...reference, share_ratio: '0.1' }),
  );
  const id = await createGrid(leader);
  // Each rise and fall of the price lets the grid earn a profit.
  for (const factor of [1.05, 0.97, 1.05, 0.97, 1.1]) {
    await simulate('price', { coin: 'BTC', factor });
    await simulate('clock', { shift: 2000 });
  }
  // `undefined`: no callback for acceptance. The last argument replaces the message about the outcome.
  const outcome = await withdrawProfit(await read(id), '2', undefined, () => {});
  expect(outcome).toMatchObject({ reply: { state: 'done' } });
  render(<ProfitRecord bot={await read(id)} isVisible />);
  // 2 USDT without the leader's 10%.
  expect(await screen.findByText('-1.80 USDT')).toBeTruthy();
  expect(screen.getByText("Leader's share of your profit: 0.20 USDT")).toBeTruthy();
  // Futures grids can't be published, but their owner still has followers: users who copy them by link.
  const leaderBot = await read(leader);
  expect([canBeCopied(leaderBot), canBeCopied(await read(id))]).toEqual([true, false]);
  // The query returns whether the bot has followers.
  expect(await firstValueFrom(followersQuery(leaderBot).queryFn())).toBe(true);
  render(<SharedProfits bot={leaderBot} isVisible />);
  expect(await screen.findByText('+0.20')).toBeTruthy();
});
