// The exchange has two services for bots, an older and a newer one. Which of them handles a request, and in which form, depends on
// the operation and on the type of the bot.

/** Operations that either service can handle. */
export type ServiceOperation =
  | 'create'
  | 'detail'
  | 'transfer'
  | 'cancel'
  /** Loads past transfers page by page. */
  | 'transferPages'
  /** Loads past transfers from the path `…/transfer_history/`. Bot types without this operation use `…/transfer/` instead. */
  | 'transfer_history'
  | 'trigger_price'
  /** Changes the name or the note of a bot. */
  | 'names'
  | 'idle_funds'
  /** Pauses or resumes a bot. */
  | 'pauses'
  | 'gridSettings'
  | 'openOrders'
  | 'closed_exchange_orders'
  | 'history_chart'
  /** Past changes of a grid's position, all at once. */
  | 'adjustRecords'
  /** Past changes of a grid's position, loaded page by page. */
  | 'adjustPages';

/** Which service handles the operations of a bot type, and the form in which it expects requests. */
export interface Service {
  /** Operations of the newer service. The older one handles all others. */
  newerOperations: readonly ServiceOperation[];
  /** Permission to trade that is required to create a bot. `account`: none, being signed in is enough. */
  creationPermission: 'account' | 'spot' | 'futures';
  /** Not only creating a bot requires the permission to trade futures, but also reading and changing it. */
  isGuarded: boolean;
  /**
   * Form of the closing request. `classic`: one path for all bots. Others use a path with the id: `byId` repeats it in the body,
   * `unnamed` doesn't, `sellModel` also sends what to do with the coins, `signed` has a signature and no body.
   */
  closing: 'classic' | 'byId' | 'unnamed' | 'sellModel' | 'signed';
  /** Several bots under one name. `/order_group` reads, renames and closes them, instead of either service. */
  isGroup: boolean;
  /** Expects counts and delays as numbers instead of texts. */
  takesNumbers: boolean;
  /** Accepts limit prices for stops, which are then sent within an object instead of a plain list, and options for pausing. */
  usesFuturesGridFormat: boolean;
  /**
   * Request type for adding funds to a running bot. `adjustment`: changes the settings of the grid. `purchase`: buys coins with the
   * funds at once.
   */
  takesMoneyAs: 'transfer' | 'adjustment' | 'purchase';
  /**
   * Format of a take-profit and stop-loss in percent of the investment. `plain`: two percentages. `ofRounds`: the stop-loss can
   * also apply to the loss of the current round alone. `byKind`: each stop has a type, as it can also be a price or an amount.
   * Undefined for bots without such stops.
   */
  percentStops: 'ofRounds' | 'byKind' | 'plain' | undefined;
  /** The bot buys coins at intervals, and the user can change this plan while it runs. */
  takesPlans: boolean;
  /** Returns investment limits and liquidation prices for copies. */
  hasCopyLimits: boolean;
}

/** Defaults for all bot types: the older service handles every operation. */
export const olderService: Service = {
  newerOperations: [],
  creationPermission: 'account',
  isGuarded: false,
  closing: 'byId',
  isGroup: false,
  takesNumbers: false,
  usesFuturesGridFormat: false,
  takesMoneyAs: 'transfer',
  percentStops: undefined,
  takesPlans: false,
  hasCopyLimits: false,
};
/** For some of the oldest types. Same as `olderService`, except for the closing request. */
export const classicService: Service = { ...olderService, closing: 'classic' };

/** The newer service creates these bots and manages their funds. Add the further operations that it handles for a type. */
export const newerService: Service = { ...olderService, newerOperations: ['create', 'detail', 'transfer'] };
