// Opens the simulated on-chain services for tests.

import fastify from 'fastify';
import { outsideServices } from '../account/outside/outsideServices';
import { signatureOf } from '../account/traderOf';
import { verifyContracts } from '../contracts/verifyContracts';
import { createClock } from '../core/clock';
import { demoAccount, demoUserId } from '../core/demoAccount';
import { readRequests } from '../core/requests';
import { registerServices, type World } from '../core/service';
import { exchangeOf } from '../exchange/exchange';
import { formatMoney } from '../exchange/money';
import { createMarket } from '../market/market';
import type { JsonObject } from '../market/wire';
import { walletServices } from '../wallet/walletServices';
import { reservedAccountOf, walletAccountOf } from './chain/chain';
import { onchainServices } from './onchainServices';
import { eth, tokenOfCoin, type ChainToken } from './tokens';

const { awsToken, tradingToken, apiSecret } = demoAccount;

export const coin = (name: string): ChainToken => {
  const token = name === 'ETH' ? eth : tokenOfCoin(name);
  if (!token) throw new Error(`The chain has no ${name}`);
  return token;
};

/**
 * Starts the on-chain services without a network connection, with checks of their contracts. `passSeconds` advances the frozen
 * clock.
 */
export const openChain = async () => {
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1, 12)), market: createMarket(1) };
  world.clock.set(world.clock.now(), true);
  // Rejects fields that a schema forbids, instead of removing them.
  const app = fastify({ ajv: { customOptions: { removeAdditional: false } } });
  readRequests(app);
  verifyContracts(app, world);
  await registerServices(app, world, [...onchainServices, ...walletServices, ...outsideServices]);
  const exchange = exchangeOf(world);

  /** Throws the code and message of rejected requests. `path` starts with the name of a host, such as "walletApiHost". */
  const send = async (path: string, body?: object, isSigned = false) => {
    const [method, url] = [body ? 'POST' : 'GET', `/${path}`] as const;
    const [payload, timestamp] = [body && JSON.stringify(body), String(world.clock.now())];
    const signature = signatureOf(`${method}${url}${payload ?? ''}${timestamp}`, apiSecret);
    const response = await app.inject({
      method,
      url,
      payload,
      headers: {
        'content-type': 'application/json',
        authorization: `Bearer ${isSigned ? tradingToken : awsToken}`,
        ...(isSigned && { signature, timestamp }),
      },
    });
    const { code, message, data } = response.json<{ code: number; message: string; data: JsonObject }>();
    if (code) throw new Error(`${code} ${message}`);
    return data;
  };
  // Requests to the on-chain wallet: only changes are signed.
  const ask = (path: string, body?: object) => send(`walletAccountHost/wallet/v1/${path}`, body);
  const change = (path: string, body: object) => send(`walletAccountHost/wallet/v1/${path}`, body, true);

  let lastId = 0;
  /**
   * Verifies an operation, and returns the id that its request needs. `ext`: "other" requests steps that don't need the phone's
   * key.
   */
  const confirm = async (usage: string, biz_params: object, ext = 'other') => {
    // The verification passes without any steps.
    await app.inject({ method: 'POST', url: '/sandbox/verification', payload: { steps: [] } });
    // `bzdata` is data about the device.
    const request = { usage, biz_params, ext, bzdata: 'device' };
    const { txn_id } = await send(`walletApiHost/generate_mfa_params/?ts=${world.clock.now()}`, request);
    return txn_id;
  };

  return {
    exchange,
    world,
    send,
    ask,
    change,
    confirm,
    /**
     * Verifies and sends an operation, with slow (0), medium (1) or fast (2) fees, and returns its id. `passSeconds` executes it.
     */
    operate: async (kind: 'swap' | 'approve' | 'transfer', fields: object, speed: 0 | 1 | 2 = 2) => {
      const { options } = (await ask('gas_price?chain=eth')) as { options: JsonObject[] };
      const { base_fee, priority_fee } = options[speed] ?? {};
      const client_order_id = `own-${(lastId += 1)}`;
      const details = { client_order_id, gas_limit: '210000', base_fee, priority_fee, ...fields };
      // Transfers to the user's own exchange account need no verification.
      const isInternal = 'to_type' in fields;
      const { tx_id } = await change(
        kind,
        isInternal ? details : { ...details, txn_id: await confirm(`trelm_${kind}`, details) },
      );
      return String(tx_id);
    },
    detail: (tx_id: string) => ask(`history_detail?tx_id=${tx_id}`),
    /** Moves the clock, and executes everything that has become due. */
    passSeconds: (seconds: number) => {
      world.clock.shift(seconds * 1000);
      exchange.catchUp();
    },
    balance: (name: string) => exchange.onchain.balanceOf(demoUserId, coin(name)),
    /** Faults in the ledger, and differences between it and the wallet's history. Empty if there are none. */
    problems: () => {
      const { onchain, ledger } = exchange;
      const totals = new Map<string, bigint>();
      for (const { token, amount } of onchain.flowsOf(demoUserId))
        totals.set(token.coin, (totals.get(token.coin) ?? 0n) + amount);
      const reservedAccounts = onchain.historyOf(demoUserId).map(reservedAccountOf);
      const ledgerAccounts = [walletAccountOf(onchain.walletOf(demoUserId)), ...reservedAccounts];
      return [
        ...ledger.check(),
        ...[...totals].flatMap(([name, expectedBalance]) => {
          const balance = ledgerAccounts.reduce(
            (total, ledgerAccount) => total + ledger.balance(ledgerAccount, name),
            0n,
          );
          return balance === expectedBalance
            ? []
            : [`${name}: ${formatMoney(balance)} are there, not ${formatMoney(expectedBalance)}`];
        }),
      ];
    },
  };
};
