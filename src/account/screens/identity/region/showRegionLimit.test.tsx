import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { goBack, navigate } from '@/app/base/route/navigation';
import { appSheet } from '@/component/sheet/appSheet';
import { DataReportTool } from '@/network/report/DataReportTool';
import { Constants } from '@/platform/constants';
import { showRegionLimit } from './showRegionLimit';
import type { USRegionLimitType } from './USRegionLimitType';

vi.mock('@/app/base/route/navigation', () => ({
  goBack: vi.fn<typeof goBack>(),
  navigate: vi.fn<typeof navigate>(),
}));

const url = 'https://us.example.com';

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  Constants.velkor_US_URL = url;
});
afterEach(() => {
  vi.useRealTimers();
  Constants.velkor_US_URL = '';
  Constants.isDunra = false;
});

const jump = 'jump_android';
test.each<[USRegionLimitType, isConfirmed: boolean, outcome: { [what: string]: unknown }]>([
  ['kyc_level1_ip', true, { back: 1, opened: url, reported: jump }],
  ['kyc_level1_ip', false, { reported: 'cancel' }],
  ['kyc_level1_not_support', true, { opened: url, reported: jump }],
  ['kyc_level1_not_support', false, { corrected: 'kycInfo' }],
  ['kyc_level1_forbidden', true, { back: 1 }],
  ['kyc_level1_forbidden', false, { corrected: 'kycInfo' }],
])('%s, confirmed: %s', (kind, isConfirmed, outcome) => {
  const report = vi.spyOn(DataReportTool, 'reportJumpUSState').mockReturnValue(undefined);
  const present = vi.spyOn(appSheet, 'present').mockReturnValue(undefined);
  const backToForm = vi.fn<(part: string) => void>();
  const answer = () => {
    showRegionLimit(kind, backToForm);
    const { onConfirm } = present.mock.lastCall![1].props as { onConfirm: (isConfirmed: boolean) => void };
    onConfirm(isConfirmed);
    vi.runAllTimers();
  };

  answer();
  expect({
    back: vi.mocked(goBack).mock.calls.length || undefined,
    opened: vi.mocked(navigate).mock.lastCall?.[1],
    reported: report.mock.lastCall?.[0],
    corrected: backToForm.mock.lastCall?.[0],
  }).toEqual({ back: undefined, ...(outcome.opened ? { opened: { url } } : {}), ...without(outcome) });

  vi.clearAllMocks();
  Constants.isDunra = true;
  answer();
  expect(goBack).toHaveBeenCalledOnce();
  expect([navigate, report, backToForm].some((called) => vi.mocked(called).mock.calls.length > 0)).toBe(
    false,
  );
});

const without = ({ opened: _opened, ...others }: { [what: string]: unknown }) => others;
