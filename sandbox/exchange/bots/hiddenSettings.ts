// Hides the settings of simulated bots. Leaders decide whether other users, including those of the copies, can see theirs.

import { isJsonObject, type JsonObject } from '../../market/wire';
import type { Holding } from './bot';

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

type BotRelations = Pick<Holding, 'share' | 'following' | 'parent'>;

/** The leader of a copy, or of the copy that the bot is a part of. */
const leaderOf = ({ following, parent }: BotRelations) => (following ?? parent?.following)?.leader;

/** Whether other users can't see the bot's settings. Copies also hide what their leader hides. */
export const hidesSettingsFromOthers = (bot: BotRelations): boolean => {
  if (bot.share?.settings.parameter_hidden === true) return true;
  const leader = leaderOf(bot);
  return leader !== undefined && hidesSettingsFromOthers(leader);
};

/** Whether the bot's own user can't see its settings, because they are the hidden ones of a leader. */
export const hidesSettingsFromOwner = (bot: BotRelations): boolean => {
  const leader = leaderOf(bot);
  return leader !== undefined && hidesSettingsFromOthers(leader);
};
