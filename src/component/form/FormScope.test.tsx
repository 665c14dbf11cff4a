/*
 * Checks which values of a form outlive a new pair, a new version and a reload. A small form
 * combines a single choice, a draft with one kept name and a text field, and the tests compare
 * what it shows before and after each event.
 */
import { NavigationRouteContext } from '@react-navigation/native';
import { fireEvent, render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { BaseTextField } from './BaseTextField';
import { saveFieldDrafts } from './fieldDrafts';
import { FormScope, useChoice, useFormDraft } from './FormScope';

const Form = ({ currentSide }: { currentSide: string }) => {
  const [side, setSide] = useChoice('side', currentSide);
  // Only `unit` is listed as a choice, so `amount` comes from the initial values whenever the form
  // is mounted anew.
  const [draft, setDraft] = useFormDraft(['unit'], () => ({ unit: 'BTC', amount: '' }));
  return (
    <>
      <button onClick={() => setSide('Sell')}>{side}</button>
      <button onClick={() => setDraft({ ...draft, unit: 'USDT' })}>{draft.unit}</button>
      <button onClick={() => setDraft({ ...draft, amount: '' })}>Clear</button>
      <BaseTextField
        aria-label="Amount"
        value={draft.amount}
        onChangeText={(amount) => setDraft({ ...draft, amount })}
      />
    </>
  );
};

/** With a new `version`, the form starts again with the latest record. */
const page = (pair: string, version?: number, currentSide = 'Buy') => (
  <NavigationRouteContext value={{ key: '1', name: 'Trade' }}>
    <FormScope subject={pair} version={version}>
      <Form key={pair} currentSide={currentSide} />
    </FormScope>
  </NavigationRouteContext>
);

/**
 * Side, unit and amount, in this order. The slice leaves out the Clear button.
 */
const state = () => [
  ...screen
    .getAllByRole('button')
    .slice(0, 2)
    .map(({ textContent }) => textContent),
  screen.getByLabelText<HTMLInputElement>('Amount').value,
];

test('another pair keeps the choices and empties the amount, a reload restores both', async () => {
  const { rerender, unmount } = render(page('BTC'));
  await userEvent.click(screen.getByText('Buy'));
  await userEvent.click(screen.getByText('BTC'));
  await userEvent.type(screen.getByLabelText('Amount'), '100');
  // `Form` gets a new key while `FormScope` stays mounted and keeps the choices.
  rerender(page('ETH'));
  expect(state()).toEqual(['Sell', 'USDT', '']);
  await userEvent.type(screen.getByLabelText('Amount'), '20');
  saveFieldDrafts();
  unmount();
  const reloaded = render(page('ETH'));
  expect(state()).toEqual(['Sell', 'USDT', '20']);
  // Nothing is saved before this unmount, so the next page starts with the initial values.
  reloaded.unmount();
  // The user opens the page again later.
  render(page('ETH'));
  expect(state()).toEqual(['Buy', 'BTC', '']);
});

test('a form that starts again with the latest record keeps a typed text, unless a button has cleared it since', async () => {
  const { rerender } = render(page('BTC', 0));
  await userEvent.type(screen.getByLabelText('Amount'), '100');
  rerender(page('BTC', 1));
  expect(state()).toEqual(['Buy', 'BTC', '100']);
  // Clear sets the draft without `onChangeText`, so the field has to notice that the typed 100 no
  // longer applies.
  await userEvent.click(screen.getByText('Clear'));
  rerender(page('BTC', 2));
  expect(state()).toEqual(['Buy', 'BTC', '']);
});

test('a form that starts again with the latest record keeps only those choices that the user has made', () => {
  const { rerender } = render(page('BTC', 0));
  // The side still equals its initial value, so it counts as unchanged and the restart takes
  // `Hold` from the record.
  rerender(page('BTC', 1, 'Hold'));
  expect(state()[0]).toBe('Hold');
  fireEvent.click(screen.getByText('Hold'));
  // The record says `Buy` again, but `Sell` differs from `Hold`, the initial value at mount, and
  // therefore stays.
  rerender(page('BTC', 2));
  expect(state()[0]).toBe('Sell');
});
