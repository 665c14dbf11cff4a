import type { Observable } from 'rxjs';
import type { Check } from '@/change/checks';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CreationResult, OrderRequest } from './createOrder';
import type { findCreated } from './findCreated';
import type { Summary } from './summary';

/**
 * What a form passes to `startBot`. `FormValues` are the contents of the form, `MarketValues` change with the market, such as prices
 * and balances.
 */
export interface NewBot<FormValues extends object, MarketValues extends object> {
  /** Server type of the bot, if it depends on the form. */
  type?: string;
  /** Contents of the form, as plain data. */
  typed: FormValues;
  /**
   * The user's own choices, which identify a retry after a lost response. Set it if `typed` contains suggestions or records that
   * change automatically.
   */
  dedupeKey?: object;
  /** Values that change with the market, such as prices and balances. Called before each check. */
  now?: () => MarketValues;
  /** Pairs of a bot that trades several. All of them must be tradable. */
  pairs?: readonly ExchangeSymbol[];
  /**
   * Completes the form before the confirmation: offers an option, such as a price limit, or loads a value. Emits the form to
   * continue with, or false if the user cancels.
   */
  completeForm?: (form: FormValues & MarketValues) => Observable<(FormValues & MarketValues) | false>;
  /** Builds the request. Throws the first error of the form as `invalidFormError(message)`. */
  build: (form: FormValues & MarketValues) => OrderRequest;
  /** Run before the confirmation, and again right before the request. */
  checks?: readonly ((request: OrderRequest, form: FormValues & MarketValues) => ReturnType<Check>)[];
  /** Contents of the confirmation sheet, derived from the request. Without it, there is no confirmation. */
  summary?: (request: OrderRequest, form: FormValues & MarketValues) => Summary;
  /** Opens the field for the stop-loss, if the user notices in the confirmation that there is none. */
  setStopLoss?: () => void;
  /** Replaces `createOrder`. */
  create?: (request: OrderRequest, requestId: string) => Observable<CreationResult>;
  /** Replaces `findCreated`, if `create` starts several bots. */
  find?: typeof findCreated;
  /** All settings come from an activity, so that experts have nothing to explain to their followers. */
  isPreset?: boolean;
}
