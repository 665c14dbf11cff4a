import { render } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction, AccountRiskLevel } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { KYCProtocolView } from './KYCProtocolView';

beforeEach(() => void dispatch(AccountAction.signIn, { userId: '1', riskLevel: AccountRiskLevel.low }));

test.each([
  ['level 1', false, /Level 1Deposit coins, trade.+Level 2Also buy coins/],
  [
    'level 2, if the exchange requires it',
    true,
    /Level 1(?!Deposit).+Level 2Deposit coins, trade.+Also buy coins/,
  ],
])('lists trading as a benefit of %s', (_level, OnlyKyc2, expected) => {
  const { container } = render(<KYCProtocolView kycData={{ kycLevel: 0, lv2Info: undefined, OnlyKyc2 }} />);
  expect(container.textContent).toMatch(expected);
});
