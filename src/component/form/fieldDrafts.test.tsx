/*
 * Checks which typed texts come back when a page opens again, and for whom. The tests type into a
 * real `BaseTextField`, save through `fieldDrafts`, unmount the page and render it anew. The store
 * and the drafts in memory outlive a page, so the tests use different coins to keep their texts
 * apart.
 */
import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { notifyUserChange } from '@/network/user/userChange';
import { BaseTextField } from './BaseTextField';
import { restoreFieldDraftsFor, saveFieldDrafts, saveFieldDraftsFor } from './fieldDrafts';
import { DraftScope } from './useFieldDraft';

const Amount = () => {
  // Starts empty and changes only through `onChangeText`, so text in a newly opened page must come
  // from a draft.
  const [text, setText] = useState('');
  return <BaseTextField aria-label="Amount" value={text} onChangeText={setText} />;
};

const openPage = (address: string, coin = '') => {
  // The address is set before rendering, so that the field already finds it when it looks for its
  // draft.
  history.replaceState(null, '', address);
  return render(
    <NavigationRouteContext value={{ key: address, name: 'Send' }}>
      <DraftScope value={coin}>
        <Amount />
      </DraftScope>
    </NavigationRouteContext>,
  );
};

// `saveFieldDrafts` stores text for a reload, `saveFieldDraftsFor` for the next sign-in of the same user. Closing the
// page and opening it again stands for both.
type Page = Parameters<typeof openPage>;
test.each<[string, Page, Page]>([
  ['in the address', ['/Send?coin=BTC'], ['/Send?coin=DOGE']],
  ['only in the page', ['/Send', 'BTC'], ['/Send', 'DOGE']],
])(
  'restores text after a reload, but not if the coin has changed, which is %s',
  async (_, ownPage, otherPage) => {
    const page = openPage(...ownPage);
    await userEvent.type(screen.getByLabelText('Amount'), '0.5');
    saveFieldDrafts();
    page.unmount();
    // The page of the other coin must stay empty, and must also leave the stored text alone,
    // because the first page still needs it below.
    const other = openPage(...otherPage);
    expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
    other.unmount();
    openPage(...ownPage);
    expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('0.5');
  },
);

test('a page below the sign-in page restores its text', async () => {
  const page = openPage('/Send?coin=LTC');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  saveFieldDraftsFor('7');
  page.unmount();
  // Moves the drafts from memory to the store, where a field can find them. Without this step, the
  // text would stay with its owner.
  restoreFieldDraftsFor('7');
  history.replaceState(null, '', '/SignIn');
  // Stands for a page that is mounted but covered: the address is already that of the sign-in
  // page, so the field can't rely on it. The cast is needed because the object has just two of the
  // navigation methods.
  const navigation = { isFocused: () => false, getState: () => ({ type: 'stack' }) };
  render(
    <NavigationContext value={navigation as never}>
      <NavigationRouteContext value={{ key: '/Send?coin=LTC', name: 'Send' }}>
        <Amount />
      </NavigationRouteContext>
    </NavigationContext>,
  );
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('0.5');
});

test('text restored after a sign-in is not stored for the next user', async () => {
  const page = openPage('/Send?coin=XRP');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  saveFieldDraftsFor('7');
  page.unmount();
  restoreFieldDraftsFor('7');
  // Another user signs in, and the app reloads.
  notifyUserChange();
  // The change of user has emptied the store, so this saves only texts of open fields. The closed
  // page's 0.5 must not be among them.
  saveFieldDrafts();
  openPage('/Send?coin=XRP');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
});

test.each([
  ['the same user', '7', '0.5'],
  ['another user', '8', ''],
])('after a forced sign-out, %s sees only their own text', async (_, user, text) => {
  const page = openPage('/Send?coin=ETH');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  saveFieldDraftsFor('7');
  // Emitted at the sign-out, and again at the next sign-in.
  notifyUserChange();
  page.unmount();
  notifyUserChange();
  // Comes after the second emission, which would otherwise delete what this stores. For user 7 the
  // owner matches and 0.5 returns; for user 8 the drafts are dropped.
  restoreFieldDraftsFor(user);
  openPage('/Send?coin=ETH');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe(text);
});
