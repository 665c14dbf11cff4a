// Simulates copies of bots: a user copies the bot of another one, the leader, with an investment of their own.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../market/wire';
import { expertOf, expertShare } from '../kinds/copy/strategies';
import { parseRatio } from '../kinds/shares';
import { divide, formatMoney, parseMoney, sumOf } from '../money';
import { type Holding, investedIn, type LeaderRelation } from './bot';

/** Fields that contain the invested amount, depending on the bot type. */
const investmentFields = [
  'quote_total_investment',
  'quote_investment',
  'total_invest',
  'investment',
  'amount',
] as const;

/** Fields of the leader's request that copies don't take over: funds, start condition, names and bonuses. */
const excludedFields: ReadonlySet<string> = new Set([
  'client_order_id',
  'condition',
  // A flag in requests, but an amount in records.
  'extra_margin',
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

/** Removes the start conditions of single coins. */
const withoutConditions = (value: unknown) =>
  Array.isArray(value)
    ? value.map((entry: unknown) => (isJsonObject(entry) ? { ...entry, condition: undefined } : entry))
    : value;

const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

const volumeOf = ({ per_volume }: JsonObject) => parseMoney(per_volume) ?? 0n;
/** Savings plans have no total amount: distributes the amount of each purchase over the plan's coins. */
const plansFor = (coins: readonly JsonObject[], investmentText: string): JsonObject[] => {
  const [totalVolume, investment] = [sumOf(coins, volumeOf), parseMoney(investmentText)];
  if (!totalVolume || !investment)
    throw new RejectedRequestError(-1, 'this bot takes coins that a copy does not have');
  return coins.map(({ base, interval, price_limit, ...coin }) => ({
    base,
    interval,
    price_limit,
    per_volume: formatMoney((investment * volumeOf(coin)) / totalVolume),
  }));
};

const isStopField = (name: string) =>
  /^(profit|loss)_stop(_type|_delay|_high|_limit_price|_limit_high_price)?$|^stop_(profit|loss)_percent/.test(
    name,
  );

/** Level and type of a leader's stop for copies: an amount becomes a ratio, as their investments differ. */
export const copiedStopOf = (
  leader: Holding,
  level: unknown,
  type: unknown,
): [level: unknown, type: unknown] => {
  const amount = type === 'profit_amount' && parseMoney(level);
  return amount ? [formatMoney(divide(amount, investedIn(leader))), 'profit_ratio'] : [level, type];
};

/** The settings of a request with their current values from the bot's record. */
const currentSettings = (request: JsonObject, record: JsonObject): JsonObject => {
  // The leader can also have set stops since the start.
  const stops = Object.entries(record).filter(([name, value]) => isStopField(name) && value);
  const settings = [...Object.entries(request), ...stops]
    .filter(([name]) => !excludedFields.has(name))
    .map(([name, value]) => [
      name,
      // The record contains later changes by the leader, but lists and objects in another form than the request.
      isPlain(value) && isPlain(record[name]) ? record[name] : withoutConditions(value),
    ]);
  return Object.fromEntries(settings);
};

const amountOf = (amount: unknown) => parseMoney(amount) ?? 0n;
/** Distributes another investment over the two grids and the extra margin of a hedge, in the same proportions. */
const hedgeLike = (request: JsonObject, record: JsonObject, invested: string): JsonObject => {
  const grids = ['long', 'short'].flatMap((side) => {
    const [grid, gridRecord] = [request[side], record[side]];
    if (!isJsonObject(grid) || !isJsonObject(gridRecord)) return [];
    return { side, settings: currentSettings(grid, gridRecord) };
  });
  const total =
    sumOf(grids, ({ settings }) => amountOf(settings.quote_investment)) + amountOf(record.extra_margin);
  const partFor = (amount: unknown) => formatMoney((amountOf(invested) * amountOf(amount)) / total);
  return {
    // The total of the copy. If the leader hides the grids, their own amounts are missing in the request.
    quote_investment: invested,
    extra_margin: partFor(record.extra_margin),
    ...Object.fromEntries(
      grids.map(({ side, settings }) => [
        side,
        { ...settings, quote_investment: partFor(settings.quote_investment) },
      ]),
    ),
  };
};

/** Creates a request with a leader's current settings and another investment. */
export const requestLike = (leader: Holding, invested: string): JsonObject => {
  const { request, bot, finalRecord, kind } = leader;
  const investmentField = investmentFields.find((name) => request[name]);
  const currentRecord: JsonObject = { ...(finalRecord ?? bot.record()) };
  const investment =
    kind.type === 'future_hedge_grid'
      ? hedgeLike(request, currentRecord, invested)
      : investmentField && { [investmentField]: invested };
  // Savings plans have none of these fields. Nor have bots that were paid in coins, whose copies `plansFor` rejects.
  if (!investment)
    return { quote: request.quote, coins: plansFor(jsonObjectsIn(currentRecord.coins), invested) };
  const copied: JsonObject = { ...currentSettings(request, currentRecord), ...investment };
  for (const name of ['profit_stop', 'loss_stop'])
    if (copied[name])
      [copied[name], copied[`${name}_type`]] = copiedStopOf(leader, copied[name], copied[`${name}_type`]);
  return copied;
};

/** Settings that a leader can hide. They are also removed from nested coins and sides. */
const hideableFields: ReadonlySet<string> = new Set([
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
  // The number of orders minus the number of trades would reveal the number of grids.
  'exchange_order_count',
]);

/** Removes the settings that the leader hides. The coins remain visible to the copy's user. */
export const withoutParameters = (data: JsonObject): JsonObject =>
  Object.fromEntries(
    Object.entries(data)
      .filter(([name]) => !hideableFields.has(name))
      .map(([name, value]) => {
        if (Array.isArray(value))
          return [name, value.map((entry) => (isJsonObject(entry) ? withoutParameters(entry) : entry))];
        return [name, isJsonObject(value) ? withoutParameters(value) : value];
      }),
  );

/** Removes hidden settings, coins and the sides of a hedge, for users who don't copy the bot. */
export const withoutParametersAndCoins = ({
  coins: _coins,
  portfolio: _portfolio,
  long: _long,
  short: _short,
  ...others
}: JsonObject): JsonObject => withoutParameters(others);

/** Whether a bot's settings are hidden from other users. A copy inherits this from its leader. */
export const hidesParameters = (holding: Pick<Holding, 'share' | 'following' | 'whole'>): boolean =>
  holding.share?.settings.parameter_hidden === true || hasHiddenSettings(holding);

/** The leader of a copy, or of the copy that the bot is a part of. */
const leaderOf = ({ following, whole }: Pick<Holding, 'following' | 'whole'>) =>
  (following ?? whole?.following)?.leader;

/** Whether a bot's settings are hidden from its own user, because its leader hides them. */
export const hasHiddenSettings = (holding: Pick<Holding, 'following' | 'whole'>): boolean => {
  const leader = leaderOf(holding);
  return leader !== undefined && hidesParameters(leader);
};

/** Request for copying a leader with another investment. Hidden settings are filled in when the copy starts. */
export const copyOf = (leader: Holding, newInvestment: string): JsonObject => {
  const { id, kind, pair } = leader;
  // A "copy_bot" runs other bots as strategies, which its copies take over on their own.
  const settings =
    kind.type === 'copy_bot' ? { quote_investment: newInvestment } : requestLike(leader, newInvestment);
  return {
    ...(hidesParameters(leader) ? withoutParametersAndCoins(settings) : settings),
    copy_from: id,
    copy_type: 'copy_trade',
    base: pair.base,
    quote: pair.quote,
  };
};

const copyTypes: ReadonlySet<unknown> = new Set(['copy_trade', 'rebalance_copy_trade', 'webshare']);
/** Finds the leader of a new bot. Other values of `copy_type` also name a source, but share no profit with it. */
export const requestedLeaderOf = (
  { copy_type, copy_from }: JsonObject,
  find: (id: string) => Holding | undefined,
): Holding | undefined => (copyTypes.has(copy_type) ? find(String(copy_from)) : undefined);

/**
 * Creates a copy's relation to its leader or expert; undefined for other bots. Rejects ended leaders that don't allow late copies.
 */
export const leaderRelationOf = (
  request: JsonObject,
  find: (id: string) => Holding | undefined,
): LeaderRelation | undefined => {
  const start = { given: 0n, netDeposits: 0n };
  const leader = requestedLeaderOf(request, find);
  const expert = expertOf(request);
  if (!leader?.share) return expert && { ...expert, ...start, share: parseRatio(expertShare) };
  const { settings } = leader.share;
  const canCopyEndedBot = leader.kind.type !== 'copy_bot' && settings.enable_follow_closed === true;
  if (leader.status !== 'open' && !canCopyEndedBot) throw new RejectedRequestError(-1, 'this bot has ended');
  const { userId } = leader;
  return { userId, nickname: settings.nickname, leader, share: parseRatio(settings.share_ratio), ...start };
};

/** Fields about the leader in a copy's record. */
export const leaderToWire = ({ following }: Holding): JsonObject =>
  following
    ? {
        share_ratio: formatMoney(following.share),
        kol_nickname: following.nickname,
        given_share_profit: formatMoney(following.given),
      }
    : {};
