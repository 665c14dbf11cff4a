/*
 * Runs one table of cases through both exported rules, so each row pins the permission and the
 * required level together. Edition is read from the shared `Constants.isDunra`, while risk level
 * and identity data are passed as arguments.
 */
import { afterEach, expect, test } from 'vitest';
import { AccountRiskLevel } from '@/account/state/accountInfo';
import { Constants } from '@/platform/build/constants';
import type { KycData } from './KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from './kycRules';

const { low, high } = AccountRiskLevel;

afterEach(() => {
  // The flag lives on a shared object, so a row that sets it to true would otherwise leave it on
  // after the test.
  Constants.isDunra = false;
});

test.each<
  [string, Partial<KycData> | undefined, AccountRiskLevel, isDunra: boolean, allowed: boolean, 1 | 2]
>([
  ['level 0', { kycLevel: 0 }, low, false, false, 1],
  ['level 1', { kycLevel: 1 }, low, false, true, 1],
  ['level 1 in the sister edition', { kycLevel: 1 }, low, true, false, 2],
  ['level 1 at high risk', { kycLevel: 1 }, high, false, false, 2],
  ['level 2 at high risk', { kycLevel: 2 }, high, true, true, 2],
  // Exempt users may trade at any level, so their required level doesn't matter.
  ['an exempt user', { kycLevel: 0, userLevel: 99 }, high, true, true, 1],
  [
    'an exempt user who must reach level 2',
    { kycLevel: 1, userLevel: 99, OnlyKyc2: true },
    low,
    false,
    false,
    2,
  ],
  ['a user whose data is still loading', undefined, low, false, true, 1],
  ['a user whose data is still loading, in the sister edition', undefined, low, true, false, 2],
])(
  '%s: can deposit, withdraw and trade: $4, required level: $5',
  (_name, kycData, riskLevel, isDunra, isAllowed, level) => {
    Constants.isDunra = isDunra;
    // With `undefined` data the level is `undefined`: `undefined !== 0` allows a low-risk account,
    // but `undefined === 2` refuses it in the sister edition.
    expect(enableDW_Trade({ riskLevel }, kycData as KycData | undefined)).toBe(isAllowed);
    expect(enableDWTradeNeedKYCLevel({ riskLevel }, kycData as KycData | undefined)).toBe(level);
  },
);
