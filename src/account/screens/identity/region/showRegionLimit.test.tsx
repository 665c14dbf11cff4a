import { render, screen } from '@testing-library/react';
import type { ReactElement } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { goBack, navigate } from '@/base/route/navigation';
import * as sheets from '@/component/sheet/appSheet';
import { DataReportTool } from '@/network/report/DataReportTool';
import { Constants } from '@/platform/build/constants';
import { showRegionLimit } from './showRegionLimit';
import type { USRegionLimitType } from './USRegionLimitType';

vi.mock('@/base/route/navigation', () => ({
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
const opened = ['link', { url }];
test.each<[USRegionLimitType, isConfirmed: boolean, outcome: object]>([
  ['kyc_level1_ip', true, { back: [[]], opened: [opened], reported: [[jump]] }],
  ['kyc_level1_ip', false, { reported: [['cancel']] }],
  ['kyc_level1_not_support', true, { opened: [opened], reported: [[jump]] }],
  ['kyc_level1_not_support', false, { corrected: [['kycInfo']] }],
  ['kyc_level1_forbidden', true, { back: [[]] }],
  ['kyc_level1_forbidden', false, { corrected: [['kycInfo']] }],
])('%s, confirmed: %s', (kind, isConfirmed, outcome) => {
  const report = vi.spyOn(DataReportTool, 'reportJumpUSState').mockReturnValue(undefined);
  const open = vi.spyOn(sheets, 'openSheet').mockReturnValue(() => {});
  const backToForm = vi.fn<(part: string) => void>();
  const answer = () => {
    vi.clearAllMocks();
    showRegionLimit(kind, backToForm);
    const { onConfirm } = open.mock.lastCall![0].props as { onConfirm: (isConfirmed: boolean) => void };
    onConfirm(isConfirmed);
    vi.runAllTimers();
    return {
      back: vi.mocked(goBack).mock.calls,
      opened: vi.mocked(navigate).mock.calls,
      reported: report.mock.calls,
      corrected: backToForm.mock.calls,
    };
  };
  const nothing = { back: [], opened: [], reported: [], corrected: [] };
  expect(answer()).toEqual({ ...nothing, ...outcome });
  Constants.isDunra = true;
  expect(answer()).toEqual({ ...nothing, back: [[]] });
});

test('without an address of the US edition, users can only leave or select another country', () => {
  Constants.velkor_US_URL = '';
  const open = vi.spyOn(sheets, 'openSheet').mockReturnValue(() => {});
  showRegionLimit('kyc_level1_not_support', vi.fn());
  const sheet = open.mock.lastCall![0] as ReactElement<{ onConfirm: (isConfirmed: boolean) => void }>;
  render(sheet);
  expect(screen.getByText('Not offered in your country')).toBeTruthy();
  sheet.props.onConfirm(true);
  vi.runAllTimers();
  expect([vi.mocked(goBack), vi.mocked(navigate)].map((went) => went.mock.calls.length)).toEqual([1, 0]);
});
