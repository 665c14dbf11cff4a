import { screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { ShareCodeInput } from './ShareCodeInput';

exchangeForTests();

const Page = () => {
  const [code, setCode] = useState('');
  return <ShareCodeInput code={code} onChange={setCode} />;
};

test('looks up an invitation code that was typed with spaces around it', async () => {
  const user = await openPageForTests({ Page }, 'Page');
  // Codes of the sandbox are "V" and the id of their owner.
  await user.type(screen.getByRole('textbox', { name: 'Invitation code' }), ' V10000002 ');
  // The code is looked up when the field loses focus.
  await user.tab();
  expect(await screen.findByText(/^Name chosen by the code's owner: ./)).toBeTruthy();
});
