import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { demoAccount } from '../../core/demoAccount';
import { checkBooks, day, openExchange, user } from '../../exchange/kinds/forTests';
import { money, sumOf, textOf } from '../../exchange/money';
import { type Sandbox, startSandbox } from '../../startSandbox';
import { partsOf, productOf, rateAt } from './products';
import type { Order } from './stakes';

const hour = day / 24;
const orderOf = (id: string, amount: string, rest: Partial<Order> = {}): Order => ({
  product: productOf(id),
  amount: money(amount),
  ...rest,
});

test.each([
  // 24 hours of 5.2 % a year on 1000, then on 600: 0.00593607 and 0.00356164 each.
  { id: '201', coin: 'USDT', amounts: ['1000', '400', '600'], left: '100000.22794504' },
  { id: '203', coin: 'BTC', amounts: ['0.5', '0.2', '0.3'], left: '1.00001944' },
  // Its term is broken twice, for half a percent: 0.16438356 + 0.09863013 - 2 - 3.
  { id: '401', coin: 'USDT', amounts: ['1000', '400', '600'], left: '99995.26301369' },
])(
  'what comes back from product $id is exact',
  ({ id, coin, amounts: [all = '', part = '', rest = ''], left }) => {
    const { exchange, jump } = openExchange();
    const { staking } = exchange.earn;
    staking.invest(user, [orderOf(id, all)]);
    for (const amount of [part, rest]) {
      jump(day);
      checkBooks(exchange);
      staking.claim(user, productOf(id));
      staking.redeem(user, [orderOf(id, amount)]);
    }
    jump(hour);
    expect(textOf(exchange.ledger.balance(`${user}/spot`, coin))).toBe(left);
    expect(exchange.ledger.holdingsOf(user)).toHaveLength(2);
    checkBooks(exchange);
  },
);

test('a smart portfolio moves its money to where it earns most, and loses none', () => {
  const { exchange, jump } = openExchange();
  const { staking } = exchange.earn;
  const parts = partsOf(productOf('321'));
  staking.invest(user, [orderOf('322', '1000')]);
  jump(8 * hour);
  const amounts = parts.map((part) => staking.heldOf(user, part));
  expect(textOf(sumOf(amounts, (amount) => amount))).toBe('1000');
  const [worst = 0n, best = 0n] = [...parts]
    .toSorted((a, b) => Number(rateAt(a, exchange.events.now()) - rateAt(b, exchange.events.now())))
    .filter((_, i) => i !== 1)
    .map((part) => staking.heldOf(user, part));
  expect(best).toBeGreaterThan(worst);
  expect(worst).toBeGreaterThan(0n);
  staking.redeem(
    user,
    parts.map((product) => ({ product, amount: staking.heldOf(user, product) })),
  );
  expect(parts.flatMap((part) => staking.stakesOf(user, part))).toEqual([]);
  checkBooks(exchange);
});

test('a clock that jumps gives the same balances as one that runs', () => {
  const [first, second] = [[70 * day], Array.from({ length: 240 }, () => 7 * hour)].map((steps) => {
    const { exchange, jump } = openExchange();
    const { staking, coupons } = exchange.earn;
    staking.invest(user, [
      orderOf('201', '500'),
      orderOf('301', '800'),
      orderOf('303', '90'),
      // Moved each eight hours.
      orderOf('322', '400'),
      orderOf('401', '300'),
      orderOf('402', '700', { isRepeated: true }),
      orderOf('403', '0.1', { isRepeated: true }),
    ]);
    const coupon = coupons.give({
      userId: user,
      line: 'fsArbitrageV2',
      rate: money('0.1'),
      days: 9,
      most: money('400'),
      expires: Infinity,
    });
    coupons.use(user, coupon.txid, '301');
    for (const step of steps) jump(step);
    checkBooks(exchange);
    return exchange.ledger.holdingsOf(user);
  });
  expect(first).toEqual(second);
  // What was lent for a week has come back by itself, with its interest.
  expect(first?.some(({ purse }) => purse.includes('/401'))).toBe(false);
});

describe('as the app asks', () => {
  let sandbox: Sandbox;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 3, 12) });
  });
  afterEach(() => sandbox.close());

  const send = async (path: string, body?: object) => {
    const answer = await fetch(`${sandbox.origin}/stakingHost${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { Authorization: `Bearer ${demoAccount.awsToken}`, 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
    return answer.json();
  };

  test('a change is booked once, whole or not at all, and refused by its code', async () => {
    const heldIn = async (id: string) => {
      const { data } = await send(`/balance?module_tag=fmFlexible&product_id=${id}`);
      return data[0]?.amount;
    };
    const order = { coin: 'USDT', product_id: '201', amount: '100', unique_id: 'one', repeat: false };
    for (let times = 0; times < 2; times += 1) {
      const { code } = await send('/stake?module_tag=fmFlexible', order);
      expect(code).toBe(0);
    }
    expect(await heldIn('201')).toBe('1300');
    const { data } = await send('/transactions?module_tag=fmFlexible&product_id=201&page_size=1');
    expect(data.records).toMatchObject([{ op_type: 'stake', unique_id: 'one', amount: '100' }]);

    const { data: coupons } = await send('/bonus_coupon/list?module_tag=fmFlexible');
    const couponIn = (state: string) =>
      coupons.records.find((coupon: { state: string }) => coupon.state === state)?.txid;
    const use = (state: string, target_product_id: string) => [{ txid: couponIn(state), target_product_id }];
    const refusals: [code: number, path: string, body: object][] = [
      [677, '/unstake', { ...order, amount: '1295' }],
      [40021102, '/unstake', { ...order, amount: '1300.5' }],
      [40021103, '/stake', { ...order, amount: '9' }],
      [40021102, '/stake', { ...order, amount: '98000' }],
      [40020901, '/stake', { ...order, product_id: '104', coin: 'SOL', amount: '1' }],
      // The second order can't be paid: the first one isn't placed either.
      [40021102, '/stake_batch', { orders: [order, { ...order, product_id: '204', amount: '70' }] }],
      [1701, '/bonus_coupon/use', use('expired', '203')],
      [1702, '/bonus_coupon/use', use('settled', '203')],
      [1703, '/bonus_coupon/use', use('unused', '201')],
    ];
    for (const [i, [code, path, body]] of refusals.entries()) {
      const unique = { unique_id: `refused ${i}` };
      const sent = Array.isArray(body) ? [{ ...body[0], ...unique }] : { ...body, ...unique };
      expect([path, body, await send(path, sent)]).toMatchObject([path, body, { code }]);
    }
    expect(await heldIn('201')).toBe('1300');

    sandbox.clock.set(Date.UTC(2026, 5, 4) - 30_000);
    expect(await send('/stake', { ...order, unique_id: 'at midnight' })).toMatchObject({ code: 675 });
  });

  test('whoever moves a portfolio to and fro all day has to wait', async () => {
    const codes: number[] = [];
    for (let i = 0; i < 6; i += 1) {
      const out = { unique_id: `out ${i}`, unstake_requests: [{ product_id: '312', amount: '20' }] };
      const order = { coin: 'USDT', product_id: '314', amount: '20', unique_id: `order ${i}` };
      const { code } = await send('/unstake_batch?module_tag=fsArbitrageV2', out);
      codes.push(code);
      await send('/stake_batch?module_tag=fsArbitrageV2', { unique_id: `in ${i}`, orders: [order] });
    }
    expect(codes).toEqual([0, 0, 0, 0, 0, 679]);
  });
});
