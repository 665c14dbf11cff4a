// Opens the simulated card services for tests.

import fastify from 'fastify';
import { findAccount, friendSignIn } from '../account/accounts';
import { signIn } from '../account/signIns';
import { verifyContracts } from '../contracts/verifyContracts';
import { createClock } from '../core/clock';
import { demoAccount } from '../core/demoAccount';
import { readRequests } from '../core/requests';
import { registerServices, type World } from '../core/service';
import { hour } from '../core/spans';
import { exchangeOf } from '../exchange/exchange';
import { createMarket } from '../market/market';
import type { JsonObject } from '../market/wire';
import { walletServices } from '../wallet/walletServices';
import { cardServices } from './cardServices';

/** For tests: card services without a network, checked against their contracts. The clock moves only with `passHours`. */
export const openCards = async () => {
  // 1 is the seed of the prices.
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1, 12)), market: createMarket(1) };
  // `true`: the clock is frozen.
  world.clock.set(world.clock.now(), true);
  // Rejects fields that a schema forbids, instead of removing them.
  const app = fastify({ ajv: { customOptions: { removeAdditional: false } } });
  readRequests(app);
  verifyContracts(app, world);
  await registerServices(app, world, [...cardServices, ...walletServices]);
  const exchange = exchangeOf(world);
  const friend = findAccount(world, friendSignIn.account);
  if (!friend) throw new Error('The demo account has no friend');
  const tokens = { demo: demoAccount.awsToken, friend: signIn(world, friend, {}, 'web').access_token.token };

  const askAs = (user: keyof typeof tokens) => async (path: string, payload?: object) => {
    const response = await app.inject({
      method: payload ? 'POST' : 'GET',
      url: `/${path}`,
      headers: { authorization: `Bearer ${tokens[user]}` },
      payload,
    });
    const { code, message, data } = response.json<{ code: number; message: string; data: JsonObject }>();
    if (code) throw new Error(`${code} ${message}`);
    return data;
  };
  const [ask, askAsFriend] = [askAs('demo'), askAs('friend')];

  /**
   * Verifies a request in advance, without any steps: `biz_params` are its fields, `usage` is one of `Usage` in
   * `passedTransactions.ts`. Returns the id of the verification, which the request contains as `txn_id`.
   */
  const confirm = async (usage: string, biz_params: object) => {
    await ask('sandbox/verification', { steps: [] });
    // `ext: 'other'` requests steps without passkeys.
    const details = { usage, biz_params, ext: 'other', bzdata: 'device' };
    const { txn_id } = await ask(`walletApiHost/generate_mfa_params/?ts=${world.clock.now()}`, details);
    return String(txn_id);
  };

  return {
    app,
    exchange,
    world,
    ask: (path: string, body?: object) => ask(`straitsXHost/${path}`, body),
    askAsFriend: (path: string, body?: object) => askAsFriend(`straitsXHost/${path}`, body),
    /** Calls a switch that acts as a merchant or the card issuer, such as "pay". */
    simulate: (name: string, body: object) => ask(`sandbox/card/${name}`, body),
    confirm,
    /** Moves the clock, and executes everything that has become due. */
    passHours: (hours: number) => {
      world.clock.shift(hours * hour);
      exchange.catchUp();
    },
  };
};
