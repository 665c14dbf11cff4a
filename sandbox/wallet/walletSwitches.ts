// Lets tests change the simulated wallet of a user.

import {
  type Account,
  bindPhone,
  demoAccountOf,
  findAccount,
  rejectExistingAccount,
} from '../account/accounts';
import { kycOf, setKyc } from '../account/kycService';
import { RejectedRequestError, respondInEnvelope } from '../account/RejectedRequestError';
import type { Service, World } from '../core/service';
import { exchangeOf } from '../exchange/exchange';
import { parseMoney } from '../exchange/money';
import type { JsonObject } from '../market/wire';
import { freeze } from './assets/frozen';
import { chainCoinOf } from './chainCoins';
import { depositOutcomeOf } from './depositEnd';
import { isDepositOutcome, isWithdrawalOutcome } from './movements';
import { depositAddressOf, walletRestrictionsOf } from './walletUsers';

/** Finds the account by email address or phone number. The demo account is the default. */
const accountIn = (world: World, { account }: JsonObject): Account => {
  const user = account ? findAccount(world, account) : demoAccountOf(world);
  if (!user) throw new RejectedRequestError(-1, 'unknown account');
  return user;
};
const userIdOf = (world: World, body: JsonObject) => accountIn(world, body).userId;

/**
 * Sends coins to a deposit address: `{ "code": "USDT_TRC20", "amount": "250" }`. The outcome depends on the amount, unless `end`
 * sets it.
 */
const sendDeposit = (world: World, body: JsonObject) => {
  const [entry, amount] = [chainCoinOf(body.code), parseMoney(body.amount)];
  if (!entry || !amount || amount < 0n)
    throw new RejectedRequestError(-1, 'a deposit needs a code and an amount');
  const exchange = exchangeOf(world);
  // Changes of balances start with `catchUp` and end with `flush`, as `authenticatedRoute` does for the app's requests.
  exchange.catchUp();
  const userId = userIdOf(world, body);
  const { end = depositOutcomeOf(world, exchange, { userId, entry, amount }) } = body;
  if (!isDepositOutcome(end)) throw new RejectedRequestError(-1, `no deposit ends as ${String(end)}`);
  const { address, tag } = depositAddressOf(entry, userId);
  const deposit = exchange.movements.deposit({ userId, entry, amount, address, tag }, end);
  exchange.stream.flush();
  return exchange.movements.toWire(deposit);
};

/** Sets the result of the next withdrawal: `{ "end": "REJECTED", "reason": "riskyAccount" }`. */
const setWithdrawalEnd = (world: World, body: JsonObject) => {
  const { end, reason } = body;
  if (!isWithdrawalOutcome(end)) throw new RejectedRequestError(-1, `no withdrawal ends as ${String(end)}`);
  walletRestrictionsOf(world, userIdOf(world, body)).nextOutcome = {
    end,
    reason: typeof reason === 'string' ? reason : undefined,
  };
  return body;
};

/**
 * Sets restrictions of a user: `{ "is_high_risk": true, "travel_rule": true, "restrict_reason": "remote_login" }`. Can also
 * contain `is_banned`, `kyc_level`, and a `phone` number to add.
 */
const setRestrictions = (world: World, body: JsonObject) => {
  const userId = userIdOf(world, body);
  const restrictions = walletRestrictionsOf(world, userId);
  const { is_banned, is_high_risk, travel_rule, restrict_reason, kyc_level, phone } = body;
  if (kyc_level === 0 || kyc_level === 1 || kyc_level === 2)
    setKyc(world, userId, { ...kycOf(world, userId), kycLevel: kyc_level });
  if (typeof phone === 'string') {
    rejectExistingAccount(world, phone);
    bindPhone(accountIn(world, body), phone);
  }
  if (is_banned !== undefined) restrictions.isBanned = is_banned === true;
  if (is_high_risk !== undefined) restrictions.isHighRisk = is_high_risk === true;
  if (travel_rule !== undefined) restrictions.hasTravelRule = travel_rule === true;
  if (restrict_reason !== undefined)
    restrictions.restriction = restrict_reason
      ? {
          restrict_reason: String(restrict_reason),
          restrict_expired_on: Math.floor(world.clock.now() / 1000) + 86_400,
        }
      : undefined;
  return body;
};

/**
 * Freezes coins until the user has answered a questionnaire: `{ "coin": "USDT", "amount": "20", "reason_type": 1 }`. The app has
 * texts for the types; 0 displays `reason`.
 */
const freezeCoins = (world: World, body: JsonObject) => {
  const amount = parseMoney(body.amount);
  if (!amount || amount < 0n) throw new RejectedRequestError(-1, 'there is nothing to freeze');
  const exchange = exchangeOf(world);
  exchange.catchUp();
  const details = { coin: String(body.coin), amount, reason_type: Number(body.reason_type ?? 1) };
  const record = freeze(world, exchange, userIdOf(world, body), {
    ...details,
    reason: String(body.reason ?? ''),
  });
  exchange.stream.flush();
  return record;
};

/** Lets tests and developers change the wallet of a user, by requests to `/sandbox/wallet`. */
export const walletSwitches: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    const addSwitch = (path: string, act: (world: World, body: JsonObject) => unknown) =>
      app.post<{ Body: JsonObject }>(`/wallet/${path}`, ({ body }) =>
        respondInEnvelope(() => act(world, body)),
      );
    addSwitch('deposit', sendDeposit);
    addSwitch('withdrawals', setWithdrawalEnd);
    addSwitch('state', setRestrictions);
    addSwitch('freeze', freezeCoins);
  },
};
