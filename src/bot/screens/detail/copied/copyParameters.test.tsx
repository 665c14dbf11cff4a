/*
 * Checks that the leader's share of a copy appears in its settings and that the report agrees with
 * them. The records are written by hand and converted like answers of the exchange, so no test
 * depends on a response.
 */
import { render, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { leaderShareText } from '@/bot/copy/leaderShareTexts';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { ParametersTab } from '@/bot/screens/detail/parameters/ParametersTab';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { leaderParameters } from './copyParameters';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

// Each pattern is tied to the start of the report's sentence, as the wording differs by type while
// the amount stays the same.
test.each([
  ['smart_copy', /^The total profit is what is left/],
  // A purchase has no total profit.
  ['twap', /^Leader's share/],
])("the settings and the report of an ended copy show the same leader's share: %s", (type, text) => {
  // `given_share_profit` is the amount that both places must show in the quote coin, here as
  // "0.1862 USDT".
  const copy = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: type,
    base: 'ETH',
    quote: 'USDT',
    status: 'canceled',
    copy_from: '2',
    copy_type: 'copy_trade',
    hm_order_data: { kol_nickname: 'Ada', share_ratio: '0.1', given_share_profit: '0.1862' },
  });
  // The conversion can return nothing, so this stops the test early and narrows the type for the
  // lines below.
  if (!copy) throw new Error('This is no copy');
  expect(leaderParameters(copy).map(({ value }) => value)).toContain('0.1862 USDT');
  expect(leaderShareText(copy)).toContain('0.1862 USDT');
  expect(leaderShareText(copy)).toMatch(text);
});

test("a copy of a trader shows the leader's share, also if the leader hides the settings of the strategies", () => {
  // The ratio 0.1 must appear as "10%" although `parameter_hidden` is set.
  const copy = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'copy_bot',
    quote: 'USDT',
    status: 'open',
    copy_from: '2',
    copy_type: 'copy_trade',
    hm_order_data: { kol_nickname: 'Ada', share_ratio: '0.1', parameter_hidden: true, group_info: {} },
  });
  if (!copy) throw new Error('This is no copy');
  render(<ParametersTab bot={copy} isVisible />);
  expect(screen.getByText('10%')).toBeTruthy();
  expect(screen.queryByText('Hidden by the leader')).toBeNull();
});
