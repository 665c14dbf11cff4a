/*
 * Checks the conversion of a draft into request values by `stopResult` and its validation by
 * `stopProblem`, without rendering anything. The cases only state what differs from a shared bot
 * and an empty draft, and `createCase` merges them. Expected problems are message ids, which `$st`
 * returns here in place of translated texts.
 */
import { expect, test } from 'vitest';
import { emptyDraft, emptyLevel, type StopDraft, stopResult } from './stopDraft';
import { stopProblem, type StopSubject } from './stopProblem';

/**
 * A running long grid in the middle of its range. It has neither `liquidation` nor `delays`, so
 * those checks are skipped unless a test adds the data.
 */
const subject: StopSubject = {
  side: 'sl',
  trend: 'long',
  top: '200',
  bottom: '100',
  currentPrice: '150',
  trades: 12,
  profit: { amount: '20', ratio: '0.1' },
};
/**
 * A limit price also switches the level to closing at that limit. To test a missing limit price, a
 * case has to override `closesAt` itself.
 */
const levelAt = (value: string, limit = ''): StopDraft['level'] => ({
  value,
  limit,
  closesAt: limit ? 'limit' : 'market',
});

interface Case {
  side?: 'tp' | 'sl';
  trend?: 'long' | 'short' | 'no_trend';
  /**
   * Replaces whole fields of the empty draft: a `level` must be complete, as it isn't merged with
   * the empty one.
   */
  draft: Partial<StopDraft>;
}
/**
 * `side` is also passed to `emptyDraft`, which marks the level of a stop-loss as a loss unless the
 * case overrides `isLoss`.
 */
const createCase = ({ side = 'sl', trend = 'long', draft }: Case) => {
  const stopSubject = { ...subject, side, trend };
  return { stopSubject, draft: { ...emptyDraft(side), ...draft } };
};

// `direction`: "1" if the price has to rise to reach the stop, "-1" if it has to fall.
test.each<[string, Case, object]>([
  ['a price', { draft: { level: levelAt('90') } }, { stop_type: 'price', price: '90', direction: '-1' }],
  [
    'a price with a limit',
    { draft: { level: levelAt('90', '89') } },
    { stop_type: 'price_limit', limitPrice: '89' },
  ],
  [
    'a loss in percent, ignoring the limit of an earlier price',
    { draft: { kind: 'profit_ratio', level: levelAt('12.5', '89') } },
    { stop_type: 'profit_ratio', price: '-0.125', limitPrice: undefined },
  ],
  [
    'a profit',
    { side: 'tp', draft: { kind: 'profit_amount', level: levelAt('30') } },
    { price: '30', direction: '1' },
  ],
  [
    'a price above the market for a short grid',
    { trend: 'short', draft: { level: levelAt('190') } },
    { direction: '1' },
  ],
  [
    'only the upper stop of a neutral grid',
    { trend: 'no_trend', draft: { high: levelAt('220', '221'), isDelayed: true, delay: '30' } },
    { price: '', stopLossHigh: '220', delay: '30', stop_type: 'price_limit', limitHighPrice: '221' },
  ],
  ['no delay without a stop', { draft: { isDelayed: true, delay: '30' } }, { price: '', delay: '' }],
])('converts %s into the values for the request', (_name, stopCase, result) => {
  const { draft, stopSubject } = createCase(stopCase);
  // Compares only the fields that a case names. For example, a loss of 12.5% is sent as -12.5 /
  // 100 = -0.125, and its limit is dropped since only prices can have one. An upper stop alone is
  // enough to keep the delay.
  expect(stopResult(draft, stopSubject)).toMatchObject(result);
});

// Percentages are compared in the unit of the field: the ratio of 0.1 counts as 10, which has
// reached a take-profit of 8 but not one of 12.
test.each<[Case, string | undefined]>([
  [{ draft: { level: emptyLevel } }, undefined],
  // Above the current price of 150.
  [{ draft: { level: levelAt('160') } }, 'grid_bullish_stop_loss_error_2'],
  [{ draft: { level: levelAt('90') } }, undefined],
  [{ draft: { level: levelAt('90'), isDelayed: true } }, 'running_stop_delay_missing'],
  [{ draft: { level: { ...levelAt('90'), closesAt: 'limit' } } }, 'running_stop_limit_missing'],
  // The profit is 10% already.
  [{ side: 'tp', draft: { kind: 'profit_ratio', level: levelAt('8') } }, 'running_stop_profit_reached'],
  [{ side: 'tp', draft: { kind: 'profit_ratio', level: levelAt('12') } }, undefined],
  // A stop-loss at a profit of 25 is reached already, as the profit is only 20.
  [{ draft: { kind: 'profit_amount', isLoss: false, level: levelAt('25') } }, 'running_stop_profit_reached'],
  // The take-profit of a neutral grid is a number of trades. It has traded 12 times already.
  [{ side: 'tp', trend: 'no_trend', draft: { level: levelAt('12') } }, 'trade_no_trend_tp_price_error'],
  [{ side: 'tp', trend: 'no_trend', draft: { level: levelAt('13') } }, undefined],
])('validates %j: %s', (stopCase, problem) => {
  const { draft, stopSubject } = createCase(stopCase);
  expect(stopProblem(draft, stopSubject)).toBe(problem);
});

// Any comparison with `NaN` is false, so without a check of its own even a valid number would be
// rejected with a misleading minimum.
test('rejects a number of trades while that of the bot is unknown', () => {
  const stopSubject = { ...subject, side: 'tp', trend: 'no_trend', trades: Number.NaN } as const;
  const draft = { ...emptyDraft('tp'), level: levelAt('13') };
  expect(stopProblem(draft, stopSubject)).toBe('error_code_FIGURE_UNKNOWN');
});

test('compares stops of a waiting bot with its trigger price', () => {
  // While a bot is waiting, `currentPrice` is its trigger price.
  const waitingSubject = { ...subject, currentPrice: '120', isWaiting: true };
  const problemOf = (value: string) =>
    stopProblem({ ...emptyDraft('sl'), level: levelAt(value) }, waitingSubject);
  // 130 would be a valid stop-loss below the usual price of 150, so its rejection proves that the
  // trigger price of 120 is used.
  expect([problemOf('130'), problemOf('110')]).toEqual(['running_ends_at_once', undefined]);
});

// A stop exactly at the liquidation price is too late as well, see the long bot at 80. For a
// neutral grid, one late stop is enough: 90 is fine, but 230 is beyond 220.
test.each<['long' | 'short' | 'no_trend', string, string, boolean]>([
  ['long', '90', '', false],
  ['long', '80', '', true],
  ['short', '210', '', false],
  ['short', '230', '', true],
  ['no_trend', '90', '230', true],
  ['no_trend', '90', '210', false],
])(
  'for a %s bot with liquidation at 80 and 220, stops at "%s" and "%s" are too late: %s',
  (trend, low, high, isLate) => {
    const stopSubject = { ...subject, trend, liquidation: { up: { at: '220' }, down: { at: '80' } } };
    const problem = isLate ? 'running_liquidation_before_stop' : undefined;
    // All these stops are on the right side of the price of 150, and those of the neutral grid are
    // outside its range. Otherwise `stopProblem` would return a direction error before it gets to
    // the liquidation.
    expect(stopProblem({ ...emptyDraft('sl'), level: levelAt(low), high: levelAt(high) }, stopSubject)).toBe(
      problem,
    );
  },
);
