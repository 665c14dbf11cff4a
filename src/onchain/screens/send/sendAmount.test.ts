import { beforeAll, expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import { checkSendAmount, maxSendAmount } from './sendAmount';

beforeAll(() => loadTexts());

const usdc = { token_address: `0x${'1'.repeat(40)}`, symbol: 'USDC', decimals: 6 };
const eth = { token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18 };
const usdcConditions = { token: usdc, balance: '10.5', ethBalance: '1', fee: '0.001' };
const longConditions = { ...usdcConditions, token: { ...usdc, decimals: 18 }, balance: '1.234567890123' };
const ethConditions = { token: eth, balance: '1', ethBalance: '1', fee: '0.001' };

test.each([
  ['', usdcConditions, undefined],
  // While an amount is 0, the user is still typing.
  ['0', usdcConditions, undefined],
  ['0.0000001', usdcConditions, 'The minimum is 0.000001 USDC'],
  ['10.5', usdcConditions, undefined],
  ['10.500001', usdcConditions, 'At most 10.5 USDC'],
  ['1.1234567', usdcConditions, 'Enter at most 6 decimals'],
  ['1', { ...usdcConditions, balance: '0' }, 'No balance available'],
  // Without ETH for the fee, no amount can be sent. This error has priority over the one for too many decimals.
  ['1.1234567', { ...usdcConditions, ethBalance: '0' }, "You don't have enough ETH for the network fee"],
  // Transfers to the exchange must reach its minimum deposit.
  ['4', { ...usdcConditions, minDeposit: 5 }, 'The minimum is 5 USDC'],
  // Unknown balances and fees aren't the user's error.
  ['1', { ...usdcConditions, ethBalance: 'NaN', fee: 'NaN' }, undefined],
  ['0.999', ethConditions, undefined],
  ['0.9991', ethConditions, 'At most 0.999 ETH'],
  // For ETH, the fee is paid from `balance`, and `ethBalance` is ignored.
  ['0.1', { ...ethConditions, balance: '0.0005' }, "You don't have enough ETH for the network fee"],
  ['2', { ...usdcConditions, token: { ...usdc, decimals: 0 }, balance: '3' }, undefined],
  // The whole balance can be sent, whatever its digits.
  ['1.234567890123', longConditions, undefined],
  ['1.234567890122', longConditions, 'Enter at most 8 decimals'],
  ['1.5', { ...usdcConditions, token: { ...usdc, decimals: 0 }, balance: '3' }, 'Enter a whole number'],
])('for the amount "%s", returns the error "$2"', (text, conditions, problem) => {
  expect(checkSendAmount(text, conditions, $st)).toBe(problem);
});

test.each([
  [{ ...usdcConditions, balance: '1.23456789' }, '1.234567'],
  [longConditions, '1.234567890123'],
  // Amounts of ETH have at most 8 decimals.
  [{ ...ethConditions, fee: '0.000000001' }, '0.99999999'],
  [{ ...ethConditions, balance: '0.0005' }, '0'],
  [{ ...ethConditions, fee: 'NaN' }, 'NaN'],
])(
  'limits the amount to the balance, for ETH without the fee, and to "NaN" if one of them is unknown',
  (conditions, maxAmount) => {
    expect(maxSendAmount(conditions)).toBe(maxAmount);
  },
);
