/*
 * Checks which paid amount the confirmation sheet shows when a pending swap is cancelled. The raw
 * record goes through `toHistoryRecord` first, and the formatters return text ids unchanged, so
 * titles are compared as ids.
 */
import { expect, test } from 'vitest';
import type { ChosenFees } from '@/onchain/operations/choices';
import { toHistoryRecord } from '@/onchain/records/ownWallet';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { type Formatters, operationSheetContents } from './operationSheetContents';

/**
 * Cancelling uses only `st` and `feeText`. The cast covers the absent `format` and `owner`.
 */
const formatters = { st: (id: string) => id, feeText: String } as unknown as Formatters;

test.each([
  ['the paid amount with its own token', '1.5', { amount: '1.5', token: { symbol: 'ETH' } }],
  // An unknown amount would disable the confirmation.
  ['no amount if it is unknown', undefined, undefined],
])('the replacement of a pending swap shows %s', (_, in_amount, paidAmount) => {
  const record = toHistoryRecord({
    status: 'pending',
    swap: {
      in_token: { token_address: ETH_ADDRESS, symbol: 'ETH' },
      out_token: { token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG' },
      in_amount,
      out_amount: '3000',
    },
  });
  const fees: ChosenFees = { type: 'medium', base_fee: '1', priority_fee: '1', gas_limit: '21000', fee: '1' };
  expect(operationSheetContents.cancel({ record, fees }, formatters)).toMatchObject({
    title: 'onchain_confirm_cancel',
    ...(paidAmount && { paidAmount }),
  });
  // `toMatchObject` ignores additional properties, so the case without an amount needs this check
  // that the key is left out altogether.
  expect('paidAmount' in operationSheetContents.cancel({ record, fees }, formatters)).toBe(
    paidAmount !== undefined,
  );
});
