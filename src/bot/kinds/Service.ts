/**
 * Operations that either of two services handles, depending on the bot type. `names` includes notes, `pauses` resuming. `…Pages`:
 * records that are loaded page by page. `transfer_history`: the newer service lists past transfers under a path of this name. Bot
 * types without this operation have them under `transfer`.
 */
export type ServiceOperation =
  | 'create'
  | 'detail'
  | 'transfer'
  | 'cancel'
  | 'transferPages'
  | 'transfer_history'
  | 'trigger_price'
  | 'names'
  | 'idle_funds'
  | 'pauses'
  | 'gridSettings'
  | 'openOrders'
  | 'closed_exchange_orders'
  | 'history_chart'
  | 'adjustRecords'
  | 'adjustPages';

/** Service of a bot type, and the form in which it expects requests. */
export interface Service {
  /** Operations of the newer service. The older one handles all others. */
  newerOperations: readonly ServiceOperation[];
  /** Permission required to create a bot. `account`: none beyond being signed in. */
  startedWith: 'account' | 'spot' | 'futures';
  /** Requests for a single bot require permission to trade futures. */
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
  /** Request type for adding funds to a running bot. */
  takesMoneyAs: 'transfer' | 'adjustment' | 'purchase';
  /**
   * Support for stops in percent. `ofRounds`: also for the loss of the current round only. `byKind`: each stop has a type.
   * `plain`: percentage only.
   */
  percentStops: 'ofRounds' | 'byKind' | 'plain' | undefined;
  /** Recurring purchases can be changed while the bot runs. */
  takesPlans: boolean;
  /** Returns investment limits and liquidation prices for copies. */
  hasCopyLimits: boolean;
}

/** Defaults for all bot types: the older service handles every operation. */
export const olderService: Service = {
  newerOperations: [],
  startedWith: 'account',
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
/** For some of the oldest types, which only differ in their closing request. */
export const classic: Service = { ...olderService, closing: 'classic' };

/** The newer service creates these bots and manages their funds. Add the further operations that it handles for a type. */
export const newerService: Service = { ...olderService, newerOperations: ['create', 'detail', 'transfer'] };
