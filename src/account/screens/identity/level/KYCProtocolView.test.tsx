/*
 * Checks under which identity level trading is listed, by matching the rendered text of the whole
 * view. The signed-in account has a low risk level, so the cases differ only in their KYC data.
 */
import { render } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { AccountAction, AccountRiskLevel } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { KYCProtocolView } from './KYCProtocolView';

beforeEach(() => void dispatch(AccountAction.signIn, { userId: '1', riskLevel: AccountRiskLevel.low }));

// `textContent` joins the texts without spaces, so "Level 1Deposit" means that the benefit
// directly follows the title. `(?!Deposit)` demands that it doesn't.
test.each([
  ['level 1', {}, /Level 1Deposit coins, trade.+Level 2Needed to buy coins/],
  [
    'level 2, if the exchange requires it',
    { OnlyKyc2: true },
    /Level 1(?!Deposit).+Level 2Deposit coins, trade.+Needed to buy coins/,
  ],
  ['no level, if the user is exempt', { userLevel: 99 }, /Level 1(?!Deposit).+Level 2(?!Deposit)/],
])('lists trading as a benefit of %s', (_level, user, expected) => {
  const { container } = render(<KYCProtocolView kycData={{ kycLevel: 0, lv2Info: undefined, ...user }} />);
  expect(container.textContent).toMatch(expected);
});
