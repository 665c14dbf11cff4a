// Describes requests and responses of the real services for on-chain tokens.

import { interval } from './market';
import { assumedFields } from './onchain';
import { assumedRow, type Proof, type Rows } from './row';

// By path: accepted login tokens, request and response, see row.ts. Notation of fields.ts: `a?` can be missing, `~a` isn't
// confirmed by a real server, `a:x|y` is x or y, `a:x|x` always x, `a:Price|` can be empty, `a{b}` is an object, `a[b]` a list of
// objects, `…` allows further fields.

const optionalAccess: Proof[] = ['Access', 'None'];
const page = 'cursor? limit:count';
const next = 'next?:blank';
const sortKeys = 'swaps|price|marketcap|smartmoney|change|poolcreation|volume|liquidity|call_number';

// price_5m to price_24h are price changes. is_show_alert marks risky tokens. Unknown values are missing.
const tokenFacts =
  'symbol name:blank logo?:blank price?:Usd price_24h?:±Percent decimals?:count is_show_alert:flag ' +
  '~hot_level?:number';
const token = `token_address:address ${tokenFacts}`;
// `assumedFields` marks each field with "~", whereas the "~" in `~${token}` only refers to its first field. With `assumedRow`,
// the path and the tokens of a request are assumed, too.
const rankedToken =
  `token_address:address ${assumedFields(tokenFacts)} ~price_1h?:±Percent ~swaps?:count ~volume?:Usd ~liquidity?:Usd ` +
  '~market_cap?:Usd ~is_liquidity_locked?:flag smart_buy_1h?:count smart_sell_1h?:count smart_buy_24h?:count smart_sell_24h?:count ' +
  '~recent_buyers?[~wallet_address:address ~avatar?:blank ~name?:blank]';
// Searches return the contract as `address`.
const foundToken = rankedToken.replace('token_address', 'address');
const statistics = ['5m', '1h', '6h', '24h']
  .map(
    (period) =>
      `swaps_${period}?:count buys_${period}?:count sells_${period}?:count volume_${period}?:Usd ` +
      `buy_volume_${period}?:Usd sell_volume_${period}?:Usd`,
  )
  .join(' ');

// realized_pnl is a multiple of the cost: 2.5 means 2.5x.
const tags = 'tag?:kol|vc|smart_degen ranking?:count realized_pnl?:±Times followers_count?:count';
const traderProfile = `avatar?:blank name?:blank twitter_name?:blank ~twitter_username?:blank ${tags}`;
const trader =
  `wallet_address:address ${traderProfile} followed:flag ~pnl_usd?:±Usd ~pnl_percent?:±Percent ` +
  '~win_rate_percent?:Percent ~last_active_timestamp?:seconds';

// ape_in is the trader's first purchase of the token.
const trade =
  'trade_id transaction_hash maker:address ~side:buy|sell ~status:ape_in|buy_more|sell|sell_all ~timestamp:seconds ' +
  `~token{${assumedFields(token)}} ~amount:Coin ~price:Usd ~cost_usd:Usd maker_info{${traderProfile}} ` +
  'user_like:flag like_count:count';
const tradeFilter = 'side?:buy|sell cost?:1000|5000 token_address?:address';
const holding = assumedFields(
  `${token} balance:Coin usd_value?:Usd cost?:Usd avg_cost?:Usd realized_profit?:±Usd ` +
    'unrealized_profit?:±Usd profit_percent?:±Percent buys:count sells:count last_active_timestamp?:seconds',
);
const activity = assumedFields(
  `transaction_hash type:buy|sell|transferIn|transferOut timestamp:seconds token{${token}} amount:Coin ` +
    'price?:Usd cost_usd?:Usd realized_profit?:±Usd',
);

/** Tokens and traders of the chain. Paths with /quotation/v1/ are public, so their responses contain no user data. */
export const onchainMarket: Rows = {
  'GET walletAccountHost/quotation/v1/token_info': assumedRow(
    'None',
    'token_address:address',
    `~${token} price_5m?:±Percent price_1h?:±Percent price_6h?:±Percent ${statistics} holder_count?:count ` +
      '~liquidity?:Usd ~is_liquidity_locked?:flag ~fdv?:Usd ~market_cap?:Usd smart_buy_24h?:count ' +
      'smart_sell_24h?:count social_links?{twitter_username?:blank telegram?:blank website?:blank} link?{gmgn?:blank}',
  ),
  // One entry for each requested token, null for unknown ones. tokens are separated by commas.
  'GET walletAccountHost/quotation/v1/token_prices': assumedRow(
    'None',
    'tokens',
    `tokens[${assumedFields(token)}]`,
  ),
  'GET walletAccountHost/quotation/v1/token_security': assumedRow(
    'None',
    'chain:eth|eth token_address:address',
    '~is_honeypot?:flag ~is_open_source?:flag ~is_liquidity_sufficient?:flag ~buy_tax_percent?:Percent ' +
      '~sell_tax_percent?:Percent ~is_renounced?:flag ~is_mintable?:flag ~is_blacklisting?:flag ' +
      '~top_10_percent?:Percent ~creator_history?[key:launched|rugged|deploys value?:figure]',
  ),
  'GET walletAccountHost/quotation/v1/token_holders': assumedRow(
    'None',
    'token_address:address',
    `[~wallet_address:address ${assumedFields(traderProfile)} ~share_percent:Percent ~balance:Coin ~usd_value?:Usd ` +
      '~avg_cost?:Usd ~profit_usd?:±Usd]',
  ),
  // The latest candles before end_time, the oldest first.
  'GET walletAccountHost/quotation/v1/kline': assumedRow(
    'None',
    `token_address:address ${interval} end_time?:ms limit?:count`,
    'hasMore?:flag exchange base quote interval ' +
      'data[time:ms open:Usd high:Usd low:Usd close:Usd volume:Coin]',
  ),
  // time is in milliseconds, as text.
  'GET walletAccountHost/quotation/v1/token_statistic': assumedRow(
    'None',
    'token_address:address period:1D|7D|30D',
    '[time:units ~price:Usd]',
  ),
  'GET walletAccountHost/quotation/v1/search_token': assumedRow('None', 'keyword', `tokens[${token}]`),
  'GET walletAccountHost/quotation/v1/recommend_tokens': assumedRow('None', '', `tokens[${token}]`),
  'GET walletAccountHost/quotation/v1/smartmoney/eth/balances/{wallet}': [
    'None',
    `${page} orderby:last_active_timestamp|usd_value direction:desc|desc tx30d:flag holding?:count hidesmall?:flag`,
    `~holdings[${holding}] ~${next}`,
  ],
  // type[]= can be repeated to filter by type.
  'GET walletAccountHost/quotation/v1/wallet_activity': [
    'None',
    'wallet:address cursor? limit?:count token?:address …',
    `~activities[${activity}] ~${next}`,
  ],

  'GET walletAccountHost/wallet/v1/search': assumedRow(
    optionalAccess,
    'keyword',
    `tokens?[${foundToken}] wallets?[${trader}]`,
  ),
  'GET walletAccountHost/wallet/v1/search_recommend': assumedRow(
    optionalAccess,
    '',
    `hot_tokens[${rankedToken}] top_kols[${trader}]`,
  ),
  // tag is repeated for each tag.
  'GET walletAccountHost/wallet/v1/smartmoney_trades': [
    'Access',
    `${page} tag?:blank|texts ${tradeFilter}`,
    `~trades[${trade}] ~${next}`,
  ],
  // Doesn't support tag.
  'GET walletAccountHost/wallet/v1/following_trades': [
    'Access',
    `${page} ${tradeFilter}`,
    `~trades[${trade}] ~${next}`,
  ],
  'GET walletAccountHost/wallet/v1/rank/eth/swaps/{5m|1h|6h|24h}': [
    'Access',
    `orderby:${sortKeys} direction:asc|desc before_time?:24h|24h`,
    `rank[${rankedToken}]`,
  ],
  'GET walletAccountHost/wallet/v1/rank/eth/smart_buys/{15m|1h|6h|24h}': assumedRow(
    'Access',
    '',
    `rank[${rankedToken}]`,
  ),
  'GET walletAccountHost/wallet/v1/rank/eth/wallets/{1d|7d|30d}': assumedRow('Access', '', `rank[${trader}]`),
  'GET walletAccountHost/wallet/v1/smartmoney_overview': assumedRow(
    'Access',
    '',
    `gather_list[token_address:address ${assumedFields(tokenFacts)} ~wallet_count:count ~buy_usd:Usd]`,
  ),
  'GET walletAccountHost/wallet/v1/discover_cards': assumedRow(
    'Access',
    '',
    `hot_trending[${rankedToken}] kol_trending[${rankedToken}] smart_trending[${rankedToken}] top_coin_gains[${rankedToken}] ` +
      `top_coin_losses[${rankedToken}] smart_holding_7d[${assumedFields(`${token} wallet_count:count usd_value:Usd`)}] ` +
      `most_profit_kols[${trader}]`,
  ),
  // The trades of a wallet in one token. The trade with trade_id is highlighted.
  'GET walletAccountHost/wallet/v1/trader_token': assumedRow(
    optionalAccess,
    'wallet:address token_address:address trade_id?',
    assumedFields(`maker_info{${trader}} holding{${holding}} trade?{${trade}}`),
  ),
  'GET walletAccountHost/wallet/v1/trader_token_activities': assumedRow(
    optionalAccess,
    'wallet:address token_address:address cursor?',
    `activities[${activity}] ${next}`,
  ),
  'GET walletAccountHost/wallet/v1/following_recent_buy': assumedRow(
    'Access',
    'token_address:address',
    assumedFields(`wallets[${trader} amount:Coin cost_usd:Usd timestamp:seconds]`),
  ),
  // Timestamps are in milliseconds here.
  'GET walletAccountHost/wallet/v1/share_content': assumedRow(
    optionalAccess,
    'wallet:address token_address:address',
    assumedFields(
      'candles[timestamp:ms close:Usd] trades[timestamp:ms side:buy|sell|both trades:count] ' +
        'realized_profit?:±Usd unrealized_profit?:±Usd profit_percent?:±Percent holding_seconds?:count',
    ),
  ),
  'POST walletAccountHost/wallet/v1/trade_like': assumedRow('Access', 'trade_id user_like:flag'),

  'GET walletAccountHost/wallet/v1/wallet_user': assumedRow(
    optionalAccess,
    'wallet_address:address',
    assumedFields(
      `${trader} transaction_count?:count buys?:count sells?:count eth_balance?:Coin ` +
        'daily_profits?[time:ms profit_usd:±Usd]',
    ),
  ),
  'GET walletAccountHost/wallet/v1/follow_wallets': assumedRow(
    'Access',
    '',
    `wallets[address:address ~${trader}]`,
  ),
  'POST walletAccountHost/wallet/v1/{follow_wallet|unfollow_wallet}': assumedRow(
    'Access',
    'wallet_address:address',
  ),
  'POST walletAccountHost/wallet/v1/follow_wallet_batch': assumedRow('Access', 'wallet_addresses:texts'),
  'GET walletAccountHost/wallet/v1/follow_tokens': assumedRow(
    'Access',
    '',
    `is_recommended:flag followings[address:address ~${rankedToken}]`,
  ),
  'POST walletAccountHost/wallet/v1/{follow_token|unfollow_token}': assumedRow(
    'Access',
    'token_address:address',
  ),
  'GET walletAccountHost/wallet/v1/remark_wallets': assumedRow(
    'Access',
    '',
    'remark_wallets[~wallet_address:address ~remark]',
  ),
  // An empty remark restores the wallet's own name.
  'POST walletAccountHost/wallet/v1/remark_wallets': assumedRow(
    'Access',
    'wallet_address:address remark:blank',
  ),

  'GET walletAccountHost/wallet/v1/twitter_oauth_url': ['Access', '', '~url ~oauth_token'],
  'GET walletAccountHost/wallet/v1/twitter_followings': [
    'Access',
    'oauth_token oauth_verifier cursor? limit?:count',
    `~wallets[${trader}] ~${next}`,
  ],
  'GET walletAccountHost/wallet/v1/{recommend_smartwallets|recommend_kol}': [
    'Access',
    '',
    `~wallets[${trader}]`,
  ],
};
