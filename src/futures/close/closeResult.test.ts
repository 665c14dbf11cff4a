import { expect, test } from 'vitest';
import { realizedResultOf } from '@/futures/records/realizedResult';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { manualCloseResult } from './closeResult';
import { inNumbers, openExchange, openPositionOfKind } from './positionsForTests';

test.each([
  ['BUY', 'risen', 1.15],
  ['SELL', 'risen', 1.15],
  ['BUY', 'fallen', 0.85],
  ['SELL', 'fallen', 0.85],
] as const)(
  'the displayed result of a %s position matches the payout after prices have %s',
  (side, _, factor) => {
    const opened = openExchange();
    const positions = Object.entries(openPositionOfKind).map(
      ([kind, openPosition]) => [kind, openPosition(opened, side)] as const,
    );
    opened.step(1.05);
    for (const [, position] of positions) position.closePart();
    opened.step(factor);
    const faults = positions.flatMap(([kind, position]) => {
      const { result, booked } = position.displayedResult();
      const promised = result + booked;
      position.close();
      const recordedProfit = position.recordedProfit();
      const received = position.paidAmount();
      /** Allowed difference, in the margin coin. */
      const tolerance = kind.endsWith('Coin') ? 1e-7 : 0.01;
      const isRight = [promised, recordedProfit].every((sum) => Math.abs(sum - received) < tolerance);
      return isRight ? [] : [{ kind, promised, recordedProfit, received }];
    });
    expect(faults).toEqual([]);
    expect(opened.exchange.ledger.check()).toEqual([]);
  },
);

test.each(['CROSS', 'ISOLATED', 'own', 'ownCoin'] as const)(
  'the loss of a part closed before is not part of the result for the rest (%s)',
  (kind) => {
    const opened = openExchange();
    const position = openPositionOfKind[kind](opened, 'BUY');
    const whole = position.displayedResult();
    expect(whole.booked).toBe(0);
    // The clock stands still, so the result changes by the price only, and not by funding fees.
    for (const coin of ['BTC', 'ETH']) opened.exchange.market.stepCoin(coin, 0.9, opened.world.clock.now());
    const { result: ofAll } = position.displayedResult();
    position.closePart();
    const { result, booked } = position.displayedResult();
    expect(result / ofAll).toBeCloseTo(0.75, 2);
    expect(booked / ofAll).toBeCloseTo(0.25, 2);
  },
);

test('the costs of a partial liquidation are not part of the result for the rest', () => {
  const flow = (type: string, amount: string) => ({ type, coins: [{ coin: 'USDT', amount }] });
  // Half of the position was liquidated at 90.
  const realized = realizedResultOf([flow('profit', '-10'), flow('liquidation', '-1'), flow('fee', '-0.1')], {
    coin: 'USDT',
    realized: '-10',
  });
  const rest = { positionQuantity: '1', avgPrice: '100' };
  const rates = { maker: '0.0002', taker: '0.0005' };
  expect(
    inNumbers(manualCloseResult(rest, { quantity: 1, price: 90, rates, feeType: 'taker' }, realized)),
  ).toEqual({ result: -10.095, booked: -11.05 });
});

test('a part closed before has paid its own fee, also if the position was opened at the lower rate', () => {
  // 4 were opened at 100 for 0.08, and 1 was closed at 110 for 0.055.
  const [profit, costs, fee] = [10, -0.135, 0.055].map((amount) => new SafeDecimal(amount));
  if (!profit || !costs || !fee) throw new Error('An amount is missing');
  const realized = { profit, costs, fees: costs, closed: { quantity: new SafeDecimal(1), fees: fee } };
  const rates = { maker: '0.0002', taker: '0.0005' };
  const rest = { positionQuantity: '3', avgPrice: '100' };
  expect(
    inNumbers(manualCloseResult(rest, { quantity: 3, price: 110, rates, feeType: 'taker' }, realized)),
  ).toEqual({ result: 29.775, booked: 9.925 });
});
