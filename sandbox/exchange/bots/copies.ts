import { Refusal } from '../../account/Refusal';
import { type Item, isItem, itemsOf } from '../../market/wire';
import { shareOf } from '../kinds/shares';
import { readMoney, sumOf, textOf } from '../money';
import type { Following, Holding } from './bot';

/** Where the kinds of bot that can be copied say how much goes in. */
const sums = ['quote_total_investment', 'quote_investment', 'total_invest', 'investment', 'amount'] as const;

/** What is a leader's own, and never a copy's: its money, what it waits for, its names, and what paid for it. */
const own: ReadonlySet<string> = new Set([
  'client_order_id',
  'condition',
  'extra_margin_amount',
  'base_total_investment',
  'bonus_id',
  'investment_from',
  'key_id',
  'note',
  'customize_name',
  'bot_name',
  'copy_type',
  'copy_from',
]);

const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

const volumeOf = ({ per_volume }: Item) => readMoney(per_volume) ?? 0n;
/** Plans have no sum of their own: each time they buy, they spend so much on all their coins together. */
const plansFor = (coins: readonly Item[], spent: string): Item[] => {
  const [whole, sum] = [sumOf(coins, volumeOf), readMoney(spent)];
  if (!whole || !sum) throw new Refusal(-1, 'this bot takes coins that a copy does not have');
  return coins.map(({ base, interval, price_limit, ...coin }) => ({
    base,
    interval,
    price_limit,
    per_volume: textOf((sum * volumeOf(coin)) / whole),
  }));
};

/** A leader's settings as they are now, for another sum. */
export const requestLike = ({ request, bot, last }: Holding, invested: string): Item => {
  const sum = sums.find((name) => request[name]);
  const now: Item = { ...(last ?? bot.record()) };
  if (!sum) return { quote: request.quote, coins: plansFor(itemsOf(now.coins), invested) };
  const settings = Object.entries(request)
    .filter(([name]) => !own.has(name))
    .map(([name, value]) => [name, isPlain(value) && isPlain(now[name]) ? now[name] : value]);
  return { ...Object.fromEntries(settings), [sum]: invested };
};

/** What a leader may keep to himself; of coins and of sides, the same is hidden one by one. */
const parameters: ReadonlySet<string> = new Set([
  'top',
  'bottom',
  'row',
  'per_volume',
  'profit_per_grid',
  'percent',
  'price_scale_type',
  'price_scale_param',
  'take_profit_ratio',
  'safety_orders',
  'volume_scale',
  // Less its trades, that is the number of its grids.
  'exchange_order_count',
]);

/** A copy's record without what its leader hides: its user still sees the coins. */
export const withoutParameters = (data: Item): Item =>
  Object.fromEntries(
    Object.entries(data)
      .filter(([name]) => !parameters.has(name))
      .map(([name, value]) => {
        if (Array.isArray(value))
          return [name, value.map((one) => (isItem(one) ? withoutParameters(one) : one))];
        return [name, isItem(value) ? withoutParameters(value) : value];
      }),
  );

/** What others are told of a bot whose settings are hidden: not even how much it has of each coin. */
export const withoutCoins = ({
  coins: _coins,
  portfolio: _portfolio,
  long: _long,
  short: _short,
  ...others
}: Item): Item => withoutParameters(others);

/** Whether others may not read a bot's settings: also those of a copy, where its leader hides them. */
export const hidesParameters = (holding: Pick<Holding, 'share' | 'following' | 'whole'>): boolean =>
  holding.share?.settings.parameter_hidden === true || isSecret(holding);

/** The leader of a copy, or of the copy that a bot is a part of. */
const leaderOf = ({ following, whole }: Pick<Holding, 'following' | 'whole'>) =>
  (following ?? whole?.following)?.leader;

/** Whether a bot runs with settings that its own user may not read. */
export const isSecret = (holding: Pick<Holding, 'following' | 'whole'>): boolean => {
  const leader = leaderOf(holding);
  return leader !== undefined && hidesParameters(leader);
};

/** How others copy a bot with a sum of their own. What its leader hides is only filled in when the copy begins. */
export const copyOf = (leader: Holding, sum: string): Item => {
  const { id, kind, pair } = leader;
  const settings = kind.type === 'copy_bot' ? { quote_investment: sum } : requestLike(leader, sum);
  return {
    ...(hidesParameters(leader) ? withoutCoins(settings) : settings),
    copy_from: id,
    copy_type: 'copy_trade',
    base: pair.base,
    quote: pair.quote,
  };
};

const copied: ReadonlySet<unknown> = new Set(['copy_trade', 'rebalance_copy_trade', 'webshare']);
/** Whose copy a new bot is. Many others name another one as their source, and owe it nothing. */
export const leaderNamedBy = (
  { copy_type, copy_from }: Item,
  find: (id: string) => Holding | undefined,
): Holding | undefined => (copied.has(copy_type) ? find(String(copy_from)) : undefined);

export const followingOf = (
  request: Item,
  find: (id: string) => Holding | undefined,
): Following | undefined => {
  const leader = leaderNamedBy(request, find);
  if (!leader?.share) return undefined;
  const { settings } = leader.share;
  const canBeLate = leader.kind.type !== 'copy_bot' && settings.enable_follow_closed === true;
  if (leader.status !== 'open' && !canBeLate) throw new Refusal(-1, 'this bot has ended');
  return { leader, share: shareOf(settings.share_ratio), given: 0n, put: 0n };
};

/** What a copy's own record tells of its leader. */
export const leaderToWire = ({ following }: Holding): Item =>
  following
    ? {
        share_ratio: textOf(following.share),
        kol_nickname: following.leader.share?.settings.nickname,
        given_share_profit: textOf(following.given),
      }
    : {};
