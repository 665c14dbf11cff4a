/*
 * Checks that the select field reports the chosen key and closes its sheet without touching the
 * one beneath. The field puts its options into the shared sheet store, so a small host has to
 * render them beside it.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { appSheet, useSheets } from '@/component/sheet/appSheet';
import { SelectInput } from './SelectInput';

/** Renders the open sheets without animations. */
const Sheets = () =>
  useSheets()
    .filter(({ isClosing }) => !isClosing)
    .map(({ id, content }) => <div key={id}>{content}</div>);

test('selecting an option reports it and closes only its own sheet', async () => {
  const onSelect = vi.fn();
  const options = [
    { key: 'a', title: 'Arithmetic' },
    { key: 'g', title: 'Geometric' },
  ];
  render(
    <>
      <SelectInput sheetTitle="Spacing" options={options} value="g" onSelect={onSelect} snapPoints={[300]} />
      <Sheets />
    </>,
  );
  // Opened first, so that the field's sheet lies on top of another one.
  act(() => appSheet.push({ content: <p>The form around it</p>, snapPoints: [500] }));
  await userEvent.click(screen.getByRole('combobox', { name: 'Spacing: Geometric' }));
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('Geometric');
  await userEvent.click(screen.getByRole('radio', { name: 'Arithmetic' }));
  expect(onSelect.mock.calls).toEqual([['a']]);
  // The options are gone, while the form's sheet is still open.
  expect(screen.queryByRole('radio')).toBeNull();
  expect(screen.getByText('The form around it')).toBeTruthy();
});
