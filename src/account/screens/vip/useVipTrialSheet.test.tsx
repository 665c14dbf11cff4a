/*
 * Opens the sheet through the hook, as a screen would, and presses a contact in it. `Opener`
 * pushes the offer, and `FrontSheet` renders the content of the top sheet, without which the
 * pushed content wouldn't be on the page.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import type { VipOffer } from '@/account/vip/serviceWindow';
import { Commons } from '@/component/link/Commons';
import { useSheets } from '@/component/sheet/appSheet';
import { report } from '@/network/report/analytics';
import { useVipTrialSheet } from './useVipTrialSheet';

vi.mock('@/network/report/analytics', () => ({ report: vi.fn() }));

/** The sheet without animations. */
const FrontSheet = () => useSheets().at(-1)?.content;

/**
 * Hooks need a component to run in, so this one takes the offer as its props.
 */
const Opener = (offer: VipOffer) => {
  const show = useVipTrialSheet();
  return <button onClick={() => show(offer)}>Open</button>;
};

// The second value lists the expected calls of `report`, each as the list of its arguments.
test.each([
  ['vip_contact', [['vip_contact', { source: 'app' }]]],
  [undefined, []],
])('opens a contact, and reports it only if the event (%s) has a name', async (popupTrackEvent, reports) => {
  // Both cases share the mock, so a call from the first could fail the second, which expects none.
  vi.mocked(report).mockClear();
  const openUrl = vi.spyOn(Commons, 'openURL').mockImplementation(() => {});
  const contacts = [{ button_text: 'Write to Robin', contact_uri: 'https://a.test/robin' }];
  const privileges = [{ title: 'For you', items: [{ icon: '', title: 'Lower fees' }] }];
  render(
    <>
      <Opener contacts={contacts} privileges={privileges} popupTrackEvent={popupTrackEvent} />
      <FrontSheet />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Open' }));
  expect(await screen.findByText('Lower fees')).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Write to Robin' }));
  expect(openUrl).toHaveBeenLastCalledWith('https://a.test/robin');
  expect(vi.mocked(report).mock.calls).toEqual(reports);
});
