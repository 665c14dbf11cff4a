// Explains to developers how to sign in to the simulated exchange.

import { demoSignIn, friendSignIn } from './account/accounts';
import { demoUserId } from './core/demoAccount';
import type { Sandbox } from './startSandbox';

export const demoPhone = '+353850000000';

/** Adds a phone number to the demo account, because withdrawals need a second factor. */
export const bindDemoPhone = async (origin: string) => {
  const response = await fetch(`${origin}/sandbox/wallet/state`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ phone: demoPhone }),
  });
  if (!response.ok) throw new Error(`The demo account got no phone number: ${await response.text()}`);
};

/**
 * Plays the accounts' history at the start, so that no page has to wait for it. Also cancels the demo account's stop-limit
 * order, because the app would otherwise show a notice about such orders when it opens the bots.
 */
export const createDemoHistory = ({ exchange }: Sandbox) => {
  // The first call creates the exchange with its whole history.
  const { holdings } = exchange();
  for (const { id, kind, status } of holdings.of(demoUserId))
    if (kind.type === 'stop_limit_pro' && status === 'open')
      holdings.act(demoUserId, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
};

/** Prints each sent code or link to the terminal. */
export const printCode = (to: string, code: string) => {
  if (/^\d+$/.test(code)) console.log(`  Code for ${to}: ${code.replace(/\B(?=(\d{3})+$)/g, ' ')}`);
  else console.log(`  Link for ${to}: ${code}, below the address of the sandbox`);
};

/** Explains in the terminal why a new account receives coins. */
export const printFirstDeposit = (coins: string) =>
  console.log(`  A new account asked for an address: ${coins} are on their way there, for about a minute`);

/** Help text for developers: how to sign in, and where codes arrive. */
export const howToSignIn = (origin: string) => {
  const { account, password } = demoSignIn;
  return [
    '',
    `  E-mail:   ${account}`,
    `  Password: ${password}`,
    '  Code:     appears here as soon as it is sent',
    '',
    '  This account has coins, bots of each kind, savings and loans. Its futures account is not open yet.',
    `  ${friendSignIn.account} has the same password, open futures positions, and moderates the community.`,
    '  An account of your own gets its first coins as soon as it asks for a deposit address.',
    '',
    '  Codes also stand at these addresses:',
    `  by e-mail: ${origin}/sandbox/mails?to=${account}`,
    `  by SMS: ${origin}/sandbox/mails?to=${encodeURIComponent(demoPhone)}`,
    `  of a bound authenticator: ${origin}/sandbox/authenticator?account=${account}`,
  ].join('\n');
};
