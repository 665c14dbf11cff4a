/*
 * Checks the sign of the position sizes on the resume sheet, for a coin-margined grid and one in
 * USDT. Only the preview hook is replaced; the order comes from the real conversion of a server
 * record.
 */
import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import GridFuturesResumePositionContainer from './GridFuturesResumePositionContainer';

// Spreading the loaded module keeps its other exports, such as `resumeGrid`, real.
vi.mock('@/bot/change/pause/pauseFuturesGrid', async (load) => ({
  ...(await load<object>()),
  usePauseResumeCheckInfo: () => ({
    info: { check_result: true, estimate_position_after: '-700' },
    isLoading: false,
  }),
}));

test.each([
  // Coin-margined grids trade dollars: 500 short is a long position in BTC.
  ['USDT.PERP', 'BTC', ['500', '700']],
  ['BTC.PERP', 'USDT', ['-500', '-700']],
])('shows the direction of a position in %s/%s', (base, quote, positions) => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  // Both cases start from the same position of -500 and the same estimate of -700, so only the
  // pair can cause the different signs.
  const data = { status: 'paused', top: '90', bottom: '50', row: 10, trend: 'short', position: '-500' };
  const record = { hm_order_id: '1', hm_order_type: 'future_grid_v4', base, quote, status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: data });
  const grid = order?.exchangeGridV4FuturesOrder;
  if (!grid) throw new Error('This is no futures grid');
  const pair = pairForTests(`${base}/${quote}`);
  render(
    <GridFuturesResumePositionContainer
      order={order}
      grid={grid}
      symbol={pair}
      displayedPair={pair}
      onDone={() => {}}
    />,
  );
  // The `^` makes the sign count: `^500` doesn't match "-500". The `\b` prevents a match with a
  // longer number such as 5000.
  for (const position of positions) expect(screen.getByText(new RegExp(`^${position}\\b`))).toBeTruthy();
});
