import { expect, test } from 'vitest';
import { day } from '../../core/spans';
import { houseAccount } from '../ledger';
import { formatMoney, type Money, money, multiply } from '../money';
import { openFutures, start } from './forTests';

test('a position follows the price, pays funding and returns its margin when it is closed', () => {
  const { exchange, jump, btc, fund, openPositions, order } = openFutures();
  fund(10_000);
  order('BUY', '0.2');
  jump(day);
  const [position] = exchange.positions.of('1');
  const profit = multiply(exchange.positions.markOf(btc) - position!.entry, money('0.2'));
  expect(openPositions()).toMatchObject([
    { position_side: 'LONG', qty: '0.2', unrealized_pnl: formatMoney(profit) },
  ]);
  const fundingPayments = exchange.ledger.journal.filter(
    ({ why, of }) => why === 'funding' && of === position?.id,
  );
  // One every eight hours.
  expect(fundingPayments).toHaveLength(3);
  // Selling more than the position reverses it.
  order('SELL', '0.3');
  expect(openPositions()).toMatchObject([{ position_side: 'SHORT', qty: '-0.1' }]);
  order('BUY', '0.1');
  expect(openPositions()).toEqual([]);
  expect(exchange.ledger.check()).toEqual([]);
});

test.each([
  ['by its user', 1.05, 'CLOSED'],
  ['by the exchange, once all its money is lost', 0.5, 'TAKEOVER'],
])(
  'a position that is closed %s has all closed parts and the paid profit in its record',
  (_, factor, flag) => {
    const { exchange, step, btc, fund, balance, order } = openFutures();
    fund(3000);
    exchange.futures.settings.setIsolated('1', btc, true);
    order('BUY', '0.1');
    order('SELL', '0.06', { positionSide: 'LONG' });
    step('BTC', factor);
    if (flag === 'CLOSED') order('SELL', '0.04', { positionSide: 'LONG' });
    const [position] = exchange.positions.endedOf('1');
    expect(position).toMatchObject({ ended: { flag }, closed: { size: money('0.1') } });
    // `all` includes fees and funding. Payments to the user are positive.
    const paid = { profit: 0n, all: 0n };
    for (const { from, to, amount, why } of exchange.ledger.journal.filter(({ of }) => of === position?.id)) {
      const signedAmount = from === houseAccount ? amount : to === houseAccount ? -amount : 0n;
      paid.all += signedAmount;
      if (why === 'profit') paid.profit += signedAmount;
    }
    expect(position).toMatchObject({ grossProfit: paid.profit, netProfit: paid.all });
    expect(balance()).toBe(money(3000) + paid.all);
  },
);

test('closing only the losing position leaves a negative balance, which the other one covers', () => {
  const { world, exchange, step, pairOf, fund, balance, order } = openFutures();
  fund(1000);
  const eth = { pair: pairOf('ETH.PERP/USDT') };
  order('BUY', '0.05');
  order('SELL', '1', eth);
  const [long, short] = exchange.positions.of('1');
  world.market.stepCoin('ETH', 0.4, world.clock.now());
  step('BTC', 0.6);
  const totalValue = (): Money =>
    exchange.positions
      .of('1')
      .reduce((sum, position) => sum + exchange.positions.openGainOf(position), balance());
  const valueBefore = totalValue();
  order('SELL', '0.05');
  expect(long?.ended?.flag).toBe('CLOSED');
  expect(balance()).toBeLessThan(0n);
  // The app receives 0 instead of the negative balance.
  expect(exchange.positions.accountOf('1').balances).toMatchObject([{ free: '0', available: '0' }]);
  expect(exchange.ledger.check()).toEqual([]);
  // Only the fee and the difference between order book and mark price are lost.
  expect(Number(formatMoney(valueBefore - totalValue()))).toBeLessThan(5);
  // Half of the profit doesn't cover the loss yet.
  order('BUY', '0.5', eth);
  order('BUY', '0.5', eth);
  expect(short?.ended?.flag).toBe('CLOSED');
  expect(Number(formatMoney(valueBefore - balance()))).toBeLessThan(10);
  expect(exchange.ledger.check()).toEqual([]);
});

test('in hedge mode, long and short positions are opened and closed separately', () => {
  const { exchange, fund, openPositions, order } = openFutures();
  fund(10_000);
  // OPENCLOSE is the hedge mode, BUYSELL the mode with one position per pair.
  exchange.futures.settings.setMode('1', 'OPENCLOSE');
  expect(() => order('BUY', '0.1')).toThrow('side of the position');
  order('BUY', '0.1', { positionSide: 'LONG' });
  order('SELL', '0.2', { positionSide: 'SHORT' });
  expect(openPositions()).toMatchObject([{ qty: '0.1' }, { qty: '-0.2' }]);
  // Closes at most the size of the position.
  expect(order('BUY', '0.5', { positionSide: 'SHORT' })).toMatchObject({ filled: money('0.2') });
  expect(() => order('BUY', '0.5', { positionSide: 'SHORT' })).toThrow('nothing to reduce');
  expect(() => exchange.futures.settings.setMode('1', 'BUYSELL')).toThrow('open');
  expect(openPositions()).toMatchObject([{ position_side: 'LONG' }]);
});

test('margin can be added to an isolated position, and closing half of it returns half of the margin', () => {
  const { exchange, btc, priceAt, fund, balance, openPositions, order } = openFutures();
  fund(10_000);
  const { settings } = exchange.futures;
  settings.setIsolated('1', btc, true);
  order('BUY', '0.1');
  const [{ position_id, maint_price } = { position_id: '', maint_price: '' }] = openPositions();
  const balanceBefore = balance();
  settings.addMargin('1', position_id, money(500));
  expect(balance()).toBe(balanceBefore - money(500));
  // 500 for 0.1 BTC cover a further fall by about 5000.
  expect(Number(openPositions()[0]?.maint_price)).toBeLessThan(Number(maint_price) - 4900);
  expect(() => settings.addMargin('1', position_id, money(-600))).toThrow('insufficient');
  order('SELL', '0.05');
  const returned = Number(formatMoney(balance() - balanceBefore)) + 500;
  // Half of the added margin and of the initial margin, which is 1% of the price for 0.1 BTC at a leverage of 10.
  expect(returned).toBeCloseTo((500 + Number(formatMoney(priceAt(0.01)))) / 2, -1);
  order('SELL', '0.05');
  // Only the futures account has a balance, as the position's own margin account is empty.
  expect(exchange.ledger.holdingsOf('1')).toHaveLength(1);
});

test('the profit of a coin-margined position is in its coin', () => {
  const { world, step, pairOf, btc, priceAt, fund, balance, openPositions, order } = openFutures();
  fund('0.1', 'BTC');
  const pair = pairOf('USDT.PERP/BTC');
  // Selling dollars means buying the coin.
  order('SELL', '5000', { pair });
  step('BTC', 1.1);
  const [{ unrealized_pnl } = { unrealized_pnl: '' }] = openPositions();
  const coins = 5000 * (1 / world.market.price(btc, start) - 1 / Number(formatMoney(priceAt(1))));
  expect(Number(unrealized_pnl)).toBeCloseTo(coins, 3);
  order('BUY', '5000', { pair });
  expect(balance('BTC')).toBeGreaterThan(money('0.1'));
});
