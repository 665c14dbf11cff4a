import { expect, test } from 'vitest';
import { realizedResultOf } from '@/futures/records/realizedResult';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type CloseResult, manualCloseResult } from './closeResult';
import { openExchange } from './exchangeForTests';
import { openPositionOfKind } from './positionsForTests';

const inNumbers = ({ result, earlierProfit }: CloseResult) => ({
  result: result.toNumber(),
  earlierProfit: earlierProfit.toNumber(),
});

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
      const { result, earlierProfit } = inNumbers(position.displayedResult());
      const promised = result + earlierProfit;
      position.close();
      const recordedProfit = position.recordedProfit();
      const received = position.paidAmount();
      /** Allowed difference, in the margin coin. */
      const tolerance = kind.endsWith('CoinMargined') ? 1e-7 : 0.01;
      const isRight = [promised, recordedProfit].every((sum) => Math.abs(sum - received) < tolerance);
      return isRight ? [] : [{ kind, promised, recordedProfit, received }];
    });
    expect(faults).toEqual([]);
    expect(opened.exchange.ledger.check()).toEqual([]);
  },
);

test.each(['CROSS', 'ISOLATED', 'oneClick', 'oneClickCoinMargined'] as const)(
  'the loss of a part closed before is not part of the result for the rest (%s)',
  (kind) => {
    const opened = openExchange();
    const position = openPositionOfKind[kind](opened, 'BUY');
    expect(inNumbers(position.displayedResult()).earlierProfit).toBe(0);
    // The clock stands still, so the result changes by the price only, and not by funding fees.
    for (const coin of ['BTC', 'ETH']) opened.exchange.market.stepCoin(coin, 0.9, opened.world.clock.now());
    const { result: resultOfAll } = inNumbers(position.displayedResult());
    position.closePart();
    const { result, earlierProfit } = inNumbers(position.displayedResult());
    // `closePart` has closed a quarter.
    expect(result / resultOfAll).toBeCloseTo(0.75, 2);
    expect(earlierProfit / resultOfAll).toBeCloseTo(0.25, 2);
  },
);

/** Fee rates of 0.02 % and 0.05 %. */
const rates = { maker: '0.0002', taker: '0.0005' };

test('the costs of a partial liquidation are not part of the result for the rest', () => {
  const flow = (type: string, amount: string) => ({ type, coins: [{ coin: 'USDT', amount }] });
  // 2 were opened at 100 for a fee of 0.1, and 1 of them was liquidated at 90 for a fee of 1.
  const realized = realizedResultOf([flow('profit', '-10'), flow('liquidation', '-1'), flow('fee', '-0.1')], {
    coin: 'USDT',
    realized: '-10',
  });
  const rest = { positionQuantity: '1', avgPrice: '100' };
  const closing = { quantity: 1, price: 90, rates, feeType: 'taker' } as const;
  expect(inNumbers(manualCloseResult(rest, closing, realized))).toEqual({
    // Loss of 10, half of the opening fee (0.05), and the closing fee: 0.05 % of 90.
    result: -10.095,
    // Loss of 10, half of the opening fee, and the liquidation fee.
    earlierProfit: -11.05,
  });
});

test('a part closed before has paid its own fee, also if the position was opened at the lower rate', () => {
  // 4 were opened at 100 for a fee of 0.08, and 1 of them was closed at 110 for a fee of 0.055.
  const fees = new SafeDecimal('-0.135');
  const closed = { quantity: new SafeDecimal(1), fees: new SafeDecimal('0.055') };
  const realized = { profit: new SafeDecimal(10), costs: fees, fees, closed };
  const rest = { positionQuantity: '3', avgPrice: '100' };
  const closing = { quantity: 3, price: 110, rates, feeType: 'taker' } as const;
  expect(inNumbers(manualCloseResult(rest, closing, realized))).toEqual({
    // Profit of 30, less three quarters of the opening fee (0.06), and the closing fee: 0.05 % of 330.
    result: 29.775,
    // Profit of 10, less a quarter of the opening fee (0.02), and its closing fee of 0.055.
    earlierProfit: 9.925,
  });
});
