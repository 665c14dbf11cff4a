/*
 * Checks that typed text survives a reload for the place and user it belongs to, and doesn't reach
 * another coin or user. A reload is played by saving the typed texts, unmounting the page and
 * mounting it again. The stored entry and the texts in memory outlive a single test, so the three
 * tests type under different coins.
 */
import { NavigationRouteContext } from '@react-navigation/native';
import { render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { notifyUserChange } from '@/network/user/userChange';
import { FieldText } from './FieldText';
import { keepTexts, keepTextsFor, returnTextsTo } from './keptTexts';
import { DraftScope } from './useFieldDraft';

/**
 * Its state starts empty at each mount, so any text in a freshly opened page was brought back by
 * `FieldText`.
 */
const Amount = () => {
  const [text, setText] = useState('');
  return <FieldText aria-label="Amount" value={text} onChangeText={setText} />;
};

const openPage = (address: string, coin = '') => {
  history.replaceState(null, '', address);
  return render(
    <NavigationRouteContext value={{ key: address, name: 'Send' }}>
      <DraftScope value={coin}>
        <Amount />
      </DraftScope>
    </NavigationRouteContext>,
  );
};

type Page = Parameters<typeof openPage>;
test.each<[string, Page, Page]>([
  ['its address tells', ['/Send?coin=BTC'], ['/Send?coin=DOGE']],
  ['it alone knows', ['/Send', 'BTC'], ['/Send', 'DOGE']],
])('what was typed comes back after a reload, but not for another coin: %s', async (_, own, others) => {
  const page = openPage(...own);
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  keepTexts();
  page.unmount();
  // This page asks for a text that isn't in the entry. That must not use up the entry, as the page
  // of the first coin still needs it.
  const other = openPage(...others);
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
  // `getByLabelText` throws if two fields are called "Amount", so one page has to go before the
  // next one opens.
  other.unmount();
  openPage(...own);
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('0.5');
});

test('what a user left behind after a sign-in does not come to the next one with a reload', async () => {
  const page = openPage('/Send?coin=XRP');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  keepTextsFor('7');
  page.unmount();
  returnTextsTo('7');
  // Removes the entry that `returnTextsTo` has just written. `keepTexts` then saves whatever still
  // counts as typed, which must no longer include the 0.5.
  notifyUserChange();
  keepTexts();
  openPage('/Send?coin=XRP');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
});

test.each([
  ['the same user', '7', '0.5'],
  ['somebody else', '8', ''],
])('after a sign-in that was ended elsewhere, %s finds what belongs to them', async (_, user, text) => {
  const page = openPage('/Send?coin=ETH');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  keepTextsFor('7');
  notifyUserChange();
  page.unmount();
  // The next sign-in is a user change too. `returnTextsTo` has to follow it: the other way round,
  // the change would remove the entry, and user 7 would find nothing.
  notifyUserChange();
  returnTextsTo(user);
  openPage('/Send?coin=ETH');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe(text);
});
