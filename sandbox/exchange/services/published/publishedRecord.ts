// Creates the public records of simulated bots.

import { jsonObjectsIn } from '../../../market/wire';
import { type Holding, investedIn, recordOf } from '../../bots/bot';
import { formatMoney, sumOf } from '../../money';
import type { PublicRequestContext } from '../authenticatedRoute';

/** Coins that a bot or its copies trade. */
const coinsOf = (holding: Holding): unknown[] => {
  const { kind, pair, share } = holding;
  const ownCoins = kind.type === 'smart_rebalance' ? jsonObjectsIn(recordOf(holding).portfolio) : [pair];
  return (share?.coins ?? ownCoins).map(({ base }) => base);
};

/** Default name of a bot that its owner has not named. */
const defaultNameOf = ({ base, quote }: Holding['pair'], coins: readonly unknown[]) => {
  if (coins.length > 1) return coins.join(', ');
  // "USDT.PERP/BTC" is shown as "BTC/USDT".
  const isCoinMargined = base === 'USDT.PERP';
  return isCoinMargined ? `${quote}/USDT` : `${base.replace('.PERP', '')}/${quote}`;
};

/** Public record of a shared bot. */
export const publishedToWire = (
  { exchange, userId: readerId }: Pick<PublicRequestContext, 'exchange' | 'userId'>,
  holding: Holding,
) => {
  const { id, kind, pair, names, createTime, userId, share } = holding;
  const copies = exchange.holdings.followersOf(id);
  const coins = coinsOf(holding);
  return {
    hm_order_id: id,
    hm_order_type: kind.type,
    user_id: userId,
    bot_name: names.bot_name ?? defaultNameOf(pair, coins),
    investment_token: pair.quote,
    base_list: coins,
    order_param_option: { investment_ratio: share?.coins },
    order_create_time: createTime,
    precision: 2,
    /** Whether the reading user has a running copy. */
    is_copy_trade: copies.some((copy) => copy.userId === readerId && copy.status === 'open'),
    invest_num: copies.length,
    invest_num_amount: formatMoney(sumOf(copies, investedIn)),
    // The time until which copies follow the bot's signals. 0: no limit.
    signal_expired_at: 0,
    is_top: share?.isOnTop === true,
    is_hidden: share?.isHidden === true,
  };
};

/** User id for public lists of copies, which don't reveal who owns them. */
export const maskUserId = (userId: string) => `${userId.slice(0, 2)}****`;

/** The shared bot that a request is about. */
export const sharedBotOf = ({ exchange, query, body }: PublicRequestContext) =>
  exchange.holdings.shared(query.hm_order_id ?? body.hm_order_id);
