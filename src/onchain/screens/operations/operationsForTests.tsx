import { act, fireEvent, render, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import type { ChosenFees, OperationChoices } from '@/onchain/operations/choices';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';

export const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18, price: '2500' });
export const usdc = toToken({
  token_address: `0x${'1'.repeat(40)}`,
  symbol: 'USDC',
  decimals: 6,
  price: '1',
});
export const recipient = `0x${'2'.repeat(40)}`;
export const gas = { base_fee: '20000000000', priority_fee: '1000000000', gas_limit: '21000' };
// (20 + 1) gwei for each of 21,000 units of gas.
export const fees: ChosenFees = { ...gas, type: 'medium', fee: '0.000441' };
export const createTransfer = (amount: string): OperationChoices['send'] => ({
  token: usdc,
  to_address: recipient,
  amount,
  fees,
});

export const openTransaction = vi.fn<typeof AccountService.generateMfaParams>();
export const post = vi.fn<(options: { url: string; data?: Record<string, unknown> }) => unknown>();
/** Its `record` is what the server returns for the app's operation id. Without one, the history doesn't contain the operation. */
export const serverHistory: { record?: object } = {};

/** Mocks the server for each test of a file, and renders the hosts of the confirmation sheets. */
export const mockOperationsForEachTest = () => {
  beforeEach(() => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    // A closed port: all requests are mocked below.
    setDependenciesForTests('http://127.0.0.1:9');
    serverHistory.record = undefined;
    // Without items to verify, the user needs to enter no codes.
    openTransaction.mockReset().mockReturnValue(of({ txn_id: 't1', verify_items: [] }));
    post.mockReset().mockReturnValue(of({ code: 0, data: { tx_id: '5' } }));
    vi.spyOn(AccountService, 'generateMfaParams').mockImplementation(openTransaction);
    vi.spyOn(Network, 'post').mockImplementation((options) => post(options as never) as never);
    vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
      if (!url.includes('history_detail')) return of({}) as never;
      // 40011100: the history doesn't contain the operation.
      return (
        serverHistory.record ? of(serverHistory.record) : throwError(() => ({ code: 40011100 }))
      ) as never;
    });
    render(
      <>
        <SheetHost />
        <OverlayHost />
      </>,
    );
  });
  afterEach(() => {
    act(discardSheets);
    vi.useRealTimers();
  });
};

/** Labels of the confirmation buttons. */
export const confirmButton = { name: /^(Send|Swap|Move|Speed up|Cancel it)$/ };
export const confirm = async () => fireEvent.click(await screen.findByRole('button', confirmButton));
export const sentRequests = () => post.mock.calls.map(([{ url, data }]) => [url.split('/').at(-1), data]);
