/*
 * Tests both ways to choose an interval without a tab, through what the user sees and presses: the
 * panel from `useMoreIntervalMenu`, and the sheet from `MoreIntervalMenu`. The hook leaves its
 * state to the caller, so a small component holds it here. The sheet's content isn't rendered by
 * its button, so the second test renders the open sheets beside it.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Fragment, useState } from 'react';
import { expect, test, vi } from 'vitest';
import { useSlice } from '@/base/store/useSlice';
import { useSheets } from '@/component/sheet/appSheet';
import { defaultAreaSetting } from '@/market/chart/defaultAreaSetting';
import { Interval } from '@/market/chart/Interval';
import { MoreIntervalMenu } from './MoreIntervalMenu';
import { useMoreIntervalMenu } from './useMoreIntervalMenu';

/**
 * Two different colours, so that the test can tell which one the button uses.
 */
const colors = { selectedColor: '#010203', unselectedColor: '#040506' };

const Menu = ({ onItemSelected }: { onItemSelected: (interval: Interval) => void }) => {
  const [active, setActive] = useState('');
  // The hook takes "" as no open panel, so the test starts with a closed one.
  const [interval, setInterval] = useState(Interval.hour);
  const { menuButton, menuPanel } = useMoreIntervalMenu({
    ...colors,
    interval,
    defaultAreaSetting: useSlice(defaultAreaSetting),
    onItemSelected: (selectedInterval) => {
      // Tells the test about the choice, and then applies it, so that the button shows the new
      // interval.
      onItemSelected(selectedInterval);
      setInterval(selectedInterval);
    },
    active,
    setActive,
  });
  return (
    <>
      {menuButton}
      {menuPanel}
    </>
  );
};

test('the panel reports a selection once and closes, and a tap outside closes it without a selection', async () => {
  const user = userEvent.setup();
  const onItemSelected = vi.fn<(interval: Interval) => void>();
  render(<Menu onItemSelected={onItemSelected} />);
  // The button shows "More" in `unselectedColor`, as "1h" has a tab of its own. Browsers convert colors to decimal numbers.
  expect(screen.getByText('More').style.color).toContain('4, 5, 6');

  await user.click(screen.getByText('More'));
  // All candle intervals.
  expect(screen.getAllByRole('radio')).toHaveLength(14);
  expect(screen.getByRole('radio', { name: '1h' }).getAttribute('aria-checked')).toBe('true');
  // This button is the area around the panel, which has the label "Close".
  await user.click(screen.getByRole('button', { name: 'Close' }));
  expect(screen.queryByRole('radio')).toBeNull();
  expect(onItemSelected).not.toHaveBeenCalled();

  await user.click(screen.getByText('More'));
  await user.click(screen.getByRole('radio', { name: '12h' }));
  // Comparing the whole list of calls also proves that there was no second one.
  expect(onItemSelected.mock.calls).toEqual([[Interval.hour_12]]);
  expect(screen.queryByRole('radio')).toBeNull();
  // The radio buttons are gone, so this can only be the menu button.
  expect(screen.getByRole('button', { name: '12h' })).toBeDefined();
  // "12h" has no tab, so the button shows it, in `selectedColor`.
  expect(screen.getAllByText('12h').map(({ style }) => style.color)).toEqual([
    expect.stringContaining('1, 2, 3'),
  ]);
});

/** Renders all sheets except those that are closing. */
const OpenSheets = () =>
  useSheets()
    .filter(({ isClosing }) => !isClosing)
    .map(({ id, content }) => <Fragment key={id}>{content}</Fragment>);

test('the sheet selects an interval, and has a link to the selection of tabs', async () => {
  const user = userEvent.setup();
  const onItemSelected = vi.fn();
  const navigate = vi.fn();
  // Nothing applies a selection in this test, so the interval stays `day`. It has a tab, so the
  // button still says "More" when the sheet is opened again.
  const props = { ...colors, interval: Interval.day, defaultAreaSetting: defaultAreaSetting.read() };
  render(
    <>
      <MoreIntervalMenu {...props} onItemSelected={onItemSelected} navigation={{ navigate }} />
      <OpenSheets />
    </>,
  );
  await user.click(screen.getByText('More'));
  await user.click(await screen.findByText('3m'));
  expect(onItemSelected.mock.calls).toEqual([[Interval.minute_3]]);
  // `OpenSheets` leaves out sheets that are closing, so the end of an animation doesn't matter.
  expect(screen.queryByText('3m')).toBeNull();

  await user.click(screen.getByText('More'));
  await user.click(await screen.findByText('Choose the tabs above the chart'));
  // The page gets the current interval, not the "3m" chosen before.
  expect(navigate.mock.calls).toEqual([['DefaultAreaSetting', { interval: Interval.day }]]);
});
