import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { saveKYCLevel1 } from '@/account/kyc/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { submitLevelOne } from './submitLevelOne';

vi.mock('@/account/kyc/requests', () => ({ saveKYCLevel1: vi.fn<typeof saveKYCLevel1>() }));
vi.mock('@/account/kyc/kycSlice', () => ({ refreshKycData: vi.fn<typeof refreshKycData>() }));

const page = {
  // Only for analytics.
  openedAt: 0,
  onDone: vi.fn<() => void>(),
  onRegionLimit: vi.fn<(kind: string) => void>(),
  onProblem: vi.fn<(text: string) => void>(),
};

beforeEach(() => {
  vi.clearAllMocks();
  setDependenciesForTests('http://127.0.0.1');
});

test('closes the page after the server has accepted the form', () => {
  vi.mocked(saveKYCLevel1).mockReturnValue(of({}));
  submitLevelOne({}, page);
  expect(page.onDone).toHaveBeenCalledOnce();
});

const us = 'KYC_NOT_SUPPORT_US_REGION_ERROR';
const forbidden = 'KYC_FORBIDDEN_REGION_ERROR';
// Errors about unsupported regions open a sheet, `limit`, and are recognized by their message alone. All others appear as text.
test.each<[unknown, limit: string | undefined, text: RegExp]>([
  // With both regions in one message, the more specific one counts.
  [{ code: -1, message: `${forbidden} ${us}` }, 'kyc_level1_not_support', /^$/],
  [{ code: -1000, message: forbidden }, 'kyc_level1_forbidden', /^$/],
  // Without a region, -1000 means a wrong verification code, and -1002 a phone number that belongs to another account.
  [{ code: -1000, message: 'wrong' }, undefined, /code is wrong/],
  [{ code: -1002, message: 'used' }, undefined, /another account/],
  [{ code: -7, message: 'closed today' }, undefined, /closed today/],
])('shows the error %j in a sheet or as text, and keeps the page open', (error, limit, text) => {
  vi.mocked(saveKYCLevel1).mockReturnValue(throwError(() => error));
  submitLevelOne({}, page);
  expect(page.onDone).not.toHaveBeenCalled();
  expect(page.onRegionLimit.mock.calls).toEqual(limit ? [[limit]] : []);
  expect(page.onProblem.mock.lastCall?.[0] ?? '').toMatch(text);
});

test('reloads the level after a lost response, as the form may have been accepted', () => {
  vi.mocked(saveKYCLevel1).mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));
  submitLevelOne({}, page);
  expect(page.onProblem).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^We didn't get an answer/));
  expect(refreshKycData).toHaveBeenCalledOnce();
});
