import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { DataReportTool } from '@/base/report/DataReportTool';
import { listShownEvent } from './listShownEvent';
import { SwitchableTickerPage } from './SwitchableTickerPage';

// Renders only the id of the list.
vi.mock('@/market/screens/list/DynamicTickerPageView', () => ({
  DynamicTickerPageView: ({ menuId }: { menuId: string }) => `list ${menuId}`,
}));
beforeEach(() => vi.spyOn(DataReportTool, 'reportEvent').mockReturnValue());

test('switching shows the other list, and is reported to analytics on the next visit', async () => {
  const onChange = vi.fn();
  const list = { marketType: 'RWA', page: 'RWA_US_STOCK_TOKEN', onChange } as const;
  const { rerender } = render(<SwitchableTickerPage {...list} focused />);
  // Futures are shown first.
  expect(screen.getByText('list FUTURE_US_STOCK_TOKEN')).toBeDefined();
  expect(onChange).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('tab', { name: 'Spot' }));
  expect(screen.getByText('list RWA_US_STOCK_TOKEN')).toBeDefined();
  expect(onChange).toHaveBeenCalledWith('SPOT');
  // The analytics event is sent when the page becomes visible, not when the list is switched.
  expect(DataReportTool.reportEvent).toHaveBeenCalledOnce();
  rerender(<SwitchableTickerPage {...list} focused={false} />);
  rerender(<SwitchableTickerPage {...list} focused />);
  expect(DataReportTool.reportEvent).toHaveBeenLastCalledWith(
    'xstock_list_show',
    ['channel_firebase'],
    expect.objectContaining({ position: 'app_market_rwa_stock_spot', from: '' }),
  );
});

test.each([
  [{ marketType: 'FUTURES', page: 'FUTURE_US_STOCK_TOKEN' }, 'app_market_future_1'],
  // US stock tokens have this tag.
  [{ marketType: 'SPOT', tag: 'snarlow_topic_ai' }, 'app_market_spot_1'],
  [{ marketType: 'RWA', page: 'RWA_US_STOCK_TOKEN', switchSide: 'FUTURES' }, 'app_market_rwa_stock_future'],
  // Only lists of stock tokens have a position.
  [{ marketType: 'SPOT', tag: 'meme_recommend' }, undefined],
] as const)('reports %o with the position %s', (location, position) => {
  expect(listShownEvent(location)?.position).toBe(position);
});
