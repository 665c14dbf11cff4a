/*
 * Sends requests to an in-process app and checks that the figures of separate token and trader
 * services agree with one another. `openMarket` builds one world with its app, which `beforeAll`
 * keeps in `chain` for the tests to share, so clock shifts, price steps, follows and claims of one
 * test remain for those after it. Requests go through `send`, which returns the `data` of an
 * answer or throws, and `list` takes one named array out of it. Some tests also reach into the
 * world directly, to move its clock or to read balances that the answers must match.
 */
import fastify from 'fastify';
import { beforeAll, expect, test } from 'vitest';
import { findAccount, friendSignIn } from '../account/accounts';
import { signIn } from '../account/signIns';
import { verifyContracts } from '../contracts/verifyContracts';
import { createClock } from '../core/clock';
import { demoAccount, demoUserId } from '../core/demoAccount';
import { readRequests } from '../core/requests';
import { registerServices, type World } from '../core/service';
import { hour } from '../core/spans';
import { exchangeOf } from '../exchange/exchange';
import { moneyToNumber } from '../exchange/money';
import { createMarket } from '../market/market';
import type { JsonObject } from '../market/wire';
import { onchainServices } from './onchainServices';
import { chainTokens, eth, oddTokens } from './tokens';

/** Starts the on-chain market services, with checks of their contracts. The clock is frozen. */
const openMarket = async () => {
  const world: World = { clock: createClock(Date.UTC(2026, 5, 1, 12)), market: createMarket(1) };
  // Time then moves only when a test shifts it, so two requests of one test see the same moment
  // and their 24-hour windows cover the same trades.
  world.clock.set(world.clock.now(), true);
  // By default Fastify's validator may drop properties that a schema doesn't allow. With this off
  // they stay and fail the validation, so a misspelt property can't vanish unnoticed.
  const app = fastify({ ajv: { customOptions: { removeAdditional: false } } });
  readRequests(app);
  verifyContracts(app, world);
  await registerServices(app, world, onchainServices);
  /** Public paths are requested without a token. */
  const send = async (path: string, body?: object, token = demoAccount.awsToken) => {
    // A body makes the request a POST. For example, `quotation/v1/token_info` is sent without a
    // token, while `wallet/v1/follow_wallets` carries the demo account's unless the caller passes
    // another.
    const response = await app.inject({
      method: body ? 'POST' : 'GET',
      url: `/walletAccountHost/${path}`,
      ...(body && { payload: body }),
      headers: path.startsWith('quotation') ? {} : { authorization: `Bearer ${token}` },
    });
    const { code, message, data } = response.json<{ code: number; message: string; data: JsonObject }>();
    // The code comes first in the message, so that tests can expect a certain failure with
    // `toThrow('40010300')`, which matches part of the text.
    if (code || response.statusCode !== 200) throw new Error(`${code} ${message}`);
    return data;
  };
  return { world, app, send };
};

let chain: Awaited<ReturnType<typeof openMarket>>;
beforeAll(async () => {
  chain = await openMarket();
});

/**
 * `Entry` is the caller's claim and isn't checked. If the answer lacks `name`, the result is
 * undefined and the test fails where it uses the list.
 */
const list = async <Entry = JsonObject>(path: string, name: string) =>
  (await chain.send(path))[name] as Entry[];
/**
 * Amounts arrive as text. A missing field turns the total into NaN, which fails the comparison
 * instead of being skipped; an empty list gives 0.
 */
const sum = (entries: JsonObject[], name: string) =>
  entries.reduce((total, entry) => total + Number(entry[name]), 0);

test('answers all requests about tokens, including unusual ones', async () => {
  // Each entry ends in `?` or `&`, so that the token's address can be appended as the last
  // parameter.
  const requests = [
    'token_info?',
    'token_holders?',
    'token_security?chain=eth&',
    'token_statistic?period=7D&',
    'kline?interval=15m&',
  ];
  // Needs no `expect`, because `send` throws on any answer that reports an error.
  for (const { address } of [...Object.values(oddTokens), ...chainTokens.slice(0, 4)])
    for (const request of requests) await chain.send(`quotation/v1/${request}token_address=${address}`);
  // An unknown token.
  await expect(chain.send(`quotation/v1/token_info?token_address=0x${'1'.repeat(40)}`)).rejects.toThrow(
    '40010300',
  );
});

test('trades, rankings, token details, holders, candles and profits are consistent', async () => {
  const [rankedToken] = await list('wallet/v1/rank/eth/smart_buys/24h', 'rank');
  const details = `token_address=${String(rankedToken?.token_address)}`;
  const info = await chain.send(`quotation/v1/token_info?${details}`);
  // The clock counts milliseconds and trades have timestamps in seconds, so the start of the day
  // is now / 1000 - 86400.
  const since = chain.world.clock.now() / 1000 - 24 * 3600;
  // The counts below can only match while the token's trades of the last day fit into these 100.
  const trades = (await list(`wallet/v1/smartmoney_trades?limit=100&${details}`, 'trades')).filter(
    ({ timestamp }) => Number(timestamp) > since,
  );
  // Guards against a hollow result: with no trades at all, the counts below could agree at zero.
  expect(trades.length).toBeGreaterThan(5);
  expect(trades.filter(({ side }) => side === 'buy')).toHaveLength(Number(info.smart_buy_24h));
  expect(trades.filter(({ side }) => side === 'sell')).toHaveLength(Number(info.smart_sell_24h));
  expect(rankedToken).toMatchObject({
    smart_buy_24h: info.smart_buy_24h,
    swaps: info.swaps_24h,
    price: info.price,
  });

  const candles = await list(`quotation/v1/kline?interval=1h&limit=24&${details}`, 'data');
  expect(candles.at(-1)).toMatchObject({ close: info.price });
  // Valuing an hour's volume at its closing price is approximate. The ratio may therefore differ
  // from 1 by less than 0.05: 1.04 passes, 1.06 doesn't.
  const tradedValue = candles.reduce((total, { volume, close }) => total + Number(volume) * Number(close), 0);
  // The first candle can have started before the period.
  expect(tradedValue / Number(info.volume_24h)).toBeCloseTo(1, 1);

  const holders = (await chain.send(`quotation/v1/token_holders?${details}`)) as unknown as JsonObject[];
  // Holders with a tag are known traders, whose trades the other services list.
  const holder = holders.find(({ tag }) => tag);
  const wallet = String(holder?.wallet_address);
  const { holding } = await chain.send(`wallet/v1/trader_token?wallet=${wallet}&${details}`);
  expect(holding).toMatchObject({ balance: holder?.balance, usd_value: holder?.usd_value });
  // The limit must cover the wallet's whole history with this token, as the sums below rebuild its
  // balance from every purchase and sale.
  const path = `quotation/v1/wallet_activity?wallet=${wallet}&limit=500&token=${String(rankedToken?.token_address)}`;
  const bought = await list(`${path}&type[]=buy`, 'activities');
  const sold = await list(`${path}&type[]=sell`, 'activities');
  expect(sum(bought, 'amount') - sum(sold, 'amount')).toBeCloseTo(Number(holder?.balance), 4);
  // Precision 0 accepts a difference below half a dollar, which leaves room for the rounding of
  // single entries.
  expect(sum(sold, 'realized_profit')).toBeCloseTo(Number((holding as JsonObject).realized_profit), 0);

  const { pnl_usd, daily_profits } = await chain.send(`wallet/v1/wallet_user?wallet_address=${wallet}`);
  expect(sum(daily_profits as JsonObject[], 'profit_usd')).toBeCloseTo(Number(pnl_usd), 0);
});

test('the ETH position of a user has the balance that swaps and fees have left', async () => {
  // Reads the balance from the exchange itself, as an independent figure to compare with the
  // service's answer.
  const { onchain } = exchangeOf(chain.world);
  const path = `wallet/v1/trader_token?wallet=${onchain.walletOf(demoUserId)}&token_address=${eth.address}`;
  const { holding } = await chain.send(path);
  const { balance, usd_value, cost, unrealized_profit } = holding as JsonObject;
  expect(Number(balance)).toBeCloseTo(moneyToNumber(onchain.balanceOf(demoUserId, eth)), 8);
  expect(Number(usd_value) - Number(cost)).toBeCloseTo(Number(unrealized_profit), 1);
});

test('new trades are added without changing earlier ones', async () => {
  // Fetched before prices and clock change, because its `next` cursor is used afterwards.
  const firstPage = await chain.send('wallet/v1/smartmoney_trades?limit=20');
  const [latest] = firstPage.trades as JsonObject[];
  // Keeps only fields that must never change for a past trade.
  const read = async () =>
    (await list('wallet/v1/smartmoney_trades?limit=200', 'trades')).map(
      ({ trade_id, price, amount, status }) => ({ trade_id, price, amount, status }),
    );
  const tradesBefore = await read();
  // Tokens follow the prices of these coins, which rise by half here. Earlier trades must stay the same.
  for (const coin of ['LINK', 'MUXOT', 'NAGO'])
    chain.world.market.stepCoin(coin, 1.5, chain.world.clock.now());
  chain.world.clock.shift(2 * hour);
  const tradesAfter = await read();
  // The newest trades come first, so the new position of the formerly latest one is the number
  // added. If it isn't found, -1 fails the next check.
  const addedCount = tradesAfter.findIndex(({ trade_id }) => trade_id === latest?.trade_id);
  expect(addedCount).toBeGreaterThan(3);
  // Both lists hold up to 200 trades. If 7 were added to a full list, the 193 older ones left must
  // equal the first 193 from before.
  expect(tradesAfter.slice(addedCount)).toEqual(tradesBefore.slice(0, tradesAfter.length - addedCount));
  // The next page continues after the first one.
  const [firstOfNextPage] = await list(
    `wallet/v1/smartmoney_trades?limit=20&cursor=${String(firstPage.next)}`,
    'trades',
  );
  // The first page ended at index 19, so the next starts at 20 of the old list, however many
  // trades were added in front.
  expect(firstOfNextPage?.trade_id).toBe(tradesBefore[20]?.trade_id);
});

test('followed wallets, likes and remarks are separate for each user', async () => {
  const friend = findAccount(chain.world, friendSignIn.account);
  if (!friend) throw new Error('There is no friend');
  const { access_token } = signIn(chain.world, friend, {}, 'web');
  const asFriend = (path: string, body?: object) => chain.send(path, body, access_token.token);
  const [trade] = await list('wallet/v1/smartmoney_trades?limit=1', 'trades');
  const [wallet, trade_id] = [String(trade?.maker), trade?.trade_id];

  // Wallets can be followed by an address in capitals.
  await asFriend('wallet/v1/follow_wallet', { wallet_address: wallet.toUpperCase().replace('0X', '0x') });
  await asFriend('wallet/v1/remark_wallets', { wallet_address: wallet, remark: 'Mine' });
  await asFriend('wallet/v1/trade_like', { trade_id, user_like: true });
  const { trades } = (await asFriend('wallet/v1/following_trades?limit=50')) as { trades: JsonObject[] };
  // The set merges repeated makers, and an empty feed would fail as well.
  expect(new Set(trades.map(({ maker }) => maker))).toEqual(new Set([wallet]));
  expect(trades[0]).toMatchObject({ trade_id, user_like: true, like_count: Number(trade?.like_count) + 1 });
  // The same trade, now requested by the demo user, who hasn't liked it.
  const [unlikedTrade] = await list('wallet/v1/smartmoney_trades?limit=1', 'trades');
  expect(unlikedTrade).toMatchObject({ trade_id, user_like: false });
  expect(JSON.stringify(await chain.send('wallet/v1/remark_wallets'))).not.toContain('Mine');

  // Pads the numbers 0 to 19 to 40 digits, the length of an address.
  const unknownWallets = Array.from({ length: 20 }, (_, i) => `0x${String(i).padStart(40, '0')}`);
  // A user can follow up to 20 wallets, and already follows one.
  await expect(
    asFriend('wallet/v1/follow_wallet_batch', { wallet_addresses: unknownWallets }),
  ).rejects.toThrow('40011400');
  // Still one: the batch was refused as a whole, not filled up to the limit.
  expect((await asFriend('wallet/v1/follow_wallets')).wallets).toHaveLength(1);
  // Users who follow no tokens get recommended ones.
  expect(await asFriend('wallet/v1/follow_tokens')).toMatchObject({ is_recommended: true });
});

test('returns the user’s followings on X only with their permission', async () => {
  const { url, oauth_token } = await chain.send('wallet/v1/twitter_oauth_url');
  const followings = (verifier: string | null) =>
    chain.send(`wallet/v1/twitter_followings?oauth_token=${String(oauth_token)}&oauth_verifier=${verifier}`);
  expect(String(url)).toContain(String(oauth_token));
  // The user has not agreed yet, so there is no verifier.
  await expect(followings('undefined')).rejects.toThrow('40010100');
  // Bypasses `send`, since the result is in the `location` header and not in `data`.
  const { headers } = await chain.app.inject(
    `/xHost/oauth/answer?oauth_token=${String(oauth_token)}&choice=continue`,
  );
  // The base only lets `URL` parse a relative location; it is never requested.
  const { searchParams } = new URL(String(headers.location), 'http://sandbox.test');
  expect(searchParams.get('oauth_token')).toBe(oauth_token);
  expect((await followings(searchParams.get('oauth_verifier'))).wallets).not.toHaveLength(0);
});

test('a rebate can only be claimed once', async () => {
  const usdc = chainTokens.find(({ symbol }) => symbol === 'USDC')?.address;
  // A function, so that each call reads the state after the latest claim or clock shift.
  const tokens = () => list('wallet/v1/rebate_user_token?limit=20', 'list');
  const balance = async () =>
    Number((await chain.send(`wallet/v1/token_balance?chain=eth&token_address=${usdc}`)).balance);
  const usdcRebateIn = (all: JsonObject[]) => all.find(({ token_address }) => token_address === usdc);
  const [balanceBefore, claimable] = [
    await balance(),
    Number(usdcRebateIn(await tokens())?.claimable_amount),
  ];
  // Also fails if there is no USDC rebate, as the amount is then NaN.
  expect(claimable).toBeGreaterThan(0);
  await chain.send('wallet/v1/rebate_claim_apply', { token: usdc });
  await chain.send('wallet/v1/rebate_claim_apply', { token: usdc });
  // The demo history already has a rejected claim. The repeated request has added none.
  const [claim, ...rejectedClaims] = await list('wallet/v1/rebate_claim_history?limit=20', 'list');
  expect([claim?.status, ...rejectedClaims.map(({ status }) => status)]).toEqual(['pending', 'reject']);
  // A claim is paid after 24 seconds.
  chain.world.clock.shift(30_000);
  // The second request was accepted without an error, so this also shows that it paid nothing
  // extra.
  expect((await balance()) - balanceBefore).toBeCloseTo(claimable, 6);
  expect(usdcRebateIn(await tokens())).toMatchObject({
    claimable_amount: '0',
    claimed_amount: claim?.amount,
  });
  // The world is shared, so this covers the ledger after the earlier tests too.
  expect(exchangeOf(chain.world).ledger.check()).toEqual([]);
});
