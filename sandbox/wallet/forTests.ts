// Opens the simulated wallet services for tests.

import fastify from 'fastify';
import { findAccount, friendSignIn } from '../account/accounts';
import { signIn } from '../account/signIns';
import { createClock } from '../core/clock';
import { demoAccount } from '../core/demoAccount';
import { readRequests } from '../core/requests';
import { registerServices, type World } from '../core/service';
import { exchangeOf } from '../exchange/exchange';
import { balanceService } from '../exchange/services/balanceService';
import { createMarket } from '../market/market';
import type { JsonObject } from '../market/wire';
import { redPacketServices } from '../rewards/redPackets/redPacketServices';
import { walletServices } from './walletServices';

/** Starts the wallet services without a network connection, with the exchange behind them. */
export const openWallet = async () => {
  // `1` is the seed of the prices.
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1, 12)), market: createMarket(1) };
  // `true`: the clock is frozen.
  world.clock.set(world.clock.now(), true);
  const app = fastify();
  readRequests(app);
  await registerServices(app, world, [...walletServices, ...redPacketServices, balanceService]);
  const exchange = exchangeOf(world);
  const friend = findAccount(world, friendSignIn.account);
  if (!friend) throw new Error('The demo account has no friend');
  // `{}` is the device of the sign-in, whose details don't matter here.
  const tokens = { demo: demoAccount.awsToken, friend: signIn(world, friend, {}, 'web').access_token.token };

  const send = (user: keyof typeof tokens) => async (path: string, body?: object, method?: 'DELETE') => {
    const response = await app.inject({
      method: method ?? (body ? 'POST' : 'GET'),
      url: `/${path}`,
      headers: { authorization: `Bearer ${tokens[user]}` },
      ...(body && { payload: body }),
    });
    const { code, message, data } = response.json<{ code: number; message: string; data: JsonObject }>();
    if (code) throw new Error(`${code} ${message}`);
    return data;
  };
  const ask = send('demo');

  return {
    exchange,
    ask,
    askAsFriend: send('friend'),
    /** Opens a web page, or submits its form. Returns the heading. */
    open: async (url: string, form?: Record<string, string>) => {
      const { pathname, search, searchParams } = new URL(url);
      // `pass` in the page's address says which payment or card it is for. It is a hidden field of the form.
      const fields = new URLSearchParams({ pass: searchParams.get('pass') ?? '', ...form });
      const response = await app.inject({
        method: form ? 'POST' : 'GET',
        url: pathname + search,
        ...(form && {
          payload: fields.toString(),
          headers: { 'content-type': 'application/x-www-form-urlencoded' },
        }),
      });
      return /<h1>(.*)<\/h1>/.exec(response.body)?.[1];
    },
    /** Moves the clock, and executes everything that has become due. */
    passSeconds: (seconds: number) => {
      world.clock.shift(seconds * 1000);
      exchange.catchUp();
    },
    /** Returns the id of a completed verification. `usage`: the verified action. */
    confirm: async (biz_params: object, usage = 'withdraw') => {
      // Without steps, a verification is complete immediately.
      await app.inject({ method: 'POST', url: '/sandbox/verification', payload: { steps: [] } });
      const { txn_id } = await ask('walletApiHost/generate_mfa_params/', { usage, biz_params });
      return txn_id;
    },
  };
};
