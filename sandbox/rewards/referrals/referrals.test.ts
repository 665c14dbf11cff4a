/*
 * Checks how fees turn into rebates, and that the services report them consistently. The first
 * test builds an exchange of its own with a stopped clock and calls the functions directly, which
 * allows exact amounts. The others send signed requests of the demo user to one sandbox, which
 * they share along with its state. The order therefore matters: the last test moves the sandbox's
 * clock, while an earlier one queries a range of days that ends at the start time.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../contracts/demoAuthHeaders';
import { createClock } from '../../core/clock';
import { demoUserId } from '../../core/demoAccount';
import { day } from '../../core/spans';
import { exchangeOf } from '../../exchange/exchange';
import { formatMoney, money, multiply, sumOf } from '../../exchange/money';
import { createMarket } from '../../market/market';
import { type Sandbox, startSandbox } from '../../startSandbox';
import { invite } from './invitations';
import { changeCode, createCode } from './shareCodes';

/**
 * Months count from 0, so this is 1 June 2026. The `end_time` in the query of the rebate history
 * below is the same day and has to change with it.
 */
const startTime = Date.UTC(2026, 5, 1);
let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime });
});
afterAll(() => sandbox.close());

/**
 * Sends the fields as a query or as a JSON body, depending on the method. The signature headers
 * are made from the path without the query. The status isn't checked, because the tests for
 * rejections read the error code from the body.
 */
const ask = async (method: 'GET' | 'POST', path: string, fields: Record<string, string> = {}) => {
  const query = method === 'GET' ? `?${new URLSearchParams(fields)}` : '';
  const response = await fetch(`${sandbox.origin}/${path}${query}`, {
    method,
    headers: { ...demoAuthHeaders(method, path), 'Content-Type': 'application/json' },
    ...(method === 'POST' && { body: JSON.stringify(fields) }),
  });
  return response.json();
};
const read = async (path: string, fields?: Record<string, string>) => (await ask('GET', path, fields)).data;

test('pays an exact part of the fee as rebate, at the rates that applied to the trade', () => {
  // `true`: the time stands still. 1 is the seed of the prices.
  const world = { clock: createClock(startTime, true), market: createMarket(1) };
  // `rebates` is the live list to which `payRebates` appends, so it also shows the rebates of the
  // orders placed below.
  const { spot, ledger, market, rebates } = exchangeOf(world);
  const pair = market.find('ETH/BTC')!;
  const [invitedUser, coin] = ['77', pair.quote];
  // `param_ratio`: part of the fee that invited users get back themselves.
  createCode(world, demoUserId, { param_ratio: '0.1' }, startTime, 'TENTH');
  // Has to come before the orders, since the invitation is looked up at the moment a fee is
  // booked.
  invite(world, 'TENTH', { userId: invitedUser, time: startTime });
  ledger.move('house', `${invitedUser}/spot`, coin, money('1'), 'deposit');
  const balanceBefore = ledger.balance(`${demoUserId}/spot`, coin);
  // The list only grows at its end, so cutting it here later leaves just the rebates of this test.
  const earlierRebates = rebates.length;

  const details = { userId: invitedUser, pair, side: 'buy', type: 'market' } as const;
  const firstOrder = spot.place({ ...details, spending: money('0.0123') });
  // Changes the code between two equal orders. Rebates already paid for the first one must stay as
  // they are.
  changeCode(world, demoUserId, { share_code: 'TENTH', param_ratio: '0.3' }, startTime);
  const secondOrder = spot.place({ ...details, spending: money('0.0123') });

  const newRebates = rebates.slice(earlierRebates);
  // 30% of the fee are paid back: first 10% to the payer and the rest to the inviter, later all of it to the payer.
  const expectedRebate = multiply(firstOrder.fee, money('0.3')) - multiply(firstOrder.fee, money('0.1'));
  // For a fee of 0.001, the first order pays 0.0003 - 0.0001 = 0.0002 to the inviter and 0.0001 to
  // the payer. The second pays 0.0003 to the payer and has no entry for the inviter, because
  // amounts of zero are skipped. The rebate comes before the cashback, as in `payRebates`.
  expect(newRebates.map(({ kind, userId, amount }) => [kind, userId, formatMoney(amount)])).toEqual([
    ['rebate', demoUserId, formatMoney(expectedRebate)],
    ['cashback', invitedUser, formatMoney(multiply(firstOrder.fee, money('0.1')))],
    ['cashback', invitedUser, formatMoney(multiply(secondOrder.fee, money('0.3')))],
  ]);
  expect(newRebates.every((rebate) => rebate.coin === coin)).toBe(true);
  expect(ledger.balance(`${demoUserId}/spot`, coin) - balanceBefore).toBe(expectedRebate);
  expect(ledger.check()).toEqual([]);
  expect(sumOf(newRebates, ({ worth }) => worth)).toBeGreaterThan(0n);
});

test('all endpoints agree on the rebates and invited users', async () => {
  const host = 'rebateHost/v2';
  const { basic_info, rebate_level } = await read(`${host}/rebate_full`);
  const { rebate_total, invite_count, invite_rebate_count } = basic_info.current;
  // Holds only with 10 to 20 invited users. With more, the second page would be full and a third
  // would follow.
  const { list, total } = await read(`${host}/invite_user_list`, { page: '2', page_size: '10' });
  // The second of two pages.
  expect([total, list.length]).toEqual([invite_count, invite_count - 10]);
  expect(invite_rebate_count).toBeGreaterThan(3);
  const { rebate_stat } = await read(`${host}/rebate_stat`);
  // Compared as sets, so neither the order nor repeated types matter.
  const types = rebate_stat.kinds.map(({ rebate_type }: { rebate_type: string }) => rebate_type);
  expect(new Set(types)).toEqual(new Set(['SPOT', 'PERPETUAL', 'PERPETUAL_BOT', 'ARBITRAGE']));
  const codes = (await read(`${host}/share_code_list`)).list;
  // The range starts before the creation time of the users' first codes, so that the days cover
  // all rebates.
  const days = await read(`${host}/rebate_history`, { start_time: '2023-01-01', end_time: '2026-06-01' });
  const [{ value }] = await read('brokerApiHost/commission/');
  // The share codes, the days, the statistics and the broker service must all add up to the user's total.
  const sums = [codes, days.list].map((rows: { rebate_total?: string; total?: string }[]) =>
    formatMoney(sumOf(rows, (row) => money(row.rebate_total ?? row.total ?? ''))),
  );
  // The sums are formed as `Money` and compared as texts, so no rounding of floating-point numbers
  // can hide or cause a difference.
  expect([...sums, rebate_stat.total, value]).toEqual(Array.from({ length: 4 }, () => rebate_total));
  // Both services return the same level, one as a fraction, the other as a percentage.
  expect((await read('rebateHost/level/')).rebate_level).toBe(
    String(Number(rebate_level.spot.current_level_data.level_ration) * 100),
  );
});

test('creates a share code once, changes it, and rejects invalid changes', async () => {
  const create = (fields: Record<string, string>) =>
    ask('POST', 'rebateHost/v2/create_share_code', { remark: '', ...fields });
  const change = (fields: Record<string, string>) =>
    ask('POST', 'rebateHost/v2/share_code_operation', fields);
  const count = async () => (await read('rebateHost/v2/share_code_list')).list.length;
  const countBefore = await count();
  const fields = { param_ratio: '0.1', client_order_id: 'mine' };
  const { data: created } = await create(fields);
  // The same `client_order_id` must give the same answer and, as the count shows, no second code.
  expect((await create(fields)).data).toEqual(created);
  expect(await count()).toBe(countBefore + 1);
  const { share_code } = created;
  // The request contains only `default`, so the part of 0.1 from the creation has to survive.
  expect((await change({ share_code, default: '1' })).data).toMatchObject({
    default: '1',
    param_ratio: '0.1',
  });
  expect(await read('rebateHost/v2/velkor_link')).toMatchObject({ share_code });
  // These can run at the same time, since each fails before anything is changed. `Promise.all`
  // keeps the order of the calls, whichever answer arrives first.
  const rejections = await Promise.all([
    change({ share_code, param_ratio: '0.31' }),
    change({ share_code: 'nobody', remark: 'x' }),
    change({ share_code, remark: 'x'.repeat(21) }),
    change({ share_code, param_ratio: '0.125' }),
  ]);
  // More than 30%, an unknown code, a remark that is too long, and a fraction of a percent.
  expect(rejections.map(({ code }) => Number(code))).toEqual([501002, 501003, 501004, 501005]);
});

test('later price changes do not affect the volume traded by invited users', async () => {
  const readVolume = async () => {
    // "prep" is the server's spelling of "perp", for perpetual futures.
    const { spot_trade_total, prep_trade_total } = (await read('rebateHost/v2/rebate_full')).basic_info
      .current;
    return { spot_trade_total, prep_trade_total };
  };
  const volumeBefore = await readVolume();
  // Without any volume, the comparison below would succeed without proving anything.
  expect(Number(volumeBefore.spot_trade_total)).toBeGreaterThan(0);
  // Moves the clock to a time with other prices. The volume stays equal only if trades keep the
  // value they had when they were made.
  sandbox.clock.shift(30 * day);
  expect(await readVolume()).toEqual(volumeBefore);
});
