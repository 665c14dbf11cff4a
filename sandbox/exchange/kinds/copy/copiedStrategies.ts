// Lets a simulated copy run the same strategies as its leader.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, investedIn, isRunning, type ParentDesk } from '../../bots/bot';
import { copiedStopOf, requestLike } from '../../bots/copiedSettings';
import { hidesSettingsFromOwner, withoutParameters } from '../../bots/hiddenSettings';
import { divide, formatMoney, minOf, type Money, multiply, sumOf } from '../../money';

/** Actions on a leader's strategy that its copies repeat: keys of the `actions` of any bot type. */
const copiedActions: ReadonlySet<string> = new Set([
  'adjust_params',
  'trigger_price',
  'pause',
  'resume',
  'moving_grid_option',
  'profit_auto_reinvest',
  'close_sell_model',
  'update_portfolio',
  'update_rebalance_param',
  'update_stop_percentage',
  'stop_scaling_price',
]);

/** The share of the leader's investment that a strategy has. 0 for a bot that isn't part of another one. */
export const ratioOf = (strategy: Holding): Money =>
  strategy.parent
    ? divide(
        investedIn(strategy),
        sumOf(strategy.parent.history.invested, ({ amount }) => amount),
      )
    : 0n;

/** The request that changes a strategy's stops, for its copies. `body` is a list of stops, contains one, or is a single stop. */
const copiedStops = (strategy: Holding, body: JsonObject): JsonObject => {
  const { list = body } = body;
  const stops = jsonObjectsIn(Array.isArray(list) ? list : [list]).map((entry) => {
    const name = entry.price === undefined ? 'value' : 'price';
    const [level, stop_type] = copiedStopOf(strategy, entry[name], entry.stop_type);
    return { ...entry, [name]: level, stop_type };
  });
  return { list: stops };
};

/** Settings of the leader's change that apply to the copy, too. */
const copiedSettings = (action: string, body: JsonObject, leadersStrategy: Holding): JsonObject => {
  if (action === 'trigger_price') return copiedStops(leadersStrategy, body);
  // `adjust_params` can also add an investment, which only the leader makes.
  const { quote_invest: _invested, ...settings } = body;
  return settings;
};

/**
 * Opens and changes the copy's own strategies. `fixedInvestment` is the amount for each of them. Without it, each gets the same
 * part of the copy's investment as the leader's strategy has of the leader's.
 */
export const createCopiedStrategies = (desk: ParentDesk, fixedInvestment: Money | undefined) => {
  /** The copy's own strategies, by the id of the leader's strategy. */
  const ownStrategies = new Map<string, Holding>();
  /** The leader's changes that this copy has tried to repeat, with their result. */
  const operations: object[] = [];

  const open = (leadersStrategy: Holding) => {
    const investment = fixedInvestment ?? multiply(desk.invested(), ratioOf(leadersStrategy));
    const availableInvestment = minOf(investment, desk.botBalance(desk.pair.quote));
    const request = requestLike(leadersStrategy, formatMoney(availableInvestment));
    ownStrategies.set(leadersStrategy.id, desk.openPart(leadersStrategy.kind.type, request));
  };

  return {
    open,
    isCopied: ({ id }: Holding) => ownStrategies.has(id),
    operations,
    /** Ids of the leader's strategies that this copy still runs. */
    followedIds: () =>
      [...ownStrategies].flatMap(([id, ownStrategy]) => (isRunning(ownStrategy) ? [id] : [])),
    /** Repeats a change of the leader: "start", "end", or an action on one of its strategies. */
    follow: (action: string, body: JsonObject, leadersStrategy: Holding) => {
      const ownStrategy = ownStrategies.get(leadersStrategy.id);
      const runningStrategy = ownStrategy && isRunning(ownStrategy) ? ownStrategy : undefined;
      const settings = copiedSettings(action, body, leadersStrategy);
      const recordOperation = (status: string) => {
        const isSecret = ownStrategy !== undefined && hidesSettingsFromOwner(ownStrategy);
        const params = isSecret ? withoutParameters(settings) : settings;
        operations.push({ action, status, create_time: desk.now(), params });
      };
      try {
        if (action === 'start') open(leadersStrategy);
        else if (!runningStrategy) return;
        else if (action === 'end') desk.endPart(runningStrategy, body);
        else if (copiedActions.has(action)) runningStrategy.bot.actions?.[action]?.(settings);
        else return;
        recordOperation('success');
      } catch (error) {
        // A change can be invalid for the copy's smaller investment. Its settings then stay as they are.
        if (!(error instanceof RejectedRequestError)) throw error;
        recordOperation('error');
      }
    },
  };
};
