// The exchange has two services for bots, an older and a newer one. Which of them handles a request, and in which form, depends on
// the operation and on the type of the bot.

/** Operations that either service can handle. */
export type ServiceOperation =
  | 'create'
  | 'detail'
  | 'cancel'
  /** Moves money into or out of a bot. */
  | 'transfer'
  /** Lists the past transfers of a bot page by page, at `…/transfer/`. */
  | 'transferPages'
  /** The same at `…/transfer_history/`, for bot types whose transfers aren't listed at `…/transfer/`. */
  | 'transfer_history'
  | 'triggerPrices'
  /** Changes the name or the note of a bot. */
  | 'nameAndNote'
  | 'idle_funds'
  /** Pauses or resumes a bot. */
  | 'pausing'
  | 'gridSettings'
  /** Loads the open orders of a bot, and the trades of a grid. */
  | 'ordersAndTrades'
  | 'completedOrders'
  | 'profitChart'
  /** Past changes of a grid's position, all at once. */
  | 'allAdjustments'
  /** Past changes of a grid's position, loaded page by page. */
  | 'adjustmentPages';

/** Which service handles the operations of a bot type, and the form in which it expects requests. */
export interface Service {
  /** Operations of the newer service. The older one handles all others. */
  newerOperations: readonly ServiceOperation[];
  /** Permission to trade that is required to create a bot. `account`: none, being signed in is enough. */
  creationPermission: 'account' | 'spot' | 'futures';
  /** Not only creating a bot requires the permission to trade futures, but also reading and changing it. */
  isGuarded: boolean;
  /** Form of the request that closes a bot. */
  closingFormat:
    /** All bots have the same path. */
    | 'idOnlyInBody'
    | 'idInPathAndBody'
    /** The body only contains options. */
    | 'idOnlyInPath'
    /** Like `idInPathAndBody`, but the body must also contain what to do with the bot's coins. */
    | 'idAndCoinChoice'
    /** The id is in the path, the body is empty, and the request is signed with the user's secret. */
    | 'signedWithoutBody';
  /** Several bots under one name. `/order_group` reads, renames and closes them, instead of either service. */
  isGroup: boolean;
  /** Expects counts and delays as numbers instead of texts. */
  takesNumbers: boolean;
  /** Form of the request that changes a trigger price or a stop. `withLimitPrices`: for futures grids, see `triggerRequests`. */
  triggerFormat: 'priceOnly' | 'withLimitPrices';
  /** Accepts options for pausing a bot. */
  hasPauseOptions: boolean;
  /**
   * Request type for adding funds to a running bot. `adjustment`: changes the settings of the grid. `purchase`: buys coins with the
   * funds at once.
   */
  addsFundsBy: 'transfer' | 'adjustment' | 'purchase';
  /**
   * Format of a take-profit and stop-loss in percent of the investment. `withRoundStop`: the stop-loss can also apply
   * to the loss of the current round alone. `withStopType`: each stop has a type, as it can also be a price or an amount.
   * Undefined for bots without such stops.
   */
  percentStopFormat: 'twoPercentages' | 'withRoundStop' | 'withStopType' | undefined;
  /** The bot buys coins at intervals, and the user can change this plan while it runs. */
  hasPurchasePlan: boolean;
  /** Returns investment limits and liquidation prices for copies. */
  hasCopyLimits: boolean;
}

/** Defaults for all bot types: the older service handles every operation. */
export const olderService: Service = {
  newerOperations: [],
  creationPermission: 'account',
  isGuarded: false,
  closingFormat: 'idInPathAndBody',
  isGroup: false,
  takesNumbers: false,
  triggerFormat: 'priceOnly',
  hasPauseOptions: false,
  addsFundsBy: 'transfer',
  percentStopFormat: undefined,
  hasPurchasePlan: false,
  hasCopyLimits: false,
};

/** The newer service creates these bots and manages their funds. Add the further operations that it handles for a type. */
export const newerService: Service = { ...olderService, newerOperations: ['create', 'detail', 'transfer'] };
