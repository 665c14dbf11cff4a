/*
 * Renders the confirmation sheet for a swap between two contracts with the same shortened form,
 * and checks that both are shown in full.
 */
import { render, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { AddressUtils } from '@/onchain/address';
import { toRouteQuote } from '@/onchain/records/operations';
import { toToken } from '@/onchain/records/tokens';
import { checksumAddress } from '@/wallet/address/ethereum';
import OperationSheet from './OperationSheet';

// Two contracts that look the same when they are shortened.
const [token, imitation] = [
  '0x78af5640dea811411b3d0efcfd344887ab4c9dac',
  '0x78af5661d2d133fda8ce6998d7f54d9daa4c9dac',
] as const;
/**
 * Both tokens get the same symbol, name and decimals, so that the address is all that tells them
 * apart.
 */
const usdc = (token_address: string) =>
  toToken({ token_address, symbol: 'USDC', name: 'USD Coin', decimals: 6 });

test('shows whole contracts, as an imitation can have the name and the first and last digits of a known token', () => {
  // Secures the premise: if the shortened form ever showed more digits, these two addresses would
  // no longer prove anything and would have to be replaced.
  expect(AddressUtils.toDisplayString(imitation)).toBe(AddressUtils.toDisplayString(token));
  setDependenciesForTests('http://127.0.0.1:9');
  // The sheet also requests gas prices and the user's wallet, which this test doesn't need.
  vi.spyOn(Network, 'get').mockReturnValue(of({}) as never);
  // The quote names the same contracts in the same direction as the tokens in `choice` below.
  const quote = toRouteQuote({ in_token: token, out_token: imitation, in_amount: '5', out_amount: '4' });
  const fees = { base_fee: '1', priority_fee: '1', gas_limit: '1', type: 'medium', fee: '0.1' } as const;
  render(
    <OperationSheet
      kind="swap"
      choice={{ in_token: usdc(token), out_token: usdc(imitation), quote, tax: '0', fees, is_auto: true }}
      warnings={[]}
      onConfirm={vi.fn()}
      onCancel={vi.fn()}
    />,
  );
  // Whitespace is removed, so the check doesn't depend on how the digits are grouped. A shortened
  // address would also match the pattern and make the comparison fail.
  const displayedContracts = screen
    .getAllByText(/^0x/)
    .map(({ textContent }) => textContent?.replaceAll(/\s/g, ''));
  // The order counts: first the contract that is paid, then the one that is received. The inputs
  // are in lower case, while the sheet shows the checksum form.
  expect(displayedContracts).toEqual([token, imitation].map(checksumAddress));
});
