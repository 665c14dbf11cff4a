import { expect, test, vi } from 'vitest';
import { MultiRichUtils } from './multiRich';
import { createLossSteps } from './usePropTradingMonitor';

// Losses are reported from 4 % on.
test.each([
  ['when the whole percentage changes', ['-39.9', '-40', '-45', '-50'], [40, 50]],
  ['when it becomes smaller', ['-50', '-40'], [50, 40]],
  ['again after it was below 4 %', ['-40', '-25', '-40'], [40, 40]],
  // Missing data looks like a loss of 0 %, and so does a profit. Neither must repeat the last report.
  ['only once if a profit or missing data comes between', ['-40', '12', '-40'], [40]],
])('reports a loss %s', (_, profits, losses) => {
  const report = vi.fn();
  const reportSteps = createLossSteps(report);
  for (const profit of profits) reportSteps({ funds: '1000', profit });
  // Without known funds, nothing is reported.
  reportSteps({ funds: '0', profit: '-40' });
  reportSteps({});
  expect(report.mock.calls.map(([figures]) => figures)).toEqual(
    losses.map((total_trade_loss) => ({ total_trade_loss, total_funds: 1000 })),
  );
});

// Users trade with funds of the exchange: first in a demo currency (`mock`), then with real money.
test.each([
  // VAVERU is the demo currency.
  ['multi_rich_mock', { quote: 'VAVERU' }, true],
  ['multi_rich_mock', { quote: 'USDT', tags: ['prop_trading'] }, false],
  ['multi_rich_mock', {}, false],
  ['multi_rich_real', { quote: 'USDT', tags: ['prop_trading'] }, true],
  ['multi_rich_real', { quote: 'USDT' }, false],
] as const)('%s supports the pair %o: %s', (kind, pair, isValid) => {
  const { tags, ...coins } = { tags: undefined, ...pair };
  expect(MultiRichUtils.isValidSymbol({ ...coins, tags: tags && [...tags] }, kind)).toBe(isValid);
});
