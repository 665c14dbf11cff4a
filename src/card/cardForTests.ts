import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { signedIn } from '../../sandbox/core/signedIn';
import { startSandbox } from '../../sandbox/startSandbox';
import { payCardApi } from './requests';

/** An exchange for one test, whose demo user is signed in, and their Visa card there. */
export const cardForTests = async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const cards = await firstValueFrom(payCardApi.getCards('VISA').ask());
  const card_id = cards.find(({ card_type }) => card_type === 'NORMAL')?.card_id ?? '';
  return { sandbox, card_id };
};

/** A button, once it can be pressed. */
export const readyButton = async (name: string) => {
  const found = await screen.findByRole('button', { name });
  await waitFor(() => expect(found).toHaveProperty('disabled', false));
  return found;
};
