/*
 * Checks analytics events by the body of the request that is finally sent, so the report functions
 * and the batching behind them run together. Only `fetch` and the timers are replaced.
 */
import { expect, test, vi } from 'vitest';
import { WalletReportUtils } from './reports';

test('sends the values of each event, and defaults for missing fees', async () => {
  const send = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
  // Events are sent together after a delay.
  vi.useFakeTimers();
  // Reports must follow the switch to fake timers, because `runAllTimersAsync` can't advance a
  // delay that was started on a real timer.
  WalletReportUtils.reportClickWithdrawAction({ tx_id: '7' }, 'USDC');
  WalletReportUtils.reportClickWithdrawAction({ tx_id: '8' }, 'USDC', { isToExchange: true });
  const fees = { gas_type: 'fast', base_fee: '12', priority_fee: '1' } as const;
  WalletReportUtils.reportSwapSubmit({ tx_id: '9', ...fees }, true, '0.5');
  // Without the optional hash.
  WalletReportUtils.reportMainHistoryDetail('pending', 'swap', '9');
  await vi.runAllTimersAsync();
  vi.useRealTimers();

  // Analytics have their own names of speeds: "avg" is medium, "high" is fast.
  const sent = { chain_id: 1, gas_type: 'avg', base_fee: '0', priority_fee: '0', token_symbol: 'USDC' };
  // One body holds all four events in the order of the calls. `toMatchObject` ignores additional
  // fields, but not additional events.
  expect(JSON.parse(String(send.mock.lastCall?.[1]?.body))).toMatchObject([
    { name: 'action_click_withdraw_send', data: { tx_id: '7', ...sent } },
    { name: 'action_click_withdraw_transfer', data: { tx_id: '8', ...sent } },
    {
      name: 'action_click_swap_submit',
      data: { tx_id: '9', chain_id: 1, ...fees, gas_type: 'high', is_auto: true, slippage: '0.5' },
    },
    { name: 'view_main_history_detail_page', data: { status: 'pending', tx_hash: '', chain_id: 1 } },
  ]);
});
