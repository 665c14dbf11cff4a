import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import { parseDualOrderTitle } from './orderTitle';

beforeAll(() => loadTexts());

type TitleParameters = Parameters<typeof parseDualOrderTitle>;

// Orders of the side DUAL_BASE invest BTC, which may be sold for USDT. Only bots have a strategy.
test.each<[strategy: TitleParameters[5], side: TitleParameters[1], tag: TitleParameters[0], title: string]>([
  // The tag "buyTheDip" overrides the side, but only for this strategy.
  ['price_limit', 'DUAL_BASE', 'buyTheDip', 'Buy BTC lower'],
  ['price_limit', 'DUAL_BASE', 'takeProfitAuto', 'BTC take profit'],
  ['price_limit', 'DUAL_CURRENCY', 'dualCoinAuto', 'Buy BTC lower'],
  ['target_return', 'DUAL_BASE', 'takeProfitAuto', 'Calm market: sell higher'],
  ['price_limit_bound', 'DUAL_CURRENCY', 'dualCoinAuto', 'Calm market: buy lower'],
  ['price_limit_market_bound', 'DUAL_BASE', 'buyTheDip', 'BTC take profit'],
  ['price_limit_market_bound', 'DUAL_CURRENCY', 'dualCoinAuto', 'Buy BTC lower'],
  [undefined, 'DUAL_BASE', 'takeProfit', 'BTC-USDT take profit'],
  [undefined, 'DUAL_BASE', 'dualCoin', 'BTC-USDT dual investment'],
  [undefined, 'DUAL_CURRENCY', 'buyTheDip', 'Buy BTC lower'],
  ['cycle_buy', 'DUAL_CURRENCY', 'dualCoinAuto', 'USDT-BTC dual investment'],
  // Without a strategy, neither of these determines a title.
  [undefined, 'DUAL_BASE', 'buyTheDip', ''],
  [undefined, 'unknown', 'dualCoin', ''],
])('the title of strategy %s, side %s, tag %s is "%s"', (strategy, side, tag, title) => {
  expect(parseDualOrderTitle(tag, side, 'BTC', 'USDT', $st, strategy)).toBe(title);
});
