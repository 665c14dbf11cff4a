import { fireEvent, screen } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import EditProfilePage from './EditProfilePage';
import KolPage from './KolPage';

const exchange = exchangeForTests();
beforeAll(() => SymbolDataProvider.init());

test.each([
  ['who writes', 'leader1', 'Posts'],
  ['who only has bots', 'ranked1', 'Running bots'],
  ['who shows nothing to strangers', 'leader4', 'Posts'],
])('the page of one %s opens where there is something to read', async (_, kolUserId, name) => {
  const user = await openPageForTests({ Home: () => 'Home', KolPage }, 'KolPage', { kolUserId });
  const chosen = () => screen.findByRole('tab', { selected: true });
  expect((await chosen()).textContent).toBe(name);
  // Whoever chooses for themselves stays there, though there is nothing.
  await user.click(screen.getByRole('tab', { name: 'Lead trader' }));
  await screen.findByText('No bot trades for others here');
  expect((await chosen()).textContent).toBe('Lead trader');
});

test('an expert has strategies also where their list does not say whose they are', async () => {
  await exchange.turn('answers', { kind: 'promised' });
  await openPageForTests({ Home: () => 'Home', KolPage }, 'KolPage', { kolUserId: 'leader1' });
  expect(await screen.findByText('Breakout of the large ones')).toBeTruthy();
});

test('what is typed while a profile is being saved stays', async () => {
  const user = await openPageForTests({ Home: () => 'Home', EditProfilePage }, 'EditProfilePage');
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox');
  await user.clear(field);
  await user.type(field, 'I trade');
  fireEvent.click(screen.getByRole('button', { name: 'Publish' }));
  fireEvent.change(field, { target: { value: 'I trade at night' } });
  await screen.findByText('Your profile is published');
  expect(field.value).toBe('I trade at night');
});
