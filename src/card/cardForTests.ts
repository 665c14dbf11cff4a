import { screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { signedIn } from '../../sandbox/core/signedIn';
import { startSandbox } from '../../sandbox/startSandbox';
import { payCardApi } from './requests';

/** Starts a sandbox for one test, signs its demo user in, and returns the id of the user's standard Visa card (`NORMAL`). */
export const cardForTests = async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  const cards = await firstValueFrom(payCardApi.getCards('VISA').queryFn());
  const card_id = cards.find(({ card_type }) => card_type === 'NORMAL')?.card_id ?? '';
  return { sandbox, card_id };
};

/** Returns a button after it has been enabled. */
export const findEnabledButton = async (name: string) => {
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  return button;
};
