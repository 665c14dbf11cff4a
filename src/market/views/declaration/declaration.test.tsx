/*
 * Checks the declaration hook against a sandbox server, through a page whose button runs the check
 * and lists the emitted answers in its own label. The tests wait for that label to change, and
 * find the button by its current text. Each test gets its own server, which has to run before the
 * sign-in, as the sign-in takes its address.
 */
import { act, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { demoAccount } from '../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { useInnovativeSymbolDeclarationConfirm } from './useInnovativeSymbolDeclarationConfirm';

/**
 * The tag makes the check apply to this pair.
 */
const newCoin = pairForTests('NEW/USDT', { tags: ['innovative'] });

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
// Returning the promise makes the test runner wait until the server is closed.
afterEach(() => {
  discardSheets();
  return sandbox.close();
});

/**
 * Renders a button that asks for the declaration, like an order form, and lists the results. Forms with the same `key` share the
 * confirmation on this device.
 */
const openTrade = (key: string) => {
  const Trade = () => {
    const confirmDeclaration = useInnovativeSymbolDeclarationConfirm(key);
    // Keeps all answers, not just the last one, so that a repeated `true` is visible as
    // "false,true,true".
    const [answers, setAnswers] = useState<boolean[]>([]);
    return (
      <button
        type="button"
        onClick={() =>
          confirmDeclaration(newCoin).subscribe((isConfirmed) => setAnswers((last) => [...last, isConfirmed]))
        }
      >{`Answers: ${answers.join()}`}</button>
    );
  };
  return openPageForTests({ Home: () => 'Home', Trade }, 'Trade');
};

test('asks for the declaration before trading new coins until the user confirms it', async () => {
  const user = await openTrade('first');
  await user.click(screen.getByText('Answers:'));
  await user.click(await screen.findByRole('button', { name: /close/i }));
  await screen.findByText('Answers: false');
  // Tests have no layout, so the closing animation of a sheet never ends.
  act(discardSheets);
  // Declining stores nothing, so this click has to open the sheet again.
  await user.click(screen.getByText('Answers: false'));
  for (const option of await screen.findAllByRole('radio', { name: 'Yes' })) await user.click(option);
  await user.click(screen.getByRole('button', { name: 'I understand the risks' }));
  await screen.findByText('Answers: false,true');
  act(discardSheets);
  // The confirmation is now stored on the device, so `true` arrives without any further input.
  await user.click(screen.getByText('Answers: false,true'));
  expect(await screen.findByText('Answers: false,true,true')).toBeDefined();
});

test('does not ask if the declaration was confirmed on the website', async () => {
  // The website's confirmation. The app only reads the list, with a GET request.
  await fetch(`${sandbox.origin}/getUserDisclaimers`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${demoAccount.awsToken}` },
    body: JSON.stringify({ item: 'quotation_innovative_tag' }),
  });
  // Uses another key than the first test, so that a confirmation stored there can't answer in
  // place of the server.
  const user = await openTrade('second');
  await user.click(screen.getByText('Answers:'));
  await screen.findByText('Answers: true');
  expect(screen.queryByRole('dialog')).toBeNull();
});
