import { demoSignIn, friendSignIn } from './account/accounts';

/** What a developer needs to get in: the demo account, and where its codes arrive. */
export const howToSignIn = (origin: string) => {
  const { account, password } = demoSignIn;
  return [
    `  Sign in as ${account} with the password ${password}.`,
    `  ${friendSignIn.account} has the same password, and may withdraw at once.`,
    `  Codes by e-mail and SMS: ${origin}/sandbox/mails?to=${account}`,
    `  Codes of a bound authenticator: ${origin}/sandbox/authenticator?account=${account}`,
  ].join('\n');
};
