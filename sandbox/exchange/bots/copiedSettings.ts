// Lets copies of simulated bots take over the settings of their leader's bot.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../market/wire';
import { divide, formatMoney, parseMoney, sumOf } from '../money';
import { type Holding, investedIn, recordOf } from './bot';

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
  const { request, kind } = leader;
  const investmentField = investmentFields.find((name) => request[name]);
  const currentRecord = recordOf(leader);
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
