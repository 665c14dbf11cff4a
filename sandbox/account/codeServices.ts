// Simulates the services that send verification codes.

import type { Service, World } from '../core/service';
import { findAccount } from './accounts';
import { authenticatorCode } from './authenticator';
import { addressesOfToken, type Addresses, readMails, sendCode } from './codes';
import { openLink, sendLink } from './links';
import { RejectedRequestError, respondInEnvelope, sessionExpiredError } from './RejectedRequestError';
import { accountOf } from './signIns';

/** Allowed recipients of codes. The token belongs to a signed-in user, or to a guest's step of a sign-in or verification. */
const addressesOf = (world: World, authorization = ''): Addresses => {
  const stepAddresses = addressesOfToken(world, authorization.replace(/^Bearer /, ''));
  if (stepAddresses) return stepAddresses;
  const identities = accountOf(world, authorization)?.identities;
  if (!identities) throw sessionExpiredError();
  const addressOfType = (type: string) =>
    identities.find(({ account_type }) => account_type === type)?.account;
  return { email: addressOfType('email'), phone: addressOfType('phone_number') };
};

const codeTypeOf = (type: string) => (type === 'sms' || type === 'voice' ? type : 'email');

/** Sends the codes of `TwoStepVerifyPage`, for example during a sign-in. Other pages use `transactionCodeService`. */
export const accountCodeService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    app.post<{ Body: { action: string; code_types: string[] } }>(
      '/account/send_verification_code',
      ({ body, headers }) =>
        respondInEnvelope(() => {
          const addresses = addressesOf(world, headers.authorization);
          const types = body.code_types.map(codeTypeOf);
          return Object.fromEntries(
            types.map((type) => [`${type}_code_id`, sendCode(world, addresses, type, body.action)]),
          );
        }),
    );
  },
};

/** Sends codes and links for all other pages. Also returns whether the user has an authenticator. */
export const transactionCodeService: Service = {
  hosts: ['accountHost'],
  register: (app, world) => {
    app.post<{ Body: { type: string; usage: string } }>('/mfa/txn/v1/send_verify_code', ({ body, headers }) =>
      respondInEnvelope(() => ({
        code_id: sendCode(
          world,
          addressesOf(world, headers.authorization),
          codeTypeOf(body.type),
          body.usage,
        ),
      })),
    );
    app.post<{ Body: { type: string } }>('/mfa/txn/v1/send_hyperlink', ({ body, headers }) =>
      respondInEnvelope(() => ({
        code_id: sendLink(world, addressesOf(world, headers.authorization), codeTypeOf(body.type)),
      })),
    );
    app.post('/otp/query', ({ headers }) =>
      respondInEnvelope(() => {
        const account = accountOf(world, headers.authorization);
        // With this code the app renews the user's token, while `sessionExpiredError` restarts a sign-in or verification.
        if (!account) throw new RejectedRequestError(-16202, 'sign-in expired');
        return { type: account.otpSecret ? 'BOUND' : 'UNBOUND' };
      }),
    );
  },
};

/** For tests: sent codes and links, and the codes of a user's authenticator. */
export const mailBoxService: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.get<{ Querystring: { to?: string } }>('/mails', ({ query }) => readMails(world, query.to));
    app.get<{ Params: { id: string } }>('/links/:id', ({ params }) => ({
      isOpened: openLink(world, params.id),
    }));
    app.get<{ Querystring: { account: string } }>('/authenticator', ({ query }) => {
      const secret = findAccount(world, query.account)?.otpSecret;
      return { code: secret ? authenticatorCode(secret, world.clock.now()) : null };
    });
  },
};
