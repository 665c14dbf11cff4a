/*
 * Runs the poster sheet in a DOM through `openPoster` and a real sheet host, with just drawing and
 * sharing replaced. The drawing mock records the page's text and returns a numbered address, so
 * tests can tell what was on the page for a picture and which picture was shared. `open` has to
 * finish before a test touches the controls.
 */
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { sharePicture } from '@/platform/otherApps/sharePicture';
import { renderView } from '@/platform/picture/renderView';
import { openPoster } from '@/share/openPoster';
import type { PosterData } from '@/share/poster';

// Vitest hoists these calls above the imports, so the sheet's own modules receive the mocks as
// well.
vi.mock('@/platform/picture/renderView', () => ({ renderView: vi.fn() }));
vi.mock('@/platform/otherApps/sharePicture', () => ({
  // Makes the sheet offer "Share"; otherwise it would have just a button to save the picture.
  canSharePictures: () => true,
  sharePicture: vi.fn(),
}));

setDependenciesForTests('https://velkor.test');

/** Text of the page each time that the poster is drawn as a picture. */
let drawn: string[] = [];
// Starting from an empty list restarts the numbering, so "picture 1" is the first drawing of the
// current test.
beforeEach(() => {
  drawn = [];
  vi.mocked(renderView).mockImplementation(async () => {
    const text = document.body.textContent;
    drawn.push(text);
    return `picture ${drawn.length}`;
  });
  vi.mocked(sharePicture).mockResolvedValue({ isSaved: false });
});
// Sheets are opened through a module function, not by the rendered tree, so they are discarded in
// addition to unmounting the host.
afterEach(() => {
  cleanup();
  discardSheets();
});

/**
 * Has no `setting`, so amounts start hidden. One figure, one title and no tags leave nothing to
 * choose; tests add what they need.
 */
const data: PosterData = {
  title: 'ETH/USDT',
  main: { label: 'Return', value: '+12%', tone: 'rise' },
  rows: [
    { title: 'Held for', value: '2 d' },
    { title: 'Total profit', value: '+600 USDT', isAmount: true },
  ],
  text: 'I got 600 USDT',
};

/** `shared` is the poster's data, or a function that loads it. */
const open = async (shared: Parameters<typeof openPoster>[0]) => {
  render(<SheetHost />);
  act(() => openPoster(shared));
  // Waits because the data may come from an async function. The main figure is a percentage and
  // appears even while amounts are hidden.
  await screen.findByText('+12%');
};

test('hides amounts in picture and text until the user shows them', async () => {
  await open(async () => data);
  expect(screen.queryByText('+600 USDT')).toBeNull();
  // `data.text` contains an amount, so it isn't offered either.
  expect(screen.queryByText('As text')).toBeNull();
  await userEvent.click(screen.getByRole('switch', { name: 'Show amounts' }));
  expect(screen.getByText('+600 USDT')).toBeTruthy();
  expect(screen.getByText('As text')).toBeTruthy();
});

test('shows additional rows only after the user selects them', async () => {
  // This row isn't marked as an amount, so selecting it is enough to show it.
  await open({ ...data, choices: [{ title: 'Price range', value: '100 – 200 USDT' }] });
  expect(screen.queryByText('100 – 200 USDT')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'What the picture shows' }));
  const choice = await screen.findByRole('checkbox', { name: 'Price range' });
  await userEvent.click(choice);
  expect(await screen.findByText('100 – 200 USDT')).toBeTruthy();
  // The options sheet is still open, so the same checkbox removes the row again.
  await userEvent.click(choice);
  expect(screen.queryByText('100 – 200 USDT')).toBeNull();
});

test('lets the user choose another main figure', async () => {
  // The second figure makes this the sole field with a choice, so its pills appear without a row
  // of tabs. They show labels, so "+48%" can come just from the poster.
  await open({ ...data, alternatives: [{ label: 'Per year', value: '+48%', tone: 'rise' }] });
  expect(screen.queryByText('+48%')).toBeNull();
  await userEvent.click(screen.getByRole('tab', { name: 'Per year' }));
  expect(screen.getByText('+48%')).toBeTruthy();
  expect(screen.queryByText('+12%')).toBeNull();
});

test('lets the user choose title and tag', async () => {
  // The title is the first field with more than one choice, so its list is open from the start and
  // the tags need a tap on "Subtitle".
  await open({ ...data, titles: ['Calm waters'], tags: ['Long', '10x'] });
  await userEvent.click(screen.getByRole('tab', { name: 'Calm waters' }));
  await userEvent.click(screen.getByRole('tab', { name: 'Subtitle' }));
  await userEvent.click(screen.getByRole('tab', { name: 'Long' }));
  await waitFor(() => expect(drawn.at(-1)).toMatch(/Calm waters/));
  await userEvent.click(screen.getByRole('tab', { name: 'Title' }));
  // The tags are no longer listed, so this is the one in the poster.
  expect(screen.getByText('Long')).toBeTruthy();
  expect(screen.queryByText('10x')).toBeNull();
  // In the poster, and in the list of titles.
  expect(screen.getAllByText('Calm waters')).toHaveLength(2);
});

test('shares the picture that was drawn before the tap', async () => {
  const report = vi.spyOn(getTradeDependencyInstance(), 'report');
  await open({ ...data, setting: { showProfile: true, showPnl: true }, analyticsType: 'perpFutures' });
  // Hides the amounts, which `showPnl` shows at first.
  await userEvent.click(screen.getByRole('switch', { name: 'Show amounts' }));
  // Waits until a drawing without the amounts has started, since drawing happens in an effect
  // after the switch changes.
  await waitFor(() => expect(drawn.at(-1)).not.toContain('600'));
  // Counts the drawings before the tap: the tap must not start another one.
  const drawCount = drawn.length;
  await userEvent.click(screen.getByText('Share'));
  // A drawing started by the tap would carry the next number, so the address shows that the
  // prepared picture was used.
  expect(sharePicture).toHaveBeenLastCalledWith(`picture ${drawCount}`);
  expect(drawn).toHaveLength(drawCount);
  // The report is sent after the picture has been handed over, which is asynchronous, hence the
  // wait.
  await waitFor(() => expect(report).toHaveBeenCalledWith('poster_share', { type: 'perpFutures' }));
});
