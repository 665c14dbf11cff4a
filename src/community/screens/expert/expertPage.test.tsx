import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { updateKolProfile } from '@/community/people/profile';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { Network } from '@/network/request/Network';
import EditProfilePage from './EditProfilePage';
import KolPage from './KolPage';

const exchange = exchangeForTests();
beforeAll(() => SymbolDataProvider.init());

test.each([
  ['with posts', 'leader1', 'Posts'],
  ['with bots only', 'ranked1', 'Running bots'],
  // None of the tabs has content for the user, so the first one is selected.
  ['who shows everything to followers only', 'leader4', 'Posts'],
])('the page of an expert %s opens on the first tab with content', async (_, kolUserId, name) => {
  const user = await openPageForTests({ Home: () => 'Home', KolPage }, 'KolPage', { kolUserId });
  const findSelectedTab = () => screen.findByRole('tab', { selected: true });
  expect((await findSelectedTab()).textContent).toBe(name);
  // A tab chosen by the user stays selected, even if it is empty.
  await user.click(screen.getByRole('tab', { name: 'Lead trader' }));
  await screen.findByText('No leading bots here');
  expect((await findSelectedTab()).textContent).toBe('Lead trader');
});

test("shows an expert's strategies from later pages of the list", async () => {
  // The sandbox returns three strategies per page. This expert's is the fourth.
  await openPageForTests({ Home: () => 'Home', KolPage }, 'KolPage', { kolUserId: 'leader3' });
  expect(await screen.findByText('Breakout with leverage')).toBeTruthy();
});

test("shows an expert's strategies even if the list has no authors", async () => {
  // Leaves out all fields that the real servers may not send.
  await exchange.simulate('responses', { kind: 'noAssumedFields' });
  await openPageForTests({ Home: () => 'Home', KolPage }, 'KolPage', { kolUserId: 'leader1' });
  expect(await screen.findByText('Breakout of the large ones')).toBeTruthy();
});

test('keeps text typed while the profile is being saved', async () => {
  const user = await openPageForTests({ Home: () => 'Home', EditProfilePage }, 'EditProfilePage');
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox');
  await user.clear(field);
  await user.type(field, 'I trade');
  // `fireEvent` doesn't wait, so the text changes before the response arrives.
  fireEvent.click(screen.getByRole('button', { name: 'Publish' }));
  fireEvent.change(field, { target: { value: 'I trade at night' } });
  await screen.findByText('Saved');
  expect(field.value).toBe('I trade at night');
});

test('shows what another device has published beside the typed text, and replaces it on request', async () => {
  const user = await openPageForTests({ Home: () => 'Home', EditProfilePage }, 'EditProfilePage');
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox');
  const initialText = field.value;
  await user.clear(field);
  await user.type(field, 'I trade at sea');
  await act(() => updateKolProfile('10000001', 'en', initialText, 'From my tablet'));
  const post = vi.spyOn(Network, 'post');
  const publish = screen.getByRole('button', { name: 'Publish' });
  expect(screen.queryByText('From my tablet')).toBeNull();
  // The first attempt finds the changed text and sends nothing. The second one replaces that text.
  await user.click(publish);
  await waitFor(() => expect(publish.getAttribute('aria-busy')).toBe('false'));
  expect([field.value, post.mock.calls]).toEqual(['I trade at sea', []]);
  expect(screen.getByText('From my tablet')).toBeTruthy();
  await user.click(publish);
  await waitFor(() => expect(post.mock.lastCall?.[0].data).toMatchObject({ content: 'I trade at sea' }));
  await waitFor(() => expect(screen.queryByText('From my tablet')).toBeNull());
});
