// Requests and responses of the real services for on-chain tokens.
// No real server has confirmed yet what is "assumed".

import { coinAmount, multiple, percent, signed, usd } from './amounts';
import { type Contracts, type Proof } from './contract';
import { allAssumed, anyFields, assumed, type Fields, listOf, oneOf, optional } from './fields';
import { interval } from './market';
import {
  anyText,
  boolean,
  chainAddress,
  integer,
  number,
  numeric,
  smallestUnits,
  text,
  textList,
  timestampMs,
  timestampSeconds,
} from './values';

/**
 * For paths that work with and without a signed-in user. The type has to be written out: without
 * it, TypeScript would infer string[], which is too wide for a list of Proof. trader has a
 * required `followed`, so search results contain that field even if the request has no token.
 */
const optionalAccess: Proof[] = ['Access', 'None'];
/**
 * Query fields for lists in pages. limit is required here. wallet_activity, kline and
 * twitter_followings write out their own fields because limit is optional there, and
 * trader_token_activities only takes a cursor. Using this constant for them would make a limit
 * compulsory.
 */
const page = { cursor: optional(text), limit: integer };
/**
 * Holds the cursor for the following page, to be spread beside the list. Missing or empty, it
 * means there are no more entries. Most lists here wrap it in allAssumed, as the name of the field
 * is unconfirmed, but trader_token_activities spreads it directly.
 */
const next = { next: optional(anyText) };
/**
 * Values for orderby in the ranking by swaps, which requires one of them along with a direction.
 * They are not names of response fields: the key is `marketcap`, the field market_cap, and
 * `change` has no field of that name at all. A column therefore needs a mapping to its key. The
 * rankings of smart_buys and wallets have an empty query, so their order can't be chosen.
 */
const sortKeys = oneOf(
  'swaps',
  'price',
  'marketcap',
  'smartmoney',
  'change',
  'poolcreation',
  'volume',
  'liquidity',
  'call_number',
);

// price_5m to price_24h are price changes. is_show_alert marks risky tokens. Unknown values are missing.
const tokenFacts = {
  symbol: text,
  name: anyText,
  logo: optional(anyText),
  price: optional(usd),
  price_24h: optional(signed(percent)),
  decimals: optional(integer),
  is_show_alert: boolean,
  hot_level: assumed(optional(number)),
};
/**
 * tokenFacts with the address under its usual name. The facts are a separate object because other
 * responses need them with a different address or with another degree of certainty:
 * smartmoney_overview, for example, has a confirmed address but assumed facts. token_info spreads
 * this object and then replaces token_address with an assumed one, so its override must stay
 * behind the spread.
 */
const token = { token_address: chainAddress, ...tokenFacts };
/**
 * Facts about a token in rankings and searches, without the address, because rankedToken and
 * foundToken name it differently. tokenFacts is assumed as a whole here, though the same fields
 * are mostly confirmed in token. The smart_ counts stay outside allAssumed because they are
 * confirmed. They can still be missing, which means unknown and must not be shown as 0. In
 * recent_buyers, both the list and the fields of its entries are assumed.
 */
const rankedFacts = {
  ...allAssumed(tokenFacts),
  ...allAssumed({
    price_1h: optional(signed(percent)),
    swaps: optional(integer),
    volume: optional(usd),
    liquidity: optional(usd),
    market_cap: optional(usd),
    is_liquidity_locked: optional(boolean),
  }),
  smart_buy_1h: optional(integer),
  smart_sell_1h: optional(integer),
  smart_buy_24h: optional(integer),
  smart_sell_24h: optional(integer),
  recent_buyers: assumed(
    optional(
      listOf(
        allAssumed({ wallet_address: chainAddress, avatar: optional(anyText), name: optional(anyText) }),
      ),
    ),
  ),
};
/**
 * Entry of the rankings, discover cards and hot tokens. Only the address is confirmed and required
 * among the basic fields, so it is what identifies an entry. follow_tokens adds a confirmed
 * `address` and then overrides token_address as assumed, so code for that list should read
 * `address`.
 */
const rankedToken = { token_address: chainAddress, ...rankedFacts };
// Searches return the contract as `address`.
const foundToken = { address: chainAddress, ...rankedFacts };
/**
 * Builds the trading figures of one period by adding the period to each name: '5m' gives swaps_5m,
 * buys_5m, sells_5m, volume_5m, buy_volume_5m and sell_volume_5m. As the names are computed from a
 * string, TypeScript can't check them, and a misspelt period would only describe fields that never
 * arrive. Since each field is optional, their absence wouldn't be noticed either.
 */
const statisticsOf = (period: string): Fields => ({
  [`swaps_${period}`]: optional(integer),
  [`buys_${period}`]: optional(integer),
  [`sells_${period}`]: optional(integer),
  [`volume_${period}`]: optional(usd),
  [`buy_volume_${period}`]: optional(usd),
  [`sell_volume_${period}`]: optional(usd),
});
/**
 * Four periods with six fields each, so 24 fields for token_info. The suffixes keep the spreads
 * from overwriting each other. The periods are the same as in the path of the ranking by swaps,
 * but the two lists aren't connected: a further period has to be added to both. The price changes
 * of token_info aren't part of this and are listed there one by one.
 */
const statistics = {
  ...statisticsOf('5m'),
  ...statisticsOf('1h'),
  ...statisticsOf('6h'),
  ...statisticsOf('24h'),
};

// realized_pnl is a multiple of the cost: 2.5 means 2.5x.
const tags = {
  tag: optional(oneOf('kol', 'vc', 'smart_degen')),
  ranking: optional(integer),
  realized_pnl: optional(signed(multiple)),
  followers_count: optional(integer),
};
/**
 * How a trader is presented. Each field can be missing, so an empty object is valid and stands for
 * a wallet of which nothing is known. The address isn't included because it has different names:
 * wallet_address in trader and token_holders, but maker in trade, where this profile is nested as
 * maker_info. A display without a name has to fall back on that address.
 */
const traderProfile = {
  avatar: optional(anyText),
  name: optional(anyText),
  twitter_name: optional(anyText),
  twitter_username: assumed(optional(anyText)),
  ...tags,
};
/**
 * A wallet with its profile and results. realized_pnl comes from the profile and is a multiple,
 * while pnl_percent is a percentage, so the two can't be compared directly. last_active_timestamp
 * is in seconds and has to be multiplied by 1000 for a JavaScript Date: 1700000000 becomes
 * 1700000000000. follow_wallets adds `address` and overrides wallet_address as assumed, which only
 * works because the override follows the spread.
 */
const trader = {
  wallet_address: chainAddress,
  ...traderProfile,
  followed: boolean,
  ...allAssumed({
    pnl_usd: optional(signed(usd)),
    pnl_percent: optional(signed(percent)),
    win_rate_percent: optional(percent),
    last_active_timestamp: optional(timestampSeconds),
  }),
};

// ape_in is the trader's first purchase of the token.
const trade = {
  trade_id: text,
  transaction_hash: text,
  maker: chainAddress,
  ...allAssumed({
    side: oneOf('buy', 'sell'),
    status: oneOf('ape_in', 'buy_more', 'sell', 'sell_all'),
    timestamp: timestampSeconds,
  }),
  token: assumed(allAssumed(token)),
  ...allAssumed({ amount: coinAmount, price: usd, cost_usd: usd }),
  maker_info: traderProfile,
  user_like: boolean,
  like_count: integer,
};
/**
 * Filters that smartmoney_trades and following_trades have in common. Without any of them, the
 * query is just a page. cost is one of two fixed steps, so 2000 doesn't match and a free input
 * field can't be passed on. tag is left to smartmoney_trades, because adding it here would also
 * allow it for following_trades.
 */
const tradeFilter = {
  side: optional(oneOf('buy', 'sell')),
  cost: optional(oneOf(1000, 5000)),
  token_address: optional(chainAddress),
};
/**
 * What a wallet holds of one token, with its results. allAssumed encloses the spread too, so even
 * the address is unconfirmed here, unlike in token. Only the profits can be negative. usd_value
 * and last_active_timestamp are also the sort keys of the balances of a wallet, but both can be
 * missing, so code that sorts again must decide where to put such entries.
 */
const holding = allAssumed({
  ...token,
  balance: coinAmount,
  usd_value: optional(usd),
  cost: optional(usd),
  avg_cost: optional(usd),
  realized_profit: optional(signed(usd)),
  unrealized_profit: optional(signed(usd)),
  profit_percent: optional(signed(percent)),
  buys: integer,
  sells: integer,
  last_active_timestamp: optional(timestampSeconds),
});
/**
 * A purchase, sale or transfer of a wallet. The token is nested here, whereas holding spreads it
 * into the entry. price and cost_usd are optional, while trade requires both, so code that shows
 * the two kinds alike must cope with missing values. The transfer types are written transferIn and
 * transferOut, not with an underscore as in the transactions of the user's own wallet. The time is
 * in seconds, unlike in share_content.
 */
const activity = allAssumed({
  transaction_hash: text,
  type: oneOf('buy', 'sell', 'transferIn', 'transferOut'),
  timestamp: timestampSeconds,
  token: token,
  amount: coinAmount,
  price: optional(usd),
  cost_usd: optional(usd),
  realized_profit: optional(signed(usd)),
});

/** Tokens and traders of the chain. Paths with /quotation/v1/ are public, so their responses contain no user data. */
export const onchainMarket: Contracts = {
  'GET walletAccountHost/quotation/v1/token_info': {
    isPathAssumed: true,
    tokens: 'None',
    query: { token_address: chainAddress },
    response: {
      ...token,
      token_address: assumed(chainAddress),
      price_5m: optional(signed(percent)),
      price_1h: optional(signed(percent)),
      price_6h: optional(signed(percent)),
      ...statistics,
      holder_count: optional(integer),
      ...allAssumed({
        liquidity: optional(usd),
        is_liquidity_locked: optional(boolean),
        fdv: optional(usd),
        market_cap: optional(usd),
      }),
      smart_buy_24h: optional(integer),
      smart_sell_24h: optional(integer),
      social_links: optional({
        twitter_username: optional(anyText),
        telegram: optional(anyText),
        website: optional(anyText),
      }),
      link: optional({ gmgn: optional(anyText) }),
    },
  },
  // One entry for each requested token, null for unknown ones. tokens are separated by commas.
  'GET walletAccountHost/quotation/v1/token_prices': {
    isPathAssumed: true,
    tokens: 'None',
    query: { tokens: text },
    response: { tokens: listOf(allAssumed(token)) },
  },
  'GET walletAccountHost/quotation/v1/token_security': {
    isPathAssumed: true,
    tokens: 'None',
    query: { chain: 'eth', token_address: chainAddress },
    response: {
      ...allAssumed({
        is_honeypot: optional(boolean),
        is_open_source: optional(boolean),
        is_liquidity_sufficient: optional(boolean),
        buy_tax_percent: optional(percent),
        sell_tax_percent: optional(percent),
        is_renounced: optional(boolean),
        is_mintable: optional(boolean),
        is_blacklisting: optional(boolean),
        top_10_percent: optional(percent),
      }),
      creator_history: assumed(
        optional(listOf({ key: oneOf('launched', 'rugged', 'deploys'), value: optional(numeric) })),
      ),
    },
  },
  'GET walletAccountHost/quotation/v1/token_holders': {
    isPathAssumed: true,
    tokens: 'None',
    query: { token_address: chainAddress },
    response: listOf({
      wallet_address: assumed(chainAddress),
      ...allAssumed(traderProfile),
      ...allAssumed({
        share_percent: percent,
        balance: coinAmount,
        usd_value: optional(usd),
        avg_cost: optional(usd),
        profit_usd: optional(signed(usd)),
      }),
    }),
  },
  // The latest candles before end_time, the oldest first.
  'GET walletAccountHost/quotation/v1/kline': {
    isPathAssumed: true,
    tokens: 'None',
    query: {
      token_address: chainAddress,
      ...interval,
      end_time: optional(timestampMs),
      limit: optional(integer),
    },
    response: {
      hasMore: optional(boolean),
      exchange: text,
      base: text,
      quote: text,
      interval: text,
      data: listOf({ time: timestampMs, open: usd, high: usd, low: usd, close: usd, volume: coinAmount }),
    },
  },
  // time is in milliseconds, as text.
  'GET walletAccountHost/quotation/v1/token_statistic': {
    isPathAssumed: true,
    tokens: 'None',
    query: { token_address: chainAddress, period: oneOf('1D', '7D', '30D') },
    response: listOf({ time: smallestUnits, price: assumed(usd) }),
  },
  'GET walletAccountHost/quotation/v1/search_token': {
    isPathAssumed: true,
    tokens: 'None',
    query: { keyword: text },
    response: { tokens: listOf(token) },
  },
  'GET walletAccountHost/quotation/v1/recommend_tokens': {
    isPathAssumed: true,
    tokens: 'None',
    query: {},
    response: { tokens: listOf(token) },
  },
  'GET walletAccountHost/quotation/v1/smartmoney/eth/balances/{wallet}': {
    tokens: 'None',
    query: {
      ...page,
      orderby: oneOf('last_active_timestamp', 'usd_value'),
      direction: 'desc',
      tx30d: boolean,
      holding: optional(integer),
      hidesmall: optional(boolean),
    },
    response: { holdings: assumed(listOf(holding)), ...allAssumed(next) },
  },
  // type[]= can be repeated to filter by type.
  'GET walletAccountHost/quotation/v1/wallet_activity': {
    tokens: 'None',
    query: {
      wallet: chainAddress,
      cursor: optional(text),
      limit: optional(integer),
      token: optional(chainAddress),
      ...anyFields,
    },
    response: { activities: assumed(listOf(activity)), ...allAssumed(next) },
  },

  'GET walletAccountHost/wallet/v1/search': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { keyword: text },
    response: { tokens: optional(listOf(foundToken)), wallets: optional(listOf(trader)) },
  },
  'GET walletAccountHost/wallet/v1/search_recommend': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: {},
    response: { hot_tokens: listOf(rankedToken), top_kols: listOf(trader) },
  },
  // tag is repeated for each tag.
  'GET walletAccountHost/wallet/v1/smartmoney_trades': {
    tokens: 'Access',
    query: { ...page, tag: optional(oneOf(anyText, textList)), ...tradeFilter },
    response: { trades: assumed(listOf(trade)), ...allAssumed(next) },
  },
  // Doesn't support tag.
  'GET walletAccountHost/wallet/v1/following_trades': {
    tokens: 'Access',
    query: { ...page, ...tradeFilter },
    response: { trades: assumed(listOf(trade)), ...allAssumed(next) },
  },
  'GET walletAccountHost/wallet/v1/rank/eth/swaps/{5m|1h|6h|24h}': {
    tokens: 'Access',
    query: { orderby: sortKeys, direction: oneOf('asc', 'desc'), before_time: optional('24h') },
    response: { rank: listOf(rankedToken) },
  },
  'GET walletAccountHost/wallet/v1/rank/eth/smart_buys/{15m|1h|6h|24h}': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { rank: listOf(rankedToken) },
  },
  'GET walletAccountHost/wallet/v1/rank/eth/wallets/{1d|7d|30d}': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { rank: listOf(trader) },
  },
  'GET walletAccountHost/wallet/v1/smartmoney_overview': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      gather_list: listOf({
        token_address: chainAddress,
        ...allAssumed(tokenFacts),
        wallet_count: assumed(integer),
        buy_usd: assumed(usd),
      }),
    },
  },
  'GET walletAccountHost/wallet/v1/discover_cards': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      hot_trending: listOf(rankedToken),
      kol_trending: listOf(rankedToken),
      smart_trending: listOf(rankedToken),
      top_coin_gains: listOf(rankedToken),
      top_coin_losses: listOf(rankedToken),
      smart_holding_7d: listOf(allAssumed({ ...token, wallet_count: integer, usd_value: usd })),
      most_profit_kols: listOf(trader),
    },
  },
  // The trades of a wallet in one token. The trade with trade_id is highlighted.
  'GET walletAccountHost/wallet/v1/trader_token': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { wallet: chainAddress, token_address: chainAddress, trade_id: optional(text) },
    response: allAssumed({ maker_info: trader, holding: holding, trade: optional(trade) }),
  },
  'GET walletAccountHost/wallet/v1/trader_token_activities': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { wallet: chainAddress, token_address: chainAddress, cursor: optional(text) },
    response: { activities: listOf(activity), ...next },
  },
  'GET walletAccountHost/wallet/v1/following_recent_buy': {
    isPathAssumed: true,
    tokens: 'Access',
    query: { token_address: chainAddress },
    response: allAssumed({
      wallets: listOf({ ...trader, amount: coinAmount, cost_usd: usd, timestamp: timestampSeconds }),
    }),
  },
  // Timestamps are in milliseconds here.
  'GET walletAccountHost/wallet/v1/share_content': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { wallet: chainAddress, token_address: chainAddress },
    response: allAssumed({
      candles: listOf({ timestamp: timestampMs, close: usd }),
      trades: listOf({ timestamp: timestampMs, side: oneOf('buy', 'sell', 'both'), trades: integer }),
      realized_profit: optional(signed(usd)),
      unrealized_profit: optional(signed(usd)),
      profit_percent: optional(signed(percent)),
      holding_seconds: optional(integer),
    }),
  },
  'POST walletAccountHost/wallet/v1/trade_like': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { trade_id: text, user_like: boolean },
  },

  'GET walletAccountHost/wallet/v1/wallet_user': {
    isPathAssumed: true,
    tokens: optionalAccess,
    query: { wallet_address: chainAddress },
    response: allAssumed({
      ...trader,
      transaction_count: optional(integer),
      buys: optional(integer),
      sells: optional(integer),
      eth_balance: optional(coinAmount),
      daily_profits: optional(listOf({ time: timestampMs, profit_usd: signed(usd) })),
    }),
  },
  'GET walletAccountHost/wallet/v1/follow_wallets': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      wallets: listOf({ address: chainAddress, ...trader, wallet_address: assumed(chainAddress) }),
    },
  },
  'POST walletAccountHost/wallet/v1/{follow_wallet|unfollow_wallet}': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { wallet_address: chainAddress },
  },
  'POST walletAccountHost/wallet/v1/follow_wallet_batch': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { wallet_addresses: textList },
  },
  'GET walletAccountHost/wallet/v1/follow_tokens': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: {
      is_recommended: boolean,
      followings: listOf({ address: chainAddress, ...rankedToken, token_address: assumed(chainAddress) }),
    },
  },
  'POST walletAccountHost/wallet/v1/{follow_token|unfollow_token}': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { token_address: chainAddress },
  },
  'GET walletAccountHost/wallet/v1/remark_wallets': {
    isPathAssumed: true,
    tokens: 'Access',
    query: {},
    response: { remark_wallets: listOf(allAssumed({ wallet_address: chainAddress, remark: text })) },
  },
  // An empty remark restores the wallet's own name.
  'POST walletAccountHost/wallet/v1/remark_wallets': {
    isPathAssumed: true,
    tokens: 'Access',
    body: { wallet_address: chainAddress, remark: anyText },
  },

  'GET walletAccountHost/wallet/v1/twitter_oauth_url': {
    tokens: 'Access',
    query: {},
    response: allAssumed({ url: text, oauth_token: text }),
  },
  'GET walletAccountHost/wallet/v1/twitter_followings': {
    tokens: 'Access',
    query: { oauth_token: text, oauth_verifier: text, cursor: optional(text), limit: optional(integer) },
    response: { wallets: assumed(listOf(trader)), ...allAssumed(next) },
  },
  'GET walletAccountHost/wallet/v1/{recommend_smartwallets|recommend_kol}': {
    tokens: 'Access',
    query: {},
    response: { wallets: assumed(listOf(trader)) },
  },
};
